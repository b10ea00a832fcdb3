/*
 * Intersects a segment with a drawing element and compares lines and vectors within tolerances.
 * IntersectSegmentWithGeo picks the test by the interface that the geometry offers, and a Way
 * writes the squared distance and the crossing straight into the caller's variables.
 * AreIdenticalLines and AreVectorsParallel keep no state and stand apart from that search.
 */
#include "KOVAnnGeoToolbox.h"
#include "KOVAnnConfiguration.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVIDif2DShape.h"
#include "KOVMathConstant.h"

double GetAnnTolerance(KOVAnnToleranceType kind) { return kind >= 0 && kind <= 5 ? GetDibTolerance(kind) : 0; }

namespace {

// The squared distance that the caller reads when nothing is crossed. A real crossing may lie
// farther away than this, so the returned bool decides, not the number.
constexpr double NoCrossing = 333333;

/// A way through the drawing's geometry, in its coordinates, and the nearest crossing found on it so far.
class Way {
public:
    Way(const KOVMathPoint2D& start, const KOVMathPoint2D& end, double& squaredDistance, KOVMathPoint2D& crossing)
        : start_(start), way_(end - start), squaredDistance_(squaredDistance), crossing_(crossing)
    {
    }

    /// An edge that runs almost the same way counts as parallel.
    bool CrossEdge(const KOVMathPoint2D& from, const KOVMathPoint2D& to)
    {
        // The determinant is the product of both lengths and the sine of the angle between them,
        // so this limit depends on the lengths: a way (10,0) and an edge (100,0.05) give 0.5 and
        // count as parallel.
        constexpr double Parallel = 1;
        const KOVMathVector2D edge = to - from, between = from - start_;
        const double determinant = way_.Cross(edge);
        if (std::abs(determinant) < Parallel) return false;
        // Both are fractions of their segment. With the start (0,0), the way (10,0) and an edge
        // from (4,-1) to (4,1), the determinant is 20, onWay 0.4 and onEdge 0.5, so they cross at
        // (4,0).
        const double onWay = between.Cross(edge) / determinant, onEdge = between.Cross(way_) / determinant;
        if (onWay < 0 || onWay > 1 || onEdge < 0 || onEdge > 1) return false;

        const KOVMathVector2D passed = way_ * onWay;
        if (!found_ || passed * passed < squaredDistance_) {
            squaredDistance_ = passed * passed;
            crossing_ = start_ + passed;
        }
        return found_ = true;
    }

    bool CrossPolyline(const KOVListValKOVMathPoint2D& points, bool closed)
    {
        // The list counts from 1. The single results can be ignored, because found_ remembers a
        // hit and CrossEdge keeps the nearest.
        for (int i = 1; i < points.Size(); ++i) CrossEdge(points[i], points[i + 1]);
        if (closed && !points.IsEmpty()) CrossEdge(points[1], points[points.Size()]);
        return found_;
    }

    /// Arc with angles in degrees. The line through the way meets its circle in up to two points, of which only the
    /// first counts for a full circle. Either may lie behind the start; one farther away than the end ends the search.
    bool CrossArc(const KOVMathPoint2D& centre, double radius, double from, double to)
    {
        const KOVMathVector2D direction = way_.Normalize(), toStart = start_ - centre;
        // The direction has length 1, so the quadratic's leading factor is 1. With the start
        // (0,0), the centre (10,0) and radius 3 on a way along x, b is -20, c is 91 and the root
        // 6: distances 7 and 13.
        const double b = 2 * (toStart * direction), c = toStart * toStart - radius * radius;
        const double discriminant = b * b - 4 * c;
        if (discriminant < 0) return false;
        // The discriminant is the square of the chord that the circle cuts out of the line, so a
        // chord of length 1 or less counts as one touching point in its middle.
        const bool touches = discriminant <= 1, full = std::abs(to - from - 360) <= 4;
        const double root = touches ? 0 : std::sqrt(discriminant);

        KOVRawColldouble distances{(-b - root) / 2};
        if (!touches && !full) distances.Append((-b + root) / 2);
        for (double distance : distances) {
            if (distance * distance > way_ * way_) return false;
            const KOVMathPoint2D point = start_ + direction * distance;
            // fmod keeps the sign, hence the turn added below. On an arc from 350 to 370 degrees,
            // a point at 5 gives -345, then 15, which is within the 20 of the arc.
            double beyondStart = std::fmod(KOVMathI2D.GetAngleTo(point - centre) * KOVRadianToDegree - from, 360);
            if (beyondStart < 0) beyondStart += 360;
            if (!full && beyondStart > to - from) continue;
            squaredDistance_ = distance * distance;
            crossing_ = point;
            return true;
        }
        return false;
    }

private:
    const KOVMathPoint2D start_;
    const KOVMathVector2D way_;
    double& squaredDistance_;
    KOVMathPoint2D& crossing_;
    bool found_ = false;
};

} // namespace

