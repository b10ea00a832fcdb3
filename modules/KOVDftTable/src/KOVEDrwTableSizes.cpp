// Sizes and margins of a table, its anchor point and its inversion.
#include "KOVAnnAttributes.h"
#include "KOVDibTolerances.h"
#include "KOVDrwMigrAttributes.h"
#include "KOVEDrwTable.h"
#include "KOVKeysDrwTable.h"
#include "KOVSteps.h"
#include "KOVTableAttributes.h"
#include "KOVTableLeaders.h"
#include "KOVTableMembers.h"
#include "KOVTableWrapping.h"
#include <cmath>

namespace Keys = KOVKeySetDraftCatalog;

// --- the table as a whole

HRESULT KOVEDrwTable::SetAnchorPoint(int anchor)
{
    const KOVISpecAttrAccess_var attributes(this);
    return attributes && KOVIsAnchor(anchor) ? attributes->SetInteger(Keys::DrwTableAnchorPoint, anchor) : E_FAIL;
}

HRESULT KOVEDrwTable::GetAnchorPoint(int& anchor)
{
    const int stored = KOVGetAttribute<int>(this, Keys::DrwTableAnchorPoint);
    // A value that is no anchor reads as 1, so callers always get a usable one.
    anchor = KOVIsAnchor(stored) ? stored : 1;
    return S_OK;
}

// Changes only the flags that say how the stored cells are displayed, then adapts what depends on
// displayed positions. After transposing, the texts are wrapped again only if wrapping was active,
// because KOVWrapTableTexts would otherwise switch it on.
HRESULT KOVEDrwTable::Invert(int mode)
{
    if (mode != KOVReverseColumns && mode != KOVReverseRows && mode != KOVTransposeTable) return E_INVALIDARG;
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    KOVIDftTableAppExtension_var watcher;
    if (Failed(access.model->GetApplicativeExtension(watcher))) return E_FAIL;
    // With an application extension present, reversing the rows is the one mode allowed.
    if (watcher && mode != KOVReverseRows) return E_INVALIDARG;

    // Kept from before the change, as the leaders are renumbered from the old grid to the new one.
    const KOVTableGrid before = access.GetGrid();
    const bool isTransposed = before.IsTransposed(), hasRows = before.IsReversed(KOVIndexOfRow),
               hasColumns = before.IsReversed(KOVIndexOfColumn);
    int flags = (isTransposed ? KOVTableTransposed : 0) | (hasRows ? KOVTableRowsReversed : 0) |
                (hasColumns ? KOVTableColumnsReversed : 0);
    // Rows become columns, so the two reversals trade places: a table with only its rows reversed
    // ends up transposed with its columns reversed. Transposing again restores the first state.
    // The other modes just toggle their own flag.
    if (mode == KOVTransposeTable)
        flags = (isTransposed ? 0 : KOVTableTransposed) | (hasColumns ? KOVTableRowsReversed : 0) |
                (hasRows ? KOVTableColumnsReversed : 0);
    else
        flags ^= mode == KOVReverseRows ? KOVTableRowsReversed : KOVTableColumnsReversed;
    // Must be built before the flags change, while the row numbers still have their old meaning;
    // Restore runs after it.
    const std::optional<KOVHiddenRows> hidden =
        mode == KOVReverseColumns ? std::make_optional<KOVHiddenRows>(this) : std::nullopt;
    // Comes before the first write, so a refusal leaves the table unchanged.
    if (!KOVAnnounceTableChange(access.attributes)) return E_UNEXPECTED;
    access.attributes->SetInteger(Keys::DrwTableInvertAtt, flags);

    const KOVDrwTableIndex reversed = mode == KOVReverseRows ? KOVIndexOfRow : KOVIndexOfColumn;
    KOVSteps steps;
    if (hidden) steps.Take([&] { hidden->Restore(); });
    steps.Take([&] {
        // Reversing mirrors the line numbers of the kind concerned: with 5 rows, a leader at row 2
        // moves to 5 - 2 + 1 = 4. Transposing passes the numbers on unchanged.
        KOVRenumberTableLeaders(this, before, access.GetGrid(), [&](KOVDrwTableIndex kind, int line) {
            return mode != KOVTransposeTable && kind == reversed ? before.GetCount(kind) - line + 1 : line;
        });
    });
    // The texts stand in other columns now.
    if (mode == KOVTransposeTable && access.model->GetWrappingActivation() != 0)
        steps.Take([&] { KOVWrapTableTexts(this); });
    steps.End();
    return S_OK;
}

// --- sizes

