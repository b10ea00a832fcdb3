/*
 * Converts cells, line positions and border sides between the order in which a table is stored and
 * the one in which it is displayed, for transposed tables and for reversed rows or columns. The
 * way to the display transposes first and then reverses; the way back must do the opposite, or
 * turned and reversed tables would end in the wrong cells.
 */
#include "KOVTableGrid.h"
#include <utility>

namespace {

/// Exchanges two sides.
int Mirror(int sides, int one, int other)
{
    // Both bits are cleared before each is set from the other, and sides that aren't named pass
    // through unchanged.
    return (sides & ~(one | other)) | (sides & one ? other : 0) | (sides & other ? one : 0);
}
int Transpose(int sides) { return Mirror(Mirror(sides, KOVBorderLeft, KOVBorderTop), KOVBorderRight, KOVBorderBottom); }

} // namespace

int KOVTableGrid::GetStoredIndex(KOVTableCell displayed) const
{
    int row = Convert(KOVIndexOfRow, displayed.row), column = Convert(KOVIndexOfColumn, displayed.column);
    if (IsTransposed()) std::swap(row, column);
    return (row - 1) * storedColumns_ + column;
}

KOVTableCell KOVTableGrid::GetDisplayedCell(int storedIndex) const
{
    int row = (storedIndex - 1) / storedColumns_ + 1, column = (storedIndex - 1) % storedColumns_ + 1;
    if (IsTransposed()) std::swap(row, column);
    return {Convert(KOVIndexOfRow, row), Convert(KOVIndexOfColumn, column)};
}

int KOVTableGrid::GetStoredPosition(KOVDrwTableIndex kind, int position) const
{
    if (!IsReversed(kind)) return position;
    // On a reversed axis, positions 0 and 1 change places; Convert is used for the later ones.
    if (position == 0) return 1;
    return position == 1 ? 0 : Convert(kind, position) + 1;
}

int KOVTableGrid::GetDisplayedSides(int stored) const
{
    int sides = IsTransposed() ? Transpose(stored) : stored;
    if (IsReversed(KOVIndexOfRow)) sides = Mirror(sides, KOVBorderTop, KOVBorderBottom);
    return IsReversed(KOVIndexOfColumn) ? Mirror(sides, KOVBorderLeft, KOVBorderRight) : sides;
}

int KOVTableGrid::GetStoredSides(int displayed) const
{
    int sides = IsReversed(KOVIndexOfColumn) ? Mirror(displayed, KOVBorderLeft, KOVBorderRight) : displayed;
    if (IsReversed(KOVIndexOfRow)) sides = Mirror(sides, KOVBorderTop, KOVBorderBottom);
    return IsTransposed() ? Transpose(sides) : sides;
}
