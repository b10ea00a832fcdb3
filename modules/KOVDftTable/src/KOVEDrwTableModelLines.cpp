// Rows and columns that are moved, copied, imported and split off. Each change is made on the tables in memory, which
// are then written back.
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnTable.h"
#include "KOVCarriage.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVEDrwTableModel.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwTable.h"
#include "KOVMath2D.h"
#include "KOVNewFeature.h"
#include "KOVOsmCloningService.h"
#include "KOVTableAttributes.h"
#include "KOVTableCells.h"
#include "KOVTableLeaders.h"
#include "KOVTableWrapping.h"
#include "KOVTracedObject.h"
#include "KOVUpdateRun.h"
#include <algorithm>
#include <deque>
#include <unordered_set>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

const KOVTrace Trace("AnnTable", "");

// --- tables in memory

/// A table as displayed; null, and reported, for one whose lists contradict each other.
KOVAnnTable_var TakeSnapshot(KOVBaseUnknown* table)
{
    const KOVISpecAttrAccess_var attributes(table);
    if (!KOVCheckHandle(attributes)) return nullptr;
    const KOVTableGrid grid = KOVReadTableGrid(attributes);
    const KOVListValKOVISpecObject_var texts = attributes->GetSpecObjectList(Keys::DrwTableCellList);
    KOVRawCollint words = attributes->GetIntegerList(Keys::DrwTableCellAttributeList);
    if (words.IsEmpty()) words = KOVRawCollint(texts.Size(), KOVTableCellWord::NewCell);
    if (!KOVCheckTrue(grid.GetNbCells() > 0 && texts.Size() == grid.GetNbCells() && words.Size() == texts.Size()))
        return nullptr;

    const KOVAnnTable_var lines(new KOVAnnTable);
    lines->AddColumns(grid.GetNbColumns());
    lines->AddRows(grid.GetNbRows());
    const KOVRawColldouble heights = KOVReadStoredSizes(attributes, KOVIndexOfRow),
                           widths = KOVReadStoredSizes(attributes, KOVIndexOfColumn);
    for (int column = 1; column <= grid.GetNbColumns(); ++column)
        lines->GetColumn(column)->SetSize(widths.GetAt(grid.Convert(KOVIndexOfColumn, column)));
    for (int row = 1; row <= grid.GetNbRows(); ++row) {
        lines->GetRow(row)->SetSize(heights.GetAt(grid.Convert(KOVIndexOfRow, row)));
        for (int column = 1; column <= grid.GetNbColumns(); ++column) {
            const int index = grid.GetStoredIndex({row, column});
            const KOVTableCellWord word = words[index];
            const KOVAnnTableCell_var cell = lines->GetCell(row, column);
            cell->SetFeature(texts[index]);
            cell->SetBorders(grid.GetDisplayedSides(word.GetBorders()));
            cell->SetMergeLinks(unsigned(grid.GetDisplayedSides(word.GetLinks())));
            cell->SetMaster(!word.GetLinks() || word.IsMaster());
            if (KOVIsAnchor(word.GetAnchor())) cell->SetTextAnchor(word.GetAnchor());
        }
    }
    return lines;
}

/// Puts a copy of another table's text at the end of a table's cells; null when that fails.
KOVISpecObject_var CopyCellInto(const KOVISpecObject_var& text, const KOVISpecObject_var& table)
{
    const KOVISpecObject_var copy = KOVOsmCloningService::SimpleClone(text, table->GetFeatContainer());
    const KOVISpecAttrAccess_var attributes = table;
    const KOVCarriage carriage(copy);
    const bool isTaken =
        KOVCheckHandle(copy) && KOVCheckSuccess(attributes->SetSpecObject(Keys::DrwTableCellList, copy));
    return isTaken ? copy : nullptr;
}

/// The same with the text itself. Of one in another document, which may be closed, the copy is all that is left.
KOVISpecObject_var MoveCellInto(const KOVISpecObject_var& text, const KOVISpecObject_var& table)
{
    if (!(text->GetFeatContainer() == table->GetFeatContainer())) {
        const KOVISpecObject_var copy = CopyCellInto(text, table);
        if (copy) KOVAnnModelToolbox::DeleteSpec(text.GetObject());
        return copy;
    }
    const KOVISpecObject_var father = text->GetFather();
    if (!KOVCheckHandle(father)) return nullptr;
    KOVAnnModelToolbox::DispatchDelete(text.GetObject());
    return KOVCheckSuccess(father->MoveToList(text, table, Keys::DrwTableCellList)) ? text : nullptr;
}

