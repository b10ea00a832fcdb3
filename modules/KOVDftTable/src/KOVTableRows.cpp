/*
 * Splits rows in order into pieces up to maxHeight: heights 4, 4, 4 with 10 give pieces of 2 and 1
 * rows.
 */
#include "KOVTableRows.h"
#include <cmath>

KOVRawCollint KOVPlanPieces(const KOVRawColldouble& heights, double maxHeight)
{
    KOVRawCollint pieces;
    double total = 0;
    for (const double height : heights) {
        total += std::abs(height);
        // A row higher than maxHeight still gets a piece, alone.
        if (pieces.IsEmpty() || total > maxHeight) {
            pieces.Append(0);
            total = std::abs(height);
        }
        ++pieces[pieces.Size()];
    }
    return pieces;
}
