/*
 * Creates tables through the factories of a view and a capture and reads them back from the
 * drawing. Describe turns number, place and sizes of rows and columns into one string, GetTexts
 * does so for the cells, and the tests compare these strings with what they asked for. Tables of
 * StubbornType run through the two classes that refuse a step: a test puts the name of the step
 * into a shared variable, the setter of that name then fails, and TearDown clears the variable
 * again. The number of features in the container shows whether a failed creation left something
 * behind.
 */
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDftTableFactoryImpl.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVIActivate.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnTableFactory.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwTable.h"
#include "KOVTableAttributes.h"
#include "StubKOVIDrwTable.h"
#include "StubKOVIDrwTableModel.h"
#include "TestDrawing.h"
#include <sstream>

KOV_TEST_TYPE(PartsListType, "DrwTable")
KOV_TEST_TYPE(StubbornType, "DrwTable")

namespace {

std::string refused; ///< the step that a stubborn table refuses

// While nothing is refused the variable is empty and equals none of the step names, so each step
// succeeds.
HRESULT Step(const char* name) { return name == refused ? E_FAIL : S_OK; }

class StubbornTable : public StubKOVIDrwTable<> {
public:
    using StubKOVIDrwTable::StubKOVIDrwTable;
    HRESULT SetNbRows(int) override { return Step("rows"); }
    HRESULT SetNbColumns(int) override { return Step("columns"); }
    // The position isn't one of the steps that can be refused, so it always succeeds here and a
    // failure can be put down to the named step.
    HRESULT SetPosition(double, double) override { return S_OK; }
};

class StubbornModel : public StubKOVIDrwTableModel<> {
public:
    using StubKOVIDrwTableModel::StubKOVIDrwTableModel;
    HRESULT SetSizes(const KOVRawColldouble&, const KOVRawColldouble&) override { return Step("sizes"); }
    HRESULT SetCellAttributes(const KOVRawCollint&) override { return Step("words"); }
};

class TableFactory : public TestDrawing {
protected:
    // The variable outlives the fixture, so a step that one test refuses would otherwise fail in
    // the next test too.
    void TearDown() override { refused.clear(); }

    static KOVListValKOVISpecObject_var GetCells(const KOVBaseUnknown_var& table)
    {
        return KOVISpecAttrAccess_var(table)->GetSpecObjectList(KOVKeySetDraftCatalog::DrwTableCellList);
    }
    /// The texts of the cells, with a bar behind each.
    static KOVUnicodeString GetTexts(const KOVBaseUnknown_var& table)
    {
        // A bar follows even an empty text, so the number of bars is the number of cells: "d", ""
        // and "f" give "d||f|".
        KOVUnicodeString all;
        for (const KOVIDrwText_var cell : GetCells(table)) {
            KOVUnicodeString text;
            cell->GetStringAt(text, 0, 0);
            all.Append(text + "|");
        }
        return all;
    }

    /// "2 x 3 at 7 -8, rows 0 0, columns 30 auto auto".
    static std::string Describe(const KOVIDrwTable_var& table)
    {
        int rows = 0, columns = 0;
        double x = 0, y = 0;
        KOVRawColldouble heights, widths;
        table->GetNbRows(rows);
        table->GetNbColumns(columns);
        table->GetPosition(x, y);
        table->GetSizes(heights, widths);
        float leftRight = 0, topBottom = 0;
        table->GetMargins(leftRight, topBottom);
        std::ostringstream text;
        text << rows << " x " << columns << " at " << x << ' ' << y << ", rows";
        for (const double height : heights) text << ' ' << height;
        text << ", columns";
        // Whether a width stands for an automatic column depends on the margin at the left and
        // right, which is why the margins are read before this loop.
        for (const double width : widths)
            KOVIsAutomaticColumn(width, leftRight) ? text << " auto" : text << ' ' << width;
        return text.str();
    }

