#pragma once
#include "KOVDrwTableVisuData.h"
#include "KOVIDrwTable.h"
#include "KOVTableLayout.h"

/// How rows and columns of a table are fitted to what it shows. Its pictures stay as large as they are, unless a text
/// needs a wider column, so that fitting twice is the same as fitting once.
class KOVTableFit {
public:
    /// Looks at the table.
    explicit KOVTableFit(KOVBaseUnknown* table);
    /// False for a table that can't be drawn.
    explicit operator bool() const { return !cells_.IsEmpty(); }

    /// The sizes at which displayed rows or columns from one to another hold their contents: in rows, texts on as many
    /// lines as they have, in columns on one. 0 for a column without content, and for all others.
    KOVRawColldouble GetSizes(KOVDrwTableIndex kind, int first, int last) const;
    /// Before these columns get widths: rows get at least the heights that their pictures have now.
    void KeepRowsOfPictures(int firstColumn, int lastColumn) const;

private:
    /// A cell that shows something; of a merged block, the first one.
    struct Cell {
        KOVTableContentSize size;
        bool isText = false;
        float ownHeight = 0; ///< of a picture that fills its cell
        KOVBaseUnknown_var text;
        int lastRow = 0, lastColumn = 0;
    };
    bool LiesInAutomaticColumn(KOVTableCell place, const Cell& cell, int firstFixed, int lastFixed) const;
    /// Rows with a picture that would grow if they got these heights. Columns that get widths don't let it.
    KOVRawCollint FindGrowingRows(const KOVRawColldouble& heights, int firstFixed, int lastFixed) const;
    KOVRawCollint FindRowsToFit() const;
    void GrowForBlocks(KOVDrwTableIndex kind, int first, int last, const KOVListVal<KOVTableContentSize>& needed,
                       KOVRawColldouble& sizes) const;
    template <class Visit> void ForEachCell(Visit&& visit) const;

    const KOVIDrwTable_var table_;
    KOVDrwTableVisuData data_;          ///< without representations
    KOVRawColldouble heights_, widths_; ///< as drawn
    KOVListVal<Cell> cells_;
    float addedWidth_ = 0;
};
