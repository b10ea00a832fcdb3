// Cells, rows and columns of a table.
#include "KOVEDrwTable.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStartup.h"
#include "KOVBinding.h"
#include "KOVCarriage.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDibTolerances.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwMigrAttributes.h"
#include "KOVIActivate.h"
#include "KOVIAlias.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnUpdateImpactable.h"
#include "KOVIDftElementWithStyle.h"
#include "KOVIDftStyle.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwText.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVKeysDrwTable.h"
#include "KOVLiesIn.h"
#include "KOVNewFeature.h"
#include "KOVOsmCloningService.h"
#include "KOVSteps.h"
#include "KOVTableAttributes.h"
#include "KOVTableBorders.h"
#include "KOVTableLeaders.h"
#include "KOVTableMembers.h"
#include "KOVTableWrapping.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVIDrwEltWithLeader.h"
#include "TIEKOVIDrwTable.h"
#include "TIEKOVIDrwTableModelEventsManager.h"
#include "TIEKOVISpecObject.h"
#include <deque>
#include <optional>

namespace Keys = KOVKeySetDraftCatalog;

// --- access

KOVEDrwTable::Access::Access(KOVBaseUnknown* table) : attributes(table), model(table)
{
    // The checks only report. Methods test the access itself before they use it.
    [[maybe_unused]] const bool isTable = KOVCheckHandle(attributes) && KOVCheckHandle(model);
}

// Read anew at each call. A grid kept in a variable shows the table as it was then, which the
// methods below use to compare or convert across a change.
KOVTableGrid KOVEDrwTable::Access::GetGrid() const { return KOVReadTableGrid(attributes); }

// The list holds the cells in stored order, which differs from the displayed one when the table is
// transposed or reversed. The position isn't checked here, so callers must make sure that the grid
// has it.
KOVISpecObject_var KOVEDrwTable::Access::GetCell(KOVTableCell displayed) const
{
    return attributes->GetSpecObject(Keys::DrwTableCellList, GetGrid().GetStoredIndex(displayed));
}

