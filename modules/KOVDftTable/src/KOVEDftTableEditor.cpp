// Which cells of a table are selected.
#include "KOVEDftTableEditor.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDrwSelectionObserver.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVKeptTableSelection.h"
#include "KOVSteps.h"
#include "KOVTracedObject.h"
#include <algorithm>

namespace {

const KOVTrace Trace("DRW_TableSelection", "Traces for Table cells selection operations follow up");

void TraceCells(KOVTableCell first, KOVTableCell last)
{
    Trace.Print("%sfirst row=%d last row=%d first column=%d last column=%d\n", KOVDibIndentation(), first.row, last.row,
                first.column, last.column);
}

// Both limits belong to the range.
bool IsWithin(int number, int first, int last) { return number >= first && number <= last; }

/// The merged block of a cell; without rows and columns for one that isn't merged.
HRESULT GetBlock(const KOVIDrwTable_var& table, KOVTableCell cell, KOVTableBlock& block)
{
    // The call has to be given a master cell to fill in, but only the block is handed back.
    KOVTableCell master;
    return table->GetMergeInfos(cell.row, cell.column, block.first.row, block.first.column, block.nbRows,
                                block.nbColumns, master.row, master.column);
}

} // namespace

// --- what is selected

bool KOVEDftTableEditor::Selection::LiesIn(const KOVIDrwTable_var& table) const
{
    // The lower limit is 0 although cells count from 1, so limits of 0 are accepted as well. The
    // focus isn't looked at.
    const KOVTableCell end = GetAll(table).last;
    return first.row >= 0 && IsWithin(last.row, first.row, end.row) && first.column >= 0 &&
           IsWithin(last.column, first.column, end.column);
}

// SelectCells, SelectAllCells, SelectLines, ResetSelection and Restore all end here. Observers
// hear only of changed limits, while the application's extension is told each time, even of the
// same cells. A failure after the limits test doesn't undo the selection, which is stored by then.
HRESULT KOVEDftTableEditor::Select(const KOVIDrwTable_var& table, const Selection& selection)
{
    if (!selection.LiesIn(table)) {
        KOVCheckMessage("Invalid inputs, selection limits are not correct.");
        return E_INVALIDARG;
    }
    const KOVTableCell first = selection.first, last = selection.last; // an observer may select others
    // Has to be worked out before selection_ is overwritten. A change of focus alone doesn't count
    // here; SetFocusCell reports that itself.
    const bool isOther = first != selection_.first || last != selection_.last;
    // Stored before anyone is told, so that an observer that calls GetSelection gets the new
    // limits.
    selection_ = selection;
    if (isOther) NotifyObservers();

    const KOVIDrwTableModel_var model = table;
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    KOVIDftTableAppExtension_var watcher;
    if (Failed(model->GetApplicativeExtension(watcher))) return E_FAIL;
    // The extension is optional: without one the selection still succeeds. It gets the limits
    // copied above, even if an observer has changed selection_ since.
    if (watcher) watcher->OnCellsSelected(first.row, first.column, last.row, last.column);
    return S_OK;
}

// The two corners may come in any order. The rectangle between them grows to take in the merged
// blocks of its cells, and the focus goes to the corner that stands for the first one given.
HRESULT KOVEDftTableEditor::SelectCells(int row1, int column1, int row2, int column2)
{
    const KOVTracedScope scope(Trace, "KOVEDftTableEditor::SelectCells", "", this);
    const KOVIDrwTable_var table(this);
    if (!KOVCheckHandle(table)) return E_UNEXPECTED;
    const KOVTableCell from{std::min(row1, row2), std::min(column1, column2)},
        to{std::max(row1, row2), std::max(column1, column2)}, end = KOVTableRange::GetAll(table).last;
    if (from.row < 1 || to.row > end.row || from.column < 1 || to.column > end.column) {
        KOVCheckMessage("Invalid inputs: see KOVIDftTableEditor::SelectCells preconditions");
        // A refused request also drops the selection there was, and the caller gets E_INVALIDARG
        // however the reset ends.
        ResetSelection();
        return E_INVALIDARG;
    }
    Trace.Print("%sRequested selection is:", KOVDibIndentation());
    TraceCells(from, to);

    // Starting from the requested corners means the selection can only grow, and a cell whose
    // merge infos can't be read remains part of it.
    KOVTableCell first = from, last = to;
    for (int row = from.row; row <= to.row; ++row)
        for (int column = from.column; column <= to.column; ++column) {
            KOVTableBlock block;
            if (Failed(GetBlock(table, {row, column}, block))) {
                KOVCheckMessage("Impossible to get merge infos");
                continue;
            }
            first.row = std::min(first.row, block.first.row);
            first.column = std::min(first.column, block.first.column);
            // A block of 2 rows that starts in row 3 ends in row 3 + 2 - 1 = 4. Without rows the
            // sum is one less than the block's first row, so an unmerged cell doesn't push the end
            // further.
            last.row = std::max(last.row, block.first.row + block.nbRows - 1);
            last.column = std::max(last.column, block.first.column + block.nbColumns - 1);
        }
    Trace.Print("%sAfter merges managment:", KOVDibIndentation());
    TraceCells(first, last);

    // For SelectCells(5, 2, 3, 4) without merges the limits are rows 3 to 5 and columns 2 to 4. As
    // 5 > 3 the focus takes the last row, and as 2 <= 4 the first column: cell 5, 2.
    const KOVTableCell focus{row1 <= row2 ? first.row : last.row, column1 <= column2 ? first.column : last.column};
    Trace.Print("%sfocus cell coordinates is row=%d column=%d\n", KOVDibIndentation(), focus.row, focus.column);
    return Select(table, {{first, last}, focus});
}

