#pragma once
#include "KOV2DGeometry.h"
#include "KOVTableGrid.h"

struct KOVDrwTableVisuData;

// How large the rows and columns of a table are drawn, where the contents of its cells go, and its lines. Lengths are
// those of the table's own frame, which has its origin at the upper left corner and the rows below it.

/// What a cell needs. A content that can't be measured needs nothing, not even the margins.
struct KOVTableContentSize {
    bool isShown = false; ///< false for a cell that a merge covers, or in a hidden row
    float width = 0, height = 0;
    bool isPicture = false; ///< what it lacks in a merged block is left to automatic lines
};

/// The sizes that rows or columns need for their contents, but at least those that they were given.
KOVRawColldouble KOVFitTableLines(const KOVDrwTableVisuData& data, const KOVListVal<KOVTableContentSize>& contents,
                                  KOVDrwTableIndex kind);

/// Where the rows and columns of a table lie, and what its cells are to each other.
class KOVTableLayout {
public:
    KOVTableLayout(const KOVDrwTableVisuData& data, const KOVListVal<KOVTableContentSize>& contents);

    const KOVRawColldouble& GetSizes(KOVDrwTableIndex kind) const
    {
        return kind == KOVIndexOfRow ? rowHeights_ : columnWidths_;
    }
    /// The area of a cell without what is merged with it, or of the whole block whose first cell it is.
    KOV2DBoundingBox GetCellBox(KOVTableCell cell, bool withBlock) const;
    /// How far a content moves to lie at its anchor in an area.
    KOVMathPoint2Df Place(const KOV2DBoundingBox& content, int anchor, const KOV2DBoundingBox& area) const;

    /// The lines along rows from the top to the bottom, then those along columns from the left to the right; each runs
    /// as far as it is not interrupted. From start to end in pairs.
    KOVListVal<KOVMathPoint2Df> GetGridLines() const;
    /// One for a whole block. In pairs.
    KOVListVal<KOVMathPoint2Df> GetDiagonals() const;

private:
    void AddGridLines(KOVDrwTableIndex kind, KOVListVal<KOVMathPoint2Df>& lines) const;
    bool HasLine(KOVTableCell cell, KOVDrwCellBorder side) const;

    const KOVDrwTableVisuData& data_;
    const KOVTableGrid grid_;
    KOVRawColldouble rowHeights_, columnWidths_;
    KOVRawColldouble rowBounds_, columnBounds_; ///< where each begins, and the last one ends
};
