/*
 * Random edits are made both on a real table and on Sheet, a plain model that is easy to compute,
 * and the two are compared after a step unless it was skipped. Sheet holds texts, merged blocks
 * and border lines as they are displayed, so an inversion really moves its cells instead of being
 * remembered as a mode. Column edits are run as row edits between two transpositions. Methods that
 * put rows in another order must settle the borders before they touch the rows, because the border
 * rules read the old number of rows.
 */
#include "KOVCheck.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVTableGrid.h"
#include "TestDrawing.h"
#include <algorithm>
#include <map>
#include <random>

namespace {

/// A table as it is displayed, on which every edit is done the plain way.
struct Sheet {
    // Cells form a block when they share a number other than 0. A block that deletions have cut
    // down to one cell keeps its number: it still counts as merged when merge information is
    // compared, but it may be merged again.
    struct Cell {
        std::string text;
        int block = 0; ///< 0 for a cell that was never merged, or no more
        // Marks the cell that holds the text of the block. It begins as the top left one, and an
        // inversion can carry it to another corner.
        bool isMaster = false;
    };
    using Line = std::vector<Cell>;
    using Border = std::vector<char>;
    std::vector<Line> rows;
    // For n rows there are n + 1 lines with one flag per column. A line is stored once and shared
    // by the cells on its two sides, so changing the bottom of one row also changes the top of the
    // next.
    std::vector<Border> across; ///< below each row, the first one above them all
    std::vector<Border> along;  ///< to the right of each column, the first one to the left of them all
    // Grows with every attempt to merge, even a refused one, as the numbers only have to differ.
    int lastBlock = 0;

    // Needs at least one row, since the number of columns is read from the first. All borders are
    // drawn at the start.
    explicit Sheet(const std::vector<Line>& cells)
        : rows(cells), across(cells.size() + 1, Border(cells[0].size(), true)),
          along(cells[0].size() + 1, Border(cells.size(), true))
    {
    }

    int NbRows() const { return int(rows.size()); }
    int NbColumns() const { return int(rows[0].size()); }
    // Counts from 1, as the table does, so callers must stay between 1 and the number of rows or
    // columns.
    Cell& At(int row, int column) { return rows[std::size_t(row - 1)][std::size_t(column - 1)]; }

    // Block numbers and masters travel with their cells and the two sets of lines trade places, so
    // a second call restores the sheet.
    void Transpose()
    {
        std::vector<Line> turned(rows[0].size(), Line(rows.size()));
        for (std::size_t r = 0; r < rows.size(); ++r)
            for (std::size_t c = 0; c < rows[r].size(); ++c) turned[c][r] = rows[r][c];
        rows = turned;
        across.swap(along);
    }
    // The outer lines swap as well: what was above the first row ends up below the last. Lines
    // along the columns stay where they are and only turn their flags round.
    void ReverseRows()
    {
        std::reverse(rows.begin(), rows.end());
        std::reverse(across.begin(), across.end());
        for (Border& border : along) std::reverse(border.begin(), border.end());
    }
    // With both set, a line remains only where the two have one, otherwise where either has. The
    // two must be equally long.
    static Border Join(const Border& one, const Border& other, bool both)
    {
        Border joined = one;
        for (std::size_t i = 0; i < one.size(); ++i) joined[i] = both ? one[i] && other[i] : one[i] || other[i];
        return joined;
    }
    const Border& Across(int number) const { return across[std::size_t(number)]; }
    /// What goes with a row: the border below it, but that above the last row is the last one's.
    Border GetBorder(int row) const
    {
        const int count = NbRows();
        if (row == count) return Across(row - 1);
        return row > 1 && row == count - 1 ? Join(Across(row), Across(row - 1), true) : Across(row);
    }
    /// Of rows that stand in another order; 0 is a new one, with its own border.
    void SetOrder(const std::vector<int>& order, const Border& ofNewRow = {})
    {
        const int count = NbRows();
        std::vector<Border> borders{across.front()};
        for (std::size_t i = 0; i + 1 < order.size(); ++i) {
            const int row = order[i], next = order[i + 1];
            Border border = row ? GetBorder(row) : ofNewRow;
            if (row && next == row + 1)
                border = Across(row);
            else if (next == count && count > 1 && i + 2 == order.size())
                border = Join(border, Across(count - 1), false);
            borders.push_back(border);
        }
        borders.push_back(across.back());
        across = borders;
    }

