/*
 * Describes frames around text as polygons and ellipses, and tells where lines run inside them and
 * where they may be attached. KOVGetFrameArea builds the area from the corners;
 * KOVGetStretchesInside cuts a line at the borders of such an area and tests the middle of the
 * pieces. The anchor points come straight from a bounding box instead, and
 * KOVFindNearestAnchorPoint picks one from a list of points. Nothing is kept between calls, and
 * lists count from 1.
 */
#include "KOVAnnFrameGeometry.h"
#include "KOVDibTolerances.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVMathConstant.h"
#include <algorithm>

namespace {

/// The shape of a frame, variable or fixed in size.
int GetShape(int frameType)
{
    // The sign and the offset for fixed size are dropped: both -KOVFrameCircle and KOVFrameFixed +
    // KOVFrameCircle give KOVFrameCircle.
    const int type = std::abs(frameType);
    return type > KOVFrameFixed ? type - KOVFrameFixed : type;
}

/// Of a sticking frame, in radii of its ring.
constexpr float StickingHeight = 2.228575f;

// --- areas

bool Contains(const KOVFrameArea::Polygon& polygon, const KOVMathPoint2D& point)
{
    // A point is inside when it lies on the same side of the whole outline, whichever way that
    // runs, which holds for convex polygons alone. A point on the line of a side counts for
    // neither direction, so the other sides decide. A polygon without area contains nothing, as
    // both flags stay false.
    bool left = false, right = false;
    for (int i = 1; i <= polygon.Size(); ++i) {
        const double side = (polygon[i % polygon.Size() + 1] - polygon[i]).Cross(point - polygon[i]);
        left |= side > 0, right |= side < 0;
    }
    return left != right;
}

/// The vector from the centre, in a frame where the ellipse is the unit circle.
KOVMathVector2D ToUnitCircle(const KOVFrameArea::Ellipse& ellipse, const KOVMathVector2D& vector)
{
    return {vector.GetX() / ellipse.xRadius, vector.GetY() / ellipse.yRadius};
}

bool Contains(const KOVFrameArea& area, const KOVMathPoint2D& point)
{
    for (const KOVFrameArea::Polygon& polygon : area.polygons)
        if (Contains(polygon, point)) return true;
    for (const KOVFrameArea::Ellipse& ellipse : area.ellipses)
        if (ToUnitCircle(ellipse, point - ellipse.centre).Norm() < 1) return true;
    return false;
}

/// Where a segment, 0 to 1, may enter or leave an area, with both ends, ascending.
KOVRawColldouble GetCuts(const KOVMathLine2D& segment, const KOVFrameArea& area)
{
    KOVRawColldouble cuts{0, 1};
    auto add = [&cuts](double cut, double margin) {
        // The ends are in the list from the start, so a cut close to them would only add a tiny
        // piece. NaN fails both comparisons and is dropped.
        if (cut > margin && cut < 1 - margin) cuts.Append(cut);
    };
    for (const KOVFrameArea::Polygon& polygon : area.polygons)
        for (int i = 1; i <= polygon.Size(); ++i) {
            // Where the cut lies on the polygon's side isn't looked at. A superfluous cut does no
            // harm, as it splits a piece whose halves are then both found inside or both outside.
            double cut = 0, onSide = 0;
            if (segment.Intersect({polygon[i], polygon[i % polygon.Size() + 1]}, cut, onSide))
                add(cut, GetDibTolerance(DibRatio));
        }
    for (const KOVFrameArea::Ellipse& ellipse : area.ellipses) {
        const KOVMathVector2D start = ToUnitCircle(ellipse, segment.GetOrigin() - ellipse.centre),
                              along = ToUnitCircle(ellipse, segment.GetVector());
        // Solves |start + t * along| = 1 for t. For the unit circle around the origin and a
        // segment from (-2, 0) to (2, 0), square is 16, middle 0.5 and half sqrt(-3 / 16 + 0.25) =
        // 0.25, which gives the cuts 0.25 and 0.75.
        const double square = along * along, middle = -(start * along) / square,
                     half = std::sqrt((1 - start * start) / square + middle * middle);
        add(middle - half, 0); // a line that misses the ellipse has no such numbers
        add(middle + half, 0);
    }
    // Order matters to KOVGetStretchesInside, which takes neighbouring cuts as the ends of a
    // piece.
    std::sort(cuts.begin(), cuts.end());
    return cuts;
}

} // namespace

