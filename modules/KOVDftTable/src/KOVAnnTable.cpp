/*
 * Keeps the rows, columns and cells of a table and carries its merged blocks through moves and
 * copies of lines. Merging is stored as links in the cells, which a change of places would leave
 * wrong. So such an operation first numbers the blocks with NoteBlocks, lets the numbers travel
 * with the places, and then has MergeAnew build blocks from equal neighbouring numbers. The
 * numbers hold for one operation; the next one sets them again.
 */
#include "KOVAnnTable.h"
#include "KOVCheck.h"
#include "KOVTableCellTexts.h"
#include "KOVTableCells.h"
#include <algorithm>

namespace {

/// Brings `count` entries from `first` to `target`, both counted from 1; the others close up.
template <class Iterator> void Move(Iterator begin, int first, int count, int target)
{
    // Either way a rotation exchanges the moved entries with those they pass. In A B C D E, first
    // 2, count 1 and target 4 turn B C D into C D B, so that B ends at place 4.
    if (target < first)
        std::rotate(begin + (target - 1), begin + (first - 1), begin + (first - 1 + count));
    else
        std::rotate(begin + (first - 1), begin + (first - 1 + count), begin + (target - 1 + count));
}

bool CanMove(int size, int first, int count, int target)
{
    // The target is the place of the first moved line afterwards: when 2 of 5 lines move, it can
    // be 4 at most. A target inside the moved lines, their present place included, is refused.
    // Subtracting from the size keeps a huge count from overflowing.
    return KOVCheckTrue(count > 0 && first >= 1 && count <= size - first + 1) &&
           KOVCheckTrue(target >= 1 && target <= size - count + 1) &&
           KOVCheckTrue(target < first || target >= first + count);
}

bool IsEmpty(const KOVAnnTableCell_var& cell) { return KOVIsEmptyCell(cell ? cell->GetFeature() : nullptr); }

} // namespace

HRESULT KOVAnnTableCell::SetMergeLinks(unsigned links)
{
    if (!KOVCheckTrue(links < 16)) return E_INVALIDARG;
    mergeLinks_ = links;
    return S_OK;
}

// --- cells and lines

KOVAnnTableCell_var KOVAnnTable::GetCell(int row, int column)
{
    if (!KOVCheckTrue(row >= 1 && row <= GetNbRows() && column >= 1 && column <= GetNbColumns())) return nullptr;
    KOVAnnTableCell_var& cell = rows_[std::size_t(row - 1)].places[std::size_t(column - 1)].cell;
    // A place has no cell until one is asked for, so even a caller that just reads can create it
    // here.
    if (!cell) cell = new KOVAnnTableCell;
    return cell;
}

KOVAnnTableRow_var KOVAnnTable::GetRow(int row) const
{
    return KOVCheckTrue(row >= 1 && row <= GetNbRows()) ? rows_[std::size_t(row - 1)].row : nullptr;
}

KOVAnnTableColumn_var KOVAnnTable::GetColumn(int column) const
{
    return KOVCheckTrue(column >= 1 && column <= GetNbColumns()) ? columns_[column] : nullptr;
}

HRESULT KOVAnnTable::AddRows(int count)
{
    if (!KOVCheckTrue(count > 0)) return E_INVALIDARG;
    for (int i = 0; i < count; ++i)
        rows_.push_back({new KOVAnnTableRow, std::vector<Place>(std::size_t(GetNbColumns()))});
    return S_OK;
}

HRESULT KOVAnnTable::AddColumns(int count)
{
    if (!KOVCheckTrue(count > 0)) return E_INVALIDARG;
    for (int i = 0; i < count; ++i) columns_.Append(new KOVAnnTableColumn);
    // Widens the rows to match, since GetCell and GetBlock index the places by column.
    for (Row& row : rows_) row.places.resize(std::size_t(GetNbColumns()));
    return S_OK;
}

// --- changes of places

HRESULT KOVAnnTable::MoveRows(int first, int count, int target)
{
    if (!CanMove(GetNbRows(), first, count, target)) return E_INVALIDARG;
    int lastBlock = 0;
    NoteBlocks(lastBlock);
    Move(rows_.begin(), first, count, target);
    MergeAnew();
    return S_OK;
}

