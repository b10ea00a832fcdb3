/*
 * Runs the editing actions of a drawing table through its editor and compares return codes, cell
 * texts, selection, sizes and drawn output. A test calls Make, which fills the table_ that the
 * helpers read, then selects cells, since the actions work on the current selection, and checks
 * the outcome, often as the one string that Show builds. Watcher and SecondFace play the
 * application that is asked before a change; what they refuse is steered by the global refused,
 * and onRowsMoved lets a test act in the middle of a move. Both globals are put back after a test.
 * PictureInCell builds on the same fixture for cells that hold a picture instead of a text, and
 * ends with random edits after which the screen must match a newly built drawing.
 */
#include "ExpectNear.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIActivate.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnImageStreamEditor.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVMath2D.h"
#include "KOVPrint.h"
#include "KOVVisManager.h"
#include "MakeVectorImage.h"
#include "StubKOVIAnnTableAppExtension.h"
#include "StubKOVIDftTableAppExtension.h"
#include "StubKOVIDrwSelectionObserver.h"
#include "TestDrawing.h"
#include <functional>
#include <random>

KOV_TEST_TYPE(WatcherType, "AnnCallout")

namespace {

/// Allows everything but what it is told to refuse.
const char* refused = "";
// Compares the characters, not the pointers, so a test can assign a plain literal to refused. One
// action at a time can be refused.
bool Allows(const char* action) { return std::string(refused) != action; }
/// What it does itself when rows were moved.
std::function<void()> onRowsMoved;

// The application as the editor sees it. The refusals are tied to single cells, rows or columns
// where possible, so a test can tell whether the editor asks about the whole selection or just
// about its first line. What isn't overridden here is answered by the stub.
class Watcher : public StubKOVIDftTableAppExtension<> {
public:
    using StubKOVIDftTableAppExtension::StubKOVIDftTableAppExtension;
    // Row and column are packed into one number, so 22 is row 2, column 2. Other cells of the
    // small tables used with it may be cleared whatever refused says.
    bool CanClearCell(int row, int column) override { return row * 10 + column != 22 || Allows("clear"); }
    // With rows 2 to 4 selected, the refused row 3 lies in the middle, so asking about the first
    // or last row alone would miss it.
    bool CanDeleteRow(int row) override { return row != 3 || Allows("delete row"); }
    bool CanDeleteColumn(int column) override { return column != 2 || Allows("delete column"); }
    // Comes into play after CanDeleteRow has agreed, hence its own word "loss": a test can let the
    // question pass and still stop the deletion itself.
    HRESULT BeforeDeleteRow(int) override { return Allows("loss") ? S_OK : E_FAIL; }
    HRESULT BeforeInsertRows(int, int) override { return Allows("insert") ? S_OK : E_FAIL; }
    HRESULT BeforeInsertColumns(int, int) override { return S_OK; }
    HRESULT BeforeDeleteColumn(int) override { return S_OK; }
    HRESULT BeforeSetColumnWidth(float, int column, int) override
    {
        // The condition of ?: is the whole || expression, so column 2 alone can fail, and the
        // other columns get S_OK even while "width" is refused.
        return column != 2 || Allows("width") ? S_OK : E_FAIL;
    }
    // The refusal is S_FALSE, which counts as success for SUCCEEDED. The editor has to compare
    // with S_OK to notice it, and AskTheApplication expects E_FAIL from MoveSelection in that
    // case.
    HRESULT CanMoveRows(int, int, int) override { return Allows("move") ? S_OK : S_FALSE; }
    void OnRowsMoved(int, int, int) override
    {
        // Most tests leave the function empty, and calling an empty std::function throws
        // std::bad_function_call.
        if (onRowsMoved) onRowsMoved();
    }
};
// A second interface on the same object, for the question about inserting columns. Watcher agrees
// in BeforeInsertColumns, so when an insertion of columns is refused the answer comes from here.
class SecondFace : public StubKOVIAnnTableAppExtension<> {
public:
    using StubKOVIAnnTableAppExtension::StubKOVIAnnTableAppExtension;
    bool CanInsertColumn(int) override { return Allows("insert column"); }
};
// Both interfaces are tied to WatcherType, so the single object that Watch adds answers through
// either of them.
KOV_BOA(KOVIDftTableAppExtension, Watcher, WatcherType)
KOV_BOA(KOVIAnnTableAppExtension, SecondFace, WatcherType)

class Observer : public StubKOVIDrwSelectionObserver<> {
public:
    // Writes into the same log as the events of the table, so TakeLog shows the order of both.
    void SelectionChanged() override { Note("changed"); }
};

// Keeps the table under test and the helpers to make, watch and describe it.
class TableActions : public TestDrawing {
protected:
    // The globals outlive the fixture. A refusal left over would spoil the next test, and
    // onRowsMoved may hold a reference to a local variable of the test that has just ended.
    void TearDown() override
    {
        refused = "";
        onRowsMoved = nullptr;
    }

    /// Cells "a1" to "c4".
    KOVIDftTableEditor_var Make(int rows, int columns)
    {
        // The texts go in row by row, the order in which CreateTable hands them to the cells: for
        // 3 rows and 2 columns a1, b1, a2, b2, a3, b3.
        KOVListValKOVUnicodeString texts;
        for (int row = 1; row <= rows; ++row)
            for (int column = 0; column < columns; ++column)
                texts.Append(std::string(1, char('a' + column)) + std::to_string(row));
        KOVIAnnBaseFactory_var(view_)->CreateTable({5, 6}, rows, columns, texts, table_);
        return table_;
    }
    // Works on the table that table_ holds now, so it has to come after Make.
    void Watch() { KOVIDrwTableModel_var(table_)->SetApplicativeExtension(Add(WatcherType).GetObject()); }
    /// The texts of all cells, and what is selected, as "a1,b1 a2,b2 [11-22]".
    std::string Show() const
    {
        KOVListValKOVBaseUnknown_var cells;
        table_->GetCells(cells);
        int columns = 0, r1 = 0, c1 = 0, r2 = 0, c2 = 0;
        table_->GetNbColumns(columns);
        std::string text;
        // The list counts from 1, so i % columns is 0 at the last cell of a row: with 2 columns,
        // cell 1 gives "a1," and cell 2 "b1 ". An empty cell leaves just its separator, which is
        // why an empty row of two reads ", ".
        for (int i = 1; i <= cells.Size(); ++i) {
            KOVUnicodeString characters;
            KOVIDrwText_var(cells[i])->GetStringAt(characters, 0, 0);
            text += characters.ConvertToUTF8() + (i % columns ? "," : " ");
        }
        // The corners start as 0, and a table without a selection is shown as [0-0].
        KOVIDftTableEditor_var(table_)->GetSelection(r1, c1, r2, c2);
        // Row and column share a number here too: [21-33] reaches from row 2, column 1 to row 3,
        // column 3. That stays readable as long as columns have one digit.
        return text + "[" + std::to_string(10 * r1 + c1) + "-" + std::to_string(10 * r2 + c2) + "]";
    }

