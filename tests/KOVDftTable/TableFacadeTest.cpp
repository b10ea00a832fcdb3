// Tables as applications, rules and formulas see them.
#include "KOVCheck.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVIAnnImageStreamEditor.h"
#include "KOVIDftTable.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIInstance.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIParmPublisher.h"
#include "KOVIType.h"
#include "KOVIVisitor.h"
#include "KOVIYubParmFactory.h"
#include "MakeVectorImage.h"
#include "Tables.h"

namespace {

// --- applications

class TableFacade : public Tables {
protected:
    const KOVIDrwTable_var table_ = MakeTable(3, 4);
    const KOVIDftTable_var facade_ = table_;
};

// Position 0 stands for the end, both when adding and when deleting. The table grows from 3 by 4
// to 5 by 5, checked as 55. Then both new rows go again, column 5 goes with the texts 4, 8 and 12,
// and clearing row 2, column 3 removes the 6, as the new first column has shifted the texts.
TEST_F(TableFacade, ChangesRowsAndColumns)
{
    int rows = 0, columns = 0;
    EXPECT_EQ(facade_->AddRow(2), S_OK);
    EXPECT_EQ(facade_->AddRow(0), S_OK);
    EXPECT_EQ(facade_->AddColumn(1), S_OK);
    EXPECT_EQ(facade_->GetNbRows(rows), S_OK);
    EXPECT_EQ(facade_->GetNbColumns(columns), S_OK);
    EXPECT_EQ(rows * 10 + columns, 55);
    EXPECT_EQ(facade_->DeleteRow(2), S_OK);
    EXPECT_EQ(facade_->DeleteRow(0), S_OK);
    EXPECT_EQ(facade_->DeleteColumn(5), S_OK);
    EXPECT_EQ(facade_->ClearCell(2, 3), S_OK);
    EXPECT_EQ(GetTexts(table_), "|1|2|3||5||7||9|10|11|");

    EXPECT_EQ(facade_->SetRowHeight(2, 7.5), S_OK);
    EXPECT_EQ(facade_->SetColumnWidth(3, 8.5), S_OK);
    EXPECT_EQ(facade_->GetRowHeight(2), 7.5);
    // Row 3 still has its old height, so only the row that was named has changed.
    EXPECT_EQ(facade_->GetRowHeight(3), 13);
    EXPECT_EQ(facade_->GetColumnWidth(3), 8.5);

    const KOVCheckLog log;
    // Places outside the table give 0 or no cell, and the last of these calls must also have
    // logged a failed check.
    EXPECT_EQ(facade_->GetRowHeight(4), 0);
    EXPECT_EQ(facade_->GetColumnWidth(0), 0);
    EXPECT_FALSE(facade_->GetCell(4, 1));
    EXPECT_EQ(log.GetFailures().back().kind, "BOOL IS FALSE");
    EXPECT_TRUE(facade_->GetCell(3, 2) == GetText(table_, 3, 2));
}

// The last two numbers are the last row and column, not counts as in the table's own MergeCells.
// So 2, 2, 3, 4 makes a block of 2 rows and 3 columns, and a last cell that lies before the first
// is refused.
TEST_F(TableFacade, MergesFromTheFirstCellToTheLast)
{
    int row = 0, column = 0, nbRows = 0, nbColumns = 0, masterRow = 0, masterColumn = 0;
    EXPECT_EQ(facade_->MergeCells(3, 4, 2, 2), E_INVALIDARG);
    EXPECT_EQ(facade_->MergeCells(2, 2, 3, 4), S_OK);
    EXPECT_EQ(table_->GetMergeInfos(3, 3, row, column, nbRows, nbColumns, masterRow, masterColumn), S_OK);
    EXPECT_EQ((std::array{row, column, nbRows, nbColumns}), (std::array{2, 2, 2, 3}));
    EXPECT_EQ(facade_->UnmergeCells(3, 3), S_OK);
    EXPECT_EQ(table_->GetMergeInfos(3, 3, row, column, nbRows, nbColumns, masterRow, masterColumn), S_FALSE);
}

// After a table was reversed, the text of a block isn't that of its first cell.
TEST_F(TableFacade, MeansWhatMergedCellsShow)
{
    // Taken before the merge, this is the cell whose text the block keeps. Reversing the 3 rows
    // moves the block from rows 2 and 3 to rows 1 and 2, and this cell stays at row 2, column 1,
    // no longer the first of the block. Below, reads and writes through other cells of the block
    // must all reach it.
    const KOVBaseUnknown_var shown = facade_->GetCell(2, 1);
    ASSERT_EQ(facade_->MergeCells(2, 1, 3, 2), S_OK);
    table_->Invert(KOVReverseRows);
    int justification = 0, anchor = 0;
    EXPECT_EQ(facade_->SetVerticalJustification(1, 1, 2), S_OK);
    EXPECT_EQ(facade_->GetVerticalJustification(2, 2, justification), S_OK);
    EXPECT_EQ(justification, 2);
    table_->GetCellTextAnchor(2, 1, anchor);
    EXPECT_EQ(anchor, 3);
    for (int row = 1; row <= 2; ++row)
        for (int column = 1; column <= 2; ++column) EXPECT_TRUE(facade_->GetCell(row, column) == shown);
    const KOVIInstanceAttributes_var attributes = table_;
    KOVUnicodeString text;
    // The parameter only carries the text, as SetValue takes a value.
    const KOVIYubParm_var written = KOVParmDictionary::GetVolatileFactory()->CreateString("", "new");
    EXPECT_EQ(attributes->SetValue("TextStringInCell1.2", written->Value()), S_OK);
    KOVIDrwText_var(shown)->GetStringAt(text, 0, 0);
    EXPECT_EQ(text, "new");
    EXPECT_EQ(facade_->ClearCell(1, 1), S_OK);
    KOVIDrwText_var(shown)->GetStringAt(text, 0, 0);
    EXPECT_EQ(text, "");
}

TEST_F(TableFacade, PutsTextsAtTheTopMiddleOrBottom)
{
    const struct {
        // Anchors run from 1 to 9 in groups of three. The place in a group is the justification, 0
        // to 2, and setting it keeps the group: anchor 5 is the middle of 4 to 6, so it becomes 6
        // for 2 and 4 for 0, and 9 becomes 8 for 1.
        int anchor, justification, wanted, anchorThen;
    } cases[] = {{5, 1, 2, 6}, {5, 1, 0, 4}, {1, 0, 2, 3}, {9, 2, 1, 8}};
    for (const auto& each : cases) {
        table_->SetCellTextAnchor(2, 3, each.anchor);
        // Starts with a value that is no justification, so a call that sets nothing is noticed.
        int justification = 7, anchor = 0;
        EXPECT_EQ(facade_->GetVerticalJustification(2, 3, justification), S_OK);
        EXPECT_EQ(justification, each.justification);
        EXPECT_EQ(facade_->SetVerticalJustification(2, 3, each.wanted), S_OK);
        table_->GetCellTextAnchor(2, 3, anchor);
        EXPECT_EQ(anchor, each.anchorThen);
    }
    const KOVCheckLog log;
    int justification = 7;
    EXPECT_EQ(facade_->SetVerticalJustification(2, 3, 3), E_INVALIDARG) << "would be another horizontal place";
    EXPECT_EQ(facade_->GetVerticalJustification(4, 3, justification), E_UNEXPECTED);
    // A failed call must leave the caller's variable alone.
    EXPECT_EQ(justification, 7);
}

TEST_F(TableFacade, KnowsWhereItsTextsAre)
{
    KOVMathPoint2D low, right, up, high;
    for (const double angle : {0., 90.}) {
        table_->SetOrientation(angle);
        sheet_->Update();
        // Unit vectors along two sides of the table's box are the axes for the checks, so the same
        // limits hold at 0 and at 90 degrees. Distances are measured from the low corner, where
        // the last row lies: its 13 mm become 6.5 in the view.
        table_->GetTextBox(low, right, up, high);
        const KOVMathVector2D along = (right - low) * (1 / (right - low).Norm()),
                              across = (up - low) * (1 / (up - low).Norm());
        // The second column begins 21 mm from the left, half as far in the view; the last row is 13 mm high.
        KOVMathPoint2D corner, p2, p3, opposite;
        GetText(table_, 3, 2)->GetTextBox(corner, p2, p3, opposite);
        // Two opposite corners are enough for a box whose sides are parallel to those of the
        // table.
        for (const KOVMathPoint2D& point : {corner, opposite}) {
            const KOVMathVector2D in = point - low;
            EXPECT_GE(in * along, 10.5 - 1e-3) << angle;
            EXPECT_LE(in * along, 21.5 + 1e-3) << angle;
            EXPECT_GE(in * across, -1e-3) << angle;
            EXPECT_LE(in * across, 6.5 + 1e-3) << angle;
        }
    }
}

TEST_F(TableFacade, PutsPicturesIntoCells)
{
    const KOVIDftTableEditor_var editor = table_;
    // Selected only so that the test can see the new picture end the selection.
    editor->SelectCells(1, 1, 1, 1);
    const auto picture = MakeVectorImage(10, 5);
    EXPECT_EQ(facade_->SetCellPicture(2, 3, picture), S_OK);
    EXPECT_FALSE(editor->HasSelection());
    KOVBaseUnknown_var content;
    EXPECT_EQ(table_->GetCellContent(2, 3, content), S_OK);
    EXPECT_TRUE(KOVIAnnImageStreamEditor_var(content));

    const KOVCheckLog log;
    EXPECT_EQ(facade_->SetCellPicture(2, 3, nullptr), E_UNEXPECTED);
    // Neither nothing nor an object that isn't a picture is accepted. The cell asked for last, row
    // 3 and column 2, then has the focus, checked as 32.
    EXPECT_EQ(facade_->SetCellPicture(3, 2, view_), E_UNEXPECTED);
    int row = 0, column = 0;
    editor->GetFocusCell(row, column);
    EXPECT_EQ(row * 10 + column, 32) << "to choose another picture for";
}

// --- rules and formulas

class TableInstance : public Tables {
protected:
    /// A value as text; "" for none.
    std::string Read(const char* name)
    {
        // The conversions are tried in turn and the first that succeeds decides the form; "?"
        // means that none did. A missing value must be caught before them.
        const KOVIValue_var value = attributes_->GetValue(name);
        KOVUnicodeString text;
        int number = 0;
        double real = 0;
        KOVYub::Boolean on = KOVYub::False;
        if (!value) return "";
        if (Succeeded(value->AsString(text))) return text.ConvertToUTF8();
        if (Succeeded(value->AsBoolean(on))) return on == KOVYub::True ? "true" : "false";
        if (Succeeded(value->AsInteger(number))) return std::to_string(number);
        return Succeeded(value->AsReal(real)) ? KOVUnicodeString::BuildFromReal(real).ConvertToUTF8() : "?";
    }
    HRESULT Write(const char* name, const KOVIYubParm_var& value)
    {
        return attributes_->SetValue(name, value->Value());
    }

