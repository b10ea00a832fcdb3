/*
 * Checks the sheet frame of a background view from its making to its removal: who may hold one,
 * how it displaces the border and the title block of the sheet, which colour it reports, and which
 * calls it declines. The tests share a fixture that adds a background view to the drawing, makes a
 * frame there through its factory and gives it three lines. Effects on the sheet are observed from
 * outside, by picking in an attached viewpoint and by searching printed SVG for text or colour.
 * Content of the frame has coordinates relative to the frame's position, so the expected sheet
 * points are sums of the two.
 */
#include "ExpectNear.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnElementWithFrame.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSheetFrame.h"
#include "KOVIAnnSheetFrameFactory.h"
#include "KOVIAnnSheetFrameManager.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftText.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIVisProperties.h"
#include "KOVPathElement.h"
#include "KOVPrint.h"
#include "KOVRepPath.h"
#include "KOVVisManager.h"
#include "TestDrawing.h"

KOV_TEST_TYPE(ClosedView, "DifBackgroundView") // makes no annotations
KOV_TEST_TYPE(PlainView, "DifBackgroundView")  // knows of no frames
KOV_MASK(KOVIAnnBaseFactory, ClosedView)
KOV_MASK(KOVIAnnSheetFrameManager, PlainView)

namespace {

// The background view starts without a frame in each test, since googletest builds a new fixture
// for each.
class SheetFrames : public TestDrawing {
protected:
    // Expects S_OK, which the factory gives when the view has no frame yet. A second call in one
    // test therefore needs the earlier frame deleted or removed first.
    KOVIAnn2DSymbol_var Create() const
    {
        KOVIAnnSheetFrame_var frame;
        EXPECT_EQ(KOVIAnnSheetFrameFactory_var(background_)->CreateSheetFrame(frame), S_OK);
        return frame;
    }
    /// Three lines of the frame.
    static KOVListValKOVISpecObject_var Draw(const KOVIAnn2DSymbol_var& frame)
    {
        const KOVDrawingGeometry geometry(frame->GetContent());
        // The outline is 390 by 277. With the frame at (20, 10) it spans x from 20 to 410 and y
        // from 10 to 287. The list counts from 1, so lines[1] is the outline and lines[3] the last
        // short line.
        return {geometry.AddPolyline({{0, 0}, {390, 0}, {390, 277}, {0, 277}}, true), geometry.AddLine({0, 5}, {5, 5}),
                geometry.AddLine({0, 8}, {5, 8})};
    }
    static void Colour(const KOVIVisProperties_var& line, unsigned red, unsigned green, unsigned blue, unsigned opacity)
    {
        KOVVisPropertiesValues values;
        values.SetColor(red, green, blue);
        values.SetOpacity(opacity);
        // The opacity travels with the KOVVPColor property, so one call sets both.
        line->SetPropertiesAtt(values, KOVVPColor, KOVGeometryLine);
    }
    static std::string Print(const KOVRep_var& rep)
    {
        // The representation is put in a bag of its own because the SVG writer is given a page
        // with its size, here 420 by 297.
        const KOV2DBagRep_var page(new KOV2DBagRep);
        page->AddChild(rep);
        return KOVMakeSVG({page, 420, 297});
    }
    /// "HRESULT red green blue alpha"; the values are those of the caller where none was given.
    static std::string GetColour(const KOVIDrwTextProperties_var& frame)
    {
        // Four different start values make an output that the call left alone recognisable in the
        // text.
        unsigned red = 1, green = 2, blue = 3, alpha = 4;
        const HRESULT result = frame->GetShapesColor(red, green, blue, alpha);
        // E_FAIL has a word of its own because it means lines of different colours; the values
        // that come with it still count.
        std::string text = result == S_OK ? "ok" : result == E_FAIL ? "mixed" : "failed";
        for (const unsigned value : {red, green, blue, alpha}) text += ' ' + std::to_string(value);
        return text;
    }

