// Tables that are changed while somebody who hears of it raises an error, or deletes them.
#include "KOVAnnModelToolbox.h"
#include "KOVAnnSplitOptions.h"
#include "KOVCheck.h"
#include "KOVDftTableToolBox.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVIDftTable.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwUpdateObservable.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "MakeVectorImage.h"
#include "Meddler.h"
#include "Tables.h"

namespace {

// The changes work on table; other is the source that rows are imported or copied from. Model()
// and Select() convert the handle anew at each call, so they follow whatever table the pair holds
// at that moment.
struct Pair {
    KOVIDrwTable_var table, other;
    KOVIDrwTableModel_var Model() const { return table; }
    /// The table's editor with a selection.
    KOVIDftTableEditor_var Select(int row1, int column1, int row2, int column2) const
    {
        const KOVIDftTableEditor_var editor = table;
        editor->SelectCells(row1, column1, row2, column2);
        return editor;
    }
};

// With at most two rows per piece, the repeated header included, the three rows of a test table
// become "1 2" and "1 3". The list of pieces is dropped, as the tests look at the table itself.
HRESULT Cut(const Pair& tables)
{
    KOVAnnSplitOptions options;
    options.ActivateMaxNumberOfRowsCriteria(2);
    options.SetNumberOfHeaderRowsToRepeat(1);
    KOVListValKOVBaseUnknown_var pieces;
    return KOVDftTableToolBox::Split(tables.table.GetObject(), options, pieces);
}

// One entry for each way to edit a table. Each must succeed on what Make returns, three rows and
// two columns with the first row merged, because a later test expects S_OK from all of them. The
// names appear in failure traces, and "border" is also compared by name further down, so it can't
// be renamed here alone.
const std::pair<const char*, std::function<HRESULT(const Pair&)>> Changes[] = {
    {"insert rows", [](const Pair& t) { return t.table->InsertRows(2, 2); }},
    {"append a column",
     [](const Pair& t) {
         return t.table->AddColumn(0, {"a", "b", "c"});
     }},
    {"delete a row", [](const Pair& t) { return t.table->DeleteRow(2); }},
    {"delete a column", [](const Pair& t) { return t.table->DeleteColumn(1); }},
    {"merge", [](const Pair& t) { return t.table->MergeCells(2, 2, 2, 1); }},
    {"unmerge", [](const Pair& t) { return t.table->UnmergeCells(1, 2); }},
    {"clear", [](const Pair& t) { return t.table->ClearCells(1, 1, 3, 2); }},
    {"border", [](const Pair& t) { return t.table->SetCellBorders(3, 2, 0); }},
    {"anchor", [](const Pair& t) { return t.table->SetCellTextAnchor(1, 1, 5); }},
    {"transpose", [](const Pair& t) { return t.table->Invert(KOVTransposeTable); }},
    {"fit columns", [](const Pair& t) { return t.table->SetColumnWidth(0, 1, 2); }},
    {"margins", [](const Pair& t) { return t.table->SetMargins(2, 3); }},
    {"sizes",
     [](const Pair& t) {
         return t.Model()->SetSizes({7, 8, 9}, {12, 13});
     }},
    {"move a row", [](const Pair& t) { return t.Model()->MoveRow(1, 1, 3); }},
    {"move a column", [](const Pair& t) { return t.Model()->MoveColumn(2, 1, 1); }},
    {"import", [](const Pair& t) { return t.Model()->ImportRowFrom(t.other.GetObject(), 2, 1); }},
    {"copy", [](const Pair& t) { return t.Model()->CopyRowsFrom(t.other.GetObject(), 1, 0, 2); }},
    {"cut", Cut},
    {"delete selected rows", [](const Pair& t) { return t.Select(2, 1, 3, 2)->DeleteRows(); }},
    {"fit selected columns", [](const Pair& t) { return t.Select(1, 1, 3, 2)->FitColumnsWidth(); }},
};

// Provides the tables, attaches the one meddler that listens to them, and turns a table's state
// into a string, so that "unchanged" and "changed as a whole" become plain string comparisons.
class MeddledTable : public Tables {
protected:
    /// With a merged row.
    static KOVIDrwTable_var Make(const KOVISpecObject_var& view)
    {
        KOVIDrwTable_var table;
        KOVIAnnBaseFactory_var(view)->CreateTable({3, 4}, 3, 2, {"1", "2", "3", "four", "5", "6"}, table);
        // Both columns get a fixed width, which the change "fit columns" later replaces by 0.
        table->SetColumnWidth(20, 1, 2);
        // Gives "unmerge" something to undo and the merge links something to show.
        table->MergeCells(1, 1, 1, 2);
        return table;
    }
    void Listen(const KOVIDrwTable_var& table)
    {
        KOVBaseUnknown_var cell;
        table->GetCell(2, 2, cell);
        // The cell in row 2, column 2 is heard as well as the table, so a change that is told
        // through that cell can also be disturbed.
        for (const KOVIDrwUpdateObservable_var heard : {KOVBaseUnknown_var(table), cell})
            heard->AddApplicativeUpdateListener(meddler_);
    }
    /// All that an edit may leave half done; empty for a table that has gone.
    static std::string Describe(const KOVIDrwTable_var& table)
    {
        if (table.IsNull()) return "";
        std::string all = GetTexts(table);
        KOVRawCollint links, borders;
        KOVRawColldouble heights, widths;
        EXPECT_EQ(table->GetCellsMergeLinks(links), S_OK);
        EXPECT_EQ(table->GetCellsBorders(borders), S_OK);
        EXPECT_EQ(table->GetSizes(heights, widths), S_OK);
        for (const auto* numbers : {&links, &borders})
            for (const int number : *numbers) all += " " + std::to_string(number);
        // std::to_string writes six decimals, so sizes that differ by less than that count as
        // equal.
        for (const auto* sizes : {&heights, &widths})
            for (const double size : *sizes) all += " " + std::to_string(size);
        return all;
    }

