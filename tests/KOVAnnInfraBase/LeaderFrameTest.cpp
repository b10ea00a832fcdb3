/*
 * Tests the geometry between leaders and the frames they point to: where a leader crossing a frame
 * is interrupted, which anchor points and directions a frame offers, and how a leader is led to
 * one of them. The same rectangle serves throughout, as Corners or as Box, so expected numbers can
 * be worked out by hand. In the last part, the directions and deltas obtained for a text are
 * passed on to the call that appends the leader's end. What is offered also depends on the kind of
 * element, which the bindings at the end help to decide.
 */
#include "KOVAnnFrameGeometry.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrawingDocument.h"
#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDftDatumFeature.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwLeader.h"
#include "KOVMathConstant.h"
#include "KOVSymbolType.h"
#include "StubKOVIDftComplexText.h"
#include "StubKOVIDftDatumTarget.h"
#include "StubKOVIDrwEltWithLeader.h"
#include "TestType.h"
#include <gtest/gtest.h>

KOV_TEST_TYPE(TextType, "AnnDimText")

namespace {

using Toolbox = KOVDrwEltWithLeaderToolbox;

void ExpectNear(const KOVRawColldouble& values, const KOVRawColldouble& expected, const std::string& what)
{
    // A different number of values ends the comparison here, as the loop would otherwise read past
    // the shorter list.
    ASSERT_EQ(values.Size(), expected.Size()) << what;
    for (int i = 1; i <= values.Size(); ++i) EXPECT_NEAR(values[i], expected[i], 1e-6) << what << ", number " << i;
}

/// 16 wide and 8 high, around (18, 24).
const KOVListValKOVMathPoint2D Corners = {{10, 20}, {26, 20}, {26, 28}, {10, 28}};

KOVRawColldouble Interrupt(int frameType, const KOVListValKOVMathPoint2D& line)
{
    // Starts without gaps, so the result holds just what this frame adds.
    KOVRawColldouble gaps;
    EXPECT_EQ(Toolbox::AddInterruptionsForLeaderBlanking(line, gaps, Corners, frameType), S_OK);
    return gaps;
}

TEST(LeaderFrame, InterruptsALeaderThatCrossesIt)
{
    // A leader of length 24 goes to the left, 2 above the middle.
    const struct {
        // Gaps come in pairs of start and end, each the number of the segment plus the part of it
        // already covered. The leader starts at x = 30 and is 24 long, so it meets the right side
        // at x = 26 after 4, giving 1 + 4 / 24, and leaves at x = 10 after 20. In a diamond 2
        // above the middle half the width is left, from x = 22 to x = 14, hence 8 and 16. An
        // unknown type such as 30 gives no gaps and no error.
        int frame;
        KOVRawColldouble gaps;
    } Cases[] = {
        {KOVFrameRectangle, {1 + 4 / 24., 1 + 20 / 24.}},
        {KOVFrameSquare, {1 + 4 / 24., 1 + 20 / 24.}},
        {KOVFrameScoredRectangle, {1 + 4 / 24., 1 + 20 / 24.}},
        {KOVFrameCircle, {1.355662, 1.644338}}, // half chords of sqrt(12)
        {KOVFrameSymSet, {1.355662, 1.644338}},
        {KOVFrameDiamond, {1 + 8 / 24., 1 + 16 / 24.}},
        {KOVFrameNota, {1 + 8 / 24., 1 + 16 / 24.}},
        {KOVFrameTriangle, {1 + 10 / 24., 1 + 14 / 24.}},
        {KOVFrameRightFlag, {1 + 6 / 24., 1 + 20 / 24.}},
        {KOVFrameLeftFlag, {1 + 4 / 24., 1 + 18 / 24.}},
        {KOVFrameBothFlag, {1 + 6 / 24., 1 + 18 / 24.}},
        {KOVFrameOblong, {1.188996, 1.811004}},
        {KOVFrameRightOblong, {1.188996, 1 + 20 / 24.}},
        {KOVFrameLeftOblong, {1 + 4 / 24., 1.811004}},
        {KOVFrameEllipse, {1.211325, 1.788675}},
        {KOVFrameParallelogram, {1 + 4.5 / 24, 1 + 18.5 / 24}},
        {KOVFrameFixedSupport, {1.347631, 1.652369}},
        {KOVFrameSticking, {1.205396, 1.427082}},
        {30, {}},
    };
    // The second line runs 2 below the middle instead of 2 above it, so a frame that is symmetric
    // about its middle must give the same gaps.
    const KOVListValKOVMathPoint2D line = {{30, 26}, {6, 26}}, below = {{30, 22}, {6, 22}};
    for (const auto& each : Cases) {
        const std::string what = "frame " + std::to_string(each.frame);
        ExpectNear(Interrupt(each.frame, line), each.gaps, what);
        // Neither the sign nor the offset for a fixed size may change the outline that is cut out.
        ExpectNear(Interrupt(-each.frame - KOVFrameFixed, line), each.gaps, what + ", fixed and negative");
        // A triangle narrows towards the top, from 16 wide at its base, and a parallelogram leans,
        // so the lower line meets them elsewhere.
        const bool looksTheSameUpsideDown =
            each.frame != KOVFrameTriangle && each.frame != KOVFrameParallelogram && each.frame != KOVFrameSticking;
        if (looksTheSameUpsideDown) ExpectNear(Interrupt(each.frame, below), each.gaps, what + ", below its middle");
    }
    // Without a frame the rectangle is taken 0.001 smaller on each side, so the gap starts at x =
    // 25.999 and ends at 10.001. A leader running exactly along the text's edge is therefore not
    // interrupted.
    ExpectNear(Interrupt(KOVFrameNone, line), {1 + 4.001 / 24, 1 + 19.999 / 24}, "no frame");
}

TEST(LeaderFrame, TellsCornersAndTangentsFromCrossings)
{
    const struct {
        int frame;
        KOVListValKOVMathPoint2D line;
        // A leader that ends inside is cut up to the end of its segment: from x = 38 to 18 it
        // enters at 26 after 12 of 20, giving 1.6 to 2. One that bends inside gets a pair per
        // segment, and the third leaves after 2 of 8, giving 3.25. Touching a corner or a circle
        // is no crossing, but running along a framed side is. A repeated last point makes a
        // segment without length, which counts as covered if it lies inside.
        KOVRawColldouble gaps;
        const char* what;
    } Cases[] = {
        {1, {{38, 24}, {18, 24}}, {1.6, 2}, "ends inside"},
        {1, {{24, 21}, {12, 27}}, {1, 2}, "lies inside"},
        {1, {{6, 18}, {30, 30}}, {1 + 4 / 24., 1 + 20 / 24.}, "through two corners"},
        {1, {{6, 24}, {14, 16}}, {}, "touches a corner"},
        {1, {{30, 20}, {6, 20}}, {1 + 4 / 24., 1 + 20 / 24.}, "along a side"},
        {1, {{10, 24}, {2, 24}}, {}, "from the outline outwards"},
        {1, {{26, 24}, {2, 24}}, {1, 1 + 16 / 24.}, "from the outline through the frame"},
        {1, {{38, 24}, {18, 24}, {18, 26}, {18, 34}}, {1.6, 2, 2, 3, 3, 3.25}, "bends inside"},
        {1, {{38, 24}, {18, 24}, {18, 24}}, {1.6, 2, 2, 3}, "repeats its last point"},
        {1, {{38, 24}, {30, 24}, {30, 24}}, {}, "repeats its last point outside"},
        {3, {{30, 28}, {6, 28}}, {}, "touches a circle"},
        {3, {{30, 24}, {18, 24}}, {1 + 8 / 12., 2}, "ends in a circle"},
        {5, {{22, 30}, {30, 22}}, {}, "passes a diamond's corner"},
        {10, {{2, 24}, {20, 24}}, {1 + 8 / 18., 2}, "ends in the straight part of an oblong"},
        {7, {{2, 24}, {15, 24}}, {1 + 8 / 13., 2}, "ends in a flag"},
        {0, {{10, 12}, {10, 36}}, {}, "along the left side of a text without frame"},
    };
    for (const auto& each : Cases) ExpectNear(Interrupt(each.frame, each.line), each.gaps, each.what);
}

TEST(LeaderFrame, InterruptsALeaderWhereItsOutlineIs)
{
    // The outline replaces the point that four corners would give. This one is 2 long instead of
    // 4, so at y = 26 the leader enters at x = 25 after 5, not at x = 24 after 6.
    const KOVListValKOVMathPoint2D flag = {{10, 28}, {24, 28}, {26, 24}, {24, 20}, {10, 20}, {10, 28}};
    KOVRawColldouble gaps;
    EXPECT_EQ(Toolbox::AddInterruptionsForLeaderBlanking({{30, 26}, {6, 26}}, gaps, flag, KOVFrameRightFlag), S_OK);
    ExpectNear(gaps, {1 + 5 / 24., 1 + 20 / 24.}, "short point");
}

TEST(LeaderFrame, JoinsInterruptionsWithGaps)
{
    const KOVListValKOVMathPoint2D line = {{38, 24}, {18, 24}};
    // Two gaps are there before. The frame adds 1.6 to 2, which overlaps 1.5 to 1.7 and becomes
    // one gap with it, while 1.1 to 1.2 lies apart and stays.
    KOVRawColldouble gaps = {1.1, 1.2, 1.5, 1.7};
    EXPECT_EQ(Toolbox::AddInterruptionsForLeaderBlanking(line, gaps, Corners, KOVFrameRectangle), S_OK);
    ExpectNear(gaps, {1.1, 1.2, 1.5, 2}, "joined");
    // Neither a leader without points nor two opposite corners will do here, and a refused call
    // must leave the existing gaps alone.
    EXPECT_EQ(Toolbox::AddInterruptionsForLeaderBlanking({}, gaps, Corners, 1), E_FAIL);
    EXPECT_EQ(Toolbox::AddInterruptionsForLeaderBlanking(line, gaps, {{10, 20}, {26, 28}}, 1), E_FAIL);
    ExpectNear(gaps, {1.1, 1.2, 1.5, 2}, "unchanged");
}

// The rectangle of Corners again, given as x from, x to, y from, y to.
const KOV2DBoundingBox Box{10, 26, 20, 28};

TEST(LeaderFrame, OffersAnchorPointsOnItsOutline)
{
    const struct {
        // number is the place of the checked point, counted from 1. Negative types offer two
        // points, and these still follow the outline: the right side of the parallelogram passes
        // (25, 24), a unit inside the box. Points on slanted sides lie halfway along them, as (22,
        // 24) between the triangle's top (18, 28) and its corner (26, 20). Without a frame the
        // points lie 0.5 below the text, at y = 19.5.
        int frame, count, number;
        KOVMathPoint2Df point;
    } Cases[] = {
        {KOVFrameRectangle, 8, 2, {18, 28}},
        {KOVFrameFixed + KOVFrameScoredRectangle, 8, 8, {26, 20}},
        {KOVFrameCircle, 8, 2, {12.343146f, 29.656854f}}, // 8 from the middle: the width counts
        {KOVFrameFixed + KOVFrameSet, 8, 7, {18, 20}},
        {KOVFrameDiamond, 8, 4, {22, 26}},
        {KOVFrameNota, 8, 8, {14, 22}},
        {KOVFrameTriangle, 6, 4, {22, 24}},
        {KOVFrameRightFlag, 8, 3, {24, 28}}, // the point is 2 long, half the height without the margin
        {KOVFrameRightOblong, 8, 3, {22, 28}},
        {KOVFrameFixed + KOVFrameRightOblong, 8, 7, {17, 20}},
        {KOVFrameLeftFlag, 8, 1, {12, 28}},
        {KOVFrameLeftOblong, 8, 7, {20, 20}},
        {KOVFrameBothFlag, 8, 6, {12, 20}},
        {KOVFrameOblong, 8, 8, {22, 20}},
        {KOVFrameEllipse, 8, 6, {22, 20.535898f}},
        {KOVFrameSticking, 2, 1, {11.089737f, 23.589738f}},
        {KOVFrameParallelogram, 8, 4, {19, 28}},
        {KOVFrameNone, 2, 2, {26, 19.5f}},
        {-KOVFrameSquare, 2, 1, {10, 20}},
        {-KOVFrameParallelogram, 2, 2, {25, 24}},
        {-KOVFrameOblong, 2, 2, {26, 24}},
        {-KOVFrameSticking, 2, 2, {26, 23.589738f}},
    };
    for (const auto& each : Cases) {
        const auto points = KOVGetFrameAnchorPoints(each.frame, Box, false, 0.5f);
        ASSERT_EQ(points.Size(), each.count) << each.frame;
        EXPECT_NEAR(points[each.number].x, each.point.x, 1e-5) << each.frame;
        EXPECT_NEAR(points[each.number].y, each.point.y, 1e-5) << each.frame;
    }
    // With the flag set, a text without a frame is met at half its height, 0.5 off either side,
    // instead of below it.
    EXPECT_EQ(KOVGetFrameAnchorPoints(KOVFrameNone, Box, true, 0.5f),
              (KOVListVal<KOVMathPoint2Df>{{9.5f, 24}, {26.5f, 24}}));
}

TEST(LeaderFrame, FindsTheNearestAnchorPoint)
{
    const KOVListValKOVMathPoint2D sides = {{10, 24}, {26, 24}};
    // x = 19 is nearer to the right side at 26 than to the left one at 10, while x = 18 is equally
    // far from both.
    EXPECT_EQ(KOVFindNearestAnchorPoint(sides, {19, 50}), 2);
    EXPECT_EQ(KOVFindNearestAnchorPoint(sides, {18, 50}), 1);
    EXPECT_EQ(KOVFindNearestAnchorPoint({{26, 24}, {10, 24}}, {18, 50}), 2) << "the left one of two equally near";
    // The direction of the annotation decides what left means: pointing to -x, it makes the point
    // at x = 26 the left one.
    EXPECT_EQ(KOVFindNearestAnchorPoint(sides, {18, 50}, {-1, 0}), 2) << "in a mirrored annotation";
    // The point is closer to the right side by a tiny amount, yet it counts as equally near and
    // the left one wins. The same result at both scales shows that the tolerance grows with the
    // drawing.
    for (double scale : {1e-4, 1e4})
        EXPECT_EQ(KOVFindNearestAnchorPoint({{26 * scale, 24 * scale}, {10 * scale, 24 * scale}},
                                            {18.00001 * scale, 50 * scale}),
                  2)
            << scale;
    // 0 says that there is no anchor point, as real numbers start at 1.
    EXPECT_EQ(KOVFindNearestAnchorPoint({}, {18, 50}), 0);
}

// --- elements

using PlainElement = StubKOVIDrwEltWithLeader<>;
// The three classes add no behaviour. They are there for their names: the datum and target
// interfaces are bound to the derived ones, while FramedElement stands for an element of no
// special kind.
class FramedElement : public PlainElement {
    KOV_CLASS(FramedElement, PlainElement)
};
class FramedDatum : public FramedElement {
    KOV_CLASS(FramedDatum, FramedElement)
};
class FramedTarget : public FramedElement {
    KOV_CLASS(FramedTarget, FramedElement)
};

// Set by the test, because the Target behind an element is not created by it directly.
bool IsMovable = false;
class Target : public StubKOVIDftDatumTarget<> {
public:
    using StubKOVIDftDatumTarget::StubKOVIDftDatumTarget;
    // The qualifier is needed: inside the class the plain name would mean this method.
    bool IsMovable() override { return ::IsMovable; }
};

TEST(LeaderFrame, OffersAnchorPointsByTheKindOfElement)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVIDrwEltWithLeader_var element(new FramedElement),
        text = drawing->GetContainer()->CreateFeature("DrwText"), datum(new FramedDatum), target(new FramedTarget),
        balloon = drawing->GetContainer()->CreateFeature("DftBalloon");
    // The far sides lie 8 beyond the box on the left and the right.
    const KOVListVal<KOVMathPoint2Df> centre = {{18, 24}}, sides = {{10, 24}, {26, 24}}, farSides = {{2, 24}, {34, 24}};
    auto get = [](const KOVIDrwEltWithLeader_var& of, int frameType) {
        return Toolbox::GetAvailableLeaderAnchorPoints(of, Box, "ASME", 1, frameType);
    };
    // The switch matters for the target alone. The plain element and the balloon must answer the
    // same both times.
    for (bool movable : {false, true}) {
        IsMovable = movable;
        EXPECT_EQ(get(element, 1), centre);
        EXPECT_EQ(get(balloon, 0), centre);
        EXPECT_EQ(get(balloon, 3), sides);
        EXPECT_EQ(get(target, 0), movable ? farSides : centre);
        // A movable target keeps its far points whatever the frame, while a fixed one follows the
        // balloon: the centre without a frame, the sides with a circle.
        EXPECT_EQ(get(target, 3), movable ? farSides : sides);
    }
    EXPECT_EQ(get(text, 0), (KOVListVal<KOVMathPoint2Df>{{9, 24}, {27, 24}})) << "off an American text's sides";
    EXPECT_EQ(get(text, 1).Size(), 8);
    EXPECT_EQ(get(datum, 0), centre);
    EXPECT_EQ(get(datum, -1), centre);
    for (int frame : {KOVFrameRectangle, KOVFrameTriangle, KOVFrameSticking}) {
        const auto points = get(datum, frame);
        // A framed datum offers the points of a text and then the centre. As the centre comes
        // last, the numbers of the other points stay the same.
        EXPECT_EQ(points.Size(), get(text, frame).Size() + 1);
        EXPECT_EQ(points[points.Size()], centre[1]);
    }
}

