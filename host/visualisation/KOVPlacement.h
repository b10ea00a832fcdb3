/*
 * Converts placements column by column, in the same order both ways, so that one function undoes
 * the other except for rounding. The model computes in double and representations in float: a
 * coordinate of 16777217 comes back as 16777216.
 */
#pragma once
#include "KOV2DGeometry.h"
#include "KOVMathTransformation2D.h"

/// A placement of the model as the matrix of a representation, and back.
inline KOV3x3Matrix KOVToMatrix(const KOVMathTransformation2D& placement)
{
    auto toFloat = [](KOVMathVector2D vector) { return KOVMathPoint2Df{float(vector.GetX()), float(vector.GetY())}; };
    const KOVMath2x2Matrix& matrix = placement.GetMatrix();
    return {toFloat(matrix.GetFirstColumn()), toFloat(matrix.GetSecondColumn()), toFloat(placement.GetVector())};
}

inline KOVMathTransformation2D KOVToTransformation(const KOV3x3Matrix& matrix)
{
    auto toDouble = [](KOVMathPoint2Df vector) { return KOVMathVector2D(vector.x, vector.y); };
    return {KOVMath2x2Matrix(toDouble(matrix.first), toDouble(matrix.second)), toDouble(matrix.translation)};
}