// More than four corners are the outline itself, which has to be convex for Contains. Otherwise at
// least three are needed, in the order lower left, lower right, upper right, with the sides along
// the axes.
KOVFrameArea KOVGetFrameArea(int frameType, const KOVListValKOVMathPoint2D& corners)
{
    if (corners.Size() > 4) return {{corners}, {}};
    constexpr double ParallelogramMargin = 2; // above and below the text, whose height the slant is taken from
    // Text without a frame gets an area slightly narrower and higher than its corners say: a line
    // exactly along its lower or upper side counts as inside, one along its left or right side as
    // outside.
    const double margin = frameType ? 0 : GetDibTolerance(DibLength);
    const double left = corners[1].GetX() + margin, right = corners[2].GetX() - margin;
    const double bottom = corners[2].GetY() - margin, top = corners[3].GetY() + margin;
    const double middle = (left + right) / 2, centre = (bottom + top) / 2, radius = (top - bottom) / 2;
    auto body = [=](double from, double to) {
        return KOVFrameArea::Polygon{{from, bottom}, {to, bottom}, {to, top}, {from, top}};
    };
    auto circle = [=](double x) { return KOVFrameArea::Ellipse{{x, centre}, radius, radius}; };
    auto polygon = [](const KOVFrameArea::Polygon& outline) { return KOVFrameArea{{outline}, {}}; };

    switch (GetShape(frameType)) {
    case KOVFrameNone:
    case KOVFrameRectangle:
    case KOVFrameSquare:
    case KOVFrameScoredRectangle:
        return {{body(left, right)}, {}};
    case KOVFrameCircle:
    case KOVFrameScoredCircle:
    case KOVFrameSet:
    case KOVFrameSymPart:
    case KOVFrameSymSet:
        return {{}, {circle(middle)}};
    case KOVFrameEllipse:
        return {{}, {{{middle, centre}, (right - left) / 2, radius}}};
    case KOVFrameOblong:
        // The round ends have half the height as radius: a box from (0, 0) to (10, 4) gives a body
        // from x = 2 to 8 and circles around x = 2 and x = 8.
        return {{body(left + radius, right - radius)}, {circle(left + radius), circle(right - radius)}};
    case KOVFrameRightOblong:
        return {{body(left, right - radius)}, {circle(right - radius)}};
    case KOVFrameLeftOblong:
        return {{body(left + radius, right)}, {circle(left + radius)}};
    case KOVFrameDiamond:
    case KOVFrameNota:
        return polygon({{middle, top}, {right, centre}, {middle, bottom}, {left, centre}});
    case KOVFrameTriangle:
        return polygon({{middle, top}, {right, bottom}, {left, bottom}});
    case KOVFrameRightFlag:
        return polygon({{left, bottom}, {right - radius, bottom}, {right, centre}, {right - radius, top}, {left, top}});
    case KOVFrameLeftFlag:
        return polygon({{left + radius, bottom}, {right, bottom}, {right, top}, {left + radius, top}, {left, centre}});
    case KOVFrameBothFlag:
        return polygon({{left + radius, bottom},
                        {right - radius, bottom},
                        {right, centre},
                        {right - radius, top},
                        {left + radius, top},
                        {left, centre}});
    case KOVFrameParallelogram: {
        // With a height of 10 the radius is 5 and the slant 3. Below a height of 4 the limit of 0
        // leaves a rectangle, where the sides would otherwise lean the other way.
        const double slant = std::max(radius - ParallelogramMargin, 0.);
        return polygon({{left, bottom}, {right - slant, bottom}, {right, top}, {left + slant, top}});
    }
    case KOVFrameFixedSupport: {
        // For a regular octagon: a radius of 10 gives 4.14, so that straight and slanting sides
        // are both 8.28 long.
        const double side = radius / (1 + std::sqrt(2)); // half of it
        return polygon({{middle - side, bottom},
                        {middle + side, bottom},
                        {middle + radius, centre - side},
                        {middle + radius, centre + side},
                        {middle + side, top},
                        {middle - side, top},
                        {middle - radius, centre + side},
                        {middle - radius, centre - side}});
    }
    case KOVFrameSticking: { // a ring, with a pin on its left that reaches above it
        // The radius follows from the height of the box, of which the ring fills the lower right.
        // The pin isn't part of the area, so a line that crosses it there isn't inside.
        const double ring = 2 * radius / StickingHeight;
        return {{}, {{{right - ring, bottom + ring}, ring, ring}}};
    }
    default:
        // An unknown shape has an empty area, in which no line has a stretch.
        return {};
    }
}