TEST(LeaderFrame, SaysInWhichDirectionLeadersLeave)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVIDrwEltWithLeader_var element(new FramedElement), text = drawing->GetContainer()->CreateFeature("DrwText"),
                                                               datum(new FramedDatum);
    const KOVMathDirection2D left(-1, 0), right(1, 0), none(0, 0);
    const struct {
        const KOVIDrwEltWithLeader_var& element;
        // deltas is the number of distances passed in and count the number of directions expected.
        // They can differ: a negative rectangle gives a text two directions even with eight
        // distances. The zero direction belongs to a centre, from which a leader leaves to no
        // particular side. With nine distances a circle has its eight points and then the centre,
        // so the last direction is zero.
        int frame, deltas, count;
        KOVMathDirection2D first, last;
    } Cases[] = {
        {text, KOVFrameRectangle, 8, 8, left, right},  {text, KOVFrameRectangle, 2, 2, left, right},
        {text, -KOVFrameRectangle, 8, 2, left, right}, {element, -KOVFrameRectangle, 8, 1, none, none},
        {element, KOVFrameCircle, 1, 1, none, none},   {element, KOVFrameCircle, 9, 9, left, none},
        {element, KOVFrameTriangle, 7, 7, left, none}, {element, KOVFrameSticking, 3, 3, left, none},
        {element, KOVFrameNone, 1, 2, left, right},    {datum, KOVFrameSticking, 9, 3, left, none},
    };
    for (const auto& each : Cases) {
        // Parentheses matter here: this makes as many entries as the case asks for, each of them
        // 5, where braces could be taken as a list of two values.
        KOVRawColldouble deltas(each.deltas, 5);
        KOVListValKOVMathDirection2D vectors;
        Toolbox::GetAvailableLdrAncDandV(each.element, each.frame, deltas, vectors);
        const std::string what = std::to_string(each.frame) + " with " + std::to_string(each.deltas);
        ASSERT_EQ(vectors.Size(), each.count) << what;
        EXPECT_EQ(vectors[1], each.first) << what;
        EXPECT_EQ(vectors[each.count], each.last) << what;
        // Distances that are passed in are left as they are, even when their number does not fit
        // the frame.
        EXPECT_EQ(deltas, KOVRawColldouble(each.deltas, 5)) << what;
    }

    for (bool isText : {false, true}) {
        // An empty list is filled with defaults instead: a text gets two distances of 3 in spite
        // of its frame, a plain element one of 0 for its centre.
        KOVRawColldouble deltas;
        KOVListValKOVMathDirection2D vectors;
        Toolbox::GetAvailableLdrAncDandV(isText ? text : element, KOVFrameRectangle, deltas, vectors);
        EXPECT_EQ(deltas, isText ? KOVRawColldouble(2, 3) : KOVRawColldouble(1, 0));
        EXPECT_EQ(vectors.Size(), deltas.Size());
    }
}

