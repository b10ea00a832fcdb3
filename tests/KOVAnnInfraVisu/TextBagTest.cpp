/*
 * Checks where a laid-out text ends up and what the 2D bag around it holds. The placement tests
 * give KOVTextPlacement a hand-made box and follow single points through its transformation. The
 * bag tests fill a BaggedText, let Show turn its groups and data into a bag, then read boxes,
 * children and leader points. To try changed data they either hand it to the same bag with Update
 * or call Show again for a new one.
 */
#include "ExpectNear.h"
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVAnnFrameContentBehavior.h"
#include "KOVCheck.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVMathConstant.h"
#include "LaidOutText.h"
#include <gtest/gtest.h>

namespace {

// A character of height 10 is 0.768 * 10 = 7.68 wide, so three of them take 23.04.
constexpr float Pitch = LaidOutText::Pitch * 10;

// --- placement

KOVTextPlacement::Box MakeBox(int anchor, const KOV2DBoundingBox& box = {0, 10, 0, 4})
{
    // The first line is taken to reach the top of the box and the last letters to end at its
    // bottom. The default box has its middle at (0 + 4) / 2 = 2.
    return {box, (box.ymin + box.ymax) / 2, KOVTextPlacement::GetAnchorVector(anchor, box, box.ymax, 0)};
}

void ExpectPoint(const KOVMathTransformation2D& placement, KOVMathPoint2D point, KOVMathPoint2D expected,
                 const std::string& what = {})
{
    // Angles are floats, so a quarter turn is not exact and the points need a tolerance.
    ExpectNear(placement * point, expected, what, 1e-4);
}

TEST(TextPlacement, PutsTheAnchorAtThePosition)
{
    // The first line reaches up to 3, the letters of the last end 1 above the bottom.
    const KOV2DBoundingBox box{2, 12, -6, 4};
    // The vector brings the anchor to the origin, so it is the anchor point negated. Anchor 1 is
    // (2, 3), on top of the first line; 2 is at the middle height, (-6 + 4) / 2 = -1; 3 is where
    // the last letters end, -6 + 1 = -5. Anchors 32, 35 and 38 keep the height at 0, and 34 to 36
    // keep x at 0.
    const struct {
        int anchor;
        KOVMathVector2D vector;
    } cases[] = {{1, {-2, -3}},  {2, {-2, 1}},  {3, {-2, 5}},  {4, {-7, -3}}, {15, {-7, 1}}, {19, {-12, 5}},
                 {31, {-2, -3}}, {32, {-2, 0}}, {34, {0, -3}}, {35, {0, 0}},  {36, {0, 5}},  {38, {-12, 0}}};
    for (const auto& each : cases) {
        const KOVMathVector2D vector = KOVTextPlacement::GetAnchorVector(each.anchor, box, 3, -1);
        EXPECT_EQ(vector, each.vector) << each.anchor << ": " << vector.GetX() << ", " << vector.GetY();
    }
}

TEST(TextPlacement, MirrorsScalesAndTurns)
{
    KOVTextPlacement placement;
    placement.position = {100, 50};
    placement.scaleX = 2;
    // The scale acts on the position too: x becomes 100 * 2 = 200. The point (10, 0) is anchor 9
    // itself, so nothing is added to that.
    ExpectPoint(placement.GetTransformation(MakeBox(9)), {10, 0}, {200, 50}, "the anchor");

    // The mirror lies in the middle of the box: mode 1 turns y = 1 into 4 - 1 = 3, mode 2 turns x
    // = 1 into 10 - 1 = 9, and mode 3 does both.
    for (auto [mode, image] : {std::pair(1, KOVMathPoint2D(1, 3)), {2, {9, 1}}, {3, {9, 3}}}) {
        KOVTextPlacement mirrored;
        mirrored.mirrorMode = mode;
        ExpectPoint(mirrored.GetTransformation(MakeBox(3)), {1, 1}, image, "mode " + std::to_string(mode));
    }

    KOVTextPlacement scaled;
    scaled.textScale = 2, scaled.otherScale = 3;
    ExpectPoint(scaled.GetTransformation(MakeBox(3)), {1, 1}, {6, 6});
    // With a text scale of 0 the fixed scales take over. Being equal, they are still multiplied by
    // otherScale: 2 * 3 = 6.
    scaled.textScale = 0, scaled.fixedWidthScale = scaled.fixedHeightScale = 2;
    ExpectPoint(scaled.GetTransformation(MakeBox(3)), {1, 1}, {6, 6});
    // Unequal fixed scales are used as they are, without otherScale, which is still 3 here.
    scaled.fixedHeightScale = 5;
    ExpectPoint(scaled.GetTransformation(MakeBox(3)), {1, 1}, {2, 5});

    KOVTextPlacement turned;
    // Reference 1 uses the text angle alone, 90 degrees; reference 2 adds the other angle, 90 +
    // 180 = 270, which takes (1, 0) to (0, -1).
    turned.textAngle = float(KOVPIBY2), turned.otherAngle = float(KOVPI), turned.orientationReference = 1;
    ExpectPoint(turned.GetTransformation(MakeBox(3)), {1, 0}, {0, 1});
    turned.orientationReference = 2;
    ExpectPoint(turned.GetTransformation(MakeBox(3)), {1, 0}, {0, -1});
}

TEST(TextPlacement, FollowsTheContext)
{
    KOVTextPlacement placement;
    placement.position = {5, 1};
    placement.scaleX = placement.scaleY = 2;
    placement.contextMirror = true;
    placement.viewAngle = float(KOVPIBY2);
    placement.contextPosition = {100, 200};
    // The position is scaled to (10, 2), mirrored to (10, -2), turned by 90 degrees to (2, 10) and
    // then moved by the context's (100, 200).
    ExpectPoint(placement.GetTransformation(MakeBox(3)), {0, 0}, {102, 210});
    ExpectPoint(placement.GetTransformationInContext(MakeBox(3)), {0, 0}, {5, 1});
    // Within the context the position stays unscaled, and the text is divided by the scale
    // instead: x is 5 + 2 / 2 = 6.
    ExpectPoint(placement.GetTransformationInContext(MakeBox(3)), {2, 0}, {6, 1});
}

TEST(TextPlacement, KeepsTextsLegible)
{
    // Turned by 180 degrees, or mirrored, a text comes back in the middle of its box.
    KOVTextPlacement placement;
    placement.autoFlip = true;
    placement.version = 30;
    placement.textAngle = float(KOVPI);
    // The flip in the box takes (1, 1) to (10 - 1, 4 - 1) = (9, 3), and the half turn about the
    // anchor negates that. Without the flip it would be (-1, -1).
    ExpectPoint(placement.GetTransformation(MakeBox(3)), {1, 1}, {-9, -3}, "upside down");
    placement.textAngle = 0.5f;
    ExpectPoint(placement.GetTransformation(MakeBox(3)), {0, 0}, {0, 0}, "legible");
    placement.textAngle = 0;
    placement.contextMirror = true;
    // Only the height is flipped here, 4 - 1 = 3, before the context's mirror makes it -3.
    ExpectPoint(placement.GetTransformation(MakeBox(3)), {1, 1}, {1, -3}, "mirrored");
}

// --- the representation

class BaggedText : public LaidOutText {
public:
    // Each call makes a new bag from the groups and data as they stand. If Init fails, the test is
    // marked as failed but still gets the bag.
    KOVDrwCpxText2DBagRep_var Show(bool blanking = false, const KOV2DRep_var& content = nullptr,
                                   const KOVAnnFrameContentBehavior_var& behavior = nullptr) const
    {
        const KOVDrwCpxText2DBagRep_var bag = KOVDrwCpxText2DBagRep::CreateRep();
        const KOVDrwHeaderGroup header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
        EXPECT_EQ(bag->Init(GetGroups(), KOVDrwStandard::Create("ISO"), {}, header, data, blanking, content, behavior),
                  S_OK);
        return bag;
    }
};

TEST(TextBag, HoldsTheTextAndItsFrame)
{
    BaggedText text;
    text.Add("abc");
    text.data.anchorPoint = 25;
    text.data.positionX = 30, text.data.positionY = 20;
    text.data.textFrameData.frameType = KOVFrameRectangle;
    text.data.textFrameData.verticalMargin = text.data.textFrameData.horizontalMargin = 1;
    KOVDrwCpxText2DBagRep_var bag = text.Show();
    ASSERT_TRUE(bag->GetFrameRep());
    // This box is in the text's own coordinates, with the baseline at 0, so the position plays no
    // part: three characters and the margin give 23.04 + 1 to the right, and -3.5 - 1 = -4.5
    // below.
    const KOV2DBoundingBox box = bag->GetBoundingRect(false);
    EXPECT_NEAR(box.xmax, 3 * Pitch + 1, 1e-4);
    EXPECT_NEAR(box.ymin, -4.5, 1e-4);
    const KOV2DBoundingBox shown = bag->GetBoundingElement();
    // The sum of both ends is twice the middle, here 2 * 30.
    EXPECT_NEAR(shown.xmin + shown.xmax, 60, 1e-3) << "in the middle of its frame";
    EXPECT_NEAR(shown.ymin + shown.ymax, 40, 1e-3);

    bag->SetTextPosition(1, 2);
    bag->UpdateMatrix();
    EXPECT_NEAR(bag->GetBoundingElement().xmin + bag->GetBoundingElement().xmax, 2, 1e-3);

    // A text that only shows a box takes that of the frame.
    text.data.textBoxDisplay = KOVShowGlobalBox;
    bag = text.Show();
    EXPECT_FALSE(bag->GetFrameRep());
    EXPECT_EQ(bag->GetBoundingRect(false), box);

    // A position this far out leaves the bag without children, though Init still returns S_OK.
    text.data.positionX = 2e10f;
    EXPECT_TRUE(text.Show()->GetChildren().IsEmpty());
}

TEST(TextBag, WrapsInTheCellOfATable)
{
    BaggedText text;
    text.Add("ab cd");
    {
        // The cell's width and mode hold only while this object lives, hence the inner block. "ab
        // cd" is 5 * 7.68 = 38.4 wide and must wrap to fit in 23.04; after the block it is back on
        // one line and the mode is -1 again.
        const KOVDrwCpxText2DBagRep::CellContext cell(3 * Pitch, 2);
        EXPECT_EQ(KOVDrwCpxText2DBagRep::GetFatherZBufferMode(), 2);
        EXPECT_NEAR(text.Show()->GetBoundingRect(false).xmax, 3 * Pitch, 1e-4);
    }
    EXPECT_EQ(KOVDrwCpxText2DBagRep::GetFatherZBufferMode(), -1);
    EXPECT_NEAR(text.Show()->GetBoundingRect(false).xmax, 5 * Pitch, 1e-4);
}

// Answers for anchor 1 only and leaves the translation alone for others. The text below has anchor
// point 5, so its bag must ask with 1 to get this vector.
class MiddleAtOrigin : public KOVAnnFrameContentBehavior {
public:
    HRESULT GetAnchorVector(int anchor, KOVMathVector2D& translation) override
    {
        if (anchor != 1) return E_FAIL;
        return translation = {-7, -8}, S_OK;
    }
};

TEST(TextBag, ShowsAPictureInPlaceOfTheText)
{
    const KOVAnnFrameContent2DBagRep_var picture = KOVAnnFrameContent2DBagRep::CreateRep();
    const KOV2DCustomRep_var drawn(new KOV2DCustomRep);
    // The rectangle spans 2 to 12 and 4 to 8, so (-7, -8) brings the middle of its top side, x =
    // (2 + 12) / 2 = 7, to the origin.
    drawn->AddGP(new KOV2DRectangleGP({2, 4}, {12, 8}, false), {});
    picture->AddChild(drawn);
    picture->ComputeBoundingElement();

    BaggedText text;
    text.Add("unseen");
    text.data.anchorPoint = 5;
    text.data.blankingMode = 2;
    const KOVAnnFrameContentBehavior_var behavior(new MiddleAtOrigin);
    KOVDrwCpxText2DBagRep_var bag = text.Show(true, picture, behavior);
    // The bag holds the very picture it was given, not a copy, so what it adds for blanking shows
    // up among the picture's own children.
    EXPECT_EQ(bag->GetContentRep(), picture.GetObject());
    EXPECT_EQ(bag->GetMatrix().translation, (KOVMathPoint2Df{-7, -8}));
    EXPECT_EQ(picture->GetChildren().Size(), 2) << "with the area that it hides";

    // What is drawn anew leaves the picture as it is.
    text.data.textFrameData.frameType = KOVFrameCircle;
    bag->AddExtensionLine({0, 0}, {1, 1});
    EXPECT_EQ(bag->Update(text.data), S_OK);
    EXPECT_EQ(picture->GetChildren().Size(), 1);
    EXPECT_TRUE(bag->GetFrameRep());
    EXPECT_EQ(bag->GetChildren().Size(), 2);
    bag->RemoveExtLine();
    bag->AddExtensionLines({{0, 0}, {1, 1}, {2, 2}});
    EXPECT_EQ(bag->GetChildren().Size(), 3);
}

TEST(TextBag, DrawsItsFrameAroundTheBoxOfTheLastData)
{
    BaggedText text;
    text.Add("framed");
    KOVDrwFrameData& frame = text.data.textFrameData;
    frame.frameType = KOVFrameRectangle;
    frame.useExplicitBox = 1;
    frame.explicitXMax = 100, frame.explicitYMax = 20;
    const KOVDrwCpxText2DBagRep_var bag = text.Show();
    // Only the difference between two widths is checked, so the margins need not be known. `frame`
    // refers into text.data, which is how the new limit gets to Update.
    const float width = bag->GetFrameRep()->GetBoundingRect().xmax;
    frame.explicitXMax = 130;
    EXPECT_EQ(bag->Update(text.data), S_OK);
    EXPECT_FLOAT_EQ(bag->GetFrameRep()->GetBoundingRect().xmax, width + 30);
}

TEST(TextBag, SaysWhereLeadersAttach)
{
    BaggedText text;
    text.Add("abc", PropertyLineEnd).Add("d");
    const KOVDrwCpxText2DBagRep_var bag = text.Show();
    // The second line lies one line height lower, 12.7 + 3.5 = 16.2, and its letters end 3.5 below
    // its baseline. The longer line, "abc", sets the right end.
    const double bottom = -3.5 - 16.2, right = 3 * Pitch;
    // In mode 0 leaders attach along a line under the whole text, but for ANSI at the middle of
    // the first line, (12.7 - 3.5) / 2 = 4.6. An unknown standard such as "Own" gives the same as
    // ISO. Mode 1 gives the four corners.
    const struct {
        int mode;
        const char* standard;
        KOVListValKOVMathPoint2D points;
    } cases[] = {{0, "ISO", {{0, bottom}, {right, bottom}}},
                 {0, "ANSI", {{0, 4.6}, {right, 4.6}}},
                 {0, "Own", {{0, bottom}, {right, bottom}}},
                 {1, "JIS", {{0, bottom}, {right, bottom}, {right, 12.7}, {0, 12.7}}}};
    for (const auto& each : cases) {
        KOVListValKOVMathPoint2D points;
        EXPECT_EQ(bag->GetShapeForLeader(each.mode, each.standard, points), S_OK);
        ASSERT_EQ(points.Size(), each.points.Size());
        for (int i = 1; i <= points.Size(); ++i)
            EXPECT_LT(points[i].DistanceTo(each.points[i]), 1e-4) << each.standard << " " << i;
        const KOVCheckLog log;
        // The list still holds the points of the first call, and the method refuses a list that is
        // not empty.
        EXPECT_EQ(bag->GetShapeForLeader(each.mode, each.standard, points), E_UNEXPECTED);
    }
}

TEST(TextBag, GainsAndLosesLeaders)
{
    BaggedText text;
    text.Add("abc");
    const KOVDrwCpxText2DBagRep_var bag = text.Show();
    for (int i = 0; i < 3; ++i) EXPECT_EQ(bag->AddLeader({{9, 9}, {1, 1}}, {}, {}, nullptr), S_OK);
    // The three leaders stand beside the text, which is a child as well.
    EXPECT_EQ(bag->GetChildren().Size(), 4);
    bag->RemoveLeaders(1);
    EXPECT_EQ(bag->GetChildren().Size(), 3);
    // The argument is a number of leaders. Asking for more than the two that are left removes
    // those and spares the text.
    bag->RemoveLeaders(9);
    EXPECT_EQ(bag->GetChildren().Size(), 1);
    EXPECT_TRUE(bag->GetContentRep());
}

} // namespace