    const KOVIAnnBaseFactory_var factory_ = view_;
};

TEST_F(TableFactory, PutsATextIntoEachCell)
{
    KOVIDrwTable_var table;
    // The texts fill the table row by row. The empty fifth one still takes its cell, the middle of
    // row 2, so that "f" lands in the last column.
    ASSERT_EQ(factory_->CreateTable({7, -8}, 2, 3, {"a", "b", "c", "d", "", "f"}, table), S_OK);
    EXPECT_EQ(Describe(table), "2 x 3 at 7 -8, rows 0 0, columns auto auto auto");
    EXPECT_EQ(GetTexts(table), "a|b|c|d||f|");
    KOVRawCollint borders;
    EXPECT_EQ(table->GetCellsBorders(borders), S_OK);
    EXPECT_EQ(borders, KOVRawCollint(6, KOVBorderSides));
    int version = 0;
    KOVIDrwTableModel_var(table)->GetVersion(version);
    EXPECT_EQ(version, KOVSince::Current);
    EXPECT_TRUE(KOVISpecObject_var(table)->GetFather() == view_);
    for (const KOVISpecObject_var& cell : GetCells(table)) {
        EXPECT_TRUE(cell->GetFather() == table);
        // The odd start value shows whether the call really writes its result; with 0 an untouched
        // variable would pass the check below.
        int inactive = 9;
        EXPECT_EQ(KOVIActivate_var(cell)->IsInactive(inactive), S_OK);
        EXPECT_EQ(inactive, 0);
        EXPECT_TRUE(KOVIDrwSubscriber_var(cell)->IsConnected());
    }

    // The handle still holds the first table. This call accepts that and replaces it, unlike
    // CreateDrwTable, which refuses a handle that is taken. The new table has a single cell
    // without text.
    ASSERT_EQ(KOVIAnnTableFactory_var(view_)->CreateCustomTable(PartsListType, "", "DraftCatalog.feat", table), S_OK);
    EXPECT_STREQ(KOVISpecObject_var(table)->GetType(), PartsListType);
    EXPECT_EQ(GetTexts(table), "|");
}

TEST_F(TableFactory, WrapsTheTextsOfTablesOfAGivenSize)
{
    KOVIDrwTable_var table;
    ASSERT_EQ(factory_->CreateDrwTable({1, 2}, 3, 2, 5, 20, table), S_OK);
    EXPECT_EQ(Describe(table), "3 x 2 at 1 2, rows 5 5 5, columns 20 20");
    EXPECT_EQ(GetTexts(table), "||||||");
    float leftRight = 0, topBottom = 0;
    EXPECT_EQ(table->GetMargins(leftRight, topBottom), S_OK);
    // The margin lies on both sides of a text, so a column of 20 leaves 20 less twice the margin
    // before the text wraps.
    for (const KOVIDrwText_var cell : GetCells(table)) {
        double width = 0;
        EXPECT_EQ(cell->GetWrappingWidth(width), S_OK);
        EXPECT_EQ(width, 20 - 2 * leftRight);
    }
}

TEST_F(TableFactory, StartsEachListOnARowOfItsOwn)
{
    KOVIDrwTable_var table;
    // With two columns three texts need two rows, the second of them half empty. The second list
    // doesn't fill that gap but begins with "d" on row 3, which makes four rows.
    ASSERT_EQ(factory_->CreateDrwTable({1, 2}, {"a", "b", "c"}, {"d", "e", "f"}, 2, table), S_OK);
    EXPECT_EQ(GetTexts(table), "a|b|c||d|e|f||");
    int rows = 0;
    EXPECT_EQ(table->GetNbRows(rows), S_OK);
    EXPECT_EQ(rows, 4);
}

TEST_F(TableFactory, LeavesNothingOfATableThatFails)
{
    const KOVCheckLog log;
    const int features = container_->GetNumberOfFeatures();
    KOVIDrwTable_var table;
    EXPECT_EQ(factory_->CreateTable({1, 2}, 2, 3, {"a", "b", "c", "d", "e"}, table), E_INVALIDARG);
    EXPECT_EQ(factory_->CreateTable({1, 2}, 0, 0, {}, table), E_INVALIDARG);
    // In 32 bits the product of 65536 and 65536 wraps to 0, which would match the empty list of
    // texts. The size has to be refused although the two numbers seem to agree.
    EXPECT_EQ(factory_->CreateTable({1, 2}, 65536, 65536, {}, table), E_INVALIDARG);
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, 0, 2, 5, 20, table), E_FAIL);
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, 65536, 65536, 5, 20, table), E_FAIL);
    // This width is just too small: 0.001 is refused, while 0.0011 further down makes a table.
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, 2, 2, 5, 0.001, table), E_UNEXPECTED) << "no width at all";
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, {}, {}, 2, table), E_FAIL);
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, {"a"}, {}, 0, table), E_FAIL);
    // Rounding the number of rows up as (2 + columns - 1) / columns would exceed the range of int
    // with this many columns.
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, {"a", "b"}, {}, 2147483647, table), E_FAIL);
    // Each step of the creation fails once. Whichever it is, the caller gets the same error and an
    // empty handle, and the count after the loop shows that the half-made table is gone.
    for (const char* step : {"rows", "columns", "sizes", "words"}) {
        refused = step;
        EXPECT_EQ(KOVIAnnTableFactory_var(view_)->CreateCustomTable(StubbornType, "", "DraftCatalog.feat", table),
                  E_UNEXPECTED)
            << step;
        EXPECT_FALSE(table) << step;
    }
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);

    ASSERT_EQ(factory_->CreateDrwTable({1, 2}, 2, 2, 5, 0.0011, table), S_OK);
    const KOVIDrwTable_var present = table;
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, 2, 2, 5, 20, table), E_FAIL) << "the handle is taken";
    EXPECT_TRUE(table == present);
    EXPECT_FALSE(KOVDftTableFactoryImpl(view_.GetObject()).GetStartup() == nullptr);
}

TEST_F(TableFactory, LetsTablesOfACaptureFlip)
{
    auto flips = [](const KOVIDrwTableModel_var& table) {
        bool autoFlip = false;
        EXPECT_EQ(table->GetAutoFlip(autoFlip), S_OK);
        return autoFlip;
    };
    KOVIDrwTable_var table;
    const KOVIAnnBaseFactory_var capture = Make("DifCompBaseRepresentation");
    ASSERT_EQ(capture->CreateTable({1, 2}, 1, 1, {"a"}, table), S_OK);
    EXPECT_TRUE(flips(table));

    ASSERT_EQ(factory_->CreateTable({1, 2}, 1, 1, {"a"}, table), S_OK);
    KOVIDrwTableModel_var(table)->SetAutoFlip(false);
    // The handle still holds the table of the view, so the creation fails. Flipping, which tables
    // of a capture get, must not be switched on for the table that happens to be in the handle.
    EXPECT_EQ(capture->CreateDrwTable({1, 2}, 1, 1, 5, 20, table), E_FAIL);
    EXPECT_FALSE(flips(table)) << "the table of the view stays as it is";
}

} // namespace

// Through these two lines a table of StubbornType answers both interfaces with the classes above,
// so that the factory meets their refusals.
KOV_BOA(KOVIDrwTable, StubbornTable, StubbornType)
KOV_BOA(KOVIDrwTableModel, StubbornModel, StubbornType)