    /// New rows have the look of another, and borders between them where their neighbours have.
    void InsertRows(int position, int count, int model)
    {
        // Here at is the number of rows above the new ones, so position 0 appends. Three lines are
        // worked out: before goes above the new rows, between separates them, and after goes below
        // them.
        const int at = position ? position - 1 : NbRows(), last = NbRows();
        const Border before = at ? GetBorder(at) : Across(0);
        Border between = before, after = across.back();
        if (at == 0) {
            between = after = Across(std::min(1, last - 1));
        } else if (at == last - 1) {
            after = Across(at);
            between = Join(after, before, true);
        } else if (at < last) {
            between = after = Join(Across(at), Across(at + 1), true);
        }
        across[std::size_t(at)] = before;
        across.insert(across.begin() + at + 1, std::size_t(count), between);
        across[std::size_t(at + count)] = after;
        // The cast makes a copy of the flag, because insert must not be given a reference into the
        // vector it is changing.
        for (Border& border : along)
            border.insert(border.begin() + at, std::size_t(count), char(border[std::size_t(model - 1)]));

        // New cells have no text and are not masters. Rows put at position 1 or appended lie
        // outside all blocks, hence the test for a position above 1.
        Line line(rows[0].size());
        // Between two cells of a block there are others of the same.
        for (int c = 1; c <= NbColumns() && position > 1; ++c)
            if (At(position, c).block == At(position - 1, c).block)
                line[std::size_t(c - 1)].block = At(position, c).block;
        rows.insert(position ? rows.begin() + (position - 1) : rows.end(), std::size_t(count), line);
    }
    void DeleteRow(int row)
    {
        // The neighbour in the same block takes over as master but not the text. Merging emptied
        // the other cells, so the block shows nothing afterwards.
        for (int c = 1; c <= NbColumns(); ++c) {
            if (!At(row, c).isMaster) continue;
            for (const int next : {row - 1, row + 1})
                if (next >= 1 && next <= NbRows() && At(next, c).block == At(row, c).block) At(next, c).isMaster = true;
        }
        std::vector<int> order;
        for (int each = 1; each <= NbRows(); ++each)
            if (each != row) order.push_back(each);
        SetOrder(order);
        for (Border& border : along) border.erase(border.begin() + (row - 1));
        rows.erase(rows.begin() + (row - 1));
    }
    /// Cuts the table in two; each piece has all outer borders.
    Sheet Split(int row)
    {
        // The type of list is a reference here, so it has to be decayed for rest to be a vector of
        // its own.
        auto cut = [](auto& list, int at) {
            std::decay_t<decltype(list)> rest(list.begin() + at, list.end());
            list.resize(std::size_t(at));
            return rest;
        };
        Sheet piece(cut(rows, row - 1));
        piece.across = cut(across, row);
        piece.across.insert(piece.across.begin(), across[0]);
        across.back() = piece.across.back();
        for (std::size_t c = 0; c < along.size(); ++c) piece.along[c] = cut(along[c], row - 1);
        return piece;
    }
    /// A footer has the border above it in the other table too.
    void CopyRow(const Sheet& source, int row, int position, bool isFooter)
    {
        // The copied row stands in the order as 0 and brings its border from the source. Both
        // sheets need the same number of columns. A position one past the last row appends.
        std::vector<int> order;
        for (int each = 1; each <= NbRows(); ++each) order.push_back(each);
        order.insert(order.begin() + (position - 1), 0);
        SetOrder(order, source.GetBorder(row));
        // Must follow SetOrder, which builds all lines anew and would overwrite this one.
        if (isFooter) across[std::size_t(position - 1)] = source.Across(row - 1);
        for (std::size_t c = 0; c < along.size(); ++c)
            along[c].insert(along[c].begin() + (position - 1), source.along[c][std::size_t(row - 1)]);
        rows.insert(rows.begin() + (position - 1), source.rows[std::size_t(row - 1)]);
    }
    void MoveRow(int from, int to)
    {
        // The target is the place in the list once the row has been taken out. If both places are
        // equal nothing changes, since all rows keep their neighbours and thus their lines.
        auto move = [=](auto& list) {
            auto moved = list[std::size_t(from - 1)];
            list.erase(list.begin() + (from - 1));
            list.insert(list.begin() + (to - 1), moved);
        };
        std::vector<int> order;
        for (int each = 1; each <= NbRows(); ++each) order.push_back(each);
        move(order);
        SetOrder(order);
        for (Border& border : along) move(border);
        move(rows);
    }
    // Refuses, with all cells left as they were, if one of them is in a block of two or more
    // cells.
    bool Merge(int row, int column, int nbRows, int nbColumns)
    {
        ++lastBlock;
        for (int r = row; r < row + nbRows; ++r)
            for (int c = column; c < column + nbColumns; ++c)
                if (CountBlock(At(r, c).block) > 1) return false;
        for (int r = row; r < row + nbRows; ++r)
            for (int c = column; c < column + nbColumns; ++c) {
                const bool isFirst = r == row && c == column;
                // Only the first cell keeps its text. The others lose theirs for good, so they are
                // empty after the block is unmerged.
                At(r, c) = {isFirst ? At(r, c).text : "", lastBlock, isFirst};
            }
        return true;
    }
    /// The first cell of a block stands for all of it. The lines within the block stay.
    void SetBorders(int row, int column, int borders)
    {
        const int block = At(row, column).block;
        auto isSame = [&](int r, int c) {
            return block && r >= 1 && r <= NbRows() && c >= 1 && c <= NbColumns() && At(r, c).block == block;
        };
        const bool isFirst = !isSame(row - 1, column) && !isSame(row, column - 1);
        int lastRow = row, lastColumn = column;
        while (isFirst && isSame(lastRow + 1, column)) ++lastRow;
        while (isFirst && isSame(row, lastColumn + 1)) ++lastColumn;
        for (int r = row; r <= lastRow; ++r) {
            along[std::size_t(column - 1)][std::size_t(r - 1)] = bool(borders & KOVBorderLeft);
            along[std::size_t(lastColumn)][std::size_t(r - 1)] = bool(borders & KOVBorderRight);
        }
        for (int c = column; c <= lastColumn; ++c) {
            across[std::size_t(row - 1)][std::size_t(c - 1)] = bool(borders & KOVBorderTop);
            across[std::size_t(lastRow)][std::size_t(c - 1)] = bool(borders & KOVBorderBottom);
        }
    }
    // Also true for a block that is down to one cell.
    bool HasBlocks() const
    {
        for (const Line& row : rows)
            for (const Cell& cell : row)
                if (cell.block) return true;
        return false;
    }
    // Block 0 counts as 0 cells, so cells that aren't merged can't prevent a merge.
    int CountBlock(int block) const
    {
        int count = 0;
        for (const Line& row : rows)
            for (const Cell& cell : row) count += block && cell.block == block;
        return count;
    }
    // Does nothing for block 0, so any cell may be given, merged or not.
    void Unmerge(int block)
    {
        for (Line& row : rows)
            for (Cell& cell : row)
                if (block && cell.block == block) cell.block = 0, cell.isMaster = false;
    }
};

class TableEdits : public TestDrawing {
protected:
    // Texts count from 1, row by row, so with 4 columns the second row begins with 5. A failure
    // can't be asserted here, as ASSERT_EQ needs a function that returns nothing.
    KOVIDrwTable_var Make(int rows, int columns)
    {
        KOVListValKOVUnicodeString texts;
        for (int i = 1; i <= rows * columns; ++i) texts.Append(std::to_string(i).c_str());
        KOVIDrwTable_var table;
        EXPECT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({3, 4}, rows, columns, texts, table), S_OK);
        return table;
    }
};