// --- end points

struct LeaderEnd : testing::Test {
    // Leads a leader that ends at (40, 30) to the given anchor point. The distances and directions
    // must come from the same frame type as the end points, so both calls share it.
    HRESULT Add(int frameType, int anchor, const char* standard)
    {
        // Set anew, because a successful call appends two points and a test calls this several
        // times.
        line = {{70, 50}, {40, 30}};
        // One distance for each anchor point: two without a frame, eight for the rectangle used
        // here.
        const int count = frameType ? 8 : 2;
        KOVRawColldouble deltas(count, 3);
        KOVListValKOVMathDirection2D vectors;
        Toolbox::GetAvailableLdrAncDandV(text, frameType, deltas, vectors);
        return Toolbox::AddLeaderEndPointsForTextAndLabel(text, frameType, anchor, standard, 1, Corners, deltas,
                                                          vectors, line, shoulder, used);
    }

    /// The points that were added.
    void ExpectEnd(KOVMathPoint2D shoulderPoint, KOVMathPoint2D end, const char* what)
    {
        // The next lines read points 3 and 4, so a shorter leader has to end the check here.
        ASSERT_EQ(line.Size(), 4) << what;
        // The shoulder is the place of the first added point, after the two given ones.
        EXPECT_EQ(shoulder, 3) << what;
        EXPECT_LT(line[3].DistanceTo(shoulderPoint), 1e-5) << what << ": " << line[3].GetX() << ", " << line[3].GetY();
        EXPECT_LT(line[4].DistanceTo(end), 1e-5) << what << ": " << line[4].GetX() << ", " << line[4].GetY();
    }