HRESULT KOVEDrwTable::GetSize(KOVDrwTableIndex kind, int line, float& size)
{
    // Set first, so that the caller reads 0 on every failure.
    size = 0;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVTableGrid grid = KOVReadTableGrid(attributes);
    if (!grid.Has(kind, line)) return E_INVALIDARG;
    const std::optional<double> stored = KOVReadStoredSize(attributes, kind, grid.Convert(kind, line));
    // A line within the grid but without a stored size is an error here, not a width of 0.
    if (!KOVCheckTrue(stored.has_value())) return E_UNEXPECTED;
    size = float(*stored);
    return S_OK;
}

HRESULT KOVEDrwTable::GetSizes(KOVRawColldouble& rowHeights, KOVRawColldouble& columnWidths)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVTableGrid grid = KOVReadTableGrid(attributes);
    if (grid.GetNbCells() <= 0) {
        KOVCheckMessage("Corrupted model");
        return E_FAIL;
    }
    // Neither list is present, so the sizes come from whatever KOVReadStoredSizes finds instead,
    // and their number has to be checked before use.
    const bool isOld = !attributes->HasValue(Keys::DrwTableRowSize) && !attributes->HasValue(Keys::DrwTableColSize);
    auto read = [&](KOVDrwTableIndex kind, KOVRawColldouble& sizes) {
        sizes = KOVRawColldouble(grid.GetCount(kind));
        const KOVRawColldouble stored = KOVReadStoredSizes(attributes, kind);
        // Such a table must have as many entries as its longer side: 3 rows and 5 columns need 5.
        // With another number the output keeps its length but gets no stored values, and the call
        // still succeeds.
        if (isOld && stored.Size() != std::max(grid.GetNbRows(), grid.GetNbColumns())) return;
        // The output follows the displayed order, the stored list its own, so inverted tables need
        // the conversion.
        for (int line = 1; line <= sizes.Size(); ++line) sizes[line] = stored.GetAt(grid.Convert(kind, line));
    };
    read(KOVIndexOfRow, rowHeights);
    read(KOVIndexOfColumn, columnWidths);
    return S_OK;
}

// Sets the height of `nbRows` rows from `row` on; 0 counts as one row, and rows beyond the end are
// ignored.
HRESULT KOVEDrwTable::SetRowHeight(float height, int row, int nbRows)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const KOVTableGrid grid = access.GetGrid();
    if (!std::isfinite(height) || !grid.Has(KOVIndexOfRow, row) || nbRows < 0) return E_INVALIDARG;
    // Has to precede reading the list, which is then indexed by stored row without a check of its
    // length.
    if (Failed(NormalizeSizes(access))) return E_FAIL;
    if (Failed(EnsureWrapping(access))) return E_UNEXPECTED;
    // Working with the rows left instead of adding `nbRows` avoids an overflow for huge counts:
    // row 3 with a count of 10 in a table of 5 gives min(9, 2), so the last row is 5.
    const int last = row + std::min(std::max(nbRows, 1) - 1, grid.GetNbRows() - row);
    KOVRawColldouble heights = access.attributes->GetDoubleList(Keys::DrwTableRowSize);
    for (int each = row; each <= last; ++each) heights[grid.Convert(KOVIndexOfRow, each)] = height;
    return access.attributes->SetDoubleList(Keys::DrwTableRowSize, heights);
}

// A width below the length tolerance asks for columns that fit their content; any other is raised
// to at least both margins. The new widths are stored first and the texts wrapped to them
// afterwards.
HRESULT KOVEDrwTable::SetColumnWidth(float width, int column, int nbColumns)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    if (!std::isfinite(width) || width < 0 || !access.GetGrid().Has(KOVIndexOfColumn, column) || nbColumns < 1)
        return E_INVALIDARG;
    if (Failed(NormalizeSizes(access))) return E_FAIL;
    KOVIDftTableAppExtension_var watcher;
    if (Failed(access.model->GetApplicativeExtension(watcher))) return E_FAIL;
    // The application can refuse by returning a value other than 0, before any width is written.
    if (watcher && watcher->BeforeSetColumnWidth(width, column, nbColumns)) return E_FAIL;
    // The application may have changed the table.
    const KOVTableGrid grid = access.GetGrid();
    // Sizes and column are checked a second time, against the grid read after the application was
    // called.
    if (Failed(NormalizeSizes(access)) || !grid.Has(KOVIndexOfColumn, column) || Failed(EnsureWrapping(access)))
        return E_UNEXPECTED;

    const int last = column + std::min(nbColumns - 1, grid.GetNbColumns() - column);
    const float least = 2 * KOVReadWidthMargin(access.attributes);
    const bool fitsContent = width < GetDibTolerance(DibLength);
    KOVRawColldouble widths = access.attributes->GetDoubleList(Keys::DrwTableColSize);
    for (int each = column; each <= last; ++each) {
        float content = 0;
        if (fitsContent &&
            Failed(access.model->ComputeContentWidth(grid.GetNbRows(), grid.GetNbColumns(), each, content, true)))
            return E_UNEXPECTED;
        // ComputeContentWidth returns no margins, so they are added here. With a margin of 2,
        // content of 30 gives 34, and a requested width of 3 becomes 4.
        widths[grid.Convert(KOVIndexOfColumn, each)] = fitsContent ? least + content : std::max(width, least);
    }
    // Needs the old widths still in the table for comparison, hence before SetDoubleList.
    if (fitsContent) KOVWidenForPictures(this, column, last, widths);
    access.attributes->SetDoubleList(Keys::DrwTableColSize, widths);
    HRESULT result = S_OK;
    KOVSteps steps;
    // WrapLines reads the stored widths. Its failure is kept for the return value, and the
    // application is still told afterwards, with the width it was asked about and not the adjusted
    // one.
    steps.Take([&] { result = WrapLines(access, KOVIndexOfColumn, column, last); });
    if (watcher) steps.Take([&] { watcher->AfterSetColumnWidth(width, column, nbColumns); });
    steps.End();
    return result;
}

