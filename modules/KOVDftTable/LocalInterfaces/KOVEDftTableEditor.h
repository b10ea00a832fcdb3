#pragma once
#include "KOVTableGrid.h"
#include "StubKOVIDftTableEditor.h"

KOV_DECLARE_HANDLE(KOVIDrwTable);

/// The selection lives as long as the table is in memory. It doesn't follow changes that others make to the table.
class KOVEDftTableEditor : public StubKOVIDftTableEditor<> {
public:
    using StubKOVIDftTableEditor::StubKOVIDftTableEditor;

    /// All zeros when nothing is selected.
    struct Selection {
        KOVTableCell first, last, focus;
    };
    const Selection& Get() const { return selection_; }
    /// Selects again what was selected before; nothing when the table has become too small for it.
    void Restore(const Selection& selection);

    // --- selection and focus
    HRESULT SelectCells(int row1, int column1, int row2, int column2) override;
    HRESULT SetFocusCell(int row, int column) override;
    HRESULT SelectAllCells() override;
    HRESULT SelectRows(int first, int last) override;
    HRESULT SelectColumns(int first, int last) override;
    HRESULT GetSelection(int& firstRow, int& firstColumn, int& lastRow, int& lastColumn) override;
    HRESULT GetFocusCell(int& row, int& column) override;
    HRESULT ResetSelection() override;
    bool HasSelection() override { return selection_.first != KOVTableCell() || selection_.last != KOVTableCell(); }
    HRESULT AddSelectionObserver(KOVBaseUnknown* observer) override;
    HRESULT RemoveSelectionObserver(KOVBaseUnknown* observer) override;

private:
    HRESULT Select(const KOVIDrwTable_var& table, const Selection& selection);
    HRESULT SelectLines(KOVDrwTableIndex kind, int first, int last);
    void NotifyObservers();

    KOVListValKOVBaseUnknown_WR observers_;
    Selection selection_;
};
