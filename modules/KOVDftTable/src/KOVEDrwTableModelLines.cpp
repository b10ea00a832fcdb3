// Rows and columns that are moved, copied, imported and split off. Each change is made on the tables in memory, which
// are then written back.
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotWithLeadVisuExt.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVEDrwTableModel.h"
#include "KOVIActivate.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwTable.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwTable.h"
#include "KOVMath2D.h"
#include "KOVNewFeature.h"
#include "KOVSteps.h"
#include "KOVTableAttributes.h"
#include "KOVTableCells.h"
#include "KOVTableLeaders.h"
#include "KOVTableMembers.h"
#include "KOVTableSnapshot.h"
#include "KOVTableWrapping.h"
#include "KOVTracedObject.h"
#include "KOVUpdateRun.h"
#include "KOVVisManager.h"
#include <algorithm>
#include <optional>
#include <unordered_set>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

const KOVTrace Trace("AnnTable", "");

/// Marks a moment before or after tables change.
void TraceMoment(const char* moment) { Trace.Print("%sDumping %s\n", KOVDibIndentation(), moment); }

// --- what the operations share

/// What the answer of an application means for a change that it was asked about.
HRESULT ToResult(HRESULT answer)
{
    // Only S_OK permits the change. Another success code, such as S_FALSE, is a refusal and
    // becomes E_FAIL, while a failed answer becomes E_UNEXPECTED.
    if (answer == S_OK) return S_OK;
    return KOVCheckSuccess(answer) ? E_FAIL : E_UNEXPECTED;
}

/// The application that watches over the table; null when none does.
HRESULT GetWatcher(KOVIDrwTableModel* model, KOVIDftTableAppExtension_var& watcher)
{
    // Success with a null watcher means that nobody has to be asked, so callers test the result
    // and the pointer separately.
    return KOVCheckSuccess(model->GetApplicativeExtension(watcher)) ? S_OK : E_UNEXPECTED;
}

/// As displayed: a table that is written back is not inverted any more, and its rows are rows as before.
KOVTableGrid GetGrid(KOVBaseUnknown* table) { return KOVReadTableGrid(KOVISpecAttrAccess_var(table)).AsDisplayed(); }

/// `KOVAnnounceTableChange`
bool Announce(KOVBaseUnknown* table) { return KOVAnnounceTableChange(KOVISpecAttrAccess_var(table)); }

/// What a table has while others are told of a change, and may make changes of their own.
class KnownTable {
public:
    explicit KnownTable(KOVBaseUnknown* table) : table_(table), grid_(Read(cells_)) {}
    KnownTable(const KnownTable&) = delete;
    ~KnownTable()
    {
        // A listener may have deleted the table meanwhile, and then there is nothing left to mark.
        if (table_.IsNull()) return;
        // An error that left a destructor would end the program, so it is stopped here.
        KOVStopErrors([this] { KOVVisManager::MarkOutdated(table_); }); // also where the texts stayed
    }
    /// Tells that the texts of rows go. From then on nobody needs to be told, so that nobody can come between.
    void AnnounceEnd(int firstRow, int count) const
    {
        for (int row = firstRow; row < firstRow + count; ++row)
            for (int column = 1; column <= grid_.GetNbColumns(); ++column) {
                // Taken from the list recorded at construction, so a change made by one listener
                // does not shift the texts still to be told about.
                const KOVISpecObject_var text = cells_.GetAt(grid_.GetStoredIndex({row, column}));
                if (text && !text.IsNull()) KOVAnnModelToolbox::DispatchDelete(text.GetObject());
                // Asked a second time because a listener may have deleted the text during the
                // notification above.
                if (text && !text.IsNull()) text->SetUpToDate(false);
            }
    }
    // Compares grid and cells with those recorded at construction. Row numbers checked earlier
    // hold only while this is true, so callers give up when it is false.
    bool IsSame() const
    {
        KOVListValKOVISpecObject_var cells;
        return Read(cells) == grid_ && cells == cells_;
    }

private:
    KOVTableGrid Read(KOVListValKOVISpecObject_var& cells) const
    {
        const KOVISpecAttrAccess_var attributes(table_.IsNull() ? nullptr : table_.GetObject());
        // A table that is gone reads as an empty grid, which differs from the recorded grid of a
        // table that had cells.
        if (!attributes) return {0, 0, 0};
        cells = attributes->GetSpecObjectList(Keys::DrwTableCellList);
        return KOVReadTableGrid(attributes);
    }

