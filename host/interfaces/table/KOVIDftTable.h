#pragma once
#include "KOVIDftAnnotation.h"

KOV_DECLARE_HANDLE(KOVIDftTable);

/// A table as applications see it: the operations of `KOVIDrwTable` and `KOVIDftTableEditor` that they need most.
/// Rows and columns count from 1, as displayed.
///
/// Leaders start at the corners of a table or, once its extended anchor points are available, also at its rows and
/// columns, with which they move: anchor point 4 * columns + 2 * rows + 2 * n is the left end of row n. Cells have no
/// leaders of their own.
class KOVIDftTable : public KOVIDftAnnotation {
    KOV_INTERFACE(KOVIDftTable, KOVIDftAnnotation)
public:
    virtual HRESULT GetNbRows(int& count) = 0;
    virtual HRESULT GetNbColumns(int& count) = 0;
    /// The text of the cell, or null. It is wrapped to the width of its column, and `KOVIDrwTable::SetCellTextAnchor`
    /// says where in the cell it stands.
    virtual KOVBaseUnknown_var GetCell(int row, int column) = 0;
    virtual HRESULT ClearCell(int row, int column) = 0;
    /// Takes the first and the last cell of the block, in this order.
    virtual HRESULT MergeCells(int firstRow, int firstColumn, int lastRow, int lastColumn) = 0;
    virtual HRESULT UnmergeCells(int row, int column) = 0;
    // Position 0 appends.
    virtual HRESULT AddRow(int position) = 0;
    virtual HRESULT AddColumn(int position) = 0;
    // 0 is the last one.
    virtual HRESULT DeleteRow(int row) = 0;
    virtual HRESULT DeleteColumn(int column) = 0;
    // 0 fits the content, and a row is never lower than that. A size that can't be read is 0.
    virtual HRESULT SetRowHeight(int row, double height) = 0;
    virtual double GetRowHeight(int row) = 0;
    virtual HRESULT SetColumnWidth(int column, double width) = 0;
    virtual double GetColumnWidth(int column) = 0;
    /// 0 top, 1 middle, 2 bottom.
    virtual HRESULT SetVerticalJustification(int row, int column, int justification) = 0;
    virtual HRESULT GetVerticalJustification(int row, int column, int& justification) = 0;
    /// Takes a picture from a file (`KOVVectorImage::CreateFromFile`, `KOVPixelImage`), which the drawing keeps. It is
    /// stretched to the cell where its columns were given widths, and otherwise only made smaller for low rows, until
    /// its `KOVIAnnImageStream::SetStretchMode` says otherwise; that is what `KOVIDrwTable::GetCellContent` answers.
    /// The editor of the table loses its selection.
    virtual HRESULT SetCellPicture(int row, int column, const KOVBaseUnknown_var& picture) = 0;
};