/// Fails also when somebody who heard of that deleted the table or changed its rows and columns.
HRESULT KOVEDrwTable::EnsureWrapping(const Access& access)
{
    // Texts that are wrapped already need nothing, and then nobody hears of anything.
    if (access.model->GetWrappingActivation() != 0) return S_OK;
    const KOVTableGrid grid = access.GetGrid();
    const bool isWrapped = Succeeded(KOVWrapTableTexts(access.model.GetObject()));
    // The handle is tested first, because the grid can be read only while the table exists.
    const bool isSame = !access.model.IsNull() && access.GetGrid() == grid;
    return isWrapped && KOVCheckTrue(isSame) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVEDrwTable::BeginChange(const Access& access)
{
    // The announcement comes before the wrapping, which already changes the texts. Callers must
    // have checked their arguments by now and read the grid again afterwards.
    return KOVAnnounceTableChange(access.attributes) ? EnsureWrapping(access) : E_UNEXPECTED;
}

HRESULT KOVEDrwTable::NormalizeSizes(const Access& access)
{
    const KOVISpecAttrAccess_var& attributes = access.attributes;
    // Has to run before the lists of sizes are checked below, since it is what fills them from the
    // older single list.
    KOVDrwMigrAttributes::MigrDouble(attributes, Keys::DrwTableSizeColRowList, Keys::DrwTableColSize,
                                     Keys::DrwTableRowSize);
    const int nbCells = access.GetGrid().GetNbCells();
    // A table of 4 by 3 must have 12 cells and 12 attribute words, and both lists of sizes must be
    // equally long. Index calculations elsewhere rely on this, so a table that breaks it is left
    // unchanged from here on.
    if (nbCells < 1 || attributes->GetListSize(Keys::DrwTableCellList) != nbCells ||
        attributes->GetListSize(Keys::DrwTableCellAttributeList) != nbCells ||
        attributes->GetListSize(Keys::DrwTableRowSize) != attributes->GetListSize(Keys::DrwTableColSize)) {
        KOVCheckMessage("Corrupted model");
        return E_FAIL;
    }
    FitSizes(access);
    return S_OK;
}

/// Has as many sizes in both lists as the longer side of the table. Those of no line are 0, or wait for the table to be
/// transposed again.
void KOVEDrwTable::FitSizes(const Access& access)
{
    const KOVTableGrid grid = access.GetGrid();
    // A table of 4 rows and 3 columns has 4 sizes in both lists, so that either list can serve for
    // rows or columns after transposing.
    const int nbSizes = std::max(grid.GetNbRows(), grid.GetNbColumns());
    for (const KOVDrwTableIndex kind : {KOVIndexOfRow, KOVIndexOfColumn}) {
        const KOVISpecAttrKey* key = KOVGetSizesKey(kind);
        // A list of the right length isn't written again, which spares the table a needless
        // change.
        if (access.attributes->GetListSize(key) == nbSizes) continue;
        KOVRawColldouble sizes = access.attributes->GetDoubleList(key);
        sizes.Resize(nbSizes);
        access.attributes->SetDoubleList(key, sizes);
    }
}

HRESULT KOVEDrwTable::GetWatcher(const Access& access, KOVIDftTableAppExtension_var& watcher)
{
    // Success may come with a null watcher, and the callers test for that before they ask it
    // anything.
    if (Failed(access.model->GetApplicativeExtension(watcher))) return E_FAIL;
    const KOVTableGrid grid = access.GetGrid();
    // A watched table that is transposed or has its columns reversed passes only if its rows are
    // reversed too. Without a watcher, the orientation doesn't matter.
    const bool isInverted = grid.IsTransposed() || grid.IsReversed(KOVIndexOfColumn);
    return !watcher || KOVCheckTrue(!isInverted || grid.IsReversed(KOVIndexOfRow)) ? S_OK : E_UNEXPECTED;
}

// --- counts

HRESULT KOVEDrwTable::SetNbRows(int count)
{
    // This concerns the count alone: InsertCells and TakeOutCells set it through the same
    // SetTableSize and move the cells, words and sizes themselves.
    const KOVIDrwTableModel_var model(this);
    return KOVCheckHandle(model) ? model->SetTableSize(count, KOVIndexOfRow) : E_UNEXPECTED;
}

HRESULT KOVEDrwTable::SetNbColumns(int count)
{
    const KOVIDrwTableModel_var model(this);
    return KOVCheckHandle(model) ? model->SetTableSize(count, KOVIndexOfColumn) : E_UNEXPECTED;
}

HRESULT KOVEDrwTable::GetNbRows(int& count)
{
    const KOVIDrwTableModel_var model(this);
    return KOVCheckHandle(model) ? model->GetTableSize(count, KOVIndexOfRow, false) : E_UNEXPECTED;
}

HRESULT KOVEDrwTable::GetNbColumns(int& count)
{
    const KOVIDrwTableModel_var model(this);
    return KOVCheckHandle(model) ? model->GetTableSize(count, KOVIndexOfColumn, false) : E_UNEXPECTED;
}

// --- cells

HRESULT KOVEDrwTable::GetCell(int row, int column, KOVBaseUnknown_var& cell)
{
    cell = nullptr;
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    if (!access.GetGrid().Has({row, column})) return E_INVALIDARG;
    // Gives the cell at exactly this place, even if it is merged and another one is shown there;
    // GetCellContent follows the merge instead.
    cell = access.GetCell({row, column});
    return KOVCheckHandle(cell) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVEDrwTable::GetCellContent(int row, int column, KOVBaseUnknown_var& content)
{
    content = nullptr;
    const Access access(this);
    if (!access || !access.GetGrid().Has({row, column})) return E_INVALIDARG;
    // Within merged cells, the content belongs to the cell that is shown for them, which may lie
    // at another position.
    const KOVISpecObject_var cell = access.GetCell(access.FindShown({row, column}));
    if (!KOVCheckHandle(cell)) return E_INVALIDARG;
    const KOVIAnnFrameContentManager_var manager = cell;
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
    const int state = manager->GetFrameContentState();
    // A cell without frame content is its own content: the caller gets the text itself. Stored
    // content is fetched from the manager, and other states are reported as errors.
    if (state == KOVFrameContentNone) return content = cell, S_OK;
    if (state != KOVFrameContentStored) {
        KOVCheckMessage("Unexpected frame content!");
        return E_UNEXPECTED;
    }
    KOVIAnnFrameContent_var shown;
    if (Failed(manager->GetFrameContent(shown)) || !KOVCheckHandle(shown)) return E_UNEXPECTED;
    content = shown;
    return S_OK;
}

HRESULT KOVEDrwTable::GetCells(KOVListValKOVBaseUnknown_var& cells)
{
    cells.RemoveAll();
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const KOVTableGrid grid = access.GetGrid();
    const KOVListValKOVISpecObject_var stored = access.attributes->GetSpecObjectList(Keys::DrwTableCellList);
    // Checked before the loop, which would otherwise read beyond a list that is too short.
    if (stored.Size() != grid.GetNbCells()) {
        KOVCheckMessage("Corrupted model");
        return E_FAIL;
    }
    cells.Reserve(stored.Size());
    // The result follows the displayed order row by row: for 2 by 3 cells, (2, 1) is the fourth,
    // wherever it is stored.
    for (int row = 1; row <= grid.GetNbRows(); ++row)
        for (int column = 1; column <= grid.GetNbColumns(); ++column)
            cells.Append(stored[grid.GetStoredIndex({row, column})]);
    return S_OK;
}

HRESULT KOVEDrwTable::ClearCells(int row, int column, int nbRows, int nbColumns)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    if (!access.GetGrid().HasBlock({{row, column}, nbRows, nbColumns})) return E_INVALIDARG;
    // Comes before the cells are collected, because others may hear of the wrapping and change the
    // table.
    if (Failed(EnsureWrapping(access))) return E_UNEXPECTED;
    KOVListValKOVISpecObject_var cells; // which tell others, who may change the table
    for (int r = row; r < row + nbRows; ++r)
        for (int c = column; c < column + nbColumns; ++c) cells.Append(access.GetCell(access.FindShown({r, c})));
    // A cell that can't be emptied doesn't keep the others from it; the failure is returned at the
    // end.
    HRESULT result = S_OK;
    KOVSteps steps;
    for (const KOVISpecObject_var& cell : cells)
        steps.Take([&] {
            // Emptying an earlier cell may have led somebody to delete this one, so it is tested
            // again here.
            if (KOVCheckHandle(cell) && !cell.IsNull() && Failed(KOVDftTextToolbox::PrepareTextForFrameContent(cell)))
                result = E_UNEXPECTED;
        });
    steps.End();
    return result;
}

HRESULT KOVEDrwTable::SetCellContent(int row, int column, KOVBaseUnknown* content)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    if (!content || content->IsNull() || !access.GetGrid().Has({row, column})) return E_INVALIDARG;
    const KOVIAnnFrameContentManager_var manager = access.GetCell(access.FindShown({row, column}));
    if (!manager) return E_FAIL;
    // Compares what the cell has stored with the given content itself, so an equal but different
    // feature counts as new.
    const auto isKept = [&] {
        KOVIAnnFrameContent_var shown;
        return manager->GetFrameContentState() == KOVFrameContentStored && Succeeded(manager->GetFrameContent(shown)) &&
               shown == content;
    };
    if (isKept()) return S_OK;
    // The cell is emptied only for what it takes and can show.
    const KOVISpecObject_var feature(content);
    // The trial comes last because it already touches the cell. It lends the content for a moment,
    // and a refusal returns while the stored content is still there.
    if (!feature || !KOVIAnnFrameContent_var(content) || !KOVLieInOneDocument(this, feature) ||
        Failed(manager->SetTransientFrameContent(content)))
        return E_INVALIDARG;
    // Takes back the trial and also whatever the cell was lent before. The second look below can
    // therefore find the content already stored, in which case nothing is cleared.
    manager->SetTransientFrameContent(nullptr);
    if (isKept()) return S_OK; // behind what the cell was lent
    const HRESULT result = ClearCells(row, column, 1, 1);
    // Linked only into a cell that was emptied; if clearing failed, its result is returned and the
    // content stays out.
    return Succeeded(result) ? manager->SetFrameContent(content, KOVFrameContentLinkInList) : result;
}

