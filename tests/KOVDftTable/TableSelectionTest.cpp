/*
 * Checks which cells of a table count as selected, which one has the focus, and who is told when
 * this changes. Each test builds a table through Make, which also keeps it in table_ for merging
 * and deleting, then acts on the editor and usually compares the short text from Show. Observer
 * and Watcher write into a shared log, so the test on notification empties it with TakeLog before
 * it acts. Rows and columns count from 1, and 0 stands for no selection.
 */
#include "KOVCheck.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVKeptTableSelection.h"
#include "KOVMath2D.h"
#include "KOVTrace.h"
#include "StubKOVIDftTableAppExtension.h"
#include "StubKOVIDrwSelectionObserver.h"
#include "TestDrawing.h"

KOV_TEST_TYPE(WatcherType, "AnnCallout")

namespace {

class Watcher : public StubKOVIDftTableAppExtension<> {
public:
    using StubKOVIDftTableAppExtension::StubKOVIDftTableAppExtension;
    void OnCellsSelected(int firstRow, int firstColumn, int lastRow, int lastColumn) override
    {
        // The four numbers follow without separators, so a selection from 2,2 to 3,3 reads
        // told2233 and a dropped one told0000.
        KOVUnicodeString cells = "told";
        for (const int number : {firstRow, firstColumn, lastRow, lastColumn})
            cells += KOVUnicodeString::BuildFromNum(number);
        Note(cells);
    }
};
KOV_BOA(KOVIDftTableAppExtension, Watcher, WatcherType)

/// Notes its name and, if it has one, the focus of an editor.
class Observer : public StubKOVIDrwSelectionObserver<> {
public:
    explicit Observer(const char* name, KOVIDftTableEditor* editor = nullptr) : name_(name), editor_(editor) {}
    void SelectionChanged() override
    {
        int row = 0, column = 0;
        // The focus is read while the change is being told, so the log shows whether the editor
        // already has its new state when it calls its observers.
        if (editor_) editor_->GetFocusCell(row, column);
        Note(name_ + (editor_ ? KOVUnicodeString::BuildFromNum(10 * row + column) : ""));
    }

private:
    const KOVUnicodeString name_;
    KOVIDftTableEditor* const editor_;
};

class TableSelection : public TestDrawing {
protected:
    KOVIDftTableEditor_var Make(int rows, int columns)
    {
        // A second call puts another table in table_, so a later merge through table_ goes to the
        // newest table and no longer to the one an earlier editor belongs to.
        KOVIAnnBaseFactory_var(view_)->CreateTable({5, 6}, rows, columns,
                                                   KOVListValKOVUnicodeString(rows * columns, "x"), table_);
        return table_;
    }
    /// First and last cell, and the one in focus, as "11-23 f12".
    static std::string Show(const KOVIDftTableEditor_var& editor)
    {
        int r1 = -1, c1 = -1, r2 = -1, c2 = -1, row = -1, column = -1;
        EXPECT_EQ(editor->GetSelection(r1, c1, r2, c2), S_OK);
        EXPECT_EQ(editor->GetFocusCell(row, column), S_OK);
        EXPECT_EQ(editor->HasSelection(), r1 != 0);
        return std::to_string(10 * r1 + c1) + "-" + std::to_string(10 * r2 + c2) + " f" +
               std::to_string(10 * row + column);
    }

