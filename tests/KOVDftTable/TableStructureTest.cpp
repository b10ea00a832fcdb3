/*
 * Checks what happens to a table when its lines, cells, borders, sizes or contents are changed,
 * and what is left in its attributes afterwards. The fixture adds GetList to the helpers of
 * Tables, to look at stored lists beside what the table's own calls report. Tests with an
 * application attach an object of the type Watcher, whose TableWatcher logs what it is asked and
 * answers with the shared verdict; the log is shared as well, so TakeLog empties it before the
 * step under test. Tables from MakeTable have texts counted from 1, row heights from 11 and column
 * widths from 21.
 */
#include "KOVAnnImageStreamFactory.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDftTableFactoryImpl.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDrwMigrAttributes.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIActivate.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnSet.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDibUpgrade.h"
#include "KOVIDifGroupable.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwTableModelEventsManager.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwTable.h"
#include "KOVOsmCloningService.h"
#include "KOVTableBorders.h"
#include "KOVVisManager.h"
#include "MakeVectorImage.h"
#include "StubKOVIDftTableAppExtension.h"
#include "Tables.h"
#include <cmath>
#include <cstring>
#include <functional>
#include <random>
#include <stdexcept>

KOV_TEST_TYPE(Watcher, "DrwText")

namespace Keys = KOVKeySetDraftCatalog;

namespace {

HRESULT verdict = S_OK; ///< of the application

/// An application that notes what it is asked and told.
class TableWatcher : public StubKOVIDftTableAppExtension<> {
public:
    using StubKOVIDftTableAppExtension::StubKOVIDftTableAppExtension;
    HRESULT BeforeInsertRows(int position, int count) override { return Hear("BeforeInsertRows", position, count); }
    void AfterInsertRows(int position, int count) override { Hear("AfterInsertRows", position, count); }
    HRESULT BeforeInsertColumns(int position, int count) override
    {
        return Hear("BeforeInsertColumns", position, count);
    }
    void AfterInsertColumns(int position, int count) override { Hear("AfterInsertColumns", position, count); }
    HRESULT BeforeDeleteRow(int row) override { return Hear("BeforeDeleteRow", row, 0); }
    void AfterDeleteRow(int row) override { Hear("AfterDeleteRow", row, 0); }
    HRESULT BeforeSetColumnWidth(float, int first, int count) override { return Hear("BeforeWidth", first, count); }
    void AfterSetColumnWidth(float, int first, int count) override { Hear("AfterWidth", first, count); }

    HRESULT BeforeUpdate() override { return Hear("BeforeUpdate", 0, 0); }
    void AfterUpdate() override { Hear("AfterUpdate", 0, 0); }
    void OnTableRemoved() override { Hear("OnTableRemoved", 0, 0); }

private:
    // Logs the event as name(first,count), with 0 where an event has no such number, and returns
    // the answer of the moment. The After methods and OnTableRemoved drop that answer, so verdict
    // decides in the Before methods alone.
    static HRESULT Hear(const char* event, int first, int count)
    {
        Note((std::string(event) + '(' + std::to_string(first) + ',' + std::to_string(count) + ')').c_str());
        return verdict;
    }
};

// Puts two floats into the eight bytes of a double, low in the first four, the form in which old
// tables kept their sizes and margins. The bytes are copied because reading a float array through
// a double pointer is undefined in C++.
double Pack(float low, float high)
{
    const float floats[] = {low, high};
    double packed = 0;
    std::memcpy(&packed, floats, sizeof packed);
    return packed;
}

class TableStructure : public Tables {
protected:
    // verdict outlives a test, so a refusal left in it would make the application refuse changes
    // in the next one.
    void TearDown() override { verdict = S_OK; }