    // The table made last. After a second Make an editor from the first one still belongs to the
    // earlier table, so a test has to take a new editor from here.
    KOVIDrwTable_var table_;
};

// As many lines are inserted as are selected, and they come before the first of them. The
// selection keeps its place and so covers the new lines.
TEST_F(TableActions, InsertBeforeTheSelectedLines)
{
    const KOVIDftTableEditor_var editor = Make(3, 2);
    EXPECT_EQ(editor->InsertRows(), S_OK);
    EXPECT_EQ(Show(), "a1,b1 a2,b2 a3,b3 , [0-0]") << "at the end, when nothing is selected";
    // Cells of rows 2 and 3 are selected, so two empty rows appear before the old row 2. One
    // column is enough to name the rows, and the selection stays one column wide.
    editor->SelectCells(2, 1, 3, 1);
    EXPECT_EQ(editor->InsertRows(), S_OK);
    EXPECT_EQ(Show(), "a1,b1 , , a2,b2 a3,b3 , [21-31]");
    // The table has 3 + 1 + 2 = 6 rows by now, hence the selection [12-62] around the new column.
    editor->SelectColumns(2, 2);
    EXPECT_EQ(editor->InsertColumns(), S_OK);
    EXPECT_EQ(Show(), "a1,,b1 ,, ,, a2,,b2 a3,,b3 ,, [12-62]");
}

// CheckCellsNumber takes the numbers of rows and columns the table would have, with 0 for the
// number it has already. Here 100 * 100 = 10000 cells and 166 * 60 = 9960 pass, while 100 * 101 =
// 10100 and 167 * 60 = 10020 don't.
TEST_F(TableActions, RefuseTooManyCells)
{
    const KOVIDftTableEditor_var editor = Make(100, 60);
    EXPECT_EQ(editor->CheckCellsNumber(0, 100), S_OK);
    EXPECT_EQ(editor->CheckCellsNumber(0, 101), E_FAIL);
    EXPECT_EQ(editor->CheckCellsNumber(166, 0), S_OK);
    EXPECT_EQ(editor->CheckCellsNumber(167, 0), E_FAIL);
    // The product is 2 to the power of 32, which wraps to 0 in 32 bits. The check must not be
    // fooled into taking that for a small table.
    EXPECT_EQ(editor->CheckCellsNumber(1 << 16, 1 << 16), E_FAIL);
    // 66 more rows make 166, the last number that fits; 67 make 167. Too many cells give S_FALSE
    // from the question but E_FAIL from the action.
    editor->SelectRows(1, 66);
    EXPECT_EQ(editor->CanInsertRows(), S_OK);
    editor->SelectRows(1, 67);
    EXPECT_EQ(editor->CanInsertRows(), S_FALSE);
    EXPECT_EQ(editor->InsertRows(), E_FAIL);
    // 60 + 41 = 101 columns of 100 rows are 10100 cells.
    editor->SelectColumns(1, 41);
    EXPECT_EQ(editor->CanInsertColumns(), S_FALSE);
    EXPECT_EQ(editor->InsertColumns(), E_FAIL);
    int rows = 0, columns = 0;
    table_->GetNbRows(rows);
    table_->GetNbColumns(columns);
    // The refused insertions must not have added a part of their lines: it is still 100 * 60.
    EXPECT_EQ(rows * columns, 6000);
}

// At least one row and one column must remain. After a deletion the selection moves to lines that
// exist, as the checks on its corners show.
TEST_F(TableActions, DeleteButNeverAll)
{
    const KOVIDftTableEditor_var editor = Make(4, 2);
    // Rows 2 to 4 are gone afterwards, so the selection falls back to row 1 in its full width.
    editor->SelectRows(2, 4);
    EXPECT_EQ(editor->DeleteRows(), S_OK);
    EXPECT_EQ(Show(), "a1,b1 [11-12]");

    Make(3, 3);
    const KOVIDftTableEditor_var other = table_;
    // The same selection can be deleted as a column but not as rows, because it touches all three
    // rows. CanDeleteSelection agrees as soon as one of the two readings works.
    other->SelectColumns(2, 2);
    EXPECT_TRUE(other->CanDeleteSelection());
    EXPECT_EQ(other->DeleteRows(), E_FAIL) << "a column holds cells of every row";
    EXPECT_EQ(other->DeleteColumns(), S_OK);
    EXPECT_EQ(Show(), "a1,c1 a2,c2 a3,c3 [12-32]");
    // DeleteRows takes the whole rows that the selected cells lie in, so c1 and c2 go as well
    // although just a1 and a2 are selected.
    other->SelectCells(1, 1, 2, 1);
    EXPECT_EQ(other->DeleteRows(), S_OK);
    EXPECT_EQ(Show(), "a3,c3 [11-12]");
    EXPECT_FALSE(other->CanDeleteSelection());
    EXPECT_EQ(other->DeleteRows(), E_FAIL);
}

// The target is the place of the first moved line in the finished table, not the line to insert
// before in the old one.
TEST_F(TableActions, MoveWholeLines)
{
    const KOVIDftTableEditor_var editor = Make(4, 3);
    editor->SelectRows(1, 2);
    // Rows 1 and 2 begin at row 3 afterwards and fill rows 3 and 4, so 3 is the last target
    // possible for two rows out of four. The selection goes with them.
    EXPECT_EQ(editor->MoveSelection(3, 1), S_OK);
    EXPECT_EQ(Show(), "a3,b3,c3 a4,b4,c4 a1,b1,c1 a2,b2,c2 [31-43]");
    editor->SelectColumns(3, 3);
    EXPECT_EQ(editor->MoveSelection(1, 1), S_OK);
    const std::string moved = "c3,a3,b3 c4,a4,b4 c1,a1,b1 c2,a2,b2 ";
    EXPECT_EQ(Show(), moved + "[11-41]");

    const KOVCheckLog log;
    // With rows 2 and 3 selected, targets 2 and 3 lie inside the selection, 4 would need a row 5,
    // 0 is before the table, and column 2 makes no sense for whole rows.
    editor->SelectRows(2, 3);
    for (const auto& [row, column] : {std::pair(2, 1), {3, 1}, {1, 2}, {4, 1}, {0, 1}})
        EXPECT_EQ(editor->MoveSelection(row, column), E_INVALIDARG) << row << ", " << column;
    EXPECT_EQ(Show(), moved + "[21-33]") << "what is refused stays selected";
    // Two columns out of three are neither whole rows nor whole columns, so there is nothing that
    // could be moved as a line.
    editor->SelectCells(2, 1, 3, 2);
    EXPECT_EQ(editor->MoveSelection(1, 1), E_INVALIDARG);
    EXPECT_EQ(log.GetFailures().back().expression, "Only moving rows or columns is supported");
}

TEST_F(TableActions, ClearMergeAndUnmerge)
{
    const KOVIDftTableEditor_var editor = Make(3, 3);
    editor->SelectCells(1, 1, 1, 1);
    EXPECT_FALSE(editor->CanMergeSelection()) << "one cell";
    EXPECT_EQ(editor->MergeSelection(), E_FAIL);
    editor->SelectCells(1, 1, 2, 2);
    EXPECT_FALSE(editor->CanUnmergeSelection());
    EXPECT_EQ(editor->UnmergeSelection(), E_FAIL);
    // The merged block keeps the text of its upper left cell; b1, a2 and b2 are lost, and
    // unmerging later doesn't bring them back.
    EXPECT_EQ(editor->MergeSelection(), S_OK);
    EXPECT_EQ(Show(), "a1,,c1 ,,c2 a3,b3,c3 [11-22]");
    // One merged block inside the selection is enough to prevent merging, and also enough to make
    // unmerging possible.
    editor->SelectAllCells();
    EXPECT_FALSE(editor->CanMergeSelection()) << "some are merged";
    EXPECT_EQ(editor->UnmergeSelection(), S_OK);
    EXPECT_TRUE(editor->CanMergeSelection());
    // The corners are given crosswise, upper right and lower left. The editor sorts them, so the
    // selection is shown as [22-33] and four cells are cleared.
    editor->SelectCells(2, 3, 3, 2);
    EXPECT_EQ(editor->ClearSelection(), S_OK);
    EXPECT_EQ(Show(), "a1,,c1 ,, a3,, [22-33]");
}

// Transposing turns 2 rows of 3 into 3 rows of 2 and selects the whole result, even if nothing was
// selected before. A refused value leaves both the cells and the selection alone.
TEST_F(TableActions, InvertTheTable)
{
    const KOVIDftTableEditor_var editor = Make(2, 3);
    EXPECT_EQ(editor->Invert(KOVTransposeTable), S_OK);
    EXPECT_EQ(Show(), "a1,a2 b1,b2 c1,c2 [11-32]");
    editor->SelectCells(1, 1, 1, 1);
    EXPECT_EQ(editor->Invert(4), E_INVALIDARG);
    EXPECT_EQ(Show(), "a1,a2 b1,b2 c1,c2 [11-11]");
}

TEST_F(TableActions, SetSizes)
{
    const KOVIDftTableEditor_var editor = Make(3, 3);
    // Puts the widths behind the heights, so one comparison covers all six sizes: the first three
    // numbers are rows, the last three columns.
    auto getSizes = [&] {
        KOVRawColldouble heights, widths;
        table_->GetSizes(heights, widths);
        heights.Append(widths);
        return heights;
    };
    table_->SetRowHeight(10, 1, 3);
    table_->SetColumnWidth(30, 1, 3);
    // Covers rows 2 and 3 and columns 1 and 2, so row 1 keeps its 10 and column 3 its 30.
    editor->SelectCells(2, 1, 3, 2);
    EXPECT_EQ(editor->SetRowsHeight(12), S_OK);
    EXPECT_EQ(editor->SetColumnsWidth(20), S_OK);
    EXPECT_EQ(getSizes(), (KOVRawColldouble{10, 12, 12, 20, 20, 30}));
    EXPECT_EQ(editor->SetColumnsWidth(-1), E_INVALIDARG);

    table_->SetMargins(1, 1);
    const KOVCheckLog log;
    // Tables of this version keep a width without the margins on both sides, so the 20 asked for
    // is stored as 20 - 2 * 1 = 18. Heights are stored as given, in this version too.
    KOVIDrwTableModel_var(table_)->SetVersion(0);
    EXPECT_EQ(editor->SetColumnsWidth(20), S_OK) << "which stores widths without margins";
    EXPECT_EQ(getSizes(), (KOVRawColldouble{10, 12, 12, 18, 18, 30}));
    editor->ResetSelection();
    EXPECT_EQ(editor->SetRowsHeight(5), E_INVALIDARG);
    EXPECT_EQ(editor->SetColumnsWidth(5), E_INVALIDARG);
}

TEST_F(TableActions, FitSizes)
{
    const KOVIDftTableEditor_var editor = Make(4, 3);
    const KOVIDrwTableModel_var model = table_;
    KOVRawColldouble fittedHeights, fittedWidths, heights, widths;
    // The sizes are measured while rows and columns are still automatic; they are what fitting has
    // to come back to after the fixed sizes below.
    model->GetRowSizesFromVisu(fittedHeights);
    model->GetColumnSizesFromVisu(fittedWidths);
    table_->SetRowHeight(40, 1, 4);
    table_->SetColumnWidth(70, 1, 3);
    KOVAnnModelToolbox::DispatchModify(table_.GetObject());
    // Row 1, row 4 and column 1 are outside the selection and have to keep 40 and 70.
    editor->SelectCells(2, 2, 3, 3);
    EXPECT_EQ(editor->FitRowsHeight(), S_OK);
    EXPECT_EQ(editor->FitColumnsWidth(), S_OK);
    table_->GetSizes(heights, widths);
    EXPECT_EQ(heights[1] + heights[4], 80);
    EXPECT_EQ(widths[1], 70);
    for (const int line : {2, 3}) {
        EXPECT_NEAR(heights[line], fittedHeights[line], 1e-4);
        EXPECT_NEAR(widths[line], fittedWidths[line], 1e-4);
    }
    const KOVISpecObject_var feature = table_;
    // Marks the table as up to date by hand, so that any further change shows up. Fitting what
    // fits already must not write the same sizes again, or the drawing would need an update for
    // nothing.
    feature->SetUpToDate(true);
    EXPECT_EQ(editor->FitRowsHeight(), S_OK);
    EXPECT_EQ(editor->FitColumnsWidth(), S_OK);
    EXPECT_TRUE(feature->IsUpToDate()) << "all fits already";

    Listen(table_);
    // Throws away what was logged so far, so that the two strings compared below hold nothing but
    // the fitting.
    TakeLog();
    editor->FitRowsHeight();
    const std::string twoRows = TakeLog();
    editor->SelectRows(1, 4);
    editor->FitRowsHeight();
    EXPECT_EQ(TakeLog(), twoRows) << "the table is laid out as often for any number of rows";

    // Without the visualization no text can be measured. Fitting has to fail then and leave the
    // heights as they were, instead of storing sizes it couldn't find out.
    KOVVisManager::SetAvailable(false);
    table_->SetRowHeight(40, 1, 4);
    const KOVCheckLog log;
    EXPECT_EQ(editor->FitRowsHeight(), E_FAIL);
    // The setting is static and would otherwise reach the tests that follow.
    KOVVisManager::SetAvailable(true);
    table_->GetSizes(heights, widths);
    EXPECT_EQ(heights, (KOVRawColldouble{40, 40, 40, 40}));
}

// Merged cells don't keep the columns and rows under them from being fitted.
TEST_F(TableActions, FitSizesUnderMergedCells)
{
    const KOVIDftTableEditor_var editor = Make(4, 3);
    const KOVIDrwTableModel_var model = table_;
    KOVRawColldouble fitted, widths, heights;
    model->GetColumnSizesFromVisu(fitted);
    ASSERT_EQ(table_->MergeCells(1, 1, 1, 3), S_OK);
    // Row 1 is one block over all three columns. Starting at column 2, the selection holds just a
    // part of that block: column 1 must stay at 30 while columns 2 and 3 get their fitted widths.
    for (const int first : {2, 3, 1}) {
        table_->SetColumnWidth(30, 1, 3);
        editor->SelectColumns(first, 3);
        EXPECT_EQ(editor->FitColumnsWidth(), S_OK);
        model->GetColumnSizesFromVisu(widths);
        for (int column = 1; column <= 3; ++column)
            EXPECT_NEAR(widths[column], column < first ? 30 : fitted[column], 1e-3) << column;
    }

    // Rows without anything else in them have what the merged text needs.
    const KOVCheckLog log;
    // Rows 2 and 3 are one block over the full width, so no other cell tells how high they have to
    // be.
    ASSERT_EQ(table_->MergeCells(2, 1, 2, 3), S_OK);
    for (const int version : {0, 1, 9, 16, KOVSince::Current}) {
        model->SetVersion(version);
        // Height 0 makes the rows automatic, so the sizes read next are the ones fitting has to
        // reach from 30. They are read anew for each version, because the layout may depend on it.
        table_->SetRowHeight(0, 1, 4);
        model->GetRowSizesFromVisu(fitted);
        table_->SetRowHeight(30, 1, 4);
        editor->SelectAllCells();
        // The second round starts from fitted rows and must end at the same heights, so that
        // fitting again and again doesn't let a table grow or shrink.
        for (int i = 0; i < 2; ++i) {
            EXPECT_EQ(editor->FitRowsHeight(), S_OK);
            model->GetRowSizesFromVisu(heights);
            for (int row = 1; row <= 4; ++row) EXPECT_NEAR(heights[row], fitted[row], 1e-7) << version << ", " << row;
        }
    }

    Make(3, 2);
    // Column 2 is one block over three rows. With a2 deactivated, row 2 has no visible cell of its
    // own and has to be left alone, while row 1 is still fitted.
    ASSERT_EQ(table_->MergeCells(1, 2, 3, 1), S_OK);
    table_->SetRowHeight(30, 1, 3);
    KOVBaseUnknown_var first;
    table_->GetCell(2, 1, first);
    KOVIActivate_var(first)->Deactivate();
    KOVIDftTableEditor_var(table_)->SelectAllCells();
    EXPECT_EQ(KOVIDftTableEditor_var(table_)->FitRowsHeight(), S_OK);
    table_->GetSizes(heights, widths);
    EXPECT_EQ(heights[2], 30) << "a hidden row";
    EXPECT_LT(heights[1], 10);
}

TEST_F(TableActions, AskTheApplication)
{
    const KOVIDftTableEditor_var editor = Make(5, 3);
    Watch();
    const std::string before = Show();
    editor->SelectAllCells();
    // Watcher says nothing about merging or inverting, so the answers of the stubs count. The same
    // actions work on a table without an application.
    EXPECT_FALSE(editor->CanMergeSelection());
    EXPECT_FALSE(editor->CanInvert());
    EXPECT_EQ(editor->Invert(KOVReverseRows), E_FAIL);
    EXPECT_TRUE(editor->CanClearSelection());
    refused = "clear";
    EXPECT_FALSE(editor->CanClearSelection());
    EXPECT_EQ(editor->ClearSelection(), E_FAIL);
    // A refusal by the application gives E_FAIL already from the question, unlike too many cells,
    // which give S_FALSE.
    refused = "insert column";
    EXPECT_EQ(editor->CanInsertColumns(), E_FAIL);
    EXPECT_EQ(editor->InsertColumns(), E_FAIL);
    EXPECT_EQ(editor->CanInsertRows(), S_OK);

    editor->SelectCells(2, 2, 2, 2);
    EXPECT_FALSE(editor->CanDeleteSelection()) << "neither rows nor columns";
    editor->SelectRows(2, 4);
    EXPECT_TRUE(editor->CanDeleteSelection());
    refused = "delete row";
    EXPECT_FALSE(editor->CanDeleteSelection());
    // "delete row" is still refused here: for whole columns the editor must ask about columns
    // alone, or this would fail too.
    editor->SelectColumns(1, 2);
    EXPECT_TRUE(editor->CanDeleteSelection());
    refused = "delete column";
    EXPECT_FALSE(editor->CanDeleteSelection());
    EXPECT_EQ(editor->DeleteColumns(), E_FAIL);

    // What it refuses only when it is about to happen.
    const KOVCheckLog log;
    table_->SetColumnWidth(70, 1, 3);
    editor->SelectAllCells();
    refused = "width";
    // A column that the application holds back doesn't stop the others: column 2 keeps its 70,
    // columns 1 and 3 are fitted, and the action still succeeds.
    EXPECT_EQ(editor->FitColumnsWidth(), S_OK);
    for (const int column : {1, 2, 3}) {
        float width = 0;
        table_->GetColumnWidth(column, width);
        EXPECT_EQ(width == 70, column == 2) << column;
    }
    editor->SelectRows(2, 3);
    // Set by hand again, so the check at the end finds out whether one of the three refused
    // actions touched the table before giving up.
    KOVISpecObject_var(table_)->SetUpToDate(true);
    refused = "loss";
    EXPECT_EQ(editor->DeleteRows(), E_FAIL);
    refused = "insert";
    EXPECT_EQ(editor->InsertRows(), E_FAIL);
    refused = "move";
    // Two rows out of five may begin at row 4, so the target is valid and the refusal comes from
    // CanMoveRows.
    EXPECT_EQ(editor->MoveSelection(4, 1), E_FAIL);
    EXPECT_TRUE(KOVISpecObject_var(table_)->IsUpToDate()) << "nobody heard of a change";
    // The string taken at the start ends with the selection of that time, so just the texts before
    // the bracket are reused.
    EXPECT_EQ(Show(), before.substr(0, before.find('[')) + "[21-33]");
}

TEST_F(TableActions, SelectWhatMovedWhateverTheApplicationSelects)
{
    const KOVIDftTableEditor_var editor = Make(3, 2);
    Watch();
    editor->SelectRows(1, 1);
    // The application drops the selection while it is told about the move. The editor therefore
    // has to select the moved row after this call, from numbers it worked out itself and not from
    // the selection.
    onRowsMoved = [&] { editor->ResetSelection(); };
    EXPECT_EQ(editor->MoveSelection(3, 1), S_OK);
    EXPECT_EQ(Show(), "a2,b2 a3,b3 a1,b1 [31-32]");
}

TEST_F(TableActions, RefuseCellsThatAreGone)
{
    const KOVIDftTableEditor_var editor = Make(3, 2);
    editor->SelectRows(3, 3);
    // Deletes past the editor, so the selection still names row 3 of a table with two rows.
    // Actions that return a code report E_UNEXPECTED for it, and the questions answer false.
    table_->DeleteRow(1);
    const KOVCheckLog log;
    EXPECT_EQ(editor->InsertRows(), E_UNEXPECTED);
    EXPECT_FALSE(editor->CanDeleteSelection());
    EXPECT_FALSE(editor->CanClearSelection());
    EXPECT_EQ(editor->MoveSelection(1, 1), E_UNEXPECTED);
    EXPECT_EQ(editor->FitRowsHeight(), E_UNEXPECTED);
}

TEST_F(TableActions, TellOnceThatTheTableChanged)
{
    const KOVIDftTableEditor_var editor = Make(3, 2);
    const KOVIDrwSelectionObserver_var observer(new Observer);
    editor->AddSelectionObserver(observer.GetObject());
    editor->SelectRows(2, 3);
    Listen(table_);
    // Drops what selecting has logged before the counting starts.
    TakeLog();
    editor->InsertRows();
    // Two rows are inserted, yet there is one KOVModify and one "changed", both after all the work
    // is done. An observer never sees a table with just one of the rows.
    EXPECT_EQ(TakeLog(), "recorded recorded KOVModify changed ");
    editor->ClearSelection();
    EXPECT_EQ(TakeLog(), "recorded KOVModify changed ");
    editor->SetColumnsWidth(-1);
    EXPECT_EQ(TakeLog(), "") << "nothing changed";
}

class PictureInCell : public TableActions {
protected:
    // Turns the cell into the interface that tells whether it holds content of its own, which
    // shows where in a merged block a picture was stored.
    KOVIAnnFrameContentManager_var GetCell(int row, int column) const
    {
        KOVBaseUnknown_var cell;
        table_->GetCell(row, column, cell);
        return cell;
    }
};

TEST_F(PictureInCell, TakesThePlaceOfAnother)
{
    const KOVIDftTableEditor_var editor = Make(2, 2);
    KOVBaseUnknown_var first, second;
    editor->SelectCells(2, 1, 2, 1);
    EXPECT_EQ(editor->GetPicture(first), E_FAIL) << "a text";
    ASSERT_EQ(editor->SetPicture(MakeVectorImage(10, 5).GetObject()), S_OK);
    ASSERT_EQ(editor->GetPicture(first), S_OK);
    ASSERT_EQ(editor->SetPicture(MakeVectorImage(3, 4).GetObject()), S_OK);
    ASSERT_EQ(editor->GetPicture(second), S_OK);
    double width = 0, height = 0;
    KOVIAnnImageStreamEditor_var(second)->GetImageSize(width, height);
    EXPECT_EQ(width, 3);
    // The handle became null by itself when the second picture replaced the first. Whoever keeps a
    // picture must fetch it again after SetPicture.
    EXPECT_TRUE(first.IsNull()) << "nothing shows it any more";
    editor->ClearSelection();
    EXPECT_EQ(editor->GetPicture(second), E_FAIL);
}

TEST_F(PictureInCell, BelongsToTheWholeMergedBlock)
{
    const KOVIDftTableEditor_var editor = Make(2, 2);
    table_->MergeCells(1, 1, 2, 2);
    // Cell (2, 2) is covered by the block that begins at (1, 1). The picture must go to the first
    // cell, since the covered one isn't drawn, and must still be found from the covered one.
    editor->SelectCells(2, 2, 2, 2);
    editor->SetFocusCell(2, 2);
    ASSERT_EQ(editor->SetPicture(MakeVectorImage(10, 5).GetObject()), S_OK);
    EXPECT_EQ(GetCell(1, 1)->GetFrameContentState(), KOVFrameContentStored);
    EXPECT_EQ(GetCell(2, 2)->GetFrameContentState(), KOVFrameContentNone);
    KOVBaseUnknown_var picture;
    EXPECT_EQ(editor->GetPicture(picture), S_OK);
    KOVMathPoint2D corners[4];
    EXPECT_EQ(editor->GetPictureCorners(corners[0], corners[1], corners[2], corners[3]), S_OK);
    EXPECT_NEAR(corners[0].DistanceTo(corners[1]), 10, 1e-3) << "automatic rows and columns leave it as it is";
}

TEST_F(PictureInCell, SaysWhereItIsDrawn)
{
    const KOVIDftTableEditor_var editor = Make(3, 2);
    // The second row reaches from -20 to -40 and the second column from 40 to 80. Without the
    // margins of 1 at the sides and 2 above and below, the picture lies between -22 and -38 and
    // begins at 41.
    table_->SetRowHeight(20, 1, 3);
    table_->SetColumnWidth(40, 1, 2);
    table_->SetMargins(1, 2);
    editor->SelectCells(2, 2, 2, 2);
    KOVMathPoint2D corners[4];
    auto getCorners = [&] { return editor->GetPictureCorners(corners[0], corners[1], corners[2], corners[3]); };
    EXPECT_EQ(getCorners(), E_FAIL) << "a text";
    ASSERT_EQ(editor->SetPicture(MakeVectorImage(10, 5).GetObject()), S_OK);
    ASSERT_EQ(getCorners(), S_OK);
    // The picture is twice as wide as high, and 16 high between the margins.
    ExpectNear(corners[0], {41, -38}, "", 1e-3);
    // 16 high makes it 32 wide, and 41 + 32 = 73. The corners come in the order lower left, lower
    // right, upper left, upper right, with y growing upwards.
    ExpectNear(corners[1], {73, -38}, "", 1e-3);
    ExpectNear(corners[2], {41, -22}, "", 1e-3);
    ExpectNear(corners[3], {73, -22}, "", 1e-3);
    const KOVCheckLog log;
    // Without a selection the code is E_UNEXPECTED; a selected cell without a picture gives
    // E_FAIL.
    editor->ResetSelection();
    EXPECT_EQ(getCorners(), E_UNEXPECTED);
}

TEST_F(PictureInCell, IsSeenAtOnce)
{
    const KOVIDftTableEditor_var editor = Make(2, 2);
    sheet_->Update();
    const KOV2DViewpoint_var screen(new KOV2DViewpoint);
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(table_.GetObject(), screen), S_OK);
    auto draw = [](const KOVRep_var& rep) { return KOVMakeSVG(KOVPrint2DRepImage{rep, 420, 297}); };
    std::string before = draw(screen->GetRep());
    editor->SelectCells(2, 1, 2, 1);
    // Checks two things after each edit: the screen differs from the last state, and it equals a
    // drawing built from scratch. The first alone would accept a wrong picture, the second alone
    // an edit without effect. The new state becomes the one to differ from next time.
    const auto expectSeen = [&](const char* what) {
        const std::string now = draw(screen->GetRep());
        EXPECT_NE(now, before) << what;
        EXPECT_EQ(now, draw(KOVI2DGeoVisu_var(table_)->BuildRep())) << what;
        before = now;
    };
    ASSERT_EQ(editor->SetPicture(MakeVectorImage(10, 5).GetObject()), S_OK);
    expectSeen("a picture");
    ASSERT_EQ(editor->SetPicture(MakeVectorImage(3, 4).GetObject()), S_OK);
    expectSeen("another one in its place");
    ASSERT_EQ(editor->ClearSelection(), S_OK);
    expectSeen("none");
}

