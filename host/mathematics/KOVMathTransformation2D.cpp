/*
 * Builds plane maps around a fixed point and inverts them. The factories pass a point rather than
 * a vector, which picks the constructor that derives the translation.
 */
#include "KOVMathTransformation2D.h"

KOVMath2x2Matrix KOVMath2x2Matrix::Rotation(double angle)
{
    const KOVMathVector2D first(std::cos(angle), std::sin(angle));
    return {first, first.GetNormal()};
}

KOVMathTransformation2D KOVMathTransformation2D::Rotation(KOVMathPoint2D centre, double angle)
{
    return {KOVMath2x2Matrix::Rotation(angle), centre};
}

KOVMathTransformation2D KOVMathTransformation2D::Scaling(KOVMathPoint2D centre, double ratio)
{
    return {KOVMath2x2Matrix({ratio, 0}, {0, ratio}), centre};
}

KOVMathTransformation2D KOVMathTransformation2D::Reflection(const KOVMathLine2D& line)
{
    const KOVMathVector2D u = line.GetVector().Normalize();
    // Cosine and sine of twice the line's angle, valid only for a unit vector: u = (0, 1) gives -1
    // and 0, which negates x and keeps y.
    const double cosine = u.GetX() * u.GetX() - u.GetY() * u.GetY(), sine = 2 * u.GetX() * u.GetY();
    return {KOVMath2x2Matrix({cosine, sine}, {sine, -cosine}), line.GetOrigin()};
}

bool KOVMathTransformation2D::GetInverse(KOVMathTransformation2D& inverse) const
{
    const double determinant = matrix_.GetDeterminant();
    // Only an exact zero is refused: a scaling by 1e-9 still inverts.
    if (determinant == 0) return false;
    const KOVMathVector2D a = matrix_.GetFirstColumn(), b = matrix_.GetSecondColumn();
    const KOVMath2x2Matrix matrix(KOVMathVector2D(b.GetY(), -a.GetY()) * (1 / determinant),
                                  KOVMathVector2D(-b.GetX(), a.GetX()) * (1 / determinant));
    // From q = M p + t follows p = M⁻¹ q - M⁻¹ t.
    inverse = {matrix, -(matrix * vector_)};
    return true;
}