    // Reads the list as it is stored, including entries beyond the lines that the table shows.
    static KOVRawColldouble GetList(const KOVIDrwTable_var& table, const KOVISpecAttrKey* key)
    {
        return KOVISpecAttrAccess_var(table)->GetDoubleList(key);
    }
};

TEST_F(TableStructure, NewLinesLookLikeTheirNeighbour)
{
    const KOVIDrwTable_var table = MakeTable(3, 2);
    table->SetCellTextAnchor(3, 2, 8);
    table->SetCellBorders(3, 1, KOVBorderLeft | KOVBorderFallingDiagonal);
    GetText(table, 3, 1)->SetParameterOnSubString(PropertyBold, 0, 0, 1);
    // Position 0 appends, so rows 4 and 5 are made after row 3 and take over its height of 13, its
    // anchor and its borders, but not its texts.
    ASSERT_EQ(table->InsertRows(0, 2), S_OK);
    EXPECT_EQ(GetTexts(table), "1|2|3|4|5|6|||||");
    EXPECT_EQ(GetList(table, Keys::DrwTableRowSize), (KOVRawColldouble{11, 12, 13, 13, 13}));
    // Both lists are as long as the larger of the two counts, here 5 rows, with 0 for columns that
    // don't exist.
    EXPECT_EQ(GetList(table, Keys::DrwTableColSize), (KOVRawColldouble{21, 22, 0, 0, 0}));
    int anchor = 0, borders = 0, bold = 0, uniform = 0;
    table->GetCellTextAnchor(5, 2, anchor);
    table->GetCellBorders(4, 1, borders);
    EXPECT_EQ(anchor, 8);
    EXPECT_EQ(borders, KOVBorderLeft | KOVBorderFallingDiagonal);
    const KOVIDrwText_var text = GetText(table, 5, 1);
    text->SetStringAt("new", 0, 0);
    text->GetParameterOnSubString(PropertyBold, 0, 0, bold, uniform);
    EXPECT_EQ(bold, 1);
    double width = 0;
    EXPECT_EQ(text->GetWrappingWidth(width), S_OK);
    EXPECT_EQ(width, 21);
    EXPECT_TRUE(KOVISpecObject_var(text)->GetFather() == table);
    EXPECT_TRUE(KOVIDrwSubscriber_var(text)->IsConnected());

    // Seven texts for five rows: f and g have no cell and are dropped. The new column comes before
    // the first, so it takes width, borders and bold from the one it pushes aside.
    ASSERT_EQ(table->AddColumn(1, {"a", "b", "c", "d", "e", "f", "g"}), S_OK);
    EXPECT_EQ(GetTexts(table), "a|1|2|b|3|4|c|5|6|d|||e|new||");
    table->GetCellBorders(4, 1, borders);
    EXPECT_EQ(borders, KOVBorderLeft | KOVBorderFallingDiagonal) << "as the column that was first";
    GetText(table, 5, 1)->GetParameterOnSubString(PropertyBold, 0, 0, bold, uniform);
    EXPECT_EQ(bold, 1);
    EXPECT_EQ(GetList(table, Keys::DrwTableColSize), (KOVRawColldouble{21, 21, 22, 0, 0}));
}

TEST_F(TableStructure, InsertsIntoATurnedTable)
{
    const KOVIDrwTable_var table = MakeTable(2, 5); // shown as 5 rows of 2 columns
    table->Invert(KOVTransposeTable);
    ASSERT_EQ(table->InsertRows(0, 1), S_OK);
    // A shown row is a stored column here: the word goes from 5 to 6 columns in its upper half and
    // still has 2 rows.
    EXPECT_EQ(KOVISpecAttrAccess_var(table)->GetInteger(Keys::DrwTableSizeColRowTable), 0x60002);
    EXPECT_EQ(GetTexts(table), "1|6|2|7|3|8|4|9|5|10|||");
    EXPECT_EQ(GetList(table, Keys::DrwTableColSize), (KOVRawColldouble{21, 22, 23, 24, 25, 25}));
    EXPECT_EQ(GetList(table, Keys::DrwTableRowSize), (KOVRawColldouble{11, 12, 0, 0, 0, 0}));
    ASSERT_EQ(table->DeleteRow(4), S_OK);
    table->Invert(KOVTransposeTable);
    EXPECT_EQ(GetList(table, Keys::DrwTableColSize), (KOVRawColldouble{21, 22, 23, 25, 25}));
}

// A row is hidden with the text of its first cell, whatever happens to the columns.
TEST_F(TableStructure, HiddenRowsStayHidden)
{
    auto setHidden = [&](const KOVIDrwTable_var& table, int row, bool hidden) {
        const KOVIActivate_var first = GetText(table, row, 1);
        hidden ? first->Deactivate() : first->Activate();
    };
    // Draws the rows as one sign each, from the heights in the display: = for a height above 0 and
    // . for a hidden row.
    auto getRows = [](const KOVIDrwTable_var& table) {
        KOVRawColldouble heights;
        EXPECT_EQ(KOVIDrwTableModel_var(table)->GetRowSizesFromVisu(heights), S_OK);
        std::string rows;
        for (const double height : heights) rows += height > 0 ? "=" : ".";
        return rows;
    };
    const KOVIDrwTable_var table = MakeTable(3, 2);
    setHidden(table, 2, true);
    EXPECT_EQ(getRows(table), "=.=");
    table->InsertRows(3, 1);
    table->InsertRows(1, 1);
    EXPECT_EQ(getRows(table), "==.==");
    // From here on another cell becomes the first of row 3, by insertion, inversion, move and
    // deletion, so the hidden state has to pass to it each time.
    table->InsertColumns(1, 1);
    EXPECT_EQ(getRows(table), "==.==");
    table->Invert(KOVReverseColumns);
    EXPECT_EQ(getRows(table), "==.==");
    KOVIDrwTableModel_var(table)->MoveColumn(1, 1, 3);
    EXPECT_EQ(getRows(table), "==.==");
    table->DeleteColumn(1);
    EXPECT_EQ(getRows(table), "==.==");
    setHidden(table, 1, true);
    EXPECT_EQ(getRows(table), ".=.==") << "a row that was inserted on top";

    setHidden(table, 1, false);
    setHidden(table, 3, false);
    EXPECT_EQ(getRows(table), "=====");
    // Cells that were first for a while were hidden and must have been shown again when they lost
    // that place; a text left inactive would stay out of sight in a visible row.
    KOVListValKOVBaseUnknown_var cells;
    table->GetCells(cells);
    for (const KOVIActivate_var cell : cells) {
        int inactive = 0;
        EXPECT_EQ(cell->IsInactive(inactive), S_OK);
        EXPECT_EQ(inactive, 0) << "all texts are back";
    }
}

TEST_F(TableStructure, CellsGoWithTheirRows)
{
    const KOVIDrwTable_var table = MakeTable(4, 3);
    const int features = container_->GetNumberOfFeatures();
    // These handles don't keep their objects alive: one turns null when its cell is deleted, which
    // is how the test sees that the text went with its row.
    const KOVBaseUnknown_var gone = GetText(table, 2, 3), kept = GetText(table, 3, 3);
    ASSERT_EQ(table->DeleteRow(2), S_OK);
    EXPECT_TRUE(gone.IsNull());
    EXPECT_FALSE(kept.IsNull());
    EXPECT_LE(container_->GetNumberOfFeatures(), features - 3);
    EXPECT_EQ(GetTexts(table), "1|2|3|7|8|9|10|11|12|");
    EXPECT_EQ(GetList(table, Keys::DrwTableRowSize), (KOVRawColldouble{11, 13, 14}));
    ASSERT_EQ(table->DeleteColumn(0), S_OK);
    EXPECT_EQ(GetTexts(table), "1|2|7|8|10|11|");
    ASSERT_EQ(table->InsertRows(1, 1), S_OK);
    ASSERT_EQ(table->DeleteRow(1), S_OK);
    EXPECT_EQ(GetTexts(table), "1|2|7|8|10|11|");
}

TEST_F(TableStructure, RefusesWhatIsNoCell)
{
    const KOVCheckLog log;
    const KOVIDrwTable_var table = MakeTable(3, 1);
    KOVBaseUnknown_var cell;
    int number = 0;
    float size = 0;
    EXPECT_EQ(table->InsertRows(4, 1), E_INVALIDARG);
    EXPECT_EQ(table->InsertRows(-1, 1), E_INVALIDARG);
    EXPECT_EQ(table->InsertRows(1, 0), E_INVALIDARG);
    // 3 + 65533 = 65536 doesn't fit the 16 bits that the size word has for each count.
    EXPECT_EQ(table->InsertRows(1, 65533), E_INVALIDARG) << "more than can be counted";
    EXPECT_EQ(table->DeleteRow(4), E_INVALIDARG);
    EXPECT_EQ(table->DeleteColumn(1), E_INVALIDARG) << "the only one";
    EXPECT_EQ(table->GetCell(1, 2, cell), E_INVALIDARG);
    EXPECT_EQ(table->ClearCells(2, 1, 3, 1), E_INVALIDARG);
    EXPECT_EQ(table->ClearCells(2, 1, 0, 1), E_INVALIDARG);
    EXPECT_EQ(table->MergeCells(2, 1, 3, 1), E_INVALIDARG);
    // 2 + 2147483647 is beyond a 32-bit int, so the limit must hold even where adding start and
    // count would overflow.
    EXPECT_EQ(table->MergeCells(2, 1, 2147483647, 1), E_INVALIDARG);
    EXPECT_EQ(table->SetCellTextAnchor(1, 1, 10), E_INVALIDARG);
    EXPECT_EQ(table->GetCellBorders(0, 1, number), E_INVALIDARG);
    EXPECT_EQ(table->SetCellBorders(1, 1, 64), E_NOTIMPL);
    EXPECT_EQ(table->SetColumnWidth(-1, 1, 1), E_INVALIDARG);
    EXPECT_EQ(table->SetColumnWidth(1, 2, 1), E_INVALIDARG);
    EXPECT_EQ(table->GetRowHeight(4, size), E_INVALIDARG);
    EXPECT_EQ(table->SetMargins(1, -1), E_FAIL);
    // NaN is neither below nor above a limit, so a test for negative sizes alone would let it
    // through, and positive infinity as well.
    for (const float none : {NAN, HUGE_VALF, -HUGE_VALF}) {
        KOVIDrwTable_var made;
        EXPECT_EQ(table->SetRowHeight(none, 1, 1), E_INVALIDARG);
        EXPECT_EQ(table->SetColumnWidth(none, 1, 1), E_INVALIDARG);
        EXPECT_EQ(table->SetMargins(1, none), E_INVALIDARG);
        EXPECT_EQ(KOVIDrwTableModel_var(table)->SetSizes({1, 2, none}, {4}), E_INVALIDARG);
        EXPECT_EQ(KOVDftTableFactoryImpl(view_.GetObject()).CreateDrwTable({1, 2}, 2, 2, none, 20, made), E_INVALIDARG);
        EXPECT_FALSE(made);
    }
    EXPECT_EQ(table->SetAnchorPoint(10), E_FAIL);
    EXPECT_EQ(table->Invert(4), E_INVALIDARG);
    EXPECT_EQ(GetTexts(table), "1|2|3|");
    EXPECT_EQ(GetList(table, Keys::DrwTableRowSize), (KOVRawColldouble{11, 12, 13}));

    // SetNbRows changes the count and makes no cells, so three texts face four rows. Calls that go
    // through the cells must notice this before they index by the count.
    table->SetNbRows(4);
    KOVListValKOVBaseUnknown_var cells;
    EXPECT_EQ(table->GetCells(cells), E_FAIL);
    EXPECT_EQ(table->InsertRows(1, 1), E_UNEXPECTED);
    KOVRawCollint links;
    EXPECT_EQ(table->GetCellsMergeLinks(links), E_FAIL);
    // 46341 * 46341 = 2147488281 is just above the largest 32-bit int, 2147483647, so a cell
    // number worked out in int would overflow.
    table->SetNbRows(46341);
    table->SetNbColumns(46341);
    EXPECT_EQ(table->GetCellBorders(46341, 46341, number), E_INVALIDARG) << "more cells than there can be";
    EXPECT_EQ(table->InsertRows(1, 1), E_INVALIDARG);
}

TEST_F(TableStructure, AsksTheApplicationThatWatches)
{
    const KOVCheckLog log;
    const KOVIDrwTable_var table = MakeTable(3, 2);
    ASSERT_EQ(KOVIDrwTableModel_var(table)->SetApplicativeExtension(Make(Watcher).GetObject()), S_OK);
    TakeLog();
    EXPECT_EQ(table->InsertRows(2, 1), S_OK);
    // 0 is turned into the real row before the application is asked: the table has 4 rows by now,
    // so it hears 4.
    EXPECT_EQ(table->DeleteRow(0), S_OK);
    EXPECT_EQ(table->SetColumnWidth(30, 1, 2), S_OK);
    EXPECT_EQ(TakeLog(), "BeforeInsertRows(2,1) AfterInsertRows(2,1) BeforeDeleteRow(4,0) AfterDeleteRow(4,0) "
                         "BeforeWidth(1,2) AfterWidth(1,2) ");
    EXPECT_EQ(table->InsertRows(9, 1), E_INVALIDARG);
    EXPECT_EQ(table->SetColumnWidth(30, 3, 1), E_INVALIDARG);
    EXPECT_EQ(TakeLog(), "") << "not asked about what can't be";

    const std::string texts = GetTexts(table);
    // S_FALSE is a success code, yet it counts as a no just like E_FAIL; the After call is left
    // out and the caller gets E_FAIL both times.
    for (const HRESULT answer : {S_FALSE, E_FAIL}) {
        verdict = answer;
        EXPECT_EQ(table->InsertColumns(0, 2), E_FAIL);
        EXPECT_EQ(table->DeleteRow(1), E_FAIL);
        EXPECT_EQ(table->SetColumnWidth(5, 1, 1), E_FAIL);
        EXPECT_EQ(TakeLog(), "BeforeInsertColumns(0,2) BeforeDeleteRow(1,0) BeforeWidth(1,1) ");
    }
    EXPECT_EQ(GetTexts(table), texts);

    verdict = S_OK;
    EXPECT_EQ(table->Invert(KOVReverseColumns), E_INVALIDARG);
    EXPECT_EQ(table->Invert(KOVReverseRows), S_OK);
    EXPECT_EQ(table->InsertRows(1, 1), S_OK);
    // Invert refuses reversed columns while an application watches, so the value is written past
    // it, to reach the calls that must cope with a table in that state.
    KOVISpecAttrAccess_var(table)->SetInteger(Keys::DrwTableInvertAtt, KOVTableColumnsReversed);
    EXPECT_EQ(table->InsertRows(1, 1), E_UNEXPECTED);
    EXPECT_EQ(table->DeleteColumn(1), E_UNEXPECTED);
}

TEST_F(TableStructure, IsUpdatedAsItsApplicationAllows)
{
    const KOVIDrwTable_var table = MakeTable(1, 2);
    const KOVISpecObject_var feature = table;
    const KOVIDrwTableModelEventsManager_var events = table;
    KOVIDrwTableModel_var(table)->SetApplicativeExtension(Make(Watcher).GetObject());
    events->SetEventsActivation(false);
    TakeLog();
    EXPECT_EQ(feature->Update(), 0);
    EXPECT_EQ(TakeLog(), "BeforeUpdate(0,0) AfterUpdate(0,0) ");
    EXPECT_TRUE(feature->IsUpToDate());
    bool isActive = false;
    events->GetEventsActivation(isActive);
    EXPECT_TRUE(isActive);

    // The callback throws from within the update. AfterUpdate must still be called and events
    // switched on again, or the application would wait for an end that doesn't come; the table
    // itself stays out of date.
    const int id = KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(
        view_, KOVModelConnexion, [](auto...) { throw std::runtime_error("busy"); });
    feature->SetUpToDate(false);
    EXPECT_THROW(feature->Update(), std::runtime_error);
    KOVIModelEvents_var(view_)->GetDispatcher()->RemoveCallback(id);
    EXPECT_EQ(TakeLog(), "BeforeUpdate(0,0) AfterUpdate(0,0) ") << "whatever came between";
    events->GetEventsActivation(isActive);
    EXPECT_TRUE(isActive);
    EXPECT_FALSE(feature->IsUpToDate());

    // A refused update isn't an error: it returns S_OK without calling AfterUpdate, and the table
    // stays out of date.
    verdict = S_FALSE;
    GetText(table, 1, 1)->SetStringAt("new", 0, 0);
    EXPECT_EQ(feature->Update(), S_OK);
    EXPECT_EQ(TakeLog(), "BeforeUpdate(0,0) ");
    EXPECT_FALSE(feature->IsUpToDate());
}

// Who raises an error when something changes hears no less later, and leaves nothing half done.
TEST_F(TableStructure, OutlivesTheErrorsOfItsListeners)
{
    const KOVIDrwTable_var table = MakeTable(3, 2);
    const KOVIDrwTableModel_var model = table;
    model->SetApplicativeExtension(Make(Watcher).GetObject());
    // The callback stays registered and reads this flag by reference, so it throws during the call
    // under test and is silent while the test prepares or checks.
    bool isFaulty = false;
    KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(
        view_, KOVModelConnexion, [&](const char*, KOVBaseUnknown*, const KOVNotification*, int) {
            if (isFaulty) throw std::runtime_error("a listener failed");
        });
    sheet_->Update();
    GetText(table, 1, 1)->SetStringAt("new", 0, 0);
    TakeLog();
    isFaulty = true;
    EXPECT_THROW(KOVISpecObject_var(table)->Update(), std::runtime_error);
    isFaulty = false;
    EXPECT_EQ(TakeLog(), "BeforeUpdate(0,0) AfterUpdate(0,0) ");
    bool isActive = false;
    KOVIDrwTableModelEventsManager_var(table)->GetEventsActivation(isActive);
    EXPECT_TRUE(isActive);

    const int features = container_->GetNumberOfFeatures();
    isFaulty = true;
    // The exception reaches the caller after the row is gone: AfterDeleteRow has been called, two
    // texts are deleted, and nothing is rolled back.
    EXPECT_THROW(table->DeleteRow(2), std::runtime_error);
    isFaulty = false;
    EXPECT_EQ(TakeLog(), "BeforeDeleteRow(2,0) AfterDeleteRow(2,0) ");
    EXPECT_EQ(GetTexts(table), "new|2|5|6|");
    EXPECT_LE(container_->GetNumberOfFeatures(), features - 2) << "the texts are gone";
}

// The first change of an old table wraps its texts, and who hears of that may change the table first.
TEST_F(TableStructure, IsLookedAtAgainAfterItsTextsWereWrapped)
{
    // Recorder is a local class and can't use automatic variables of the test, so the function is
    // static.
    static std::function<void()> hear;
    class Recorder : public KOVIDibUndoRedoRecorder {
    public:
        void OnModification(const KOVBaseUnknown_var&) override
        {
            // hear is replaced by an empty function before it runs, so the changes it makes itself
            // don't start it again.
            std::exchange(hear, [] {})();
        }
        void OnDeletion(const KOVBaseUnknown_var&) override {}
    };
    const KOVIDibUndoRedoRecorder_var recorder(new Recorder);
    // Each change needs row 3 of a table with three rows. Once row 3 is deleted halfway, arguments
    // that were valid at the call no longer are, so they have to be checked after the wrapping
    // too.
    const std::function<HRESULT(const KOVIDrwTable_var&)> changes[] = {
        [](const KOVIDrwTable_var& table) { return table->MergeCells(2, 1, 2, 2); },
        [](const KOVIDrwTable_var& table) { return table->UnmergeCells(3, 2); },
        [](const KOVIDrwTable_var& table) { return table->SetCellTextAnchor(3, 2, 5); },
        [](const KOVIDrwTable_var& table) { return table->InsertRows(3, 1); }};
    for (const bool isDeleted : {false, true})
        for (const auto& change : changes) {
            const KOVCheckLog log;
            KOVIDrwTable_var table;
            KOVIAnnBaseFactory_var(view_)->CreateTable({3, 4}, 3, 2, {"1", "2", "3", "4", "5", "6"}, table);
            // Without this property the table passes for an old one whose texts aren't wrapped
            // yet.
            KOVIProperty_var(table)->RemoveProperty("WrappingActivation");
            hear = [&] {
                isDeleted ? void(KOVAnnModelToolbox::DeleteSpec(table.GetObject())) : void(table->DeleteRow(3));
            };
            // The recorder is set around the change alone. While the first table is made hear
            // still holds nothing, and calling an empty std::function throws.
            KOVDibModelerUndoRedoServices::SetRecorder(recorder);
            EXPECT_EQ(change(table), E_UNEXPECTED);
            KOVDibModelerUndoRedoServices::SetRecorder(nullptr);
            if (isDeleted) continue;
            EXPECT_EQ(GetTexts(table), "1|2|3|4|");
            EXPECT_EQ(table->InsertRows(2, 1), S_OK);
        }
}

TEST_F(TableStructure, TakesAlongTheTablesInWhichItGoesOn)
{
    const KOVISpecObject_var before = MakeTable(1, 1), table = MakeTable(1, 1), next = MakeTable(1, 1),
                             last = MakeTable(1, 1);
    const KOVBaseUnknown_var cell = GetText(next, 1, 1);
    auto goOn = [](const KOVISpecObject_var& from, const KOVISpecObject_var& to) {
        KOVISpecAttrAccess_var(from)->SetSpecObject(Keys::DrwTableNextTable, to);
    };
    goOn(before, table);
    goOn(table, next);
    goOn(next, last);
    goOn(last, next); // without end
    KOVIDrwTableModel_var(next)->SetApplicativeExtension(Make(Watcher).GetObject());
    TakeLog();
    // Deleting follows the links forwards: next and last go along with table, while before, which
    // merely points to it, stays. The loop from last back to next must end, and the application of
    // next hears once.
    EXPECT_EQ(KOVAnnModelToolbox::DeleteSpec(table.GetObject()), S_OK);
    EXPECT_EQ(TakeLog(), "OnTableRemoved(0,0) ");
    EXPECT_TRUE(table.IsNull() && next.IsNull() && last.IsNull() && cell.IsNull());
    EXPECT_FALSE(before.IsNull());
}

TEST_F(TableStructure, ACopyGoesOnByItself)
{
    const KOVISpecObject_var table = MakeTable(1, 1), next = MakeTable(1, 1);
    KOVISpecAttrAccess_var(table)->SetSpecObject(Keys::DrwTableNextTable, next);
    KOVIDrwTableModel_var(table)->SetApplicativeExtension(Make(Watcher).GetObject());
    const KOVISpecObject_var copy = KOVOsmCloningService::SimpleClone(table, container_);
    KOVIDftTableAppExtension_var watcher;
    EXPECT_TRUE(Succeeded(KOVIDrwTableModel_var(copy)->GetApplicativeExtension(watcher)));
    EXPECT_FALSE(watcher);
    // The copy made alone has no link to next, otherwise deleting it would take next along, as in
    // the test above.
    KOVAnnModelToolbox::DeleteSpec(copy.GetObject());
    EXPECT_FALSE(next.IsNull());

    // When both are copied in one go, the link leads from copy to copy.
    KOVOsmCloningService both;
    both.AddFeatureToClone(table, container_);
    both.AddFeatureToClone(next, container_);
    ASSERT_EQ(both.Clone(), S_OK);
    EXPECT_TRUE(KOVISpecAttrAccess_var(both.GetClone(table))->GetSpecObject(Keys::DrwTableNextTable) ==
                both.GetClone(next));
}

TEST_F(TableStructure, IsUpgradedToTheVersionOfToday)
{
    const KOVCheckLog log;
    const KOVIDrwTable_var table = MakeTable(1, 1);
    const KOVIDrwTableModel_var model = table;
    int version = 0;
    model->SetVersion(1);
    EXPECT_EQ(KOVIDibUpgrade_var(table)->Upgrade(0), S_OK);
    model->GetVersion(version);
    EXPECT_EQ(version, KOVSince::Current);
}

TEST_F(TableStructure, TellsOnceThatACellGoes)
{
    const KOVIDrwTable_var table = MakeTable(2, 2);
    Listen(table);
    TakeLog();
    ASSERT_EQ(table->DeleteRow(1), S_OK);
    EXPECT_EQ(TakeLog(), "recorded KOVDelete recorded deletion KOVDelete recorded deletion ")
        << "for each of two cells, and of the table once";
}

TEST_F(TableStructure, KeepsTheTextsOfItsCells)
{
    const KOVIDrwTable_var table = MakeTable(2, 2);
    const KOVBaseUnknown_var text = GetText(table, 1, 2), group = drawing_->CreateView(sheet_, "", 0, 0, 1, "View2DL");
    const KOVISpecObject_var other = drawing_->CreateView(sheet_, "Other", 0, 0);
    const KOVCheckLog log;
    // A cell's text can't be deleted, grouped or put in a view by itself, since a table with fewer
    // texts than cells refuses further edits.
    EXPECT_TRUE(Failed(KOVIDibApplicativeDelete_var(text)->Delete()));
    EXPECT_TRUE(Failed(KOVIDifGroupable_var(text)->AddToGroup(group)));
    for (const KOVISpecObject_var& view : {view_, other})
        EXPECT_TRUE(Failed(KOVIAnnSet_var(view)->AddAnnotation(text.GetObject())));
    EXPECT_EQ(GetTexts(table), "1|2|3|4|");
    EXPECT_EQ(table->InsertRows(1, 1), S_OK);
}

TEST_F(TableStructure, TellsNothingOfTextsThatWereNeverThere)
{
    Listen(view_);
    const KOVIDrwTable_var table = MakeTable(2, 2);
    table->InsertRows(1, 1);
    table->InsertColumns(0, 2);
    // The search leaves out the first letter to find both deletion and Deletion.
    EXPECT_EQ(TakeLog().find("eletion"), std::string::npos);
}

TEST_F(TableStructure, ShowsPicturesInCells)
{
    const KOVIDrwTable_var table = MakeTable(2, 2);
    KOVBaseUnknown_var picture, content;
    KOVAnnVectorImageStreamFactory(container_).CreateVectorImage(MakeVectorImage(10, 5), picture);
    EXPECT_EQ(table->GetCellContent(2, 1, content), S_OK);
    EXPECT_TRUE(content == GetText(table, 2, 1));

    const KOVCheckLog log;
    EXPECT_EQ(table->SetCellContent(2, 1, nullptr), E_INVALIDARG);
    EXPECT_EQ(table->SetCellContent(2, 1, table.GetObject()), E_INVALIDARG) << "a table within itself";
    EXPECT_EQ(table->SetCellContent(2, 1, geometry_.AddLine({1, 2}, {5, 3}).GetObject()), E_INVALIDARG);
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    const KOVISpecObject_var foreignView = other->CreateView(other->CreateSheet("Sheet.1", 420, 297), "Front", 0, 0);
    KOVBaseUnknown_var foreignPicture;
    KOVAnnVectorImageStreamFactory(foreignView->GetFeatContainer())
        .CreateVectorImage(MakeVectorImage(7, 3), foreignPicture);
    for (const KOVBaseUnknown_var& foreign : {KOVBaseUnknown_var(foreignView), foreignPicture})
        EXPECT_EQ(table->SetCellContent(2, 1, foreign.GetObject()), E_INVALIDARG);
    EXPECT_EQ(GetTexts(table), "1|2|3|4|") << "a refused content empties nothing";
    {
        const KOVCheckLog ofView;
        EXPECT_EQ(table->SetCellContent(2, 2, drawing_->CreateView(sheet_, "Empty", 0, 0).GetObject()), S_OK);
        sheet_->Update();
        KOVRawColldouble heights;
        EXPECT_EQ(KOVIDrwTableModel_var(table)->GetRowSizesFromVisu(heights), S_OK);
        EXPECT_TRUE(ofView.GetFailures().empty()) << "an empty view is nothing wrong";
    }

    // The second round sets the picture that the cell already has, which must neither fail nor
    // drop it.
    for (int i = 0; i < 2; ++i) {
        ASSERT_EQ(table->SetCellContent(2, 1, picture.GetObject()), S_OK);
        EXPECT_EQ(table->GetCellContent(2, 1, content), S_OK);
        EXPECT_TRUE(content == picture);
    }
    EXPECT_EQ(GetTexts(table), "1|2|||");
    EXPECT_EQ(table->SetCellContent(2, 1, foreignPicture.GetObject()), E_INVALIDARG);
    EXPECT_EQ(table->GetCellContent(2, 1, content), S_OK);
    EXPECT_TRUE(content == picture);
    ASSERT_EQ(table->AddRow(0, {}), S_OK);
    EXPECT_EQ(table->GetCellContent(3, 1, content), S_OK);
    EXPECT_TRUE(content == GetText(table, 3, 1)) << "new cells are empty";
    // Clearing takes the picture away, and GetCellContent falls back to the cell's text object.
    ASSERT_EQ(table->ClearCells(2, 1, 1, 2), S_OK);
    EXPECT_EQ(table->GetCellContent(2, 1, content), S_OK);
    EXPECT_TRUE(content == GetText(table, 2, 1));
    EXPECT_EQ(GetTexts(table), "1|2|||||");
}

TEST_F(TableStructure, TakesAPictureBack)
{
    const KOVIDrwTable_var table = MakeTable(1, 1);
    KOVBaseUnknown_var first, second, lent, content;
    for (KOVBaseUnknown_var* each : {&first, &second, &lent})
        KOVAnnVectorImageStreamFactory(container_).CreateVectorImage(MakeVectorImage(10, 5), *each);
    ASSERT_EQ(table->SetCellContent(1, 1, first.GetObject()), S_OK);
    const KOVIAnnFrameContentManager_var cell = GetText(table, 1, 1);
    ASSERT_EQ(cell->SetFrameContent(second, KOVFrameContentLinkInList), S_OK);
    // What a cell is only lent hides what it keeps, and isn't kept itself.
    for (const KOVBaseUnknown_var& picture : {first, first, lent}) {
        EXPECT_EQ(table->SetCellContent(1, 1, picture.GetObject()), S_OK);
        EXPECT_EQ(cell->GetFrameContentState(), KOVFrameContentStored);
        EXPECT_EQ(table->GetCellContent(1, 1, content), S_OK);
        EXPECT_TRUE(content == picture);
        // Leaves lent on top for the next round: setting first again has to uncover it, and the
        // last round has to turn lent from a loan into stored content.
        cell->SetTransientFrameContent(lent);
    }
}

TEST_F(TableStructure, KeepsItsCells)
{
    const KOVIDrwTable_var table = MakeTable(2, 2);
    const KOVISpecObject_var feature = table, text = GetText(table, 1, 2);
    // A text can move neither to another father nor within its own list, where its place decides
    // which cell it is.
    EXPECT_EQ(feature->MoveToList(text, view_, KOVISpecAttrAccess_var(view_)->GetAttrKey("Elements")), E_FAIL);
    EXPECT_EQ(feature->MoveToList(text, feature, Keys::DrwTableCellList), E_FAIL);
    EXPECT_EQ(GetTexts(table), "1|2|3|4|");
    EXPECT_TRUE(text->GetFather() == feature);
}

TEST_F(TableStructure, NamesCells)
{
    const KOVIDrwTable_var table = MakeTable(2, 2);
    KOVUnicodeString alias;
    EXPECT_EQ(table->SetCellAlias(2, 1, "Total"), S_OK);
    EXPECT_EQ(table->GetCellAlias(2, 1, alias), S_OK);
    EXPECT_EQ(alias, "Total");
    EXPECT_EQ(table->GetCellAlias(2, 3, alias), E_INVALIDARG);
    table->InsertRows(0, 1);
    table->GetCellAlias(3, 1, alias);
    EXPECT_NE(alias, "Total") << "a copy has no name";
}

TEST_F(TableStructure, NeighboursShareTheirBorders)
{
    const KOVIDrwTable_var table = MakeTable(3, 3);
    // The inversions add up over the rounds, and the same numbers are expected in each, because
    // borders are set and read by the sides as shown.
    for (const int mode : {0, int(KOVTransposeTable), int(KOVReverseRows), int(KOVReverseColumns)}) {
        if (mode) table->Invert(mode);
        KOVRawCollint borders;
        ASSERT_EQ(table->SetCellBorders(2, 2, KOVBorderTop | KOVBorderRisingDiagonal), S_OK);
        ASSERT_EQ(table->GetCellsBorders(borders), S_OK);
        // The cell above keeps its bottom line, which is the top of 2,2. The other three
        // neighbours each lose the side that faces it, while a diagonal is shared with no one.
        EXPECT_EQ(borders, (KOVRawCollint{15, 15, 15, 15 - KOVBorderRight, KOVBorderTop | KOVBorderRisingDiagonal,
                                          15 - KOVBorderLeft, 15, 15 - KOVBorderTop, 15}))
            << mode;
        ASSERT_EQ(table->SetCellBorders(2, 2, KOVBorderSides), S_OK);
        ASSERT_EQ(table->GetCellsBorders(borders), S_OK);
        EXPECT_EQ(borders, KOVRawCollint(9, KOVBorderSides)) << mode;
    }
    // In older drawings a neighbour may have a line alone.
    for (const int facing : {KOVBorderRight, KOVBorderBottom}) {
        const KOVTableCell neighbour = facing == KOVBorderRight ? KOVTableCell{2, 1} : KOVTableCell{1, 2};
        table->SetCellBorders(2, 2, KOVBorderNone);
        // Written directly to one cell, without the call that keeps both sides equal. Clearing 2,2
        // has to remove this line as well, although 2,2 itself has none.
        KOVStoredBorders(table).SetBorders(neighbour, facing);
        ASSERT_EQ(table->SetCellBorders(2, 2, KOVBorderNone), S_OK);
        EXPECT_EQ(KOVStoredBorders(table).GetBorders(neighbour), KOVBorderNone);
    }
    // A new row has the borders of the one above, also on the side that both share.
    table->SetCellBorders(3, 1, KOVBorderBottom);
    table->InsertRows(0, 1);
    table->SetCellBorders(3, 1, KOVBorderNone);
    int below = 0;
    table->GetCellBorders(4, 1, below);
    EXPECT_EQ(below & KOVBorderTop, 0);
}

TEST_F(TableStructure, AMergedCellHasItsBordersAllAround)
{
    constexpr int Frame = KOVBorderBottom | KOVBorderFallingDiagonal;
    for (const int mode : {0, int(KOVReverseRows), int(KOVReverseColumns)}) {
        const KOVIDrwTable_var table = MakeTable(4, 4);
        ASSERT_EQ(table->MergeCells(2, 2, 2, 2), S_OK);
        // In a table of 4 lines reversing maps 2 to 3 and 3 to 2, so the merged block stays where
        // it is and the same checks hold.
        if (mode) table->Invert(mode);
        int read = 0;
        EXPECT_EQ(table->GetCellBorders(2, 2, read), S_OK);
        EXPECT_EQ(read, KOVBorderSides);
        ASSERT_EQ(table->SetCellBorders(2, 2, Frame), S_OK);
        table->GetCellBorders(2, 2, read);
        EXPECT_EQ(read, Frame) << mode;
        // Each side of the block is made of two pieces, one per line, and the neighbours must
        // agree with Frame on both: a line below, none on the other three sides.
        for (const int line : {2, 3}) {
            auto hasSide = [&](int row, int column, int side) {
                table->GetCellBorders(row, column, read);
                return (read & side) != 0;
            };
            EXPECT_FALSE(hasSide(1, line, KOVBorderBottom)) << mode;
            EXPECT_TRUE(hasSide(4, line, KOVBorderTop)) << mode;
            EXPECT_FALSE(hasSide(line, 1, KOVBorderRight)) << mode;
            EXPECT_FALSE(hasSide(line, 4, KOVBorderLeft)) << mode;
        }
        // Who goes through all cells, as to draw a frame around them, gives each its own piece.
        for (int row = 1; row <= 4; ++row)
            for (int column = 1; column <= 4; ++column)
                table->SetCellBorders(row, column,
                                      (row == 1 ? KOVBorderTop : 0) | (row == 4 ? KOVBorderBottom : 0) |
                                          (column == 1 ? KOVBorderLeft : 0) | (column == 4 ? KOVBorderRight : 0));
        KOVRawCollint borders;
        table->GetCellsBorders(borders);
        // The values add up from left 1, top 2, right 4 and bottom 8, so the upper left corner has
        // 3 and the lower right one 12. The four inner cells have 0.
        EXPECT_EQ(borders, (KOVRawCollint{3, 2, 2, 6, 1, 0, 0, 4, 1, 0, 0, 4, 9, 8, 8, 12})) << mode;
    }
}

TEST_F(TableStructure, AnUnmergedCellHasTheLinesThatItHadWithin)
{
    for (const int version : {12, KOVSince::Current})
        for (const int borders : {0, KOVBorderTop | KOVBorderRisingDiagonal, int(KOVBorderSides)}) {
            const KOVIDrwTable_var table = MakeTable(2, 3);
            const KOVCheckLog log;
            KOVIDrwTableModel_var(table)->SetVersion(version);
            table->SetCellBorders(1, 2, KOVBorderTop | KOVBorderLeft); // no line between the second and the third
            ASSERT_EQ(table->MergeCells(1, 1, 1, 3), S_OK);
            ASSERT_EQ(table->SetCellBorders(1, 1, borders), S_OK);
            ASSERT_EQ(table->UnmergeCells(1, 1), S_OK);
            // Lines are looked at between columns in row 1: number 1 lies between columns 1 and 2,
            // number 3 is the right edge. Merging hid the inner lines without losing them, so 1 is
            // back and 2 still missing; just the outer line follows the borders set while merged.
            const KOVTableBorders lines(KOVStoredBorders(table), KOVIndexOfColumn);
            EXPECT_TRUE(lines.Has(1, 1)) << version << ", " << borders;
            EXPECT_FALSE(lines.Has(2, 1)) << version << ", " << borders;
            EXPECT_EQ(lines.Has(3, 1), (borders & KOVBorderRight) != 0) << version << ", " << borders;
        }
}

TEST_F(TableStructure, AnchorsJustifyTheirTexts)
{
    const KOVIDrwTable_var table = MakeTable(1, 2);
    table->SetCellTextAnchor(1, 1, 5);
    const KOVDrwJustification expected[] = {KOVJustifyLeft, KOVJustifyCenter, KOVJustifyRight};
    for (const int anchor : {3, 4, 8}) {
        KOVDrwJustification justification = KOVJustifyBoth;
        ASSERT_EQ(table->SetCellTextAnchor(1, 2, anchor), S_OK);
        KOVIDrwTextProperties_var(GetText(table, 1, 2))->GetJustification(justification);
        // Three consecutive anchors share a justification: (3-1)/3 = 0 is left, (4-1)/3 = 1 is
        // centred and (8-1)/3 = 2 is right.
        EXPECT_EQ(justification, expected[(anchor - 1) / 3]);
        KOVRawCollint anchors;
        EXPECT_EQ(table->GetCellsTextAnchor(anchors), S_OK);
        EXPECT_EQ(anchors, (KOVRawCollint{5, anchor}));
    }
}

TEST_F(TableStructure, ARefusedMergeKeepsAllTexts)
{
    const KOVCheckLog log;
    const KOVIDrwTable_var table = MakeTable(3, 3);
    ASSERT_EQ(table->MergeCells(2, 2, 2, 2), S_OK);
    EXPECT_EQ(table->MergeCells(1, 1, 3, 3), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().back().expression, "Already merged cell");
    // The first merge emptied 6, 8 and 9. The refused one has emptied nothing more, so the whole
    // block is checked before a text is touched.
    EXPECT_EQ(GetTexts(table), "1|2|3|4|5||7|||");
    KOVRawCollint links;
    table->GetCellsMergeLinks(links);
    // Links use the same bits as the sides: left 1, top 2, right 4, bottom 8. The block's first
    // cell goes on to the right and below, 4 + 8 = 12, and its last one back to the left and up, 1
    // + 2 = 3.
    EXPECT_EQ(links, (KOVRawCollint{0, 0, 0, 0, 12, 9, 0, 6, 3}));

    // Links that lead out of the table end at its edge.
    KOVISpecAttrAccess_var(table)->SetIntegerList(Keys::DrwTableCellAttributeList, KOVRawCollint(9, 0x10F0F));
    int told[6] = {};
    EXPECT_EQ(table->GetMergeInfos(2, 2, told[0], told[1], told[2], told[3], told[4], told[5]), S_OK);
    EXPECT_EQ(std::vector<int>(told, told + 4), (std::vector<int>{1, 1, 3, 3}));
    EXPECT_EQ(table->GetCellsMergeLinks(links), S_OK);
}

// What a damaged document holds may be drawn and edited in odd ways, but reaches nothing outside the table.
TEST_F(TableStructure, SurvivesDamagedDocuments)
{
    // A fixed seed gives the same damage on each run, so a failure can be repeated.
    std::mt19937 random(5);
    for (int round = 0; round < 60; ++round) {
        const KOVCheckLog log;
        const KOVIDrwTable_var table = MakeTable(3, 4);
        const KOVISpecAttrAccess_var attributes = table;
        // Even rounds store 5 words for 12 cells, so the list is too short as well as random.
        KOVRawCollint words(round % 2 ? 12 : 5);
        for (int& word : words) word = int(random());
        attributes->SetIntegerList(Keys::DrwTableCellAttributeList, words);
        // The mask leaves 0 to 7 rows and columns, which may disagree with the 12 texts there are.
        if (round % 3 == 0) attributes->SetInteger(Keys::DrwTableSizeColRowTable, int(random() & 0x70007));
        for (const int mode : {KOVTransposeTable, KOVReverseRows}) {
            KOVVisManager::GetVisManager()->BuildRep(table.GetObject());
            EXPECT_EQ(table->Invert(mode), S_OK);
            // These results aren't checked, since a damaged table may refuse either call; what
            // counts is that the process gets through.
            table->UnmergeCells(2, 2);
            table->DeleteColumn(2);
        }
    }
}

TEST_F(TableStructure, AMergedTextFitsTheColumnsThatAreLeft)
{
    const KOVIDrwTable_var table = MakeTable(2, 4);
    ASSERT_EQ(table->MergeCells(1, 1, 1, 3), S_OK);
    for (const double expected : {21 + 22 + 23, 21 + 22, 21}) {
        double width = 0;
        GetText(table, 1, 1)->GetWrappingWidth(width);
        EXPECT_EQ(width, expected);
        // Widths 66 and 43 are followed by the deletion of column 3 and then 2, the last of the
        // block each time. At 21 the block is one column, and the final deletion takes its
        // neighbour.
        const int column = expected > 50 ? 3 : 2;
        ASSERT_EQ(table->DeleteColumn(column), S_OK);
    }
}

TEST_F(TableStructure, AMergedTextThatTakesOverHasTheWholeBlock)
{
    const KOVIDrwTable_var table = MakeTable(3, 2);
    ASSERT_EQ(table->MergeCells(1, 1, 2, 2), S_OK);
    // The text in row 2 becomes the first of the block and needs the width of both columns, 21 +
    // 22 = 43, not just of its own.
    ASSERT_EQ(table->DeleteRow(1), S_OK);
    double width = 0;
    GetText(table, 1, 1)->GetWrappingWidth(width);
    EXPECT_EQ(width, 21 + 22);
}

TEST_F(TableStructure, ATransposedTableKeepsTheSizesThatItDoesNotShow)
{
    const KOVIDrwTable_var table = MakeTable(2, 4);
    table->SetColumnWidth(0, 4, 1);
    table->Invert(KOVTransposeTable);
    // While transposed, heights and widths still mean rows and columns as shown: the 30 for shown
    // column 1 is the first width after turning back, and the 15 for row 3 is out of sight, as the
    // table then has two rows.
    ASSERT_EQ(table->SetRowHeight(15, 3, 1), S_OK);
    ASSERT_EQ(table->SetColumnWidth(30, 1, 1), S_OK);
    ASSERT_EQ(table->SetMargins(1, 1), S_OK);
    ASSERT_EQ(table->DeleteRow(4), S_OK);
    table->Invert(KOVTransposeTable);
    KOVRawColldouble heights, widths;
    table->GetSizes(heights, widths);
    EXPECT_EQ(heights, (KOVRawColldouble{11, 12}));
    EXPECT_EQ(widths, (KOVRawColldouble{30, 22, 23}));
}

TEST_F(TableStructure, ATransposedTableHasNoSizeThatNobodySet)
{
    // Sizes don't turn with the cells. In the first case 5 rows become 6, with heights 11, 12, 12,
    // 13 and so on; transposed there are 3 rows, which show the first three of these, and 6
    // columns, of which three have a width and the rest 0.
    const struct {
        int rows, columns;
        std::function<HRESULT(const KOVIDrwTable_var&)> edit;
        KOVRawColldouble widths, heights;
    } cases[] = {
        {5, 3, [](const auto& table) { return table->InsertRows(3, 1); }, {21, 22, 23, 0, 0, 0}, {11, 12, 12}},
        {5, 3, [](const auto& table) { return table->DeleteRow(2); }, {21, 22, 23, 0}, {11, 13, 14}},
        {3, 5, [](const auto& table) { return table->DeleteRow(2); }, {21, 22}, {11, 13, 0, 0, 0}},
        {3, 5, [](const auto& table) { return table->InsertColumns(2, 2); }, {21, 21, 21}, {11, 12, 13, 0, 0, 0, 0}},
        {3, 3, [](const auto& table) { return table->DeleteColumn(3); }, {21, 22, 0}, {11, 12}},
    };
    for (const auto& [rows, columns, edit, expectedWidths, expectedHeights] : cases) {
        SCOPED_TRACE(std::to_string(rows) + " x " + std::to_string(columns));
        const KOVIDrwTable_var table = MakeTable(rows, columns);
        ASSERT_EQ(edit(table), S_OK);
        table->Invert(KOVTransposeTable);
        KOVRawColldouble heights, widths;
        table->GetSizes(heights, widths);
        EXPECT_EQ(widths, expectedWidths);
        EXPECT_EQ(heights, expectedHeights);
    }
}

TEST_F(TableStructure, SizesFollowTheirLines)
{
    const KOVIDrwTable_var table = MakeTable(3, 2);
    table->Invert(KOVReverseRows);
    EXPECT_EQ(table->SetRowHeight(5, 1, 2), S_OK);
    // Shown rows 1 and 2 are stored rows 3 and 2, so the first stored height stays 11.
    EXPECT_EQ(GetList(table, Keys::DrwTableRowSize), (KOVRawColldouble{11, 5, 5}));
    EXPECT_EQ(table->SetRowHeight(6, 3, 9), S_OK) << "as many as there are";
    KOVRawColldouble heights, widths;
    table->GetSizes(heights, widths);
    EXPECT_EQ(heights, (KOVRawColldouble{5, 5, 6}));
    EXPECT_EQ(widths, (KOVRawColldouble{21, 22}));
}

TEST_F(TableStructure, AutomaticColumnsStaySo)
{
    KOVIDrwTable_var table;
    ASSERT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({3, 4}, 1, 3, {"No.", "Hexagon bolt", ""}, table), S_OK);
    table->SetColumnWidth(40, 1, 1);
    for (const float margin : {3.f, 1.f, 2.f}) {
        ASSERT_EQ(table->SetMargins(margin, 5), S_OK);
        KOVRawColldouble heights, widths;
        table->GetSizes(heights, widths);
        // An automatic column is reported by its margins alone, 2 * margin, and has to follow each
        // new margin, while the set width of 40 stays and its text gets what is left, 34 for a
        // margin of 3.
        EXPECT_EQ(widths, (KOVRawColldouble{40, 2 * margin, 2 * margin}));
        double width = 0;
        EXPECT_EQ(GetText(table, 1, 1)->GetWrappingWidth(width), S_OK);
        EXPECT_EQ(width, 40 - 2 * margin);
        KOVDrwWrappingMode mode = KOVWrapped;
        GetText(table, 1, 2)->IsWrapped(mode);
        EXPECT_EQ(mode, KOVNotWrapped);
    }
    float width = 0, content = 0;
    ASSERT_EQ(table->SetColumnWidth(0, 2, 1), S_OK);
    table->GetColumnWidth(2, width);
    KOVIDrwTableModel_var(table)->ComputeContentWidth(1, 3, 2, content, true);
    EXPECT_GT(content, 10);
    // The last margin was 2, so 2 on either side add 4 to the content.
    EXPECT_NEAR(width, content + 4, 1e-3);
}

