/*
 * Checks a drawing's annotation frame through its public interfaces: its name and type number,
 * margins, fill, sizes taken from the standard, and default line properties. Each test works on a
 * new frame that the fixture puts into the drawing's container. The frame belongs to no text at
 * first, which matters only to the test of the fixed sizes, as those can be read only once a text
 * refers to the frame.
 */
#include "KOVAnnFrameFactory.h"
#include "KOVCheck.h"
#include "KOVDrwFrameData.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnFrame.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVPathElement.h"
#include "TestDrawing.h"

namespace {

class FrameTest : public TestDrawing {
protected:
    const KOVIDrwAnnFrame_var frame_ = KOVAnnFrameFactory::CreateFrame(container_);

    KOVUnicodeString GetName()
    {
        KOVUnicodeString name;
        frame_->GetFrameName(name);
        return name;
    }
};

TEST_F(FrameTest, IsNamedAndNumberedByTheStandard)
{
    EXPECT_EQ(frame_->GetType(), KOVFrameNone);
    EXPECT_EQ(GetName(), "NoFrame");
    EXPECT_EQ(frame_->SetFrameName("Fixed_Oblong"), S_OK);
    // The number is the sum of a form and a shape, so one call by name sets both.
    EXPECT_EQ(frame_->GetType(), KOVFrameFixed + KOVFrameOblong);
    EXPECT_EQ(frame_->SetFrameType(KOVFrameDiamond), S_OK);
    // A shape without KOVFrameFixed counts as variable, which is where the prefix of the name
    // comes from.
    EXPECT_EQ(GetName(), "Variable_Diamond");
    KOVDrwFrameType type = KOVFrameNone;
    // The type is filled in although the result isn't S_OK, so callers mustn't take this code for
    // a failure.
    EXPECT_EQ(frame_->GetFrameType(type), KOV_S_NOTHANDLED);
    EXPECT_EQ(type, KOVFrameDiamond);

    const KOVCheckLog log;
    // A refused name or number must leave both as they were, so the diamond set above is still
    // there afterwards.
    EXPECT_EQ(frame_->SetFrameName("Cloud"), E_UNEXPECTED);
    EXPECT_EQ(frame_->SetFrameType(KOVDrwFrameType(30)), E_UNEXPECTED);
    EXPECT_EQ(GetName(), "Variable_Diamond");
    EXPECT_EQ(frame_->GetType(), KOVFrameDiamond);
}

TEST_F(FrameTest, HasMarginsAndAFill)
{
    // Starting at 9, a value that none of the cases expects, shows whether the call really writes
    // its results.
    double vertical = 9, horizontal = 9;
    const struct {
        KOVDrwFrameType type;
        double vertical, horizontal;
    } cases[] = {{KOVFrameRectangle, 2, 2}, {KOVFrameSquare, 2, 0}, {KOVFrameEllipse, 0, 0}};
    for (const auto& each : cases) {
        // No margins have been set yet, so those read back follow the type: a square has a
        // vertical one only, an ellipse none.
        frame_->SetFrameType(each.type);
        EXPECT_EQ(frame_->GetMargins(vertical, horizontal), S_OK);
        EXPECT_EQ(vertical, each.vertical) << each.type;
        EXPECT_EQ(horizontal, each.horizontal) << each.type;
    }
    EXPECT_EQ(frame_->SetMargins(1.5, 0.5), S_OK);
    frame_->GetMargins(vertical, horizontal);
    EXPECT_EQ(vertical, 1.5);
    EXPECT_EQ(horizontal, 0.5);

    int fill = 9;
    EXPECT_EQ(frame_->GetFill(fill), S_OK);
    EXPECT_EQ(fill, 0);
    // Only 0 and 1 are taken; the refused 2 and -1 below must leave the 1 in place.
    EXPECT_EQ(frame_->SetFill(1), S_OK);
    const KOVCheckLog log;
    EXPECT_EQ(frame_->SetFill(2), E_UNEXPECTED);
    EXPECT_EQ(frame_->SetFill(-1), E_UNEXPECTED);
    frame_->GetFill(fill);
    EXPECT_EQ(fill, 1);
}

TEST_F(FrameTest, TakesTheSizesOfAFixedFrameFromTheStandard)
{
    KOVDrwFrameData data;
    // Not a size of the frame: GetFrameData has to leave this 4 alone, which is checked after the
    // call that succeeds.
    data.blankingOffset = 4;
    frame_->SetFrameName("Fixed_RightFlag");
    EXPECT_EQ(frame_->GetFrameData(data), E_FAIL) << "a frame of nothing";

    const KOVISpecObject_var text = Make("DrwText");
    // Once the text refers to the frame, GetFrameData finds the sizes; before this line it fails.
    KOVISpecAttrAccess_var(text)->SetSpecObject(KOVKeySetDraftCatalog::DrwAnnotationComponentGlobalTextFrame, frame_);
    EXPECT_EQ(frame_->GetFrameData(data), S_OK);
    EXPECT_EQ(data.frameType, KOVFrameFixed + KOVFrameRightFlag);
    EXPECT_EQ(data.fixedLength, 18);
    EXPECT_EQ(data.fixedHeight, 8);
    EXPECT_EQ(data.fixedRadius, 0);
    EXPECT_EQ(data.fixedOffset, 2);
    EXPECT_EQ(data.verticalMargin, 1);
    EXPECT_EQ(data.blankingOffset, 4);

    // A name that the standard gives to another type, and one that it hasn't got: the number counts.
    KOVISpecAttrAccess_var attributes = frame_;
    // Writing the attribute directly bypasses SetFrameName, so the stored text and the stored
    // number now disagree.
    attributes->SetString(KOVKeySetDraftCatalog::DrwAnnFrameDescriptString, "Fixed_Nota");
    // A wrong length put in beforehand proves that the 18 is written anew and not left from the
    // call before.
    data.fixedLength = 3;
    EXPECT_EQ(frame_->GetFrameData(data), S_OK);
    EXPECT_EQ(data.fixedLength, 18);
    EXPECT_EQ(GetName(), "Fixed_RightFlag") << "what is drawn";
    attributes->SetString(KOVKeySetDraftCatalog::DrwAnnFrameDescriptString, "Unknown");
    EXPECT_EQ(frame_->GetFrameData(data), S_OK);

    // A variable frame has no fixed sizes: the call fails and leaves the 3 in the caller's data
    // untouched.
    frame_->SetFrameType(KOVFrameRectangle);
    data.fixedLength = 3;
    EXPECT_EQ(frame_->GetFrameData(data), E_FAIL);
    EXPECT_EQ(data.fixedLength, 3);
}

TEST_F(FrameTest, BeginsWithBlackLines)
{
    const KOVIVisProperties_var properties = frame_;
    KOVVisPropertiesValues values;
    unsigned red = 9, green = 9, blue = 9;
    EXPECT_EQ(properties->GetPropertiesAtt(values, KOVVPColor, KOVGeometryLine), S_OK);
    EXPECT_EQ(values.GetColor(red, green, blue), S_OK);
    EXPECT_EQ(red + green + blue, 0u);

    int geometry = 9;
    unsigned part = 9;
    // A frame has no part to name for the fill, so the call fails and geometry keeps its 9; for
    // the line type it answers with the line.
    EXPECT_EQ(properties->GetSubTypeFromPath(KOVPathElement(), KOVVPFill, geometry, part), E_FAIL);
    EXPECT_EQ(geometry, 9);
    EXPECT_EQ(properties->GetSubTypeFromPath(KOVPathElement(), KOVVPLineType, geometry, part), S_OK);
    EXPECT_EQ(geometry, KOVGeometryLine);
    EXPECT_EQ(part, 0u);
}

} // namespace
