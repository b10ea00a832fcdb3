#include "KOVDrwBlankingToolbox.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVMathConstant.h"
#include "KOVTrace.h"

namespace {

const KOVTrace Trace("DRW_Blank", "Traces de build du blanking polygon");

constexpr float Eighth = float(KOVPIBY4) / 2, Sixteenth = float(KOVPIBY4) / 4;

using Point = KOVMathPoint2Df;

Point operator+(Point p, Point q) { return {p.x + q.x, p.y + q.y}; }
Point operator-(Point p, Point q) { return {p.x - q.x, p.y - q.y}; }
Point operator*(float factor, Point p) { return {factor * p.x, factor * p.y}; }
float Cross(Point u, Point v) { return u.x * v.y - u.y * v.x; }
float Dot(Point u, Point v) { return u.x * v.x + u.y * v.y; }

Point GetDirection(Point from, Point to)
{
    const KOVMathDirection2Df direction = KOVMathDirection2Df::Between(from, to);
    return {direction.x, direction.y};
}

Point GetPoint(const float* points, int index) { return {points[2 * index], points[2 * index + 1]}; }
int Count(const KOVBlankingPolygon& polygon) { return int(polygon.size() / 2); }

void Append(KOVBlankingPolygon& polygon, Point point)
{
    polygon.push_back(point.x);
    polygon.push_back(point.y);
}

/// Points of a circle at a number of angles, each a step after the one before.
void AppendArc(KOVBlankingPolygon& polygon, Point centre, float radius, float angle, float step, int count)
{
    for (int i = 0; i < count; ++i, angle += step)
        Append(polygon, centre + radius * Point{std::cos(angle), std::sin(angle)});
}

} // namespace

KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromCircle(KOVMathPoint2Df centre, float radius)
{
    KOVBlankingPolygon polygon;
    AppendArc(polygon, centre, radius, 0, Eighth, 16);
    return polygon;
}

KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromCircleAndMovable(KOVMathPoint2Df centre,
                                                                                 KOVMathPoint2Df movable, float radius,
                                                                                 float side)
{
    // The sector that faces the point is left open, 60 degrees to each side.
    const float half = side >= 0 ? 0 : float(KOVPI);
    const float corner = half + float(KOVPI) / 3, arc = half + float(KOVPIBY4) + Eighth;
    KOVBlankingPolygon polygon;
    Append(polygon, movable);
    AppendArc(polygon, centre, radius, corner, 0, 1);
    AppendArc(polygon, centre, radius, arc, Eighth, 11);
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
        const float radius = 1 / std::hypot(direction.x / xRadius, direction.y / yRadius);
        Append(polygon, centre + radius * direction);
    }
    return polygon;
}

KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromLine(const float* segment, float offset, int mode)
{
    if (mode < 0 || mode > 2) {
        KOVCheckMessage("mode not suppoted in GetBlankingPolygonFromLine");
        return {};
    }
    const Point p1 = GetPoint(segment, 0), p2 = GetPoint(segment, 1), direction = GetDirection(p1, p2);
    const Point along = (mode == 1 ? 0 : offset) * direction;
    const Point aside = (mode == 2 ? 0 : offset) * Point{-direction.y, direction.x};
    KOVBlankingPolygon polygon;
    for (Point corner : {p1 - along + aside, p2 + along + aside, p2 + along - aside, p1 - along - aside})
        Append(polygon, corner);
    return polygon;
}

KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromOblong(const float* corners, float offset, int mode)
{
    const Point p0 = GetPoint(corners, 0), p1 = GetPoint(corners, 1), p2 = GetPoint(corners, 2),
                p3 = GetPoint(corners, 3);
    const KOVBlankingPolygon grown = GetBlankingPolygonFromPoints({corners, corners + 8}, offset);
    if (!KOVCheckPointer(grown.size() == 8 ? grown.data() : nullptr)) return {};

    const Point outwards = offset * GetDirection(p0, p1);
    const float slope = std::atan((p3.y - p0.y) / (p3.x - p0.x));
    const Point centre1 = 0.5f * (p0 + p1), centre2 = 0.5f * (p2 + p3);
    auto distance = [](Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); };

    KOVBlankingPolygon polygon;
    if (mode == 2) {
        polygon.assign(grown.begin(), grown.begin() + 4);
    } else {
        Append(polygon, p0 - outwards);
        if (mode == 0 || mode == 1)
            AppendArc(polygon, centre1, distance(p0 - outwards, centre1), slope - 5 * Eighth, -Eighth, 7);
        Append(polygon, p1 + outwards);
    }
    if (mode == 1) {
        polygon.insert(polygon.end(), grown.begin() + 4, grown.end());
    } else {
        Append(polygon, p2 + outwards);
        if (mode == 0 || mode == 2)
            AppendArc(polygon, centre2, distance(p2 + outwards, centre2), slope + 3 * Eighth, -Eighth, 7);
        Append(polygon, p3 - outwards);
    }
    return polygon;
}

KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromPoints(const KOVBlankingPolygon& points, float offset)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwBlankingToolbox::GetBlankingPolygonFromPoints", "\n");
    if (!KOVCheckTrue(Count(points) >= 3 && offset >= 0)) return {};

    // Without repeated points, the closing one included: an edge has to have a direction.
    const auto tolerance = float(GetDibTolerance(DibLength));
    auto isSame = [tolerance](Point a, Point b) {
        return std::abs(a.x - b.x) < tolerance && std::abs(a.y - b.y) <= tolerance;
    };
    std::vector<Point> corners;
    for (int i = 0; i < Count(points); ++i) {
        const Point corner = GetPoint(points.data(), i);
        Trace.Print("%sP%d : %10.5f, %10.5f\n", KOVDibIndentation(), 2 * i, double(corner.x), double(corner.y));
        if (corners.empty() || !(corner == corners.back())) corners.push_back(corner);
    }
    if (corners.size() > 1 && isSame(corners.back(), corners.front())) corners.pop_back();

    float area = 0;
    for (std::size_t i = 2; i < corners.size(); ++i)
        area += Cross(corners[i - 1] - corners[0], corners[i] - corners[0]);
    const float signedOffset = area > 0 ? offset : -offset;
    Trace.Print("%sArea = %0.5f\n%ssignedOffset = %0.5f\n", KOVDibIndentation(), double(area), KOVDibIndentation(),
                double(signedOffset));

    KOVBlankingPolygon polygon;
    Point previous = GetDirection(corners.front(), corners.back());
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Point next = GetDirection(corners[(i + 1) % corners.size()], corners[i]);
        const float sine = Cross(previous, next);
        if (std::abs(sine) > float(GetDibTolerance(DibRatio))) {
            const Point moved = corners[i] + (signedOffset / sine) * (next - previous);
            Trace.Print("%sMovedPoint%zu : %10.5f, %10.5f\n", KOVDibIndentation(), 2 * i, double(moved.x),
                        double(moved.y));
            Append(polygon, moved);
        }
        previous = next;
    }
    return polygon;
}

KOVBlankingPolygon KOVDrwBlankingToolbox::GetBlankingPolygonFromPoints(const KOVBlankingPolygon& points, float offset,
                                                                       const KOVRawCollint& concavePoints)
{
    constexpr float Parallel = 0.0001f;
    const int count = Count(points);
    if (count < 3) return {};
    KOVBlankingPolygon polygon;
    Point toPrevious = GetDirection(GetPoint(points.data(), 0), GetPoint(points.data(), count - 1));
    int concave = 1;
    for (int i = 0; i < count; ++i) {
        const Point corner = GetPoint(points.data(), i);
        const Point toNext = GetDirection(corner, GetPoint(points.data(), (i + 1) % count));
        const float sine = std::abs(Cross(toNext, toPrevious));
        if (sine > Parallel) {
            float distance = offset / sine;
            if (concavePoints.GetAt(concave) == i + 1) {
                distance = -distance;
                ++concave;
            }
            Append(polygon, corner - distance * (toPrevious + toNext));
        } else {
            Append(polygon, polygon.empty() ? corner : GetPoint(polygon.data(), i - 1));
        }
        toPrevious = -1.0f * toNext;
    }
    return polygon;
}

bool KOVDrwBlankingToolbox::SliceBlankingPolygon(const KOVBlankingPolygon& points, KOVMathPoint2Df point,
                                                 KOVMathDirection2Df direction, float halfWidth,
                                                 KOVBlankingPolygon& before, KOVBlankingPolygon& behind)
{
    if (!KOVCheckTrue(Count(points) >= 3 && halfWidth >= 0)) return false;

    enum Side { Before, Behind, InBand };
    const Point across{direction.x, direction.y};
    auto getSide = [&](Point p) {
        const float distance = Dot(across, p - point);
        return distance < -halfWidth ? Before : distance > halfWidth ? Behind : InBand;
    };
    // Where the way from p to q crosses the border of the band on a side.
    auto getCrossing = [&](Point p, Point q, Side side) {
        const float border = side == Before ? -halfWidth : halfWidth;
        const float from = Dot(across, p - point), to = Dot(across, q - point);
        return p + ((border - from) / (to - from)) * (q - p);
    };

    KOVBlankingPolygon pieces[2];
    Point last = GetPoint(points.data(), Count(points) - 1);
    Side lastSide = getSide(last);
    bool met = lastSide == InBand;
    for (int i = 0; i < Count(points); ++i) {
        const Point current = GetPoint(points.data(), i);
        const Side side = getSide(current);
        if (side != lastSide) {
            met = true;
            for (Side border : {Before, Behind})
                if (side == border || lastSide == border) Append(pieces[border], getCrossing(last, current, border));
        }
        if (side != InBand) Append(pieces[side], current);
        last = current;
        lastSide = side;
    }
    if (!pieces[Before].empty()) before = pieces[Before];
    if (!pieces[Behind].empty()) behind = pieces[Behind];
    return met;
}
