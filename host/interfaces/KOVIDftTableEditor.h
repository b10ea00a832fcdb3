#pragma once
#include "KOVInterface.h"

class KOVMathPoint2D;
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
    /// 1 reverses the columns, 2 the rows, 3 exchanges both.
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
    /// Puts a picture into the cell in focus.
    virtual HRESULT SetPicture(KOVBaseUnknown* picture) = 0;
    virtual HRESULT GetPicture(KOVBaseUnknown_var& picture) = 0;
    /// In the frame of the table's representation.
    virtual HRESULT GetPictureCorners(KOVMathPoint2D& corner1, KOVMathPoint2D& corner2, KOVMathPoint2D& corner3,
                                      KOVMathPoint2D& corner4) = 0;
};

template <class C, class I = KOVIDftTableEditor> class TIEKOVIDftTableEditor : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT SelectCells(int row1, int column1, int row2, int column2) override
    {
        return this->implementation_->SelectCells(row1, column1, row2, column2);
    }
    HRESULT SetFocusCell(int row, int column) override { return this->implementation_->SetFocusCell(row, column); }
    HRESULT SelectAllCells() override { return this->implementation_->SelectAllCells(); }
    HRESULT SelectRows(int first, int last) override { return this->implementation_->SelectRows(first, last); }
    HRESULT SelectColumns(int first, int last) override { return this->implementation_->SelectColumns(first, last); }
    HRESULT GetSelection(int& firstRow, int& firstColumn, int& lastRow, int& lastColumn) override
    {
        return this->implementation_->GetSelection(firstRow, firstColumn, lastRow, lastColumn);
    }
    HRESULT GetFocusCell(int& row, int& column) override { return this->implementation_->GetFocusCell(row, column); }
    HRESULT ResetSelection() override { return this->implementation_->ResetSelection(); }
    bool HasSelection() override { return this->implementation_->HasSelection(); }
    HRESULT CanInsertRows() override { return this->implementation_->CanInsertRows(); }
    HRESULT InsertRows() override { return this->implementation_->InsertRows(); }
    HRESULT CanInsertColumns() override { return this->implementation_->CanInsertColumns(); }
    HRESULT InsertColumns() override { return this->implementation_->InsertColumns(); }
    bool CanDeleteSelection() override { return this->implementation_->CanDeleteSelection(); }
    HRESULT DeleteRows() override { return this->implementation_->DeleteRows(); }
    HRESULT DeleteColumns() override { return this->implementation_->DeleteColumns(); }
    HRESULT FitRowsHeight() override { return this->implementation_->FitRowsHeight(); }
    HRESULT FitColumnsWidth() override { return this->implementation_->FitColumnsWidth(); }
    HRESULT SetRowsHeight(double height) override { return this->implementation_->SetRowsHeight(height); }
    HRESULT SetColumnsWidth(double width) override { return this->implementation_->SetColumnsWidth(width); }
    bool CanInvert() override { return this->implementation_->CanInvert(); }
    HRESULT Invert(int mode) override { return this->implementation_->Invert(mode); }
    bool CanClearSelection() override { return this->implementation_->CanClearSelection(); }
    HRESULT ClearSelection() override { return this->implementation_->ClearSelection(); }
    bool CanMergeSelection() override { return this->implementation_->CanMergeSelection(); }
    HRESULT MergeSelection() override { return this->implementation_->MergeSelection(); }
    bool CanUnmergeSelection() override { return this->implementation_->CanUnmergeSelection(); }
    HRESULT UnmergeSelection() override { return this->implementation_->UnmergeSelection(); }
    HRESULT MoveSelection(int targetRow, int targetColumn) override
    {
        return this->implementation_->MoveSelection(targetRow, targetColumn);
    }
    HRESULT AddSelectionObserver(KOVBaseUnknown* observer) override
    {
        return this->implementation_->AddSelectionObserver(observer);
    }
    HRESULT RemoveSelectionObserver(KOVBaseUnknown* observer) override
    {
        return this->implementation_->RemoveSelectionObserver(observer);
    }
    HRESULT CheckCellsNumber(int nbRows, int nbColumns) override
    {
        return this->implementation_->CheckCellsNumber(nbRows, nbColumns);
    }
    HRESULT SetPicture(KOVBaseUnknown* picture) override { return this->implementation_->SetPicture(picture); }
    HRESULT GetPicture(KOVBaseUnknown_var& picture) override { return this->implementation_->GetPicture(picture); }
    HRESULT GetPictureCorners(KOVMathPoint2D& corner1, KOVMathPoint2D& corner2, KOVMathPoint2D& corner3,
                              KOVMathPoint2D& corner4) override
    {
        return this->implementation_->GetPictureCorners(corner1, corner2, corner3, corner4);
    }
};
