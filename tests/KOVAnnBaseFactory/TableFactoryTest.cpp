/*
 * Checks how tables are made and filled, on a view and on a capture. The stubs bound to DrwTable
 * pass each call through Step, which logs it with its values and refuses it if a test has named
 * it. A test compares the log for order and values, then reads the cells back from the table
 * feature for texts, wrapping and activity. The failure tests count the container's features
 * before and after, to show that a broken creation leaves none behind.
 */
#include "KOVCheck.h"
#include "KOVDftTableFactoryImpl.h"
#include "KOVIActivate.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnTableFactory.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwTable.h"
#include "StubKOVIDrwTable.h"
#include "StubKOVIDrwTableModel.h"
#include "StubKOVIDrwTextProperties.h"
#include "TestDrawing.h"

KOV_TEST_TYPE(PartsListType, "DrwTable")

namespace {

// Cleared, it matches no step, so nothing is refused. It is shared by the tests, hence the
// clearing in TearDown.
std::string refused; ///< the step that a table refuses

HRESULT Step(const std::string& name, const std::string& values)
{
    // The log is written before the refusal, so a refused step shows up in it too.
    Note(name + values);
    return name == refused ? E_FAIL : S_OK;
}
// The leading blank parts the values from the step's name and from each other. Fractions are cut
// off, so 0.0011 would read " 0".
std::string ToText(double value) { return " " + std::to_string(int(value)); }

/// A table that notes how it is filled.
class Table : public StubKOVIDrwTable<> {
public:
    using StubKOVIDrwTable::StubKOVIDrwTable;
    HRESULT SetNbRows(int count) override { return Step("rows", ToText(count)); }
    HRESULT SetNbColumns(int count) override { return Step("columns", ToText(count)); }
    // The two margins differ so that a mix-up shows: a column of 20 leaves 20 - 2 * 1 = 18 for the
    // text, while the other margin would leave 12.
    HRESULT GetMargins(float& leftRight, float& topBottom) override { return leftRight = 1, topBottom = 4, S_OK; }
    HRESULT SetPosition(double x, double y) override { return Step("at", ToText(x) + ToText(y)); }
    HRESULT SetColumnWidth(float width, int column, int count) override
    {
        return Step("width", ToText(width) + ToText(column) + ToText(count));
    }
};

class TableModel : public StubKOVIDrwTableModel<> {
public:
    using StubKOVIDrwTableModel::StubKOVIDrwTableModel;
    HRESULT SetVersion(int version) override { return Step("version", ToText(version)); }
    HRESULT SetSizes(const KOVRawColldouble& heights, const KOVRawColldouble& widths) override
    {
        // These collections count from 1. Comparing with a copy of the first entry shows that all
        // entries are equal, so the log needs just count and value: three rows of height 5 read "3
        // x 5".
        EXPECT_EQ(heights, KOVRawColldouble(heights.Size(), heights[1]));
        EXPECT_EQ(widths, KOVRawColldouble(widths.Size(), widths[1]));
        return Step("sizes", ToText(heights.Size()) + " x" + ToText(heights[1]) + "," + ToText(widths.Size()) + " x" +
                                 ToText(widths[1]));
    }
    HRESULT SetCellAttributes(const KOVRawCollint& words) override
    {
        // Each cell starts with the same word. There is one per cell, so 2 rows and 3 columns log
        // "words 6".
        EXPECT_EQ(words, KOVRawCollint(words.Size(), 0x10F00));
        return Step("words", ToText(words.Size()));
    }
    HRESULT SetWrappingActivation() override { return Step("wraps", ""); }
};

class TableProperties : public StubKOVIDrwTextProperties<> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;
    HRESULT SetAutoFlip(bool on) override { return Step("flips", ToText(on)); }
};

class TableFactory : public TestDrawing {
protected:
    void TearDown() override { refused.clear(); }