TEST_F(TableStructure, TakesOverWhatOldTablesKeptInPairs)
{
    const KOVIDrwTable_var table = MakeTable(1, 2);
    const KOVISpecAttrAccess_var attributes = table;
    for (const KOVISpecAttrKey* key :
         {Keys::DrwTableRowSize, Keys::DrwTableColSize, Keys::DrwTableRowMargin, Keys::DrwTableColMargin})
        attributes->UnsetValue(key);
    // Each pair has a column width first and a row height second: 30 and 25 are widths, 10 and 7
    // heights. The margins follow the same order, 2 at left and right and 1 at top and bottom.
    attributes->SetDoubleList(Keys::DrwTableSizeColRowList, {Pack(30, 10), Pack(25, 7)});
    attributes->SetDoubleList(Keys::DrwTableCellMargin, {Pack(2, 1)});
    float height = 0, width = 0, leftRight = 0, topBottom = 0;
    table->GetRowHeight(1, height);
    table->GetColumnWidth(2, width);
    table->GetMargins(leftRight, topBottom);
    EXPECT_EQ(height, 10);
    EXPECT_EQ(width, 25);
    EXPECT_EQ(leftRight, 2);
    EXPECT_EQ(topBottom, 1);

    ASSERT_EQ(table->SetMargins(3, 4), S_OK);
    // The first change moves the pairs to the separate lists and removes them, so the two forms
    // can't disagree later. The height 7 is kept although the table has one row.
    EXPECT_FALSE(attributes->HasValue(Keys::DrwTableSizeColRowList));
    EXPECT_FALSE(attributes->HasValue(Keys::DrwTableCellMargin));
    EXPECT_EQ(GetList(table, Keys::DrwTableColSize), (KOVRawColldouble{30, 25}));
    EXPECT_EQ(GetList(table, Keys::DrwTableRowSize), (KOVRawColldouble{10, 7}));
    EXPECT_EQ(GetList(table, Keys::DrwTableRowMargin), (KOVRawColldouble{3}));

    EXPECT_EQ(KOVDrwMigrAttributes::MigrDouble(attributes, Keys::DrwTableCellMargin, Keys::DrwTableRowMargin,
                                               Keys::DrwTableColMargin),
              S_FALSE);
    EXPECT_EQ(KOVDrwMigrAttributes::MigrDouble(attributes, nullptr, Keys::DrwTableRowMargin, Keys::DrwTableColMargin),
              E_FAIL);
}

