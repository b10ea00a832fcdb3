/*
 * Reads and writes cell borders in displayed terms while the table stores them by its own grid,
 * and carries borders over to inserted rows or columns. KOVBordersOfNewLines works in two steps:
 * the constructor samples the borders around the place of insertion and must run before the lines
 * are inserted, and Draw applies them once the new lines exist. Both go through KOVStoredBorders.
 */
#include "KOVTableBorders.h"
#include "KOVKeysDrwTable.h"
#include "KOVTableCells.h"

namespace Keys = KOVKeySetDraftCatalog;

int KOVStoredBorders::GetBorders(KOVTableCell cell) const
{
    const KOVTableCellWord word = table_->GetInteger(Keys::DrwTableCellAttributeList, grid_.GetStoredIndex(cell));
    return grid_.GetDisplayedSides(word.GetBorders());
}

void KOVStoredBorders::SetBorders(KOVTableCell cell, int borders) const
{
    const int index = grid_.GetStoredIndex(cell);
    const auto read = [&] { return KOVTableCellWord(table_->GetInteger(Keys::DrwTableCellAttributeList, index)); };
    // The mask holds the bits that really change, and the word is read again after the
    // announcement. From 0101 to 0110 the mask is 0011; if a listener has meanwhile made the word
    // 1101, the result is 1110 and the listener's bit survives.
    const int changed = read().WithBorders(grid_.GetStoredSides(borders)), mask = read() ^ changed;
    if (mask && KOVAnnounceTableChange(table_)) // whoever hears of it may format the cell, too
        table_->SetInteger(Keys::DrwTableCellAttributeList, (read() & ~mask) | (changed & mask), index);
}

KOVBordersOfNewLines::KOVBordersOfNewLines(const KOVISpecAttrAccess_var& table, KOVDrwTableIndex kind, int first)
    : table_(table), kind_(kind), first_(first)
{
    const KOVTableBorders borders(KOVStoredBorders(table), kind);
    const int nbLines = borders.nbLines;
    for (int place = 1; place <= borders.length; ++place) {
        const bool before = first == 1 ? borders.Has(0, place) : borders.HasBehind(first - 1, place);
        // Border n lies behind line n, and 0 is the front edge. Lines added at the end repeat the
        // border behind the last line between them and take over the table's outer edge.
        if (first > nbLines) {
            places_.push_back({before, before, borders.Has(nbLines, place)});
        } else if (first == 1) {
            const bool behind = borders.Has(std::min(1, nbLines - 1), place);
            places_.push_back({before, behind, behind});
        } else {
            // A header has a border that its neighbours don't have behind them.
            const bool present = borders.Has(first - 1, place), isOfLast = first == nbLines,
                       inner = present && (isOfLast ? before : borders.Has(first, place));
            places_.push_back({before, inner, isOfLast ? present : inner});
        }
    }
}

// For 2 lines inserted at 3, border 2 gets `before`, 3 gets `between` and 4 gets `after`; a single
// line has no `between`. The lines must be as long as when they were sampled, since places_ has
// one entry per place.
void KOVBordersOfNewLines::Draw(int count) const
{
    KOVTableBorders borders(KOVStoredBorders(table_), kind_);
    for (int place = 1; place <= borders.length; ++place) {
        const Place& each = places_[std::size_t(place - 1)];
        borders.Set(first_ - 1, place, each.before);
        for (int line = first_; line < first_ + count - 1; ++line) borders.Set(line, place, each.between);
        borders.Set(first_ + count - 1, place, each.after);
    }
}
