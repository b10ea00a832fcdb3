/*
 * Moves, copies, imports and splits off the rows and columns of tables and checks that sizes,
 * merged blocks, borders, leaders and layers go with them. Make builds a table whose texts and
 * sizes tell where each line came from, and Show writes it as one string while it checks the
 * cells, so that tests compare strings before and after an edit. Watcher plays the application
 * that is asked before an edit and told after it; two shared variables decide what it answers and
 * what it does meanwhile. The last tests change or delete tables in the middle of an edit.
 */
#include "ExpectNear.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnSplitOptions.h"
#include "KOVCheck.h"
#include "KOVDftTableToolBox.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIActivate.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwTable.h"
#include "KOVSymbolType.h"
#include "KOVTableCells.h"
#include "StubKOVIDftTableAppExtension.h"
#include "TestDrawing.h"
#include <functional>
#include <random>
#include <set>
#include <stdexcept>

KOV_TEST_TYPE(WatcherType, "AnnCallout")

namespace {

// The reply to each question of the watcher. S_OK allows the edit, S_FALSE makes it fail with
// E_FAIL, and an error makes it fail with E_UNEXPECTED.
int answer = S_OK;
std::function<void()> deed; ///< what the application does when it is asked

// Writes each call into the log of the test: questions with their numbers and a question mark,
// notices as a single word. The log thus shows both the order of the calls and whether a notice
// followed a question.
class Watcher : public StubKOVIDftTableAppExtension<> {
public:
    using StubKOVIDftTableAppExtension::StubKOVIDftTableAppExtension;
    HRESULT CanMoveRows(int first, int count, int target) override { return Ask("rows", {first, count, target}); }
    HRESULT CanMoveColumns(int first, int count, int target) override { return Ask("columns", {first, count, target}); }
    // The numbers come in another order than for a move: the target stands before the count. The
    // log keeps this order, so "copy141" is row 1, to place 4, one row.
    HRESULT CanCopyRows(KOVBaseUnknown*, int first, int target, int count) override
    {
        return Ask("copy", {first, target, count});
    }
    HRESULT CanImportRow(KOVBaseUnknown*, int row, int target) override { return Ask("import", {row, target}); }
    HRESULT CanSplit(int row) override { return Ask("split", {row}); }
    void OnRowsMoved(int, int, int) override { Note("moved"); }
    void OnColumnsMoved(int, int, int) override { Note("moved"); }
    void OnRowsCopied(KOVBaseUnknown*, int, int, int) override { Note("copied"); }
    void OnRowImported(KOVBaseUnknown*, int, int) override { Note("imported"); }
    // The word depends on whether the new table is handed over, so a notice without a table would
    // show up in the log.
    void OnSplit(int, KOVBaseUnknown* table) override { Note(table ? "done" : "nothing"); }

private:
    static HRESULT Ask(const char* what, const KOVRawCollint& numbers)
    {
        KOVUnicodeString text = what;
        for (const int number : numbers) text += KOVUnicodeString::BuildFromNum(number);
        // The question is noted before the deed runs, so it stays in the log even if the deed
        // changes or deletes the table. The answer comes last: an edit that is allowed may find
        // other tables than it asked about.
        Note(text + "?");
        if (deed) deed();
        return answer;
    }
};

KOV_BOA(KOVIDftTableAppExtension, Watcher, WatcherType)

class TableLines : public TestDrawing {
protected:
    // Both variables outlive the fixture. A deed also refers to local tables of its test and must
    // not be called after them.
    void TearDown() override { answer = S_OK, deed = nullptr; }

