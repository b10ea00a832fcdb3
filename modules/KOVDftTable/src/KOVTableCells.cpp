/*
 * Works on the list of cell words, in stored order and counted from 1. KOVFindStoredBlock follows
 * the merge links from a cell to the bounds of its block, and KOVGetDisplayedBlock turns these
 * into displayed terms. Inserting and removing lines return a new list with the links adjusted and
 * leave the one passed in unchanged; the grid given to them must describe the table before the
 * change.
 */
#include "KOVTableCells.h"

KOVStoredBlock KOVFindStoredBlock(const KOVRawCollint& words, int nbColumns, int index)
{
    auto hasLink = [&](int cell, int side) { return (KOVTableCellWord(words[cell]).GetLinks() & side) != 0; };
    // An unmerged cell keeps 0 rows and 0 columns and is its own master, which callers can use to
    // tell it from a block.
    KOVStoredBlock block{index, 0, 0, index};
    if (!KOVTableCellWord(words[index]).IsMerged()) return block;

    // A word may name a neighbour beyond the edge of the table.
    block.nbRows = block.nbColumns = 1;
    // Climbs first, then goes left. With 4 columns, cell 7 at the lower right of a 2 by 2 block
    // goes to 3 and then to 2, and both counts reach 2. The loops below add what lies beyond the
    // starting cell.
    for (; hasLink(block.first, KOVMergeTop) && block.first > nbColumns; block.first -= nbColumns) ++block.nbRows;
    // The remainder of 1 is taken too because, with a single column, every remainder is 0;
    // compared with a plain 1 the walk would never see the left edge.
    for (; hasLink(block.first, KOVMergeLeft) && block.first % nbColumns != 1 % nbColumns; --block.first)
        ++block.nbColumns;
    int last = index;
    for (; hasLink(last, KOVMergeBottom) && last + nbColumns <= words.Size(); last += nbColumns) ++block.nbRows;
    for (; hasLink(last, KOVMergeRight) && last % nbColumns != 0; ++last) ++block.nbColumns;

    const int bottomLeft = block.first + (block.nbRows - 1) * nbColumns;
    // Only corners can be masters, and the first one flagged in this order wins. If none is, the
    // master stays the cell asked for, so two cells of such a block give different answers.
    for (const int corner : {last, block.first, block.first + block.nbColumns - 1, bottomLeft}) {
        if (!KOVTableCellWord(words[corner]).IsMaster()) continue;
        block.master = corner;
        break;
    }
    return block;
}

KOVTableBlock KOVGetDisplayedBlock(const KOVTableGrid& grid, const KOVStoredBlock& block)
{
    // Unmerged cells come with 0 rows and columns but take up one cell.
    const int nbRows = std::max(block.nbRows, 1), nbColumns = std::max(block.nbColumns, 1);
    const int last = block.first + nbColumns - 1 + (nbRows - 1) * grid.GetStoredCount(KOVIndexOfColumn);
    // An inverted table may show the first stored corner at any corner, so the two opposite ones
    // are sorted: (3, 2) and (2, 4) give a block at (2, 2) with 2 rows and 3 columns.
    const KOVTableCell one = grid.GetDisplayedCell(block.first), other = grid.GetDisplayedCell(last);
    return {{std::min(one.row, other.row), std::min(one.column, other.column)},
            std::abs(one.row - other.row) + 1,
            std::abs(one.column - other.column) + 1};
}

KOVRawCollint KOVMakeLine(const KOVRawCollint& words, const KOVTableGrid& grid, KOVDrwTableIndex storedKind,
                          int position)
{
    const KOVStoredLines lines(grid, storedKind);
    KOVRawCollint line(lines.length, KOVTableCellWord::NewCell);
    for (int place = 1; place <= lines.length; ++place) {
        const KOVTableCellWord model = words[lines.GetIndex(std::max(position - 1, 1), place)];
        const int links = model.GetLinks();
        // The new cell joins a block only if that block runs across the place of insertion. It
        // then keeps the model's links and adds the one back, but is never the master, as the
        // block already has its own.
        const bool isInBlock = position > 1 && links & lines.after;
        line[place] = model.WithMerge(isInBlock ? links | lines.before : KOVMergeNone, false);
    }
    return line;
}

KOVRawCollint KOVInsertLines(const KOVRawCollint& words, const KOVTableGrid& grid, KOVDrwTableIndex storedKind,
                             int position, int count)
{
    const KOVStoredLines lines(grid, storedKind);
    const KOVRawCollint newLine = KOVMakeLine(words, grid, storedKind, position);
    KOVRawCollint result;
    result.Reserve(words.Size() + count * lines.length);
    lines.ForEachCell(1, lines.nbLines + count, [&](int line, int place) {
        const bool isNew = line >= position && line < position + count;
        result.Append(isNew ? newLine[place] : words[lines.GetIndex(line < position ? line : line - count, place)]);
    });
    return result;
}

KOVRawCollint KOVRemoveLine(const KOVRawCollint& words, const KOVTableGrid& grid, KOVDrwTableIndex storedKind,
                            int removed)
{
    const KOVStoredLines lines(grid, storedKind);
    KOVRawCollint kept = words;
    for (int place = 1; place <= lines.length; ++place) {
        const KOVTableCellWord gone = words[lines.GetIndex(removed, place)];
        // Links pointing beyond the table's edge are ignored here as in KOVFindStoredBlock, since
        // there is no neighbour to correct.
        const bool isBehind = gone.GetLinks() & lines.before && removed > 1;
        if (!isBehind && !(gone.GetLinks() & lines.after && removed < lines.nbLines)) continue;
        // The neighbour in the block now ends where the cell ended, and is shown for the block if that was.
        int& word = kept[lines.GetIndex(isBehind ? removed - 1 : removed + 1, place)];
        const KOVTableCellWord neighbour = word;
        const int side = isBehind ? lines.after : lines.before, links = neighbour.GetLinks();
        // The neighbour takes over the removed cell's link on that side. Of three joined cells,
        // removing the middle one leaves the first linked onward to the third; removing the last
        // one ends the block at the second. If the removed cell was the master, the neighbour
        // becomes it.
        if (links & side)
            word = neighbour.WithMerge((links & ~side) | (gone.GetLinks() & side),
                                       neighbour.IsMaster() || gone.IsMaster());
    }
    KOVRawCollint result;
    result.Reserve(words.Size() - lines.length);
    lines.ForEachCell(1, lines.nbLines, [&](int line, int place) {
        // Taken from `kept`, which has the corrected links, while the loop above read the removed
        // line from the untouched `words`.
        if (line != removed) result.Append(kept[lines.GetIndex(line, place)]);
    });
    return result;
}