// Whatever fits the columns and rows of a table, and however often, its pictures stay as large as they are.
TEST_F(PictureInCell, KeepsItsSizeWhenTheTableIsFitted)
{
    // The merge step runs before the picture is set and the prepare step after it, because the
    // picture goes into a block that must exist by then, while prepare may change the picture
    // itself.
    const struct {
        const char* name;
        std::function<void(const KOVIAnnImageStreamEditor_var&)> prepare;
        std::function<void()> merge = [] {};
    } cases[] = {
        {"as it comes", [](const auto&) {}},
        {"in a high row", [this](const auto&) { table_->SetRowHeight(20, 2, 1); }},
        {"in a narrow column", [this](const auto&) { table_->SetColumnWidth(12, 2, 1); }},
        {"in a wide one",
         [this](const auto&) {
             // The wide column leaves room to spare, so the low row decides how large the picture
             // becomes.
             table_->SetColumnWidth(60, 2, 1);
             table_->SetRowHeight(12, 2, 1);
         }},
        {"beside a long text",
         [this](const auto&) {
             KOVBaseUnknown_var text;
             table_->GetCell(1, 2, text);
             KOVIDrwText_var(text)->SetStringAt("A heading that is wider than the picture", 0, 0);
         }},
        {"cropped", [](const auto& picture) { picture->SetCrop(20, 30, 0, 10); }},
        {"of its own size",
         [](const auto& picture) {
             // With stretching off the scale counts, in percent for width and height: 25 by 11
             // becomes 30 by 7.7, whatever room the cell offers.
             picture->SetStretchMode(false);
             picture->SetScale(120, 70);
         }},
        {"merged", [](const auto&) {}, [this] { table_->MergeCells(2, 2, 2, 2), table_->SetRowHeight(9, 2, 2); }},
        {"over rows without anything else",
         [this](const auto&) {
             KOVBaseUnknown_var text;
             table_->GetCell(1, 2, text);
             KOVIDrwText_var(text)->SetStringAt("A heading that is wider than the picture", 0, 0);
         },
         [this] {
             // Rows 2 and 3 are joined in all three columns, so neither has a cell that belongs to
             // it alone.
             for (int column = 1; column <= 3; ++column) table_->MergeCells(2, column, 2, 1);
         }},
        {"over a given column", [](const auto&) {},
         [this] { table_->MergeCells(2, 1, 1, 3), table_->SetColumnWidth(12, 1, 1); }},
        {"over a given row", [](const auto&) {},
         [this] { table_->MergeCells(1, 2, 3, 1), table_->SetRowHeight(12, 1, 1); }},
    };
    for (const auto& [name, prepare, merge] : cases) {
        SCOPED_TRACE(name);
        const KOVIDftTableEditor_var editor = Make(3, 3);
        table_->SetMargins(1.5, 1);
        // Comes before the selection, since cell (2, 2) may end up inside a block that begins
        // elsewhere, as in row 2 merged from column 1.
        merge();
        editor->SelectCells(2, 2, 2, 2);
        editor->SetFocusCell(2, 2);
        ASSERT_EQ(editor->SetPicture(MakeVectorImage(25, 11).GetObject()), S_OK);
        KOVBaseUnknown_var picture;
        editor->GetPicture(picture);
        prepare(picture);
        // The preparation changed the table and the picture directly, not through the editor, so
        // the change is announced here before anything is measured.
        KOVAnnModelToolbox::DispatchModify(table_.GetObject());
        auto getSize = [&] {
            KOVMathPoint2D corners[4];
            EXPECT_EQ(editor->GetPictureCorners(corners[0], corners[1], corners[2], corners[3]), S_OK);
            // Corner 0 to corner 1 is the width, corner 0 to corner 2 the height.
            return KOVMathPoint2D(corners[0].DistanceTo(corners[1]), corners[0].DistanceTo(corners[2]));
        };
        const KOVMathPoint2D size = getSize();
        // A picture that had shrunk to nothing would keep its size as well, so the comparisons
        // below need a real one to start with.
        EXPECT_GT(size.GetX(), 2);
        editor->SelectAllCells();
        // Everything is selected for fitting, so the focus cell has to say again which picture
        // getSize means.
        editor->SetFocusCell(2, 2);
        KOVRawColldouble heights, widths, heightsOnce, widthsOnce;
        // Three rounds, each compared with the sizes after the first, so even a small drift per
        // round adds up and is noticed.
        for (int i = 1; i <= 3; ++i) {
            EXPECT_EQ(editor->FitColumnsWidth(), S_OK);
            ExpectNear(getSize(), size, "columns", 1e-3);
            EXPECT_EQ(editor->FitRowsHeight(), S_OK);
            ExpectNear(getSize(), size, "rows", 1e-3);
            KOVIDrwTableModel_var(table_)->GetRowSizesFromVisu(heights);
            KOVIDrwTableModel_var(table_)->GetColumnSizesFromVisu(widths);
            if (i == 1) heightsOnce = heights, widthsOnce = widths;
        }
        for (int line = 1; line <= 3; ++line) {
            EXPECT_NEAR(heights[line], heightsOnce[line], 1e-3) << line;
            EXPECT_NEAR(widths[line], widthsOnce[line], 1e-3) << line;
        }
    }
}