    /// Cells "a1" to "c4"; row r is 10 + r high, column c 20 + c wide.
    KOVIDrwTable_var Make(int rows, int columns, const char* prefix = "") const
    {
        // The texts are listed row by row, as the factory expects them. The prefix tells the cells
        // of two tables apart: "sb3" is column 2, row 3 of the table made with "s".
        KOVListValKOVUnicodeString texts;
        for (int row = 1; row <= rows; ++row)
            for (int column = 0; column < columns; ++column)
                texts.Append(prefix + std::string(1, char('a' + column)) + std::to_string(row));
        KOVIDrwTable_var table;
        EXPECT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({5, 6}, rows, columns, texts, table), S_OK);
        // Without margins the room for a text equals the width of its columns, so tests can
        // compare it with plain sums such as 21 + 22.
        table->SetMargins(0, 0);
        for (int row = 1; row <= rows; ++row) table->SetRowHeight(float(10 + row), row, 1);
        for (int column = 1; column <= columns; ++column) table->SetColumnWidth(float(20 + column), column, 1);
        return table;
    }
    static std::multiset<KOVUnicodeString> ListTexts(const KOVIDrwTable_var& table)
    {
        KOVListValKOVBaseUnknown_var cells;
        EXPECT_EQ(table->GetCells(cells), S_OK);
        // A multiset ignores the order, which edits may change, but still notices a text that is
        // there twice or has gone.
        std::multiset<KOVUnicodeString> texts;
        for (const KOVIDrwText_var cell : cells) {
            KOVUnicodeString text;
            cell->GetStringAt(text, 0, 0);
            // Empty texts are left out, because covered cells have none and their number changes
            // with the merges.
            if (!text.IsEmpty()) texts.insert(text);
        }
        return texts;
    }
    /// Each merged cell is linked with its neighbours in the block, and only the master has a text.
    static void ExpectWholeBlocks(const KOVIDrwTable_var& table)
    {
        KOVRawCollint links;
        ASSERT_EQ(table->GetCellsMergeLinks(links), S_OK);
        int rows = 0, columns = 0;
        table->GetNbRows(rows);
        table->GetNbColumns(columns);
        for (int row = 1; row <= rows; ++row)
            for (int column = 1; column <= columns; ++column) {
                // The first two results are the top left cell of the block and the next two its
                // size. No rows means that the cell isn't merged, and then it must have no links.
                int r = 0, c = 0, nbRows = 0, nbColumns = 0, masterRow = 0, masterColumn = 0;
                table->GetMergeInfos(row, column, r, c, nbRows, nbColumns, masterRow, masterColumn);
                // The links follow from the place within the block, counted from 1. Cell 3, 2 of a
                // block of two by two that starts at 2, 1 has the place 2, 2.
                const int expected = nbRows ? KOVGetMergeLinks(row - r + 1, column - c + 1, nbRows, nbColumns) : 0;
                EXPECT_EQ(links[(row - 1) * columns + column], expected) << row << ", " << column;
                KOVBaseUnknown_var cell;
                KOVUnicodeString text;
                table->GetCell(row, column, cell);
                KOVIDrwText_var(cell)->GetStringAt(text, 0, 0);
                // The master starts as 0, 0, so a cell with a text passes only if the call names
                // the cell itself. This holds for cells outside of blocks too.
                EXPECT_TRUE(text.IsEmpty() || (masterRow == row && masterColumn == column)) << row << ", " << column;
            }
    }
    /// Each row with its height and the texts of its cells; "=" for cells that another one covers.
    static std::string Show(const KOVIDrwTable_var& table)
    {
        KOVListValKOVBaseUnknown_var cells;
        EXPECT_EQ(table->GetCells(cells), S_OK);
        int columns = 0, rows = 0;
        table->GetNbRows(rows);
        table->GetNbColumns(columns);
        EXPECT_EQ(cells.Size(), rows * columns);
        std::string text;
        for (int row = 1; row <= rows; ++row) {
            float height = 0;
            table->GetRowHeight(row, height);
            text += std::to_string(int(height)) + ":";
            for (int column = 1; column <= columns; ++column) {
                // The list is counted from 1 and goes row by row: with three columns, cell 2, 1 is
                // number 4.
                const KOVIDrwText_var cell = cells[(row - 1) * columns + column];
                EXPECT_TRUE(KOVISpecObject_var(cell)->GetFather() == table);
                KOVUnicodeString characters;
                cell->GetStringAt(characters, 0, 0);
                // The master is preset to the cell itself, so that a cell without a block counts
                // as not covered.
                int r = 0, c = 0, nbRows = 0, nbColumns = 0, masterRow = row, masterColumn = column;
                table->GetMergeInfos(row, column, r, c, nbRows, nbColumns, masterRow, masterColumn);
                const bool isCovered = masterRow != row || masterColumn != column;
                // A covered cell is shown as "=", which would hide a text left in it. This check
                // makes sure that there is none.
                EXPECT_TRUE(!isCovered || characters.IsEmpty());
                text += isCovered ? "=" : characters.ConvertToUTF8();
                text += column < columns ? "," : " ";
            }
        }
        return text;
    }
};

TEST_F(TableLines, MoveWithTheirSizesAndMerges)
{
    const KOVIDrwTable_var table = Make(4, 3);
    const KOVIDrwTableModel_var model = table;
    ASSERT_EQ(table->MergeCells(2, 1, 1, 2), S_OK);
    // The target is the place that the first moved row has afterwards, counted in the finished
    // table: row 2 becomes row 4, and the rows 3 and 4 close up.
    EXPECT_EQ(model->MoveRow(2, 1, 4), S_OK);
    EXPECT_EQ(Show(table), "11:a1,b1,c1 13:a3,b3,c3 14:a4,b4,c4 12:a2,=,c2 ");
    // Two rows move together and keep their order. The merged cells lie within one row, so the
    // block goes along unharmed.
    EXPECT_EQ(model->MoveRow(3, 2, 1), S_OK);
    EXPECT_EQ(Show(table), "14:a4,b4,c4 12:a2,=,c2 11:a1,b1,c1 13:a3,b3,c3 ");
    EXPECT_EQ(model->MoveColumn(3, 1, 1), S_OK);
    EXPECT_EQ(Show(table), "14:c4,a4,b4 12:c2,a2,= 11:c1,a1,b1 13:c3,a3,b3 ");
    float width = 0;
    table->GetColumnWidth(1, width);
    // Column 3 was made 23 wide and is the first one now.
    EXPECT_EQ(width, 23);

    const KOVCheckLog log;
    const std::string before = Show(table);
    // In turn: a target within the moved rows, no rows at all, rows beyond the end, a row before
    // the first, two rows that would end at 5 of 4, and a target beyond the end.
    for (const auto& [first, count, target] :
         std::initializer_list<std::array<int, 3>>{{2, 2, 3}, {2, 0, 1}, {4, 2, 1}, {0, 1, 3}, {1, 2, 4}, {1, 1, 5}})
        EXPECT_EQ(model->MoveRow(first, count, target), E_INVALIDARG) << first << count << target;
    EXPECT_EQ(Show(table), before);
}