    static KOVListValKOVISpecObject_var GetCells(const KOVBaseUnknown_var& table)
    {
        return KOVISpecAttrAccess_var(table)->GetSpecObjectList(KOVKeySetDraftCatalog::DrwTableCellList);
    }
    /// The texts of the cells, with a bar behind each.
    static KOVUnicodeString GetTexts(const KOVBaseUnknown_var& table)
    {
        KOVUnicodeString all;
        for (const KOVIDrwText_var cell : GetCells(table)) {
            KOVUnicodeString text;
            cell->GetStringAt(text, 0, 0);
            // The bar is added for an empty text too, so the number of bars is the number of
            // cells: "d||f|" is three cells.
            all.Append(text + "|");
        }
        return all;
    }

    const KOVIAnnBaseFactory_var factory_ = view_;
};

TEST_F(TableFactory, PutsATextIntoEachCell)
{
    KOVIDrwTable_var table;
    // The texts run row by row, so "d" opens the second row. An empty text still takes up its
    // cell.
    ASSERT_EQ(factory_->CreateTable({7, -8}, 2, 3, {"a", "b", "c", "d", "", "f"}, table), S_OK);
    EXPECT_EQ(TakeLog(), "version 30 rows 2 columns 3 sizes 2 x 0, 3 x 0 words 6 at 7 -8 ");
    EXPECT_EQ(GetTexts(table), "a|b|c|d||f|");
    EXPECT_TRUE(KOVISpecObject_var(table)->GetFather() == view_);
    for (const KOVISpecObject_var& cell : GetCells(table)) {
        EXPECT_TRUE(cell->GetFather() == table);
        // A value that is neither 0 nor 1 shows whether the call really writes its result.
        int inactive = 9;
        EXPECT_EQ(KOVIActivate_var(cell)->IsInactive(inactive), S_OK);
        EXPECT_EQ(inactive, 0);
        EXPECT_TRUE(KOVIDrwSubscriber_var(cell)->IsConnected());
    }

    // The handle still holds the table made above, and this method accepts it. The new table has a
    // single cell without text.
    ASSERT_EQ(KOVIAnnTableFactory_var(view_)->CreateCustomTable(PartsListType, "", "DraftCatalog.feat", table), S_OK);
    EXPECT_STREQ(KOVISpecObject_var(table)->GetType(), PartsListType);
    EXPECT_EQ(GetTexts(table), "|");
}

TEST_F(TableFactory, WrapsTheTextsOfTablesOfAGivenSize)
{
    // The text gets the column width less both side margins: 20 - 2 = 18. A column of 2 leaves 2 -
    // 2 = 0, and there the loop below expects a width of 0.
    const struct {
        double columnWidth, wrappingWidth;
        const char* log;
    } cases[] = {{20, 18, "version 30 rows 3 columns 2 sizes 3 x 5, 2 x 20 words 6 wraps at 1 2 width 20 1 2 "},
                 {2, 0, "version 30 rows 3 columns 2 sizes 3 x 5, 2 x 2 words 6 wraps at 1 2 width 2 1 2 "}};
    for (const auto& each : cases) {
        // A fresh handle for each round, since CreateDrwTable refuses one that is filled.
        KOVIDrwTable_var table;
        ASSERT_EQ(factory_->CreateDrwTable({1, 2}, 3, 2, 5, each.columnWidth, table), S_OK);
        EXPECT_EQ(TakeLog(), each.log);
        EXPECT_EQ(GetTexts(table), "||||||");
        for (const KOVIDrwText_var cell : GetCells(table)) {
            double width = 0;
            KOVDrwWrappingMode mode = KOVNotWrapped;
            cell->IsWrapped(mode);
            // The width is asked for just when the text wraps; otherwise it stays 0, which the
            // narrow column expects.
            if (mode == KOVWrapped) cell->GetWrappingWidth(width);
            EXPECT_EQ(width, each.wrappingWidth);
        }
    }
}

TEST_F(TableFactory, StartsEachListOnARowOfItsOwn)
{
    KOVIDrwTable_var table;
    // Three texts in two columns need two rows, the second filled up with an empty cell. Both
    // lists together make 4 rows and 8 cells, and "d" starts row three.
    ASSERT_EQ(factory_->CreateDrwTable({1, 2}, {"a", "b", "c"}, {"d", "e", "f"}, 2, table), S_OK);
    EXPECT_EQ(GetTexts(table), "a|b|c||d|e|f||");
    EXPECT_EQ(TakeLog(), "version 30 rows 4 columns 2 sizes 4 x 0, 2 x 0 words 8 wraps at 1 2 width 0 1 2 ");
}

