#pragma once
#include "KOVDrwTable.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDrwTableModel.h"
#include "KOVISpecAttrAccess.h"
#include "KOVTableCells.h"

/// The cells of a table, as `KOVIDrwTable` describes them. What is refused, by the table or by its application, changes
/// nothing. Nobody is told of a change: that is for who makes it.
class KOVEDrwTable : public KOVDrwTable {
public:
    using KOVDrwTable::KOVDrwTable;

    // --- structure
    HRESULT GetCellContent(int row, int column, KOVBaseUnknown_var& content);
    HRESULT GetCell(int row, int column, KOVBaseUnknown_var& cell);
    HRESULT ClearCells(int row, int column, int nbRows, int nbColumns);
    HRESULT SetCellContent(int row, int column, KOVBaseUnknown* content);
    HRESULT SetCellAlias(int row, int column, const KOVUnicodeString& alias);
    HRESULT GetCellAlias(int row, int column, KOVUnicodeString& alias);
    HRESULT GetCells(KOVListValKOVBaseUnknown_var& cells);
    HRESULT SetNbRows(int count);
    HRESULT GetNbRows(int& count);
    HRESULT GetNbColumns(int& count);
    HRESULT SetNbColumns(int count);
    HRESULT AddRow(int position, const KOVListValKOVUnicodeString& texts)
    {
        return AddLine(KOVIndexOfRow, position, texts);
    }
    HRESULT AddColumn(int position, const KOVListValKOVUnicodeString& texts)
    {
        return AddLine(KOVIndexOfColumn, position, texts);
    }
    HRESULT DeleteRow(int row) { return DeleteLine(KOVIndexOfRow, row); }
    HRESULT DeleteColumn(int column) { return DeleteLine(KOVIndexOfColumn, column); }
    HRESULT InsertRows(int position, int count) { return InsertLines(KOVIndexOfRow, position, count); }
    HRESULT InsertColumns(int position, int count) { return InsertLines(KOVIndexOfColumn, position, count); }

    // --- merges, borders and anchors
    HRESULT SetCellBorders(int row, int column, int borders);
    HRESULT GetCellBorders(int row, int column, int& borders);
    HRESULT SetCellTextAnchor(int row, int column, int anchor);
    HRESULT GetCellTextAnchor(int row, int column, int& anchor);
    HRESULT MergeCells(int row, int column, int nbRows, int nbColumns);
    HRESULT UnmergeCells(int row, int column);
    HRESULT GetMergeInfos(int row, int column, int& firstRow, int& firstColumn, int& nbRows, int& nbColumns,
                          int& masterRow, int& masterColumn);
    HRESULT GetCellsMergeLinks(KOVRawCollint& links);
    HRESULT GetCellsTextAnchor(KOVRawCollint& anchors);
    HRESULT GetCellsBorders(KOVRawCollint& borders);

    // --- sizes, margins and the table as a whole
    HRESULT SetAnchorPoint(int anchor);
    HRESULT GetAnchorPoint(int& anchor);
    HRESULT Invert(int mode);
    HRESULT SetRowHeight(float height, int row, int nbRows);
    HRESULT GetRowHeight(int row, float& height) { return GetSize(KOVIndexOfRow, row, height); }
    HRESULT SetColumnWidth(float width, int column, int nbColumns);
    HRESULT GetColumnWidth(int column, float& width) { return GetSize(KOVIndexOfColumn, column, width); }
    HRESULT GetSizes(KOVRawColldouble& rowHeights, KOVRawColldouble& columnWidths);
    HRESULT SetMargins(float leftRight, float topBottom);
    HRESULT GetMargins(float& leftRight, float& topBottom);

private:
    /// What every operation works on; E_UNEXPECTED for a feature that is no table.
    struct Access {
        explicit Access(KOVBaseUnknown* table);
        explicit operator bool() const { return attributes && model; }
        KOVTableGrid GetGrid() const;
        /// The text of a cell, or null.
        KOVISpecObject_var GetCell(KOVTableCell displayed) const;
        /// The cell whose text is shown for a cell: its own unless it is merged.
        KOVTableCell FindShown(KOVTableCell displayed) const;

        const KOVISpecAttrAccess_var attributes;
        const KOVIDrwTableModel_var model;
    };

    static HRESULT EnsureWrapping(const Access& access);
    /// The same before rows or columns come or go, and before cells are merged, which is announced.
    static HRESULT BeginChange(const Access& access);
    /// Takes over old sizes, and has as many in both lists as the longer side of the table. E_FAIL when its lists
    /// contradict each other.
    static HRESULT NormalizeSizes(const Access& access);
    static void FitSizes(const Access& access);
    /// The application that watches over the table, null when none does. It can't follow every inversion.
    static HRESULT GetWatcher(const Access& access, KOVIDftTableAppExtension_var& watcher);

    HRESULT InsertLines(KOVDrwTableIndex kind, int position, int count);
    HRESULT InsertCells(const Access& access, KOVDrwTableIndex kind, int position, int count);
    HRESULT DeleteLine(KOVDrwTableIndex kind, int line);
    static bool HasMergeAcross(const Access& access, KOVDrwTableIndex kind, int line);
    /// The texts of the cells are left to the caller.
    static KOVListValKOVISpecObject_var TakeOutCells(const Access& access, KOVDrwTableIndex kind, int line);
    HRESULT AddLine(KOVDrwTableIndex kind, int position, const KOVListValKOVUnicodeString& texts);
    KOVISpecObject_var CreateCell();
    static KOVISpecObject_var CopyCell(const KOVISpecObject_var& cell);

    HRESULT GetSize(KOVDrwTableIndex kind, int line, float& size);
    static const KOVRawCollint* GetWords(const Access& access);
    template <class Read> HRESULT ReadCells(KOVRawCollint& values, Read&& read);
    HRESULT WrapLines(const Access& access, KOVDrwTableIndex kind, int first, int last, bool mergeAware = true);
};