TEST_F(TableLines, MoveAsDisplayed)
{
    // Each table is inverted twice before a row moves, so the rows on display aren't those that
    // were filled in. Reversing the rows twice brings the old order back, the other modes leave a
    // mixture.
    for (const int mode : {KOVReverseRows, KOVReverseColumns, KOVTransposeTable}) {
        const KOVIDrwTable_var table = Make(3, 3);
        const bool isTransposed = mode == KOVTransposeTable; // then the merged cells lie beside each other
        // The block is laid so that it lies within one displayed row in each mode. Otherwise
        // moving the first row could tear it, and the strings couldn't be compared by a mere
        // rotation.
        ASSERT_EQ(table->MergeCells(2, 2, isTransposed ? 2 : 1, isTransposed ? 1 : 2), S_OK);
        // A border at one side and a diagonal aren't the same when mirrored or transposed, so a
        // wrong orientation after the move is noticed.
        ASSERT_EQ(table->SetCellBorders(1, 1, KOVBorderLeft | KOVBorderRisingDiagonal), S_OK);
        table->Invert(mode);
        table->Invert(KOVReverseRows);
        std::string before = Show(table);
        KOVRawCollint borders;
        table->GetCellsBorders(borders);
        ASSERT_EQ(KOVIDrwTableModel_var(table)->MoveRow(1, 1, 3), S_OK);
        // The move leaves the table without an inversion: what was displayed is now the plain
        // order of its cells.
        EXPECT_EQ(KOVIDrwTableModel_var(table)->GetInvertMode(), 0);
        // Each row ends with a space, so the second row starts behind the first one. Rotating the
        // string there puts row 1 at the end, just as the move to place 3 does.
        const std::size_t second = before.find(' ') + 1;
        std::rotate(before.begin(), before.begin() + std::ptrdiff_t(second), before.end());
        EXPECT_EQ(Show(table), before) << mode;
        KOVRawCollint after;
        table->GetCellsBorders(after);
        constexpr int Across = KOVBorderTop | KOVBorderBottom; // these don't all go with the rows
        // The rows 2 and 3 have moved up by three cells and row 1 is the last: cell 1 is compared
        // with the former 4, cell 7 with the former 1.
        for (int i = 1; i <= 9; ++i)
            EXPECT_EQ(after[i] & ~Across, borders[i <= 6 ? i + 3 : i - 6] & ~Across) << mode << ", " << i;
    }
}

TEST_F(TableLines, TextsOfTornBlocksHaveTheRoomThatIsLeft)
{
    const KOVIDrwTable_var table = Make(2, 4);
    table->SetMargins(0, 0);
    ASSERT_EQ(table->MergeCells(1, 1, 1, 3), S_OK);
    // The block covers the columns 1 to 3, and its third column goes behind column 4. The text
    // keeps the first two, 21 and 22 wide, and has to be wrapped to their sum.
    ASSERT_EQ(KOVIDrwTableModel_var(table)->MoveColumn(3, 1, 4), S_OK);
    KOVBaseUnknown_var cell;
    table->GetCell(1, 1, cell);
    double width = 0;
    KOVIDrwText_var(cell)->GetWrappingWidth(width);
    EXPECT_EQ(width, 21 + 22);
}

TEST_F(TableLines, ComeFromAnotherTable)
{
    const KOVIDrwTable_var table = Make(2, 2), source = Make(3, 2, "s");
    const KOVIDrwTableModel_var model = table;
    source->MergeCells(2, 1, 1, 2);
    KOVBaseUnknown_var cell, copy;
    source->GetCell(2, 1, cell);
    // Takes two rows from row 2 on. The target 0 stands for the end of the table, so they become
    // the rows 3 and 4, with their heights and the merged cells.
    ASSERT_EQ(model->CopyRowsFrom(source.GetObject(), 2, 0, 2), S_OK);
    EXPECT_EQ(Show(table), "11:a1,b1 12:a2,b2 12:sa2,= 13:sa3,sb3 ");
    table->GetCell(3, 1, copy);
    // A copy has cells of its own, whereas the import below moves the very cell that was read from
    // the source before.
    EXPECT_FALSE(copy == cell);
    ASSERT_EQ(model->ImportRowFrom(source.GetObject(), 2, 1), S_OK);
    EXPECT_EQ(Show(table), "12:sa2,= 11:a1,b1 12:a2,b2 12:sa2,= 13:sa3,sb3 ");
    EXPECT_EQ(Show(source), "11:sa1,sb1 13:sa3,sb3 ");
    table->GetCell(1, 1, copy);
    EXPECT_TRUE(copy == cell) << "an imported row keeps its texts";
    double width = 0;
    KOVIDrwText_var(copy)->GetWrappingWidth(width);
    // The imported block still spans both columns, 21 + 22.
    EXPECT_EQ(width, 43);

    const KOVCheckLog log;
    // A table can't copy from itself. In the next line the source has only two rows left after the
    // import, so two rows from row 2 on would reach beyond its end.
    EXPECT_EQ(model->CopyRowsFrom(table.GetObject(), 1, 0, 1), E_INVALIDARG);
    EXPECT_EQ(model->CopyRowsFrom(source.GetObject(), 2, 0, 2), E_INVALIDARG);
    // The numbers of columns have to agree: three don't fit into two.
    EXPECT_EQ(model->CopyRowsFrom(Make(1, 3).GetObject(), 1, 0, 1), E_UNEXPECTED);
    // An import takes the row away, and a table can't give away its last one.
    EXPECT_EQ(model->ImportRowFrom(Make(1, 2).GetObject(), 1, 1), E_INVALIDARG) << "its only row";
    // An inverted source is refused as well and stays inverted, as the reversed rows at the end
    // show.
    source->Invert(KOVReverseRows);
    EXPECT_EQ(model->CopyRowsFrom(source.GetObject(), 1, 0, 1), E_UNEXPECTED);
    EXPECT_EQ(Show(source), "13:sa3,sb3 11:sa1,sb1 ");
}