HRESULT KOVAnnTable::MoveColumns(int first, int count, int target)
{
    if (!CanMove(GetNbColumns(), first, count, target)) return E_INVALIDARG;
    int lastBlock = 0;
    NoteBlocks(lastBlock);
    Move(columns_.begin(), first, count, target);
    for (Row& row : rows_) Move(row.places.begin(), first, count, target);
    MergeAnew();
    return S_OK;
}

bool KOVAnnTable::CanTakeRows(const KOVAnnTable* source, int first, int target, int count) const
{
    return KOVCheckPointer(source) && KOVCheckTrue(source != this) && KOVCheckTrue(count > 0) &&
           KOVCheckTrue(target >= 1 && target <= GetNbRows() + 1) &&
           KOVCheckTrue(first >= 1 && count <= source->GetNbRows() - first + 1) &&
           KOVCheckTrue(GetNbColumns() == source->GetNbColumns());
}

HRESULT KOVAnnTable::MoveRowsFrom(KOVAnnTable* source, int first, int target, int count)
{
    if (!CanTakeRows(source, first, target, count)) return E_INVALIDARG;
    // Counts on through both tables, so that a block of one can't share its number with a block of
    // the other and merge with it.
    int lastBlock = 0;
    NoteBlocks(lastBlock);
    source->NoteBlocks(lastBlock);
    // These iterators survive the insertion below because CanTakeRows has refused this table as
    // its own source.
    const auto from = source->rows_.begin() + (first - 1);
    rows_.insert(rows_.begin() + (target - 1), from, from + count);
    source->rows_.erase(from, from + count);
    source->MergeAnew();
    MergeAnew();
    return S_OK;
}

HRESULT KOVAnnTable::CopyRowsFrom(KOVAnnTable* source, int first, int target, int count)
{
    if (!CanTakeRows(source, first, target, count)) return E_INVALIDARG;
    int lastBlock = 0;
    NoteBlocks(lastBlock);
    source->NoteBlocks(lastBlock);
    const auto from = source->rows_.begin() + (first - 1);
    // Copies handles, so the same cell objects stand in both tables until MergeBlock replaces some
    // of them here.
    rows_.insert(rows_.begin() + (target - 1), from, from + count);
    ContinueBlocks(target + count - 1);
    MergeAnew();
    return S_OK;
}

// --- merged blocks

int KOVAnnTable::GetBlock(int row, int column) const
{
    // Outside the table there is no block, which lets the searches for equal neighbours run to the
    // edges without checks of their own.
    if (row < 1 || row > GetNbRows() || column < 1 || column > GetNbColumns()) return 0;
    return rows_[std::size_t(row - 1)].places[std::size_t(column - 1)].block;
}

/// Gives the cells of each merged block a number of their own.
void KOVAnnTable::NoteBlocks(int& lastBlock)
{
    auto hasLink = [&](int row, int column, unsigned side) {
        const KOVAnnTableCell_var& cell = rows_[std::size_t(row - 1)].places[std::size_t(column - 1)].cell;
        return cell && cell->GetMergeLinks() & side;
    };
    for (Row& row : rows_)
        for (Place& place : row.places) place.block = 0;
    for (int row = 1; row <= GetNbRows(); ++row)
        for (int column = 1; column <= GetNbColumns(); ++column) {
            // Scanning by rows meets the upper left cell of a block first. From there the links to
            // the bottom and to the right give the extent, and the whole rectangle gets the
            // number: right links in the first two cells of a row make it three columns wide.
            if (GetBlock(row, column) || !hasLink(row, column, 15)) continue;
            int lastRow = row, lastColumn = column;
            while (lastRow < GetNbRows() && hasLink(lastRow, column, KOVMergeBottom)) ++lastRow;
            while (lastColumn < GetNbColumns() && hasLink(row, lastColumn, KOVMergeRight)) ++lastColumn;
            ++lastBlock;
            for (int r = row; r <= lastRow; ++r)
                for (int c = column; c <= lastColumn; ++c)
                    rows_[std::size_t(r - 1)].places[std::size_t(c - 1)].block = lastBlock;
        }
}

