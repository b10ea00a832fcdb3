// What is done with the selected cells of a table.
#include "KOVAnnImageStreamFactory.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVEDftTableEditor.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnImageStreamEditor.h"
#include "KOVIAnnTableAppExtension.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDibComponentActivation.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVMath2D.h"
#include "KOVNewFeature.h"
#include "KOVPathElement.h"
#include "KOVPixelImage.h"
#include "KOVRepPath.h"
#include "KOVShownTable.h"
#include "KOVSteps.h"
#include "KOVTableAttributes.h"
#include "KOVTableFit.h"
#include "KOVUpdateRun.h"
#include "KOVVectorImage.h"
#include <cstdint>

namespace {

/// False when it can't be read which application watches over the table.
bool ReadWatcher(const KOVIDrwTable_var& table, KOVIDftTableAppExtension_var& watcher)
{
    // Success with a null watcher means that no application watches over the table, so a caller
    // has to look at both the result and the handle.
    const KOVIDrwTableModel_var model = table;
    return KOVCheckHandle(model) && Succeeded(model->GetApplicativeExtension(watcher));
}

/// False also when that can't be read.
bool IsUnwatched(const KOVIDrwTable_var& table)
{
    // A table whose watcher can't be read counts as watched. Callers then take the careful way: no
    // announcement, and insertion line by line.
    KOVIDftTableAppExtension_var watcher;
    return ReadWatcher(table, watcher) && !watcher;
}

/// Before several steps, so that nobody who hears of the change comes between them. An application that watches over
/// the table may refuse each, of which nobody hears.
bool AnnounceUnlessWatched(const KOVIDrwTable_var& table)
{
    // True without any announcement for a watched table; false comes only from an announcement
    // that did not succeed.
    return !IsUnwatched(table) || KOVAnnounceTableChange(table);
}

// Both sides are checked before they are multiplied, and the arithmetic has 64 bits, so that an
// excessive count is refused instead of wrapping round to a small product.
bool HasRoomFor(const KOVIDrwTableModel_var& model, std::int64_t rows, std::int64_t columns)
{
    return rows <= KOVMaxTableLines && columns <= KOVMaxTableLines && rows * columns <= model->GetCellsMaxNumber();
}

// Lets the methods below handle rows and columns with the same code: for the cell in row 3 and
// column 5 it gives 3 or 5, depending on the kind.
int GetLine(KOVTableCell cell, KOVDrwTableIndex kind) { return kind == KOVIndexOfRow ? cell.row : cell.column; }

} // namespace

// Both ends belong to the selection, so rows 2 to 4 count as 3.
int KOVEDftTableEditor::Selection::GetCount(KOVDrwTableIndex kind) const
{
    return GetLine(last, kind) - GetLine(first, kind) + 1;
}

// The selection is kept apart from the table, which may have lost rows or columns since; whoever
// uses its numbers on the table has to ask first.
bool KOVEDftTableEditor::HasCells(const KOVIDrwTable_var& table) const
{
    return KOVCheckTrue(!selection_.IsEmpty() && selection_.LiesIn(table));
}

// Whole rows are recognised by asking about columns, and the other way round: in a table of 3
// columns, the cells from (2, 1) to (3, 3) span all columns, so rows 2 and 3 are selected as a
// whole.
bool KOVEDftTableEditor::SpansAll(const KOVIDrwTable_var& table, KOVDrwTableIndex kind) const
{
    return GetLine(selection_.first, kind) == 1 &&
           GetLine(selection_.last, kind) == GetLine(KOVTableRange::GetAll(table).last, kind);
}

// Frame for changes whose observers must hear of them. A failed change returns at once, and then
// neither the modification is dispatched nor the observers are notified; a change in several steps
// must therefore return success if a part of it was done.
template <class Change> HRESULT KOVEDftTableEditor::ChangeTable(Change&& change)
{
    {
        // The inner block ends the update run before the observers are notified.
        const KOVUpdateRun run;
        if (const HRESULT result = change(); Failed(result)) return result;
        KOVAnnModelToolbox::DispatchModify(this);
    }
    NotifyObservers();
    return S_OK;
}

// --- rows and columns