    const KOVDrawingDocument_var drawing{new KOVDrawingDocument};
    const KOVIDrwEltWithLeader_var text = drawing->GetContainer()->CreateFeature(TextType);
    KOVListValKOVMathPoint2D line;
    int shoulder = 0, used = 0;
};

TEST_F(LeaderEnd, GoesStraightToTheAnchorPoint)
{
    // Anchor point 2 is the middle of the top, (18, 28). Its direction is up and its delta 3, so
    // the shoulder comes at (18, 31) and the leader ends on the frame.
    EXPECT_EQ(Add(KOVFrameRectangle, 2, "ISO"), S_OK);
    ExpectEnd({18, 31}, {18, 28}, "upwards");
    EXPECT_EQ(used, 2);
    // 0 asks for the nearest point. From (40, 30) that is the corner (26, 28), left to the right
    // by 3, and its number 3 is returned in used.
    EXPECT_EQ(Add(KOVFrameRectangle, 0, "ISO"), S_OK);
    ExpectEnd({29, 28}, {26, 28}, "nearest");
    EXPECT_EQ(used, 3);

    // Without a frame the leader meets the text at (26, 19), 1 below its box, after a shoulder at
    // x = 29. It then runs on to the far side, so the last stretch becomes a line under the text.
    EXPECT_EQ(Add(KOVFrameNone, 0, "ISO"), S_OK);
    ExpectEnd({29, 19}, {10, 19}, "underlines the text");
    EXPECT_EQ(Add(KOVFrameNone, 1, "ISO"), S_OK);
    ExpectEnd({7, 19}, {26, 19}, "underlines it from the left");
    // An American leader stops before the text at half its height: 1 off the side at x = 27, with
    // the shoulder 3 further out. No line is drawn under the text.
    EXPECT_EQ(Add(KOVFrameNone, 2, "ANSI"), S_OK);
    ExpectEnd({30, 24}, {27, 24}, "American");
}