HRESULT KOVEDrwTable::SetCellAlias(int row, int column, const KOVUnicodeString& alias)
{
    KOVBaseUnknown_var cell;
    const HRESULT result = GetCell(row, column, cell);
    const KOVIAlias_var name = cell;
    // GetCell leaves the cell null when it fails, so testing the alias covers both cases. A
    // position outside the table is told apart by E_INVALIDARG, and anything else is E_FAIL.
    if (!name) return result == E_INVALIDARG ? E_INVALIDARG : E_FAIL;
    name->SetAlias(alias);
    return S_OK;
}

HRESULT KOVEDrwTable::GetCellAlias(int row, int column, KOVUnicodeString& alias)
{
    KOVBaseUnknown_var cell;
    const HRESULT result = GetCell(row, column, cell);
    const KOVIAlias_var name = cell;
    // On failure the caller's string is left as it was.
    if (!name) return result == E_INVALIDARG ? E_INVALIDARG : E_FAIL;
    alias = name->GetAlias();
    return S_OK;
}

// --- insertion

/// Puts the texts into the new row or column from its first cell on.
HRESULT KOVEDrwTable::AddLine(KOVDrwTableIndex kind, int position, const KOVListValKOVUnicodeString& texts)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    // Success of the insertion alone doesn't prove that the line is still there, as others hear of
    // it. The count must have grown before texts are written.
    const int before = access.GetGrid().GetCount(kind);
    HRESULT result = S_OK;
    KOVSteps steps;
    steps.Take([&] { result = InsertLines(kind, position, 1); });
    const KOVTableGrid grid = access.GetGrid();
    if (Failed(result) || grid.GetCount(kind) <= before) return steps.End(), result;
    // Position 0 appends: after a row is added to 4, the new one is row 5. A position of 3 makes
    // the new line the third.
    const int line = position ? position : grid.GetCount(kind);
    KOVListVal<KOVIDrwText_var> cells; // which tell others, who may change the table
    // Texts beyond the length of the line are left out, and with fewer texts the remaining cells
    // stay empty. The cells are collected before the first text is set.
    for (int i = 1; i <= std::min(texts.Size(), grid.GetCount(KOVAcross(kind))); ++i)
        cells.Append(access.GetCell(kind == KOVIndexOfRow ? KOVTableCell{line, i} : KOVTableCell{i, line}));
    for (int i = 1; i <= cells.Size(); ++i)
        steps.Take([&] {
            // A cell that vanished while an earlier one got its text is passed over.
            if (KOVCheckHandle(cells[i]) && !cells[i].IsNull()) cells[i]->SetStringAt(texts[i], 0, 0);
        });
    steps.End();
    return result;
}