/// Lets the blocks that were cut off below a row go on there: with one as wide, or one cell, if that shows nothing.
void KOVAnnTable::ContinueBlocks(int row)
{
    if (row >= GetNbRows()) return;
    const std::vector<Place>& places = rows_[std::size_t(row - 1)].places;
    for (int first = 1, last = 1; first <= GetNbColumns(); first = last + 1) {
        last = first;
        const int block = GetBlock(row, first), below = GetBlock(row + 1, first);
        if (!block) continue;
        while (GetBlock(row, last + 1) == block) ++last;
        // Without a link to the bottom the block already ended in this row and has nothing to go
        // on with.
        if (!(places[std::size_t(first - 1)].cell->GetMergeLinks() & KOVMergeBottom)) continue;

        int end = row + 1, lastBelow = first; // the block below, or its only cell
        while (below && GetBlock(row + 1, lastBelow + 1) == below) ++lastBelow;
        while (below && GetBlock(end + 1, first) == below) ++end;
        // The block below must cover the same columns: under columns 2 to 3, one over 1 to 3 is
        // refused, as is one over 2 alone. Where no block is below, lastBelow stays at first, so
        // only a block one column wide can go on.
        bool canGoOn = lastBelow == last && (!below || GetBlock(row + 1, first - 1) != below);
        for (int r = row + 1; r <= end && canGoOn; ++r)
            for (int c = first; c <= last; ++c)
                canGoOn = canGoOn && IsEmpty(rows_[std::size_t(r - 1)].places[std::size_t(c - 1)].cell);
        for (int r = row + 1; r <= end && canGoOn; ++r)
            for (int c = first; c <= last; ++c) rows_[std::size_t(r - 1)].places[std::size_t(c - 1)].block = block;
    }
}

/// Merges the cells that were in one block and stand side by side.
void KOVAnnTable::MergeAnew()
{
    for (int row = 1; row <= GetNbRows(); ++row)
        for (int column = 1; column <= GetNbColumns(); ++column) {
            const int block = GetBlock(row, column);
            // A block begins where neither the place above nor the one to the left has its number.
            // If row 6 moves to 3, a block over rows 2 to 4 falls into two, at row 2 and at rows 4
            // to 5.
            if (block && GetBlock(row - 1, column) != block && GetBlock(row, column - 1) != block)
                MergeBlock(row, column);
        }
}

/// Merges the block that begins at a place. Its text moves into the first cell unless it stands in a corner.
void KOVAnnTable::MergeBlock(int row, int column)
{
    const int block = GetBlock(row, column);
    int nbRows = 1, nbColumns = 1;
    while (GetBlock(row + nbRows, column) == block) ++nbRows;
    while (GetBlock(row, column + nbColumns) == block) ++nbColumns;
    auto getCell = [&](int r, int c) { return GetCell(row + r - 1, column + c - 1); };

    KOVTableCell master;
    // The first master by rows counts, as ContinueBlocks may have joined two blocks that each had
    // one.
    for (int r = 1; r <= nbRows; ++r)
        for (int c = 1; c <= nbColumns; ++c)
            if (!master.row && getCell(r, c)->IsMaster()) master = {r, c};
    // These handles keep the old cells at hand while the loop below replaces them.
    const KOVAnnTableCell_var first = getCell(1, 1);
    const KOVAnnTableCell_var shown = master.row ? getCell(master.row, master.column) : first;
    const bool isInCorner =
        (master.row == 1 || master.row == nbRows) && (master.column == 1 || master.column == nbColumns);

    for (int r = 1; r <= nbRows; ++r)
        for (int c = 1; c <= nbColumns; ++c) {
            const KOVAnnTableCell_var present = getCell(r, c);
            const unsigned links = unsigned(KOVGetMergeLinks(r, c, nbRows, nbColumns));
            const bool isMaster = isInCorner ? KOVTableCell{r, c} == master : r == 1 && c == 1;
            KOVAnnTableCell_var text = present;
            // The two texts change places, so neither is lost: in a block of 3 by 3 with its
            // master at row 2, column 2, that text goes to the first cell, and what the first cell
            // had goes to the middle.
            if (!isInCorner && present == first) text = shown;
            if (!isInCorner && present == shown) text = present == first ? shown : first;
            if (text == present && present->GetMergeLinks() == links && present->IsMaster() == isMaster) continue;
            // A new cell is made because CopyRowsFrom leaves cells shared between tables, where a
            // change would show in both. Text and anchor may come from another cell, while the
            // borders stay with the place.
            const KOVAnnTableCell_var cell(new KOVAnnTableCell);
            cell->SetFeature(text->GetFeature());
            cell->SetTextAnchor(text->GetTextAnchor());
            cell->SetBorders(present->GetBorders());
            cell->SetMergeLinks(links);
            cell->SetMaster(isMaster);
            rows_[std::size_t(row + r - 2)].places[std::size_t(column + c - 2)].cell = cell;
        }
}
