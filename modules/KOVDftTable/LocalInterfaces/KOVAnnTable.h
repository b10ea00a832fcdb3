#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include <vector>

KOV_DECLARE_HANDLE(KOVAnnTable);
KOV_DECLARE_HANDLE(KOVAnnTableCell);
KOV_DECLARE_HANDLE(KOVAnnTableColumn);
KOV_DECLARE_HANDLE(KOVAnnTableRow);

/// A cell as displayed: its text, which it doesn't keep alive, and how it stands in the table.
class KOVAnnTableCell : public KOVBaseUnknown {
    KOV_CLASS(KOVAnnTableCell, KOVBaseUnknown)
public:
    /// Null once the text is gone.
    KOVBaseUnknown_var GetFeature() const { return feature_.Get(); }
    HRESULT SetFeature(const KOVBaseUnknown_var& feature) { return feature_ = feature, S_OK; }
    /// A sum of `KOVDrwCellBorder`.
    int GetBorders() const { return borders_; }
    HRESULT SetBorders(int borders) { return borders_ = borders, S_OK; }
    int GetTextAnchor() const { return textAnchor_; }
    HRESULT SetTextAnchor(int anchor) { return textAnchor_ = anchor, S_OK; }
    /// A sum of `KOVDrwMergeSide`; E_INVALIDARG for any other number.
    unsigned GetMergeLinks() const { return mergeLinks_; }
    HRESULT SetMergeLinks(unsigned links);
    /// Whether the cell is shown: it is not merged, or its text is that of the merged block.
    bool IsMaster() const { return isMaster_; }
    HRESULT SetMaster(bool isMaster) { return isMaster_ = isMaster, S_OK; }

private:
    KOVBaseUnknown_WR feature_;
    int borders_ = 15, textAnchor_ = 1;
    unsigned mergeLinks_ = 0;
    bool isMaster_ = true;
};

/// A row or column, with its height or width.
class KOVAnnTableLine : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;
    double GetSize() const { return size_; }
    HRESULT SetSize(double size) { return size_ = size, S_OK; }

private:
    double size_ = 0;
};
class KOVAnnTableRow : public KOVAnnTableLine {
    KOV_CLASS(KOVAnnTableRow, KOVAnnTableLine)
};
class KOVAnnTableColumn : public KOVAnnTableLine {
    KOV_CLASS(KOVAnnTableColumn, KOVAnnTableLine)
};

/// A table in memory, as displayed, on which rows and columns are moved and copied before anything is written. They
/// count from 1.
///
/// Merged cells that are torn apart are merged with those that still stand beside them. A cell whose merge changes is
/// replaced by another object with the same text, so that tables can share cells.
class KOVAnnTable : public KOVBaseUnknown {
    KOV_CLASS(KOVAnnTable, KOVBaseUnknown)
public:
    int GetNbRows() const { return int(rows_.size()); }
    int GetNbColumns() const { return columns_.Size(); }
    /// Null outside the table.
    KOVAnnTableCell_var GetCell(int row, int column);
    KOVAnnTableRow_var GetRow(int row) const;
    KOVAnnTableColumn_var GetColumn(int column) const;
    HRESULT AddRows(int count);
    HRESULT AddColumns(int count);

    // The first moved line comes to stand at the target, and the last one still in the table.
    HRESULT MoveRows(int first, int count, int target);
    HRESULT MoveColumns(int first, int count, int target);
    /// Takes rows out of a table with as many columns; target `GetNbRows() + 1` appends.
    HRESULT MoveRowsFrom(KOVAnnTable* source, int first, int target, int count);
    /// The copied rows have the same cells in both tables. Where a merged block went on below them, it goes on with
    /// empty cells as wide.
    HRESULT CopyRowsFrom(KOVAnnTable* source, int first, int target, int count);

private:
    /// A cell that wasn't touched yet is null.
    struct Place {
        KOVAnnTableCell_var cell;
        int block = 0; ///< the merged block that it belonged to before rows or columns changed their places; 0 for none
    };
    struct Row {
        KOVAnnTableRow_var row;
        std::vector<Place> places;
    };

    bool CanTakeRows(const KOVAnnTable* source, int first, int target, int count) const;
    /// The block at a place; 0 outside the table.
    int GetBlock(int row, int column) const;
    void NoteBlocks(int& lastBlock);
    void ContinueBlocks(int row);
    void MergeAnew();
    void MergeBlock(int row, int column);

    std::vector<Row> rows_;
    KOVListVal<KOVAnnTableColumn_var> columns_;
};