// A row that comes between merged ones parts them, and one that goes may join them or leave them less room.
TEST_F(TableLines, OfAnotherTableLeaveMergedTextsTheirRoom)
{
    // Lists the room of each text, so that the widths of a whole table can be compared at once.
    auto getWidths = [](const KOVIDrwTable_var& table) {
        KOVListValKOVBaseUnknown_var cells;
        table->GetCells(cells);
        KOVRawColldouble widths;
        for (const KOVIDrwText_var text : cells) {
            double width = 0;
            text->GetWrappingWidth(width);
            widths.Append(width);
        }
        return widths;
    };
    for (const bool isCopy : {false, true}) {
        const KOVIDrwTable_var table = Make(3, 2), source = Make(3, 2, "s");
        // The target is one single block, and the new row comes between its first and second row.
        // The source has a block over the rows 1 and 2: an import takes away the first of them, a
        // copy takes row 3 and leaves the block alone.
        ASSERT_EQ(table->MergeCells(1, 1, 3, 2), S_OK);
        ASSERT_EQ(source->MergeCells(1, 1, 2, 2), S_OK);
        const KOVIDrwTableModel_var model = table;
        ASSERT_EQ(isCopy ? model->CopyRowsFrom(source.GetObject(), 3, 2, 1)
                         : model->ImportRowFrom(source.GetObject(), 1, 2),
                  S_OK);
        for (const KOVIDrwTable_var& each : {table, source}) {
            // The widths are read before all texts are wrapped anew. If they are the same
            // afterwards, the edit had already brought each text up to date, including those in
            // the source.
            const KOVRawColldouble present = getWidths(each);
            ASSERT_EQ(each->SetMargins(0, 0), S_OK); // which wraps all texts anew
            EXPECT_EQ(present, getWidths(each)) << isCopy;
        }
    }
}

TEST_F(TableLines, OutliveTheDrawingThatTheyComeFrom)
{
    const KOVIDrwTable_var table = Make(1, 2);
    {
        // The second drawing and the handles to it end with this block, while the imported row and
        // its leader live on in the first drawing.
        const KOVDrawingDocument_var other(new KOVDrawingDocument);
        const KOVISpecObject_var view = other->CreateView(other->CreateSheet("", 100, 100), "", 0, 0);
        KOVIDrwTable_var source;
        KOVIAnnBaseFactory_var(view)->CreateTable({0, 0}, 2, 2, {"1", "2", "3", "4"}, source);
        source->SetRowHeight(20, 1, 2);
        KOVIDftLeader_var leader;
        KOVIDftElementWithLeader_var(source)->AddLeader(8, {90, 5}, leader, KOVSymbolFilledArrow); // of row 2
        ASSERT_EQ(KOVIDrwTableModel_var(table)->ImportRowFrom(source.GetObject(), 2, 1), S_OK);
        EXPECT_EQ(Show(source), "20:1,2 ");
    }
    EXPECT_EQ(Show(table), "20:3,4 11:a1,b1 ");
    const KOVIDrwEltWithLeader_var element = table;
    // The leader started at row 2 of the source, so it came along with that row.
    ASSERT_EQ(element->GetNbLeader(), 1);
    // Updating and drawing go through the cells and the leader once more, which would fail if they
    // still needed the other drawing.
    sheet_->Update();
    KOVIDibPrintGeoVisu_var(sheet_)->BuildRep();
}

TEST_F(TableLines, SplitOff)
{
    const KOVIDrwTable_var table = Make(5, 2);
    const KOVIDrwTableModel_var model = table;
    // These settings differ from those that Make leaves, so that the checks below can tell whether
    // the new table has taken them over.
    table->SetMargins(2, 3);
    table->SetAnchorPoint(8);
    // The block covers the rows 2 and 3 and is torn by the split. Its text stays with row 2, and
    // the cell in row 3 is left empty, as ",b3" shows.
    table->MergeCells(2, 1, 2, 1);
    model->SetBlankingMode(KOVBlankingFull);
    model->SetAutoFlip(true);
    // Counts the features that a step adds to the container.
    auto countNew = [&](const std::function<void()>& make) {
        const int before = container_->GetNumberOfFeatures();
        make();
        return container_->GetNumberOfFeatures() - before;
    };
    // With T features for a table and C for a cell, one cell makes T + C and two make T + 2C.
    // Twice the first less the second is T, a table without cells. The split may add just that,
    // because it moves the cells instead of making new ones.
    const int ofTwoCells = countNew([&] { Make(1, 2); }), ofOneCell = countNew([&] { Make(1, 1); });
    KOVBaseUnknown_var made;
    const int ofPiece = countNew([&] { ASSERT_EQ(model->Split(3, made), S_OK); });
    EXPECT_EQ(ofPiece, 2 * ofOneCell - ofTwoCells) << "a table without a new cell";
    const KOVIDrwTable_var piece = made;
    ASSERT_TRUE(piece);
    EXPECT_EQ(Show(table), "11:a1,b1 12:a2,b2 ");
    EXPECT_EQ(Show(piece), "13:,b3 14:a4,b4 15:a5,b5 ");

    KOVRawColldouble heights, widths, pieceWidths;
    table->GetSizes(heights, widths);
    // Only the widths are compared. The heights are overwritten, as both tables have different
    // rows by now.
    piece->GetSizes(heights, pieceWidths);
    EXPECT_EQ(pieceWidths, widths);
    float leftRight = 0, topBottom = 0;
    piece->GetMargins(leftRight, topBottom);
    EXPECT_EQ(std::pair(leftRight, topBottom), std::pair(2.f, 3.f));
    int anchor = 0;
    piece->GetAnchorPoint(anchor);
    EXPECT_EQ(anchor, 8);
    auto blanking = KOVBlankingDefault;
    bool flips = false;
    KOVIDrwTableModel_var(piece)->GetBlankingMode(blanking);
    KOVIDrwTableModel_var(piece)->GetAutoFlip(flips);
    EXPECT_EQ(blanking, KOVBlankingFull);
    EXPECT_TRUE(flips);
    double x = 0, y = 0;
    piece->GetPosition(x, y);
    // The new table starts at the same place as the old one; the split itself doesn't move it.
    ExpectNear(KOVMathPoint2D(x, y), {5, 6});

    const KOVCheckLog log;
    // A split at row 1 would leave the table without rows. The handle still holds the first piece
    // and must be empty after the failure.
    EXPECT_EQ(model->Split(1, made), E_FAIL);
    EXPECT_FALSE(made);
    // The table has two rows left, so there is no row 3 to begin with.
    EXPECT_EQ(model->Split(3, made), E_FAIL);
}

