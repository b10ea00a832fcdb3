#include "ExpectNear.h"
#include "KOVAnnSplitOptions.h"
#include "KOVCheck.h"
#include "KOVDftTableToolBox.h"
#include "KOVIDftTableEditor.h"
#include "KOVMathConstant.h"
#include "KOVTableRows.h"
#include "PlainTable.h"
#include "TestDrawing.h"
#include <cstdlib>

namespace {

using Options = KOVAnnSplitOptions;

/// A plain table with rows "1", "2", ... that are 10 high and 100 wide, at (7, 300).
class SplitTable : public TestDrawing {
protected:
    KOVISpecObject_var Make(const std::vector<double>& heights)
    {
        const KOVISpecObject_var table = Add(PlainTableType);
        PlainTable& plain = PlainTable::Get(table);
        plain.position = {7, 300};
        for (const double height : heights) plain.rows.push_back({std::to_string(plain.rows.size() + 1), height});
        return table;
    }
    static KOVISpecObject_var Turn(const KOVISpecObject_var& table)
    {
        PlainTable::Get(table).angle = KOVPIBY2;
        return table;
    }

    /// The rows of each piece, and where its upper left corner lies.
    static std::string Split(const KOVISpecObject_var& table, const Options& options, HRESULT expected = S_OK)
    {
        KOVListValKOVBaseUnknown_var pieces;
        EXPECT_EQ(KOVDftTableToolBox::Split(table.GetObject(), options, pieces), expected);
        std::string text;
        for (const KOVBaseUnknown_var& piece : pieces) {
            const PlainTable& plain = PlainTable::Get(piece);
            EXPECT_EQ(plain.anchor, PlainTable::Get(table).anchor);
            for (const auto& row : plain.rows) text += row.text + " ";
            const KOVMathPoint2D corner = plain.GetCorner(0, 1);
            text += "at " + std::to_string(std::lround(corner.GetX())) + "," +
                    std::to_string(std::lround(corner.GetY())) + "; ";
        }
        return text;
    }
    static Options ByNumber(int rows, int header = 0, int footer = 0)
    {
        Options options;
        options.ActivateMaxNumberOfRowsCriteria(rows);
        options.SetNumberOfHeaderRowsToRepeat(header);
        options.SetNumberOfFooterRowsToRepeat(footer);
        return options;
    }
    static Options ByHeight(double height, int header = 0, int footer = 0)
    {
        Options options = ByNumber(1, header, footer);
        options.ActivateMaxHeightCriteria(height);
        return options;
    }
};

TEST(TableRows, ArePlannedIntoPieces)
{
    EXPECT_EQ(KOVPlanPieces({}, 10), KOVRawCollint());
    EXPECT_EQ(KOVPlanPieces({4, 6, 1, 20, 3, 3, -5}, 10), (KOVRawCollint{2, 1, 1, 2, 1}));
}

TEST(TableSize, IsLimitedByTheEnvironment)
{
    // Read once in a process, so each case has its own.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const std::pair<const char*, int> cases[] = {{"50000", 50000},   {"999999", 999999}, {"10000", 10000},
                                                 {"1000000", 10000}, {"many", 10000},    {nullptr, 10000}};
    for (const auto& [setting, expected] : cases) {
        if (setting)
            setenv("KOV_Table_Max_Cells_Number", setting, 1);
        else
            unsetenv("KOV_Table_Max_Cells_Number");
        EXPECT_EXIT(std::exit(KOVDftTableToolBox::GetCellsMaxNumber() != expected), testing::ExitedWithCode(0), "")
            << expected;
    }
}

TEST_F(SplitTable, OptionsRefuseWhatLeavesNoRoom)
{
    const KOVCheckLog log;
    Options options;
    for (const HRESULT refused : {options.ActivateMaxHeightCriteria(0), options.ActivateMaxNumberOfRowsCriteria(0),
                                  options.SetNumberOfHeaderRowsToRepeat(-1), options.SetNumberOfFooterRowsToRepeat(-1)})
        EXPECT_EQ(refused, E_INVALIDARG);
    double height = 0;
    EXPECT_EQ(KOVDftTableToolBox::GetMinSizeForSplit(Make({5}).GetObject(), options, height), E_INVALIDARG)
        << "still the selection";
}

TEST_F(SplitTable, GoesOnBelowThePieceBefore)
{
    const KOVISpecObject_var table = Make(std::vector<double>(5, 10));
    PlainTable::Get(table).anchor = 5; // its corner is at (-43, 325)
    EXPECT_EQ(Split(table, ByNumber(2)), "1 2 at -43,325; 3 4 at -43,295; 5 at -43,265; ");
    EXPECT_EQ(Split(table, ByNumber(2)), "1 2 at -43,325; ") << "small enough";
    EXPECT_EQ(Split(Turn(Make({10, 10})), ByNumber(1)), "1 at 7,300; 2 at 27,300; ");
}