/// A cell that looks as the standard of the table has new texts; null when it can't be made.
KOVISpecObject_var KOVEDrwTable::CreateCell()
{
    KOVIDrwStandard_var standard;
    GetStandard(standard);
    const KOVIDftStyleManager_var styles = standard;
    if (!KOVCheckHandle(styles)) return nullptr;
    KOVUnicodeString name;
    KOVIDftStyle_var style;
    // Having no name for the current style is accepted, and the cell then goes without one. A name
    // whose style can't be fetched makes the creation fail before there is a feature to get rid
    // of.
    if (Succeeded(styles->GetCurrentStyleName("Text", name)) && Failed(styles->GetStyle("Text", name, style)))
        return nullptr;

    const KOVISpecObject_var cell =
        KOVInstantiateStartup(KOVISpecObject_var(this)->GetFeatContainer(), "DrwText", "DraftCatalog.feat");
    if (!cell) return nullptr;
    int version = 0;
    KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version);
    // A new text states the current version itself, whereas a copied cell brings along that of its
    // model.
    KOVIDrwPrivateText_var(cell)->SetVersion(version);
    if (style) KOVIDftElementWithStyle_var(cell)->SetStyle(style, DftStyleKeepMissing, DftStyleOnCreation);
    return cell;
}

/// An empty cell that looks the same; null when there is nothing to copy.
KOVISpecObject_var KOVEDrwTable::CopyCell(const KOVISpecObject_var& cell)
{
    if (!cell) return nullptr;
    const KOVISpecObject_var copy = KOVOsmCloningService::SimpleClone(cell, cell->GetFeatContainer());
    if (!copy) return nullptr;
    // The alias names one particular cell, so the copy must not carry it on.
    KOVISpecAttrAccess_var(copy)->UnsetValue(Keys::DrwAnnotationDrwAliasName);
    // The links to parameters go first; the text is emptied only if that succeeded.
    const KOVIDrwParmLinksMediator_var links = copy;
    // A copy that can't be emptied is a cell nevertheless.
    if (KOVCheckTrue(links && Succeeded(links->RemoveAllLinks(0))))
        (void)KOVCheckSuccess(KOVDftTextToolbox::PrepareTextForFrameContent(copy));
    return copy;
}