HRESULT KOVEDftTableEditor::CheckCellsNumber(int nbRows, int nbColumns)
{
    const KOVIDrwTable_var table(this);
    const KOVIDrwTableModel_var model(this);
    if (!KOVCheckHandle(table) || !KOVCheckHandle(model)) return E_UNEXPECTED;
    const KOVTableCell end = KOVTableRange::GetAll(table).last;
    // Zero stands for the present count: 0 rows and 5 columns on a table of 4 rows are checked as
    // 4 by 5.
    return HasRoomFor(model, nbRows ? nbRows : end.row, nbColumns ? nbColumns : end.column) ? S_OK : E_FAIL;
}

// A lack of room gives S_FALSE, which passes for success with Succeeded; compare with S_OK, as
// Insert does.
HRESULT KOVEDftTableEditor::CanInsert(KOVDrwTableIndex kind)
{
    const KOVIDrwTableModel_var model(this);
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    KOVIDftTableAppExtension_var watcher;
    if (Failed(model->GetApplicativeExtension(watcher))) return E_FAIL;
    // The question is put for columns alone. Rows pass here without it, as does a watcher that
    // lacks this interface.
    const KOVIAnnTableAppExtension_var columns = kind == KOVIndexOfColumn ? watcher : nullptr;
    if (columns && !columns->CanInsertColumn(0)) return E_FAIL;
    int count = 0, length = 0;
    if (!KOVCheckSuccess(model->GetTableSize(count, kind, false)) ||
        !KOVCheckSuccess(model->GetTableSize(length, KOVAcross(kind), false)))
        return E_UNEXPECTED;
    // As many lines are to be inserted as are selected: with 2 rows selected in a table of 10 by
    // 4, there must be room for 12 by 4. The sum is widened before adding, so it can't overflow.
    return HasRoomFor(model, std::int64_t(count) + selection_.GetCount(kind), length) ? S_OK : S_FALSE;
}

HRESULT KOVEDftTableEditor::Insert(KOVDrwTableIndex kind)
{
    if (CanInsert(kind) != S_OK) return E_FAIL;
    const KOVIDrwTable_var table(this);
    if (!KOVCheckHandle(table) || !KOVCheckTrue(selection_.LiesIn(table))) return E_UNEXPECTED;
    const bool isRow = kind == KOVIndexOfRow;
    const int count = selection_.GetCount(kind), position = GetLine(selection_.first, kind);
    // With 3 rows selected from row 2 on, a table without watcher gets one call for 3 rows at 2.
    // Otherwise three calls insert one row at 2, and the later ones push the earlier ones down.
    const int step = IsUnwatched(table) ? count : 1; // an application is asked about each line by itself
    return ChangeTable([&] {
        if (!AnnounceUnlessWatched(table)) return E_FAIL;
        // One successful call is enough for S_OK, since the table has then changed and ChangeTable
        // must tell of it, even if other lines were refused.
        HRESULT result = E_FAIL;
        KOVSteps steps;
        for (int i = 0; i < count; i += step)
            steps.Take([&] {
                if (KOVCheckSuccess(isRow ? table->InsertRows(position, step) : table->InsertColumns(position, step)))
                    result = S_OK;
            });
        steps.End();
        return result;
    });
}

// Without a watcher, a selection that doesn't cover the whole table will do, even a single cell,
// as Delete takes the whole lines it touches. With a watcher, whole rows or whole columns must be
// selected, and it is asked about each line until it refuses one.
bool KOVEDftTableEditor::CanDeleteSelection()
{
    const KOVIDrwTable_var table(this);
    if (!KOVCheckHandle(table) || !HasCells(table)) return false;
    const bool hasRows = SpansAll(table, KOVIndexOfColumn), hasColumns = SpansAll(table, KOVIndexOfRow);
    KOVIDftTableAppExtension_var watcher;
    // With both true the whole table is selected, and deleting that would leave no line.
    if ((hasRows && hasColumns) || !ReadWatcher(table, watcher)) return false;
    if (!watcher) return true;
    if (!hasRows && !hasColumns) return false;
    const KOVDrwTableIndex kind = hasRows ? KOVIndexOfRow : KOVIndexOfColumn;
    for (int line = GetLine(selection_.first, kind); line <= GetLine(selection_.last, kind); ++line)
        if (!(hasRows ? watcher->CanDeleteRow(line) : watcher->CanDeleteColumn(line))) return false;
    return true;
}

