/*
 * Checks how a CSV file becomes one or more drawing tables: their texts, places and sizes, how the
 * rows are shared out below a greatest height, and what is left after a failure. Create and
 * GetStatus write a text to file_ and pass it to CreateTableFromCSVFile, which reports in two
 * ways, by its result and by status_. The tests then look for the tables in the drawing itself, as
 * the call hands none back.
 */
#include "ExpectNear.h"
#include "KOVAnnCSVTableGenerator.h"
#include "KOVCheck.h"
#include "KOVIDibCsvTableRootGenerator.h"
#include "Tables.h"
#include "TextFile.h"
#include <cstdlib>

namespace {

using Generator = KOVAnnCSVTableGenerator;

// Fails whenever a further table needs a place, so that a test can stop the generator after its
// first table.
class NoRoom : public KOVIDibCsvTableRootGenerator {
public:
    HRESULT CreateNextTarget(KOVBaseUnknown_var&) override { return E_FAIL; }
};

/// The view is at (100, 50) and has scale 2. On the sheet, a row with one line takes 7.7 and a tall one 36.2.
class CSVTable : public Tables {
protected:
    // The point (110, 70) is on the sheet. A maxHeight of 0 sets no limit, so the rows stay in one
    // table.
    HRESULT Create(const std::string& content, double maxHeight = 0, const KOVBaseUnknown_var& roots = nullptr)
    {
        return Generator::CreateTableFromCSVFile(view_, roots, {110, 70}, maxHeight, file_.Write(content), status_);
    }
    /// What becomes of a file for which there is no place.
    Generator::ParsingStatus GetStatus(const std::string& content)
    {
        // The result is dropped on purpose: with the bare sheet and no roots the call fails even
        // for a good file, but status_ still tells how the reading went. That spares the building
        // of large tables.
        const KOVCheckLog log;
        Generator::CreateTableFromCSVFile(sheet_, nullptr, {}, 0, file_.Write(content), status_);
        return status_;
    }
    /// All tables of the drawing, in the order of their sheets.
    KOVListValKOVBaseUnknown_var ListTables() const
    {
        return drawing_->GetRoot()->ListComponents(KOVIDrwTable::ClassId());
    }
    /// How many rows they have.
    std::string CountRows() const
    {
        // Each number has a space behind it, so an empty string means that there is no table.
        std::string counts;
        for (const KOVIDrwTable_var table : ListTables()) {
            int rows = 0;
            table->GetNbRows(rows);
            counts += std::to_string(rows) + " ";
        }
        return counts;
    }
    static std::string MakeRows(int count)
    {
        // Two cells a row, so 5000 rows are 10000 cells.
        std::string content;
        for (int row = 1; row <= count; ++row) content += std::to_string(row) + ",b\n";
        return content;
    }
    /// With quotes, separators in cells, empty lines and several line ends.
    static std::string MakeLongFile()
    {
        // Each of the 12500 rounds writes four rows, one of them empty. With two columns that
        // makes exactly 100000 cells.
        std::string content;
        for (int row = 1; row <= 50000; row += 4)
            content += std::to_string(row) + ",\"Bolt, hexagon\"\r\n\n\"5\"\" pipe\",\"\"\n,\r\n";
        return content;
    }