TEST_F(TableLines, TakeTheirLeadersAlong)
{
    const KOVIDrwTable_var table = Make(4, 3);
    // Stores the anchor point directly at a leader of the table, so the test can say exactly where
    // it starts.
    auto add = [&](int anchor) {
        const KOVIDrwLeader_var leader = AddTo(table, "LeaderList", "DrwLeader");
        leader->SetAnchorPoint(anchor);
        return leader;
    };
    // On the right the rows count from the last one up: 10, 12, 14 and 16.
    const KOVIDrwLeader_var corner = add(2), column = add(7), row4 = add(10), row3 = add(12), row2 = add(14);
    KOVBaseUnknown_var piece;
    ASSERT_EQ(KOVIDrwTableModel_var(table)->Split(3, piece), S_OK);
    // Corners and columns stay with the table under their old numbers. Of the right side, the rows
    // 3 and 4 go to the piece, where they are the upper and the lower of two rows, 12 and 10. Row
    // 2 is now the last of the table and drops from 14 to 10.
    const std::tuple<KOVIDrwLeader_var, KOVBaseUnknown_var, int> expected[] = {
        {corner, table, 2}, {column, table, 7}, {row4, piece, 10}, {row3, piece, 12}, {row2, table, 10}};
    for (const auto& [leader, owner, anchor] : expected) {
        EXPECT_TRUE(KOVISpecObject_var(leader)->GetFather() == owner) << anchor;
        EXPECT_EQ(leader->GetStoredAnchorPoint(), anchor);
    }
    // With two rows and three columns the right side has 10 for row 2 and 12 for row 1, so the
    // leader goes up with its row.
    ASSERT_EQ(KOVIDrwTableModel_var(table)->MoveRow(2, 1, 1), S_OK);
    EXPECT_EQ(row2->GetStoredAnchorPoint(), 12);

    table->Invert(KOVTransposeTable);
    // After transposing, the former row is a column and the leader starts there. The number is
    // kept for comparison, because moving a row must not affect a leader that belongs to a column.
    const int onColumn = row2->GetStoredAnchorPoint();
    ASSERT_EQ(KOVIDrwTableModel_var(table)->MoveRow(3, 1, 1), S_OK);
    EXPECT_EQ(row2->GetStoredAnchorPoint(), onColumn);
}

TEST_F(TableLines, TakeTheirLeadersIntoAnotherTable)
{
    const KOVIDrwTable_var table = Make(2, 2), source = Make(3, 2, "s");
    const KOVIDrwLeader_var leader = AddTo(source, "LeaderList", "DrwLeader");
    // Three rows and two columns have 8, 10 and 12 on the right for the rows 3, 2 and 1; with two
    // rows it is 8 and 10 for the rows 2 and 1.
    leader->SetAnchorPoint(10); // on the right of row 2
    const KOVIDrwLeader_var other = AddTo(source, "LeaderList", "DrwLeader"),
                            own = AddTo(table, "LeaderList", "DrwLeader");
    other->SetAnchorPoint(8); // of row 3
    own->SetAnchorPoint(8);   // of row 2
    const KOVIDftElementWithLeader_var starts = source;
    // The distance belongs to the point, not to the leader. It has to go along from point 10 of
    // the source to point 12 of the table.
    ASSERT_EQ(starts->SetAnchorDelta(10, 7.5), S_OK);
    double others = 0, delta = 0;
    // Remembers the distance at the last row of the table, which the import must leave as it is.
    KOVIDftElementWithLeader_var(table)->GetAnchorDelta(8, others);
    ASSERT_EQ(KOVIDrwTableModel_var(table)->ImportRowFrom(source.GetObject(), 2, 1), S_OK);
    EXPECT_TRUE(KOVISpecObject_var(leader)->GetFather() == table);
    EXPECT_EQ(leader->GetStoredAnchorPoint(), 12) << "row 1 of 3";
    EXPECT_TRUE(KOVISpecObject_var(other)->GetFather() == source);
    EXPECT_EQ(other->GetStoredAnchorPoint(), 8);
    // The last row keeps the number 8 however many rows come above it, since the right side is
    // counted from the bottom.
    EXPECT_EQ(own->GetStoredAnchorPoint(), 8);
    KOVIDftElementWithLeader_var(table)->GetAnchorDelta(12, delta);
    EXPECT_EQ(delta, 7.5) << "as straight as it was";
    KOVIDftElementWithLeader_var(table)->GetAnchorDelta(8, delta);
    EXPECT_EQ(delta, others);
}

namespace {

/// The borders across the rows, from the top: "=" for one that is drawn, "." for none.
std::string GetBordersAcross(const KOVIDrwTable_var& table)
{
    KOVRawCollint borders;
    int columns = 0;
    table->GetNbColumns(columns);
    EXPECT_EQ(table->GetCellsBorders(borders), S_OK);
    // The top of the table comes first and then the lower border of each row, so n rows give n + 1
    // characters. Only the first column is looked at.
    std::string across = borders[1] & KOVBorderTop ? "=" : ".";
    for (int i = 1; i <= borders.Size(); i += columns) {
        across += borders[i] & KOVBorderBottom ? "=" : ".";
        // A line between two rows is stored in both of them: below the upper cell and above the
        // lower one. Both have to agree, except under the last row, which has no neighbour.
        EXPECT_TRUE(i + columns > borders.Size() ||
                    bool(borders[i] & KOVBorderBottom) == bool(borders[i + columns] & KOVBorderTop));
    }
    return across;
}

} // namespace

