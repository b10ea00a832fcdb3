#pragma once
#include "KOVMath2D.h"

/// 2 x 2 matrix; its columns are the images of the x and the y axis.
class KOVMath2x2Matrix {
public:
    constexpr KOVMath2x2Matrix(KOVMathVector2D first = {1, 0}, KOVMathVector2D second = {0, 1})
        : first_(first), second_(second)
    {
    }
    /// Counter-clockwise, in radians.
    static KOVMath2x2Matrix Rotation(double angle);

    constexpr KOVMathVector2D GetFirstColumn() const { return first_; }
    constexpr KOVMathVector2D GetSecondColumn() const { return second_; }
    constexpr double GetDeterminant() const { return first_.Cross(second_); }
    constexpr KOVMathVector2D operator*(KOVMathVector2D v) const { return first_ * v.GetX() + second_ * v.GetY(); }
    constexpr KOVMath2x2Matrix operator*(const KOVMath2x2Matrix& m) const
    {
        return {*this * m.first_, *this * m.second_};
    }

private:
    KOVMathVector2D first_, second_;
};

/// Plane map p -> M p + t; in a product the right one is applied first.
class KOVMathTransformation2D {
public:
    constexpr KOVMathTransformation2D() = default;
    constexpr explicit KOVMathTransformation2D(KOVMathVector2D translation) : vector_(translation) {}
    constexpr KOVMathTransformation2D(const KOVMath2x2Matrix& matrix, KOVMathVector2D translation)
        : matrix_(matrix), vector_(translation)
    {
    }
    /// Leaves `centre` where it is.
    constexpr KOVMathTransformation2D(const KOVMath2x2Matrix& matrix, KOVMathPoint2D centre)
        : matrix_(matrix), vector_((centre - KOVMathO2D) - matrix * (centre - KOVMathO2D))
    {
    }
    static KOVMathTransformation2D Rotation(KOVMathPoint2D centre, double angle);
    static KOVMathTransformation2D Scaling(KOVMathPoint2D centre, double ratio);
    /// Mirrors at a line.
    static KOVMathTransformation2D Reflection(const KOVMathLine2D& line);

    const KOVMath2x2Matrix& GetMatrix() const { return matrix_; }
    KOVMathVector2D GetVector() const { return vector_; }

    constexpr KOVMathPoint2D operator*(KOVMathPoint2D point) const
    {
        return KOVMathO2D + matrix_ * (point - KOVMathO2D) + vector_;
    }
    constexpr KOVMathTransformation2D operator*(const KOVMathTransformation2D& first) const
    {
        return {matrix_ * first.matrix_, matrix_ * first.vector_ + vector_};
    }
    /// False, and `inverse` untouched, when the map is flat.
    bool GetInverse(KOVMathTransformation2D& inverse) const;

private:
    KOVMath2x2Matrix matrix_;
    KOVMathVector2D vector_;
};