    // Initialised after the TestDrawing base, whose drawing_ and sheet_ it needs.
    const KOVISpecObject_var background_ = drawing_->CreateView(sheet_, "Background", 0, 0, 1, "DifBackgroundView");
};

} // namespace

TEST_F(SheetFrames, AreMadeOnceForAView)
{
    const KOVIAnn2DSymbol_var frame = Create();
    ASSERT_TRUE(frame);
    KOVDrwAnchorPoint anchor{};
    KOVIDrwTextProperties_var(frame)->GetAnchorPoint(anchor);
    // The remainder leaves the last decimal digit of the anchor, and the higher digits are not
    // compared.
    EXPECT_EQ(anchor % 10, KOVAnchorBottomLeft);
    EXPECT_TRUE(KOVISpecObject_var(frame)->GetFather() == background_);

    // The refused call must not leave a feature behind, so the count is taken before it and
    // compared after.
    const int before = container_->GetNumberOfFeatures();
    KOVIAnnSheetFrame_var second;
    EXPECT_EQ(KOVIAnnSheetFrameFactory_var(background_)->CreateSheetFrame(second), S_FALSE);
    EXPECT_FALSE(second);
    EXPECT_EQ(container_->GetNumberOfFeatures(), before);

    const KOVISpecObject_var model = Make("DIFLabelTemplate"), full = Make("DIFLabelTemplate");
    EXPECT_EQ(KOVIAnnSheetFrameFactory_var(model)->CreateSheetFrame(second), S_OK);
    EXPECT_EQ(KOVIAnnSheetFrameFactory_var(model)->CreateSheetFrame(second), S_FALSE);
    // Nor does another one come there on other ways.
    const KOVISpecObject_var other =
        drawing_->CreateView(drawing_->CreateSheet("", 100, 100), "", 0, 0, 1, "DifBackgroundView");
    ASSERT_EQ(KOVIAnnSheetFrameFactory_var(other)->CreateSheetFrame(second), S_OK);
    // The background view already has its frame, so it refuses a second one, and the frame stays
    // with the view it came from.
    EXPECT_EQ(KOVIAnnSet_var(background_)->AddAnnotation(second.GetObject()), E_FAIL);
    EXPECT_TRUE(KOVISpecObject_var(second)->GetFather() == other);
    // The same object is accepted by a view in which no frame was made, so the refusal above is
    // not one of moving frames as such.
    EXPECT_EQ(KOVIAnnSet_var(view_)->AddAnnotation(second.GetObject()), S_OK);
    {
        const KOVCheckLog log;
        KOVIAnn2DSymbol_var custom;
        const int count = container_->GetNumberOfFeatures();
        // Any answer but S_OK will do here; the unchanged feature count is what shows that no
        // symbol was made.
        EXPECT_NE(
            KOVIAnnBaseFactory_var(background_)->CreateCustomSymbol("DrwSheetFrame", "", "DraftCatalog.feat", custom),
            S_OK);
        EXPECT_EQ(container_->GetNumberOfFeatures(), count);
    }
    // A template takes one annotation.
    KOVBaseUnknown_var text;
    // The text uses up the single place of this template. The frame is then refused with
    // E_UNEXPECTED, not with the S_FALSE that stands for a frame already there.
    KOVIAnnTextFactory_var(full)->CreateText({1, 2}, text);
    const KOVCheckLog log;
    EXPECT_EQ(KOVIAnnSheetFrameFactory_var(full)->CreateSheetFrame(second), E_UNEXPECTED);
}

TEST_F(SheetFrames, NeedAViewThatCanHoldThem)
{
    const KOVISpecObject_var closed = drawing_->CreateView(sheet_, "Closed", 0, 0, 1, ClosedView),
                             plain = drawing_->CreateView(sheet_, "Plain", 0, 0, 1, PlainView);
    const int before = container_->GetNumberOfFeatures();
    const KOVCheckLog log;
    // One view lacks the annotation factory and the other the frame manager; either lack must end
    // in the same error and a null frame.
    for (const KOVIAnnSheetFrameFactory_var factory : {closed, plain}) {
        KOVIAnnSheetFrame_var frame;
        EXPECT_EQ(factory->CreateSheetFrame(frame), E_UNEXPECTED);
        EXPECT_FALSE(frame);
    }
    // Compared after both attempts, so neither leaves a half-made frame in the container.
    EXPECT_EQ(container_->GetNumberOfFeatures(), before);
}

