#include "KOVTableRange.h"
#include "KOVCheck.h"
#include "KOVIDftTableEditor.h"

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
    return KOVCheckHandle(editor) &&
                   KOVCheckSuccess(editor->GetSelection(first.row, first.column, last.row, last.column))
               ? S_OK
               : E_UNEXPECTED;
}
