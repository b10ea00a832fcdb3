/*
 * Does the plane geometry of lines, circles and boxes. Results on a line are parameters in units
 * of its vector, so lengths are divided by the vector's length before they are compared or
 * returned.
 */
#include "KOVMath2D.h"
#include "KOVMathConstant.h"
#include <algorithm>

bool KOVMathVector2D::IsParallel(KOVMathVector2D v) const
{
    // The cross product is both lengths times the sine of the angle, so the tolerance limits the
    // sine, whatever the lengths. With a null vector both sides are 0, which "<=" accepts.
    return std::abs(Cross(v)) <= KOVGetDefaultTolerance() * Norm() * v.Norm();
}

double KOVMathLine2D::Project(KOVMathPoint2D point) const
{
    const double square = vector_ * vector_;
    return square > 0 ? (point - origin_) * vector_ / square : 0;
}

double KOVMathLine2D::DistanceTo(KOVMathPoint2D point) const { return point.DistanceTo(EvalPoint(Project(point))); }

bool KOVMathLine2D::Intersect(const KOVMathLine2D& other, double& parameter, double& otherParameter) const
{
    // Also keeps the divisions below from a zero cross product.
    if (vector_.IsParallel(other.vector_)) return false;
    const double cross = vector_.Cross(other.vector_);
    const KOVMathVector2D between = other.origin_ - origin_;
    // From (0, 0) along (2, 0) and from (1, -1) along (0, 1): cross is 2, the parameters are 1 / 2
    // = 0.5 and 2 / 2 = 1, both at (1, 0).
    parameter = between.Cross(other.vector_) / cross;
    otherParameter = between.Cross(vector_) / cross;
    return true;
}

KOVRawColldouble KOVMathLine2D::IntersectCircle(KOVMathPoint2D centre, double radius, double tolerance) const
{
    KOVRawColldouble parameters;
    const double length = vector_.Norm(), distance = DistanceTo(centre);
    if (length <= tolerance || distance > radius + tolerance) return parameters;

    const double middle = Project(centre);
    // Half the chord as a parameter: radius 5 at distance 3 gives 4, on a length of 10 that is
    // 0.4. The maximum avoids the root of a negative number when the line passes just outside.
    const double half = std::sqrt(std::max(radius * radius - distance * distance, 0.)) / length;
    const bool touches = radius - distance <= tolerance;
    const double margin = tolerance / length;
    // Hits slightly beyond an end count and are moved onto it.
    for (double parameter : touches ? KOVRawColldouble{middle} : KOVRawColldouble{middle - half, middle + half})
        if (parameter >= -margin && parameter <= 1 + margin) parameters.Append(std::clamp(parameter, 0., 1.));
    return parameters;
}

void KOVMathBox2D::Add(KOVMathPoint2D point)
{
    min_.SetCoord(std::min(min_.GetX(), point.GetX()), std::min(min_.GetY(), point.GetY()));
    max_.SetCoord(std::max(max_.GetX(), point.GetX()), std::max(max_.GetY(), point.GetY()));
}