// The sizes are asserted first, because with other sizes the indexes below would miss their cells.
// A failed assertion leaves only this function, so the caller has to ask HasFailure.
void ExpectSame(const KOVIDrwTable_var& table, Sheet& sheet)
{
    int rows = 0, columns = 0;
    table->GetNbRows(rows);
    table->GetNbColumns(columns);
    ASSERT_EQ(rows, sheet.NbRows());
    ASSERT_EQ(columns, sheet.NbColumns());
    KOVListValKOVBaseUnknown_var cells;
    KOVRawCollint links, borders;
    ASSERT_EQ(table->GetCells(cells), S_OK);
    ASSERT_EQ(table->GetCellsBorders(borders), S_OK);
    ASSERT_EQ(table->GetCellsMergeLinks(links), S_OK);
    for (int r = 1; r <= rows; ++r)
        for (int c = 1; c <= columns; ++c) {
            SCOPED_TRACE(std::to_string(r) + ", " + std::to_string(c));
            // The lists run row by row from 1: row 2, column 3 of 4 columns is at 7.
            const int index = (r - 1) * columns + c, block = sheet.At(r, c).block;
            KOVUnicodeString text;
            KOVIDrwText_var(cells[index])->GetStringAt(text, 0, 0);
            EXPECT_EQ(text, sheet.At(r, c).text.c_str());

            const auto row0 = std::size_t(r - 1), column0 = std::size_t(c - 1);
            EXPECT_EQ(borders[index], (sheet.along[column0][row0] ? KOVBorderLeft : 0) |
                                          (sheet.across[row0][column0] ? KOVBorderTop : 0) |
                                          (sheet.along[column0 + 1][row0] ? KOVBorderRight : 0) |
                                          (sheet.across[row0 + 1][column0] ? KOVBorderBottom : 0));

            // Block 0 matches nothing, so a plain cell has no links and the loops further down
            // don't move from it.
            auto isSame = [&](int row, int column) {
                return block && row >= 1 && row <= rows && column >= 1 && column <= columns &&
                       sheet.At(row, column).block == block;
            };
            EXPECT_EQ(links[index], (isSame(r, c - 1) ? KOVMergeLeft : 0) | (isSame(r - 1, c) ? KOVMergeTop : 0) |
                                        (isSame(r, c + 1) ? KOVMergeRight : 0) |
                                        (isSame(r + 1, c) ? KOVMergeBottom : 0));

            // Blocks are rectangles, so walking along one row and one column finds their extent. A
            // new block of 2 by 2 at row 2, column 1 tells 2, 1, 2, 2, 2, 1 from each of its
            // cells. A plain cell tells its own place twice, with 0 rows and 0 columns between.
            int firstRow = r, firstColumn = c, nbRows = 0, nbColumns = 0, masterRow = r, masterColumn = c;
            while (isSame(firstRow - 1, c)) --firstRow;
            while (isSame(r, firstColumn - 1)) --firstColumn;
            while (isSame(firstRow + nbRows, c)) ++nbRows;
            while (isSame(r, firstColumn + nbColumns)) ++nbColumns;
            for (int i = firstRow; i < firstRow + nbRows; ++i)
                for (int j = firstColumn; j < firstColumn + nbColumns; ++j)
                    if (sheet.At(i, j).isMaster) masterRow = i, masterColumn = j;
            int told[6] = {};
            EXPECT_EQ(table->GetMergeInfos(r, c, told[0], told[1], told[2], told[3], told[4], told[5]),
                      block ? S_OK : S_FALSE);
            EXPECT_EQ(std::vector<int>(told, told + 6),
                      (std::vector<int>{firstRow, firstColumn, nbRows, nbColumns, masterRow, masterColumn}));
        }
}

