/*
 * Reads and changes what a table has stored, and rearranges its rows and columns, behind an
 * interface that callers such as `KOVEDrwTable` hold instead of this class. Stored and displayed
 * places differ once a table is inverted, so a number is worth nothing without knowing which of
 * the two it counts. Moves of rows and of columns meet in one private method, told apart by a
 * kind.
 */
#pragma once
#include "KOVDftTableToolBox.h"
#include "KOVTableGrid.h"
#include "KOVIDrwTableModel.h"

/// How a table is stored; it keeps nothing itself.
class KOVEDrwTableModel : public KOVIDrwTableModel {
public:
    using KOVIDrwTableModel::KOVIDrwTableModel;

    // --- grid
    HRESULT GetCells(KOVListValKOVBaseUnknown_var& cells) override;
    HRESULT SetTableSize(int count, char kind) override;
    HRESULT GetTableSize(int& count, char kind, bool asStored) override;
    // One `KOVTableCellWord` for each cell, in stored order. 0x10F00, for example, has no links,
    // borders 0xF and anchor 1.
    HRESULT SetCellAttributes(const KOVRawCollint& words) override;
    HRESULT SetSizes(const KOVRawColldouble& rowHeights, const KOVRawColldouble& columnWidths) override;
    int GetInvertMode() override;
    HRESULT ResetInvertMode() override;
    // With rows reversed and not transposed, displayed row 1 of 4 is stored row 4 - 1 + 1 = 4.
    HRESULT GetStoredIndex(int row, int column, int& index, char& kind) override;

    // --- sizes as drawn
    HRESULT GetRowSizesFromVisu(KOVRawColldouble& heights) override;
    HRESULT GetColumnSizesFromVisu(KOVRawColldouble& widths) override;
    HRESULT GetColumnSizeFromVisu(int column, double& width) override;
    HRESULT GetRowSizeFromVisu(int row, double& height) override;

    // --- settings
    HRESULT GetVersion(int& version) override;
    HRESULT SetVersion(int version) override;
    HRESULT GetBlankingMode(KOVDrwBlankingMode& mode) override;
    HRESULT SetBlankingMode(KOVDrwBlankingMode mode) override;
    HRESULT GetScaleMode(KOVDrwScaleMode& mode) override;
    HRESULT SetScaleMode(KOVDrwScaleMode mode) override;
    HRESULT GetAutoFlip(bool& autoFlip) override;
    HRESULT SetAutoFlip(bool autoFlip) override;
    int GetCellsMaxNumber() override { return KOVDftTableToolBox::GetCellsMaxNumber(); }

    HRESULT GetApplicativeExtension(KOVIDftTableAppExtension_var& extension) override;
    HRESULT SetApplicativeExtension(KOVBaseUnknown* extension) override;
    HRESULT RemoveApplicativeExtension() override;
    int GetWrappingActivation() override;
    // Takes no value, so a caller can't pass false to switch wrapping off.
    HRESULT SetWrappingActivation() override;
    int GetOrientInDittoActivation() override;
    HRESULT SetOrientInDittoActivation() override;

    // --- wrapping
    HRESULT ActivateWrapping() override;
    // Each count stands before its first line, unlike in `MoveRow`; all four are int, so swapped
    // ones still compile.
    HRESULT WrapCells(int nbRows, int row, int nbColumns, int column, float width, float margin,
                      bool mergeAware) override;
    HRESULT ComputeContentWidth(int nbRows, int nbColumns, int column, float& width, bool skipMerged) override;

    // --- rows and columns that change their places
    HRESULT Split(int row, KOVBaseUnknown_var& newTable) override;
    HRESULT MoveRow(int first, int count, int target) override
    {
        return MoveLines(KOVIndexOfRow, first, count, target);
    }
    HRESULT MoveColumn(int first, int count, int target) override
    {
        return MoveLines(KOVIndexOfColumn, first, count, target);
    }
    HRESULT ImportRowFrom(KOVBaseUnknown* source, int sourceRow, int targetRow) override;
    // The count comes last here, but in the middle in `MoveRow`.
    HRESULT CopyRowsFrom(KOVBaseUnknown* source, int firstSourceRow, int targetRow, int count) override;

private:
    // `kind` means displayed lines: in a transposed table, displayed rows are stored as columns.
    HRESULT MoveLines(KOVDrwTableIndex kind, int first, int count, int target);
};