TEST_F(SheetFrames, TakeThePlaceOfTheBorderOfAShownSheet)
{
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    const KOV2DViewpoint_var eye(new KOV2DViewpoint);
    // Attached before the frame exists, so the picks below test whether a picture already shown
    // follows the changes.
    ASSERT_EQ(manager->AttachTo(sheet_.GetObject(), eye), S_OK);
    // Gives the innermost object under a point. When nothing is hit the path stays empty, and its
    // leaf is what the EXPECT_FALSE checks rely on.
    auto pick = [&](KOVMathPoint2Df point) {
        KOVPickPath picked;
        KOVPathElement path;
        if (eye->Pick(point, 0.5f, picked)) manager->DecodeNextGraphicElement(picked, path);
        return path.GetLeaf();
    };
    // The first point lies on the left border of the sheet and later on the left edge of the drawn
    // frame, as 20 + 0 = 20 and 100 is between 10 and 287.
    const KOVMathPoint2Df left{20, 100}, title{410, 15};
    EXPECT_TRUE(pick(left) == sheet_);

    const KOVIAnn2DSymbol_var frame = Create();
    // The frame has no lines yet, so its existence is enough to take the border away.
    EXPECT_FALSE(pick(left));
    EXPECT_TRUE(pick(title) == sheet_) << "the title block stays";
    frame->SetPosition(20, 10);
    Draw(frame);
    sheet_->Update();
    EXPECT_TRUE(pick(left) == frame) << "its lower left corner stands at the margins";
    EXPECT_FALSE(pick({200, 200})) << "it isn't picked by what lies within";

    // Deletion brings the border back without an Update, and frees the view for another frame.
    KOVAnnModelToolbox::DeleteSpec(frame.GetObject());
    EXPECT_TRUE(pick(left) == sheet_);
    const KOVIAnn2DSymbol_var another = Create();
    EXPECT_FALSE(pick(left));
    // Takes the frame out of its father directly, a second way of losing it that must restore the
    // border too.
    background_->RemoveComponent(another);
    EXPECT_TRUE(pick(left) == sheet_) << "unannounced";
}

TEST_F(SheetFrames, MayHaveATitleBlockOfTheirOwn)
{
    const KOV2DViewpoint_var eye(new KOV2DViewpoint);
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), eye), S_OK);
    // Updates first, then looks for the title in both the printed and the shown picture. They must
    // agree, and the printed answer is returned.
    auto hasThatOfTheSheet = [&] {
        sheet_->Update();
        const bool onPaper = Print(KOVIDibPrintGeoVisu_var(sheet_)->BuildRep()).find(">Title<") != std::string::npos;
        EXPECT_EQ(Print(eye->GetRep()).find(">Title<") != std::string::npos, onPaper);
        return onPaper;
    };
    const KOVIAnn2DSymbol_var frame = Create();
    frame->SetPosition(20, 3); // of the zone below its border
    Draw(frame);
    const KOVIAnnTextFactory_var texts = frame->GetContent();
    KOVBaseUnknown_var zone, drawn;
    // At (270, 2) on the sheet, 20 + 250 and 3 - 1, thus below the frame's origin. Such a text
    // does not count as a title block.
    texts->CreateText({250, -1}, zone);
    KOVIDftText_var(zone)->SetString("7");
    KOVIAnnTextFactory_var(view_)->CreateText({120, -10}, drawn); // at (340, 30), where the title is
    KOVIDftText_var(drawn)->SetString("note");
    EXPECT_TRUE(hasThatOfTheSheet());

    KOVIDrwTable_var block;
    // The table starts at (320, 43) on the sheet, and now the sheet's own title block gives way.
    ASSERT_EQ(KOVIAnnBaseFactory_var(frame->GetContent())->CreateTable({300, 40}, 4, 1, {"a", "b", "c", "d"}, block),
              S_OK);
    EXPECT_FALSE(hasThatOfTheSheet());
    // Higher up the same table leaves the title block alone, so its place decides and not its mere
    // presence.
    KOVIDrwAnnotation_var(block)->Move(0, 150);
    EXPECT_TRUE(hasThatOfTheSheet());
    KOVIDrwAnnotation_var(block)->Move(0, -150);
    EXPECT_FALSE(hasThatOfTheSheet());
    KOVAnnModelToolbox::DeleteSpec(frame.GetObject());
    EXPECT_TRUE(hasThatOfTheSheet());
}

