/*
 * Computes outlines of blanking areas around circles, ellipses, segments, oblongs and free
 * polygons, and cuts such an outline along a band. A polygon is a flat list of floats, x and y in
 * turn, and small helpers translate between that layout and points. The functions keep no state
 * between calls and build their result in a new list. The last point is joined to the first
 * implicitly, so a closing point need not be repeated. Arguments that a function rejects give an
 * empty polygon, or false when slicing.
 */
#include "KOVDrwBlankingToolbox.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVMathConstant.h"
#include "KOVTrace.h"

namespace {

const KOVTrace Trace("DRW_Blank", "Traces de build du blanking polygon");

// Angles of 90, 22.5 and 11.25 degrees: 16 steps of Eighth or 32 of Sixteenth make a full turn.
constexpr float Quarter = float(KOVPIBY2), Eighth = float(KOVPIBY4) / 2, Sixteenth = float(KOVPIBY4) / 4;

using Point = KOVMathPoint2Df;

Point operator+(Point p, Point q) { return {p.x + q.x, p.y + q.y}; }
Point operator-(Point p, Point q) { return {p.x - q.x, p.y - q.y}; }
Point operator*(float factor, Point p) { return {factor * p.x, factor * p.y}; }
// For unit vectors this is the sine of the angle from u to v, positive when v lies
// counter-clockwise of u. The corner computations below depend on that sign.
float Cross(Point u, Point v) { return u.x * v.y - u.y * v.x; }
float Dot(Point u, Point v) { return u.x * v.x + u.y * v.y; }
/// Turned by a quarter, counter-clockwise.
Point GetNormal(Point v) { return {-v.y, v.x}; }

Point GetDirection(Point from, Point to)
{
    const KOVMathDirection2Df direction = KOVMathDirection2Df::Between(from, to);
    return {direction.x, direction.y};
}

// Counts points, not floats, and is signed so that it can be compared with int indices.
int Count(const KOVBlankingPolygon& polygon) { return int(polygon.size() / 2); }

// The index counts points from 0; the caller has to keep it below Count.
Point GetPoint(const KOVBlankingPolygon& polygon, int index)
{
    return {polygon[std::size_t(2 * index)], polygon[std::size_t(2 * index + 1)]};
}

void Append(KOVBlankingPolygon& polygon, Point point)
{
    polygon.push_back(point.x);
    polygon.push_back(point.y);
}

/// Points of a circle at a number of angles, each a step after the one before.
void AppendArc(KOVBlankingPolygon& polygon, Point centre, float radius, float angle, float step, int count)
{
    // A negative step runs clockwise, and a step of 0 with a count of 1 adds a single point at the
    // given angle.
    for (int i = 0; i < count; ++i, angle += step)
        Append(polygon, centre + radius * Point{std::cos(angle), std::sin(angle)});
}

} // namespace

// --- round shapes

KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromCircle(KOVMathPoint2Df centre, float radius)
{
    KOVBlankingPolygon polygon;
    // The corners lie on the circle, so the edges run slightly inside it, by about 2 percent of
    // the radius at their middle.
    AppendArc(polygon, centre, radius, 0, Eighth, 16);
    return polygon;
}

KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromCircleAndMovable(KOVMathPoint2Df centre,
                                                                                 KOVMathPoint2Df movable, float radius,
                                                                                 float side)
{
    // The sector that faces the point is left open, 60 degrees to each side.
    const float towards = side >= 0 ? 0 : float(KOVPI);
    // Facing right, the outline leaves the movable point for 60 degrees, follows the circle from
    // 67.5 to 292.5 and returns from 300. Facing left, the same angles are turned by 180. The sign
    // of side alone selects the sector; the position of the movable point does not matter for it.
    const float corner = towards + float(KOVPI) / 3;
    KOVBlankingPolygon polygon;
    Append(polygon, movable);
    AppendArc(polygon, centre, radius, corner, 0, 1);
    AppendArc(polygon, centre, radius, towards + 3 * Eighth, Eighth, 11);
    // Negating the angle mirrors the first corner at the x axis, which gives the other edge of the
    // opening for both sides, as the sector is centred on 0 or 180 degrees.
    AppendArc(polygon, centre, radius, -corner, 0, 1);
    Append(polygon, movable);
    return polygon;
}

KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromEllipse(KOVMathPoint2Df centre, float xRadius,
                                                                        float yRadius)
{
    KOVBlankingPolygon polygon;
    float angle = 0;
    for (int i = 0; i < 32; ++i, angle += Sixteenth) {
        const Point direction{std::cos(angle), std::sin(angle)};
        if (xRadius == 0 || yRadius == 0) { // all but its ends would lie in the centre
            Append(polygon, centre + Point{xRadius * direction.x, yRadius * direction.y});
            continue;
        }
        // Distance from the centre to the ellipse in this direction, so the points are spaced
        // evenly by angle. With radii 4 and 2 at 45 degrees it is about 2.53, which gives the
        // point (1.79, 1.79).
        const float radius = 1 / std::hypot(direction.x / xRadius, direction.y / yRadius);
        Append(polygon, centre + radius * direction);
    }
    return polygon;
}

// --- segments and oblongs

KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromLine(KOVMathPoint2Df from, KOVMathPoint2Df to,
                                                                     float offset, int mode)
{
    // Mode 0 widens the segment on all sides, 1 only sideways and 2 only at its ends.
    if (mode < 0 || mode > 2) {
        KOVCheckMessage("mode not suppoted in GetBlankingPolygonFromLine");
        return {};
    }
    const Point direction = GetDirection(from, to);
    // For a segment from (0, 0) to (10, 0) with offset 1, mode 0 gives (-1, 1), (11, 1), (11, -1),
    // (-1, -1), while mode 1 keeps x at 0 and 10.
    const Point along = (mode == 1 ? 0 : offset) * direction, aside = (mode == 2 ? 0 : offset) * GetNormal(direction);
    KOVBlankingPolygon polygon;
    for (Point corner : {from - along + aside, to + along + aside, to + along - aside, from - along - aside})
        Append(polygon, corner);
    return polygon;
}

KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromOblong(const KOVBlankingPolygon& corners, float offset,
                                                                       int mode)
{
    // The order of the corners matters: the first two form one end and the last two the other, so
    // p0 to p3 runs along the oblong.
    if (!KOVCheckTrue(Count(corners) == 4 && offset >= 0)) return {};
    const Point p0 = GetPoint(corners, 0), p1 = GetPoint(corners, 1), p2 = GetPoint(corners, 2),
                p3 = GetPoint(corners, 3);
    const Point across = GetDirection(p0, p1);
    // With p0 and p3 in one place that edge has no direction, so it is derived from the other edge
    // by a quarter turn clockwise, which suits corners that run clockwise.
    const Point along = p0 == p3 ? -1 * GetNormal(across) : GetDirection(p0, p3); // the box of an empty text
    const float angle = std::atan2(along.y, along.x);

    // Mode 0 rounds both ends, 1 the first and 2 the second; any other mode leaves both flat.
    const bool firstIsRound = mode == 0 || mode == 1, secondIsRound = mode == 0 || mode == 2;
    const Point aside = offset * across;
    // A round end grows through its larger radius, a flat one has to be moved. For corners (0, 0),
    // (0, 2), (6, 2), (6, 0), offset 0.5 and mode 1, the first end gets radius 1.5 and the flat
    // end moves to x = 6.5. With two flat ends only the sides move.
    const Point ahead = (firstIsRound != secondIsRound ? offset : 0) * along; // for the flat end opposite a round one

    KOVBlankingPolygon polygon;
    auto appendEnd = [&polygon](Point from, Point to, bool isRound, float startAngle) {
        Append(polygon, from);
        const Point centre = 0.5f * (from + to), radius = from - centre;
        // The end points are appended separately, so seven points between them divide the half
        // circle into eight steps. The negative step makes it bulge away from the oblong.
        if (isRound) AppendArc(polygon, centre, std::hypot(radius.x, radius.y), startAngle - Eighth, -Eighth, 7);
        Append(polygon, to);
    };
    const Point first = firstIsRound ? Point{} : ahead, second = secondIsRound ? Point{} : ahead;
    appendEnd(p0 - aside - first, p1 + aside - first, firstIsRound, angle - Quarter);
    appendEnd(p2 + aside + second, p3 - aside + second, secondIsRound, angle + Quarter);
    return polygon;
}

