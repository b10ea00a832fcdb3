/*
 * Checks how a table answers for its cells when it is asked whether it is up to date, told to
 * update, or asked what it depends on and what can be synchronised. For the status tests,
 * MakeFollowing swaps the cells for Follower features with a chosen status, and the log tells
 * which of them were asked. The last test needs no fixture and compares three kinds of container.
 */
#include "Follower.h"
#include "KOVCheck.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwUpdateListener.h"
#include "KOVIDrwUpdateObservable.h"
#include "KOVKeysDrwTable.h"
#include "Tables.h"

namespace {

class TableUpdate : public Tables {
protected:
    /// A table of two columns, with a text of each status in place of its cells.
    KOVIDrwTable_var MakeFollowing(const std::vector<int>& statuses)
    {
        // Takes the statuses row by row and needs an even number of them: six make three rows. The
        // list of cells is counted from 1, hence i + 1. Emptying the log at the end keeps what the
        // construction wrote out of the tests' expectations.
        const KOVIDrwTable_var table = MakeTable(int(statuses.size()) / 2, 2);
        for (int i = 0; i < int(statuses.size()); ++i) {
            const KOVISpecObject_var cell = KOVISpecObject_var(table)->GetFeatContainer()->CreateFeature(Follower);
            KOVSetFollowerStatus(cell, statuses[std::size_t(i)]);
            KOVISpecAttrAccess_var(table)->SetSpecObject(KOVKeySetDraftCatalog::DrwTableCellList, cell, i + 1);
        }
        TakeLog();
        return table;
    }
    static int GetStatus(const KOVIDrwAnnotationUpdate_var& table)
    {
        int status = 7;
        EXPECT_EQ(table->IsAnnotationUpToDate(status), S_OK);
        return status;
    }
};

TEST_F(TableUpdate, HasTheStatusOfItsCells)
{
    constexpr int Undecided = KOVAnnUpdateUndecided, Current = KOVAnnUpToDate, Outdated = KOVAnnOutOfDate;
    // One outdated cell decides the matter and ends the search, so the third case asks two cells
    // and stops at the 2. An undecided cell doesn't end it, as an outdated one might follow. The
    // values 0 and 9 count as current.
    const struct {
        std::vector<int> cells;
        int status;
        const char* asked;
    } cases[] = {
        {{Current, Current, Current, Current}, Current, "1 1 1 1 "},
        {{Current, Undecided, Current, Current}, Undecided, "1 -1 1 1 "},
        {{Undecided, Outdated, Undecided, Current}, Outdated, "-1 2 "},
        {{0, 9, Current, Current}, Current, "0 9 1 1 "},
    };
    for (const auto& each : cases) {
        const KOVIDrwTable_var table = MakeFollowing(each.cells);
        const KOVCheckLog log;
        EXPECT_EQ(GetStatus(table), each.status);
        EXPECT_EQ(TakeLog(), each.asked);
    }
}

TEST_F(TableUpdate, LooksAfterTheSelectedCells)
{
    // The rows are 1 1, then 1 2, then -1 2. Column 1 alone is undecided and offers nothing to
    // update; rows 1 and 2 contain one outdated cell, which the update mends. Without a selection
    // the whole table counts again, so the 2 in row 3 shows. Once that row alone is left and
    // updated, only its -1 remains, and a further update answers S_FALSE.
    const KOVIDrwTable_var table = MakeFollowing({1, 1, 1, 2, -1, 2});
    const KOVIDrwAnnotationUpdate_var update = table;
    const KOVIDftTableEditor_var editor = table;
    editor->SelectCells(1, 1, 3, 1);
    EXPECT_EQ(GetStatus(table), KOVAnnUpdateUndecided);
    EXPECT_EQ(update->AnnotationUpdate(), S_FALSE) << "nothing can be done";
    editor->SelectRows(1, 2);
    EXPECT_EQ(GetStatus(table), KOVAnnOutOfDate);
    EXPECT_EQ(update->AnnotationUpdate(), S_OK);
    EXPECT_EQ(GetStatus(table), KOVAnnUpToDate);
    EXPECT_TRUE(KOVISpecObject_var(table)->IsUpToDate());

    editor->ResetSelection();
    EXPECT_EQ(GetStatus(table), KOVAnnOutOfDate) << "row 3 was left alone";
    editor->SelectRows(2, 2);
    EXPECT_EQ(GetStatus(table), KOVAnnUpToDate);
    table->DeleteRow(1);
    table->DeleteRow(1);
    EXPECT_EQ(GetStatus(table), KOVAnnOutOfDate) << "the selected row is gone";
    EXPECT_EQ(update->AnnotationUpdate(), S_OK);
    EXPECT_EQ(update->AnnotationUpdate(), S_FALSE);
}

TEST_F(TableUpdate, ComesAfterItsCells)
{
    const KOVIDrwTable_var table = MakeTable(2, 2);
    table->Invert(KOVTransposeTable);
    KOVListValKOVISpecObject_var cells;
    // Positions are read after the transposition, and the expected list runs from the last cell
    // back to the first in that arrangement.
    for (const auto& [row, column] : {std::pair(2, 2), {2, 1}, {1, 2}, {1, 1}})
        cells.Append(GetText(table, row, column));
    EXPECT_EQ(KOVIDrwUpdateObservable_var(table)->GetListDependencies(), cells);
}

TEST_F(TableUpdate, SynchronisesWhatItsCellsCopy)
{
    const KOVIDrwTable_var table = MakeTable(2, 2);
    const KOVIDbiSynchronizableAccess_var access = table;
    // The list starts with the view in it, to show that the call replaces the content and doesn't
    // append.
    KOVListValKOVISpecObject_var found = {view_};
    EXPECT_EQ(access->GetAllSynchronizable(found), S_OK);
    EXPECT_TRUE(found.IsEmpty());
    const KOVISpecObject_var first = AddTo(GetText(table, 1, 1), "ParmLinks", "DrwParmSelfLink"),
                             second = AddTo(GetText(table, 1, 1), "ParmLinks", "DrwParmSelfLink"),
                             last = AddTo(GetText(table, 2, 2), "ParmLinks", "DrwParmSelfLink");
    EXPECT_EQ(access->GetAllSynchronizable(found), S_OK);
    // Cells are visited from the last to the first, but the links within one cell keep the order
    // in which they were added.
    EXPECT_EQ(found, (KOVListValKOVISpecObject_var{last, first, second}));
}

TEST(TableDependencies, AreRecordedAsTheContainerAllows)
{
    const struct {
        const char* container;
        bool linked, plain;
    } cases[] = {{"KOVDrwCont", true, false}, {"KOV2DLCont", true, true}, {"KOVPrtCont", false, false}};
    for (const auto& each : cases) {
        const KOVDrawingDocument_var drawing(new KOVDrawingDocument(each.container));
        const KOVIContainer_var container = drawing->GetContainer();
        const KOVIDrwUpdateListener_var table = container->CreateFeature("DrwTable");
        const KOVISpecObject_var linked = container->CreateFeature("DrwText"),
                                 plain = container->CreateFeature("DrwText");
        const KOVISpecAttrAccess_var attributes = linked;
        attributes->SetSpecObject(attributes->GetAttrKey("ParmLinks"), container->CreateFeature("DrwParmIntLink"));
        // Adding succeeds in all three containers, whether or not anything is recorded. Removing
        // tells the difference, since it answers S_OK just for a text that was recorded. The
        // linked text differs from the plain one by the parameter link in its ParmLinks.
        EXPECT_EQ(table->AddUpdateDependencies({plain, linked}), S_OK);
        EXPECT_EQ(table->RemoveUpdateDependency(linked.GetObject()) == S_OK, each.linked) << each.container;
        EXPECT_EQ(table->RemoveUpdateDependency(plain.GetObject()) == S_OK, each.plain) << each.container;
    }
}

} // namespace
