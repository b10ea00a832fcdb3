#pragma once
#include "KOVCollections.h"
#include "KOVDrwTableDefinitions.h"
#include <cstdint>

// Where a table stores its cells, rows and columns, and where it displays them. All of them count from 1.
// What is the same for rows and columns takes the one or the other: KOVIndexOfRow or KOVIndexOfColumn.

constexpr int KOVMaxTableLines = 65535; ///< rows, or columns, of a table
/// Whether a table can have as many rows and columns. Of the cells, no environment allows more either.
constexpr bool KOVIsTableSize(std::int64_t rows, std::int64_t columns)
{
    constexpr int MaxCells = 999999;
    return rows >= 1 && rows <= KOVMaxTableLines && columns >= 1 && columns <= KOVMaxTableLines &&
           rows * columns <= MaxCells;
}

struct KOVTableCell {
    int row = 0, column = 0;
    bool operator==(const KOVTableCell&) const = default;
};

/// A rectangle of cells.
struct KOVTableBlock {
    KOVTableCell first;
    int nbRows = 0, nbColumns = 0;
    bool operator==(const KOVTableBlock&) const = default;
};

constexpr KOVDrwTableIndex KOVAcross(KOVDrwTableIndex kind)
{
    return kind == KOVIndexOfRow ? KOVIndexOfColumn : KOVIndexOfRow;
}

/// Stored cells run row by row.
class KOVTableGrid {
public:
    /// The inversion is a sum of `KOVDrwInvertFlag`.
    constexpr KOVTableGrid(int storedRows, int storedColumns, int inversion)
        : storedRows_(storedRows), storedColumns_(storedColumns), inversion_(inversion)
    {
    }

    constexpr int GetStoredCount(KOVDrwTableIndex kind) const
    {
        return kind == KOVIndexOfRow ? storedRows_ : storedColumns_;
    }
    constexpr int GetNbCells() const { return storedRows_ * storedColumns_; }

    /// Rows or columns as displayed.
    constexpr int GetCount(KOVDrwTableIndex kind) const { return GetStoredCount(GetStoredKind(kind)); }
    constexpr int GetNbRows() const { return GetCount(KOVIndexOfRow); }
    constexpr int GetNbColumns() const { return GetCount(KOVIndexOfColumn); }
    constexpr bool Has(KOVDrwTableIndex kind, int line) const { return line >= 1 && line <= GetCount(kind); }
    constexpr bool Has(KOVTableCell cell) const
    {
        return Has(KOVIndexOfRow, cell.row) && Has(KOVIndexOfColumn, cell.column);
    }
    constexpr bool HasBlock(const KOVTableBlock& block) const
    {
        return Has(block.first) && block.nbRows >= 1 && block.nbRows <= GetNbRows() - block.first.row + 1 &&
               block.nbColumns >= 1 && block.nbColumns <= GetNbColumns() - block.first.column + 1;
    }

    /// What a displayed row or column is stored as.
    constexpr KOVDrwTableIndex GetStoredKind(KOVDrwTableIndex kind) const
    {
        return IsTransposed() ? KOVAcross(kind) : kind;
    }
    /// Between the displayed number of a row or column and the stored one, either way.
    constexpr int Convert(KOVDrwTableIndex kind, int line) const
    {
        return IsReversed(kind) ? GetCount(kind) - line + 1 : line;
    }
    bool operator==(const KOVTableGrid&) const = default;
    /// That of a table which stores what this one displays.
    constexpr KOVTableGrid AsDisplayed() const { return {GetNbRows(), GetNbColumns(), KOVTableAsStored}; }
    int GetStoredIndex(KOVTableCell displayed) const;
    KOVTableCell GetDisplayedCell(int storedIndex) const;
    /// The stored line before which new ones go that are to be displayed from `position` on; 0 for both is the end.
    int GetStoredPosition(KOVDrwTableIndex kind, int position) const;

    // Sides of cells, a sum of `KOVDrwCellBorder` or `KOVDrwMergeSide`. Diagonals stay as they are.
    int GetDisplayedSides(int stored) const;
    int GetStoredSides(int displayed) const;

    constexpr bool IsTransposed() const { return inversion_ & KOVTableTransposed; }
    constexpr bool IsReversed(KOVDrwTableIndex kind) const
    {
        return inversion_ & (kind == KOVIndexOfRow ? KOVTableRowsReversed : KOVTableColumnsReversed);
    }

private:
    int storedRows_, storedColumns_, inversion_;
};