HRESULT KOVEDrwTable::InsertLines(KOVDrwTableIndex kind, int position, int count)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    // Asked twice, as the application may change the table in between. In a table of 4 rows,
    // position 4 inserts before the last row and 0 behind it; 5 is refused. The count is widened
    // before adding, so that a huge one fails instead of overflowing.
    auto hasPlace = [&] {
        const KOVTableGrid grid = access.GetGrid();
        const int present = grid.GetCount(kind);
        return position >= 0 && position <= present && count >= 1 &&
               KOVIsTableSize(std::int64_t(present) + count, grid.GetCount(KOVAcross(kind)));
    };
    if (!hasPlace()) return E_INVALIDARG;
    if (Failed(NormalizeSizes(access))) return E_UNEXPECTED;

    KOVIDftTableAppExtension_var watcher;
    if (const HRESULT result = GetWatcher(access, watcher); Failed(result)) return result;
    const bool isRow = kind == KOVIndexOfRow;
    // A result other than zero is a refusal. Nothing has been inserted or announced by then.
    if (watcher && (isRow ? watcher->BeforeInsertRows(position, count) : watcher->BeforeInsertColumns(position, count)))
        return E_FAIL;
    // The application may have changed the table.
    if (Failed(NormalizeSizes(access)) || !hasPlace() || Failed(BeginChange(access))) return E_UNEXPECTED;
    // Taken after the last point at which others could change the table; the new numbers are
    // worked out from it.
    const KOVTableGrid before = access.GetGrid();
    // Needed for columns only, and taken before the new cells arrive, so that it knows which rows
    // were hidden.
    const std::optional<KOVHiddenRows> hidden = isRow ? std::nullopt : std::make_optional<KOVHiddenRows>(this);
    if (Failed(InsertCells(access, kind, position, count))) return E_UNEXPECTED;
    // The first new line as displayed: position 0 in a table of 4 rows gives 5.
    const int first = position ? position : before.GetCount(kind) + 1;
    // Stays a failure until the wrapping at the end assigns its own result.
    HRESULT result = E_UNEXPECTED;
    KOVSteps steps;
    if (hidden) steps.Take([&] { hidden->Restore(); });
    steps.Take([&] {
        // Lines before the insertion keep their number and the others move on: with 2 rows
        // inserted at 3, row 2 stays 2 and row 3 becomes 5.
        KOVRenumberTableLeaders(this, before, access.GetGrid(), [=](KOVDrwTableIndex changed, int line) {
            return changed != kind || line < first ? line : line + count;
        });
    });
    if (watcher)
        steps.Take(
            [&] { isRow ? watcher->AfterInsertRows(position, count) : watcher->AfterInsertColumns(position, count); });
    // Texts to come are wrapped to their columns. Merged cells are no wider for having more rows.
    steps.Take([&] { result = WrapLines(access, kind, first, first + count - 1, !isRow); });
    steps.End();
    return result;
}

