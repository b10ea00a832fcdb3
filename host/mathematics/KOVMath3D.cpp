/*
 * Solves plane coordinates by cross products, so the directions need be neither orthogonal nor of
 * unit length.
 */
#include "KOVMath3D.h"
#include "KOVMathConstant.h"

bool KOVMathPlane::IsValid() const
{
    const double area = (first_ ^ second_).Norm();
    // Bounds the sine of the angle, whatever the lengths; a null direction gives 0 > 0, false.
    return area > KOVGetDefaultTolerance() * first_.Norm() * second_.Norm();
}

bool KOVMathPlane::Project(const KOVMathPoint& point, double& u, double& v) const
{
    if (!IsValid()) return false;
    const KOVMathVector normal = first_ ^ second_, between = point - origin_;
    const double square = normal * normal;
    u = (between ^ second_) * normal / square;
    v = (first_ ^ between) * normal / square;
    return true;
}
