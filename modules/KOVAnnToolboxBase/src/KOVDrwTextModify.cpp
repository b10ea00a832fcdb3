/*
 * Copies a 4x4 matrix at construction and later hands out its first three rows, cut to their first
 * two columns.
 */
#include "KOVDrwTextModify.h"
#include <cstring>

KOVDrwTextModify::KOVDrwTextModify(KOVBaseUnknown* object, const float (&matrix)[4][4]) : KOVModifyGeometry(object)
{
    std::memcpy(matrix_, matrix, sizeof matrix_);
}

KOV3x3Matrix KOVDrwTextModify::Get3x3Matrix() const
{
    return {{matrix_[0][0], matrix_[0][1]}, {matrix_[1][0], matrix_[1][1]}, {matrix_[2][0], matrix_[2][1]}};
}