    TextFile file_;
    Generator::ParsingStatus status_{};
};

TEST_F(CSVTable, HoldsTheWholeFile)
{
    // Must come before Create, as the log is to hold what is sent while the table is filled.
    Listen(view_);
    ASSERT_EQ(Create("No.,Part\n1,\"Bush, flanged\"\n\n2,b,c\n"), S_OK);
    EXPECT_NE(TakeLog().find("KOVModifyRowAdded "), std::string::npos);
    EXPECT_EQ(status_, Generator::FileRead);
    ASSERT_EQ(ListTables().Size(), 1);
    const KOVIDrwTable_var table = ListTables()[1];
    // The last row has three cells, so the others are filled up to three and the empty line gives
    // three empty cells.
    EXPECT_EQ(GetTexts(table), "No.|Part||1|Bush, flanged|||||2|b|c|");
    double x = 0, y = 0;
    table->GetPosition(x, y);
    // From the sheet to the view: (110 - 100) / 2 = 5 and (70 - 50) / 2 = 10.
    ExpectNear(KOVMathPoint2D(x, y), {5, 10});
    float first = 0, second = 0;
    table->GetColumnWidth(1, first);
    table->GetColumnWidth(2, second);
    EXPECT_GT(first, 0);
    EXPECT_GT(second, 2 * first) << "fitted to their content";
}

TEST_F(CSVTable, GoesOnOnFurtherSheetsWhenItIsTooHigh)
{
    // Four rows take 30.8 of the 35, and a fifth would need 38.5. The tall row ends the second
    // table after two rows, and the five rows behind it are split into 4 and 1.
    ASSERT_EQ(Create(MakeRows(6) + "\"1\n2\n3\n4\n5\n6\",b\n" + MakeRows(5), 35), S_OK);
    EXPECT_EQ(CountRows(), "4 2 1 4 1 ") << "a row that is too high stands alone";
    const KOVListValKOVBaseUnknown_var tables = ListTables();
    auto getView = [&](int table) { return KOVISpecObject_var(tables[table])->GetFather(); };
    EXPECT_TRUE(getView(1) == view_);
    // The father of a table is its view and the father of that is its sheet, so these two tables
    // are on different sheets.
    EXPECT_FALSE(getView(2)->GetFather() == getView(3)->GetFather());
    EXPECT_EQ(GetTexts(tables[2]), "5|b|6|b|");
    EXPECT_EQ(GetTexts(tables[5]), "5|b|");
    double x = 0, y = 0;
    KOVIDrwTable_var(tables[5])->GetPosition(x, y);
    ExpectNear(KOVMathPoint2D(x, y), {5, 10});
}

TEST_F(CSVTable, GoesOnBesideItselfInSpace)
{
    const KOVISpecObject_var capture = drawing_->CreateView(sheet_, "Capture", 30, 20, 1, "DifCaptureApplicativeView"),
                             alone = container_->CreateFeature("View"); // in no drawing that makes sheets
    for (const KOVISpecObject_var& view : {capture, alone}) {
        ASSERT_EQ(Generator::CreateTableFromCSVFile(view, nullptr, {60, 50}, 35, file_.Write(MakeRows(9)), status_),
                  S_OK);
        const KOVListValKOVBaseUnknown_var tables = view->ListComponents(KOVIDrwTable::ClassId());
        ASSERT_EQ(tables.Size(), 3);
        // Positions count from the view: the capture is at (30, 20), so (60, 50) becomes (30, 30)
        // there.
        double left = view == capture ? 30 : 60;
        for (const KOVIDrwTable_var table : tables) {
            KOVMathPoint2D lowerLeft, lowerRight, upperLeft, upperRight;
            table->GetTextBox(lowerLeft, lowerRight, upperLeft, upperRight);
            ExpectNear(upperLeft, {left, view == capture ? 30. : 50.}, "", 1e-3);
            // The next table begins 10 to the right of this one, with its top at the same height.
            left = lowerRight.GetX() + 10;
        }
    }
}

TEST_F(CSVTable, TakesAllRowsThatFit)
{
    // 20 rows take 154 of the 160, and one more would need 161.7.
    ASSERT_EQ(Create(MakeRows(45), 160), S_OK);
    EXPECT_EQ(CountRows(), "20 20 5 ");
}

TEST_F(CSVTable, IsNotMadeOfAFileThatIsRefused)
{
    EXPECT_EQ(Create(""), E_INVALIDARG);
    EXPECT_EQ(status_, Generator::FileNotRead);
    EXPECT_EQ(Create(MakeLongFile()), E_INVALIDARG);
    EXPECT_EQ(status_, Generator::TooManyCells);
    EXPECT_EQ(ListTables().Size(), 0);
    // 10002 cells are refused and 10000 are taken, so the limit itself is still allowed.
    EXPECT_EQ(GetStatus(MakeRows(5001)), Generator::TooManyCells);
    EXPECT_EQ(GetStatus(MakeRows(5000)), Generator::FileRead);
}

TEST_F(CSVTable, MayBeLargeWhenTheEnvironmentSaysSo)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // the setting is read once in a process
    setenv("KOV_Table_Max_Cells_Number", "100000", 1);
    // The threadsafe style starts the test program anew for the child, which therefore reads the
    // changed setting. The comparison gives exit code 0 only when the file was read.
    EXPECT_EXIT(std::exit(GetStatus(MakeLongFile()) != Generator::FileRead), testing::ExitedWithCode(0), "");
    // Otherwise tests that run later in this process could get the higher limit.
    unsetenv("KOV_Table_Max_Cells_Number");
}

TEST_F(CSVTable, NeedsAPlace)
{
    const KOVCheckLog log;
    // Four of the six rows fit, so the first table is finished before NoRoom refuses a place for
    // the second.
    EXPECT_EQ(Create(MakeRows(6), 35, new NoRoom), E_UNEXPECTED);
    EXPECT_EQ(CountRows(), "") << "nor does a table stay that was complete";
    EXPECT_EQ(Generator::CreateTableFromCSVFile(nullptr, nullptr, {}, 0, "", status_), E_UNEXPECTED);
    EXPECT_EQ(Generator::CreateTableFromCSVFile(sheet_, nullptr, {}, 0, file_.Write("a"), status_), E_UNEXPECTED);
}

} // namespace