HRESULT KOVEDftTableEditor::Delete(KOVDrwTableIndex kind)
{
    const KOVIDrwTable_var table(this);
    // CanDeleteSelection goes first because it also checks the table handle that SpansAll uses.
    // Deleting rows is refused when the selection touches all of them. In a watched table this
    // also rules out deleting the kind about which the watcher was not asked.
    if (!CanDeleteSelection() || SpansAll(table, kind)) return E_FAIL;
    const bool isRow = kind == KOVIndexOfRow;
    const int count = selection_.GetCount(kind), first = GetLine(selection_.first, kind);
    const KOVUpdateRun run;
    if (!AnnounceUnlessWatched(table)) return E_FAIL;
    // Stays true after one success. The call stands to the left of the || so that it is made for
    // the remaining lines too.
    bool isDeleted = false;
    KOVSteps steps;
    // The lines behind move up, so the number stays the same: rows 3 to 5 are deleted by deleting
    // row 3 three times.
    for (int i = 0; i < count; ++i)
        steps.Take(
            [&] { isDeleted = Succeeded(isRow ? table->DeleteRow(first) : table->DeleteColumn(first)) || isDeleted; });
    steps.End();
    if (!isDeleted) return E_FAIL;
    // Selects the line that has moved into the gap, or the last one if there is none: after rows 4
    // and 5 of 5 are deleted, 3 are left and row 3 is selected. The old selection could reach
    // beyond the table.
    const int next = std::min(first, GetLine(KOVTableRange::GetAll(table).last, kind));
    const HRESULT result = isRow ? SelectRows(next, next) : SelectColumns(next, next);
    KOVAnnModelToolbox::DispatchModify(this);
    return result;
}

HRESULT KOVEDftTableEditor::MoveSelection(int targetRow, int targetColumn)
{
    const KOVIDrwTable_var table(this);
    const KOVIDrwTableModel_var model(this);
    if (!KOVCheckHandle(table) || !KOVCheckHandle(model) || !HasCells(table)) return E_UNEXPECTED;
    // Whole rows come first, so a selection of the entire table is treated as rows.
    const bool hasRows = SpansAll(table, KOVIndexOfColumn);
    if (!hasRows && !SpansAll(table, KOVIndexOfRow)) {
        KOVCheckMessage("Only moving rows or columns is supported");
        return E_INVALIDARG;
    }
    const KOVDrwTableIndex kind = hasRows ? KOVIndexOfRow : KOVIndexOfColumn;
    const int target = hasRows ? targetRow : targetColumn, across = hasRows ? targetColumn : targetRow,
              first = GetLine(selection_.first, kind), count = selection_.GetCount(kind);
    // A target inside the selection is refused: for rows 3 and 4 selected, 3 and 4 are invalid
    // while 5 is accepted. The coordinate across must be 1, because whole lines begin at their
    // first cell.
    if (!KOVCheckTrue(target < first || target >= first + count) || !KOVCheckTrue(across == 1)) return E_INVALIDARG;
    Selection moved = selection_; // the application may select others meanwhile
    return ChangeTable([&] {
        const HRESULT result = hasRows ? model->MoveRow(first, count, target) : model->MoveColumn(first, count, target);
        // The selection is replaced only after a successful move. It then follows the lines to
        // their new place: 2 rows moved to 5 are selected as rows 5 to 6, with the focus on the
        // first cell.
        if (Failed(result)) return result;
        (hasRows ? moved.first.row : moved.first.column) = target;
        (hasRows ? moved.last.row : moved.last.column) = target + count - 1;
        moved.focus = moved.first;
        Select(table, moved);
        return S_OK;
    });
}

// No selection is needed, as the table is inverted as a whole.
bool KOVEDftTableEditor::CanInvert()
{
    const KOVIDrwTable_var table(this);
    return KOVCheckHandle(table) && IsUnwatched(table);
}

HRESULT KOVEDftTableEditor::Invert(int mode)
{
    if (!CanInvert()) return E_FAIL;
    const KOVUpdateRun run;
    const HRESULT result = KOVIDrwTable_var(this)->Invert(mode);
    if (Failed(result)) return result;
    // The row and column numbers of the old selection may stand for other cells now.
    SelectAllCells();
    KOVAnnModelToolbox::DispatchModify(this);
    return result;
}