TEST_F(SheetFrames, HaveTheColourOfTheirLines)
{
    const KOVIAnn2DSymbol_var frame = Create();
    const KOVIDrwTextProperties_var properties = frame;
    EXPECT_EQ(GetColour(frame), "ok 1 2 3 4") << "without lines";
    // Succeeds without lines to colour, but the colour is not kept: the lines drawn next are
    // black.
    EXPECT_EQ(properties->SetShapesColor(9, 9, 9, 9), S_OK);

    const KOVListValKOVISpecObject_var lines = Draw(frame);
    EXPECT_EQ(GetColour(frame), "ok 0 0 0 255") << "black until somebody says otherwise";
    // Equal colours with unequal opacities: 90 for the first line and 180 for the others, which
    // must not count as mixed.
    for (const KOVISpecObject_var& line : lines) Colour(line, 200, 10, 20, line == lines[1] ? 90 : 180);
    EXPECT_EQ(GetColour(frame), "ok 200 10 20 90") << "the opacity is that of the first";
    // One differing line makes the answer E_FAIL, while the values are still those of the first
    // line.
    Colour(lines[3], 0, 0, 255, 90);
    EXPECT_EQ(GetColour(frame), "mixed 200 10 20 90");

    EXPECT_EQ(properties->SetShapesColor(30, 40, 50, 60), S_OK);
    EXPECT_EQ(GetColour(frame), "ok 30 40 50 60");
    KOVVisPropertiesValues values;
    unsigned red = 0, green = 0, blue = 0;
    // Reads the last line itself, to show that the frame passed the colour on to a line other than
    // the first.
    KOVIVisProperties_var(lines[3])->GetPropertiesAtt(values, KOVVPColor, KOVGeometryLine);
    values.GetColor(red, green, blue);
    EXPECT_EQ(blue, 50u);
    // 30, 40 and 50 are 1e, 28 and 32 in hexadecimal.
    EXPECT_NE(Print(KOVIDibPrintGeoVisu_var(sheet_)->BuildRep()).find("#1e2832"), std::string::npos)
        << "it is drawn with it";
}

TEST_F(SheetFrames, HaveNoFrameNoLeadersAndNoPlaceInLegends)
{
    const KOVBaseUnknown_var frame = Create();
    int fill = 0;
    double vertical = 0, horizontal = 0;
    const KOVIAnnElementWithFrame_var framed = frame;
    EXPECT_EQ(framed->GetFrameFill(fill), E_NOTIMPL);
    EXPECT_EQ(framed->GetFrameMargin(vertical, horizontal), E_NOTIMPL);
    // The outputs started at 0, so the call writes these values although it answers E_NOTIMPL.
    EXPECT_EQ(fill, -1);
    EXPECT_EQ(vertical, -1);
    EXPECT_EQ(horizontal, -2);
    int leaders = 0;
    EXPECT_EQ(KOVIDftElementWithLeader_var(frame)->GetNbLeader(leaders), E_NOTIMPL);
    KOVIAnnLegendTableItem::Designation entry;
    EXPECT_EQ(KOVIAnnLegendTableItem_var(frame)->GetLegendEntry(entry), E_NOTIMPL);
    EXPECT_EQ(KOVIAnnLegendTableItem_var(frame)->GetDesignation(), "NOT Implemented");
}