KOVRawColldouble KOVGetStretchesInside(const KOVListValKOVMathPoint2D& line, const KOVFrameArea& area)
{
    // Holds pairs of entry and exit, each the number of a segment plus the place along it. For the
    // points (0, 0), (10, 0), (20, 0) and an area from x = 5 to 15 around them the result is 1.5,
    // 2, 2, 2.5: a stretch that goes on over a point of the line is given in two parts.
    KOVRawColldouble stretches;
    for (int i = 1; i < line.Size(); ++i) {
        const KOVMathLine2D segment(line[i], line[i + 1]);
        const KOVRawColldouble cuts = GetCuts(segment, area);
        bool inside = false;
        for (int k = 1; k < cuts.Size(); ++k) {
            if (cuts[k + 1] - cuts[k] < KOVGetDefaultTolerance()) continue; // sides meet in a corner
            // Cuts that don't change from outside to inside or back leave no trace, such as those
            // where the body of an oblong meets its round ends.
            if (Contains(area, segment.EvalPoint((cuts[k] + cuts[k + 1]) / 2)) == inside) continue;
            stretches.Append(i + cuts[k]);
            inside = !inside;
        }
        // Closes the stretch at the segment's end, which keeps the number of entries even.
        if (inside) stretches.Append(i + 1);
    }
    return stretches;
}