TEST_F(TableLines, LeaveAListItsFrame)
{
    auto makeList = [&] {
        const KOVIDrwTable_var list = Make(6, 2);
        // Header, sum and the four rows between them: these have borders at the sides only, and
        // the first of them also the line under the header. The result is "==...==", with three
        // lines missing inside.
        for (int row = 2; row <= 5; ++row)
            for (int column = 1; column <= 2; ++column)
                list->SetCellBorders(row, column, KOVBorderLeft | KOVBorderRight | (row == 2 ? KOVBorderTop : 0));
        list->SetCellBorders(6, 1, KOVBorderSides); // above the sum
        list->SetCellBorders(6, 2, KOVBorderSides);
        return list;
    };
    KOVIDrwTable_var list = makeList();
    ASSERT_EQ(GetBordersAcross(list), "==...==");
    // Under the header, above the sum, and between them: each keeps its border, and no other one comes.
    list->InsertRows(2, 1);
    EXPECT_EQ(GetBordersAcross(list), "==....==");
    // The list has seven rows by now, so the new row comes before the sum, and the line above the
    // sum has to stay there.
    list->InsertRows(7, 1);
    EXPECT_EQ(GetBordersAcross(list), "==.....==");
    // The rows go one after the other, so the numbers count in the shortened list: first the row
    // under the header, then the one above the sum, then one between.
    for (const int row : {2, 6, 3}) list->DeleteRow(row);
    EXPECT_EQ(GetBordersAcross(list), "==..==");
    list->InsertRows(3, 3);
    EXPECT_EQ(GetBordersAcross(list), "==.....==");
    // Row 5 goes up under the header, the next row 5 goes down to just above the sum in row 8, and
    // that one returns to the middle. The lines must stay at their places and not travel with the
    // rows.
    for (const int target : {2, 7, 4}) KOVIDrwTableModel_var(list)->MoveRow(target == 4 ? 7 : 5, 1, target);
    EXPECT_EQ(GetBordersAcross(list), "==.....==");
    // The number 0 stands for the last row, here the sum. Its lower border closes the list and has
    // to remain under the row that is last now.
    list->DeleteRow(0);
    EXPECT_EQ(GetBordersAcross(list), "==.....=");
    // The last row moves into the middle. It must not take the closing line with it, and the row
    // that becomes the last one has to get it.
    KOVIDrwTableModel_var(list)->MoveRow(7, 1, 3);
    EXPECT_EQ(GetBordersAcross(list), "==.....=");
    list->InsertRows(0, 1);
    EXPECT_EQ(GetBordersAcross(list), "==......=");

    list = makeList();
    KOVAnnSplitOptions options;
    // Four rows at most, one for the header and one for the sum, leave two for the content. The
    // four rows of content make two tables with the same frame.
    options.ActivateMaxNumberOfRowsCriteria(4);
    options.SetNumberOfHeaderRowsToRepeat(1);
    options.SetNumberOfFooterRowsToRepeat(1);
    KOVListValKOVBaseUnknown_var pieces;
    ASSERT_EQ(KOVDftTableToolBox::Split(list.GetObject(), options, pieces), S_OK);
    ASSERT_EQ(pieces.Size(), 2);
    for (const KOVIDrwTable_var piece : pieces) EXPECT_EQ(GetBordersAcross(piece), "==.==");
}

TEST_F(TableLines, LieOnTheLayerOfTheirTable)
{
    // Reads the layer of a table or of a single cell, as both have to agree.
    auto getLayer = [](const KOVBaseUnknown_var& object) {
        KOVVisPropertiesValues values;
        unsigned layer = 0;
        KOVIVisProperties_var(object)->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
        values.GetLayer(layer);
        return layer;
    };
    auto setLayer = [](const KOVIDrwTable_var& table, unsigned layer) {
        KOVVisPropertiesValues values;
        values.SetLayer(layer);
        KOVIVisProperties_var(table)->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    };
    const KOVIDrwTable_var table = Make(3, 2), source = Make(3, 2);
    const KOVIDrwTableModel_var model = table;
    // The source lies on another layer, so a cell that keeps its old one is noticed.
    setLayer(table, 5);
    setLayer(source, 6);
    KOVIAnnVisuPriority_var(table)->SetVisuPriority(7);
    KOVIAnnVisuPriority_var(table)->SetZBufferMode(2);
    ASSERT_EQ(model->ImportRowFrom(source.GetObject(), 1, 1), S_OK);
    ASSERT_EQ(model->CopyRowsFrom(source.GetObject(), 1, 0, 1), S_OK);
    ASSERT_EQ(table->InsertRows(1, 1), S_OK);
    // A column is added only after the rows have come from the source: both tables must have the
    // same number of columns for that.
    ASSERT_EQ(table->InsertColumns(0, 1), S_OK);
    // Happens before the split, so that the new table has to take over this state together with
    // priority and layer.
    KOVIActivateInternal_var(table)->Deactivate();
    KOVBaseUnknown_var made;
    ASSERT_EQ(model->Split(3, made), S_OK);
    for (const KOVIDrwTable_var& each : {table, KOVIDrwTable_var(made)}) {
        EXPECT_EQ(getLayer(each), 5u);
        KOVListValKOVBaseUnknown_var cells;
        each->GetCells(cells);
        for (const KOVBaseUnknown_var& cell : cells) EXPECT_EQ(getLayer(cell), 5u);
        unsigned priority = 0;
        int zBufferMode = 0, inactive = 0;
        KOVIAnnVisuPriority_var(each)->GetVisuPriority(priority);
        KOVIAnnVisuPriority_var(each)->GetZBufferMode(zBufferMode);
        KOVIActivateInternal_var(each)->IsInactive(inactive);
        EXPECT_EQ(std::tuple(priority, zBufferMode, inactive), std::tuple(7u, 2, 1));
    }
}