TEST_F(TableFactory, LeavesNothingOfATableThatFails)
{
    const KOVCheckLog log;
    const int features = container_->GetNumberOfFeatures();
    KOVIDrwTable_var table;
    // Five texts do not fill 2 * 3 = 6 cells, and the number has to match exactly.
    EXPECT_EQ(factory_->CreateTable({1, 2}, 2, 3, {"a", "b", "c", "d", "e"}, table), E_INVALIDARG);
    EXPECT_EQ(factory_->CreateTable({1, 2}, 0, 0, {}, table), E_INVALIDARG);
    // 65536 * 65536 is 2 to the power of 32, which would be 0 in 32 bits and so match the empty
    // list of texts.
    EXPECT_EQ(factory_->CreateTable({1, 2}, 65536, 65536, {}, table), E_INVALIDARG);
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, 0, 2, 5, 20, table), E_FAIL);
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, 65536, 65536, 5, 20, table), E_FAIL);
    // A width of 0.001 is still refused, while 0.0011 further down is accepted.
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, 2, 2, 5, 0.001, table), E_UNEXPECTED) << "no width at all";
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, {}, {}, 2, table), E_FAIL);
    // Without columns the number of rows cannot be worked out from the number of texts.
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, {"a"}, {}, 0, table), E_FAIL);
    // The steps "version" and "at" are not in this list, so the test says nothing about their
    // failure.
    for (const char* step : {"rows", "columns", "sizes", "words", "wraps", "width"}) {
        refused = step;
        EXPECT_EQ(factory_->CreateDrwTable({1, 2}, 2, 2, 5, 20, table), E_FAIL) << step;
        EXPECT_FALSE(table) << step;
    }
    refused = "words";
    // The same refused step gives E_UNEXPECTED here, but E_FAIL from CreateDrwTable. Callers that
    // compare results have to know the difference.
    EXPECT_EQ(factory_->CreateTable({1, 2}, 1, 1, {"a"}, table), E_UNEXPECTED);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);

    refused.clear();
    ASSERT_EQ(factory_->CreateDrwTable({1, 2}, 2, 2, 5, 0.0011, table), S_OK);
    // A second handle to the same table, to show below that the refused call did not exchange it.
    const KOVIDrwTable_var present = table;
    EXPECT_EQ(factory_->CreateDrwTable({1, 2}, 2, 2, 5, 20, table), E_FAIL) << "the handle is taken";
    EXPECT_TRUE(table == present);
    EXPECT_FALSE(KOVDftTableFactoryImpl(view_.GetObject()).GetStartup() == nullptr);
}

TEST_F(TableFactory, LetsTablesOfACaptureFlip)
{
    KOVIDrwTable_var table;
    const KOVIAnnBaseFactory_var capture = Make("DifCompBaseRepresentation");
    ASSERT_EQ(capture->CreateTable({1, 2}, 1, 1, {"a"}, table), S_OK);
    // The capture gets the same steps as a view, with the flip added at the end, after the
    // position.
    EXPECT_EQ(TakeLog(), "version 30 rows 1 columns 1 sizes 1 x 0, 1 x 0 words 1 at 1 2 flips 1 ");

    ASSERT_EQ(factory_->CreateTable({1, 2}, 1, 1, {"a"}, table), S_OK);
    // Throws away the steps of this table, so that the log below holds just what the next call
    // does.
    TakeLog();
    // The handle comes in filled, and the call ends before its first step.
    EXPECT_EQ(capture->CreateDrwTable({1, 2}, 1, 1, 5, 20, table), E_FAIL);
    EXPECT_EQ(TakeLog(), "") << "the table of the view stays as it is";
}

} // namespace

// The stubs hang on the base type of all tables made here, PartsListType included.
KOV_BOA(KOVIDrwTable, Table, "DrwTable")
KOV_BOA(KOVIDrwTableModel, TableModel, "DrwTable")
KOV_BOA(KOVIDrwTextProperties, TableProperties, "DrwTable")