HRESULT KOVEDftTableEditor::SelectAllCells()
{
    const KOVTracedScope scope(Trace, "KOVEDftTableEditor::SelectAllCells", "", this);
    const KOVIDrwTable_var table(this);
    if (!KOVCheckHandle(table)) return E_UNEXPECTED;
    const KOVTableCell first{1, 1}, last = KOVTableRange::GetAll(table).last;
    TraceCells(first, last);
    return Select(table, {{first, last}, first});
}

HRESULT KOVEDftTableEditor::SelectRows(int first, int last)
{
    const KOVTracedScope scope(Trace, "KOVEDftTableEditor::SelectRows", "", this);
    return SelectLines(KOVIndexOfRow, first, last);
}

HRESULT KOVEDftTableEditor::SelectColumns(int first, int last)
{
    const KOVTracedScope scope(Trace, "KOVEDftTableEditor::SelectColumns", "", this);
    return SelectLines(KOVIndexOfColumn, first, last);
}

/// With the first line come those that each of its cells is merged with.
HRESULT KOVEDftTableEditor::SelectLines(KOVDrwTableIndex kind, int first, int last)
{
    const KOVIDrwTable_var table(this);
    if (!KOVCheckHandle(table)) return E_UNEXPECTED;
    const bool isRow = kind == KOVIndexOfRow;
    // Lets the rest work for rows and columns alike: line is the number of the row or column,
    // place the position along it.
    auto makeCell = [=](int line, int place) { return isRow ? KOVTableCell{line, place} : KOVTableCell{place, line}; };
    const KOVTableCell end = KOVTableRange::GetAll(table).last;
    const int nbLines = isRow ? end.row : end.column, length = isRow ? end.column : end.row;
    // Each number is tested by itself, so first may be greater than last; the limits are sorted
    // further down.
    if (!IsWithin(first, 1, nbLines) || !IsWithin(last, 1, nbLines)) {
        ResetSelection();
        KOVCheckMessage(IsWithin(first, 1, nbLines) ? "iLast is invalid!" : "iFirst is invalid!");
        return E_INVALIDARG;
    }

    // Looks for the thinnest block along the first line. The span starts one above the number of
    // lines, so that even a block over the whole table is thinner, and a focus of 0 means that no
    // cell has been found yet.
    int start = 0, span = nbLines + 1, focus = 0;
    for (int place = 1; place <= length; ++place) {
        KOVTableBlock block;
        if (Failed(GetBlock(table, makeCell(first, place), block))) {
            KOVCheckMessage("KOVIDrwTable::GetMergeInfos failed!");
            continue;
        }
        const int blockSpan = isRow ? block.nbRows : block.nbColumns;
        // An unmerged cell makes the line stand for itself with a span of 1. Nothing can be
        // thinner, so the search ends.
        if (blockSpan == 0) {
            start = first, span = 1, focus = place;
            break;
        }
        // With equal spans the block found first stays. If the cells of row 3 lie in blocks over
        // rows 2 to 5 and rows 3 to 4, spans 4 and 2, the second wins with start 3.
        if (blockSpan >= span) continue;
        start = isRow ? block.first.row : block.first.column;
        span = blockSpan;
        focus = isRow ? block.first.column : block.first.row;
    }
    // Still 0 when there was no cell to ask or merge infos failed for each of them.
    if (!KOVCheckTrue(focus != 0)) return E_UNEXPECTED;
    // Only the merges of the first line widen the selection; the last line is just included. With
    // first and last 3, start 3 and span 2, rows 3 to max(3, 3, 4) = 4 are selected.
    const KOVTableCell from = makeCell(std::min({first, last, start}), 1),
                       to = makeCell(std::max({first, last, start + span - 1}), length),
                       inFocus = makeCell(start, focus);
    // The limits have to be set first, because SetFocusCell tests the cell against the stored
    // selection. Observers can therefore be told twice, once for the limits and once for the
    // focus.
    const bool isSelected = KOVCheckSuccess(Select(table, {{from, to}, from})) &&
                            KOVCheckSuccess(SetFocusCell(inFocus.row, inFocus.column));
    return isSelected ? S_OK : E_UNEXPECTED;
}

