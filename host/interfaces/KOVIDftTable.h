#pragma once
#include "KOVIDftAnnotation.h"

KOV_DECLARE_HANDLE(KOVIDftTable);

/// A table as applications see it: the operations of `KOVIDrwTable` and `KOVIDftTableEditor` that they need most.
/// Rows and columns count from 1, as displayed.
class KOVIDftTable : public KOVIDftAnnotation {
    KOV_INTERFACE(KOVIDftTable, KOVIDftAnnotation)
public:
    virtual HRESULT GetNbRows(int& count) = 0;
    virtual HRESULT GetNbColumns(int& count) = 0;
    /// The text of the cell, or null.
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
    // A size that can't be read is 0.
    virtual HRESULT SetRowHeight(int row, double height) = 0;
    virtual double GetRowHeight(int row) = 0;
    virtual HRESULT SetColumnWidth(int column, double width) = 0;
    virtual double GetColumnWidth(int column) = 0;
    /// 0 top, 1 middle, 2 bottom.
    virtual HRESULT SetVerticalJustification(int row, int column, int justification) = 0;
    virtual HRESULT GetVerticalJustification(int row, int column, int& justification) = 0;
    /// The editor of the table loses its selection.
    virtual HRESULT SetCellPicture(int row, int column, const KOVBaseUnknown_var& picture) = 0;
};

template <class C, class I = KOVIDftTable> class TIEKOVIDftTable : public TIEKOVIDftAnnotation<C, I> {
public:
    using TIEKOVIDftAnnotation<C, I>::TIEKOVIDftAnnotation;
    HRESULT GetNbRows(int& count) override { return this->implementation_->GetNbRows(count); }
    HRESULT GetNbColumns(int& count) override { return this->implementation_->GetNbColumns(count); }
    KOVBaseUnknown_var GetCell(int row, int column) override { return this->implementation_->GetCell(row, column); }
    HRESULT ClearCell(int row, int column) override { return this->implementation_->ClearCell(row, column); }
    HRESULT MergeCells(int firstRow, int firstColumn, int lastRow, int lastColumn) override
    {
        return this->implementation_->MergeCells(firstRow, firstColumn, lastRow, lastColumn);
    }
    HRESULT UnmergeCells(int row, int column) override { return this->implementation_->UnmergeCells(row, column); }
    HRESULT AddRow(int position) override { return this->implementation_->AddRow(position); }
    HRESULT AddColumn(int position) override { return this->implementation_->AddColumn(position); }
    HRESULT DeleteRow(int row) override { return this->implementation_->DeleteRow(row); }
    HRESULT DeleteColumn(int column) override { return this->implementation_->DeleteColumn(column); }
    HRESULT SetRowHeight(int row, double height) override { return this->implementation_->SetRowHeight(row, height); }
    double GetRowHeight(int row) override { return this->implementation_->GetRowHeight(row); }
    HRESULT SetColumnWidth(int column, double width) override
    {
        return this->implementation_->SetColumnWidth(column, width);
    }
    double GetColumnWidth(int column) override { return this->implementation_->GetColumnWidth(column); }
    HRESULT SetVerticalJustification(int row, int column, int justification) override
    {
        return this->implementation_->SetVerticalJustification(row, column, justification);
    }
    HRESULT GetVerticalJustification(int row, int column, int& justification) override
    {
        return this->implementation_->GetVerticalJustification(row, column, justification);
    }
    HRESULT SetCellPicture(int row, int column, const KOVBaseUnknown_var& picture) override
    {
        return this->implementation_->SetCellPicture(row, column, picture);
    }
};
