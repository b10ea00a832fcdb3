#pragma once
#include "KOVTableGrid.h"

// What a table stores for its cells beside their texts: one word for each, in stored order, and the sizes of the lines.

/// Merge links, borders and text anchor of a cell. Sides are stored ones.
class KOVTableCellWord {
public:
    static constexpr int NewCell = 0x10F00; ///< with all its sides, its text in the upper left, merged with no other

    constexpr KOVTableCellWord(int word = NewCell) : word_(word) {}
    constexpr operator int() const { return word_; }

    /// A sum of `KOVDrwMergeSide`.
    constexpr int GetLinks() const { return word_ & 0xF; }
    /// Whether the text of its merged block is this cell's.
    constexpr bool IsMaster() const { return word_ & Master; }
    constexpr bool IsMerged() const { return word_ & 0xFF; }
    constexpr int GetBorders() const { return word_ >> 8 & 0xFF; }
    constexpr int GetAnchor() const { return word_ >> 16 & 0xFF; }

    constexpr KOVTableCellWord WithMerge(int links, bool isMaster) const
    {
        return (word_ & ~0xFF) | (links & 0xF) | (isMaster ? Master : 0);
    }
    constexpr KOVTableCellWord WithBorders(int borders) const { return (word_ & ~0xFF00) | (borders & 0xFF) << 8; }
    constexpr KOVTableCellWord WithAnchor(int anchor) const { return (word_ & ~0xFF0000) | (anchor & 0xFF) << 16; }

private:
    static constexpr int Master = 16;
    int word_;
};

/// Whether an anchor code names a place on a 3 x 3 grid.
constexpr bool KOVIsAnchor(int anchor) { return anchor >= 1 && anchor <= 9; }

/// Links of a cell in a block of merged cells; its row and column count from 1 within the block.
constexpr int KOVGetMergeLinks(int row, int column, int nbRows, int nbColumns)
{
    return (column > 1 ? KOVMergeLeft : 0) | (row > 1 ? KOVMergeTop : 0) | (column < nbColumns ? KOVMergeRight : 0) |
           (row < nbRows ? KOVMergeBottom : 0);
}

/// A block of merged cells as stored. A cell that isn't merged has a block without rows and columns.
struct KOVStoredBlock {
    int first = 0, nbRows = 0, nbColumns = 0, master = 0; ///< first and master are indexes of cells
};
KOVStoredBlock KOVFindStoredBlock(const KOVRawCollint& words, int nbColumns, int index);
/// The same as displayed; of a cell that isn't merged, the cell alone.
KOVTableBlock KOVGetDisplayedBlock(const KOVTableGrid& grid, const KOVStoredBlock& block);

/// Stored cells by their row or column, whichever is meant, and their place on it.
class KOVStoredLines {
public:
    constexpr KOVStoredLines(const KOVTableGrid& grid, KOVDrwTableIndex storedKind)
        : isRow_(storedKind == KOVIndexOfRow), nbLines(grid.GetStoredCount(storedKind)),
          length(grid.GetStoredCount(KOVAcross(storedKind))), before(isRow_ ? KOVMergeTop : KOVMergeLeft),
          after(isRow_ ? KOVMergeBottom : KOVMergeRight)
    {
    }

    constexpr int GetIndex(int line, int place) const
    {
        return isRow_ ? (line - 1) * length + place : (place - 1) * nbLines + line;
    }
    /// Calls `visit(line, place)` in the order in which the cells are stored.
    template <class Visit> void ForEachCell(int firstLine, int lastLine, Visit&& visit) const
    {
        for (int outer = isRow_ ? firstLine : 1; outer <= (isRow_ ? lastLine : length); ++outer)
            for (int inner = isRow_ ? 1 : firstLine; inner <= (isRow_ ? length : lastLine); ++inner)
                isRow_ ? visit(outer, inner) : visit(inner, outer);
    }

private:
    const bool isRow_;

public:
    const int nbLines, length; ///< how many lines there are, and cells on each
    const int before, after;   ///< sides of a cell towards the neighbouring lines
};

/// The words of a new line that comes to stand before a stored one. They look like the line above or to the left, and
/// go on with the blocks that they part; a new first line looks like the one that was first.
KOVRawCollint KOVMakeLine(const KOVRawCollint& words, const KOVTableGrid& grid, KOVDrwTableIndex storedKind,
                          int position);
/// The words after such lines came in.
KOVRawCollint KOVInsertLines(const KOVRawCollint& words, const KOVTableGrid& grid, KOVDrwTableIndex storedKind,
                             int position, int count);
/// The words without one stored line. Blocks lose it; their other cells keep together.
KOVRawCollint KOVRemoveLine(const KOVRawCollint& words, const KOVTableGrid& grid, KOVDrwTableIndex storedKind,
                            int removed);