TEST_F(TableLines, BecomeTablesOfTheirOwnWithTheirHeader)
{
    const KOVCheckLog log; // sizes as drawn are none yet
    const KOVIDrwTable_var table = Make(5, 2);
    KOVAnnSplitOptions options;
    // The repeated header counts: the first table has the rows 1 to 3, and the second has room for
    // the header and the rows 4 and 5.
    options.ActivateMaxNumberOfRowsCriteria(3);
    options.SetNumberOfHeaderRowsToRepeat(1);
    KOVListValKOVBaseUnknown_var pieces;
    ASSERT_EQ(KOVDftTableToolBox::Split(table.GetObject(), options, pieces), S_OK);
    ASSERT_EQ(pieces.Size(), 2);
    // The first piece is the table itself, shortened, and not a copy of it.
    EXPECT_TRUE(pieces[1] == table);
    EXPECT_EQ(Show(table), "11:a1,b1 12:a2,b2 13:a3,b3 ");
    EXPECT_EQ(Show(pieces[2]), "11:a1,b1 14:a4,b4 15:a5,b5 ");
}

// Whatever is moved, no text is lost or hidden, and merged blocks stay whole.
TEST_F(TableLines, KeepEveryText)
{
    // Sixty tables go through twelve random edits each. The seed is part of a failure message, so
    // that the edits can be run again.
    for (unsigned seed = 1; seed <= 60; ++seed) {
        SCOPED_TRACE(seed);
        std::mt19937 random(seed);
        // Both ends are included: from 1 to 3 the remainder of 3 gives 0, 1 or 2 to add.
        auto pick = [&](int from, int to) { return from + int(random() % unsigned(to - from + 1)); };
        const KOVIDrwTable_var table = Make(5, 4);
        const KOVIDrwTableModel_var model = table;
        for (int step = 1; step <= 12; ++step) {
            const KOVCheckLog log;
            int rows = 0, columns = 0;
            table->GetNbRows(rows);
            table->GetNbColumns(columns);
            table->MergeCells(pick(1, rows), pick(1, columns), pick(1, 3), pick(1, 3)); // where it can be done
            // The texts are listed after the merge, so what merging itself does to them isn't
            // judged here.
            const std::multiset<KOVUnicodeString> texts = ListTexts(table);
            // One or two lines are chosen so that they and their target fit into the table. A
            // target may still lie within the moved lines; the move is then refused, and the texts
            // have to be the same anyway.
            const int edit = pick(1, 4), size = edit == 2 ? columns : rows, count = pick(1, 2),
                      first = pick(1, size - count + 1), target = pick(1, size - count + 1);
            if (edit == 1) model->MoveRow(first, count, target);
            if (edit == 2) model->MoveColumn(first, count, target);
            if (edit == 3) table->Invert(pick(KOVReverseColumns, KOVTransposeTable));
            // With more than two rows, the split leaves at least one in the table and two in the
            // piece, so that the piece can give one away. With the row that comes back the table
            // has at least two, enough for the next choice.
            if (KOVBaseUnknown_var piece; edit == 4 && rows > 2) {
                const int row = pick(2, rows - 1);
                ASSERT_EQ(model->Split(row, piece), S_OK);
                ExpectWholeBlocks(table);
                ExpectWholeBlocks(piece);
                // Brings back the last row of the piece. The target may be one behind the last row
                // of the shortened table, which puts it at the end.
                ASSERT_EQ(model->ImportRowFrom(piece.GetObject(), rows - row + 1, pick(1, row)), S_OK);
                // The other rows stay in the piece, so only the texts of both tables together make
                // up the former ones.
                std::multiset<KOVUnicodeString> all = ListTexts(table);
                all.merge(ListTexts(piece));
                EXPECT_EQ(all, texts);
            } else {
                EXPECT_EQ(ListTexts(table), texts);
            }
            ExpectWholeBlocks(table);
            // Further edits would work on a damaged table and only hide the first failure.
            if (HasFailure()) return;
        }
    }
}

TEST_F(TableLines, AskTheApplicationFirst)
{
    const KOVIDrwTable_var table = Make(3, 2), source = Make(2, 2);
    const KOVIDrwTableModel_var model = table;
    ASSERT_EQ(model->SetApplicativeExtension(Add(WatcherType).GetObject()), S_OK);
    // Runs the five edits with the same expected result and returns what the watcher has noted.
    // The log is emptied first, so that older entries don't mix in.
    auto changeAll = [&](HRESULT expected) {
        KOVBaseUnknown_var made;
        TakeLog();
        EXPECT_EQ(model->MoveRow(1, 1, 2), expected);
        EXPECT_EQ(model->MoveColumn(1, 1, 2), expected);
        EXPECT_EQ(model->CopyRowsFrom(source.GetObject(), 1, 0, 1), expected);
        EXPECT_EQ(model->ImportRowFrom(source.GetObject(), 1, 1), expected);
        EXPECT_EQ(model->Split(2, made), expected);
        return TakeLog();
    };
    const std::string before = Show(table);
    answer = S_FALSE;
    // A refusal leaves questions only, without a notice. The copy was asked for with the target 0;
    // the application hears of place 4, the one behind the three rows.
    EXPECT_EQ(changeAll(E_FAIL), "rows112? columns112? copy141? import11? split2? ");
    const KOVCheckLog log;
    answer = E_FAIL;
    changeAll(E_UNEXPECTED);
    // Neither the refusals nor the errors have changed the table.
    EXPECT_EQ(Show(table), before);
    answer = S_OK;
    // When an edit is allowed, its notice follows its own question before the next edit asks.
    EXPECT_EQ(changeAll(S_OK), "rows112? moved columns112? moved copy141? copied import11? imported split2? done ");
}