// --- sizes

HRESULT KOVEDftTableEditor::FitSizes(KOVDrwTableIndex kind)
{
    const KOVIDrwTable_var table(this);
    if (!KOVCheckHandle(table) || !HasCells(table)) return E_UNEXPECTED;
    const bool isRow = kind == KOVIndexOfRow;
    const int first = GetLine(selection_.first, kind), last = GetLine(selection_.last, kind);
    const KOVTableFit fit(this);
    if (!fit) return E_FAIL;
    const KOVRawColldouble sizes = fit.GetSizes(kind, first, last);
    // An application may keep one column as it is and leave the others free.
    const int most = isRow || IsUnwatched(table) ? last - first + 1 : 1;
    KOVRawColldouble heights, widths; // of what fits already nobody hears
    if (Failed(table->GetSizes(heights, widths))) return E_FAIL;
    // In the comparison below a column is at least as wide as both margins: with a margin of 2, a
    // fitted width of 3 is compared as 4. Both sides are compared as float, the precision in which
    // sizes are handed to the table; otherwise rounding alone could make them differ.
    const float least = isRow ? 0 : 2 * KOVReadWidthMargin(this);
    bool isSame = true;
    for (int line = first; line <= last; ++line)
        isSame = isSame && float((isRow ? heights : widths)[line]) == std::max(float(sizes[line]), least);
    const KOVUpdateRun run;
    if (!isSame && !AnnounceUnlessWatched(table)) return E_FAIL;
    // Must come before the first width is set, as it deals with the rows as they are now. Rows
    // being fitted themselves don't need it.
    if (!isRow) fit.KeepRowsOfPictures(first, last);
    bool isSet = false;
    KOVSteps steps;
    for (int line = first, next = first; line <= last; line = next) {
        while (next <= last && next < line + most && sizes[next] == sizes[line]) ++next;
        const float size = float(sizes[line]);
        steps.Take([&] {
            const HRESULT result =
                isRow ? table->SetRowHeight(size, line, next - line) : table->SetColumnWidth(size, line, next - line);
            isSet = KOVCheckSuccess(result) || isSet;
        });
    }
    steps.End();
    // One size that could be set makes the whole a success, since the table has changed.
    if (!isSet) return E_FAIL;
    KOVAnnModelToolbox::DispatchModify(this);
    return S_OK;
}

HRESULT KOVEDftTableEditor::SetRowsHeight(double height)
{
    const KOVIDrwTable_var table(this);
    if (!KOVCheckHandle(table)) return E_UNEXPECTED;
    return ChangeTable(
        [&] { return table->SetRowHeight(float(height), selection_.first.row, selection_.GetCount(KOVIndexOfRow)); });
}

HRESULT KOVEDftTableEditor::SetColumnsWidth(double width)
{
    const KOVIDrwTable_var table(this);
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(table) || !KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // The given width includes the added width, which the table doesn't store: with 4 added, 50
    // becomes 46 and 3 becomes 0. A negative width is passed on as it is.
    if (width >= 0) width = std::max(width - KOVReadAddedWidth(attributes), 0.0);
    return ChangeTable([&] {
        return table->SetColumnWidth(float(width), selection_.first.column, selection_.GetCount(KOVIndexOfColumn));
    });
}

// --- cells

bool KOVEDftTableEditor::CanClearSelection()
{
    const KOVIDrwTable_var table(this);
    KOVIDftTableAppExtension_var watcher;
    if (!KOVCheckHandle(table) || !KOVCheckTrue(selection_.LiesIn(table)) || !ReadWatcher(table, watcher)) return false;
    // The lambda returns the answer so that the visit ends at the first refusal; going on would
    // let a later cell overwrite it.
    bool isAllowed = true;
    if (watcher)
        selection_.Visit([&](KOVTableCell cell) { return isAllowed = watcher->CanClearCell(cell.row, cell.column); });
    return isAllowed;
}

HRESULT KOVEDftTableEditor::ClearSelection()
{
    if (!CanClearSelection()) return E_FAIL;
    return ChangeTable([&] {
        return KOVIDrwTable_var(this)->ClearCells(selection_.first.row, selection_.first.column,
                                                  selection_.GetCount(KOVIndexOfRow),
                                                  selection_.GetCount(KOVIndexOfColumn));
    });
}

