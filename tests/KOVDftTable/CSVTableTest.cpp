#include "ExpectNear.h"
#include "KOVAnnCSVTableGenerator.h"
#include "KOVCheck.h"
#include "KOVIDibCsvTableRootGenerator.h"
#include "KOVIDrwText.h"
#include "PlainTable.h"
#include "TestDrawing.h"
#include "TextFile.h"
#include <cstdlib>

namespace {

using Generator = KOVAnnCSVTableGenerator;

class NoRoom : public KOVIDibCsvTableRootGenerator {
public:
    HRESULT CreateNextTarget(KOVBaseUnknown_var&) override { return E_FAIL; }
};

/// A view at (100, 50) with scale 2, and plain tables in it.
class CSVTable : public TestDrawing {
protected:
    HRESULT Create(const std::string& content, double maxHeight = 0, const KOVBaseUnknown_var& roots = nullptr)
    {
        return Generator::CreateTableFromCSVFile(parts_, roots, {110, 70}, maxHeight, file_.Write(content), status_);
    }
    /// All tables of the drawing, in the order of their sheets.
    std::vector<KOVISpecObject_var> ListTables() const
    {
        std::vector<KOVISpecObject_var> tables;
        for (const KOVISpecObject_var each : drawing_->GetRoot()->ListComponents(KOVIDrwTable::ClassId()))
            if (each->IsAKindOf(PlainTableType)) tables.push_back(each);
        return tables;
    }
    /// How many rows they have.
    std::string CountRows() const
    {
        std::string counts;
        for (const KOVISpecObject_var& table : ListTables())
            counts += std::to_string(PlainTable::Get(table).rows.size()) + " ";
        return counts;
    }
    static std::string MakeRows(int count)
    {
        std::string content;
        for (int row = 1; row <= count; ++row) content += std::to_string(row) + ",b\n";
        return content;
    }

    const KOVISpecObject_var parts_ = drawing_->CreateView(sheet_, "Parts", 100, 50, 2, PlainViewType);
    TextFile file_;
    Generator::ParsingStatus status_{};
};

TEST_F(CSVTable, HoldsTheWholeFile)
{
    ASSERT_EQ(Create("a,b\nc\n\nd,e,f\n"), S_OK);
    EXPECT_EQ(status_, Generator::FileRead);
    ASSERT_EQ(ListTables().size(), 1u);
    const PlainTable& table = PlainTable::Get(ListTables()[0]);
    ExpectNear(table.position, {5, 10});
    std::string texts;
    for (const PlainTable::Row& row : table.rows) texts += row.text + " ";
    EXPECT_EQ(texts, "a|b|| c||| ||| d|e|f| ");
    EXPECT_EQ(TakeLog(), "width0 of 1+3 ");
}

TEST_F(CSVTable, GoesOnOnFurtherSheetsWhenItIsTooHigh)
{
    // A row takes 20 on the sheet, a tall one 120.
    ASSERT_EQ(Create(MakeRows(6) + "tall,b\n" + MakeRows(5), 100), S_OK);
    EXPECT_EQ(CountRows(), "4 2 1 4 1 ");
    const std::vector<KOVISpecObject_var> tables = ListTables();
    EXPECT_TRUE(tables[0]->GetFather() == parts_);
    EXPECT_EQ(PlainTable::Get(tables[1]).rows[0].text, "5|b|");
    EXPECT_EQ(PlainTable::Get(tables[4]).rows[0].text, "5|b|");
    ExpectNear(PlainTable::Get(tables[4]).position, {5, 10});
    EXPECT_FALSE(tables[1]->GetFather()->GetFather() == tables[2]->GetFather()->GetFather());
}

TEST_F(CSVTable, TakesAllRowsThatFit)
{
    ASSERT_EQ(Create(MakeRows(120), 1010), S_OK);
    EXPECT_EQ(CountRows(), "50 50 20 ");
}

TEST_F(CSVTable, IsNotMadeOfAFileThatIsRefused)
{
    EXPECT_EQ(Create(""), E_INVALIDARG);
    EXPECT_EQ(status_, Generator::FileNotRead);
    EXPECT_EQ(Create(MakeRows(5001)), E_INVALIDARG);
    EXPECT_EQ(status_, Generator::TooManyCells);
    EXPECT_EQ(ListTables().size(), 0u);
    EXPECT_EQ(Create(MakeRows(5000)), S_OK);
    EXPECT_EQ(CountRows(), "5000 ");
}

TEST_F(CSVTable, MayBeLargeWhenTheEnvironmentSaysSo)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // the setting is read once in a process
    setenv("KOV_Table_Max_Cells_Number", "100000", 1);
    EXPECT_EXIT(std::exit(Create(MakeRows(50000)) != S_OK || CountRows() != "50000 "), testing::ExitedWithCode(0), "");
    unsetenv("KOV_Table_Max_Cells_Number");
}

TEST_F(CSVTable, NeedsAPlace)
{
    const KOVCheckLog log;
    EXPECT_EQ(Create(MakeRows(6), 100, new NoRoom), E_UNEXPECTED);
    EXPECT_EQ(CountRows(), "4 ") << "a table that is complete stays";
    EXPECT_EQ(Generator::CreateTableFromCSVFile(nullptr, nullptr, {}, 0, "", status_), E_UNEXPECTED);
    EXPECT_EQ(Generator::CreateTableFromCSVFile(sheet_, nullptr, {}, 0, file_.Write("a"), status_), E_UNEXPECTED);
}

TEST_F(CSVTable, IsATableLikeOthers)
{
    const std::string& name = file_.Write("No.,Part\n1,\"Bush, flanged\"\n2\n");
    ASSERT_EQ(Generator::CreateTableFromCSVFile(view_, nullptr, {1, 2}, 0, name, status_), S_OK);
    const KOVListValKOVBaseUnknown_var tables = view_->ListComponents(KOVIDrwTable::ClassId());
    ASSERT_EQ(tables.Size(), 1);
    const KOVIDrwTable_var table = tables[1];
    KOVListValKOVBaseUnknown_var cells;
    ASSERT_EQ(table->GetCells(cells), S_OK);
    KOVUnicodeString texts;
    for (const KOVIDrwText_var cell : cells) {
        KOVUnicodeString text;
        cell->GetStringAt(text, 0, 0);
        texts.Append(text + "|");
    }
    EXPECT_EQ(texts, "No.|Part|1|Bush, flanged|2||");
    float first = 0, second = 0;
    table->GetColumnWidth(1, first);
    table->GetColumnWidth(2, second);
    EXPECT_GT(first, 0);
    EXPECT_GT(second, 2 * first) << "fitted to their content";
}

} // namespace