    KOVIDrwTable_var table_;
};

TEST_F(TableSelection, TakesMergedCellsWhole)
{
    const KOVIDftTableEditor_var editor = Make(4, 3);
    EXPECT_EQ(Show(editor), "0-0 f0");
    ASSERT_EQ(table_->MergeCells(1, 2, 2, 1), S_OK);
    // The focus lands in the corner of the widened block where the call began: 4,1 to 2,3 runs
    // upwards and to the right, so the block is 1,1 to 4,3 and the focus is its lower left cell
    // 4,1.
    const struct {
        int row1, column1, row2, column2;
        const char* selected;
    } cases[] = {
        {2, 1, 2, 1, "21-21 f21"}, {2, 1, 2, 2, "11-22 f11"}, {2, 2, 2, 1, "11-22 f12"},
        {3, 3, 1, 1, "11-33 f33"}, {4, 1, 2, 3, "11-43 f41"},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(editor->SelectCells(each.row1, each.column1, each.row2, each.column2), S_OK);
        EXPECT_EQ(Show(editor), each.selected);
    }
    EXPECT_EQ(editor->SelectAllCells(), S_OK);
    EXPECT_EQ(Show(editor), "11-43 f11");
}

TEST_F(TableSelection, IsTraced)
{
    const KOVIDftTableEditor_var editor = Make(2, 2);
    std::string told;
    KOVTrace::Activate("DRW_TableSelection");
    KOVTrace::Redirect(&told);
    editor->SelectAllCells();
    KOVTrace::Redirect(nullptr);
    KOVTrace::Activate("DRW_TableSelection", false);
    EXPECT_EQ(told.find("-> KOVEDftTableEditor::SelectAllCells: \n  name="), 0u) << told;
    EXPECT_NE(told.find("\n  first row=1 last row=2 first column=1 last column=2\n"), told.npos) << told;
}

TEST_F(TableSelection, IsWidenedOnce)
{
    const KOVIDftTableEditor_var editor = Make(4, 2);
    // The merged cells overlap like bricks: rows 1-2 and 3-4 in column 1, rows 2-3 in column 2.
    // Selecting row 2 grows to rows 1-3, and the cell 3,1 that this newly touches doesn't pull in
    // row 4.
    for (const auto& [row, column] : {std::pair(1, 1), {2, 2}, {3, 1}})
        ASSERT_EQ(table_->MergeCells(row, column, 2, 1), S_OK);
    EXPECT_EQ(editor->SelectCells(2, 1, 2, 2), S_OK);
    EXPECT_EQ(Show(editor), "11-32 f11");

    {
        // Restoring at the end of the block must not widen again: 1,1 to 3,2 passed through
        // SelectCells once more would reach row 4 through cell 3,1.
        const KOVKeptTableSelection kept(table_.GetObject());
        editor->SelectCells(4, 2, 4, 2);
    }
    EXPECT_EQ(Show(editor), "11-32 f11");
}

TEST_F(TableSelection, TakesWholeRowsAndColumns)
{
    const KOVIDftTableEditor_var editor = Make(5, 3);
    EXPECT_EQ(editor->SelectRows(4, 2), S_OK);
    EXPECT_EQ(Show(editor), "21-43 f41");
    EXPECT_EQ(editor->SelectColumns(2, 3), S_OK);
    EXPECT_EQ(Show(editor), "12-53 f12");

    ASSERT_EQ(table_->MergeCells(2, 1, 2, 1), S_OK);
    // Row 2 isn't widened here: cell 2,1 reaches into row 3, yet row 2 alone is selected, and the
    // focus passes on to 2,2.
    editor->SelectRows(2, 2);
    EXPECT_EQ(Show(editor), "21-23 f22") << "the focus is on a cell that lies in this row alone";
    ASSERT_EQ(table_->MergeCells(1, 2, 3, 2), S_OK);
    editor->SelectRows(2, 2);
    EXPECT_EQ(Show(editor), "21-33 f21") << "no cell lies in this row alone";
    editor->SelectColumns(3, 3);
    EXPECT_EQ(Show(editor), "13-53 f43");

    const KOVIDftTableEditor_var title = Make(2, 3);
    ASSERT_EQ(table_->MergeCells(1, 1, 1, 2), S_OK);
    title->SelectRows(1, 1);
    EXPECT_EQ(Show(title), "11-13 f13");
}

TEST_F(TableSelection, IsLostWhenCellsOutsideAreWanted)
{
    const KOVCheckLog log;
    const KOVIDftTableEditor_var editor = Make(2, 3);
    auto refuse = [&](HRESULT (KOVIDftTableEditor::*select)(int, int), int first, int last, const char* message) {
        // Selecting everything first shows that a refused call drops the selection that was there,
        // rather than leaving it.
        editor->SelectAllCells();
        EXPECT_EQ((editor.Get()->*select)(first, last), E_INVALIDARG);
        EXPECT_EQ(Show(editor), "0-0 f0");
        EXPECT_EQ(log.GetFailures().back().expression, message);
    };
    refuse(&KOVIDftTableEditor::SelectRows, 0, 1, "iFirst is invalid!");
    refuse(&KOVIDftTableEditor::SelectRows, 1, 3, "iLast is invalid!");
    refuse(&KOVIDftTableEditor::SelectColumns, 4, 1, "iFirst is invalid!");
    for (const auto& [row, column] : {std::pair(0, 1), {1, 0}, {3, 1}, {1, 4}}) {
        editor->SelectAllCells();
        EXPECT_EQ(editor->SelectCells(1, 1, row, column), E_INVALIDARG);
        EXPECT_EQ(Show(editor), "0-0 f0");
    }
}

TEST_F(TableSelection, HasOneCellInFocus)
{
    const KOVIDftTableEditor_var editor = Make(3, 3);
    const KOVCheckLog log;
    // Without a selection there is no cell to focus, so 0,0 is accepted and 1,1 is not.
    EXPECT_EQ(editor->SetFocusCell(0, 0), S_OK);
    EXPECT_EQ(editor->SetFocusCell(1, 1), E_INVALIDARG);
    editor->SelectCells(2, 2, 3, 3);
    EXPECT_EQ(editor->SetFocusCell(2, 3), S_OK);
    EXPECT_EQ(editor->SetFocusCell(1, 2), E_INVALIDARG);
    EXPECT_EQ(Show(editor), "22-33 f23");
}

TEST_F(TableSelection, IsToldToObserversAndTheApplication)
{
    const KOVIDftTableEditor_var editor = Make(3, 3);
    ASSERT_EQ(KOVIDrwTableModel_var(table_)->SetApplicativeExtension(Add(WatcherType).GetObject()), S_OK);
    const KOVIDrwSelectionObserver_var first(new Observer("first", editor.Get())), second(new Observer("second"));
    KOVIDrwSelectionObserver_var gone(new Observer("gone"));
    // first is added twice but hears once, and gone isn't heard after its last handle is released,
    // so the editor doesn't keep its observers alive.
    for (const KOVIDrwSelectionObserver_var& observer : {first, gone, second, first})
        EXPECT_EQ(editor->AddSelectionObserver(observer.GetObject()), S_OK);
    gone = nullptr;
    TakeLog();
    editor->SelectCells(2, 2, 3, 3);
    EXPECT_EQ(TakeLog(), "first22 second told2233 ");
    // The same cells again are told to the application but not to the observers.
    editor->SelectCells(2, 2, 3, 3);
    EXPECT_EQ(TakeLog(), "told2233 ");
    // A moved focus is told to the observers alone, and just once, since the second call changes
    // nothing.
    editor->SetFocusCell(3, 3);
    editor->SetFocusCell(3, 3);
    EXPECT_EQ(TakeLog(), "first33 second ");
    EXPECT_EQ(editor->RemoveSelectionObserver(first.GetObject()), S_OK);
    editor->ResetSelection();
    EXPECT_EQ(TakeLog(), "second told0000 ");

    const KOVCheckLog log;
    EXPECT_EQ(editor->AddSelectionObserver(nullptr), E_UNEXPECTED);
    EXPECT_EQ(editor->RemoveSelectionObserver(nullptr), E_UNEXPECTED);
}

TEST_F(TableSelection, ComesBackAfterAWhile)
{
    const KOVIDftTableEditor_var editor = Make(4, 3);
    editor->SelectCells(4, 3, 3, 2);
    {
        const KOVKeptTableSelection kept(table_.GetObject());
        editor->SelectCells(1, 1, 1, 1);
    }
    EXPECT_EQ(Show(editor), "32-43 f43");
    {
        const KOVKeptTableSelection kept(table_.GetObject());
        table_->DeleteRow(1);
    }
    EXPECT_EQ(Show(editor), "0-0 f0") << "the table has no fourth row";
}

} // namespace