    const KOVHandle<Meddler> meddler_{new Meddler};
};

TEST_F(MeddledTable, IsAsBeforeOrChangedAsAWhole)
{
    // Stands outside the loops because the deletion below reads it when it runs: each round thus
    // deletes the table of its own round.
    Pair tables;
    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"error", [] { throw std::runtime_error("busy"); }},
        {"deletion", [&] { KOVAnnModelToolbox::DeleteSpec(tables.table.GetObject()); }}};
    for (const auto& [name, change] : Changes)
        for (const auto& [deed, act] : deeds) {
            std::string changed, otherChanged; // when nobody meddles
            bool wasHeard = true;
            // Round 0 runs without interference and supplies the expected result. The later rounds
            // meddle at one notification after the other, until Meddle returns false because there
            // was none left to meddle with. That last round still goes through all the checks.
            for (int at = 0; wasHeard; ++at) {
                SCOPED_TRACE(name + std::string(", ") + deed + " at " + std::to_string(at));
                const KOVCheckLog log;
                // Counted before the view is made and compared after it is removed, so a feature
                // that an interrupted change leaves in the container shows up as a difference.
                const int features = container_->GetNumberOfFeatures();
                const KOVISpecObject_var view = drawing_->CreateView(sheet_, "Meddled", 30, 40, 0.5);
                tables = {Make(view), Make(view)};
                // Tables are updated before anybody listens, so that the counting of notifications
                // starts with the change and not with the preparation.
                sheet_->Update();
                Listen(tables.table), Listen(tables.other);
                // Connections in the view are a third source of notifications. The callback goes
                // to the same meddler, so they share one count with those of table and cell.
                KOVIModelEvents_var(view)->GetDispatcher()->AddCallback(view, KOVModelConnexion,
                                                                        [this](auto...) { meddler_->Hear(); });
                const std::string before = Describe(tables.table), otherBefore = Describe(tables.other);
                wasHeard = meddler_->Meddle(at, act, [&] { change(tables); });
                const std::string after = Describe(tables.table), otherAfter = Describe(tables.other);
                // Both results are kept, since "import" and "copy" involve the second table too.
                if (at == 0) changed = after, otherChanged = otherAfter;
                // Three outcomes are allowed: the table has gone, nothing has happened, or all of
                // the change has. A row inserted without its sizes or borders would match none of
                // these strings.
                EXPECT_TRUE(after.empty() || after == before || after == changed) << after;
                EXPECT_TRUE(otherAfter.empty() || otherAfter == otherBefore || otherAfter == otherChanged);

                // A surviving table must still be editable. It has at least one row, so after
                // AddRow there is a row 2 to delete.
                for (const KOVIDrwTable_var& table : {tables.table, tables.other}) {
                    if (table.IsNull()) continue;
                    EXPECT_EQ(table->AddRow(1, {"new"}), S_OK);
                    EXPECT_EQ(table->DeleteRow(2), S_OK);
                }
                // Updating and drawing the sheet would bring out a reference to something that the
                // interrupted change has removed.
                sheet_->Update();
                EXPECT_TRUE(KOVIDibPrintGeoVisu_var(sheet_)->BuildRep());
                sheet_->RemoveComponent(view);
                EXPECT_EQ(container_->GetNumberOfFeatures(), features);
                // Stops at the first bad round; otherwise its trace would be buried under those of
                // the rounds that follow.
                if (HasFailure()) return;
            }
        }
}