/// Makes a table what the one in memory is. Cells of another table are moved or copied into it; E_UNEXPECTED when one
/// is lost.
HRESULT WriteSnapshot(KOVBaseUnknown* table, const KOVAnnTable_var& lines, bool movesCells)
{
    const KOVISpecAttrAccess_var attributes(table);
    const KOVIDrwTableModel_var model(table);
    const KOVISpecObject_var feature(table);
    KOVRawColldouble heights, widths;
    for (int row = 1; row <= lines->GetNbRows(); ++row) heights.Append(lines->GetRow(row)->GetSize());
    for (int column = 1; column <= lines->GetNbColumns(); ++column) widths.Append(lines->GetColumn(column)->GetSize());
    KOVRawCollint words;
    KOVListValKOVISpecObject_var texts;
    std::deque<KOVNewFeature> copies; // gone again unless all are made
    for (int row = 1; row <= heights.Size(); ++row)
        for (int column = 1; column <= widths.Size(); ++column) {
            const KOVAnnTableCell_var cell = lines->GetCell(row, column);
            KOVISpecObject_var text = cell->GetFeature();
            if (text && !(text->GetFather() == feature)) {
                text = movesCells ? MoveCellInto(text, feature) : CopyCellInto(text, feature);
                if (!movesCells) copies.emplace_back(text);
            }
            if (!KOVCheckHandle(text)) return E_UNEXPECTED;
            texts.Append(text);
            const int links = int(cell->GetMergeLinks());
            words.Append(KOVTableCellWord(0)
                             .WithMerge(links, links && cell->IsMaster())
                             .WithBorders(cell->GetBorders())
                             .WithAnchor(cell->GetTextAnchor()));
        }
    if (!KOVCheckTrue(attributes->GetListSize(Keys::DrwTableCellList) == texts.Size())) return E_UNEXPECTED;
    for (KOVNewFeature& copy : copies) copy.Keep();
    model->ResetInvertMode();
    model->SetTableSize(widths.Size(), KOVIndexOfColumn);
    model->SetTableSize(heights.Size(), KOVIndexOfRow);
    model->SetSizes(heights, widths);
    const KOVListValKOVISpecObject_var present = attributes->GetSpecObjectList(Keys::DrwTableCellList);
    for (int i = 1; i <= texts.Size(); ++i)
        if (!(present[i] == texts[i])) attributes->SetSpecObject(Keys::DrwTableCellList, texts[i], i);
    return KOVCheckSuccess(model->SetCellAttributes(words)) ? S_OK : E_UNEXPECTED;
}

// --- what the operations share

/// What the answer of an application means for a change that it was asked about.
HRESULT ToResult(HRESULT answer)
{
    if (answer == S_OK) return S_OK;
    return KOVCheckSuccess(answer) ? E_FAIL : E_UNEXPECTED;
}

/// The application that watches over the table; null when none does.
HRESULT GetWatcher(KOVIDrwTableModel* model, KOVIDftTableAppExtension_var& watcher)
{
    return KOVCheckSuccess(model->GetApplicativeExtension(watcher)) ? S_OK : E_UNEXPECTED;
}

/// As displayed: a table that is written back is not inverted any more, and its rows are rows as before.
KOVTableGrid GetGrid(KOVBaseUnknown* table)
{
    const KOVTableGrid grid = KOVReadTableGrid(KOVISpecAttrAccess_var(table));
    return {grid.GetNbRows(), grid.GetNbColumns(), 0};
}

/// Adds the texts of merged cells to others.
void CollectMergedTexts(const KOVAnnTable_var& lines, std::unordered_set<const KOVBaseUnknown*>& texts)
{
    for (int row = 1; row <= lines->GetNbRows(); ++row)
        for (int column = 1; column <= lines->GetNbColumns(); ++column) {
            const KOVAnnTableCell_var cell = lines->GetCell(row, column);
            const KOVBaseUnknown_var text = cell->GetMergeLinks() ? cell->GetFeature() : nullptr;
            if (text) texts.insert(text->GetImpl());
        }
}

/// Wraps some texts of a table to the columns and blocks that they stand in now.
void WrapTexts(KOVBaseUnknown* table, const KOVAnnTable_var& lines,
               const std::unordered_set<const KOVBaseUnknown*>& texts)
{
    for (int row = 1; !texts.empty() && row <= lines->GetNbRows(); ++row)
        for (int column = 1; column <= lines->GetNbColumns(); ++column) {
            const KOVBaseUnknown_var text = lines->GetCell(row, column)->GetFeature();
            if (text && texts.count(text->GetImpl())) KOVWrapTableTexts(table, {{row, column}, 1, 1});
        }
}

