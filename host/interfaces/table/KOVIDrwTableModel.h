#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwTableModel);
KOV_DECLARE_HANDLE(KOVIDftTableAppExtension);
enum KOVDrwBlankingMode : int;
enum KOVDrwScaleMode : int;

/// How a table is stored. Rows and columns count from 1, as displayed unless said otherwise: an inverted table shows
/// its stored rows or columns in reverse, or as one another.
/// A kind is a `KOVDrwTableIndex`.
class KOVIDrwTableModel : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwTableModel, KOVBaseUnknown)
public:
    /// The texts of the cells, in stored order.
    virtual HRESULT GetCells(KOVListValKOVBaseUnknown_var& cells) = 0;
    /// Writes the stored count of rows or columns, 1 to 65535, and nothing else.
    virtual HRESULT SetTableSize(int count, char kind) = 0;
    virtual HRESULT GetTableSize(int& count, char kind, bool asStored) = 0;
    /// One word of merge links, borders and text anchor for each cell, in stored order.
    virtual HRESULT SetCellAttributes(const KOVRawCollint& words) = 0;
    virtual HRESULT SetSizes(const KOVRawColldouble& rowHeights, const KOVRawColldouble& columnWidths) = 0;

    /// Sizes as the representation lays them out, which fits automatic ones to their content.
    virtual HRESULT GetRowSizesFromVisu(KOVRawColldouble& heights) = 0;
    virtual HRESULT GetColumnSizesFromVisu(KOVRawColldouble& widths) = 0;
    virtual HRESULT GetColumnSizeFromVisu(int column, double& width) = 0;
    virtual HRESULT GetRowSizeFromVisu(int row, double& height) = 0;

    /// A sum of `KOVDrwInvertFlag`.
    virtual int GetInvertMode() = 0;
    virtual HRESULT ResetInvertMode() = 0;
    /// The stored number of a cell, of a row (`column` 0) or of a column (`row` 0). The kind of a row or column becomes
    /// the one under which it is stored.
    virtual HRESULT GetStoredIndex(int row, int column, int& index, char& kind) = 0;

    /// Moves the rows from `row` on into a new table.
    virtual HRESULT Split(int row, KOVBaseUnknown_var& newTable) = 0;
    virtual HRESULT MoveRow(int first, int count, int target) = 0;
    virtual HRESULT MoveColumn(int first, int count, int target) = 0;
    /// Moves a row out of another table.
    virtual HRESULT ImportRowFrom(KOVBaseUnknown* source, int sourceRow, int targetRow) = 0;
    /// Target row 0 appends.
    virtual HRESULT CopyRowsFrom(KOVBaseUnknown* source, int firstSourceRow, int targetRow, int count) = 0;

    /// The annotation version that the table was made with, 0 to 255.
    virtual HRESULT GetVersion(int& version) = 0;
    virtual HRESULT SetVersion(int version) = 0;
    virtual HRESULT GetBlankingMode(KOVDrwBlankingMode& mode) = 0;
    virtual HRESULT SetBlankingMode(KOVDrwBlankingMode mode) = 0;
    /// KOV_S_NOTHANDLED for tables below version 10, which have none.
    virtual HRESULT GetScaleMode(KOVDrwScaleMode& mode) = 0;
    virtual HRESULT SetScaleMode(KOVDrwScaleMode mode) = 0;
    virtual HRESULT GetAutoFlip(bool& autoFlip) = 0;
    virtual HRESULT SetAutoFlip(bool autoFlip) = 0;
    virtual int GetCellsMaxNumber() = 0;

    /// Null when there is none.
    virtual HRESULT GetApplicativeExtension(KOVIDftTableAppExtension_var& extension) = 0;
    /// E_FAIL when there is one already.
    virtual HRESULT SetApplicativeExtension(KOVBaseUnknown* extension) = 0;
    virtual HRESULT RemoveApplicativeExtension() = 0;

    /// 0: the texts of the cells were never wrapped; 1: by old rules; 2: activated.
    virtual int GetWrappingActivation() = 0;
    virtual HRESULT SetWrappingActivation() = 0;
    /// 0 or 2: activated.
    virtual int GetOrientInDittoActivation() = 0;
    virtual HRESULT SetOrientInDittoActivation() = 0;
    /// Wraps each text to its column as wide as that is today: what is typed later has no more room.
    virtual HRESULT ActivateWrapping() = 0;
    /// Wraps one cell, or with row 0 all cells of the column, to a width that includes the margin on both sides; a
    /// merged cell to the width of its block, if asked to.
    virtual HRESULT WrapCells(int nbRows, int row, int nbColumns, int column, float width, float margin,
                              bool mergeAware) = 0;
    /// Width of the widest content that a column has in its first rows.
    virtual HRESULT ComputeContentWidth(int nbRows, int nbColumns, int column, float& width, bool skipMerged) = 0;
};