HRESULT KOVEDftTableEditor::ResetSelection()
{
    const KOVTracedScope scope(Trace, "KOVEDftTableEditor::ResetSelection", "", this);
    const KOVIDrwTable_var table(this);
    // A default Selection stands for nothing selected and takes the usual way through Select, so
    // observers and the extension hear of it too.
    return KOVCheckHandle(table) ? Select(table, {}) : E_UNEXPECTED;
}

HRESULT KOVEDftTableEditor::SetFocusCell(int row, int column)
{
    // Tested against the current selection, so the limits must be in place before the focus is
    // moved.
    if (!IsWithin(row, selection_.first.row, selection_.last.row) ||
        !IsWithin(column, selection_.first.column, selection_.last.column)) {
        KOVCheckMessage("Invalid inputs, focus cell is out of the selection.");
        return E_INVALIDARG;
    }
    const KOVTableCell focus{row, column};
    // Setting the same focus again tells nobody.
    if (focus == selection_.focus) return S_OK;
    selection_.focus = focus;
    NotifyObservers();
    return S_OK;
}

HRESULT KOVEDftTableEditor::GetSelection(int& firstRow, int& firstColumn, int& lastRow, int& lastColumn)
{
    firstRow = selection_.first.row;
    firstColumn = selection_.first.column;
    lastRow = selection_.last.row;
    lastColumn = selection_.last.column;
    return S_OK;
}

HRESULT KOVEDftTableEditor::GetFocusCell(int& row, int& column)
{
    row = selection_.focus.row;
    column = selection_.focus.column;
    return S_OK;
}

// --- who hears of it

HRESULT KOVEDftTableEditor::AddSelectionObserver(KOVBaseUnknown* observer)
{
    if (!KOVCheckPointer(observer) || observer->IsNull()) return E_UNEXPECTED;
    const KOVBaseUnknown_WR added(observer);
    // An observer that is added twice is kept once, so it's told once for each change, and one
    // removal is enough.
    if (!observers_.Locate(added)) observers_.Append(added);
    return S_OK;
}

HRESULT KOVEDftTableEditor::RemoveSelectionObserver(KOVBaseUnknown* observer)
{
    if (!KOVCheckPointer(observer)) return E_UNEXPECTED;
    observers_.RemoveValue(observer);
    return S_OK;
}

void KOVEDftTableEditor::NotifyObservers()
{
    // An observer may add or remove others meanwhile.
    const KOVListValKOVBaseUnknown_WR told = observers_;
    // The loop runs over the copy, so an observer that is removed meanwhile is still told this
    // time, and one that is added is told from the next change on. Entries whose object is gone
    // are dropped from observers_ here. Objects without the observer interface are passed over.
    for (const KOVBaseUnknown_WR& each : told) {
        const KOVBaseUnknown_var object = each.Get();
        if (!object)
            observers_.RemoveValue(each);
        else if (const KOVIDrwSelectionObserver_var observer = object)
            observer->SelectionChanged();
    }
}

KOV_BOA(KOVIDftTableEditor, KOVEDftTableEditor, "DrwTable")

// --- for a while

void KOVEDftTableEditor::Restore(const Selection& selection)
{
    const KOVIDrwTable_var table(this);
    // The table may have shrunk since the selection was kept. If rows 4 to 6 were selected and
    // only 5 rows are left, the selection no longer fits and is emptied instead.
    if (table) Select(table, selection.LiesIn(table) ? selection : Selection());
}

// The order of the fields matters, as each is initialised from the one before: the editor is found
// through object, and the selection is read from the editor. With another implementation of the
// interface the cast gives null, and there is nothing to restore.
struct KOVKeptTableSelection::Kept {
    const KOVIDftTableEditor_var object;
    KOVEDftTableEditor* const editor = dynamic_cast<KOVEDftTableEditor*>(object.Get());
    const KOVEDftTableEditor::Selection selection = editor ? editor->GetSelected() : KOVEDftTableEditor::Selection();
};

// The selection is read at this moment, so the object has to be created before the cells are
// selected otherwise.
KOVKeptTableSelection::KOVKeptTableSelection(KOVBaseUnknown* table) : kept_(new Kept{table}) {}

KOVKeptTableSelection::~KOVKeptTableSelection()
{
    // The plain editor pointer is used only while object still refers to something. Restore can
    // reach observers and the extension, and an exception that leaves a destructor would end the
    // program, hence KOVStopErrors.
    if (kept_->editor && !kept_->object.IsNull()) KOVStopErrors([this] { kept_->editor->Restore(kept_->selection); });
}