TEST_F(SplitTable, RepeatsHeaderAndFooter)
{
    const std::vector<double> heights(8, 10);
    EXPECT_EQ(Split(Make(heights), ByNumber(4, 1, 1)), "1 2 3 8 at 7,300; 1 4 5 8 at 7,250; 1 6 7 8 at 7,200; ");

    Options options = ByNumber(5, 1, 2);
    options.SetNewTableOffset(Options::PropagateToTheRight, 3);
    options.SetInvertedMode(true);
    EXPECT_EQ(Split(Make(heights), options), "1 2 6 7 8 at 7,270; 1 2 4 5 8 at 110,270; 1 2 3 8 at 213,260; ")
        << "read from below, with the header 8";
    options.SetNewTableOffset(Options::PropagateVertically, 3);
    EXPECT_EQ(Split(Make(heights), options), "1 2 6 7 8 at 7,270; 1 2 4 5 8 at 7,323; 1 2 3 8 at 7,366; ");
}

TEST_F(SplitTable, TakesAsManyRowsAsTheHeightAllows)
{
    EXPECT_EQ(Split(Make({5, 20, 8, 12, 6, 7}), ByHeight(45, 1, 1)), "1 2 3 6 at 7,300; 1 4 5 6 at 7,250; ");
    EXPECT_EQ(Split(Make({5, 20, 8}), ByHeight(33)), "1 2 3 at 7,300; ");

    double height = 0;
    const KOVISpecObject_var table = Make({5, 20, 8, 12});
    EXPECT_EQ(KOVDftTableToolBox::GetMinSizeForSplit(table.GetObject(), ByHeight(1, 1, 1), height), S_OK);
    EXPECT_EQ(height, 37);
    EXPECT_EQ(Split(table, ByHeight(36, 1, 1), E_INVALIDARG), "");
    EXPECT_EQ(Split(table, ByHeight(16, 1, 1), E_INVALIDARG), "");
    EXPECT_EQ(Split(table, ByHeight(100, 2, 2), E_INVALIDARG), "");
    EXPECT_EQ(PlainTable::Get(table).rows.size(), 4u) << "what is refused changes nothing";
    const KOVCheckLog log;
    EXPECT_EQ(KOVDftTableToolBox::GetMinSizeForSplit(table.GetObject(), ByHeight(1, 2, 2), height), E_UNEXPECTED);
}

TEST_F(SplitTable, GoesOnAtTheSelectedRow)
{
    const KOVISpecObject_var table = Make(std::vector<double>(5, 10));
    PlainTable& plain = PlainTable::Get(table);
    plain.anchor = 9;
    const KOVIDftTableEditor_var editor = table;
    auto isAllowed = [&](int firstRow, int firstColumn, int lastRow, int lastColumn) {
        editor->SelectCells(firstRow, firstColumn, lastRow, lastColumn);
        return KOVDftTableToolBox::IsSplitAllowed(table.GetObject());
    };
    EXPECT_TRUE(KOVDftTableToolBox::IsSplitAllowed(table.GetObject())) << "nothing is selected";
    EXPECT_FALSE(isAllowed(1, 1, 1, 2));
    EXPECT_FALSE(isAllowed(3, 1, 4, 2));
    EXPECT_FALSE(isAllowed(3, 2, 3, 2));
    EXPECT_TRUE(isAllowed(3, 1, 3, 2));
    EXPECT_EQ(Split(table, Options()), "1 2 at -93,350; 3 4 5 at -93,320; ");
    EXPECT_FALSE(editor->HasSelection());

    const KOVCheckLog log;
    EXPECT_EQ(Split(table, Options(), E_INVALIDARG), "") << "nothing is selected";
    editor->SelectRows(1, 1);
    EXPECT_EQ(Split(table, Options(), E_UNEXPECTED), "");
    EXPECT_FALSE(KOVDftTableToolBox::IsSplitAllowed(Make({10}).GetObject()));
}

TEST_F(SplitTable, KeepsTheWidthOfItsColumns)
{
    const KOVISpecObject_var table = Make({10, 10});
    Split(table, ByNumber(1));
    EXPECT_EQ(PlainTable::Get(table).widths, (KOVRawColldouble{40, 60}));
}

TEST_F(SplitTable, StandsAsBeforeAfterAFailure)
{
    const KOVCheckLog log;
    const KOVISpecObject_var table = Make(std::vector<double>(6, 10));
    PlainTable& plain = PlainTable::Get(table);
    plain.anchor = 9;
    plain.behavior = 2;
    plain.failingSplit = 2;
    EXPECT_EQ(Split(table, ByNumber(2), E_UNEXPECTED), "1 2 3 4 at -93,360; 5 6 at -93,310; ");
    EXPECT_EQ(plain.behavior, 2);
    EXPECT_EQ(plain.behaviorWhileMoved, 1);
}

TEST_F(SplitTable, AnApplicationHearsOfThePiecesInTheirOrder)
{
    const KOVISpecObject_var table = Make(std::vector<double>(7, 10));
    TakeLog();
    Split(table, ByNumber(3, 1));
    EXPECT_EQ(TakeLog(), "width40 of 1+1 split6 split4 ");
    const KOVISpecObject_var watched = Make(std::vector<double>(7, 10));
    PlainTable::Get(watched).isWatched = true;
    EXPECT_EQ(Split(watched, ByNumber(3, 1)), "1 2 3 at 7,300; 1 4 5 at 7,260; 1 6 7 at 7,220; ");
    EXPECT_EQ(TakeLog(), "width40 of 1+1 split4 split4 ");
}

} // namespace
