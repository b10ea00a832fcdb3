/*
 * Finds the cell that is shown at a place of a table, its text, and the range covered by the whole
 * table or by the editor's selection.
 */
#include "KOVTableRange.h"
#include "KOVCheck.h"
#include "KOVIDftTableEditor.h"

KOVTableCell KOVFindShownCell(const KOVIDrwTable_var& table, KOVTableCell cell)
{
    KOVTableBlock block;
    // Starts as the cell itself, which is thus the answer when the lookup writes nothing.
    KOVTableCell shown = cell;
    table->GetMergeInfos(cell.row, cell.column, block.first.row, block.first.column, block.nbRows, block.nbColumns,
                         shown.row, shown.column);
    return shown;
}

KOVBaseUnknown_var KOVGetShownText(const KOVIDrwTable_var& table, KOVTableCell cell)
{
    const KOVTableCell shown = KOVFindShownCell(table, cell);
    KOVBaseUnknown_var text;
    table->GetCell(shown.row, shown.column, text);
    return text;
}

KOVTableRange KOVTableRange::GetAll(const KOVIDrwTable_var& table)
{
    KOVTableRange all{{1, 1}, {}};
    table->GetNbRows(all.last.row);
    table->GetNbColumns(all.last.column);
    return all;
}

HRESULT KOVTableRange::ReadSelection(KOVBaseUnknown* table)
{
    const KOVIDftTableEditor_var editor(table);
    // Without an editor nothing is read. The two corners are stored as the editor gives them,
    // without sorting.
    return KOVCheckHandle(editor) &&
                   KOVCheckSuccess(editor->GetSelection(first.row, first.column, last.row, last.column))
               ? S_OK
               : E_UNEXPECTED;
}