KOVListVal<KOVMathPoint2Df> KOVGetFrameAnchorPoints(int frameType, const KOV2DBoundingBox& box, bool american,
                                                    float gap, std::optional<float> endLength)
{
    const float left = box.xmin, right = box.xmax, bottom = box.ymin, top = box.ymax;
    const float middle = (left + right) / 2, centre = (bottom + top) / 2;
    const float halfWidth = (right - left) / 2, halfHeight = (top - bottom) / 2;
    // How far a pointed or round end reaches. Only these know their box without the usual margin of 2.
    const bool exact =
        frameType == KOVFrameOblong || frameType == KOVFrameRightOblong || frameType == KOVFrameLeftOblong;
    // For a height of 10 the end is 5 for the three types above and 3 for others, unless the
    // caller gives a length. The type is compared as given, so fixed ones are among the others.
    const float end = endLength.value_or(exact ? halfHeight : halfHeight - 2);
    const int shape = GetShape(frameType);

    if (shape == KOVFrameSticking) {
        const float radius = 2 * halfHeight / StickingHeight;
        return {{left + 0.30357f * radius, bottom + radius}, {right, bottom + radius}};
    }
    // These have two points, and here alone gap and american count: the points stand beside the
    // box at half height, or else below its lower corners.
    if (shape == KOVFrameNone || shape > KOVFrameParallelogram) {
        if (american) return {{left - gap, centre}, {right + gap, centre}};
        return {{left, bottom - gap}, {right, bottom - gap}};
    }
    // A negative type offers just two points, a left and a right one.
    if (frameType < 0) switch (shape) {
        case KOVFrameRectangle:
        case KOVFrameSquare:
        case KOVFrameScoredRectangle:
        case KOVFrameTriangle:
            return {{left, bottom}, {right, bottom}};
        case KOVFrameParallelogram:
            // The slanting side runs from left at the bottom to left + end at the top, so half of
            // end is its middle.
            return {{left + end / 2, centre}, {right - end / 2, centre}};
        default:
            return {{left, centre}, {right, centre}};
        }

    /// Four points on the sides' middles and four between them, clockwise from the left.
    auto around = [=](float x, float y) -> KOVListVal<KOVMathPoint2Df> {
        return {{left, centre},  {middle - x, centre + y}, {middle, top},    {middle + x, centre + y},
                {right, centre}, {middle + x, centre - y}, {middle, bottom}, {middle - x, centre - y}};
    };
    /// Rows from the top; the upper and the lower side reach from one x to another.
    auto rows = [=](float from, float to) -> KOVListVal<KOVMathPoint2Df> {
        const float between = (from + to) / 2;
        return {{from, top},     {between, top}, {to, top},         {left, centre},
                {right, centre}, {from, bottom}, {between, bottom}, {to, bottom}};
    };
    switch (shape) {
    case KOVFrameDiamond:
    case KOVFrameNota:
        return around(halfWidth / 2, halfHeight / 2);
    case KOVFrameEllipse:
        // At half the half width an ellipse is sqrt(1 - 0.25) of its half height away from the
        // axis, so these points lie on it.
        return around(halfWidth / 2, std::sqrt(0.75f) * halfHeight);
    case KOVFrameCircle:
    case KOVFrameScoredCircle:
    case KOVFrameSet:
    case KOVFrameFixedSupport:
    case KOVFrameSymPart:
    case KOVFrameSymSet: {
        // The points at 45 degrees: a half width of 10 gives 7.07 both ways. The height isn't used
        // for them, so they lie on the circle when the box is square.
        const float diagonal = std::sqrt(0.5f) * halfWidth;
        return around(diagonal, diagonal);
    }
    case KOVFrameTriangle:
        return {{left, bottom},  {(middle + left) / 2, centre},
                {middle, top},   {(middle + right) / 2, centre},
                {right, bottom}, {middle, bottom}};
    case KOVFrameRightFlag:
    case KOVFrameRightOblong:
        // The upper and lower sides stop where the end begins: for a flag in a box from (0, 0) to
        // (20, 10) they reach from 0 to 17, with their middle at 8.5, while the tip is at (20, 5).
        return rows(left, right - end);
    case KOVFrameLeftFlag:
    case KOVFrameLeftOblong:
        return rows(left + end, right);
    case KOVFrameBothFlag:
    case KOVFrameOblong:
        return rows(left + end, right - end);
    case KOVFrameParallelogram:
        return {{left + end / 2, centre},
                {right - end / 2, centre},
                {left + end, top},
                {(left + right + end) / 2, top},
                {right, top},
                {left, bottom},
                {middle, bottom},
                {right - end, bottom}};
    default:
        return rows(left, right);
    }
}

int KOVFindNearestAnchorPoint(const KOVListValKOVMathPoint2D& anchors, const KOVMathPoint2D& point,
                              const KOVMathVector2D& right)
{
    constexpr double Equal = 1e-5; // of the distance, as the same points may be given at any scale
    // Stays 0 when there are no anchors; otherwise the first one is taken whatever its distance,
    // as there is nothing yet to compare it with.
    int nearest = 0;
    double shortest = 0;
    for (int i = 1; i <= anchors.Size(); ++i) {
        const KOVMathVector2D way = anchors[i] - point;
        const double distance = way.Norm(), margin = Equal * std::max(distance, shortest);
        // Left is meant as seen from the point, against the given direction. Multiplying by the
        // length of that vector spares callers from giving a unit vector.
        const bool isAsNear = std::abs(distance - shortest) <= margin, isLeft = way * right < -margin * right.Norm();
        // Among equally near anchors a later one wins only if it lies to the left. For anchors at
        // (-5, 0) and (5, 0), the point (0, 0) and the direction (1, 0), the one at -5 is chosen
        // in either order.
        if (nearest && (isAsNear ? !isLeft : distance > shortest)) continue;
        nearest = i;
        shortest = distance;
    }
    return nearest;
}
