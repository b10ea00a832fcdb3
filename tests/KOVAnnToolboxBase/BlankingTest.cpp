/*
 * Checks the outlines that KOVDrwBlankingToolbox puts around circles, ellipses, segments, oblongs
 * and free polygons, and how it cuts an outline in two beside a leader. An outline is a flat list
 * of floats, x and y by turns, so it holds twice as many numbers as points. ExpectNear compares in
 * order, so a result that starts at another corner or runs the other way round fails. Pick takes a
 * few points out of a long outline, and Move repeats a case away from the origin.
 */
#include "KOVCheck.h"
#include "KOVDrwBlankingToolbox.h"
#include "KOVTrace.h"
#include <gtest/gtest.h>

namespace {

using Toolbox = KOVDrwBlankingToolbox;
using Polygon = KOVBlankingPolygon;

void ExpectNear(const Polygon& polygon, const Polygon& expected, const std::string& what = {})
{
    ASSERT_EQ(polygon.size(), expected.size()) << what;
    for (std::size_t i = 0; i < polygon.size(); ++i)
        EXPECT_NEAR(polygon[i], expected[i], 1e-4) << what << ", number " << i;
}

/// The same polygon elsewhere.
Polygon Move(Polygon polygon, float x, float y)
{
    for (std::size_t i = 0; i < polygon.size(); ++i) polygon[i] += i % 2 ? y : x;
    return polygon;
}

/// Some of a polygon's points, by their position from 0.
Polygon Pick(const Polygon& polygon, std::initializer_list<std::size_t> positions)
{
    Polygon picked;
    for (std::size_t position : positions)
        picked.insert(picked.end(), {polygon.at(2 * position), polygon.at(2 * position + 1)});
    return picked;
}

TEST(Blanking, GoesAroundRoundShapes)
{
    // 32 numbers are 16 points, 22.5 degrees apart, counter-clockwise from the right. Position 2
    // is thus at 45 degrees: 1 + 4 * 0.7071 = 3.8284 and 2 + 2.8284 = 4.8284.
    const Polygon circle = Toolbox::GetBlankingPolygonFromCircle({1, 2}, 4);
    EXPECT_EQ(circle.size(), 32u);
    ExpectNear(Pick(circle, {0, 2, 4, 12}), {5, 2, 3.828427f, 4.828427f, 1, 6, 1, -2});

    const Polygon ellipse = Toolbox::GetBlankingPolygonFromEllipse({0, 0}, 4, 2);
    EXPECT_EQ(ellipse.size(), 64u);
    // The 32 points stand 11.25 degrees apart as seen from the centre. At 45 degrees the radius is
    // 4 * 2 / sqrt(2 + 8) = 2.5298, which gives 1.7889 for x and y alike; the angle as parameter
    // of the ellipse would give 2.83 and 1.41.
    ExpectNear(Pick(ellipse, {0, 4, 8, 16}), {4, 0, 1.788854f, 1.788854f, 0, 2, -4, 0});
    ExpectNear(Pick(Toolbox::GetBlankingPolygonFromEllipse({7, 5}, 4, 0), {0, 8, 16}), {11, 5, 7, 5, 3, 5}, "flat");
    ExpectNear(Pick(Toolbox::GetBlankingPolygonFromEllipse({7, 5}, 0, 2), {0, 8, 24}), {7, 5, 7, 7, 7, 3}, "narrow");

    // Drawn out into a point: 60 degrees to each side of it are open, then come points at 67.5, 90 ... degrees.
    const Polygon right = Toolbox::GetBlankingPolygonFromCircleAndMovable({0, 0}, {9, 1}, 2, 0);
    EXPECT_EQ(right.size(), 30u);
    // The outline starts and ends at the movable point. The opening lies evenly about the
    // horizontal although that point is 1 above it: the arc runs from 60 to 300 degrees.
    ExpectNear(Pick(right, {0, 1, 3, 7, 13, 14}), {9, 1, 1, 1.732051f, 0, 2, -2, 0, 1, -1.732051f, 9, 1});
    const Polygon left = Toolbox::GetBlankingPolygonFromCircleAndMovable({0, 0}, {-9, 1}, 2, -1);
    ExpectNear(Pick(left, {1, 7, 13}), {-1, -1.732051f, 2, 0, -1, 1.732051f});
}

TEST(Blanking, GoesAroundSegmentsAndOblongs)
{
    // Mode 0 moves the sides and both ends out by the offset, mode 1 the sides only, and mode 2
    // the ends only, which leaves an outline without height.
    const Polygon lines[] = {
        {-1, 1, 5, 1, 5, -1, -1, -1},
        {0, 1, 4, 1, 4, -1, 0, -1},
        {-1, 0, 5, 0, 5, 0, -1, 0},
    };
    for (int mode = 0; mode < 3; ++mode)
        ExpectNear(Toolbox::GetBlankingPolygonFromLine({0, 0}, {4, 0}, 1, mode), lines[mode], std::to_string(mode));

    ExpectNear(Toolbox::GetBlankingPolygonFromLine({0, 0}, {3, 4}, 5, 0), {-7, -1, 2, 11, 10, 5, 1, -7}, "leaning");

    const Polygon corners = {0, 0, 0, 2, 6, 2, 6, 0};
    const Polygon both = Toolbox::GetBlankingPolygonFromOblong(corners, 1, 0);
    EXPECT_EQ(both.size(), 36u);
    // Each cap has 9 points on a half circle about the middle of a short side. Its radius is half
    // the height plus the offset, 1 + 1 = 2, so the left cap goes from (0, -1) over (-2, 1) to (0,
    // 3).
    ExpectNear(Pick(both, {0, 4, 8, 9, 13, 17}), {0, -1, -2, 1, 0, 3, 6, 3, 8, 1, 6, -1});
    const Polygon first = Toolbox::GetBlankingPolygonFromOblong(corners, 1, 1);
    EXPECT_EQ(first.size(), 22u);
    // Mode 1 rounds the first end only: 9 points and 2 corners make 22 numbers. The square end
    // still moves out by the offset, from 6 to 7.
    ExpectNear(Pick(first, {0, 4, 8, 9, 10}), {0, -1, -2, 1, 0, 3, 7, 3, 7, -1});
    const Polygon second = Toolbox::GetBlankingPolygonFromOblong(corners, 1, 2);
    ExpectNear(Pick(second, {0, 1, 2, 6, 10}), {-1, -1, -1, 3, 6, 3, 8, 1, 6, -1});
    ExpectNear(Toolbox::GetBlankingPolygonFromOblong(corners, 1, 3), {0, -1, 0, 3, 6, 3, 6, -1});
    const Polygon empty = Toolbox::GetBlankingPolygonFromOblong({0, 0, 0, 2, 0, 2, 0, 0}, 1, 0);
    ExpectNear(Pick(empty, {0, 4, 8, 13}), {0, -1, -2, 1, 0, 3, 2, 1}, "a circle, for a text without width");
    // The same leaning by 45 degrees to the left.
    const Polygon leaning = Toolbox::GetBlankingPolygonFromOblong({0, 0, 1, 1, -3, 5, -4, 4}, 0, 0);
    ExpectNear(Pick(leaning, {4, 13}), {1, 0, -4, 5}, "the caps look outwards");
}

TEST(Blanking, MovesEachEdgeOfAPolygonOutwards)
{
    const Polygon square = {-1, -1, 5, -1, 5, 5, -1, 5}, angle = {0, 0, 4, 0, 4, 2, 2, 2, 2, 4, 0, 4};
    const struct {
        const char* name;
        Polygon polygon, around;
    } cases[] = {
        {"square", {0, 0, 4, 0, 4, 4, 0, 4}, square},
        {"closed", {0, 0, 4, 0, 4, 4, 0, 4, 0, 0}, square},
        {"point in line", {0, 0, 2, 0, 4, 0, 4, 4, 0, 4}, square},
        {"repeated corner", {0, 0, 4, 0, 4, 0, 4, 4, 0, 4}, square},
        {"clockwise", {0, 0, 0, 4, 4, 4, 4, 0}, {-1, -1, -1, 5, 5, 5, 5, -1}},
        {"with a concave corner", angle, {-1, -1, 5, -1, 5, 3, 3, 3, 3, 5, -1, 5}},
        {"leaning", {0, 0, 4, 4, 0, 8, -4, 4}, {0, -2, 6, 4, 0, 10, -6, 4}},
    };
    for (const auto& [name, polygon, around] : cases) {
        // A right-angled corner moves by offset * sqrt(2), so an offset of sqrt(2) gives whole
        // numbers here: (0, 0) goes to (0, -2).
        const float offset = name == std::string("leaning") ? std::sqrt(2.f) : 1;
        ExpectNear(Toolbox::GetBlankingPolygonFromPoints(polygon, offset), around, name);
        ExpectNear(Toolbox::GetBlankingPolygonFromPoints(Move(polygon, 60, -90), offset), Move(around, 60, -90), name);
    }
    ExpectNear(Toolbox::GetBlankingPolygonFromPoints(Move(angle, 60, -90), 1, {4}),
               Move({-1, -1, 5, -1, 5, 3, 3, 3, 3, 5, -1, 5}, 60, -90), "with its concave point given");
    // With an index list, even an empty one, a point within a straight edge isn't dropped: (4, 2)
    // stays in the result, at the place of the corner before it.
    ExpectNear(Toolbox::GetBlankingPolygonFromPoints({0, 0, 4, 0, 4, 2, 4, 4, 0, 4}, 1, KOVRawCollint()),
               {-1, -1, 5, -1, 5, -1, 5, 5, -1, 5}, "every point is kept");
}

TEST(Blanking, TellsOfTheLastCornerApart)
{
    std::string told;
    KOVTrace::Redirect(&told);
    KOVTrace::Activate("DRW_Blank");
    const Polygon moved = Toolbox::GetBlankingPolygonFromPoints({0, 0, 4, 0, 4, 3}, 1);
    // Tracing is switched off and redirected before the first assertion, which could leave the
    // test while the trace still pointed to the local string.
    KOVTrace::Activate("DRW_Blank", false);
    KOVTrace::Redirect(nullptr);
    ASSERT_EQ(moved.size(), 6u);
    const auto has = [&](const char* line) { return told.find(line) != told.npos; };
    EXPECT_TRUE(has("P2 :    4.00000,    0.00000"));
    EXPECT_FALSE(has("P4 :"));
    EXPECT_TRUE(has("MovedPoint2 :"));
    // The last corner is where x = 5 meets the sloping edge moved out by 1, -3x + 4y = 5, hence y
    // = 5.
    EXPECT_TRUE(has("LastMovedPoint :    5.00000,    5.00000"));
}

TEST(Blanking, LeavesABandForALeader)
{
    const Polygon box = {60, -90, 64, -90, 64, -84, 60, -84}, left = {60, -90, 61, -90, 61, -84, 60, -84},
                  right = {63, -90, 64, -90, 64, -84, 63, -84}, below = {60, -88, 60, -90, 64, -90, 64, -88},
                  above = {60, -86, 64, -86, 64, -84, 60, -84};
    const struct {
        KOVMathDirection2Df direction;
        Polygon before, behind;
    } cases[] = {{{1, 0}, left, right}, {{-1, 0}, right, left}, {{0, 1}, below, above}, {{0, -1}, above, below}};
    Polygon before, behind;
    for (const auto& each : cases) {
        // The direction points across the band: (1, 0) at x = 62 with 1 to each side clears 61 to
        // 63. The part that it points away from is `before`.
        EXPECT_TRUE(Toolbox::SliceBlankingPolygon(box, {62, -87}, each.direction, 1, before, behind));
        ExpectNear(before, each.before, "before");
        ExpectNear(behind, each.behind, "behind");
    }

    before = behind = {7, 7};
    // The band from 68 to 70 misses the box, so the whole box lies before it and `behind` keeps
    // its old content.
    EXPECT_FALSE(Toolbox::SliceBlankingPolygon(box, {69, 0}, {1, 0}, 1, before, behind));
    ExpectNear(before, box, "not met");
    ExpectNear(behind, {7, 7}, "nothing lies there");
    EXPECT_TRUE(Toolbox::SliceBlankingPolygon(box, {62, -87}, {1, 0}, 9, before, behind));
    ExpectNear(before, box, "all of it lies in the band");
}

TEST(Blanking, RefusesWhatIsNoShape)
{
    const KOVCheckLog log;
    Polygon before, behind;
    EXPECT_TRUE(Toolbox::GetBlankingPolygonFromLine({0, 0}, {4, 0}, 1, 3).empty());
    EXPECT_EQ(log.GetFailures().at(0).expression, "mode not suppoted in GetBlankingPolygonFromLine");
    EXPECT_TRUE(Toolbox::GetBlankingPolygonFromPoints({0, 0, 4, 0}, 1).empty());
    EXPECT_TRUE(Toolbox::GetBlankingPolygonFromPoints({0, 0, 4, 0, 4, 4}, -1).empty());
    EXPECT_FALSE(Toolbox::SliceBlankingPolygon({0, 0, 4, 0, 4, 4}, {0, 0}, {1, 0}, -1, before, behind));
    // One failed check for each of the four calls above: an unknown mode, too few points, and a
    // negative width twice.
    EXPECT_EQ(log.GetFailures().size(), 4u);
    EXPECT_TRUE(Toolbox::GetBlankingPolygonFromPoints({1, 1, 1, 1, 1, 1}, 1).empty()) << "no edge has a direction";
}

} // namespace