    // The order of these members matters: the constructor fills cells_ while it computes grid_,
    // and Read uses table_, so both must be constructed before grid_.
    const KOVBaseUnknown_var table_;
    KOVListValKOVISpecObject_var cells_;
    const KOVTableGrid grid_;
};

/// The texts of merged cells. Blocks are torn apart, or change their columns, when lines change their places: then
/// these texts alone have other widths.
class MergedTexts {
public:
    // Collects the merged texts while the lines are still in their old places, so this object must
    // be made before they move.
    explicit MergedTexts(const KOVAnnTable_var& lines) : lines_(lines) { Collect(); }
    /// Wraps them to the columns and blocks that they stand in now, once the lines are written back.
    void Wrap(KOVIDrwTableModel* table)
    {
        if (!table->GetWrappingActivation()) return;
        // Adds the texts that are merged after the change to those that were merged before it,
        // since either may need another width.
        Collect();
        for (int row = 1; !texts_.empty() && row <= lines_->GetNbRows(); ++row)
            for (int column = 1; column <= lines_->GetNbColumns(); ++column) {
                // Searches the cells as they stand now. A text that left with its row for another
                // table is still in the set but is not met here, and its pointer is only compared.
                const KOVBaseUnknown_var text = lines_->GetCell(row, column)->GetFeature();
                // Wraps a block of one row and one column, so unmerged neighbours keep their
                // lines.
                if (text && texts_.count(text->GetImpl())) KOVWrapTableTexts(table, {{row, column}, 1, 1});
            }
    }

private:
    void Collect()
    {
        for (int row = 1; row <= lines_->GetNbRows(); ++row)
            for (int column = 1; column <= lines_->GetNbColumns(); ++column) {
                const KOVAnnTableCell_var cell = lines_->GetCell(row, column);
                // Cells outside a merged block are skipped, and a merged cell without a text adds
                // nothing.
                const KOVBaseUnknown_var text = cell->GetMergeLinks() ? cell->GetFeature() : nullptr;
                if (text) texts_.insert(text->GetImpl());
            }
    }

    const KOVAnnTable_var lines_;
    std::unordered_set<const KOVBaseUnknown*> texts_;
};

/// Makes room in the numbers of leaders for new rows, and wraps these to the columns that they stand in now.
void TakeOverRows(KOVIDrwTableModel* model, const KOVTableGrid& before, int first, int count)
{
    // Read after the write-back, so it already contains the new rows, while before does not.
    const KOVTableGrid grid = GetGrid(model);
    KOVRenumberTableLeaders(model, before, grid, [=](KOVDrwTableIndex kind, int line) {
        // With first 3 and count 2, row 2 stays 2 and row 3 becomes 5. Columns keep their numbers.
        return kind == KOVIndexOfRow && line >= first ? line + count : line;
    });
    // Only the new rows are wrapped, over all columns. Texts that were here before are left to
    // MergedTexts.
    if (model->GetWrappingActivation()) KOVWrapTableTexts(model, {{first, 1}, count, grid.GetNbColumns()});
}

} // namespace

// --- moves, imports and copies