// What a title over several rows needs is there already, so fitting makes these no higher.
TEST_F(PictureInCell, LeavesATitleAsHighAsItIs)
{
    // The picture is 20 high and the margins add 1 above and below, so the block needs 22. In the
    // second case 22 + 0 + 0 covers that, and after the columns are fitted 17.996 + 2.002 + 2.002
    // still does.
    const struct {
        std::vector<float> given;
        KOVRawColldouble rows, columns; ///< the heights after each was fitted
    } cases[] = {
        {{12, 12, 12}, {12, 12, 12}, {12, 12, 12}},
        {{22, 0, 0}, {22, 0, 0}, {17.996, 2.002, 2.002}},
        {{12, 12, 0}, {10, 12, 0}, {7.998, 12, 2.002}},
        {{3, 19, 0}, {3, 19, 0}, {2.002, 19, 2.002}},
    };
    for (const auto& [given, rows, columns] : cases) {
        const KOVIDftTableEditor_var editor = Make(4, 3);
        const KOVIDrwTableModel_var model = table_;
        table_->SetMargins(1, 1);
        ASSERT_EQ(table_->MergeCells(1, 1, 3, 3), S_OK);
        // The vector counts from 0 and the rows from 1. A given height of 0 leaves the row
        // automatic.
        for (int row = 1; row <= 3; ++row) table_->SetRowHeight(given[std::size_t(row - 1)], row, 1);
        editor->SelectCells(1, 1, 1, 1);
        ASSERT_EQ(editor->SetPicture(MakeVectorImage(60, 20).GetObject()), S_OK);
        // Whole rows take in all columns too, so the same selection serves for fitting both. Row 4
        // has texts of its own and isn't checked.
        editor->SelectRows(1, 4);
        auto expectHeights = [&](const KOVRawColldouble& expected) {
            KOVRawColldouble heights;
            model->GetRowSizesFromVisu(heights);
            for (int row = 1; row <= 3; ++row)
                EXPECT_NEAR(heights[row], expected[row], 1e-3) << given[0] << ", " << row;
        };
        EXPECT_EQ(editor->FitRowsHeight(), S_OK);
        expectHeights(rows);
        // Fitting the widths can shift height between the rows of the block, which is why a case
        // lists the heights for each of the two steps.
        EXPECT_EQ(editor->FitColumnsWidth(), S_OK);
        expectHeights(columns);
    }
}