namespace {

/// Rows at the end are only added to what is stored, however long the table is.
void InsertWords(const KOVISpecAttrAccess_var& table, const KOVTableGrid& grid, KOVDrwTableIndex storedKind,
                 int position, int count)
{
    const KOVISpecAttrKey* const key = Keys::DrwTableCellAttributeList;
    const KOVRawCollint& words = table->GetIntegerList(key);
    // Words are stored row by row, so a new column or a row in between shifts those behind it and
    // the list is rebuilt.
    if (storedKind == KOVIndexOfColumn || position <= grid.GetStoredCount(storedKind)) {
        table->SetIntegerList(key, KOVInsertLines(words, grid, storedKind, position, count));
        return;
    }
    // Made once from the old grid, before the first word is added, and then repeated: 2 rows at
    // the end of a table of 3 columns add 6 words.
    const KOVRawCollint line = KOVMakeLine(words, grid, storedKind, position);
    for (int i = 0; i < count; ++i)
        for (const int word : line) table->SetInteger(key, word);
}

/// Changes the sizes of rows or columns with `change(sizes, first)`, and those that they have as columns or rows when
/// the table is transposed: of these only the lines from `first` on have a place of their own, behind the others.
template <class Change>
void ChangeSizes(const KOVISpecAttrAccess_var& table, KOVDrwTableIndex kind, const KOVTableGrid& before,
                 Change&& change)
{
    const int nbLines = before.GetCount(kind), nbAcross = before.GetCount(KOVAcross(kind));
    const KOVRawColldouble present = table->GetDoubleList(KOVGetSizesKey(kind));
    KOVRawColldouble sizes = present;
    // Cut to the lines that exist, so that the change can't reach the sizes waiting behind them.
    // With 3 rows in a list of 5, deleting one leaves 2, which are filled up to 3 before the
    // fourth and fifth are put back in their places.
    sizes.Resize(nbLines);
    change(sizes, 1);
    if (sizes.Size() < nbLines) sizes.Resize(nbLines); // what follows waits for the table to be transposed
    for (int i = sizes.Size() + 1; i <= present.Size(); ++i) sizes.Append(present[i]);
    table->SetDoubleList(KOVGetSizesKey(kind), sizes);
    // Only the longer side has sizes waiting in the list of the other. With 5 rows and 3 columns,
    // entries 4 and 5 of the column list belong to rows 4 and 5, so the change is repeated there
    // from 4 on.
    if (nbLines <= nbAcross) return;
    sizes = table->GetDoubleList(KOVGetSizesKey(KOVAcross(kind)));
    change(sizes, nbAcross + 1);
    table->SetDoubleList(KOVGetSizesKey(KOVAcross(kind)), sizes);
}

} // namespace

/// Makes all new cells before the first of them enters the table.
HRESULT KOVEDrwTable::InsertCells(const Access& access, KOVDrwTableIndex kind, int position, int count)
{
    const KOVIAnnUpdateImpactable_var impactable(this);
    if (!KOVCheckHandle(impactable)) return E_UNEXPECTED;
    const KOVISpecAttrAccess_var& attributes = access.attributes;
    const KOVTableGrid grid = access.GetGrid();
    // In a transposed table a displayed row is stored as a column, so the kind and the position
    // are converted before the cell list is touched.
    const KOVDrwTableIndex storedKind = grid.GetStoredKind(kind);
    int storedPosition = grid.GetStoredPosition(kind, position);
    // Zero stands for the place behind the last stored line: with 4 stored lines it becomes 5.
    if (storedPosition == 0) storedPosition = grid.GetStoredCount(storedKind) + 1;
    const KOVStoredLines lines(grid, storedKind);

    // Made at most once, and only when a neighbour to copy is missing.
    std::optional<KOVNewFeature> standardCell;
    auto copyNeighbour = [&](int place) {
        // The model is the stored line before the new one, or the first line when inserting at the
        // front.
        const KOVISpecObject_var neighbour =
            attributes->GetSpecObject(Keys::DrwTableCellList, lines.GetIndex(std::max(storedPosition - 1, 1), place));
        if (!neighbour && !standardCell) standardCell.emplace(CreateCell());
        const KOVISpecObject_var copy = CopyCell(neighbour ? neighbour : standardCell->Get());
        if (!copy) return copy;
        KOVSettleInTable(this, copy);
        KOVIActivateInternal_var(copy)->Activate(); // the one that is copied may hide its row
        return copy;
    };
    std::deque<KOVNewFeature> made;
    const int lastPosition = storedPosition + count - 1;
    // Stops making cells after the first failure, so the last entry tells whether they all
    // succeeded. Until then the table itself is unchanged.
    lines.ForEachCell(storedPosition, lastPosition, [&](int, int place) {
        if (made.empty() || made.back()) made.emplace_back(copyNeighbour(place));
    });
    if (!made.back()) return E_UNEXPECTED;

    const int first = position ? position : grid.GetCount(kind) + 1;
    // Has to read the borders before the size changes, because they are drawn again on the
    // enlarged table.
    const KOVBordersOfNewLines borders(attributes, kind, first);
    // The size goes first, as the indices of the new cells are those of the enlarged grid.
    access.model->SetTableSize(lines.nbLines + count, storedKind);
    const KOVStoredLines newLines(access.GetGrid(), storedKind);
    KOVListValKOVBaseUnknown_var cells;
    // Visits the places in the order in which the cells were made, so the front one fits.
    // Ascending indices are final: a new column 2 in 2 by 3 cells goes in at 2, then at 6 of the
    // widened list.
    newLines.ForEachCell(storedPosition, lastPosition, [&](int line, int place) {
        const KOVISpecObject_var cell = made.front().Keep();
        made.pop_front();
        const KOVCarriage carriage(cell);
        attributes->InsertSpecObject(Keys::DrwTableCellList, cell, newLines.GetIndex(line, place));
        cells.Append(cell);
    });
    // Works on the words of the old table and therefore needs the old grid, though the size has
    // been changed already.
    InsertWords(attributes, grid, storedKind, storedPosition, count);
    borders.Draw(count);

    ChangeSizes(attributes, kind, grid, [&](KOVRawColldouble& sizes, int least) {
        // New lines take the size of the line before: inserting 2 at position 3 into 5, 7, 9 gives
        // 5, 7, 7, 7, 9. In the part that waits for transposing, a neighbour before its start
        // belongs to another kind of line, so 0 is used.
        const int at = std::max(storedPosition, least), neighbour = std::max(at - 1, 1);
        const double size = neighbour < least ? 0 : sizes[neighbour];
        for (int i = 0; i < count; ++i) sizes.InsertAt(at, size);
    });
    // The longer side may have grown, and then both lists need more entries.
    FitSizes(access);
    return Succeeded(impactable->AddUpdateDependencies(cells)) ? S_OK : E_UNEXPECTED;
}