HRESULT KOVEDrwTableModel::MoveLines(KOVDrwTableIndex kind, int first, int count, int target)
{
    // Moves lines within the table. The target is the number that the first moved line has
    // afterwards: moving rows 2 and 3 of 5 to target 4 gives the order 1, 4, 5, 2, 3. The work is
    // done on a snapshot, which is written back once, and leaders and texts are adapted after
    // that.
    const bool isRow = kind == KOVIndexOfRow;
    const char* const moved = isRow ? "rows" : "columns";
    const KOVTracedObject traced(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(
        Trace, isRow ? "KOVEDrwTableModel::MoveRow" : "KOVEDrwTableModel::MoveColumn",
        "Moving %s in table name=%s @=%X\n", moved, traced.Name(), traced.Address());
    // Traced before the arguments are checked, so the last line is added up in 64 bits, where a
    // huge count cannot overflow.
    Trace.Print("%sMoving %s [%d; %d] to %d\n", KOVDibIndentation(), moved, first, int(first + std::int64_t(count) - 1),
                target);
    if (!KOVCheckHandle(KOVISpecAttrAccess_var(this))) return E_UNEXPECTED;
    const int size = GetGrid(this).GetCount(kind);
    // Compares with what is left of the table instead of adding first and count, so the test
    // cannot overflow. With 5 lines and first 4, at most 2 can move. A target inside the moved
    // block is refused, staying in place included.
    if (!KOVCheckTrue(count >= 1 && first >= 1 && count <= size - first + 1) ||
        !KOVCheckTrue(target >= 1 && target <= size - count + 1) ||
        !KOVCheckTrue(target < first || target >= first + count))
        return E_INVALIDARG;
    KOVIDftTableAppExtension_var watcher;
    if (Failed(GetWatcher(this, watcher))) return E_UNEXPECTED;
    if (watcher) {
        // Asked before anything is announced or changed, so a refusal leaves the table as it was.
        const HRESULT answer =
            isRow ? watcher->CanMoveRows(first, count, target) : watcher->CanMoveColumns(first, count, target);
        if (const HRESULT result = ToResult(answer); Failed(result)) return result;
    }
    if (!Announce(this)) return E_UNEXPECTED;
    // Read after the announcement, because listeners may have changed the table. The leaders are
    // renumbered from this grid.
    const KOVTableGrid before = GetGrid(this);
    const KOVAnnTable_var lines = KOVTakeTableSnapshot(this);
    if (!KOVCheckHandle(lines)) return E_INVALIDARG;
    // Lasts until the method returns, so the write-back and all later steps fall into one update.
    const KOVUpdateRun run;
    TraceMoment(isRow ? "Table data before moving the line:" : "Table data before moving the column:");
    // Borders and merged texts are recorded before the move, since afterwards the old neighbours
    // can no longer be told from the snapshot.
    const KOVTravellingBorders borders(lines, kind);
    MergedTexts mergedTexts(lines);
    if (!KOVCheckSuccess(isRow ? lines->MoveRows(first, count, target) : lines->MoveColumns(first, count, target)))
        return E_UNEXPECTED;
    TraceMoment(isRow ? "Table data after moving the line:" : "Table data after moving the column:");
    borders.Draw(lines);
    // Needed only when columns move. It is taken before the write-back and restored right after
    // it.
    const std::optional<KOVHiddenRows> hidden = isRow ? std::nullopt : std::make_optional<KOVHiddenRows>(this);
    const HRESULT result = KOVWriteTableSnapshot(this, lines, true);
    KOVSteps steps;
    // From here on the steps are taken whatever the write-back answered; only the notice to the
    // application depends on its result.
    if (hidden) steps.Take([&] { hidden->Restore(); });
    steps.Take([&] {
        KOVRenumberTableLeaders(this, before, GetGrid(this), [=](KOVDrwTableIndex each, int line) {
            if (each != kind) return line;
            if (line >= first && line < first + count) return line - first + target;
            if (line >= target && line < first) return line + count;
            return line >= first + count && line < target + count ? line - count : line;
        });
    });
    steps.Take([&] { mergedTexts.Wrap(this); });
    // Told last, so that the application finds leaders and texts in their final state, and only if
    // the table was written.
    if (watcher && Succeeded(result))
        steps.Take([&] {
            isRow ? watcher->OnRowsMoved(first, count, target) : watcher->OnColumnsMoved(first, count, target);
        });
    steps.End();
    return result;
}

// Takes one row out of another table and puts it into this one, so both tables change and both are
// written back. A target of one more than the number of rows appends the row. Both tables need the
// same number of columns.
HRESULT KOVEDrwTableModel::ImportRowFrom(KOVBaseUnknown* source, int sourceRow, int targetRow)
{
    const KOVTracedObject traced(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwTableModel::ImportRowFrom",
                                            "Moving rows in table name=%s @=%X\n", traced.Name(), traced.Address());
    // The source must be another table; MoveLines handles rows within one.
    if (!KOVCheckPointer(source) || !KOVCheckTrue(!IsEqual(source)) || !KOVCheckHandle(KOVIDrwTableModel_var(source)))
        return E_INVALIDARG;
    KOVTableGrid before = GetGrid(this), sourceBefore = GetGrid(source);
    // A table keeps at least one row.
    if (!KOVCheckTrue(sourceBefore.Has(KOVIndexOfRow, sourceRow) && sourceBefore.GetNbRows() > 1) ||
        !KOVCheckTrue(targetRow >= 1 && targetRow <= before.GetNbRows() + 1 &&
                      KOVIsTableSize(before.GetNbRows() + 1, before.GetNbColumns())))
        return E_INVALIDARG;
    if (!KOVCheckTrue(before.GetNbColumns() == sourceBefore.GetNbColumns())) return E_UNEXPECTED;
    KOVIDftTableAppExtension_var watcher;
    if (Failed(GetWatcher(this, watcher))) return E_UNEXPECTED;
    if (watcher)
        if (const HRESULT result = ToResult(watcher->CanImportRow(source, sourceRow, targetRow)); Failed(result))
            return result;

    // An application may have changed them, and a listener may do so now.
    before = GetGrid(this), sourceBefore = GetGrid(source);
    // The row is checked again, since the application may have shortened the source while it was
    // asked.
    if (!KOVCheckTrue(sourceBefore.Has(KOVIndexOfRow, sourceRow) && sourceBefore.GetNbRows() > 1)) return E_UNEXPECTED;
    const KOVUpdateRun run;
    // Recorded before the announcements, so that IsSame notices what listeners do in answer to
    // them.
    const KnownTable known(this), sourceKnown(source);
    if (!Announce(this) || !Announce(source)) return E_UNEXPECTED;
    // The texts of the row leave the source, so their end is announced there before the row is
    // moved.
    sourceKnown.AnnounceEnd(sourceRow, 1);
    // The last point at which others could have changed the tables. The snapshots below must match
    // the row numbers checked above.
    if (!KOVCheckTrue(known.IsSame() && sourceKnown.IsSame())) return E_UNEXPECTED;
    // Recorded while the row is still in the source, because its leaders are shared out only after
    // both tables are written.
    const KOVTravellingLeaders leaders(source);
    const KOVAnnTable_var sourceLines = KOVTakeTableSnapshot(source), lines = KOVTakeTableSnapshot(this);
    if (!KOVCheckHandle(sourceLines) || !KOVCheckHandle(lines)) return E_INVALIDARG;
    TraceMoment("Source Table data before importing the line");
    TraceMoment("Target Table data before importing the line");
    const KOVTravellingBorders borders(lines, KOVIndexOfRow), sourceBorders(sourceLines, KOVIndexOfRow);
    // Both tables need this, since taking a row out can tear a merged block as much as putting one
    // in.
    MergedTexts mergedTexts(lines), sourceMergedTexts(sourceLines);
    if (!KOVCheckSuccess(lines->MoveRowsFrom(sourceLines.Get(), sourceRow, targetRow, 1))) return E_UNEXPECTED;
    TraceMoment("Source Table data after importing the line");
    TraceMoment("Target Table data after importing the line");
    borders.Draw(lines);
    sourceBorders.Draw(sourceLines);
    // The source is written after this table, even if writing this table failed. The row has left
    // one snapshot for the other, so the two belong together.
    const HRESULT result = KOVWriteTableSnapshot(this, lines, true),
                  sourceResult = KOVWriteTableSnapshot(source, sourceLines, true);
    KOVSteps steps;
    // Leaders of this table make room first, so that those arriving from the source below meet the
    // final numbers.
    steps.Take([&] { TakeOverRows(this, before, targetRow, 1); });
    steps.Take([&] { mergedTexts.Wrap(this); });
    steps.Take([&] { sourceMergedTexts.Wrap(KOVIDrwTableModel_var(source).Get()); });
    steps.Take([&] {
        // The first function gives the numbers that remain in the source, the second those in this
        // table, and 0 stands for no place there. With source row 2 and target row 5, row 2 gives
        // 0 in the source and 5 here, while row 3 gives 2 in the source and 0 here.
        leaders.Share(
            this,
            [=](KOVDrwTableIndex kind, int line) {
                if (kind != KOVIndexOfRow || line < sourceRow) return line;
                return line == sourceRow ? 0 : line - 1;
            },
            [=](KOVDrwTableIndex kind, int line) {
                return kind == KOVIndexOfRow && line == sourceRow ? targetRow : 0;
            });
    });
    if (watcher && Succeeded(result) && Succeeded(sourceResult))
        steps.Take([&] { watcher->OnRowImported(source, sourceRow, targetRow); });
    steps.End();
    // A failure of this table is reported before one of the source.
    return Failed(result) ? result : sourceResult;
}

// Copies a run of rows and leaves the source as it is. A target of 0 appends them after the last
// row.
HRESULT KOVEDrwTableModel::CopyRowsFrom(KOVBaseUnknown* source, int firstSourceRow, int targetRow, int count)
{
    const KOVTracedObject traced(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwTableModel::CopyRowsFrom",
                                            "Copying rows in table name=%s @=%X\n", traced.Name(), traced.Address());
    if (!KOVCheckTrue(count > 0) || !KOVCheckPointer(source) || !KOVCheckTrue(!IsEqual(source))) return E_INVALIDARG;
    const KOVIDrwTableModel_var sourceModel(source);
    if (!KOVCheckHandle(sourceModel)) return E_INVALIDARG;
    // Unlike moving and importing, which work on the table as displayed, copying demands that
    // neither table is inverted.
    if (!KOVCheckTrue(sourceModel->GetInvertMode() == 0) || !KOVCheckTrue(GetInvertMode() == 0)) return E_UNEXPECTED;
    KOVTableGrid before = GetGrid(this);
    const KOVTableGrid sourceGrid = GetGrid(source);
    const int rows = before.GetNbRows();
    if (targetRow == 0) targetRow = rows + 1;
    // With 10 source rows and a first row of 8, at most 3 can be copied. The subtraction avoids an
    // overflow of first row plus count.
    if (!KOVCheckTrue(firstSourceRow >= 1 && count <= sourceGrid.GetNbRows() - firstSourceRow + 1) ||
        !KOVCheckTrue(targetRow >= 1 && targetRow <= rows + 1 &&
                      KOVIsTableSize(std::int64_t(rows) + count, before.GetNbColumns())))
        return E_INVALIDARG;
    if (!KOVCheckTrue(before.GetNbColumns() == sourceGrid.GetNbColumns())) return E_UNEXPECTED;
    KOVIDftTableAppExtension_var watcher;
    if (Failed(GetWatcher(this, watcher))) return E_UNEXPECTED;
    if (watcher)
        if (const HRESULT result = ToResult(watcher->CanCopyRows(source, firstSourceRow, targetRow, count));
            Failed(result))
            return result;

    // Only this table is announced, because the source does not change.
    if (!Announce(this)) return E_UNEXPECTED;
    before = GetGrid(this);
    // The snapshot of the source is only copied from and is not written back.
    const KOVAnnTable_var sourceLines = KOVTakeTableSnapshot(source), lines = KOVTakeTableSnapshot(this);
    if (!KOVCheckHandle(sourceLines) || !KOVCheckHandle(lines)) return E_INVALIDARG;
    const KOVUpdateRun run;
    TraceMoment("Source Table data before copying the lines");
    TraceMoment("Target Table data before copying the lines");
    // Borders of both tables are recorded before the copy: one set is drawn again here, the other
    // supplies the borders of the copied rows.
    const KOVTravellingBorders borders(lines, KOVIndexOfRow), sourceBorders(sourceLines, KOVIndexOfRow);
    MergedTexts mergedTexts(lines);
    if (!KOVCheckSuccess(lines->CopyRowsFrom(sourceLines.Get(), firstSourceRow, targetRow, count))) return E_UNEXPECTED;
    TraceMoment("Source Table data after copying the lines");
    TraceMoment("Target Table data after copying the lines");
    borders.Draw(lines);
    // Maps the borders from firstSourceRow onwards to targetRow onwards, after the borders of this
    // table are drawn.
    sourceBorders.DrawCopied(firstSourceRow, count, lines, targetRow);
    const HRESULT result = KOVWriteTableSnapshot(this, lines, false);
    KOVSteps steps;
    // Leaders of this table at or below the target move down by count. Those of the source stay
    // there and are not copied.
    steps.Take([&] { TakeOverRows(this, before, targetRow, count); });
    steps.Take([&] { mergedTexts.Wrap(this); });
    if (watcher && Succeeded(result))
        steps.Take([&] { watcher->OnRowsCopied(source, firstSourceRow, targetRow, count); });
    steps.End();
    return result;
}

// --- splitting

namespace {

/// Gives a new table what another one has beside its cells.
void CopyTableSettings(KOVBaseUnknown* source, const KOVIDrwTable_var& target)
{
    const KOVIDrwTable_var table(source);
    const KOVIDrwTableModel_var model(source), targetModel = target;
    // Margins change the sizes of columns, so they come before these.
    const KOVTableMargins margins = KOVReadTableMargins(KOVISpecAttrAccess_var(source));
    target->SetMargins(margins.leftRight, margins.topBottom);
    // Switched on whatever the source has, since Split wraps the texts of both tables at its end.
    targetModel->SetWrappingActivation();
    // These values are passed on if the source does not set its own.
    int anchor = 1, reference = 0;
    table->GetAnchorPoint(anchor);
    target->SetAnchorPoint(anchor);
    target->SetOrientation(table->GetOrientation());
    table->GetOrientationReference(reference);
    target->SetOrientationReference(reference);

    const KOVIVisProperties_var look(source), targetLook = target;
    constexpr std::pair<KOVVisPropertyType, int> Properties[] = {{KOVVPAllLineProperties, KOVGeometryLine},
                                                                 {KOVVPLayer, KOVGeometryNone}};
    // Each group is copied only if both tables offer the interface and the source can read it.
    for (const auto& [type, geometryType] : Properties) {
        KOVVisPropertiesValues values;
        if (look && targetLook && Succeeded(look->GetPropertiesAtt(values, type, geometryType, KOVPartBody)))
            targetLook->SetPropertiesAtt(values, type, geometryType, KOVPartBody);
    }
    const KOVIAnnVisuPriority_var depth(source), targetDepth = target;
    unsigned priority = 0;
    int zBufferMode = 0;
    if (depth && targetDepth && Succeeded(depth->GetVisuPriority(priority))) targetDepth->SetVisuPriority(priority);
    if (depth && targetDepth && Succeeded(depth->GetZBufferMode(zBufferMode))) targetDepth->SetZBufferMode(zBufferMode);

    auto blanking = KOVBlankingDefault;
    auto scaleMode = KOVDrwScaleMode(0);
    bool autoFlip = false, hasSides = false;
    if (Succeeded(model->GetBlankingMode(blanking))) targetModel->SetBlankingMode(blanking);
    // Compared with S_OK and not merely tested for success, so that an answer such as
    // KOV_S_NOTHANDLED is not copied as a mode.
    if (KOVGetTableScaleMode(model, scaleMode) == S_OK) targetModel->SetScaleMode(scaleMode);
    if (Succeeded(model->GetAutoFlip(autoFlip))) targetModel->SetAutoFlip(autoFlip);
    const KOVIDrwEltWithLeader_var element(source), targetElement = target;
    if (Succeeded(element->GetExtendedLeaderAnchorPointsAvailability(hasSides)))
        targetElement->SetExtendedLeaderAnchorPointsAvailability(hasSides);
    const KOVIActivateInternal_var activity = target;
    // Only the inactive state is carried over; otherwise the new table stays as it was created.
    if (activity && KOVDrwAnnotWithLeadVisuExt::IsInactive(source)) activity->Deactivate();
}

} // namespace

// Moves the given row and all below it into a new table with the same settings. Of 5 rows split at
// row 4, rows 1 to 3 stay and the new table gets 2. The new table is null on each return before
// both tables are written.
HRESULT KOVEDrwTableModel::Split(int row, KOVBaseUnknown_var& newTable)
{
    newTable = nullptr;
    const KOVTracedObject traced(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwTableModel::Split", "Splitting table name=%s @=%X\n",
                                            traced.Name(), traced.Address());
    const KOVIDrwTable_var table(this);
    KOVIAnnAnnotationSet_var set;
    if (!KOVCheckHandle(table) || !KOVCheckSuccess(table->GetAnnotationSet(set))) return E_UNEXPECTED;
    KOVIAnnBaseFactory_var factory = set;
    if (!factory) factory = KOVISpecObject_var(this)->GetFather(); // a symbol leaves it to its content
    if (!KOVCheckHandle(factory)) return E_UNEXPECTED;
    // Row 1 is refused because this table would be left without rows, so a table of one row cannot
    // be split.
    if (!KOVCheckTrue(row >= 2 && row <= GetGrid(this).GetNbRows())) return E_FAIL;
    KOVIDftTableAppExtension_var watcher;
    if (Failed(GetWatcher(this, watcher))) return E_UNEXPECTED;
    if (watcher)
        if (const HRESULT result = ToResult(watcher->CanSplit(row)); Failed(result)) return result;
    // Done before the table is recorded below, so that changes made by the wrapping are not
    // mistaken for those of a listener.
    if (!GetWrappingActivation()) KOVWrapTableTexts(this);

    const KOVUpdateRun run;
    const KnownTable known(this);
    const KOVTableGrid before = GetGrid(this);
    // Counts the given row itself: with 5 rows and row 4 it is 2.
    const int count = before.GetNbRows() - row + 1;
    double x = 0, y = 0;
    table->GetPosition(x, y);
    KOVIDrwTable_var made;
    // Created at the position of this table with a single cell, whose text is deleted again
    // further down.
    factory->CreateTable({x, y}, 1, 1, {KOVUnicodeString()}, made);
    // Holds the new table until Keep hands it to the caller.
    KOVNewFeature piece(made);
    if (!piece) {
        KOVCheckMessage("New Table creation failed");
        return E_UNEXPECTED;
    }
    CopyTableSettings(this, made);
    if (!Announce(this) || !Announce(made.GetObject())) return E_UNEXPECTED;
    // The cell that came with the creation has to go, because the write-back fills the new table
    // with the moved rows.
    KOVListValKOVBaseUnknown_var cells;
    made->GetCells(cells);
    for (const KOVBaseUnknown_var& cell : cells) KOVAnnModelToolbox::DeleteSpec(cell.GetObject());
    known.AnnounceEnd(row, count);
    // A listener may have changed this table or deleted the new one, and neither could be
    // continued with.
    if (!KOVCheckTrue(known.IsSame() && !made.IsNull())) return E_UNEXPECTED;

    // Recorded before the rows leave, because sharing the leaders needs their old row numbers.
    const KOVTravellingLeaders leaders(this);
    const KOVAnnTable_var lines = KOVTakeTableSnapshot(this), newLines(new KOVAnnTable);
    if (!KOVCheckHandle(lines)) return E_INVALIDARG;
    TraceMoment("Table data before split:");
    // The new snapshot starts empty, so it gets its columns first and the moved rows find as many
    // as they had.
    newLines->AddColumns(lines->GetNbColumns());
    // One record, made before the split, serves both halves, since each is drawn from the same old
    // layout.
    const KOVTravellingBorders borders(lines, KOVIndexOfRow);
    if (!KOVCheckSuccess(newLines->MoveRowsFrom(lines.Get(), row, 1, count))) return E_FAIL;
    TraceMoment("Table data after split:");
    TraceMoment("new Table data :");
    borders.Draw(lines);
    borders.Draw(newLines);
    // Moving rows does not carry column widths along, so they are set one by one, with the added
    // width of this table taken into account.
    const float added = KOVReadAddedWidth(KOVISpecAttrAccess_var(this));
    for (int column = 1; column <= lines->GetNbColumns(); ++column)
        newLines->GetColumn(column)->SetSize(KOVUpgradeWidth(lines->GetColumn(column)->GetSize(), added));
    // The new table is written first, and this one follows even if that failed.
    const HRESULT newResult = KOVWriteTableSnapshot(made.GetObject(), newLines, true),
                  result = KOVWriteTableSnapshot(this, lines, true);
    // From here on the caller receives the new table, also when one of the writes failed and an
    // error is returned.
    newTable = piece.Keep();
    KOVSteps steps;
    // The cast gives both entries the same type, which the list needs. Both tables are wrapped
    // after the write-back, when their rows are final.
    for (KOVBaseUnknown* each : {made.GetObject(), static_cast<KOVBaseUnknown*>(this)})
        steps.Take([&] { KOVWrapTableTexts(each); });
    steps.Take([&] {
        // The first function numbers the lines of this table, the second those of the new one, and
        // 0 means no place there. Split at row 4, row 3 gives 3 here and 0 there, while row 5
        // gives 0 here and 2 there. Columns count for this table only.
        leaders.Share(
            made, [=](KOVDrwTableIndex kind, int line) { return kind == KOVIndexOfRow && line >= row ? 0 : line; },
            [=](KOVDrwTableIndex kind, int line) {
                return kind == KOVIndexOfColumn ? 0 : std::max(line - row + 1, 0);
            });
    });
    // The application hears of the split only if both tables were written, and after texts and
    // leaders are in place.
    if (watcher && Succeeded(newResult) && Succeeded(result))
        steps.Take([&] { watcher->OnSplit(row, made.GetObject()); });
    steps.End();
    return Failed(newResult) ? newResult : result;
}
