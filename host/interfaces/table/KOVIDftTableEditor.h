#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDftTableEditor);

/// The selection of a table, a block of cells with one of them in focus, and what is done with it.
/// Rows and columns count from 1, as displayed. The selection is not stored.
class KOVIDftTableEditor : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftTableEditor, KOVBaseUnknown)
public:
    /// Selects the block between two cells, given in any order, with all merged cells that it touches; the focus is on
    /// the first. Cells outside the table leave nothing selected.
    virtual HRESULT SelectCells(int row1, int column1, int row2, int column2) = 0;
    /// A cell of the selection.
    virtual HRESULT SetFocusCell(int row, int column) = 0;
    virtual HRESULT SelectAllCells() = 0;
    virtual HRESULT SelectRows(int first, int last) = 0;
    virtual HRESULT SelectColumns(int first, int last) = 0;
    /// Zeros when nothing is selected.
    virtual HRESULT GetSelection(int& firstRow, int& firstColumn, int& lastRow, int& lastColumn) = 0;
    virtual HRESULT GetFocusCell(int& row, int& column) = 0;
    virtual HRESULT ResetSelection() = 0;
    virtual bool HasSelection() = 0;

    /// S_FALSE when the table would have too many cells.
    virtual HRESULT CanInsertRows() = 0;
    /// As many rows as are selected, above them.
    virtual HRESULT InsertRows() = 0;
    /// S_FALSE when the table would have too many cells.
    virtual HRESULT CanInsertColumns() = 0;
    /// As many columns as are selected, to their left.
    virtual HRESULT InsertColumns() = 0;
    virtual bool CanDeleteSelection() = 0;
    virtual HRESULT DeleteRows() = 0;
    virtual HRESULT DeleteColumns() = 0;
    /// Fits the selected rows to their content.
    virtual HRESULT FitRowsHeight() = 0;
    virtual HRESULT FitColumnsWidth() = 0;
    virtual HRESULT SetRowsHeight(double height) = 0;
    virtual HRESULT SetColumnsWidth(double width) = 0;
    virtual bool CanInvert() = 0;
    /// The mode is a `KOVDrwInvertMode`.
    virtual HRESULT Invert(int mode) = 0;
    virtual bool CanClearSelection() = 0;
    virtual HRESULT ClearSelection() = 0;
    virtual bool CanMergeSelection() = 0;
    virtual HRESULT MergeSelection() = 0;
    virtual bool CanUnmergeSelection() = 0;
    virtual HRESULT UnmergeSelection() = 0;
    /// Whole rows or whole columns only.
    virtual HRESULT MoveSelection(int targetRow, int targetColumn) = 0;

    /// The observer is not kept alive.
    virtual HRESULT AddSelectionObserver(KOVBaseUnknown* observer) = 0;
    virtual HRESULT RemoveSelectionObserver(KOVBaseUnknown* observer) = 0;
    /// E_FAIL when a table of that size has too many cells; 0 stands for the present count.
    virtual HRESULT CheckCellsNumber(int nbRows, int nbColumns) = 0;
    /// `KOVIDftTable::SetCellPicture` for the cell in focus.
    virtual HRESULT SetPicture(KOVBaseUnknown* picture) = 0;
    virtual HRESULT GetPicture(KOVBaseUnknown_var& picture) = 0;
    /// Where the picture is drawn: lower left, lower right, upper left and upper right, in the frame of the table's
    /// representation.
    virtual HRESULT GetPictureCorners(KOVMathPoint2D& corner1, KOVMathPoint2D& corner2, KOVMathPoint2D& corner3,
                                      KOVMathPoint2D& corner4) = 0;
};
