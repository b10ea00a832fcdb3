/*
 * Finds the ends of the extension line that joins an edge from p1 to p2 with a point. Where the
 * edge has a length, its end nearer to the point is the one extended, by KOVExtendSegment. An
 * empty result means that no line is drawn, as for a point that lies on the edge.
 */
#include "KOVAnnExtensionLine.h"
#include "KOVDibTolerances.h"

namespace {

constexpr double Tolerance = GetDibTolerance(DibLength);

struct Ends {
    KOVMathPoint2D nearer, farther;
};

/// The ends of the edge as a point sees them.
Ends SortEnds(const KOVMathPoint2D& p1, const KOVMathPoint2D& p2, const KOVMathPoint2D& point)
{
    return point.DistanceTo(p1) <= point.DistanceTo(p2) ? Ends{p1, p2} : Ends{p2, p1};
}

/// Whether the foot of a point lies between the ends of the edge.
bool IsAbreast(const KOVMathLine2D& edge, const KOVMathPoint2D& point)
{
    // The parameter is 0 at the first end and 1 at the second, and both ends count as abreast.
    const double parameter = edge.Project(point);
    return parameter >= 0 && parameter <= 1;
}

} // namespace

KOVMathPoint2D KOVExtendSegment(const KOVMathPoint2D& from, const KOVMathPoint2D& to, double length)
{
    // A negative length stops short of the end: from (0,0) to (10,0) with -2 gives (8,0).
    return to + (to - from).Normalize() * length;
}

std::optional<KOVMathPoint2D> KOVGetExtensionLineEnd(const KOVMathPoint2D& p1, const KOVMathPoint2D& p2,
                                                     const KOVMathPoint2D& point, double length, bool fromBeside)
{
    if (p1.DistanceTo(p2) < Tolerance) return {};
    const KOVMathLine2D edge(p1, p2);
    const auto [nearer, farther] = SortEnds(p1, p2, point);
    if (edge.DistanceTo(point) <= Tolerance) {
        if (IsAbreast(edge, point)) return {};
        return KOVExtendSegment(farther, nearer, length);
    }
    if (!fromBeside) return {};
    return KOVExtendSegment(point, nearer, -length);
}

std::optional<KOVAnnExtensionLine> KOVGetExtensionLineInLabel(const KOVMathPoint2D& p1, const KOVMathPoint2D& p2,
                                                              const KOVMathPoint2D& point, double overrunAtEdge,
                                                              double overrunAtPoint)
{
    const KOVMathPoint2D end = KOVExtendSegment(p1, point, overrunAtPoint);
    if (p1.DistanceTo(p2) >= Tolerance) {
        if (IsAbreast({p1, p2}, point)) return {};
        const auto [nearer, farther] = SortEnds(p1, p2, point);
        return KOVAnnExtensionLine{KOVExtendSegment(farther, nearer, overrunAtEdge), end};
    }
    const double distance = point.DistanceTo(p1);
    if (distance < Tolerance) return {};
    // With an overrun of 2, a point at distance 5 lets the line start 2 away from p1 towards the
    // point; at distance 1 that start would lie past the point, so p1 itself is taken.
    return KOVAnnExtensionLine{distance > overrunAtEdge ? KOVExtendSegment(point, p1, -overrunAtEdge) : p1, end};
}