// --- deletion

HRESULT KOVEDrwTable::DeleteLine(KOVDrwTableIndex kind, int line)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const int nbLines = access.GetGrid().GetCount(kind);
    // Zero means the last line. It is resolved before the watcher is asked, so the application
    // hears the real number.
    if (line == 0) line = nbLines;
    if (line < 1 || line > nbLines) return E_INVALIDARG;
    // A table keeps at least one row and one column.
    if (nbLines == 1) {
        KOVCheckMessage("Invalid args");
        return E_INVALIDARG;
    }
    if (Failed(NormalizeSizes(access))) return E_UNEXPECTED;

    KOVIDftTableAppExtension_var watcher;
    if (const HRESULT result = GetWatcher(access, watcher); Failed(result)) return result;
    const bool isRow = kind == KOVIndexOfRow;
    // A result other than zero is a refusal. If it agrees but changes the number of lines
    // meanwhile, the deletion is given up, because the number might now stand for another line.
    if (watcher && (isRow ? watcher->BeforeDeleteRow(line) : watcher->BeforeDeleteColumn(line))) return E_FAIL;
    // The application may have changed the table.
    if (Failed(NormalizeSizes(access)) || access.GetGrid().GetCount(kind) != nbLines || Failed(BeginChange(access)))
        return E_UNEXPECTED;
    const KOVTableGrid before = access.GetGrid();
    const bool isMerged = HasMergeAcross(access, kind, line);
    const std::optional<KOVHiddenRows> hidden = isRow ? std::nullopt : std::make_optional<KOVHiddenRows>(this);
    // The cells leave the table here but are deleted further down, once counts, words and sizes
    // agree again.
    const KOVListValKOVISpecObject_var cells = TakeOutCells(access, kind, line);
    // The table is whole again when others hear of it.
    HRESULT result = S_OK;
    KOVSteps steps;
    if (hidden) steps.Take([&] { hidden->Restore(); });
    steps.Take([&] {
        // For row 3 deleted, row 2 stays 2 and row 4 becomes 3; the deleted row itself gives 0,
        // which stands for no line.
        KOVRenumberTableLeaders(this, before, access.GetGrid(), [=](KOVDrwTableIndex changed, int each) {
            if (changed != kind || each < line) return each;
            return each == line ? 0 : each - 1;
        });
    });
    // Merged cells have less room now, or show another text.
    if (isMerged)
        steps.Take([&] { result = WrapLines(access, kind, std::max(line - 1, 1), std::min(line, nbLines - 1)); });
    // Deleting one cell may make somebody delete another, so each is tested just before.
    for (const KOVISpecObject_var& cell : cells)
        if (!cell.IsNull()) steps.Take([&] { KOVAnnModelToolbox::DeleteSpec(cell.GetObject()); });
    if (watcher) steps.Take([&] { isRow ? watcher->AfterDeleteRow(line) : watcher->AfterDeleteColumn(line); });
    steps.End();
    return result;
}

