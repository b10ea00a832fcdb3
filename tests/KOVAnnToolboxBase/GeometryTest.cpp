/*
 * Checks where a straight way first meets lines, polylines, arcs and other shapes, when two lines
 * count as identical, and where an extension line starts and ends. In the crossing tests Meet
 * shifts the way by Place and Put shifts the drawn element alike, so a formula that takes the
 * view's origin for granted fails while the expected points stay small numbers. ExpectAt compares
 * optional points, where an empty one stands for no crossing.
 */
#include "KOVAnnConfiguration.h"
#include "KOVAnnExtensionLine.h"
#include "KOVAnnGeoToolbox.h"
#include "KOVCheck.h"
#include "KOVIDif2DShape.h"
#include "TestDrawing.h"

namespace {

using Point = KOVMathPoint2D;

/// Where these tests count from: nothing lies at the origin of the view.
const KOVMathVector2D Place(70, -30);

class Crossing : public TestDrawing {
protected:
    /// From `from` on the way to `to`; nothing when they don't meet.
    std::optional<Point> Meet(const KOVBaseUnknown_var& geometry, Point from, Point to)
    {
        Point crossing;
        // The call takes the end of the way first and its start second; swapped, the crossing
        // nearest to the wrong end would be found. It also overwrites squaredDistance_, which the
        // tests read afterwards.
        if (!KOVAnnGeoToolbox::IntersectSegmentWithGeo(to + Place, from + Place, geometry, squaredDistance_, crossing))
            return {};
        return crossing - Place;
    }
    static KOVISpecObject_var Put(const KOVISpecObject_var& element)
    {
        KOVDrawingGeometry::Move(element, Place);
        return element;
    }