// Pictures of older tables lie in the first row of their blocks, so that gives nothing to the others.
TEST_F(PictureInCell, KeepsItsRowInAnOlderTable)
{
    const KOVIDftTableEditor_var editor = Make(4, 2);
    const KOVIDrwTableModel_var model = table_;
    table_->SetMargins(1, 1);
    ASSERT_EQ(table_->MergeCells(1, 1, 2, 2), S_OK);
    editor->SelectCells(1, 1, 1, 1);
    ASSERT_EQ(editor->SetPicture(MakeVectorImage(40, 10).GetObject()), S_OK);
    table_->SetColumnWidth(20, 1, 2);
    // The picture needs 10 + 2 * 1 = 12, so row 1 has 5 to spare that it could give to row 2 but
    // must keep here.
    table_->SetRowHeight(17, 1, 1);
    const KOVCheckLog log;
    // The last version before MergedColumnsCount. It is set after the picture and the sizes, so it
    // governs the fitting alone.
    model->SetVersion(KOVSince::MergedColumnsCount - 1);
    editor->SelectAllCells();
    EXPECT_EQ(editor->FitColumnsWidth(), S_OK);
    double height = 0;
    model->GetRowSizeFromVisu(1, height);
    EXPECT_NEAR(height, 17, 1e-3);
}

