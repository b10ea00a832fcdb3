/*
 * Checks a table that is kept in memory: how rows and columns move, how rows pass from one table
 * to another, and what becomes of merged blocks that a move cuts apart. Cells are marked with
 * their row and column of origin when a table is made, so a test can move lines and then read from
 * the marks what went where. The expected states are written as short strings, one for the order
 * of the rows and one for the merge links. Merged blocks are set up cell by cell, and the table
 * has to keep them sound from then on.
 */
#include "KOVAnnTable.h"
#include "KOVCheck.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVIDrwText.h"
#include "TestDrawing.h"
#include <algorithm>
#include <random>

namespace {

class InMemoryTable : public TestDrawing {
protected:
    /// Cells know where they came from by their borders, 10 for each row and 1 for each column.
    static KOVAnnTable_var Make(int rows, int columns, int firstRow = 1)
    {
        const KOVAnnTable_var table(new KOVAnnTable);
        table->AddRows(rows);
        table->AddColumns(columns);
        for (int r = 1; r <= rows; ++r) {
            // Row sizes follow the same scheme as the borders. With firstRow 8, row 2 has size 90
            // and its cell in column 1 has borders 91, so rows of two tables can still be told
            // apart once they are mixed.
            table->GetRow(r)->SetSize(10 * (firstRow + r - 1));
            for (int c = 1; c <= columns; ++c) table->GetCell(r, c)->SetBorders(10 * (firstRow + r - 1) + c);
        }
        for (int c = 1; c <= columns; ++c) table->GetColumn(c)->SetSize(c);
        return table;
    }
    // Makes a block by writing the links of each cell directly. Nothing here checks whether the
    // block fits or overlaps another, so the caller has to stay within the table.
    static void Merge(const KOVAnnTable_var& table, int row, int column, int nbRows, int nbColumns)
    {
        for (int r = 0; r < nbRows; ++r)
            for (int c = 0; c < nbColumns; ++c) {
                const KOVAnnTableCell_var cell = table->GetCell(row + r, column + c);
                // A cell has a link to each neighbour that belongs to the same block, so the cells
                // at the edge lack the links that would lead out of it. The expected strings add
                // up left 1, top 2, right 4 and bottom 8: a block of two by two reads 12 9 / 6 3,
                // and a single cell has 0.
                cell->SetMergeLinks(unsigned((c ? KOVMergeLeft : 0) | (r ? KOVMergeTop : 0) |
                                             (c < nbColumns - 1 ? KOVMergeRight : 0) |
                                             (r < nbRows - 1 ? KOVMergeBottom : 0)));
                // Only the top left cell of a block is shown, the others are covered by it.
                cell->SetMaster(!r && !c);
            }
    }
    /// The rows, by the cells in one column; a size that didn't come along is noted.
    static std::string GetRows(const KOVAnnTable_var& table, int column = 1)
    {
        std::string rows;
        for (int r = 1; r <= table->GetNbRows(); ++r) {
            // The division drops the column, 52 / 10 is 5. That works as long as a table has fewer
            // than 10 columns.
            const int origin = table->GetCell(r, column)->GetBorders() / 10;
            rows += std::to_string(origin) + (table->GetRow(r)->GetSize() == 10 * origin ? " " : "! ");
        }
        return rows;
    }
    /// The merge links of all cells, row by row, with a star behind those that are shown.
    static std::string GetLinks(const KOVAnnTable_var& table)
    {
        std::string links;
        for (int r = 1; r <= table->GetNbRows(); ++r) {
            for (int c = 1; c <= table->GetNbColumns(); ++c)
                links += std::to_string(table->GetCell(r, c)->GetMergeLinks()) +
                         (table->GetCell(r, c)->IsMaster() ? "* " : " ");
            links += "/ ";
        }
        return links;
    }
};

TEST_F(InMemoryTable, MovesLinesWithTheirSizes)
{
    KOVAnnTable_var table = Make(8, 2);
    // The arguments are the first line, the number of lines and the place where the first of them
    // stands afterwards. Rows 5 and 6 come to stand at 2 and 3.
    EXPECT_EQ(table->MoveRows(5, 2, 2), S_OK);
    EXPECT_EQ(GetRows(table), "1 5 6 2 3 4 7 8 ");
    table = Make(8, 2);
    // Downwards the target also counts in the finished table: rows 2 and 3 end at 6 and 7, behind
    // the old row 7, and not in front of the old row 6.
    EXPECT_EQ(table->MoveRows(2, 2, 6), S_OK);
    EXPECT_EQ(GetRows(table, 2), "1 4 5 6 7 2 3 8 ");

    table = Make(2, 5);
    EXPECT_EQ(table->MoveColumns(4, 2, 1), S_OK);
    std::string columns;
    for (int c = 1; c <= 5; ++c) {
        // The last digit of the borders is the original column, which is also the size that the
        // column was given. They differ if a column moves without its size.
        EXPECT_EQ(table->GetCell(2, c)->GetBorders() % 10, table->GetColumn(c)->GetSize());
        columns += std::to_string(int(table->GetColumn(c)->GetSize()));
    }
    EXPECT_EQ(columns, "45123");
}

TEST_F(InMemoryTable, RefusesWhatHasNoPlace)
{
    const KOVCheckLog log;
    const KOVAnnTable_var table = Make(5, 2), narrow = Make(3, 1), other = Make(3, 2);
    // In turn: a target within the moved rows, the place where they already are, a first row
    // before the table, rows that reach beyond its end, no rows at all, two targets without room
    // for the rows, and a target before the table. Rows 2 and 3 can't go to 5, for example,
    // because the second would be row 6 of 5.
    const int moves[][3] = {{3, 2, 4}, {3, 2, 3}, {0, 1, 2}, {5, 2, 1}, {1, 0, 3}, {2, 2, 5}, {1, 1, 6}, {3, 1, 0}};
    for (const auto& [first, count, target] : moves) {
        EXPECT_EQ(table->MoveRows(first, count, target), E_INVALIDARG) << first << ' ' << count << ' ' << target;
        EXPECT_EQ(GetRows(table), "1 2 3 4 5 ");
    }
    // Rows only fit between tables with the same number of columns, and the source has to be
    // another table.
    EXPECT_EQ(table->CopyRowsFrom(narrow.Get(), 1, 1, 1), E_INVALIDARG);
    EXPECT_EQ(table->CopyRowsFrom(nullptr, 1, 1, 1), E_INVALIDARG);
    EXPECT_EQ(table->CopyRowsFrom(table.Get(), 1, 1, 1), E_INVALIDARG);
    // Between tables the order is first row, target, number of rows, unlike MoveRows, where the
    // number comes before the target. So this asks for rows 3 and 4 of a table with 3 rows, and
    // the next call for place 7 in a table with 5.
    EXPECT_EQ(table->MoveRowsFrom(other.Get(), 3, 1, 2), E_INVALIDARG);
    EXPECT_EQ(table->MoveRowsFrom(other.Get(), 1, 7, 1), E_INVALIDARG);
    EXPECT_EQ(GetRows(table), "1 2 3 4 5 ");
    EXPECT_EQ(GetRows(other), "1 2 3 ");
    // Rows and columns count from 1, and what lies outside gives null instead of a failure code.
    EXPECT_FALSE(table->GetCell(6, 1));
    EXPECT_FALSE(table->GetRow(0));
    EXPECT_EQ(table->AddColumns(0), E_INVALIDARG);
    const KOVAnnTableCell_var cell = table->GetCell(1, 1);
    // Nine is left and bottom, 1 + 8. All four links together make 15, so 16 is no link, and
    // refusing it has to leave the old value in place.
    cell->SetMergeLinks(9);
    EXPECT_EQ(cell->SetMergeLinks(16), E_INVALIDARG);
    EXPECT_EQ(cell->GetMergeLinks(), 9u);
}

TEST_F(InMemoryTable, TakesRowsOutOfAnother)
{
    const KOVAnnTable_var source = Make(6, 2), table = Make(2, 2, 8);
    // The block covers rows 2 to 4. Taking rows 3 and 4 leaves its first row behind with the shown
    // cell, so the part that goes away needs a shown cell of its own.
    Merge(source, 2, 1, 3, 2);
    EXPECT_EQ(table->MoveRowsFrom(source.Get(), 3, 2, 2), S_OK);
    EXPECT_EQ(GetRows(table), "8 3 4 9 ");
    EXPECT_EQ(GetRows(source), "1 2 5 6 ");
    // Both parts are merged blocks of their own, each with a cell that is shown.
    EXPECT_EQ(GetLinks(source), "0* 0* / 4* 1 / 0* 0* / 0* 0* / ");
    EXPECT_EQ(GetLinks(table), "0* 0* / 12* 9 / 6 3 / 0* 0* / ");
}

TEST_F(InMemoryTable, SharesCopiedCells)
{
    const KOVAnnTable_var source = Make(3, 2), table = Make(2, 2, 8);
    Merge(source, 2, 2, 2, 1);
    EXPECT_EQ(table->CopyRowsFrom(source.Get(), 1, 2, 2), S_OK);
    EXPECT_EQ(GetRows(table), "8 1 2 9 ");
    EXPECT_EQ(GetRows(source), "1 2 3 ");
    // A copied cell that needs no change is the same object in both tables, so what is set on it
    // through one table is seen in the other.
    EXPECT_TRUE(table->GetCell(2, 1) == source->GetCell(1, 1));
    // The block went on below the copied rows, and finds an empty cell there.
    EXPECT_EQ(GetLinks(table), "0* 0* / 0* 0* / 0* 8* / 0* 2 / ");
    EXPECT_EQ(GetLinks(source), "0* 0* / 0* 8* / 0* 2 / ");

    // Twice the same rows are two blocks, and a block doesn't swallow what isn't as wide.
    const KOVAnnTable_var wide = Make(2, 2), empty = Make(1, 2);
    Merge(wide, 1, 1, 2, 2);
    // The block of two columns ends after the copied row, since below it lie two single cells. The
    // row then has the links 4 1 while the source keeps 12 9, so these cells can't be shared.
    EXPECT_EQ(empty->CopyRowsFrom(wide.Get(), 1, 1, 1), S_OK);
    // The two rows come in above the row that was copied before. Row 2 of the source now stands
    // right on top of a second copy of row 1, and the two must not grow together.
    EXPECT_EQ(empty->CopyRowsFrom(wide.Get(), 1, 1, 2), S_OK);
    EXPECT_EQ(GetLinks(empty), "12* 9 / 6 3 / 4* 1 / 0* 0* / ");
    EXPECT_EQ(GetLinks(wide), "12* 9 / 6 3 / ") << "the source keeps its block";
}

TEST_F(InMemoryTable, HidesNoTextBelowCopiedRows)
{
    const KOVAnnTable_var source = Make(2, 1), table = Make(1, 1, 8);
    Merge(source, 1, 1, 2, 1);
    const KOVISpecObject_var text = Add("DrwText");
    KOVIDrwText_var(text)->SetStringAt("bolt", 0, 0);
    table->GetCell(1, 1)->SetFeature(text);
    // The copied cell has a link to the bottom, but the cell that comes to lie there has a text.
    // Joining them would cover the text, so both become single cells.
    EXPECT_EQ(table->CopyRowsFrom(source.Get(), 1, 1, 1), S_OK);
    EXPECT_EQ(GetLinks(table), "0* / 0* / ");
    EXPECT_TRUE(table->GetCell(2, 1)->GetFeature() == text);
}

TEST_F(InMemoryTable, KeepsTheTextOfABlockInItsCorner)
{
    const KOVAnnTable_var table = Make(4, 1);
    Merge(table, 1, 1, 4, 1);
    const KOVISpecObject_var text = Add("DrwText");
    table->GetCell(1, 1)->SetFeature(text);
    // The moved row stays within the block, which therefore keeps its shape. Row 2 becomes the
    // corner and takes over the text, while borders and sizes go along with their rows.
    EXPECT_EQ(table->MoveRows(1, 1, 2), S_OK);
    EXPECT_EQ(GetLinks(table), "8* / 10 / 10 / 2 / ");
    EXPECT_TRUE(table->GetCell(1, 1)->GetFeature() == text);
    EXPECT_FALSE(table->GetCell(2, 1)->GetFeature());
    EXPECT_EQ(GetRows(table), "2 1 3 4 ");
}

// After any moves every merged block is a rectangle with one shown cell, and no cell is lost.
TEST_F(InMemoryTable, StaysSoundWhateverIsMoved)
{
    // The fixed seed lets a failure be repeated with the same build.
    std::mt19937 random(7);
    // Both ends are included: pick(1, 3) is 1 plus a remainder of 0, 1 or 2.
    auto pick = [&](int from, int to) { return from + int(random() % unsigned(to - from + 1)); };
    for (int round = 0; round < 200; ++round) {
        // Rows 1 to 6 and 7 to 10 give borders from 11 to 65 and from 71 to 105, so no two of the
        // 50 cells are alike.
        const KOVAnnTable_var tables[] = {Make(6, 5), Make(4, 5, 7)};
        Merge(tables[0], 1, 1, 2, 2);
        Merge(tables[0], 3, 1, 3, 1);
        Merge(tables[0], 2, 3, 4, 3);
        Merge(tables[1], 1, 2, 4, 2);
        const KOVCheckLog log;
        // Some of the moves picked reach out of a table or into the moved lines. Their results
        // aren't checked, because a refused move has to leave the tables just as sound.
        for (int step = 0; step < 6; ++step) {
            const int which = pick(0, 1);
            KOVAnnTable& table = *tables[which];
            if (pick(1, 3) == 1)
                table.MoveRowsFrom(tables[1 - which].Get(), pick(1, 4), pick(1, 4), pick(1, 2));
            else if (pick(1, 2) == 1)
                table.MoveRows(pick(1, 6), pick(1, 3), pick(1, 6));
            else
                table.MoveColumns(pick(1, 5), pick(1, 2), pick(1, 5));
        }
        std::vector<int> origins;
        for (const KOVAnnTable_var& table : tables)
            for (int r = 1; r <= table->GetNbRows(); ++r)
                for (int c = 1; c <= 5; ++c) {
                    const KOVAnnTableCell_var cell = table->GetCell(r, c);
                    const unsigned links = cell->GetMergeLinks();
                    origins.push_back(cell->GetBorders());
                    // Blocks are measured from their top left cell, which has no link to the left
                    // or top. A single cell counts as a block of one by one.
                    if (links & (KOVMergeLeft | KOVMergeTop)) continue;
                    int nbRows = 1, nbColumns = 1, shown = 0;
                    while (table->GetCell(r + nbRows - 1, c)->GetMergeLinks() & KOVMergeBottom) ++nbRows;
                    while (table->GetCell(r, c + nbColumns - 1)->GetMergeLinks() & KOVMergeRight) ++nbColumns;
                    // The size was read along the first row and the first column only. Comparing
                    // all cells within it finds blocks with gaps or with a ragged edge.
                    for (int i = 0; i < nbRows; ++i)
                        for (int j = 0; j < nbColumns; ++j) {
                            const KOVAnnTableCell_var each = table->GetCell(r + i, c + j);
                            shown += each->IsMaster();
                            ASSERT_EQ(each->GetMergeLinks(), unsigned((j ? KOVMergeLeft : 0) | (i ? KOVMergeTop : 0) |
                                                                      (j < nbColumns - 1 ? KOVMergeRight : 0) |
                                                                      (i < nbRows - 1 ? KOVMergeBottom : 0)))
                                << GetLinks(table);
                        }
                    ASSERT_EQ(shown, 1) << GetLinks(table);
                }
        // Once sorted, equal borders are neighbours. A cell that was doubled while another got
        // lost would leave the number at 50, so both are checked.
        std::sort(origins.begin(), origins.end());
        ASSERT_EQ(origins.size(), 50u);
        ASSERT_TRUE(std::adjacent_find(origins.begin(), origins.end()) == origins.end());
    }
}

} // namespace