TEST_F(LeaderEnd, RefusesWhatDoesNotFitTogether)
{
    // Just below and just above what is allowed: 0 means the nearest, and 1 to 8 are the points of
    // the rectangle. A refusal must leave the leader and the shoulder untouched.
    for (int anchor : {-1, 9}) {
        EXPECT_EQ(Add(KOVFrameRectangle, anchor, "ISO"), E_FAIL);
        EXPECT_EQ(line.Size(), 2);
        EXPECT_EQ(shoulder, 0);
    }
    const KOVIDrwEltWithLeader_var balloon = drawing->GetContainer()->CreateFeature("DftBalloon");
    const KOVCheckLog log;
    auto add = [&](const KOVListValKOVMathPoint2D& corners, const KOVRawColldouble& deltas) {
        // Starts each attempt with a single point, so that points added by an earlier one cannot
        // be mistaken for new ones.
        line = {{40, 30}};
        return Toolbox::AddLeaderEndPointsForTextAndLabel(balloon, 0, 0, "ISO", 1, corners, deltas, {{0, 0}}, line,
                                                          shoulder, used);
    };
    // Two opposite corners are enough here, (10, 20) and (26, 28), with (18, 24) between them. The
    // distance and direction are zero, so the shoulder and the end fall on the same point.
    EXPECT_EQ(add({Corners[1], Corners[3]}, {0}), S_OK);
    EXPECT_EQ(line, (KOVListValKOVMathPoint2D{{40, 30}, {18, 24}, {18, 24}})) << "a single anchor point is the end";
    // Three corners describe no box, and without a distance there is no anchor point to go to.
    EXPECT_EQ(add({Corners[1], Corners[2], Corners[3]}, {0}), E_FAIL);
    EXPECT_EQ(add(Corners, {}), E_FAIL);
}

