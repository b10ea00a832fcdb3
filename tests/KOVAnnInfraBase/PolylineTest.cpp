/*
 * Checks how a picked point becomes a position along a polyline and how pairs of positions become
 * gaps. A position is the number of a segment's first point, counted from 1, plus the fraction
 * covered of that segment. Gaps lie in one flat ascending list of start and end values, which
 * merging changes in place. Picking a gap joins the two: both points are turned into positions,
 * put in order and merged into the list.
 */
#include "KOVAnnPolyline.h"
#include <gtest/gtest.h>

namespace {

/// Up from (10, 20) by 8, right by 4, and to the lower right by (6, -8), where the last point is repeated.
const KOVListValKOVMathPoint2D Line = {{10, 20}, {10, 28}, {14, 28}, {14, 28}, {20, 20}};

TEST(Polyline, FindsTheNearestPosition)
{
    // For {17.8, 24.6} the way from {14, 28} is (3.8, -3.4), which along (0.6, -0.8) makes 5 of
    // 10, so 0.5 is added to point 4.
    const struct {
        KOVMathPoint2D point;
        double position; ///< 0: none
        const char* what;
    } Cases[] = {
        {{9, 22}, 1.25, "beside the first segment"},
        {{13, 29}, 2.75, "beside the second"},
        {{17.8, 24.6}, 4.5, "beside the leaning one, past the repeated point"},
        {{10, 28}, 2, "on a corner, the end of the first segment"},
        {{11, 27}, 1.875, "equally near to two: the first"},
        {{14, 31}, 3, "at the end of a segment, nearer than the next"},
        {{9, 10}, 0, "before the start"},
        {{21, 19}, 0, "past the end, though near"},
    };
    // 0 can stand for no result, as positions begin at 1.
    for (const auto& each : Cases)
        EXPECT_NEAR(KOVPickOnPolyline(Line, each.point).value_or(0), each.position, 1e-12) << each.what;
    EXPECT_FALSE(KOVPickOnPolyline({{10, 20}}, {10, 20}));
    EXPECT_FALSE(KOVPickOnPolyline({}, {10, 20}));
}

TEST(Polyline, JoinsGapsThatOverlap)
{
    // Touching counts on one side: a gap that ends at the new start is joined, one that starts at
    // the new end stays apart, so 2 to 5 gives {1, 5, 5, 6}.
    const struct {
        KOVRawColldouble gaps;
        double start, end;
        KOVRawColldouble merged;
    } Cases[] = {
        {{}, 1.5, 1.7, {1.5, 1.7}},
        {{1.2, 1.4}, 1.5, 1.7, {1.2, 1.4, 1.5, 1.7}},
        {{1.2, 1.4}, 1.0, 1.1, {1.0, 1.1, 1.2, 1.4}},
        {{1.2, 1.4}, 1.3, 1.7, {1.2, 1.7}},
        {{1.2, 1.4}, 1.2, 1.3, {1.2, 1.4}},
        {{1.2, 1.4}, 1.4, 1.7, {1.2, 1.7}}, // touches the start of the new one
        {{1.5, 1.7}, 1.2, 1.5, {1.2, 1.5, 1.5, 1.7}},
        {{1.2, 1.4, 2.1, 2.3}, 1.3, 2.2, {1.2, 2.3}},
        {{1.2, 1.4, 2.1, 2.3}, 1.6, 1.8, {1.2, 1.4, 1.6, 1.8, 2.1, 2.3}},
        {{1.2, 1.4, 2.1, 2.3}, 1.0, 2.5, {1.0, 2.5}},
        {{1, 2, 3, 4, 5, 6}, 1.5, 5.5, {1, 6}},
        {{1, 2, 3, 4, 5, 6}, 2, 5, {1, 5, 5, 6}},
    };
    for (const auto& each : Cases) {
        KOVRawColldouble gaps = each.gaps;
        KOVMergeGap(gaps, each.start, each.end);
        EXPECT_EQ(gaps, each.merged) << each.start << " to " << each.end;
    }
}

TEST(Polyline, AddsGapsBetweenPickedPoints)
{
    KOVRawColldouble gaps;
    // The picks lie at 2.5 and 1.5 and are stored in ascending order.
    EXPECT_TRUE(KOVAddPickedGap(gaps, Line, {12, 28.5}, {9, 24})) << "picked against the line's direction";
    EXPECT_EQ(gaps, (KOVRawColldouble{1.5, 2.5}));
    EXPECT_FALSE(KOVAddPickedGap(gaps, Line, {9, 22}, {9.5, 22})) << "the same position";
    EXPECT_FALSE(KOVAddPickedGap(gaps, Line, {9, 22}, {21, 19})) << "past the end";
    EXPECT_EQ(gaps, (KOVRawColldouble{1.5, 2.5}));
}

} // namespace
