/*
 * Checks the geometry and the look of the frames drawn around annotation texts. A small builder
 * holds the text box and the frame data, and each call to Make turns their present state into a
 * new frame, so a test changes fields and makes another. The expected boxes are worked out by hand
 * from that one text box and compared with what the frame reports and with what its primitives
 * cover. Later tests turn to datum symbols, old annotation versions, the area hidden behind a
 * frame, and changes of colour and line type.
 */
#include "ExpectNear.h"
#include "KOVCheck.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVVisPropertiesValues.h"
#include <gtest/gtest.h>

namespace {

// Added to a shape, it asks for the fixed size instead of one that follows the text. The remainder
// of a division by it gives the shape back.
constexpr int Fixed = KOVFrameFixed;

struct Frame {
    KOV2DBoundingBox box{2, 12, 3, 7}; // half as high as wide, away from the origin
    KOVDrwFrameData data;
    KOVDrwAnnotationKind kind = KOVKindText;
    float fontHeight = 0;

    // Takes an int, since the tests pass sums of a shape and Fixed as well as plain numbers.
    explicit Frame(int type)
    {
        data.frameType = KOVDrwFrameType(type);
        // The margins differ, so swapping them shows: the rectangle grows from 2..12 to 1..13, but
        // from 3..7 to 2.5..7.5.
        data.horizontalMargin = 1, data.verticalMargin = 0.5;
        // Around the middle (7, 5) a fixed length of 8 and height of 6 give 3..11 and 2..8,
        // whatever the size of the text.
        data.fixedLength = 8, data.fixedHeight = 6, data.fixedRadius = 5, data.fixedOffset = 2;
        data.annotationVersion = 30;
    }
    KOVDrwAnnFrameRep_var Make() const
    {
        return KOVDrwAnnFrameRep::CreateFrameRep(box, data, data.outlineAttributes, kind, fontHeight);
    }
};

KOV2DBoundingBox GetDrawnBox(const KOVDrwAnnFrameRep_var& frame)
{
    KOV2DBoundingBox box;
    // Joins the boxes of all primitives, the fill and the hidden area included, so with blanking
    // it can be larger than the frame itself.
    for (int i = 0; i < frame->GetGPSize(); ++i) box.Join(frame->GetGP(i)->GetBox());
    return box;
}

TEST(FrameRep, TellsHowFarItsSidesLean)
{
    // The text's half height of 2 makes the point, not that of the frame.
    const KOVListValKOVMathPoint2D flag = {{1, 7.5}, {13, 7.5}, {15, 5}, {13, 2.5}, {1, 2.5}, {1, 7.5}};
    // The outline is closed, its first point repeated at the end. The tip lies at 13 + 2 = 15, at
    // half height 5.
    EXPECT_EQ(Frame(KOVFrameRightFlag).Make()->GetSlantedOutline(), flag);
    // Four corners and the first one again.
    EXPECT_EQ(Frame(Fixed + KOVFrameParallelogram).Make()->GetSlantedOutline().Size(), 5);
    // A triangle has no such outline, and an empty list says so.
    EXPECT_TRUE(Frame(KOVFrameTriangle).Make()->GetSlantedOutline().IsEmpty());
}

TEST(FrameRep, GoesAroundTheTextOrHasTheSizeOfTheStandard)
{
    // Half the diagonal of the text, about 5.39, is the radius of a circle through its corners.
    // Divided by 0.85 it gives the outer ring, about 6.34.
    const float half = std::hypot(5.f, 2.f), root = std::sqrt(3.f), ring = half / 0.85f; // middle (7, 5)
    // Most shapes follow from a few rules. The circle's radius is half the diagonal plus the
    // margin 0.5; the diamond reaches 5 + 2 = 7 from the middle each way; the triangle has the
    // text's circle inside it. With a fixed size the triangle puts a third of its height 6 below
    // the middle, hence 3..9. Fixed flags add the offset 2 for the tip, and the fixed oblong adds
    // half its height, 3, on both sides.
    const struct {
        int type;
        KOV2DBoundingBox box;
        int primitives;
    } cases[] = {
        {KOVFrameRectangle, {1, 13, 2.5f, 7.5f}, 1},
        {KOVFrameSquare, {1.5f, 12.5f, -0.5f, 10.5f}, 1},
        {KOVFrameCircle, {6.5f - half, 7.5f + half, 4.5f - half, 5.5f + half}, 1},
        {KOVFrameScoredCircle, {6.5f - half, 7.5f + half, 4.5f - half, 5.5f + half}, 2},
        {KOVFrameDiamond, {0, 14, -2, 12}, 1},
        {KOVFrameTriangle, {7 - half * root, 7 + half * root, 5 - half, 5 + 2 * half}, 1},
        {KOVFrameRightFlag, {1, 15, 2.5f, 7.5f}, 1},
        {KOVFrameLeftFlag, {-1, 13, 2.5f, 7.5f}, 1},
        {KOVFrameBothFlag, {-1, 15, 2.5f, 7.5f}, 1},
        {KOVFrameOblong, {-0.5f, 14.5f, 2.5f, 7.5f}, 4},
        {KOVFrameEllipse, {0.25f, 13.75f, 1.25f, 8.75f}, 1},
        {KOVFrameRightOblong, {1, 14.5f, 2.5f, 7.5f}, 2},
        {KOVFrameLeftOblong, {-0.5f, 13, 2.5f, 7.5f}, 2},
        {KOVFrameSticking, {7 - 3.19643f * half, 7 + half, 5 - half, 5 + 1.228575f * half}, 5},
        {KOVFrameSet, {7 - ring, 7 + ring, 5 - ring, 5 + ring}, 2},
        {KOVFrameFixedSupport, {7 - half, 7 + half, 5 - half, 5 + half}, 1},
        {KOVFrameNota, {-3, 17, 1, 9}, 1},
        {KOVFrameSymPart, {6.5f - half, 7.5f + half, 4.5f - half, 5.5f + half}, 1},
        {KOVFrameSymSet, {7 - ring, 7 + ring, 5 - ring, 5 + ring}, 2},
        {KOVFrameScoredRectangle, {1, 13, 2.5f, 7.5f}, 2},
        {KOVFrameParallelogram, {0, 14, 1, 9}, 1},
        {Fixed + KOVFrameRectangle, {3, 11, 2, 8}, 1},
        {Fixed + KOVFrameSquare, {3, 11, 1, 9}, 1},
        {Fixed + KOVFrameCircle, {2, 12, 0, 10}, 1},
        {Fixed + KOVFrameDiamond, {3, 11, 1, 9}, 1},
        {Fixed + KOVFrameTriangle, {3, 11, 3, 9}, 1},
        {Fixed + KOVFrameRightFlag, {3, 13, 2, 8}, 1},
        {Fixed + KOVFrameLeftFlag, {1, 11, 2, 8}, 1},
        {Fixed + KOVFrameBothFlag, {1, 13, 2, 8}, 1},
        {Fixed + KOVFrameOblong, {0, 14, 2, 8}, 4},
        {Fixed + KOVFrameEllipse, {3, 11, 2, 8}, 1},
        {Fixed + KOVFrameRightOblong, {3, 14, 2, 8}, 2},
        {Fixed + KOVFrameLeftOblong, {0, 11, 2, 8}, 2},
        {Fixed + KOVFrameSticking, {7 - 3.19643f * 5, 12, 0, 5 + 1.228575f * 5}, 5},
        {Fixed + KOVFrameSet, {0, 14, -2, 12}, 2},
        {Fixed + KOVFrameFixedSupport, {2, 12, 0, 10}, 1},
        {Fixed + KOVFrameNota, {3, 11, 2, 8}, 1},
        {Fixed + KOVFrameParallelogram, {1, 13, 2, 8}, 1},
    };
    for (const auto& each : cases) {
        const std::string what = "type " + std::to_string(each.type);
        Frame frame(each.type);
        const KOVDrwAnnFrameRep_var rep = frame.Make();
        // Without blanking the three boxes agree: the frame, the whole element and what is drawn.
        ExpectBox(rep->GetBoundingRect(), each.box, what);
        ExpectBox(rep->GetBoundingElement(), each.box, what);
        ExpectBox(GetDrawnBox(rep), each.box, what + " as drawn");
        EXPECT_EQ(rep->GetGPSize(), each.primitives) << what;
        EXPECT_EQ(rep->GetType(), each.type);

        // Filled, it covers the same area; what it hides stands off by the offset, but for the left oblong's box.
        frame.data.fill = true;
        // Hides what lies behind by an area that follows the shape and is larger by the offset
        // below.
        frame.data.frameBlankingMode = 2;
        frame.data.blankingOffset = 0.25;
        const KOVDrwAnnFrameRep_var filled = frame.Make();
        ExpectBox(filled->GetBoundingRect(), each.box, what + " filled");
        const KOV2DBoundingBox hidden = GetDrawnBox(filled), whole = filled->GetBoundingElement();
        // At least the offset, for the corners of a slanted shape can stand off further. The 0.249
        // leaves room for rounding below 0.25.
        EXPECT_GE(hidden.ymax, each.box.ymax + 0.249f) << what;
        EXPECT_LE(hidden.xmin, each.box.xmin - 0.249f) << what;
        // The remainder catches both the plain and the fixed left oblong, whose element box stays
        // that of the frame.
        ExpectBox(whole, each.type % Fixed == KOVFrameLeftOblong ? each.box : hidden, what + " hiding");
    }
}

TEST(FrameRep, KnowsDatumSymbols)
{
    // A datum's rectangle keeps half a font height away.
    Frame rectangle(KOVFrameRectangle);
    // The font height 3 gives 1.5 on each side in place of both margins: 2..12 becomes 0.5..13.5
    // and 3..7 becomes 1.5..8.5.
    rectangle.kind = KOVKindDatumFeature, rectangle.fontHeight = 3;
    ExpectBox(rectangle.Make()->GetBoundingRect(), {0.5f, 13.5f, 1.5f, 8.5f}, "rectangle");

    // The size of a datum target follows its font under each standard.
    for (int standard : {0, 1, 2, 3}) {
        Frame target(KOVFrameScoredCircle);
        target.kind = KOVKindDatumTarget, target.fontHeight = 4, target.data.datumStandard = standard;
        float radius = 0;
        EXPECT_EQ(target.Make()->GetInternalData(radius), S_OK);
        // The radius follows the font height 4 alone, not the text box: 1.75 * 4 = 7 for standards
        // 1 and 2, and 2 * 4 = 8 for the others.
        EXPECT_FLOAT_EQ(radius, standard == 1 || standard == 2 ? 7 : 8) << standard;
    }

    // Under ANSI, dashes stand on both sides of the letter.
    Frame square(KOVFrameSquare);
    square.box = {0, 4, 0, 4};
    square.kind = KOVKindDatumFeature, square.fontHeight = 2, square.data.datumStandard = 1;
    const KOVDrwAnnFrameRep_var dashes = square.Make();
    // Half the font height 2 makes the square -1..5. Each dash is 1 long and starts at its side,
    // and the box reaches 1 further still, to -3 and 7.
    ExpectBox(dashes->GetBoundingRect(), {-3, 7, -1, 5}, "square");
    // The square comes first, then the left and the right dash; the checks below rely on that
    // order.
    ASSERT_EQ(dashes->GetGPSize(), 3);
    ExpectBox(dashes->GetGP(1)->GetBox(), {-2, -1, 2, 2}, "left dash");
    ExpectBox(dashes->GetGP(2)->GetBox(), {5, 6, 2, 2}, "right dash");

    // A wide datum's square lies in its middle; it did not in old drawings.
    Frame wide(KOVFrameSquare);
    wide.box = {0, 10, 0, 4};
    wide.kind = KOVKindDatumFeature, wide.fontHeight = 2;
    // The side is the text height plus half a font height twice, 4 + 2 = 6, set around the middle
    // 5. Version 23 has the same side, half a unit further left.
    ExpectBox(wide.Make()->GetBoundingRect(), {2, 8, -1, 5}, "wide");
    wide.data.annotationVersion = 23;
    ExpectBox(wide.Make()->GetBoundingRect(), {1.5f, 7.5f, -1, 5}, "wide and old");
    wide.data.annotationVersion = 30;
    wide.box = {2, 18, -4, 4};
    // Height 8 plus 2 gives a side of 10 around (10, 0), narrower than the text, which runs from 2
    // to 18.
    ExpectBox(wide.Make()->GetBoundingRect(), {5, 15, -5, 5}, "of two lines");
}

TEST(FrameRep, KeepsTheSizesOfOldDrawings)
{
    // With version 28 a flag's tip stands out by 1 instead of 2, and the two-sided flag and the
    // oblong are higher as well. The right oblong has the same box as with version 30.
    const struct {
        int type;
        KOV2DBoundingBox box;
    } cases[] = {{KOVFrameRightFlag, {1, 14, 2.5f, 7.5f}},
                 {KOVFrameLeftFlag, {0, 13, 2.5f, 7.5f}},
                 {KOVFrameBothFlag, {0, 14, 1, 9}},
                 {KOVFrameOblong, {-2, 16, 1, 9}},
                 {KOVFrameRightOblong, {1, 14.5f, 2.5f, 7.5f}}};
    for (const auto& each : cases) {
        Frame frame(each.type);
        frame.data.annotationVersion = 28;
        ExpectBox(frame.Make()->GetBoundingRect(), each.box, std::to_string(each.type));
    }
}

TEST(FrameRep, HidesWhatLiesBehindIt)
{
    // Positive modes follow the circle with 16 points, negative ones take a plain box of 4. Modes
    // 3 and -3 use the priority 10 meant for things behind, the others the lowest, 4. With a fill,
    // mode 3 falls back to the lowest as well.
    const struct {
        int mode;
        bool fill;
        int kind;
        unsigned priority;
        int points;
    } cases[] = {{1, false, KOV2DPolygonGP::Area, 4, 16},      {2, false, KOV2DPolygonGP::Blanking, 4, 16},
                 {3, false, KOV2DPolygonGP::Blanking, 10, 16}, {3, true, KOV2DPolygonGP::Blanking, 4, 16},
                 {-2, false, KOV2DPolygonGP::Blanking, 4, 4},  {-3, false, KOV2DPolygonGP::Blanking, 10, 4}};
    for (const auto& each : cases) {
        Frame frame(KOVFrameCircle);
        frame.data.frameBlankingMode = each.mode, frame.data.fill = each.fill, frame.data.blankingOffset = 1;
        frame.data.behindPriority = 10, frame.data.lowestPriority = 4;
        const KOVDrwAnnFrameRep_var rep = frame.Make();
        // The hidden area comes after the outline, and the fill, if there is one, after that. So
        // it is the last or the last but one.
        const int last = rep->GetGPSize() - (each.fill ? 2 : 1); // behind the fill
        auto* area = KOVSysDynamicCast<KOV2DPolygonGP>(rep->GetGP(last).GetObject());
        ASSERT_TRUE(area) << each.mode;
        // Gives a kind of filling rather than yes or no, so area and blanking can be told apart.
        EXPECT_EQ(area->IsFilled(), each.kind) << each.mode;
        EXPECT_EQ(area->GetPoints().Size(), each.points) << each.mode;
        EXPECT_EQ(rep->GetAttribut(last).GetVisualPriority(), each.priority) << each.mode;
        // Negative modes leave out the offset of 1, so the element then ends where the frame does.
        const float border = each.mode < 0 ? 0 : 1;
        EXPECT_NEAR(rep->GetBoundingElement().xmin, rep->GetBoundingRect().xmin - border, 1e-4) << each.mode;
    }
}

TEST(FrameRep, IsNotMadeWithoutTypeOrHiddenArea)
{
    // A number that yields no shape still gives a frame object, just without primitives. The type
    // for no frame gives an empty handle instead, so callers have to tell the two apart.
    EXPECT_EQ(Frame(30).Make()->GetGPSize(), 0);
    EXPECT_EQ(Frame(72).Make()->GetGPSize(), 0);

    const KOVCheckLog log;
    EXPECT_FALSE(Frame(KOVFrameNone).Make());
    Frame shrunk(KOVFrameDiamond);
    // A hidden area that cannot be made with this negative offset takes the whole frame with it,
    // instead of leaving the outline alone.
    shrunk.data.frameBlankingMode = 1, shrunk.data.blankingOffset = -1;
    EXPECT_FALSE(shrunk.Make());
    EXPECT_GE(log.GetFailures().size(), 2u);
}

TEST(FrameRep, TakesNewColours)
{
    Frame frame(KOVFrameOblong);
    frame.data.fill = true;
    frame.data.fillAttributes.SetVisualPriority(11);
    const KOVDrwAnnFrameRep_var rep = frame.Make();
    ASSERT_EQ(rep->GetGPSize(), 5); // four lines, then the fill

    KOVVisPropertiesValues values;
    values.SetColor(10, 20, 30);
    // Meant for the fill alone: the lines below keep 0xFF in the last byte of their colour word.
    values.SetOpacity(100);
    values.SetLineType(4);
    rep->ApplyVisProperties(values);
    // 10, 20 and 30 are 0A, 14 and 1E, with full opacity behind them.
    EXPECT_EQ(rep->GetAttribut(0).GetColourWord(), 0x0A141EFFu);
    EXPECT_EQ(rep->GetAttribut(3).GetLineType(), 4u);
    // The lines come out at 12, one above the 11 given to the fill.
    EXPECT_EQ(rep->GetAttribut(3).GetVisualPriority(), 12u);
    EXPECT_FALSE(rep->GetAttribut(0).IsTransparent());
    // The fill keeps its attributes; it takes new ones through ApplyMeshVisProperties, which in
    // turn leaves the lines alone.
    EXPECT_EQ(rep->GetAttribut(4), frame.data.fillAttributes);

    values.SetColor(200, 100, 50);
    rep->ApplyMeshVisProperties(values);
    EXPECT_EQ(rep->GetAttribut(0).GetColourWord(), 0x0A141EFFu);
    // 200, 100 and 50 are C8, 64 and 32. The last byte is the opacity 100, again 64, and makes the
    // fill transparent.
    EXPECT_EQ(rep->GetAttribut(4).GetColourWord(), 0xC8643264u);
    EXPECT_TRUE(rep->GetAttribut(4).IsTransparent());
}

/// The outline of a polygon takes them too, and some shapes are told by their line type.
TEST(FrameRep, TakesNewLinesAsItsShapeAllows)
{
    KOVVisPropertiesValues values;
    values.SetColor(10, 20, 30);
    values.SetLineType(4);
    // Each pair holds a shape and the line type it ends up with after 4 was asked for. The diamond
    // takes it, while the other two keep 1 and 3; the colour is taken by all three.
    for (const auto& [type, lineType] : {std::pair(KOVFrameDiamond, 4u), {KOVFrameSet, 1u}, {KOVFrameSymPart, 3u}}) {
        Frame frame(type);
        frame.data.fill = true;
        const KOVDrwAnnFrameRep_var rep = frame.Make();
        rep->ApplyVisProperties(values);
        EXPECT_EQ(rep->GetAttribut(0).GetColourWord(), 0x0A141EFFu) << type;
        EXPECT_EQ(rep->GetAttribut(0).GetLineType(), lineType) << type;
        // The fill is the last primitive, whatever number of outlines a shape has before it.
        EXPECT_EQ(rep->GetAttribut(rep->GetGPSize() - 1), frame.data.fillAttributes) << type;
    }
}

} // namespace