bool KOVEDftTableEditor::HasMerge(const KOVIDrwTable_var& table) const
{
    // Declared outside the visit, because they carry the answer out of it: the visit ends at the
    // first merged cell, whose counts are then still here.
    int nbRows = 0, nbColumns = 0;
    selection_.Visit([&](KOVTableCell cell) {
        KOVTableCell first, master;
        table->GetMergeInfos(cell.row, cell.column, first.row, first.column, nbRows, nbColumns, master.row,
                             master.column);
        return nbRows <= 1 && nbColumns <= 1;
    });
    return nbRows > 1 || nbColumns > 1;
}

// Needs at least two cells, none of them merged yet, and a table that no application watches over.
bool KOVEDftTableEditor::CanMergeSelection()
{
    const KOVIDrwTable_var table(this);
    return KOVCheckHandle(table) && HasCells(table) && selection_.first != selection_.last && IsUnwatched(table) &&
           !HasMerge(table);
}

HRESULT KOVEDftTableEditor::MergeSelection()
{
    if (!CanMergeSelection()) return E_FAIL;
    return ChangeTable([&] {
        return KOVIDrwTable_var(this)->MergeCells(selection_.first.row, selection_.first.column,
                                                  selection_.GetCount(KOVIndexOfRow),
                                                  selection_.GetCount(KOVIndexOfColumn));
    });
}

// Unlike merging, this doesn't ask for a watcher. A single selected cell is not enough, even if it
// is merged.
bool KOVEDftTableEditor::CanUnmergeSelection()
{
    const KOVIDrwTable_var table(this);
    return KOVCheckHandle(table) && HasCells(table) && selection_.first != selection_.last && HasMerge(table);
}

HRESULT KOVEDftTableEditor::UnmergeSelection()
{
    if (!CanUnmergeSelection()) return E_FAIL;
    const KOVIDrwTable_var table(this);
    // Failures are kept here and not returned by the change, so that ChangeTable still tells of
    // the cells that were unmerged. One failure doesn't stop the other cells, and the caller gets
    // E_FAIL at the end.
    HRESULT result = S_OK;
    ChangeTable([&] {
        const Selection selected = selection_; // whoever hears of it may select others
        KOVSteps steps;
        selected.Visit([&](KOVTableCell cell) {
            steps.Take([&] {
                if (Failed(table->UnmergeCells(cell.row, cell.column))) result = E_FAIL;
            });
        });
        steps.End();
        return S_OK;
    });
    return result;
}

// --- the picture in the cell in focus

HRESULT KOVEDftTableEditor::SetPicture(KOVBaseUnknown* picture)
{
    const KOVIDrwTable_var table(this);
    if (!KOVCheckHandle(table)) return E_UNEXPECTED;
    const KOVIAnnFrameContentManager_var manager = KOVGetShownText(table, selection_.focus);
    const KOVIContainer_var container = KOVISpecObject_var(this)->GetFeatContainer();
    if (!KOVCheckHandle(manager) || !KOVCheckHandle(container)) return E_UNEXPECTED;
    KOVBaseUnknown_var made;
    HRESULT result = E_FAIL;
    if (KOVSysDynamicCast<KOVPixelImage>(picture)) {
        result = KOVAnnRasterImageStreamFactory(container).CreateRasterImage(picture, made);
    } else if (KOVSysDynamicCast<KOVVectorImage>(picture)) {
        result = KOVAnnVectorImageStreamFactory(container).CreateVectorImage(picture, made);
    } else {
        KOVCheckMessage("The given picture is neither a pixel image nor a vectore image!");
        return E_INVALIDARG;
    }
    if (!KOVCheckSuccess(result)) return E_UNEXPECTED;

    // Held as a new feature until Keep is called, which happens only after the cell has taken the
    // picture.
    KOVNewFeature stream(made);
    const KOVUpdateRun run;
    // What the cell showed would hide the picture.
    if (!KOVCheckHandle(KOVIAnnFrameContent_var(made)) ||
        !KOVCheckSuccess(manager->SetFrameContent(nullptr, KOVFrameContentPicture)) ||
        !KOVCheckSuccess(manager->SetFrameContent(made, KOVFrameContentLink)))
        return E_UNEXPECTED;
    stream.Keep();
    if (const KOVIDibComponentActivation_var activation = made) activation->Activate();
    KOVAnnModelToolbox::DispatchModify(this);
    return S_OK;
}

