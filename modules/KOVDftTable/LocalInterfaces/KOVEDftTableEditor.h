#pragma once
#include "KOVIDftTableEditor.h"
#include "KOVTableRange.h"

/// The selection lives as long as the table is in memory. It doesn't follow changes that others make to the table.
class KOVEDftTableEditor : public KOVIDftTableEditor {
public:
    using KOVIDftTableEditor::KOVIDftTableEditor;

    struct Selection : KOVTableRange {
        KOVTableCell focus;
        /// An empty one lies in every table.
        bool LiesIn(const KOVIDrwTable_var& table) const;
        int GetCount(KOVDrwTableIndex kind) const;
    };
    const Selection& GetSelected() const { return selection_; }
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
    bool HasSelection() override { return !selection_.IsEmpty(); }
    HRESULT AddSelectionObserver(KOVBaseUnknown* observer) override;
    HRESULT RemoveSelectionObserver(KOVBaseUnknown* observer) override;

    // --- what is done with the selected cells
    HRESULT CanInsertRows() override { return CanInsert(KOVIndexOfRow); }
    HRESULT InsertRows() override { return Insert(KOVIndexOfRow); }
    HRESULT CanInsertColumns() override { return CanInsert(KOVIndexOfColumn); }
    HRESULT InsertColumns() override { return Insert(KOVIndexOfColumn); }
    bool CanDeleteSelection() override;
    HRESULT DeleteRows() override { return Delete(KOVIndexOfRow); }
    HRESULT DeleteColumns() override { return Delete(KOVIndexOfColumn); }
    HRESULT FitRowsHeight() override { return FitSizes(KOVIndexOfRow); }
    HRESULT FitColumnsWidth() override { return FitSizes(KOVIndexOfColumn); }
    HRESULT SetRowsHeight(double height) override;
    HRESULT SetColumnsWidth(double width) override;
    bool CanInvert() override;
    HRESULT Invert(int mode) override;
    bool CanClearSelection() override;
    HRESULT ClearSelection() override;
    bool CanMergeSelection() override;
    HRESULT MergeSelection() override;
    bool CanUnmergeSelection() override;
    HRESULT UnmergeSelection() override;
    HRESULT MoveSelection(int targetRow, int targetColumn) override;
    HRESULT CheckCellsNumber(int nbRows, int nbColumns) override;

    // --- the picture in the cell in focus, or in the merged block that this cell lies in
    HRESULT SetPicture(KOVBaseUnknown* picture) override;
    HRESULT GetPicture(KOVBaseUnknown_var& picture) override;
    HRESULT GetPictureCorners(KOVMathPoint2D& corner1, KOVMathPoint2D& corner2, KOVMathPoint2D& corner3,
                              KOVMathPoint2D& corner4) override;

private:
    HRESULT Select(const KOVIDrwTable_var& table, const Selection& selection);
    HRESULT SelectLines(KOVDrwTableIndex kind, int first, int last);
    void NotifyObservers();

    /// Whether cells are selected, and still in the table; reported if not.
    bool HasCells(const KOVIDrwTable_var& table) const;
    /// Whether the selection reaches from the first row to the last, or from the first column to the last.
    bool SpansAll(const KOVIDrwTable_var& table, KOVDrwTableIndex kind) const;
    bool HasMerge(const KOVIDrwTable_var& table) const;

    HRESULT CanInsert(KOVDrwTableIndex kind);
    HRESULT Insert(KOVDrwTableIndex kind);
    HRESULT Delete(KOVDrwTableIndex kind);
    HRESULT FitSizes(KOVDrwTableIndex kind);
    /// Changes the table as one step, and tells of it if that went well.
    template <class Change> HRESULT ChangeTable(Change&& change);

    KOVListValKOVBaseUnknown_WR observers_;
    Selection selection_;
};