// --- polygons

namespace {

/// Points are named by the place of their x in the flat polygon.
void TracePoint(const char* name, std::size_t number, Point point)
{
    Trace.Print("%s%s%zu : %10.5f, %10.5f\n", KOVDibIndentation(), name, 2 * number, point.x, point.y);
}

/// The points of a polygon, none of them like the one before, so that each edge has a direction.
std::vector<Point> GetCorners(const KOVBlankingPolygon& polygon)
{
    auto isSame = [tolerance = float(GetDibTolerance(DibLength))](Point p, Point q) {
        return std::abs(p.x - q.x) < tolerance && std::abs(p.y - q.y) <= tolerance;
    };
    std::vector<Point> corners;
    for (int i = 0; i < Count(polygon); ++i) {
        const Point corner = GetPoint(polygon, i);
        if (i + 1 < Count(polygon)) TracePoint("P", std::size_t(i), corner);
        // Compared with the last corner kept, not the last one read, so a run of tiny steps still
        // yields a new corner once it has gone far enough.
        if (corners.empty() || !isSame(corner, corners.back())) corners.push_back(corner);
    }
    // A polygon that repeats its first point at the end would otherwise have a closing edge
    // without direction.
    if (corners.size() > 1 && isSame(corners.back(), corners.front())) corners.pop_back();
    return corners;
}

/// Twice the area, positive for corners that run counter-clockwise.
float GetArea(const std::vector<Point>& corners)
{
    // Adds up triangles that share the first corner. A 2 by 2 square run counter-clockwise gives 4
    // + 4 = 8; fewer than three corners give 0.
    float area = 0;
    for (std::size_t i = 2; i < corners.size(); ++i) {
        const Point current = corners[i] - corners[0], previous = corners[i - 1] - corners[0];
        area += Cross(previous, current);
        Trace.Print("%sCurrent = %0.5f ; %0.5f\n", KOVDibIndentation(), current.x, current.y);
        Trace.Print("%spreviousVector = %0.5f ; %0.5f\n", KOVDibIndentation(), previous.x, previous.y);
        Trace.Print("%sArea = %0.5f\n", KOVDibIndentation(), area);
    }
    return area;
}

} // namespace

// Moves the edges of a polygon outwards by the offset, whichever way its corners run. Repeated and
// straight corners are dropped, so the result can have fewer points than the input and indices do
// not carry over.
KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromPoints(const KOVBlankingPolygon& points, float offset)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwBlankingToolbox::GetBlankingPolygonFromPoints", "\n");
    if (!KOVCheckTrue(Count(points) >= 3 && offset >= 0)) return {};
    const std::vector<Point> corners = GetCorners(points);
    // The sine at a corner changes its sign with the sense of rotation; giving the offset the same
    // sign keeps the movement outwards.
    const float signedOffset = GetArea(corners) > 0 ? offset : -offset;
    Trace.Print("%ssignedOffset = %0.5f\n", KOVDibIndentation(), signedOffset);

    KOVBlankingPolygon polygon;
    // Both directions point backwards along their edges, so the one of the outgoing edge can serve
    // as the previous one at the next corner.
    Point previous = GetDirection(corners.front(), corners.back());
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Point next = GetDirection(corners[(i + 1) % corners.size()], corners[i]);
        const float sine = Cross(previous, next);
        // On a straight line the two edges have no single crossing and the division would blow up,
        // so the corner is left out.
        if (std::abs(sine) > float(GetDibTolerance(DibRatio))) {
            // This is where the two shifted edges meet. At corner (0, 0) of a counter-clockwise
            // square with offset 1, previous is (0, 1), next (-1, 0) and the sine 1, which gives
            // (-1, -1). At a concave corner the sine turns negative and the movement reverses by
            // itself.
            const Point moved = corners[i] + (signedOffset / sine) * (next - previous);
            if (i + 1 < corners.size())
                TracePoint("MovedPoint", i, moved);
            else
                Trace.Print("%sLastMovedPoint : %10.5f, %10.5f\n", KOVDibIndentation(), moved.x, moved.y);
            Append(polygon, moved);
        }
        previous = next;
    }
    return polygon;
}