// Whatever the order of edits and inversions, the table shows what a plain one would.
TEST_F(TableEdits, ShowWhatAPlainTableWould)
{
    for (unsigned seed = 1; seed <= 40; ++seed) {
        std::mt19937 random(seed);
        // The generator's sequence is fixed by the C++ standard and the remainder is plain
        // arithmetic, while the standard distributions may differ between libraries. So a seed
        // gives the same edits everywhere.
        auto pick = [&](int from, int to) { return from + int(random() % unsigned(to - from + 1)); };
        const KOVIDrwTable_var table = Make(3, 4);
        Sheet sheet({{{"1"}, {"2"}, {"3"}, {"4"}}, {{"5"}, {"6"}, {"7"}, {"8"}}, {{"9"}, {"10"}, {"11"}, {"12"}}});
        std::string history;
        for (int step = 1; step <= 25; ++step) {
            const int row = pick(1, sheet.NbRows()), column = pick(1, sheet.NbColumns()), edit = pick(1, 12);
            history += std::to_string(edit) + "(" + std::to_string(row) + "," + std::to_string(column) + ") ";
            const KOVCheckLog log;
            // With 60 cells or more, edits 1 and 2 fall through to the last branch and become
            // inversions, which keeps the table from growing on.
            if (edit <= 2 && sheet.NbRows() * sheet.NbColumns() < 60) {
                const bool isRow = edit == 1;
                const int position = pick(0, isRow ? sheet.NbRows() : sheet.NbColumns()), count = pick(1, 2);
                // A new line is like the one before it, in a reversed table like the one behind it.
                const int inversion = KOVIDrwTableModel_var(table)->GetInvertMode();
                const bool isReversed = inversion & (isRow ? KOVTableRowsReversed : KOVTableColumnsReversed);
                ASSERT_EQ(isRow ? table->InsertRows(position, count) : table->InsertColumns(position, count), S_OK);
                if (!isRow) sheet.Transpose();
                // If columns are edited, the sheet is turned by now and NbRows counts them.
                // Inserting at 2 takes the first line as the model, or the second in a reversed
                // table; appending takes the last in both.
                const int at = position ? position : sheet.NbRows() + 1;
                sheet.InsertRows(position, count, isReversed ? std::min(at, sheet.NbRows()) : std::max(at - 1, 1));
                if (!isRow) sheet.Transpose();
            } else if (edit == 3) {
                ASSERT_EQ(table->DeleteRow(row), sheet.NbRows() > 1 ? S_OK : E_INVALIDARG);
                if (sheet.NbRows() > 1) sheet.DeleteRow(row);
            } else if (edit == 4) {
                ASSERT_EQ(table->DeleteColumn(column), sheet.NbColumns() > 1 ? S_OK : E_INVALIDARG);
                if (sheet.NbColumns() == 1) continue;
                sheet.Transpose();
                sheet.DeleteRow(column);
                sheet.Transpose();
            } else if (edit == 5 || edit == 6) {
                const int nbRows = pick(1, sheet.NbRows() - row + 1),
                          nbColumns = pick(1, sheet.NbColumns() - column + 1);
                if (nbRows * nbColumns == 1) continue;
                // The macro evaluates its arguments once, so the sheet is merged here and nowhere
                // else.
                ASSERT_EQ(table->MergeCells(row, column, nbRows, nbColumns),
                          sheet.Merge(row, column, nbRows, nbColumns) ? S_OK : E_UNEXPECTED);
            } else if (edit == 7) {
                ASSERT_EQ(table->UnmergeCells(row, column), S_OK);
                sheet.Unmerge(sheet.At(row, column).block);
            } else if (edit == 8 || edit == 9) {
                const int borders = pick(KOVBorderNone, KOVBorderSides);
                history += "b" + std::to_string(borders) + " ";
                ASSERT_EQ(table->SetCellBorders(row, column, borders), S_OK);
                sheet.SetBorders(row, column, borders);
            } else if (edit == 10) {
                if (sheet.HasBlocks()) continue; // where their texts go is tried elsewhere
                const bool isRow = pick(0, 1);
                const int from = isRow ? row : column, to = pick(1, isRow ? sheet.NbRows() : sheet.NbColumns());
                const KOVIDrwTableModel_var model = table;
                // A move to the same place is refused, and the sheet's own move then has no
                // effect, so both still agree.
                ASSERT_EQ(isRow ? model->MoveRow(from, 1, to) : model->MoveColumn(from, 1, to),
                          from == to ? E_INVALIDARG : S_OK);
                if (!isRow) sheet.Transpose();
                sheet.MoveRow(from, to);
                if (!isRow) sheet.Transpose();
            } else if (edit == 11) {
                if (sheet.HasBlocks() || row == 1) continue;
                KOVBaseUnknown_var made;
                const KOVIDrwTableModel_var model = table;
                ASSERT_EQ(model->Split(row, made), S_OK);
                Sheet piece = sheet.Split(row);
                ExpectSame(table, sheet);
                ExpectSame(made, piece);
                const int copied = pick(1, piece.NbRows()), to = pick(1, sheet.NbRows() + 1);
                ASSERT_EQ(model->CopyRowsFrom(made.GetObject(), copied, to, 1), S_OK);
                // The footer rule looks at the number of rows before the copy: it holds for a last
                // row, not an only one, that is appended.
                sheet.CopyRow(piece, copied, to, copied > 1 && copied == piece.NbRows() && to > sheet.NbRows());
                // Unlike a copy, an import takes the row out of the other table, so the piece
                // loses it too. One row is left over, as the last one can't be deleted.
                while (piece.NbRows() > 1) {
                    const int from = pick(1, piece.NbRows()), position = pick(1, sheet.NbRows() + 1);
                    ASSERT_EQ(model->ImportRowFrom(made.GetObject(), from, position), S_OK);
                    sheet.CopyRow(piece, from, position, false);
                    piece.DeleteRow(from);
                    ExpectSame(made, piece);
                }
            } else {
                const int mode = pick(KOVReverseColumns, KOVTransposeTable);
                history += "i" + std::to_string(mode) + " ";
                ASSERT_EQ(table->Invert(mode), S_OK);
                // Reversing the columns takes all three steps, reversing the rows only the middle
                // one, and transposing only the first.
                if (mode != KOVReverseRows) sheet.Transpose();
                if (mode != KOVTransposeTable) sheet.ReverseRows();
                if (mode == KOVReverseColumns) sheet.Transpose();
            }
            SCOPED_TRACE("seed " + std::to_string(seed) + ": " + history);
            ExpectSame(table, sheet);
            // Once the two differ, later steps would tell nothing new, so the first difference
            // ends the test with its history.
            if (HasFailure()) return;
        }
    }
}

} // namespace
