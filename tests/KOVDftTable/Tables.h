/*
 * Fixture that makes tables through the library's factory in the view of the test drawing, and
 * reads their texts back. Rows and columns all get different sizes, so a mix-up shows in a test:
 * two rows and three columns are 11 and 12 high and 21, 22 and 23 wide.
 */
#pragma once
#include "KOVIAnnBaseFactory.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "TestDrawing.h"

/// A drawing in which tables are made by the library.
class Tables : public TestDrawing {
protected:
    /// Without margins, columns 21, 22 ... wide and rows 11, 12 ... high, with the numbers of the cells as texts.
    KOVIDrwTable_var MakeTable(int rows, int columns)
    {
        KOVListValKOVUnicodeString texts;
        for (int i = 1; i <= rows * columns; ++i) texts.Append(std::to_string(i).c_str());
        KOVIDrwTable_var table;
        EXPECT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({3, 4}, rows, columns, texts, table), S_OK);
        table->SetMargins(0, 0);
        for (int r = 1; r <= rows; ++r) table->SetRowHeight(float(10 + r), r, 1);
        for (int c = 1; c <= columns; ++c) table->SetColumnWidth(float(20 + c), c, 1);
        return table;
    }
    static std::string GetTexts(const KOVIDrwTable_var& table)
    {
        KOVListValKOVBaseUnknown_var cells;
        KOVUnicodeString all, text;
        EXPECT_EQ(table->GetCells(cells), S_OK);
        // Joins the texts in the order of GetCells and puts a bar behind each, the last one
        // included, so the texts 1 and 2 give "1|2|".
        for (const KOVIDrwText_var cell : cells) {
            cell->GetStringAt(text, 0, 0);
            all.Append(text + "|");
        }
        return all.ConvertToUTF8();
    }
    static KOVIDrwText_var GetText(const KOVIDrwTable_var& table, int row, int column)
    {
        KOVBaseUnknown_var cell;
        EXPECT_EQ(table->GetCell(row, column, cell), S_OK);
        return cell;
    }
};
