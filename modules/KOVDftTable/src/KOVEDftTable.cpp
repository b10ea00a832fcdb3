/*
 * Turns calls that name cells, rows and columns into calls on the KOVIDrwTable interface of the
 * same object. The class adds no fields: each call looks the interface up again, mostly through
 * Ask, which takes the operation as a member pointer and reports E_UNEXPECTED when the interface
 * can't be had. GetSize builds on Ask for the two measures that are returned by value.
 * SetCellPicture takes another path, through the selection of the table editor.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationAdapter.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwTable.h"
#include "KOVTableCells.h"
#include "KOVTableRange.h"
#include "TIEKOVIDftTable.h"

namespace {

/// The facade of tables for applications, which hands each operation on to the table.
class KOVEDftTable : public KOVDftAnnotationAdapter {
public:
    using KOVDftAnnotationAdapter::KOVDftAnnotationAdapter;
    using I = KOVIDrwTable;

    HRESULT GetNbRows(int& count) { return Ask(&I::GetNbRows, count); }
    HRESULT GetNbColumns(int& count) { return Ask(&I::GetNbColumns, count); }
    /// The text that is shown there, also for merged cells.
    KOVBaseUnknown_var GetCell(int row, int column)
    {
        const KOVIDrwTable_var table(this);
        const KOVBaseUnknown_var text = KOVCheckHandle(table) ? KOVGetShownText(table, {row, column}) : nullptr;
        return KOVCheckTrue(bool(text)) ? text : nullptr;
    }
    HRESULT ClearCell(int row, int column) { return Ask(&I::ClearCells, row, column, 1, 1); }
    HRESULT MergeCells(int firstRow, int firstColumn, int lastRow, int lastColumn)
    {
        // Only the order and the lower limits are tested here, since the counts below would
        // otherwise be zero or negative. The size of the table isn't compared.
        if (firstRow < 1 || firstColumn < 1 || lastRow < firstRow || lastColumn < firstColumn) return E_INVALIDARG;
        // The table wants counts instead of last cells: rows 2 to 4 become first row 2 and 4 - 2 +
        // 1 = 3 rows.
        return Ask(&I::MergeCells, firstRow, firstColumn, lastRow - firstRow + 1, lastColumn - firstColumn + 1);
    }
    HRESULT UnmergeCells(int row, int column) { return Ask(&I::UnmergeCells, row, column); }
    HRESULT AddRow(int position) { return Ask(&I::AddRow, position, KOVListValKOVUnicodeString()); }
    HRESULT AddColumn(int position) { return Ask(&I::AddColumn, position, KOVListValKOVUnicodeString()); }
    HRESULT DeleteRow(int row) { return Ask(&I::DeleteRow, row); }
    HRESULT DeleteColumn(int column) { return Ask(&I::DeleteColumn, column); }
    HRESULT SetRowHeight(int row, double height) { return Ask(&I::SetRowHeight, float(height), row, 1); }
    double GetRowHeight(int row) { return GetSize(&I::GetRowHeight, row); }
    HRESULT SetColumnWidth(int column, double width) { return Ask(&I::SetColumnWidth, float(width), column, 1); }
    double GetColumnWidth(int column) { return GetSize(&I::GetColumnWidth, column); }
    HRESULT SetVerticalJustification(int row, int column, int justification);
    HRESULT GetVerticalJustification(int row, int column, int& justification);
    HRESULT SetCellPicture(int row, int column, const KOVBaseUnknown_var& picture);

private:
    // Parameters and Values are deduced apart, so a literal can convert to the type the operation
    // wants, while an int& result is still forwarded by reference.
    template <class... Parameters, class... Values>
    HRESULT Ask(HRESULT (I::*operation)(Parameters...), Values&&... values)
    {
        const KOVIDrwTable_var table(this);
        return KOVCheckPointer(table.Get()) ? (*table.*operation)(std::forward<Values>(values)...) : E_UNEXPECTED;
    }
    double GetSize(HRESULT (I::*read)(int, float&), int line)
    {
        float size = 0;
        // A failed read gives 0, so callers can't tell it from a size of 0.
        return KOVCheckSuccess(Ask(read, line, size)) ? size : 0;
    }
};

// The vertical place is the last part of an anchor code, which counts the columns of a 3 x 3 grid downwards.

HRESULT KOVEDftTable::SetVerticalJustification(int row, int column, int justification)
{
    if (justification < 0 || justification > 2) return E_INVALIDARG;
    // The result of the read isn't tested; 1 is what counts if the call leaves the anchor
    // untouched.
    int anchor = 1;
    Ask(&I::GetCellTextAnchor, row, column, anchor);
    // Steps back to the top of the anchor's column, then down. With anchor 5 and justification 2:
    // 5 - 4 % 3 = 4, and 4 + 2 = 6.
    return Ask(&I::SetCellTextAnchor, row, column, anchor - (anchor - 1) % 3 + justification);
}

HRESULT KOVEDftTable::GetVerticalJustification(int row, int column, int& justification)
{
    int anchor = 0;
    if (!KOVCheckSuccess(Ask(&I::GetCellTextAnchor, row, column, anchor))) return E_UNEXPECTED;
    // Anchor 6 gives 5 % 3 = 2. For a code that is no anchor, the caller's value stays as it was
    // and the result is still S_OK, so callers should set it beforehand.
    if (KOVIsAnchor(anchor)) justification = (anchor - 1) % 3;
    return S_OK;
}

/// A picture that is refused leaves its cell selected, for the user to choose another.
HRESULT KOVEDftTable::SetCellPicture(int row, int column, const KOVBaseUnknown_var& picture)
{
    const KOVIDftTableEditor_var editor(this);
    if (!KOVCheckHandle(picture) || !KOVCheckHandle(editor)) return E_UNEXPECTED;
    // The order matters: SetPicture is given no cell, so the cell has to be selected first. The &&
    // chain stops at the first failure, which is why the reset is skipped then.
    const bool isSet = KOVCheckSuccess(editor->SelectCells(row, column, row, column)) &&
                       KOVCheckSuccess(editor->SetPicture(picture.GetObject())) &&
                       KOVCheckSuccess(editor->ResetSelection());
    return isSet ? S_OK : E_UNEXPECTED;
}

} // namespace

KOV_TIE(KOVIDftTable, KOVEDftTable, "DrwTable")