HRESULT KOVEDftTableEditor::GetPicture(KOVBaseUnknown_var& picture)
{
    // Cleared first, so that the caller finds null after each failure.
    picture = nullptr;
    const KOVIDrwTable_var table(this);
    if (!KOVCheckHandle(table)) return E_UNEXPECTED;
    const KOVIAnnFrameContentManager_var manager = KOVGetShownText(table, selection_.focus);
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
    KOVIAnnFrameContent_var content;
    // Content that is no picture, such as other linked content, gives E_FAIL.
    if (Failed(manager->GetFrameContent(content)) || !KOVIAnnImageStreamEditor_var(content)) return E_FAIL;
    picture = content;
    return S_OK;
}

namespace {

/// How the last representation of a path, a picture, lies in the table.
KOV3x3Matrix GetPlacement(const KOVRepPath& reps)
{
    KOV3x3Matrix placement;
    // Counts from 1 and stops before the last representation, which is the picture itself. Each
    // matrix is multiplied on from the right, so the innermost one acts first on a point of the
    // picture.
    for (int i = 1; i < reps.GetSize(); ++i) {
        const KOVRep_var rep = reps.GetRep(i);
        const auto* const bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
        if (bag) placement = placement * bag->GetMatrix();
        // The path leaves out the bag that scales the picture into its cell.
        const auto* const cellText = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject());
        const KOV2DRep_var scaled = cellText ? cellText->GetContentRep() : nullptr;
        if (const auto* const scaling = KOVSysDynamicCast<KOV2DBagRep>(scaled.GetObject()))
            placement = placement * scaling->GetMatrix();
    }
    return placement;
}

} // namespace

HRESULT KOVEDftTableEditor::GetPictureCorners(KOVMathPoint2D& corner1, KOVMathPoint2D& corner2, KOVMathPoint2D& corner3,
                                              KOVMathPoint2D& corner4)
{
    const KOVIDrwTable_var table(this);
    if (!KOVCheckHandle(table)) return E_UNEXPECTED;
    const KOVBaseUnknown_var text = KOVGetShownText(table, selection_.focus);
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    const KOVIAnnFrameContentManager_var manager = text;
    KOVIAnnFrameContent_var content;
    // A cell without content is an ordinary case here and is not reported by a check, unlike a
    // missing table or text.
    if (!manager || Failed(manager->GetFrameContent(content)) || !content) return E_FAIL;

    const KOVShownTable shownTable(this);
    // The corners are taken from what is displayed, so a table without representation has none to
    // give.
    if (!shownTable.GetRep()) return E_FAIL;
    KOVPathElement path(this);
    // The path must run from the table through the text to its content, because GetPlacement
    // gathers the matrices along it.
    path.AddChildElement(text);
    path.AddChildElement(content);
    KOVRepPath reps;
    KOVI2DGeoVisu_var(this)->BuildRepPath(path, reps);
    const KOVRep_var last = reps.GetRep(reps.GetSize());
    const auto* const shown = KOVSysDynamicCast<KOV2DRep>(last.GetObject());
    if (!KOVCheckPointer(shown)) return E_UNEXPECTED;

    const KOV3x3Matrix placement = GetPlacement(reps);
    // The box is in the picture's own coordinates; each corner has to go through the placement,
    // since the box of a turned picture is not parallel to the axes of the table.
    const KOV2DBoundingBox& box = shown->GetBoundingElement();
    auto place = [&](float x, float y) {
        const KOVMathPoint2Df point = placement * KOVMathPoint2Df{x, y};
        return KOVMathPoint2D(point.x, point.y);
    };
    // The corners come in pairs by y and not around the outline; to draw the outline, take them as
    // 1, 2, 4, 3.
    corner1 = place(box.xmin, box.ymin);
    corner2 = place(box.xmax, box.ymin);
    corner3 = place(box.xmin, box.ymax);
    corner4 = place(box.xmax, box.ymax);
    return S_OK;
}