bool KOVAnnGeoToolbox::IntersectSegmentWithGeo(const KOVMathPoint2D& first, const KOVMathPoint2D& second,
                                               const KOVBaseUnknown_var& geometry, double& squaredDistance,
                                               KOVMathPoint2D& crossing)
{
    squaredDistance = NoCrossing;
    if (!KOVCheckHandle(geometry)) return false;
    // The way runs from the second point to the first, so the distance is measured from the second
    // and the crossing nearest to it wins.
    Way way(second, first, squaredDistance, crossing);

    if (KOVIDifLine_var line = geometry) {
        KOVMathPoint2D from, to;
        line->GetEndPoints(from, to);
        return way.CrossEdge(from, to);
    }
    if (KOVIDifPolyline_var polyline = geometry) return way.CrossPolyline(polyline->GetPoints(), polyline->IsClosed());

    KOVIDif2DShape_var shape = geometry;
    if (!KOVCheckHandle(shape)) return false;
    if (KOVIDifArcCircle_var arc = geometry) {
        double start = 0, end = 0;
        arc->GetAngles(start, end);
        return way.CrossArc(shape->GetCentre(), arc->GetRadius(), start * KOVRadianToDegree, end * KOVRadianToDegree);
    }
    // Elliptical arcs must leave here, or they would be crossed as their bounding box, like the
    // remaining shapes below.
    if (KOVIDifArcEllipse_var(geometry)) return false;
    double xmin = 0, xmax = 0, ymin = 0, ymax = 0;
    shape->GetBoundingBox(xmin, xmax, ymin, ymax);
    return way.CrossPolyline({{xmin, ymin}, {xmin, ymax}, {xmax, ymax}, {xmax, ymin}}, true);
}

HRESULT KOVAnnMathToolbox::AreIdenticalLines(const KOVMathLine2D& first, const KOVMathLine2D& second,
                                             const KOVAnnConfiguration& configuration)
{
    constexpr int IdenticalLines = 62110;
    // E_FAIL means that the comparison is switched off. S_FALSE, the answer for different lines,
    // is no failure code, so callers have to compare with S_OK.
    if (!configuration.IsEffective(IdenticalLines)) return E_FAIL;

    const double length = GetAnnTolerance(KOVAnnLength);
    const double far = GetAnnTolerance(KOVAnnFarLimit);
    const KOVMathPoint2D p1 = first.GetOrigin(), q1 = first.EvalPoint(1);
    const KOVMathPoint2D p2 = second.GetOrigin(), q2 = second.EvalPoint(1);
    if (p1.DistanceTo(q1) < length || p2.DistanceTo(q2) < length) return S_FALSE;
    for (const KOVMathPoint2D& p : {p1, q1})
        if (p.DistanceTo(p2) > far || p.DistanceTo(q2) > far || second.DistanceTo(p) >= length) return S_FALSE;
    // The reverse check is needed too: a short first line with a slight tilt stays close to the
    // second, while the ends of a long second line may be far off the first.
    for (const KOVMathPoint2D& p : {p2, q2})
        if (first.DistanceTo(p) >= length) return S_FALSE;
    return S_OK;
}

bool KOVAnnMathToolbox::AreVectorsParallel(const KOVMathVector2D& u, const KOVMathVector2D& v, int mode)
{
    if (mode != 1) return u.IsParallel(v);
    // Compares the squared cosine without dividing. Squaring makes opposite directions parallel,
    // and a null vector counts as parallel to any other because both sides are 0.
    return (u * v) * (u * v) >= (1 - 2 * KOVGetDefaultTolerance()) * (u * u) * (v * v);
}