TEST_F(PictureInCell, IsShownAsItIsEdited)
{
    const KOVIDftTableEditor_var editor = Make(3, 2);
    table_->SetMargins(1, 2);
    editor->SelectCells(2, 2, 2, 2);
    ASSERT_EQ(editor->SetPicture(MakeVectorImage(10, 5).GetObject()), S_OK);
    KOVBaseUnknown_var shown;
    ASSERT_EQ(editor->GetPicture(shown), S_OK);
    const KOVIAnnImageStreamEditor_var picture = shown;
    const KOVIDrwTableModel_var model = table_;
    double height = 0, width = 0;
    // Asks once before the picture is edited, so a size remembered from here would be caught by
    // the checks below. The value itself is overwritten.
    model->GetRowSizeFromVisu(2, height);
    picture->SetStretchMode(false);
    picture->SetScale(200, 300);
    model->GetRowSizeFromVisu(2, height);
    model->GetColumnSizeFromVisu(2, width);
    // 300 percent of 5 plus the margins above and below. The width follows the same way: 200
    // percent of 10 plus twice 1.
    EXPECT_NEAR(height, 15 + 2 * 2, 1e-4);
    EXPECT_NEAR(width, 20 + 2 * 1, 1e-4);
    KOVMathPoint2D corner1, corner2, corner3, corner4;
    ASSERT_EQ(editor->GetPictureCorners(corner1, corner2, corner3, corner4), S_OK);
    EXPECT_NEAR(corner1.DistanceTo(corner2), 20, 1e-4);
    EXPECT_NEAR(corner1.DistanceTo(corner3), 15, 1e-4);
}

