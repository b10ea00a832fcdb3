#pragma once
#include "KOVCollections.h"
#include "KOVIDrwAnnotationComponent.h"

KOV_DECLARE_HANDLE(KOVIDrwTable);

/// A table. Lengths are in millimetres on the sheet. Each cell holds a text, which may show a picture in its place.
/// Rows and columns count from 1, as displayed; lists of cells run row by row. The numbers for borders and merges stand
/// in `KOVDrwTableDefinitions.h`; anchors are those of `KOVDrwAnchorPoint`.
class KOVIDrwTable : public KOVIDrwAnnotationComponent {
    KOV_INTERFACE(KOVIDrwTable, KOVIDrwAnnotationComponent)
public:
    /// The cell's text, or its picture if it shows one.
    virtual HRESULT GetCellContent(int row, int column, KOVBaseUnknown_var& content) = 0;
    /// The cell's text.
    virtual HRESULT GetCell(int row, int column, KOVBaseUnknown_var& cell) = 0;
    /// A sum of `KOVDrwCellBorder`. A side is shared with the neighbour. The first cell of a merged block has the
    /// borders around the whole block.
    virtual HRESULT SetCellBorders(int row, int column, int borders) = 0;
    virtual HRESULT GetCellBorders(int row, int column, int& borders) = 0;
    virtual HRESULT SetCellTextAnchor(int row, int column, int anchor) = 0;
    virtual HRESULT GetCellTextAnchor(int row, int column, int& anchor) = 0;
    /// Keeps the text of the block's first cell and empties the others. A merged cell can't be merged again.
    virtual HRESULT MergeCells(int row, int column, int nbRows, int nbColumns) = 0;
    /// Dissolves the block that the cell belongs to.
    virtual HRESULT UnmergeCells(int row, int column) = 0;
    /// The block of a merged cell, and which of its cells holds the text. A cell that isn't merged answers S_FALSE,
    /// itself and counts of 0.
    virtual HRESULT GetMergeInfos(int row, int column, int& firstRow, int& firstColumn, int& nbRows, int& nbColumns,
                                  int& masterRow, int& masterColumn) = 0;
    virtual HRESULT ClearCells(int row, int column, int nbRows, int nbColumns) = 0;
    /// For each cell a sum of `KOVDrwMergeSide`.
    virtual HRESULT GetCellsMergeLinks(KOVRawCollint& links) = 0;
    virtual HRESULT SetCellAlias(int row, int column, const KOVUnicodeString& alias) = 0;
    virtual HRESULT GetCellAlias(int row, int column, KOVUnicodeString& alias) = 0;

    /// Writes the count and nothing else, for a table that is being filled.
    virtual HRESULT SetNbRows(int count) = 0;
    virtual HRESULT GetNbRows(int& count) = 0;
    virtual HRESULT GetNbColumns(int& count) = 0;
    virtual HRESULT SetNbColumns(int count) = 0;
    /// The corner, edge or centre of the table that lies at its position.
    virtual HRESULT SetAnchorPoint(int anchor) = 0;
    virtual HRESULT GetAnchorPoint(int& anchor) = 0;
    /// The mode is a `KOVDrwInvertMode`.
    virtual HRESULT Invert(int mode) = 0;
    /// The least height; a row grows with its content.
    virtual HRESULT SetRowHeight(float height, int row, int nbRows) = 0;
    virtual HRESULT GetRowHeight(int row, float& height) = 0;
    /// 0 fits the columns to their content.
    virtual HRESULT SetColumnWidth(float width, int column, int nbColumns) = 0;
    virtual HRESULT GetColumnWidth(int column, float& width) = 0;

    /// Position 0 appends. The texts fill the new cells as far as they go.
    virtual HRESULT AddRow(int position, const KOVListValKOVUnicodeString& texts) = 0;
    virtual HRESULT AddColumn(int position, const KOVListValKOVUnicodeString& texts) = 0;
    /// 0 is the last one. The only row or column stays.
    virtual HRESULT DeleteRow(int row) = 0;
    virtual HRESULT DeleteColumn(int column) = 0;
    /// The texts of all cells.
    virtual HRESULT GetCells(KOVListValKOVBaseUnknown_var& cells) = 0;
    /// As they were set, 0 for an automatic one; `KOVIDrwTableModel::GetColumnSizesFromVisu` tells how wide it is
    /// drawn.
    virtual HRESULT GetSizes(KOVRawColldouble& rowHeights, KOVRawColldouble& columnWidths) = 0;
    virtual HRESULT GetCellsTextAnchor(KOVRawCollint& anchors) = 0;
    virtual HRESULT GetCellsBorders(KOVRawCollint& borders) = 0;
    /// Shows a feature of the drawing in a cell: whatever has a `KOVIAnnFrameContent`, as a kept picture or a view. For
    /// a picture that comes from a file there is `KOVIDftTable::SetCellPicture`.
    virtual HRESULT SetCellContent(int row, int column, KOVBaseUnknown* content) = 0;
    /// Free space beside, and above and below, the content of each cell.
    virtual HRESULT SetMargins(float leftRight, float topBottom) = 0;
    virtual HRESULT GetMargins(float& leftRight, float& topBottom) = 0;
    /// Position 0 appends.
    virtual HRESULT InsertRows(int position, int count) = 0;
    virtual HRESULT InsertColumns(int position, int count) = 0;
};
