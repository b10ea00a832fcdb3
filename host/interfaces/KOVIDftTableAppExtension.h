#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftTableAppExtension);

/// Supplied by an application that watches over a table: asked before the table changes, told after it.
/// Rows and columns count from 1, as displayed. Anything but S_OK from a question refuses the change.
class KOVIDftTableAppExtension : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftTableAppExtension, KOVBaseUnknown)
public:
    virtual bool CanClearCell(int row, int column) = 0;
    virtual HRESULT BeforeInsertRows(int position, int count) = 0;
    virtual void AfterInsertRows(int position, int count) = 0;
    virtual bool CanDeleteRow(int row) = 0;
    virtual HRESULT BeforeDeleteRow(int row) = 0;
    virtual void AfterDeleteRow(int row) = 0;
    virtual HRESULT BeforeInsertColumns(int position, int count) = 0;
    virtual void AfterInsertColumns(int position, int count) = 0;
    virtual bool CanDeleteColumn(int column) = 0;
    virtual HRESULT BeforeDeleteColumn(int column) = 0;
    virtual void AfterDeleteColumn(int column) = 0;

    virtual HRESULT CanSplit(int row) = 0;
    virtual void OnSplit(int row, KOVBaseUnknown* newTable) = 0;
    virtual HRESULT CanMoveColumns(int first, int count, int target) = 0;
    virtual void OnColumnsMoved(int first, int count, int target) = 0;
    virtual HRESULT CanMoveRows(int first, int count, int target) = 0;
    virtual void OnRowsMoved(int first, int count, int target) = 0;
    virtual void OnTableRemoved() = 0;
    /// Told of each selection, the same one included; four zeros when nothing is selected.
    virtual void OnCellsSelected(int firstRow, int firstColumn, int lastRow, int lastColumn) = 0;
    virtual HRESULT CanImportRow(KOVBaseUnknown* source, int sourceRow, int targetRow) = 0;
    virtual void OnRowImported(KOVBaseUnknown* source, int sourceRow, int targetRow) = 0;
    virtual HRESULT CanCopyRows(KOVBaseUnknown* source, int firstSourceRow, int targetRow, int count) = 0;
    virtual void OnRowsCopied(KOVBaseUnknown* source, int firstSourceRow, int targetRow, int count) = 0;

    /// A refusal skips the update of the table.
    virtual HRESULT BeforeUpdate() = 0;
    virtual void AfterUpdate() = 0;
    virtual HRESULT BeforeSetColumnWidth(float width, int first, int count) = 0;
    virtual void AfterSetColumnWidth(float width, int first, int count) = 0;
};

template <class C, class I = KOVIDftTableAppExtension> class TIEKOVIDftTableAppExtension : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    bool CanClearCell(int row, int column) override { return this->implementation_->CanClearCell(row, column); }
    HRESULT BeforeInsertRows(int position, int count) override
    {
        return this->implementation_->BeforeInsertRows(position, count);
    }
    void AfterInsertRows(int position, int count) override { this->implementation_->AfterInsertRows(position, count); }
    bool CanDeleteRow(int row) override { return this->implementation_->CanDeleteRow(row); }
    HRESULT BeforeDeleteRow(int row) override { return this->implementation_->BeforeDeleteRow(row); }
    void AfterDeleteRow(int row) override { this->implementation_->AfterDeleteRow(row); }
    HRESULT BeforeInsertColumns(int position, int count) override
    {
        return this->implementation_->BeforeInsertColumns(position, count);
    }
    void AfterInsertColumns(int position, int count) override
    {
        this->implementation_->AfterInsertColumns(position, count);
    }
    bool CanDeleteColumn(int column) override { return this->implementation_->CanDeleteColumn(column); }
    HRESULT BeforeDeleteColumn(int column) override { return this->implementation_->BeforeDeleteColumn(column); }
    void AfterDeleteColumn(int column) override { this->implementation_->AfterDeleteColumn(column); }
    HRESULT CanSplit(int row) override { return this->implementation_->CanSplit(row); }
    void OnSplit(int row, KOVBaseUnknown* newTable) override { this->implementation_->OnSplit(row, newTable); }
    HRESULT CanMoveColumns(int first, int count, int target) override
    {
        return this->implementation_->CanMoveColumns(first, count, target);
    }
    void OnColumnsMoved(int first, int count, int target) override
    {
        this->implementation_->OnColumnsMoved(first, count, target);
    }
    HRESULT CanMoveRows(int first, int count, int target) override
    {
        return this->implementation_->CanMoveRows(first, count, target);
    }
    void OnRowsMoved(int first, int count, int target) override
    {
        this->implementation_->OnRowsMoved(first, count, target);
    }
    void OnTableRemoved() override { this->implementation_->OnTableRemoved(); }
    void OnCellsSelected(int firstRow, int firstColumn, int lastRow, int lastColumn) override
    {
        this->implementation_->OnCellsSelected(firstRow, firstColumn, lastRow, lastColumn);
    }
    HRESULT CanImportRow(KOVBaseUnknown* source, int sourceRow, int targetRow) override
    {
        return this->implementation_->CanImportRow(source, sourceRow, targetRow);
    }
    void OnRowImported(KOVBaseUnknown* source, int sourceRow, int targetRow) override
    {
        this->implementation_->OnRowImported(source, sourceRow, targetRow);
    }
    HRESULT CanCopyRows(KOVBaseUnknown* source, int firstSourceRow, int targetRow, int count) override
    {
        return this->implementation_->CanCopyRows(source, firstSourceRow, targetRow, count);
    }
    void OnRowsCopied(KOVBaseUnknown* source, int firstSourceRow, int targetRow, int count) override
    {
        this->implementation_->OnRowsCopied(source, firstSourceRow, targetRow, count);
    }
    HRESULT BeforeUpdate() override { return this->implementation_->BeforeUpdate(); }
    void AfterUpdate() override { this->implementation_->AfterUpdate(); }
    HRESULT BeforeSetColumnWidth(float width, int first, int count) override
    {
        return this->implementation_->BeforeSetColumnWidth(width, first, count);
    }
    void AfterSetColumnWidth(float width, int first, int count) override
    {
        this->implementation_->AfterSetColumnWidth(width, first, count);
    }
};