/// Makes room in the numbers of leaders for new rows, and wraps these to the columns that they stand in now.
void TakeOverRows(KOVIDrwTableModel* model, const KOVTableGrid& before, int first, int count)
{
    const KOVTableGrid grid = GetGrid(model);
    KOVRenumberTableLeaders(model, before, grid, [=](KOVDrwTableIndex kind, int line) {
        return kind == KOVIndexOfRow && line >= first ? line + count : line;
    });
    if (model->GetWrappingActivation()) KOVWrapTableTexts(model, {{first, 1}, count, grid.GetNbColumns()});
}

} // namespace

// --- moves, imports and copies

HRESULT KOVEDrwTableModel::MoveLines(KOVDrwTableIndex kind, int first, int count, int target)
{
    const bool isRow = kind == KOVIndexOfRow;
    const char* const moved = isRow ? "rows" : "columns";
    const KOVTracedObject traced(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(
        Trace, isRow ? "KOVEDrwTableModel::MoveRow" : "KOVEDrwTableModel::MoveColumn",
        "Moving %s in table name=%s @=%X\n", moved, traced.Name(), traced.Address());
    if (!KOVCheckHandle(KOVISpecAttrAccess_var(this))) return E_UNEXPECTED;
    const int size = GetGrid(this).GetCount(kind);
    if (!KOVCheckTrue(count >= 1 && first >= 1 && count <= size - first + 1) ||
        !KOVCheckTrue(target >= 1 && target <= size - count + 1) ||
        !KOVCheckTrue(target < first || target >= first + count))
        return E_INVALIDARG;
    Trace.Print("%sMoving %s [%d; %d] to %d\n", KOVDibIndentation(), moved, first, first + count - 1, target);
    KOVIDftTableAppExtension_var watcher;
    if (Failed(GetWatcher(this, watcher))) return E_UNEXPECTED;
    if (watcher) {
        const HRESULT answer =
            isRow ? watcher->CanMoveRows(first, count, target) : watcher->CanMoveColumns(first, count, target);
        if (const HRESULT result = ToResult(answer); Failed(result)) return result;
    }
    const KOVTableGrid before = GetGrid(this);
    const KOVAnnTable_var lines = TakeSnapshot(this);
    if (!KOVCheckHandle(lines)) return E_INVALIDARG;
    const KOVUpdateRun run;
    // Only blocks that are torn apart, or changed their columns, have other widths now.
    std::unordered_set<const KOVBaseUnknown*> mergedTexts;
    CollectMergedTexts(lines, mergedTexts);
    if (!KOVCheckSuccess(isRow ? lines->MoveRows(first, count, target) : lines->MoveColumns(first, count, target)))
        return E_UNEXPECTED;
    CollectMergedTexts(lines, mergedTexts);
    const HRESULT result = WriteSnapshot(this, lines, true);
    KOVRenumberTableLeaders(this, before, GetGrid(this), [=](KOVDrwTableIndex each, int line) {
        if (each != kind) return line;
        if (line >= first && line < first + count) return line - first + target;
        if (line >= target && line < first) return line + count;
        return line >= first + count && line < target + count ? line - count : line;
    });
    if (GetWrappingActivation()) WrapTexts(this, lines, mergedTexts);
    if (watcher && Succeeded(result))
        isRow ? watcher->OnRowsMoved(first, count, target) : watcher->OnColumnsMoved(first, count, target);
    return result;
}

HRESULT KOVEDrwTableModel::ImportRowFrom(KOVBaseUnknown* source, int sourceRow, int targetRow)
{
    const KOVTracedObject traced(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwTableModel::ImportRowFrom",
                                            "Moving rows in table name=%s @=%X\n", traced.Name(), traced.Address());
    if (!KOVCheckPointer(source) || !KOVCheckTrue(!IsEqual(source)) || !KOVCheckHandle(KOVIDrwTableModel_var(source)))
        return E_INVALIDARG;
    KOVTableGrid before = GetGrid(this), sourceBefore = GetGrid(source);
    // A table keeps at least one row.
    if (!KOVCheckTrue(sourceBefore.Has(KOVIndexOfRow, sourceRow) && sourceBefore.GetNbRows() > 1) ||
        !KOVCheckTrue(targetRow >= 1 && targetRow <= before.GetNbRows() + 1 && before.GetNbRows() < KOVMaxTableLines))
        return E_INVALIDARG;
    if (!KOVCheckTrue(before.GetNbColumns() == sourceBefore.GetNbColumns())) return E_UNEXPECTED;
    KOVIDftTableAppExtension_var watcher;
    if (Failed(GetWatcher(this, watcher))) return E_UNEXPECTED;
    if (watcher)
        if (const HRESULT result = ToResult(watcher->CanImportRow(source, sourceRow, targetRow)); Failed(result))
            return result;

    // An application may have changed them.
    before = GetGrid(this), sourceBefore = GetGrid(source);
    if (!KOVCheckTrue(sourceBefore.GetNbRows() > 1)) return E_UNEXPECTED;
    const KOVAnnTable_var sourceLines = TakeSnapshot(source), lines = TakeSnapshot(this);
    if (!KOVCheckHandle(sourceLines) || !KOVCheckHandle(lines)) return E_INVALIDARG;
    const KOVUpdateRun run;
    if (!KOVCheckSuccess(lines->MoveRowsFrom(sourceLines.Get(), sourceRow, targetRow, 1))) return E_UNEXPECTED;
    const HRESULT result = WriteSnapshot(this, lines, true), sourceResult = WriteSnapshot(source, sourceLines, true);
    TakeOverRows(this, before, targetRow, 1);
    KOVRenumberTableLeaders(source, sourceBefore, GetGrid(source), [=](KOVDrwTableIndex kind, int line) {
        if (kind != KOVIndexOfRow || line < sourceRow) return line;
        return line == sourceRow ? 0 : line - 1;
    });
    if (watcher && Succeeded(result) && Succeeded(sourceResult)) watcher->OnRowImported(source, sourceRow, targetRow);
    return Failed(result) ? result : sourceResult;
}

HRESULT KOVEDrwTableModel::CopyRowsFrom(KOVBaseUnknown* source, int firstSourceRow, int targetRow, int count)
{
    const KOVTracedObject traced(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwTableModel::CopyRowsFrom",
                                            "Copying rows in table name=%s @=%X\n", traced.Name(), traced.Address());
    if (!KOVCheckTrue(count > 0) || !KOVCheckPointer(source) || !KOVCheckTrue(!IsEqual(source))) return E_INVALIDARG;
    const KOVIDrwTableModel_var sourceModel(source);
    if (!KOVCheckHandle(sourceModel)) return E_INVALIDARG;
    if (!KOVCheckTrue(sourceModel->GetInvertMode() == 0) || !KOVCheckTrue(GetInvertMode() == 0)) return E_UNEXPECTED;
    KOVTableGrid before = GetGrid(this);
    const KOVTableGrid sourceGrid = GetGrid(source);
    const int rows = before.GetNbRows();
    if (targetRow == 0) targetRow = rows + 1;
    if (!KOVCheckTrue(firstSourceRow >= 1 && count <= sourceGrid.GetNbRows() - firstSourceRow + 1) ||
        !KOVCheckTrue(targetRow >= 1 && targetRow <= rows + 1 && count <= KOVMaxTableLines - rows))
        return E_INVALIDARG;
    if (!KOVCheckTrue(before.GetNbColumns() == sourceGrid.GetNbColumns())) return E_UNEXPECTED;
    KOVIDftTableAppExtension_var watcher;
    if (Failed(GetWatcher(this, watcher))) return E_UNEXPECTED;
    if (watcher)
        if (const HRESULT result = ToResult(watcher->CanCopyRows(source, firstSourceRow, targetRow, count));
            Failed(result))
            return result;

    before = GetGrid(this);
    const KOVAnnTable_var sourceLines = TakeSnapshot(source), lines = TakeSnapshot(this);
    if (!KOVCheckHandle(sourceLines) || !KOVCheckHandle(lines)) return E_INVALIDARG;
    const KOVUpdateRun run;
    if (!KOVCheckSuccess(lines->CopyRowsFrom(sourceLines.Get(), firstSourceRow, targetRow, count))) return E_UNEXPECTED;
    const HRESULT result = WriteSnapshot(this, lines, false);
    TakeOverRows(this, before, targetRow, count);
    if (watcher && Succeeded(result)) watcher->OnRowsCopied(source, firstSourceRow, targetRow, count);
    return result;
}

// --- splitting

namespace {

/// Gives a new table what another one has beside its cells.
void CopyTableSettings(KOVBaseUnknown* source, const KOVIDrwTable_var& target)
{
    const KOVIDrwTable_var table(source);
    const KOVIDrwTableModel_var model(source), targetModel = target;
    int anchor = 1, reference = 0;
    table->GetAnchorPoint(anchor);
    target->SetAnchorPoint(anchor);
    double x = 0, y = 0;
    table->GetPosition(x, y);
    target->SetPosition(x, y);
    target->SetOrientation(table->GetOrientation());
    table->GetOrientationReference(reference);
    target->SetOrientationReference(reference);

    const KOVIVisProperties_var look(source), targetLook = target;
    KOVVisPropertiesValues values;
    if (look && targetLook &&
        Succeeded(look->GetPropertiesAtt(values, KOVVPAllLineProperties, KOVGeometryLine, KOVPartBody)))
        targetLook->SetPropertiesAtt(values, KOVVPAllLineProperties, KOVGeometryLine, KOVPartBody);

    auto blanking = KOVBlankingDefault;
    auto scaleMode = KOVDrwScaleMode(0);
    bool autoFlip = false;
    if (Succeeded(model->GetBlankingMode(blanking))) targetModel->SetBlankingMode(blanking);
    if (model->GetScaleMode(scaleMode) == S_OK) targetModel->SetScaleMode(scaleMode);
    if (Succeeded(model->GetAutoFlip(autoFlip))) targetModel->SetAutoFlip(autoFlip);
}

/// Leaders go with the rows on which they begin.
void ShareLeaders(KOVBaseUnknown* table, const KOVIDrwTable_var& newTable, const KOVTableGrid& before, int firstRow)
{
    const KOVTableGrid grid = GetGrid(table), newGrid = GetGrid(newTable.GetObject());
    auto stays = [=](KOVDrwTableIndex kind, int line) { return kind == KOVIndexOfRow && line >= firstRow ? 0 : line; };
    auto goes = [=](KOVDrwTableIndex kind, int line) {
        return kind == KOVIndexOfColumn ? 0 : std::max(line - firstRow + 1, 0);
    };
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(KOVIDrwEltWithLeader_var(table))) {
        const int anchor = leader ? leader->GetStoredAnchorPoint() : 0;
        const int newAnchor = KOVRenumberTableAnchor(anchor, before, newGrid, goes);
        if (KOVRenumberTableAnchor(anchor, before, grid, stays) || !newAnchor) continue;
        KOVTakeLeader(newTable.GetObject(), Keys::DrwAnnotationComponentLeaderList, leader);
        leader->SetAnchorPoint(newAnchor);
    }
    KOVRenumberTableLeaders(table, before, grid, stays);
}

} // namespace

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
    if (!KOVCheckTrue(row >= 2 && row <= GetGrid(this).GetNbRows())) return E_FAIL;
    KOVIDftTableAppExtension_var watcher;
    if (Failed(GetWatcher(this, watcher))) return E_UNEXPECTED;
    if (watcher)
        if (const HRESULT result = ToResult(watcher->CanSplit(row)); Failed(result)) return result;
    if (!GetWrappingActivation()) KOVWrapTableTexts(this);

    const KOVAnnTable_var lines = TakeSnapshot(this), newLines(new KOVAnnTable);
    if (!KOVCheckHandle(lines)) return E_INVALIDARG;
    const KOVTableGrid before = GetGrid(this);
    const int count = before.GetNbRows() - row + 1;
    newLines->AddColumns(lines->GetNbColumns());
    if (!KOVCheckSuccess(newLines->MoveRowsFrom(lines.Get(), row, 1, count))) return E_FAIL;
    for (int column = 1; column <= lines->GetNbColumns(); ++column)
        newLines->GetColumn(column)->SetSize(lines->GetColumn(column)->GetSize());

    const KOVUpdateRun run;
    double x = 0, y = 0;
    table->GetPosition(x, y);
    KOVIDrwTable_var made;
    factory->CreateTable({x, y}, 1, 1, {KOVUnicodeString()}, made);
    if (!made) {
        KOVCheckMessage("New Table creation failed");
        return E_UNEXPECTED;
    }
    // Margins change the sizes of columns, so they come before these.
    const KOVTableMargins margins = KOVReadTableMargins(KOVISpecAttrAccess_var(this));
    made->SetMargins(margins.leftRight, margins.topBottom);
    KOVIDrwTableModel_var(made)->SetWrappingActivation();
    KOVListValKOVBaseUnknown_var cells;
    made->GetCells(cells);
    for (const KOVBaseUnknown_var& cell : cells) KOVAnnModelToolbox::DeleteSpec(cell.GetObject());

    const HRESULT newResult = WriteSnapshot(made.GetObject(), newLines, true),
                  result = WriteSnapshot(this, lines, true);
    for (KOVBaseUnknown* piece : {made.GetObject(), static_cast<KOVBaseUnknown*>(this)}) KOVWrapTableTexts(piece);
    CopyTableSettings(this, made);
    ShareLeaders(this, made, before, row);
    if (watcher && Succeeded(newResult) && Succeeded(result)) watcher->OnSplit(row, made.GetObject());
    newTable = made;
    return Failed(newResult) ? newResult : result;
}