/// Whether a cell of a row or column is merged with one of the next or the last one.
bool KOVEDrwTable::HasMergeAcross(const Access& access, KOVDrwTableIndex kind, int line)
{
    const KOVTableGrid grid = access.GetGrid();
    const KOVStoredLines lines(grid, grid.GetStoredKind(kind));
    const KOVRawCollint& words = access.attributes->GetIntegerList(Keys::DrwTableCellAttributeList);
    bool isMerged = false;
    for (int place = 1; place <= lines.length && !isMerged; ++place) {
        // The displayed line is converted because the words lie in stored order. The links to the
        // stored line before and to the one after both count, and one such cell decides the
        // answer.
        const KOVTableCellWord word = words[lines.GetIndex(grid.Convert(kind, line), place)];
        isMerged = word.GetLinks() & (lines.before | lines.after);
    }
    return isMerged;
}

KOVListValKOVISpecObject_var KOVEDrwTable::TakeOutCells(const Access& access, KOVDrwTableIndex kind, int line)
{
    const KOVISpecAttrAccess_var& attributes = access.attributes;
    const KOVTableGrid grid = access.GetGrid();
    const KOVDrwTableIndex storedKind = grid.GetStoredKind(kind);
    const KOVStoredLines lines(grid, storedKind);
    const int storedLine = grid.Convert(kind, line);
    // Remembers at which places the line had a border around it, as the words that hold this are
    // about to go.
    std::vector<bool> seam;
    {
        const KOVTableBorders borders(KOVStoredBorders(attributes), kind);
        for (int place = 1; place <= borders.length; ++place) seam.push_back(borders.HasAround(line, place));
    }

    KOVListValKOVISpecObject_var cells;
    lines.ForEachCell(storedLine, storedLine, [&](int at, int place) {
        // Relies on ascending places: column 2 of 2 by 3 cells has the indices 2 and 5, and after
        // the first removal the second cell is at 4.
        const int position = lines.GetIndex(at, place) - cells.Size(); // those before it are gone
        cells.Append(attributes->GetSpecObject(Keys::DrwTableCellList, position));
        attributes->RemovePosition(Keys::DrwTableCellList, position);
    });
    const KOVRawCollint& words = attributes->GetIntegerList(Keys::DrwTableCellAttributeList);
    // Needs the old grid and so uses the one read at the start; the size is set afterwards.
    attributes->SetIntegerList(Keys::DrwTableCellAttributeList, KOVRemoveLine(words, grid, storedKind, storedLine));
    access.model->SetTableSize(lines.nbLines - 1, storedKind);
    ChangeSizes(attributes, kind, grid, [&](KOVRawColldouble& sizes, int least) {
        if (const int at = std::max(storedLine, least); at <= sizes.Size()) sizes.RemovePosition(at);
    });
    FitSizes(access);
    // Created anew, because it has to work on the table without the line.
    KOVTableBorders borders(KOVStoredBorders(attributes), kind);
    // What was around the deleted line now lies between its neighbours: after deleting row 3, the
    // border is set behind row 2. Places count from 1, the vector from 0.
    for (int place = 1; place <= borders.length; ++place) borders.Set(line - 1, place, seam[std::size_t(place - 1)]);
    return cells;
}

// These ties let an object of type DrwTable answer to the five interfaces through KOVEDrwTable,
// which handles made from the table depend on.
KOV_TIE(KOVIDrwTable, KOVEDrwTable, "DrwTable")
KOV_TIE(KOVIBuild, KOVEDrwTable, "DrwTable")
KOV_TIE(KOVISpecObject, KOVEDrwTable, "DrwTable")
KOV_TIE(KOVIDrwEltWithLeader, KOVEDrwTable, "DrwTable")
KOV_TIE(KOVIDrwTableModelEventsManager, KOVEDrwTable, "DrwTable")