TEST_F(LeaderEnd, TakesTheNearestOfStandardAnchorPoints)
{
    const KOVIDrwEltWithLeader_var note = drawing->GetContainer()->CreateFeature("DrwText");
    KOVIDrwLeader_var leaders[2];
    for (KOVIDrwLeader_var& leader : leaders) {
        ASSERT_EQ(note->AddLeader(5, {1, 2}, KOVSymbolNone, leader), S_OK);
        // Point 5 exists among the extended points but not among the two standard ones.
        leader->SetAnchorPoint(5);
    }
    const auto getAnchor = [](const KOVISpecAttrAccess_var& leader) {
        return leader->GetInteger(KOVKeySetDraftCatalog::DrwLeaderAnchorPoint);
    };
    const KOVISpecAttrAccess_var attributes = note;
    EXPECT_EQ(Toolbox::SetExtendedLeaderAnchorPointsAvailability(note, true), S_OK);
    // The attribute says the opposite of the argument: it is true when just the standard points
    // are available.
    EXPECT_FALSE(attributes->GetBoolean(KOVKeySetDraftCatalog::DrwAnnotationComponentLeaderStd));
    for (const KOVIDrwLeader_var& leader : leaders) EXPECT_EQ(getAnchor(leader), 5);
    EXPECT_EQ(Toolbox::SetExtendedLeaderAnchorPointsAvailability(note, false), S_OK);
    EXPECT_TRUE(attributes->GetBoolean(KOVKeySetDraftCatalog::DrwAnnotationComponentLeaderStd));
    // Going back to the standard resets the number of each leader to 0, the nearest point, as 5
    // would no longer exist.
    for (const KOVIDrwLeader_var& leader : leaders) EXPECT_EQ(getAnchor(leader), 0);

    const KOVCheckLog log;
    EXPECT_EQ(Toolbox::SetExtendedLeaderAnchorPointsAvailability(nullptr, true), E_UNEXPECTED);
    // Neither null nor an element that is no feature of a drawing is accepted.
    EXPECT_EQ(Toolbox::SetExtendedLeaderAnchorPointsAvailability(new FramedElement, true), E_UNEXPECTED);
}

} // namespace

// TextType needs both the text interface and the leader interface, since the end point tests pass
// it as a text with leaders. FramedDatum and FramedTarget differ from FramedElement through the
// bindings here.
KOV_BOA(KOVIDftComplexText, StubKOVIDftComplexText<>, TextType)
KOV_BOA(KOVIDftDatumFeature, KOVIDftDatumFeature, "FramedDatum")
KOV_BOA(KOVIDftDatumTarget, Target, "FramedTarget")
KOV_BOA(KOVIDrwEltWithLeader, PlainElement, TextType)