/// What an application does with its cells is kept, too.
TEST_F(MeddledTable, MayBeFormattedByWhoHearsOfAChange)
{
    KOVIDrwTable_var table;
    // Runs in the middle of a change and counts rows as they are at that moment. The expected S_OK
    // therefore also says that rows 2 and 3 still exist when the first notification comes, even if
    // the change is about to delete or transpose them.
    const std::function<void()> format = [&] {
        for (const int row : {2, 3}) {
            EXPECT_EQ(table->SetCellBorders(row, 2, KOVBorderFallingDiagonal), S_OK);
            EXPECT_EQ(table->SetCellTextAnchor(row, 2, 6), S_OK);
        }
    };
    for (const auto& [name, change] : Changes) {
        std::string changed;
        // The first pass is undisturbed and yields the expected texts; in the second, the cells
        // are formatted at the first notification.
        for (const int at : {0, 1}) {
            SCOPED_TRACE(name + std::string(at ? ", formatted" : ""));
            table = Make(view_);
            const Pair tables{table, Make(view_)};
            // The cells are held as objects, not as positions, because changes such as moving a
            // row or transposing put them elsewhere.
            const KOVIDrwText_var formatted[] = {GetText(table, 2, 2), GetText(table, 3, 2)};
            sheet_->Update();
            Listen(table);
            // Starts as a failure, so a change that isn't run at all can't pass.
            HRESULT result = E_FAIL;
            EXPECT_TRUE(meddler_->Meddle(at, format, [&, &make = change] { result = make(tables); }));
            EXPECT_EQ(result, S_OK);
            if (!at) changed = GetTexts(table);
            EXPECT_EQ(GetTexts(table), changed);
            KOVListValKOVBaseUnknown_var cells;
            KOVRawCollint borders, anchors;
            table->GetCells(cells), table->GetCellsBorders(borders), table->GetCellsTextAnchor(anchors);
            for (const KOVIDrwText_var& cell : formatted) {
                // Places count from 1, and 0 means that the cell is no longer in the table. The
                // undisturbed pass uses 0 as well, because nothing was formatted there.
                const int place = at ? cells.Locate(cell) : 0;
                if (!place) continue;
                // The change "border" itself sets the borders of row 3, column 2 to 0 after the
                // formatting, so there the diagonal has to be gone. For any other cell or change
                // it has to remain.
                const bool isChanged = name == std::string("border") && cell == formatted[1];
                EXPECT_EQ(bool(borders[place] & KOVBorderFallingDiagonal), !isChanged);
                EXPECT_EQ(anchors[place], 6);
            }
        }
    }
}

TEST_F(MeddledTable, IsAnchoredWithWhatSomebodyMergedMeanwhile)
{
    const KOVIDrwTable_var table = Make(view_);
    sheet_->Update();
    Listen(table);
    // While cell (2, 1) is being anchored, the listener merges it with the one below it.
    EXPECT_TRUE(meddler_->Meddle(
        1, [&] { table->MergeCells(2, 1, 2, 1); }, [&] { table->SetCellTextAnchor(2, 1, 5); }));
    KOVRawCollint anchors;
    table->GetCellsTextAnchor(anchors);
    // Anchors are listed row by row from 1. With two columns, (2, 1) is at 1 * 2 + 1 = 3 and (3,
    // 1) at 2 * 2 + 1 = 5, so both cells of the merged area must have the new anchor.
    EXPECT_EQ(anchors[3], 5);
    EXPECT_EQ(anchors[5], 5);
}

/// Also where its columns fit already.
TEST_F(MeddledTable, KeepsTheRowsOfAllPictures)
{
    const KOVCheckLog log;
    KOVIDrwTable_var table;
    std::string whole;
    // The first deed does nothing and yields the description that the failing one must reproduce.
    // Deletion comes last, which the check after the loop relies on.
    const std::function<void()> deeds[] = {[] {}, [] { throw std::runtime_error("busy"); },
                                           [&] { KOVAnnModelToolbox::DeleteSpec(table.GetObject()); }};
    for (const auto& act : deeds) {
        table = Make(view_);
        for (const int row : {2, 3}) KOVIDftTable_var(table)->SetCellPicture(row, 1, MakeVectorImage(30, 20));
        const KOVIDftTableEditor_var editor = table;
        editor->SelectAllCells();
        // This first fit makes the one under test find columns that fit already.
        editor->FitColumnsWidth();
        // Sets the heights of all three rows to 0 before anybody listens, so the second fit has to
        // deal with rows that have no fixed height.
        table->SetRowHeight(0, 1, 3);
        sheet_->Update();
        Listen(table);
        EXPECT_TRUE(meddler_->Meddle(1, act, [&] { editor->FitColumnsWidth(); }));
        if (whole.empty()) whole = Describe(table);
        EXPECT_EQ(Describe(table), table.IsNull() ? "" : whole);
    }
    // Confirms that the last deed really deleted the table, as an empty description alone is also
    // what the comparison above expects.
    EXPECT_TRUE(table.IsNull());
}

} // namespace