TEST_F(PictureInCell, IsNothingElse)
{
    const KOVIDftTableEditor_var editor = Make(2, 2);
    const KOVCheckLog log;
    EXPECT_EQ(editor->SetPicture(MakeVectorImage(10, 5).GetObject()), E_UNEXPECTED) << "nothing is selected";
    KOVBaseUnknown_var picture;
    EXPECT_EQ(editor->GetPicture(picture), E_UNEXPECTED);
    // With cells selected, what fails now is the argument: first an object that is no image, then
    // no object at all.
    editor->SelectAllCells();
    EXPECT_EQ(editor->SetPicture(table_.GetObject()), E_INVALIDARG);
    EXPECT_EQ(log.GetFailures().back().expression, "The given picture is neither a pixel image nor a vectore image!");
    EXPECT_EQ(editor->SetPicture(nullptr), E_INVALIDARG);
}

// Whatever an editor did to a table, in whatever order: the screen has followed.
TEST_F(PictureInCell, LooksTheSameOnScreenAndPaper)
{
    auto draw = [](const KOVRep_var& rep) { return KOVMakeSVG(KOVPrint2DRepImage{rep, 420, 297}); };
    const KOVBaseUnknown_var picture = MakeVectorImage(10, 5);
    for (unsigned seed = 1; seed <= 12; ++seed) {
        // The seed is fixed and part of the message, so a failing run can be repeated.
        std::mt19937 random(seed);
        // Both ends are included: pick(0, 2) gives 0, 1 or 2. The upper end must not be below the
        // lower one, since a span of 0 would divide by zero; rows and columns meet that because
        // the last one can't be deleted.
        auto pick = [&](int from, int to) { return from + int(random() % unsigned(to - from + 1)); };
        const KOVIDftTableEditor_var editor = Make(4, 3);
        const std::pair<const char*, std::function<void()>> edits[] = {
            {"insert rows", [&] { editor->InsertRows(); }},
            {"insert columns", [&] { editor->InsertColumns(); }},
            {"delete rows", [&] { editor->DeleteRows(); }},
            {"delete columns", [&] { editor->DeleteColumns(); }},
            {"fit rows", [&] { editor->FitRowsHeight(); }},
            {"fit columns", [&] { editor->FitColumnsWidth(); }},
            {"heights", [&] { editor->SetRowsHeight(pick(0, 20)); }},
            {"widths", [&] { editor->SetColumnsWidth(pick(0, 30)); }},
            {"invert", [&] { editor->Invert(pick(KOVReverseColumns, KOVTransposeTable)); }},
            {"clear", [&] { editor->ClearSelection(); }},
            {"merge", [&] { editor->MergeSelection(); }},
            {"unmerge", [&] { editor->UnmergeSelection(); }},
            {"move", [&] { editor->MoveSelection(1, 1); }},
            {"picture", [&] { editor->SetPicture(picture.GetObject()); }},
            {"scale", [&] {
                 KOVBaseUnknown_var shown;
                 // The selected cell often holds no picture, and then there is nothing to scale.
                 if (editor->GetPicture(shown) != S_OK) return;
                 KOVIAnnImageStreamEditor_var(shown)->SetStretchMode(false);
                 KOVIAnnImageStreamEditor_var(shown)->SetScale(pick(50, 200), pick(50, 200));
             }}};
        std::string history;
        for (int step = 1; step <= 20; ++step) {
            int rows = 0, columns = 0;
            // Counted anew at each step, because the edit before may have added, deleted or
            // transposed lines.
            table_->GetNbRows(rows);
            table_->GetNbColumns(columns);
            const KOVCheckLog log; // not every selection can be edited in every way
            const int row = pick(1, rows), column = pick(1, columns);
            switch (pick(0, 2)) {
            case 0:
                editor->SelectRows(row, std::min(row + 1, rows));
                break;
            case 1:
                editor->SelectColumns(column, column);
                break;
            default:
                // The second corner may lie above or left of the first, which the editor has to
                // sort out.
                editor->SelectCells(row, column, pick(1, rows), pick(1, columns));
            }
            const auto& [name, edit] = edits[pick(0, std::size(edits) - 1)];
            edit();
            // Collects the edits since the table was made, with the picked row and column, so a
            // failure shows the way that led to it.
            history += std::string(name) + " at " + std::to_string(row) + "," + std::to_string(column) + "; ";
            // Skips the comparison about every other time, so several edits pile up before one
            // update and have to be followed together.
            if (random() % 2) continue;
            sheet_->Update();
            // GiveRep hands out what the screen keeps and updates, BuildRep builds the paper
            // drawing anew. A difference means that an edit didn't reach the screen.
            ASSERT_EQ(draw(KOVI2DGeoVisu_var(sheet_)->GiveRep()), draw(KOVIDibPrintGeoVisu_var(sheet_)->BuildRep()))
                << "seed " << seed << ": " << history;
        }
    }
}

} // namespace