// Whoever listens to a view, or records what can be undone, hears of rows that go, and may do what it likes.
TEST_F(TableLines, StayWholeWhoeverHearsOfThem)
{
    // It has to be static, because a local class can't use the other local variables of the test.
    static std::function<void()> hear;
    class Recorder : public KOVIDibUndoRedoRecorder {
    public:
        void OnModification(const KOVBaseUnknown_var&) override { hear(); }
        void OnDeletion(const KOVBaseUnknown_var&) override { hear(); }
    };
    // Set before anyone listens, since calling an empty function would throw.
    hear = [] {};
    const KOVIDibUndoRedoRecorder_var recorder(new Recorder);
    KOVDibModelerUndoRedoServices::SetRecorder(recorder);
    KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(
        view_, KOVModelConnexion, [](const char*, KOVBaseUnknown*, const KOVNotification*, int) { hear(); });

    int nbRefused = 0;
    constexpr int NbEdits = 9, NbDeeds = 5;
    // The number runs through all combinations: nine edits, five deeds and eight moments. For
    // example, 100 is edit 1, deed 1 and two events to wait, so row 4 of the source goes at the
    // third event of its split.
    for (int i = 0; i < NbEdits * NbDeeds * 8; ++i) {
        const int edit = i % NbEdits, deedNumber = i / NbEdits % NbDeeds;
        SCOPED_TRACE(i);
        const KOVCheckLog log;
        const KOVIDrwTable_var table = Make(3, 2), source = Make(4, 2, "s");
        // What a listener may do in the middle of an edit: throw, or shorten, invert, widen or
        // delete one of the two tables that the edit works on.
        const std::function<void()> deeds[] = {
            [] { throw std::runtime_error("a listener failed"); },
            [&] { source->DeleteRow(4); },
            [&] { source->Invert(KOVReverseRows); },
            [&] { table->InsertColumns(1, 1); },
            [&] { KOVAnnModelToolbox::DeleteSpec(source.GetObject()); },
        };
        int wait = i / (NbEdits * NbDeeds); // events that pass before
        hear = [&] {
            // The deed runs once only. It causes events of its own, but by then the counter is
            // below 0.
            if (wait-- == 0) deeds[deedNumber]();
        };
        const int before = container_->GetNumberOfFeatures();
        KOVBaseUnknown_var piece;
        // Stays a failure when a listener throws, so that an interrupted edit counts among those
        // that failed.
        HRESULT result = E_FAIL;
        try {
            const KOVIDrwTableModel_var model = table, sourceModel = source;
            if (edit == 0) result = model->ImportRowFrom(source.GetObject(), 2, 1);
            if (edit == 1) result = sourceModel->Split(3, piece);
            if (edit == 2) result = model->CopyRowsFrom(source.GetObject(), 2, 1, 2);
            if (edit == 3) result = source->InsertRows(2, 2);
            if (edit == 4) result = source->InsertColumns(1, 1);
            if (edit == 5) result = source->DeleteRow(4);
            if (edit == 6) result = source->DeleteColumn(1);
            if (edit == 7) result = sourceModel->MoveRow(1, 2, 3);
            if (edit == 8) result = source->MergeCells(3, 1, 2, 2);
        } catch (const std::runtime_error&) {
        }
        // The present function refers to variables of this round, and the checks below cause
        // events too. It has to go first.
        hear = [] {};
        nbRefused += Failed(result);
        // An import or a split that is broken off by an exception must not leave an additional
        // table or cell in the container.
        if (Failed(result) && deedNumber == 0 && edit < 2) {
            EXPECT_EQ(container_->GetNumberOfFeatures(), before) << "a piece that wasn't filled";
        }
        // The last handle is empty unless a split has made a table, and empty ones are skipped.
        // The others must be consistent and still take a new row, even after a failure.
        for (const KOVIDrwTable_var& each : {table, source, KOVIDrwTable_var(piece)})
            if (!each.IsNull()) {
                Show(each); // has as many cells as it says
                EXPECT_EQ(each->InsertRows(1, 1), S_OK);
            }
        if (HasFailure()) return;
    }
    // Shows that the deeds do get in the way: if hardly any of the 360 rounds failed, the checks
    // above would prove little.
    EXPECT_GT(nbRefused, 30);
}

TEST_F(TableLines, AreLookedAtAgainAfterTheApplicationWasAsked)
{
    const KOVCheckLog log;
    const KOVIDrwTable_var table = Make(3, 2), source = Make(3, 2, "s");
    const KOVIDrwTableModel_var model = table;
    model->SetApplicativeExtension(Add(WatcherType).GetObject());
    // Takes the last row of the source away during each question, after the request was found in
    // order.
    deed = [&] { source->DeleteRow(0); };
    // The rows 2 and 3 exist when the application is asked, but only two rows are left afterwards.
    // The result differs from the E_INVALIDARG for a request that is wrong from the start.
    EXPECT_EQ(model->CopyRowsFrom(source.GetObject(), 2, 0, 2), E_UNEXPECTED);
    EXPECT_EQ(model->ImportRowFrom(source.GetObject(), 1, 1), E_UNEXPECTED) << "its only row by now";
    EXPECT_EQ(Show(source), "11:sa1,sb1 ");
    KOVBaseUnknown_var piece;
    // Now the table that is being split disappears during the question. The split has to notice
    // this and fail without handing out a piece.
    deed = [&] { KOVAnnModelToolbox::DeleteSpec(table.GetObject()); };
    EXPECT_TRUE(Failed(model->Split(2, piece)));
    EXPECT_FALSE(piece);
}

} // namespace