TEST_F(TableStructure, LeadersStayOnTheirRows)
{
    const KOVIDrwTable_var table = MakeTable(4, 3);
    const KOVISpecAttrAccess_var attributes = table;
    // 4 corners, 5 points below; then on the right the rows from the last one up: row 3 is 12, the line above row 4
    // is 11.
    auto add = [&](int anchor) {
        const KOVIDrwLeader_var leader = AddTo(table, "LeaderList", "DrwLeader");
        leader->SetAnchorPoint(anchor);
        return leader;
    };
    const KOVIDrwLeader_var row3 = add(12), row4 = add(10), line34 = add(11), corner = add(2), column2 = add(7);
    // 4 corners, 5 points each below and above and 7 on each side make 28, one distance per point.
    KOVRawColldouble deltas(28);
    deltas[12] = 7;
    attributes->SetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta, deltas);

    ASSERT_EQ(table->InsertRows(2, 2), S_OK);
    EXPECT_EQ(row3->GetStoredAnchorPoint(), 12) << "counted from below";
    // One row more below moves row 3 two points on, from 12 to 14, since each row adds a point for
    // itself and one for its line.
    ASSERT_EQ(table->InsertRows(0, 1), S_OK);
    EXPECT_EQ(row3->GetStoredAnchorPoint(), 14);
    EXPECT_EQ(line34->GetStoredAnchorPoint(), 13);
    EXPECT_EQ(corner->GetStoredAnchorPoint(), 2);
    EXPECT_EQ(attributes->GetDouble(Keys::DrwAnnotationComponentAnchorLeaderDelta, 14), 7);
    EXPECT_EQ(attributes->GetListSize(Keys::DrwAnnotationComponentAnchorLeaderDelta), 40);
    // A new column adds two points below the table, and as those come before the right side, the
    // numbers there grow by 2 too.
    ASSERT_EQ(table->InsertColumns(1, 1), S_OK);
    EXPECT_EQ(row3->GetStoredAnchorPoint(), 16);
    EXPECT_EQ(column2->GetStoredAnchorPoint(), 9);
    ASSERT_EQ(table->DeleteRow(5), S_OK);
    EXPECT_EQ(row3->GetStoredAnchorPoint(), 0) << "the nearest point";
    EXPECT_EQ(row4->GetStoredAnchorPoint(), 14);
    ASSERT_EQ(table->Invert(KOVReverseRows), S_OK);
    // Of 6 rows it was the fifth and is now the second. The right side starts at 12, after 4
    // corners and 7 points below, so row 2 is 12 + 2 * 4 = 20.
    EXPECT_EQ(row4->GetStoredAnchorPoint(), 20);

    attributes->SetInteger(Keys::DrwTableSizeColRowTable, 0);
    EXPECT_EQ(table->Invert(KOVReverseRows), S_OK) << "a damaged table, which has no sides";
}

} // namespace

// Joins the class to the type made at the top, so that Make(Watcher) gives an object that
// SetApplicativeExtension accepts.
KOV_BOA(KOVIDftTableAppExtension, TableWatcher, Watcher)
