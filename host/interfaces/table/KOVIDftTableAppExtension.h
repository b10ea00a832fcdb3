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
