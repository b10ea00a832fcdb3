/*
 * Changes tables in labels and in their definitions, and checks that a label takes over what is
 * new and keeps what its user did. The tests add a table to a definition, make a label of it,
 * change one or both, and call Follow, or point the label at a changed copy of the definition.
 * Results are read from the cells or from the printed page. Where the whole look matters, the page
 * is compared with that of a new label with the same edit, while the first is deactivated. Loops
 * delete their labels, so that a later page doesn't show them.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVAnnTemplateServices.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVIActivate.h"
#include "KOVIAnnProxyModel.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVIYubParmFactory.h"
#include "KOVSymbolType.h"
#include "Labels.h"
#include <functional>

namespace {

// Takes away a label's notes, and hands it new editions. These are made in a second library, so
// that library_ keeps the definition from which the next edition is copied.
class LabelTables : public Labels {
protected:
    /// Older documents have none.
    static void ForgetNotes(const KOVIAnn2DSymbol_var& label)
    {
        KOVListValKOVBaseUnknown_var noted;
        KOVIAnnSet_var(label)->ListAnnotations(noted);
        noted.Append(label);
        for (const KOVIDftText_var& cell : ListCells(label)) noted.Append(cell);
        for (const KOVISpecAttrAccess_var each : noted)
            EXPECT_EQ(each->UnsetValue(each->GetAttrKey("NotesOfDefinition")), S_OK);
    }
    /// Lets a label follow a new edition of its definition, whose table is another one, and answers what its own says
    /// then.
    std::string FollowEdition(const KOVIAnn2DSymbol_var& label,
                              const std::function<void(const KOVIDrwTable_var&)>& change) const
    {
        // The edition is a copy, so change leaves the definition in library_ alone. It is changed
        // before the label is pointed at it, and the label therefore meets the finished table at
        // once.
        KOVBaseUnknown_var edition;
        KOVAnnTemplateInstantiationServices::Instantiate(editions_.view_.GetObject(), {50, 60}, nullptr,
                                                         library_.definition_.GetObject(), edition);
        change(GetTable(edition));
        EXPECT_EQ(GetInstance(label)->ReplaceLabel(edition.GetObject()), S_OK);
        sheet_->Update();
        return GetStrings(ListCells(label));
    }

private:
    const Library editions_;
};

/// Whether the labels share it or each has its own.
TEST_F(LabelTables, DrawATableOfTheirDefinitionOnce)
{
    for (const bool isOwn : {false, true}) {
        const KOVIDrwTable_var table = library_.AddTable({"a1", "a2"}, 2);
        KOVIAnnPickableInSymbol_var(table)->SetPickableInSymbol(isOwn);
        const KOVIAnn2DSymbol_var label = AddLabel();
        EXPECT_EQ(Count(Print(), ">a2<"), 1) << isOwn;
        // Gone before the next round, whose definition must hold one table only.
        KOVAnnModelToolbox::DeleteSpec(label.GetObject());
        KOVAnnModelToolbox::DeleteSpec(table.GetObject());
    }
}

TEST_F(LabelTables, FollowInTheirOwnTables)
{
    const KOVIDrwTable_var table = library_.AddTable({"a1", "a2"}, 2);
    auto write = [](const KOVIDrwTable_var& to, int column, const char* string) {
        KOVBaseUnknown_var cell;
        to->GetCell(1, column, cell);
        KOVIDftText_var(cell)->SetString(string);
    };
    const KOVIAnn2DSymbol_var plain = AddLabel(), changed = AddLabel({60, 20});
    // Only the first cell of the second label becomes its user's. So "b1" is expected once, in the
    // plain label, and "b2" in both.
    write(GetTable(changed), 1, "mine");
    write(table, 1, "b1");
    write(table, 2, "b2");
    Follow();
    std::string page = Print();
    EXPECT_EQ(Count(page, ">b1<"), 1);
    EXPECT_EQ(Count(page, ">mine<"), 1);
    EXPECT_EQ(Count(page, ">b2<"), 2);
    table->AddRow(0, {"c1", "c2"});
    Follow();
    page = Print();
    EXPECT_EQ(Count(page, ">c1<"), 2);
    EXPECT_EQ(Count(page, ">mine<"), 1);
}

/// The widths are the user's then, the rest is the definition's.
TEST_F(LabelTables, FollowInWhatTheirUserLeftOfATable)
{
    const KOVIDrwTable_var table = library_.AddTable({"a1", "a2"}, 2);
    const KOVIAnn2DSymbol_var label = AddLabel();
    GetTable(label)->SetColumnWidth(33, 1, 1);
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"high row", [&] { table->SetRowHeight(22, 1, 1); }},
        {"coloured",
         [&] {
             KOVVisPropertiesValues green;
             green.SetColor(1, 200, 2);
             KOVIVisProperties_var(table)->SetPropertiesAtt(green, KOVVPColor, KOVGeometryLine);
         }},
        {"a row more",
         [&] {
             table->AddRow(1, {"one two three four five six seven", "b2"});
         }},
        {"text", [&] { library_.text_->SetString("New"); }},
    };
    // The changes add up, so the page is compared after one, two, three and four of them.
    for (const auto& [name, change] : changes) {
        change();
        Follow();
        const std::string page = Print();
        const KOVIActivate_var shown = label;
        // Both labels stand in the same place, so the first must not be printed with the second.
        // It is activated again for the next change.
        shown->Deactivate();
        const KOVIAnn2DSymbol_var made = AddLabel();
        GetTable(made)->SetColumnWidth(33, 1, 1);
        sheet_->Update();
        EXPECT_EQ(page, Print()) << name;
        KOVAnnModelToolbox::DeleteSpec(made.GetObject());
        shown->Activate();
    }
}

/// What the label's user made of a cell, its row or its column stays with them, wherever the definition has them now.
TEST_F(LabelTables, KeepWhatTheirUserMadeOfATable)
{
    using Table = KOVIDrwTable_var;
    const auto getText = [](const Table& table, int row, int column) {
        KOVBaseUnknown_var text;
        table->GetCell(row, column, text);
        return text;
    };
    const KOVIYubParm_var width = KOVIYubParmFactory_var(container_)->CreateReal("Width", 42);
    // An edit gets the table and the place of a cell, and uses as much of that as it needs: a
    // column's width ignores the row, the margins ignore both.
    const std::pair<const char*, std::function<void(const Table&, int, int)>> edits[] = {
        {"typed", [&](const Table& own, int row,
                      int column) { KOVIDftText_var(getText(own, row, column))->SetString("typed"); }},
        {"a value",
         [&](const Table& own, int row, int column) {
             KOVIDrwText_var(getText(own, row, column))->InsertParameterLink(0, width.GetObject(), "");
         }},
        {"large", [&](const Table& own, int row,
                      int column) { KOVIDrwTextProperties_var(getText(own, row, column))->SetFontSize(7); }},
        {"wide column", [](const Table& own, int, int column) { own->SetColumnWidth(33, column, 1); }},
        {"high row", [](const Table& own, int row, int) { own->SetRowHeight(22, row, 1); }},
        {"anchored cell", [](const Table& own, int row, int column) { own->SetCellTextAnchor(row, column, 9); }},
        {"crossed out",
         [](const Table& own, int row, int column) {
             own->SetCellBorders(row, column, KOVBorderSides | KOVBorderFallingDiagonal);
         }},
        {"merged cells", [](const Table& own, int row, int column) { own->MergeCells(row, column, 1, 2); }},
        {"margins", [](const Table& own, int, int) { own->SetMargins(3, 4); }},
        {"anchored", [](const Table& own, int, int) { own->SetAnchorPoint(5); }},
    };
    struct Change {
        const char* name;
        std::function<void(const Table&)> make;
        int row, column; ///< of the cell after that
    };
    // They build on each other. The edited cell starts at row 2, column 1; a row before it makes
    // that 3, 1, a column before it 3, 2, and the move of its row to the top 1, 2. Deleting row 2
    // doesn't touch it, and reversing the two rows that are left gives 2, 2.
    const Change changes[] = {
        {"stored otherwise",
         [](const Table& table) {
             // The two cancel out for the eye: rows a, b become b, a and then a, b again, so the
             // cell is still at 2, 1 though the rows are stored in another order.
             KOVIDrwTableModel_var(table)->MoveRow(1, 1, 2);
             table->Invert(KOVReverseRows);
         },
         2, 1},
        {"a row before it",
         [](const Table& table) {
             table->AddRow(1, {"new", "one two three four five six"});
         },
         3, 1},
        {"words", [&](const Table& table) { KOVIDftText_var(getText(table, 2, 2))->SetString("Bronze"); }, 3, 1},
        {"a column before it",
         [](const Table& table) {
             table->AddColumn(1, {"n1", "n2"});
         },
         3, 2},
        {"a wide column", [](const Table& table) { table->SetColumnWidth(20, 1, 1); }, 3, 2},
        {"its row moved", [](const KOVIDrwTableModel_var& table) { table->MoveRow(3, 1, 1); }, 1, 2},
        {"a row less", [](const Table& table) { table->DeleteRow(2); }, 1, 2},
        {"rows reversed", [](const Table& table) { table->Invert(KOVReverseRows); }, 2, 2},
    };
    for (const auto& [name, edit] : edits) {
        // A library for each edit, because the changes to its table are not taken back.
        const Library library;
        const Table table = library.AddTable({"Brass", "a2", "b1", "b2"}, 2);
        // Makes a label and applies the edit to the given cell. It serves both the label that
        // follows and the one it is compared with, so the two get the same edit.
        const auto add = [&, &edit = edit](int row, int column) {
            const KOVIAnn2DSymbol_var label = AddLabel(view_, {10, 20}, library.definition_);
            edit(GetTable(label), row, column);
            return label;
        };
        const KOVIAnn2DSymbol_var label = add(2, 1);
        for (const Change& change : changes) {
            change.make(table);
            Follow();
            const std::string page = Print();
            KOVIActivate_var(label)->Deactivate();
            // Here the edit goes to where the cell is now. Follow has already brought the view up
            // to date, so an update is enough.
            const KOVIAnn2DSymbol_var made = add(change.row, change.column);
            sheet_->Update();
            EXPECT_EQ(page, Print()) << name << ", " << change.name;
            KOVAnnModelToolbox::DeleteSpec(made.GetObject());
            KOVIActivate_var(label)->Activate();
        }
        KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    }
}

/// The text of merged cells is that of the first one, which may have changed places.
TEST_F(LabelTables, KeepTheTextOfCellsThatTheirUserMerged)
{
    const KOVIDrwTable_var table = library_.AddTable({"a1", "a2", "b1", "b2"}, 2);
    const KOVIAnn2DSymbol_var label = AddLabel();
    ListCells(label)[1]->SetString("typed");
    EXPECT_EQ(GetTable(label)->MergeCells(1, 1, 1, 2), S_OK);
    // The columns are reversed, then the rows, then the columns back. In between, the typed cell
    // is the second of its block, and its text must show nevertheless.
    for (const KOVDrwInvertMode mode : {KOVReverseColumns, KOVReverseRows, KOVReverseColumns}) {
        EXPECT_EQ(table->Invert(mode), S_OK);
        Follow();
        EXPECT_EQ(Count(Print(), ">typed<"), 1) << mode;
    }
    // Only the rows are still reversed now, so "b1" comes first. A table left as it was would
    // print the typed text first.
    EXPECT_LT(Print().find(">b1<"), Print().find(">typed<")) << "it follows again";
}

/// A value does, too.
TEST_F(LabelTables, FollowInNewCellsThatTheirUsersBlockCovers)
{
    const KOVIDrwTable_var table = library_.AddTable({"a1", "a2", "b1", "b2"}, 2);
    const KOVIAnn2DSymbol_var label = AddLabel();
    // Covers "a1" and "b1". The two rows that come between them fall into the block, which then
    // has to cover four.
    EXPECT_EQ(GetTable(label)->MergeCells(1, 1, 2, 1), S_OK);
    table->AddRow(2, {"n1", "n2"});
    table->AddRow(3, {"", "m2"});
    const KOVIYubParm_var width = KOVIYubParmFactory_var(library_.document_->GetContainer())->CreateReal("Width", 42);
    KOVBaseUnknown_var word, value;
    table->GetCell(2, 1, word);
    table->GetCell(3, 1, value);
    KOVIDrwText_var(value)->InsertParameterLink(0, width.GetObject(), "");
    // Row 2 goes in below the first, and row 5 before the last of the five there are by then, so
    // the block grows both times.
    for (const int row : {2, 5}) { // which merges them anew
        Follow();
        EXPECT_EQ(Count(Print(), ">n1<") + Count(Print(), ">42<"), 0);
        table->AddRow(row, {"", "more"});
    }
    Follow();
    EXPECT_EQ(GetTable(label)->UnmergeCells(1, 1), S_OK);
    sheet_->Update();
    EXPECT_EQ(Count(Print(), ">n1<") + Count(Print(), ">42<"), 2);
    KOVIDftText_var(word)->SetString("word");
    width->Valuate(43.0);
    Follow();
    EXPECT_EQ(Count(Print(), ">word<") + Count(Print(), ">43<"), 2);
}

/// Also when that is what a new edition of the definition brings.
TEST_F(LabelTables, DontHideWhatWasTypedIntoATable)
{
    const KOVIDrwTable_var table = library_.AddTable({"a1", "a2", "b1", "b2"}, 2);
    const KOVIAnn2DSymbol_var label = AddLabel();
    // Cell 1, 2, which the definition then merges into cell 1, 1 and would hide.
    ListCells(label)[2]->SetString("typed");
    EXPECT_EQ(table->MergeCells(1, 1, 1, 2), S_OK);
    const KOVDrawingDocument_var editions(new KOVDrawingDocument);
    const KOVISpecObject_var view = editions->CreateView(editions->CreateSheet("", 100, 100), "", 0, 0);
    for (const bool isMerged : {true, false}) {
        Follow();
        EXPECT_EQ(Count(Print(), ">typed<"), 1);
        if (!isMerged) table->UnmergeCells(1, 1);
        KOVBaseUnknown_var definition;
        KOVAnnTemplateInstantiationServices::Instantiate(view.GetObject(), {50, 60}, nullptr,
                                                         library_.definition_.GetObject(), definition);
        EXPECT_EQ(GetInstance(label)->ReplaceLabel(definition.GetObject()), S_OK);
        KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
        Follow();
        EXPECT_EQ(Count(Print(), ">typed<"), 1) << isMerged;
    }
    EXPECT_EQ(Count(Print(), ">b2<"), 1);
}

TEST_F(LabelTables, KeepWhatHangsOnTheirTables)
{
    const KOVIDrwTable_var table = library_.AddTable({"a1", "a2"}, 2);
    const KOVIAnn2DSymbol_var label = AddLabel();
    KOVIDrwLeader_var leader;
    // Three things hold on to the table: a leader, a text placed relative to it, and a proxy. They
    // would lose it if following made a new table instead of changing the old one.
    EXPECT_EQ(KOVIDrwEltWithLeader_var(GetTable(label))->AddLeader(0, {33, 44}, KOVSymbolFilledArrow, leader), S_OK);
    const KOVIDrwAnnotation_var tied = Library::AddText(view_, {100, 100}, "Tied");
    EXPECT_EQ(tied->SetAssociativePosition(GetTable(label).GetObject(), 0, true, {}, {}), S_OK);
    const KOVIAnnProxyModel_var proxy = Add("Ann2DProxyText");
    EXPECT_EQ(proxy->SetProxyOf(GetTable(label)), S_OK);
    sheet_->Update();
    const KOVBaseUnknown_var before = GetTable(label);
    table->AddRow(1, {"b1", "b2"});
    Follow();
    EXPECT_TRUE(GetTable(label) == before);
    ASSERT_EQ(KOVIDrwEltWithLeader_var(GetTable(label))->GetNbLeader(), 1);
    EXPECT_TRUE(KOVIDrwEltWithLeader_var(GetTable(label))->GetLeader(1) == leader);
    KOVBaseUnknown_var shown;
    proxy->GetProxyOf(shown);
    EXPECT_TRUE(shown == GetTable(label));
    // Moves the label by 5, 7 from 10, 20, and the tied text has to go along from 100, 100 to 105,
    // 107.
    KOVIDrwAnnotation_var(label)->SetPosition(15, 27);
    sheet_->Update();
    double x = 0, y = 0;
    tied->GetPosition(x, y);
    EXPECT_EQ(KOVMathPoint2D(x, y), KOVMathPoint2D(105, 107));
}

/// Neither the texts of the cells nor the lines would fit the definition's.
TEST_F(LabelTables, LeaveTablesThatWereRearranged)
{
    const KOVIDrwTable_var table = library_.AddTable({"a1", "a2", "b1", "b2"}, 2);
    KOVBaseUnknown_var cell;
    table->GetCell(1, 1, cell);
    const std::pair<const char*, std::function<void(const KOVIDrwTable_var&)>> cases[] = {
        {"transposed", [](const KOVIDrwTable_var& own) { own->Invert(1); }},
        {"without a row", [](const KOVIDrwTable_var& own) { own->DeleteRow(1); }},
        {"with a row more",
         [](const KOVIDrwTable_var& own) {
             own->AddRow(1, {"n1", "n2"});
         }},
        {"sorted", [](const KOVIDrwTableModel_var& own) { own->MoveRow(2, 1, 1); }},
    };
    for (const auto& [name, change] : cases) {
        const KOVIAnn2DSymbol_var label = AddLabel();
        change(GetTable(label));
        sheet_->Update();
        const std::string before = Print();
        // A plain change of words in the definition, which a label with an untouched table would
        // take over.
        KOVIDftText_var(cell)->SetString("new");
        Follow();
        EXPECT_EQ(Print(), before) << name;
        KOVIDftText_var(cell)->SetString("a1");
        KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    }
}

TEST_F(LabelTables, FollowAgainWhenTheirRowsWereReversedAndBack)
{
    const KOVIDrwTable_var table = library_.AddTable({"a", "b"});
    const KOVIAnn2DSymbol_var label = AddLabel();
    KOVBaseUnknown_var cell;
    table->GetCell(1, 1, cell);
    // The table to reverse is the label's twice, then the definition's, then the label's again.
    // Two reversals turn a, b into b, a and back, so the first row still takes the new word.
    const std::pair<const char*, KOVIDrwTable_var> changes[] = {
        {"new", GetTable(label)}, {"newer", GetTable(label)}, {"other", table}, {"last", GetTable(label)}};
    for (const auto& [word, reversed] : changes) {
        for (int i = 0; i < 2; ++i) EXPECT_EQ(reversed->Invert(KOVReverseRows), S_OK);
        KOVIDftText_var(cell)->SetString(word);
        Follow();
        EXPECT_EQ(GetStrings(ListCells(label)), std::string(word) + " b ");
    }
}

/// With all its cells, whose look isn't their user's for that. Older documents noted the layer with it.
TEST_F(LabelTables, FollowWhenTheyAreOnAnotherLayer)
{
    const KOVIDrwTable_var table = library_.AddTable({"a", "b"});
    const KOVIAnn2DSymbol_var label = AddLabel();
    for (const KOVISpecAttrAccess_var cell : ListCells(label)) {
        std::string notes = cell->GetString(cell->GetAttrKey("NotesOfDefinition")).ConvertToUTF8();
        // Puts the older form of the entry in place of the one that runs from LookOnAnyLayer up to
        // the next Name. The first word has to be there, as string::replace throws when given a
        // position past the end.
        const std::size_t look = notes.find("LookOnAnyLayer");
        notes.replace(look, notes.find(" Name", look) - look, "Look 3965300446");
        EXPECT_EQ(cell->SetString(cell->GetAttrKey("NotesOfDefinition"), notes), S_OK);
    }
    // The number serves as layer and as font size. The size must come through after the layer,
    // which shows that the cell's look still counts as the definition's.
    for (const unsigned layer : {7, 8}) {
        KOVVisPropertiesValues values;
        values.SetLayer(layer);
        KOVIVisProperties_var(table)->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
        Follow();
        KOVBaseUnknown_var cell;
        table->GetCell(1, 1, cell);
        KOVIDrwTextProperties_var(cell)->SetFontSize(layer);
        Follow();
        const KOVBaseUnknown_var own = ListCells(label)[1];
        double size = 0;
        KOVIDrwTextProperties_var(own)->GetFontSize(size);
        EXPECT_EQ(size, layer);
        KOVIVisProperties_var(own)->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
        unsigned ownLayer = 0;
        values.GetLayer(ownLayer);
        EXPECT_EQ(ownLayer, layer);
    }
}

/// Nothing in their imports has a name at first.
TEST_F(LabelTables, KeepWhatWasTypedInRowsOfOlderDocuments)
{
    const KOVIDrwTable_var table = library_.AddTable({"a", "b"});
    const KOVIAnn2DSymbol_var label = AddLabel();
    KOVListValKOVISpecObject_var imported;
    for (const KOVISpecObject_var cell : ListCells(GetImport(label))) imported.Append(cell);
    // The cells, the father of the first and the texts lose their names, so none of them can be
    // matched by name.
    imported.Append(imported[1]->GetFather());
    for (const KOVISpecObject_var text : ListTexts(GetImport(label))) imported.Append(text);
    for (const KOVISpecAttrAccess_var named : imported)
        EXPECT_EQ(named->UnsetValue(named->GetAttrKey("NameInDefinition")), S_OK);
    KOVIDftText_var(ListCells(label)[2])->SetString("typed");
    KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
    sheet_->Update();
    // Follows once while the two tables still have the same rows, before a new one shifts them.
    Follow();
    EXPECT_EQ(table->AddRow(1, {"new"}), S_OK);
    Follow();
    EXPECT_EQ(GetStrings(ListCells(label)), "new a typed ");
}

/// Nothing has the same name there: only words tell where it belongs. Where they don't, the table stays as it is.
TEST_F(LabelTables, KeepWhatWasTypedWhereItBelongsInNewEditions)
{
    using Table = KOVIDrwTable_var;
    // The last member is what the cells say afterwards, with a space after each; two spaces
    // together mean an empty cell. "V-101" belongs with "TAG" and "C" with "REV", so they move or
    // vanish with that row.
    const std::tuple<const char*, std::function<void(const Table&)>, const char*> cases[] = {
        {"a row on top",
         [](const Table& table) {
             table->AddRow(1, {"NEW", ""});
         },
         "NEW  TAG V-101 SIZE  REV C "},
        {"a row less", [](const Table& table) { table->DeleteRow(2); }, "TAG V-101 REV C "},
        {"a typed row less", [](const Table& table) { table->DeleteRow(1); }, "SIZE  REV C "},
        {"a row and a column more",
         [](const Table& table) {
             table->AddRow(2, {"NEW", ""});
             table->AddColumn(1, {"1", "2", "3", "4"});
         },
         "1 TAG V-101 2 NEW  3 SIZE  4 REV C "},
        {"sorted", [](const KOVIDrwTableModel_var& table) { table->MoveRow(3, 1, 1); }, "REV C TAG V-101 SIZE  "},
        {"another row instead",
         [](const Table& table) {
             // One heading is gone and an unknown one has come at another place. Here the whole
             // table is expected to stay, "TAG" included.
             table->DeleteRow(1);
             table->AddRow(0, {"NEW", ""});
         },
         "TAG V-101 SIZE  REV C "},
    };
    library_.AddTable({"TAG", "", "SIZE", "", "REV", ""}, 2);
    // The definition's cell at the place where the user types "V-101". It gets other words in each
    // case, and they must not take the place of the user's.
    const KOVIDftText_var typedOver = ListCells(library_.definition_)[2];
    for (const auto& [name, change, expected] : cases)
        for (const bool isOlder : {false, true}) {
            const KOVIAnn2DSymbol_var label = AddLabel();
            ListCells(label)[2]->SetString("V-101");
            ListCells(label)[6]->SetString("C");
            typedOver->SetString(name); // after that
            Follow();
            if (isOlder) ForgetNotes(label);
            EXPECT_EQ(FollowEdition(label, change), expected) << name << isOlder;
            KOVAnnModelToolbox::DeleteSpec(label.GetObject());
        }
}

/// The same headings may stand in many places, as in a title block. In older documents nothing tells what was typed.
TEST_F(LabelTables, FollowWhereHeadingsRepeat)
{
    // Two rows of four. "DATE" stands twice and "?" four times, so these words alone don't tell a
    // place; "Ann" must stay beside "DRAWN" all the same.
    library_.AddTable({"DRAWN", "?", "DATE", "?", "CHECKED", "?", "DATE", "?"}, 4);
    const auto addRow = [](const KOVIDrwTable_var& table) { table->AddRow(0, {"APPROVED", "?", "DATE", "?"}); };
    for (const bool isOlder : {false, true}) {
        const KOVIAnn2DSymbol_var label = AddLabel();
        ListCells(label)[2]->SetString("Ann");
        if (isOlder) ForgetNotes(label);
        EXPECT_EQ(FollowEdition(label, addRow), "DRAWN Ann DATE ? CHECKED ? DATE ? APPROVED ? DATE ? ") << isOlder;
    }
}

/// A table that stayed as it was is still known by its words.
TEST_F(LabelTables, FollowInOlderDocumentsOnceWordsTellAgain)
{
    library_.AddTable({"TAG", "", "SIZE", ""}, 2);
    const KOVIAnn2DSymbol_var label = AddLabel();
    ListCells(label)[2]->SetString("V-101");
    ForgetNotes(label);
    // Leaves the rows A, B and C: three are added at the end and the first two deleted. No heading
    // is the same any more, so the label must keep its table.
    const auto translate = [](const KOVIDrwTable_var& table) {
        for (const char* heading : {"A", "B", "C"}) table->AddRow(0, {heading, ""});
        for (int i = 0; i < 2; ++i) table->DeleteRow(1);
    };
    const auto addRow = [](const KOVIDrwTable_var& table) { table->AddRow(1, {"NEW", ""}); };
    EXPECT_EQ(FollowEdition(label, translate), "TAG V-101 SIZE  ");
    // This edition is copied from library_ again and not from the translated one, so it has "TAG"
    // and "SIZE" to go by.
    EXPECT_EQ(FollowEdition(label, addRow), "NEW  TAG V-101 SIZE  ");
}

/// They note names by hash keys, of which two may be the same.
TEST_F(LabelTables, KeepWhatWasTypedInCellsThatTheyTakeForOthers)
{
    library_.AddTable({"a", "b"});
    const KOVIAnn2DSymbol_var label = AddLabel();
    // The cells in the import all get one name, so a name can't tell the first from the second.
    for (const KOVISpecAttrAccess_var cell : ListCells(GetImport(label)))
        EXPECT_EQ(cell->SetString(cell->GetAttrKey("NameInDefinition"), "same"), S_OK);
    // The first round builds the label with nothing typed, the second after "typed" was put into
    // cell 2; the first cell must still say "a" then.
    for (const char* const texts : {"a b ", "a typed "}) {
        KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
        sheet_->Update();
        EXPECT_EQ(GetStrings(ListCells(label)), texts);
        KOVIDftText_var(ListCells(label)[2])->SetString("typed");
    }
}

} // namespace