// Gives exactly one point for each input point, so indices stay valid. The caller names the
// concave corners, counted from 1, instead of having them found from the sense of rotation. A
// negative offset is accepted and shrinks the polygon.
KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromPoints(const KOVBlankingPolygon& points, float offset,
                                                                       const KOVRawCollint& concavePoints)
{
    constexpr float Parallel = 0.0001f;
    const int count = Count(points);
    if (count < 3) return {};
    KOVBlankingPolygon polygon;
    Point toPrevious = GetDirection(GetPoint(points, 0), GetPoint(points, count - 1));
    for (int i = 0; i < count; ++i) {
        const Point corner = GetPoint(points, i);
        const Point toNext = GetDirection(corner, GetPoint(points, (i + 1) % count));
        const float sine = std::abs(Cross(toNext, toPrevious));
        if (sine > Parallel) {
            // The sum of the two directions points into the polygon at a convex corner and out of
            // it at a concave one, hence the change of sign. Dividing by the sine makes the edges,
            // not the corner, move by the offset.
            const float inwards = concavePoints.Locate(i + 1) ? -offset / sine : offset / sine;
            Append(polygon, corner - inwards * (toPrevious + toNext));
        } else {
            // A straight corner repeats the point before it to keep the count; the first has none
            // before it and stays where it was.
            Append(polygon, i == 0 ? corner : GetPoint(polygon, i - 1));
        }
        toPrevious = -1 * toNext;
    }
    return polygon;
}

// Cuts a band of twice halfWidth, at right angles to the direction, out of the polygon. The result
// tells whether the polygon meets the band. A side without any points leaves its output parameter
// as it was, so callers should clear both beforehand.
bool KOVDrwBlankingToolbox::SliceBlankingPolygon(const KOVBlankingPolygon& points, KOVMathPoint2Df point,
                                                 KOVMathDirection2Df direction, float halfWidth,
                                                 KOVBlankingPolygon& before, KOVBlankingPolygon& behind)
{
    if (!KOVCheckTrue(Count(points) >= 3 && halfWidth >= 0)) return false;

    enum Side { Before, Behind, InBand };
    // Signed distance along the direction, negative before the point; halfWidth is measured in the
    // same units because the direction has length 1.
    auto getDistance = [&](Point p) { return Dot({direction.x, direction.y}, p - point); };
    auto getSide = [&](Point p) {
        const float distance = getDistance(p);
        return distance < -halfWidth ? Before : distance > halfWidth ? Behind : InBand;
    };
    // Where the way from p to q crosses the border of the band on a side.
    auto getCrossing = [&](Point p, Point q, Side side) {
        // The two ends lie on different sides, so their distances differ and the divisor is not 0.
        // From -3 to 1 with the border at -1, the factor is 0.5.
        const float from = getDistance(p), to = getDistance(q), border = side == Before ? -halfWidth : halfWidth;
        return p + ((border - from) / (to - from)) * (q - p);
    };

    // Indexed by Before and Behind, which must stay the first two enumerators. Collecting here
    // first also allows an output to be the same object as the input.
    KOVBlankingPolygon pieces[2];
    // Starting from the last point brings in the closing edge, which could cross the band like any
    // other.
    Point last = GetPoint(points, Count(points) - 1);
    Side lastSide = getSide(last);
    bool met = lastSide == InBand;
    for (int i = 0; i < Count(points); ++i) {
        const Point current = GetPoint(points, i);
        const Side side = getSide(current);
        if (side != lastSide) {
            met = true;
            // A step from one side straight to the other ends the first piece at its border and
            // begins the second at the other one. A step into or out of the band touches just one
            // border.
            for (Side border : {Before, Behind})
                if (side == border || lastSide == border) Append(pieces[border], getCrossing(last, current, border));
        }
        // Corners inside the band are dropped; the crossings at its borders take their place.
        if (side != InBand) Append(pieces[side], current);
        last = current;
        lastSide = side;
    }
    if (!pieces[Before].empty()) before = pieces[Before];
    if (!pieces[Behind].empty()) behind = pieces[Behind];
    return met;
}