/// Wraps the texts of rows or columns to the widths that these have now; with `mergeAware` merged ones to their blocks.
HRESULT KOVEDrwTable::WrapLines(const Access& access, KOVDrwTableIndex kind, int first, int last, bool mergeAware)
{
    const KOVTableGrid grid = access.GetGrid();
    // Both ends are included: rows 2 to 4 give a block of 3 rows that starts in column 1 and spans
    // every column.
    const int count = last - first + 1;
    return KOVWrapTableTexts(this,
                             kind == KOVIndexOfRow ? KOVTableBlock{{first, 1}, count, grid.GetNbColumns()}
                                                   : KOVTableBlock{{1, first}, grid.GetNbRows(), count},
                             mergeAware);
}

// --- margins

HRESULT KOVEDrwTable::GetMargins(float& leftRight, float& topBottom)
{
    leftRight = topBottom = 0;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVTableMargins margins = KOVReadTableMargins(attributes);
    leftRight = margins.leftRight;
    topBottom = margins.topBottom;
    return S_OK;
}

// Stores new margins, adjusts the automatic columns to them and wraps the texts again. Equal
// margins skip only the announcement, not the rest.
HRESULT KOVEDrwTable::SetMargins(float leftRight, float topBottom)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const KOVISpecAttrAccess_var& attributes = access.attributes;
    if (!std::isfinite(leftRight) || !std::isfinite(topBottom)) return E_INVALIDARG;
    if (leftRight < 0 || topBottom < 0 || Failed(NormalizeSizes(access))) return E_FAIL;
    if (Failed(EnsureWrapping(access))) return E_UNEXPECTED;
    const KOVTableMargins present = KOVReadTableMargins(attributes);
    const bool isSame = present.leftRight == leftRight && present.topBottom == topBottom;
    if (!isSame && !KOVAnnounceTableChange(attributes)) return E_UNEXPECTED;
    KOVDrwMigrAttributes::MigrDouble(attributes, Keys::DrwTableCellMargin, Keys::DrwTableRowMargin,
                                     Keys::DrwTableColMargin);
    // Must be read before the loop overwrites the margins, as the old value is needed to recognise
    // columns that were automatic until now.
    const float before = KOVReadWidthMargin(attributes);
    // The keys go crosswise: the column margin holds the one above and below, the row margin the
    // one at the sides.
    for (const auto& [key, margin] :
         {std::pair(Keys::DrwTableColMargin, topBottom), std::pair(Keys::DrwTableRowMargin, leftRight)}) {
        KOVRawColldouble margins = attributes->GetDoubleList(key);
        // Lists count from 1, and only the first entry is replaced; an empty list needs room for
        // it first.
        if (margins.IsEmpty()) margins.Resize(1);
        margins[1] = margin;
        attributes->SetDoubleList(key, margins);
    }

    // Automatic columns stay so, also those that the table has when it is transposed.
    const int nbColumns = access.GetGrid().GetNbColumns();
    const float now = KOVReadWidthMargin(attributes);
    KOVRawColldouble widths = attributes->GetDoubleList(Keys::DrwTableColSize);
    // Goes over the stored list, which may be longer than the number of columns. With the side
    // margin going from 2 to 3, an automatic column of 4 becomes 6, while an automatic entry past
    // the last column becomes 0.
    for (int line = 1; line <= widths.Size(); ++line)
        if (KOVIsAutomaticColumn(widths[line], before) || KOVIsAutomaticColumn(widths[line], now))
            widths[line] = line <= nbColumns ? 2 * now : 0;
    attributes->SetDoubleList(Keys::DrwTableColSize, widths);
    // Comes last, as the room for a text depends on both the margins and the widths stored above.
    return WrapLines(access, KOVIndexOfColumn, 1, nbColumns);
}