    double squaredDistance_ = 0;
};

void ExpectAt(const std::optional<Point>& found, const std::optional<Point>& expected, const char* what)
{
    ASSERT_EQ(found.has_value(), expected.has_value()) << what;
    if (found) {
        EXPECT_LT(found->DistanceTo(*expected), 1e-6) << what;
    }
}

TEST_F(Crossing, IsTheFirstOnTheWay)
{
    const auto line = Put(geometry_.AddLine({5, -5}, {5, 5}));
    ExpectAt(Meet(line, {0, 0}, {10, 0}), Point(5, 0), "line");
    // The distance is squared and taken from the start of the way, 5 * 5; a miss leaves 333333 in
    // its place.
    EXPECT_EQ(squaredDistance_, 25);
    ExpectAt(Meet(line, {0, 6}, {10, 6}), {}, "beside the line");
    EXPECT_EQ(squaredDistance_, 333333);
    // The way starts on the line but drifts only 0.05 sideways over a length of 1, and so small an
    // angle gives no crossing.
    ExpectAt(Meet(line, {5, 1}, {5.05, 2}), {}, "almost along the line");

    const KOVListValKOVMathPoint2D corners = {{2, -5}, {2, 5}, {8, 5}, {8, -5}};
    ExpectAt(Meet(Put(geometry_.AddPolyline(corners, false)), {10, 0}, {0, 0}), Point(8, 0), "polyline");
    ExpectAt(Meet(Put(geometry_.AddPolyline(corners, false)), {5, 0}, {5, -9}), {}, "open polyline");
    // Closing adds the side from (8, -5) to (2, -5), which the same way passed without a crossing
    // in the open polyline.
    ExpectAt(Meet(Put(geometry_.AddPolyline(corners, true)), {5, 0}, {5, -9}), Point(5, -5), "closed polyline");
}

/// Neither line nor arc, from (2, -3) to (8, 7).
class Shape : public KOVIDif2DShape {
public:
    Point GetCentre() override { return Point(5, 2) + Place; }
    void GetBoundingBox(double& xmin, double& xmax, double& ymin, double& ymax) override
    {
        xmin = Place.GetX() + 2, xmax = Place.GetX() + 8;
        ymin = Place.GetY() - 3, ymax = Place.GetY() + 7;
    }
};

class EllipseShape : public Shape {
    KOV_CLASS(EllipseShape, Shape)
};

TEST_F(Crossing, WithOtherShapesLiesOnTheirBox)
{
    ExpectAt(Meet(new Shape, {0, 1}, {10, 1}), Point(2, 1), "box");
    ExpectAt(Meet(new Shape, {10, 1}, {0, 1}), Point(8, 1), "box from the right");
    ExpectAt(Meet(new Shape, {5, 9}, {5, -9}), Point(5, 7), "box from above");
    ExpectAt(Meet(new Shape, {5, -9}, {5, 9}), Point(5, -3), "box from below");
    ExpectAt(Meet(new Shape, {0, 8}, {10, 8}), {}, "above the box");
    // EllipseShape inherits the box of Shape, so the interface attached to it at the end of the
    // file makes the difference.
    ExpectAt(Meet(new EllipseShape, {0, 1}, {10, 1}), {}, "ellipses are never met");
    const KOVCheckLog log;
    ExpectAt(Meet(drawing_->GetRoot(), {0, 1}, {10, 1}), {}, "no shape");
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

TEST_F(Crossing, WithArcsLiesOnTheArc)
{
    const auto circle = Put(geometry_.AddCircle({0, 0}, 10));
    ExpectAt(Meet(circle, {-20, 0}, {20, 0}), Point(-10, 0), "circle");
    ExpectAt(Meet(circle, {-20, 10}, {20, 10}), Point(0, 10), "circle that is touched");
    ExpectAt(Meet(circle, {-20, 11}, {20, 11}), {}, "circle that is missed");
    ExpectAt(Meet(circle, {-20, 0}, {-15, 0}), {}, "circle beyond the end");
    // The arc leaves out 358 to 360 degrees. The way passes through that gap on the right, but
    // meets the arc before that on the left, at x = -sqrt(100 - 0.01).
    ExpectAt(Meet(Put(geometry_.AddArc({0, 0}, 10, 0, 358 * KOVDegreeToRadian)), {-20, -0.1}, {20, -0.1}),
             Point(-std::sqrt(99.99), -0.1), "almost a full circle");
    const auto upper = Put(geometry_.AddArc({0, 0}, 10, 0, KOVPI));
    // The full circle would be entered at (3, -9.54), where the arc is missing, so the second
    // crossing has to be tried: y = sqrt(100 - 9) = 9.54.
    ExpectAt(Meet(upper, {3, -20}, {3, 20}), Point(3, std::sqrt(91)), "the arc's own crossing is the second");
    ExpectAt(Meet(upper, {-20, -5}, {20, -5}), {}, "below the arc");
    ExpectAt(Meet(upper, {20, 0}, {5, 0}), Point(10, 0), "where the arc begins");
    // Both starts describe the same right half, once through 0 and once past a full turn, from 270
    // to 450 degrees. At y = 34 the way is 6 below the centre, so x = 30 + 8. The missing half
    // would be met at x = 22.
    for (double start : {-90, 270}) {
        const auto right =
            Put(geometry_.AddArc({30, 40}, 10, start * KOVDegreeToRadian, start * KOVDegreeToRadian + KOVPI));
        ExpectAt(Meet(right, {60, 34}, {34, 34}), Point(38, 34), "below its middle");
        ExpectAt(Meet(right, {60, 46}, {34, 46}), Point(38, 46), "above its middle");
        ExpectAt(Meet(right, {0, 46}, {26, 46}), {}, "the half that is missing");
    }

    const KOVCheckLog log;
    ExpectAt(Meet(nullptr, {0, 0}, {1, 0}), {}, "nothing");
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

TEST(Lines, AreIdenticalWhenTheyCoincide)
{
    const KOVAnnConfiguration now, older(62109);
    const KOVMathLine2D line(Point(0, 0), Point(10, 0));
    // The lines are compared as if they had no ends, so a reversed, shorter or distant piece of
    // the same line is identical. A length of 0.0001 is too short and a distance of 2e10 too far;
    // both give S_FALSE.
    const struct {
        KOVMathLine2D other;
        HRESULT result;
    } cases[] = {
        {{Point(10, 0), Point(3, 0)}, S_OK},        {{Point(0, 1), Point(10, 1)}, S_FALSE},
        {{Point(0, 0), Point(10, 1)}, S_FALSE},     {{Point(0, 0), Point(0.0001, 0)}, S_FALSE},
        {{Point(20000, 0), Point(20010, 0)}, S_OK}, {{Point(2e10, 0), Point(2e10 + 10, 0)}, S_FALSE},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(KOVAnnMathToolbox::AreIdenticalLines(line, each.other, now), each.result);
        EXPECT_EQ(KOVAnnMathToolbox::AreIdenticalLines(each.other, line, now), each.result);
    }
    EXPECT_EQ(KOVAnnMathToolbox::AreIdenticalLines(line, line, older), E_FAIL);
    EXPECT_TRUE(KOVAnnMathToolbox::AreVectorsParallel({1, 2}, {-2, -4}, 1));
    EXPECT_TRUE(KOVAnnMathToolbox::AreVectorsParallel({1, 2}, {0, 0}, 1));
    EXPECT_FALSE(KOVAnnMathToolbox::AreVectorsParallel({1, 2}, {2, 1}, 1));
    EXPECT_EQ(GetAnnTolerance(KOVAnnToleranceType(1)), 0.001);
    EXPECT_EQ(GetAnnTolerance(KOVAnnToleranceType(6)), 0);
}

TEST(ExtensionLine, LeadsFromBeyondAnEdgeToItsEnd)
{
    const Point p1(0, 0), p2(10, 0);
    // The gap of 1 is measured from the nearer end of the edge. A point off the edge's line gets
    // an end only with fromBeside, and a point on the edge gets none either way.
    const struct {
        Point point;
        bool fromBeside;
        std::optional<Point> end;
    } cases[] = {
        {{15, 0}, false, Point(11, 0)}, {{-5, 0}, false, Point(-1, 0)}, {{5, 0}, false, {}},
        {{15, 5}, false, {}},           {{10, 5}, true, Point(10, 1)},  {{5, 0}, true, {}},
    };
    for (const auto& each : cases)
        ExpectAt(KOVGetExtensionLineEnd(p1, p2, each.point, 1, each.fromBeside), each.end, "a line of its own");
    ExpectAt(KOVGetExtensionLineEnd(p1, p1, {15, 0}, 1, true), {}, "no edge");

    const auto line = KOVGetExtensionLineInLabel(p1, p2, {15, 0}, 1, 2);
    ASSERT_TRUE(line);
    ExpectAt(line->start, Point(11, 0), "start in a label");
    ExpectAt(line->end, Point(17, 0), "end in a label");
    EXPECT_FALSE(KOVGetExtensionLineInLabel(p1, p2, {5, 3}, 1, 2));
    // Both ends coincide, which in a label still leaves a point to lead to; KOVGetExtensionLineEnd
    // gives nothing for the same edge.
    const auto toPoint = KOVGetExtensionLineInLabel(p1, p1, {0, 8}, 1, 2);
    ASSERT_TRUE(toPoint);
    ExpectAt(toPoint->start, Point(0, 1), "short of the point");
    ExpectAt(toPoint->end, Point(0, 10), "past the annotation");
}

} // namespace

// The name has to be the one that KOV_CLASS gives to EllipseShape, or the shape would be met on
// its box like its base class.
KOV_BOA(KOVIDifArcEllipse, KOVIDifArcEllipse, "EllipseShape")