    const KOVIDrwTable_var table_ = MakeTable(2, 3);
    const KOVIInstanceAttributes_var attributes_ = table_;
    // Must stay above the two values below, which are made with it, as fields are initialised in
    // the order of their declaration.
    const KOVIYubParmFactory_var values_ = KOVParmDictionary::GetVolatileFactory();
    const KOVIYubParm_var text_ = values_->CreateString("", "new"), on_ = values_->CreateBoolean("", KOVYub::True);
};

// The name holds the row and then the column, so 2.1 in a table of 3 columns is the fourth text.
TEST_F(TableInstance, HasItsCellsAsAttributes)
{
    EXPECT_TRUE(KOVIInstance_var(table_)->Type());
    EXPECT_EQ(Read("NbRows"), "2");
    EXPECT_EQ(Read("NbColumns"), "3");
    EXPECT_EQ(Read("TextStringInCell2.1"), "4");
    EXPECT_EQ(Write("TextStringInCell2.1", text_), S_OK);
    EXPECT_EQ(GetTexts(table_), "1|2|3|new|5|6|");

    const KOVCheckLog log;
    // These lack a row, have a row that isn't a number, lack a column, lack the point too, or name
    // a row below the last. Reading gives nothing, and writing fails without changing a text.
    for (const char* name : {"TextStringInCell.3", "TextStringInCellx.3", "TextStringInCell2.", "TextStringInCell2",
                             "TextStringInCell3.1"}) {
        EXPECT_EQ(Read(name), "") << name;
        EXPECT_TRUE(Failed(Write(name, text_))) << name;
    }
    EXPECT_EQ(GetTexts(table_), "1|2|3|new|5|6|");
}

// The place is part of the name, with 0 for the last row again. The text written to AddRow2
// doesn't show up in the new cells. RemoveRow0 then takes 4, 5 and 6, RemoveRow1 takes 1, 2 and 3,
// and the empty row remains.
TEST_F(TableInstance, GrowsAndShrinksThroughAttributes)
{
    EXPECT_EQ(Write("AddRow2", text_), S_OK);
    EXPECT_EQ(GetTexts(table_), "1|2|3||||4|5|6|");
    EXPECT_EQ(Write("RemoveRow0", on_), S_OK);
    EXPECT_EQ(Write("RemoveRow1", on_), S_OK);
    EXPECT_EQ(GetTexts(table_), "|||");
    for (const char* name : {"AddRow", "RemoveRowx", "NbRows"}) EXPECT_TRUE(Failed(Write(name, text_))) << name;
    EXPECT_EQ(GetTexts(table_), "|||");
}

TEST_F(TableInstance, HasThePropertiesOfItsTexts)
{
    bool on = false;
    EXPECT_EQ(Read("Underline"), "false");
    Listen(table_);
    // Empties the log, so the notification found below comes from writing the attribute.
    TakeLog();
    EXPECT_EQ(Write("Underline", on_), S_OK);
    EXPECT_NE(TakeLog().find("KOVModify"), std::string::npos);
    EXPECT_EQ(KOVIDrwTextProperties_var(GetText(table_, 2, 2))->GetUnderline(on), S_OK);
    EXPECT_TRUE(on);
    EXPECT_EQ(Read("Underline"), "true");
    EXPECT_TRUE(Failed(Write("Underline", text_)));
    EXPECT_EQ(Write("FontRatio", values_->CreateReal("", 80)), S_OK);
    EXPECT_EQ(Read("FontRatio"), "80");

    const KOVIInstanceAttributes_var large = MakeTable(11, 10);
    EXPECT_EQ(large->SetValue("Underline", on_->Value()), S_OK);
    EXPECT_EQ(large->GetValue("Underline")->GetText(), "true") << "however many cells there are";
    const KOVIDftTableEditor_var editor = large;
    // Only row 2 gets the new font, so the selections below, which reach from row 1 or 2 to row
    // 11, are mixed. For these the table must tell the properties of the first selected row.
    ASSERT_EQ(editor->SelectRows(2, 2), S_OK);
    const KOVIDrwTextProperties_var properties = large;
    properties->SetFontSize(8);
    properties->SetFontName("Courier");
    properties->SetFontColor(255, 0, 0, 255);
    properties->SetBold(true);
    properties->SetItalic(true);
    for (const int first : {1, 2}) {
        ASSERT_EQ(editor->SelectRows(first, 11), S_OK);
        const KOVIInstanceAttributes_var text = GetText(large, first, 1);
        for (const char* name : {"FontSize", "FontName", "Bold", "Italic", "FontColor"})
            EXPECT_EQ(large->GetValue(name)->GetText(), text->GetValue(name)->GetText()) << name << " of " << first;
    }
    // The last selection began at row 2, whose size was set to 8.
    EXPECT_EQ(large->GetValue("FontSize")->GetText(), "8");
}

// The table must show what its cells would show one by one, in the order of rows and then columns.
TEST_F(TableInstance, ShowsTheChildrenOfItsCells)
{
    KOVListValKOVBaseUnknown_var found, expected;
    KOVStdVisitor visitor("", found);
    KOVIParmPublisher_var(table_)->VisitChildren(&visitor, 0);
    for (int row = 1; row <= 2; ++row)
        for (int column = 1; column <= 3; ++column) {
            KOVStdVisitor ofCell("", expected);
            KOVIParmPublisher_var(GetText(table_, row, column))->VisitChildren(&ofCell, 0);
        }
    ASSERT_EQ(expected.Size(), 6) << "the activity of each";
    // Cutting the list to 6 works because the children of the cells come before the table's own.
    found.Resize(6); // the table has one too
    EXPECT_EQ(found, expected);
}

} // namespace
