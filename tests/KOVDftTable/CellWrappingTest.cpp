/*
 * Checks how the texts and pictures of table cells follow the widths of their columns, and how
 * columns are fitted to what is in them. Make puts a new table into table_, and the helpers then
 * measure it in three ways: by the wrapping width of a text, by the box of a text that is laid out
 * anew, and by what is drawn on a viewpoint. Widths set to 0 mean "fit to the content", and a
 * fitted column has the margin of 1 on both sides of it. Rows, columns and list entries count from
 * 1.
 */
#include "KOVAnnImageStreamFactory.h"
#include "KOVAnnSplitOptions.h"
#include "KOVCheck.h"
#include "KOVDftTableToolBox.h"
#include "KOVDftTextToolbox.h"
#include "KOVDrwCellRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIActivate.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnImageStreamEditor.h"
#include "KOVIDftTable.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVVisManager.h"
#include "MakeVectorImage.h"
#include "Tables.h"
#include <functional>

namespace {

/// A table with a margin of 1 beside its texts.
class CellWrapping : public Tables {
protected:
    // The texts go row by row. The margins are 1 at the sides and 3 above and below, which is
    // where the 2 and the 6 in the expected sizes come from. A test may call this again to go on
    // with another table. A failed ASSERT leaves only this method, not the test.
    void Make(int rows, int columns, const KOVListValKOVUnicodeString& texts)
    {
        ASSERT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({5, 6}, rows, columns, texts, table_), S_OK);
        ASSERT_EQ(table_->SetMargins(1, 3), S_OK);
    }
    KOVIDrwText_var GetText(int row, int column) { return Tables::GetText(table_, row, column); }
    /// 0 for a text that isn't wrapped.
    double GetWidth(int row, int column)
    {
        const KOVIDrwText_var text = GetText(row, column);
        KOVDrwWrappingMode mode = KOVNotWrapped;
        text->IsWrapped(mode);
        double width = 0;
        // The width is asked for only in this mode, so a text in any other mode gives 0.
        if (mode == KOVWrapped) text->GetWrappingWidth(width);
        return width;
    }
    // Lays the text out anew with its present wrapping, so the height of the box tells whether it
    // still fits on one line.
    KOV2DBoundingBox GetBox(int row, int column)
    {
        KOVDrwFrameType frame = KOVFrameNone;
        return KOVDftTextToolbox::BuildTextRep(GetText(row, column), frame, false)->GetBoundingRect(false);
    }
    // The width without margins over all rows. The last argument, true, leaves out texts that
    // merged cells cover.
    double GetContentWidth(int column)
    {
        float width = 0;
        int rows = 0, columns = 0;
        table_->GetNbRows(rows);
        table_->GetNbColumns(columns);
        EXPECT_EQ(KOVIDrwTableModel_var(table_)->ComputeContentWidth(rows, columns, column, width, true), S_OK);
        return width;
    }
    KOVIDrwTable_var table_;
};

TEST_F(CellWrapping, LeavesTheMarginsFree)
{
    Make(2, 2, {"a", "b", "c", "d"});
    ASSERT_EQ(table_->SetColumnWidth(40, 2, 1), S_OK);
    // 40 less the margin of 1 on either side.
    EXPECT_EQ(GetWidth(1, 2), 38);
    EXPECT_EQ(GetWidth(2, 2), 38);

    const KOVCheckLog log;
    const KOVIDrwTableModel_var model = table_;
    // With version 0 the margins aren't taken off, so the text gets the full 50.
    model->SetVersion(0);
    ASSERT_EQ(table_->SetColumnWidth(50, 2, 1), S_OK);
    EXPECT_EQ(GetWidth(2, 2), 50) << "as old tables do";
    EXPECT_EQ(model->WrapCells(2, 0, 2, 0, 30, 1, true), E_INVALIDARG);
    EXPECT_EQ(model->WrapCells(2, 0, 2, 2, HUGE_VALF, 1, true), E_INVALIDARG);
    EXPECT_EQ(model->WrapCells(2, 0, 2, 2, 30, NAN, true), E_INVALIDARG);
    // None of the refused calls has changed the wrapping, not even in part.
    EXPECT_EQ(GetWidth(2, 2), 50);
}

TEST_F(CellWrapping, FitsTheWidestTextOfAnAutomaticColumn)
{
    Make(3, 2, {"No.", "Part", "1", "Hexagon bolt with flange", "2", ""});
    // Both boxes are measured before wrapping begins, as they are the sizes that must not change.
    const KOV2DBoundingBox line = GetBox(1, 2), widest = GetBox(2, 2);
    ASSERT_EQ(KOVIDrwTableModel_var(table_)->ActivateWrapping(), S_OK);
    // The short "Part" gets the width of the longest text in its column, not its own.
    EXPECT_NEAR(GetWidth(1, 2), widest.xmax - widest.xmin, 1e-3);
    EXPECT_NEAR(GetBox(2, 2).ymax - GetBox(2, 2).ymin, widest.ymax - widest.ymin, 1e-3) << "still on one line";
    // Starts at a value that can't be mistaken for the answer, so the 2 must come from the call.
    float width = 9;
    EXPECT_EQ(table_->GetColumnWidth(2, width), S_OK);
    EXPECT_EQ(width, 2) << "still automatic";
    EXPECT_EQ(GetWidth(3, 2), 0) << "what comes into an empty cell may be wider";

    // Wider margins must not take room from the texts: if the wrapping width shrank with them, the
    // widest text would break and its box would be higher.
    ASSERT_EQ(table_->SetMargins(2, 3), S_OK);
    EXPECT_EQ(GetBox(2, 2).ymax - GetBox(2, 2).ymin, widest.ymax - widest.ymin);
    EXPECT_EQ(GetBox(1, 2).ymax - GetBox(1, 2).ymin, line.ymax - line.ymin);
}

TEST_F(CellWrapping, GoesOverTheColumnsOfAMergedCell)
{
    Make(2, 3, {"a", "b", "c", "d", "e", "f"});
    table_->SetColumnWidth(20, 1, 1);
    table_->SetColumnWidth(30, 2, 1);
    ASSERT_EQ(table_->MergeCells(1, 1, 2, 2), S_OK);
    // 20 + 30 for both columns, less the margins once, as there are none between merged columns.
    EXPECT_EQ(GetWidth(1, 1), 48);
    ASSERT_EQ(table_->SetColumnWidth(25, 1, 1), S_OK);
    EXPECT_EQ(GetWidth(1, 1), 53);
    // Any cell of the block will do, here its last. Afterwards each text follows its own column
    // again: 25 - 2 and 30 - 2.
    ASSERT_EQ(table_->UnmergeCells(2, 2), S_OK);
    EXPECT_EQ(GetWidth(1, 1), 23);
    EXPECT_EQ(GetWidth(2, 2), 28);
}

/// The texts of a table with their lines, as they are on the screen: "one / two|three|".
std::string GetLines(const KOVISpecObject_var& table)
{
    // Brings the table up to date first, as the lines are read from what is drawn and not from the
    // texts themselves.
    table->Update();
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    EXPECT_EQ(KOVVisManager::GetVisManager()->AttachTo(table.GetObject(), viewpoint), S_OK);
    const auto* const drawn = KOVSysDynamicCast<KOV2DBagRep>(viewpoint->GetRep().GetObject());
    std::string all;
    for (const KOVRep_var& child : drawn->GetChildren()) {
        const auto* const cell = KOVSysDynamicCast<KOVDrwCellRep>(child.GetObject());
        // Passes over whatever is no cell and cells without content, such as those under a merged
        // cell. A title over two columns therefore gives one entry, not two.
        if (!cell || cell->GetChildren().IsEmpty()) continue;
        // The first child is taken to be a text, so this is for tables without pictures.
        const auto* const text = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(cell->GetChildren()[1].GetObject());
        const KOV2DRep_var letters = text->GetContentRep();
        KOVListValKOVUnicodeString lines;
        // Only this kind of content has lines; a text with any other adds a bare bar.
        if (const auto* const laidOut = KOVSysDynamicCast<KOVDrwComplexTextRep>(letters.GetObject()))
            laidOut->GetVisibleLines(lines);
        for (int i = 1; i <= lines.Size(); ++i) all += (i > 1 ? " / " : "") + lines[i].ConvertToUTF8();
        all += '|';
    }
    return all;
}

TEST_F(CellWrapping, BreaksNoWordThatIsTypedIntoAnAutomaticColumn)
{
    const struct {
        const char* name;
        std::function<void(const KOVIDrwTable_var&)> prepare;
        // What all cases show unless they say otherwise. The title may break between its words,
        // since it doesn't widen the columns beyond its longest word, while "Hexagon bolt" makes
        // its own column wide enough.
        const char* shown = "Parts of the / pump|1|Hexagon bolt|2|Nut|";
    } cases[] = {
        {"a title", [](const KOVIDrwTable_var&) {}},
        {"moved rows", [](const KOVIDrwTable_var& table) { KOVIDrwTableModel_var(table)->MoveRow(2, 1, 3); }},
        {"moved columns",
         [](const KOVIDrwTable_var& table) {
             // Moving the first of two columns behind the other twice restores the order, so the
             // same texts can be typed in afterwards.
             KOVIDrwTableModel_var(table)->MoveColumn(1, 1, 2);
             KOVIDrwTableModel_var(table)->MoveColumn(1, 1, 2);
         }},
        {"transposed there and back",
         [](const KOVIDrwTable_var& table) {
             table->Invert(KOVTransposeTable);
             table->Invert(KOVTransposeTable);
         }},
        {"fitted columns",
         [](const KOVIDrwTable_var& table) {
             const KOVIDftTableEditor_var editor = table;
             editor->SelectAllCells();
             EXPECT_EQ(editor->FitColumnsWidth(), S_OK);
         }},
        {"cut off rows",
         [](const KOVIDrwTable_var& table) {
             // Five rows with at most three in a piece leave the first three in this table.
             table->InsertRows(0, 2);
             KOVAnnSplitOptions options;
             options.ActivateMaxNumberOfRowsCriteria(3);
             KOVListValKOVBaseUnknown_var pieces;
             EXPECT_EQ(KOVDftTableToolBox::Split(table.GetObject(), options, pieces), S_OK);
         }},
        {"a block over two rows, cut through",
         [](const KOVIDrwTable_var& table) {
             table->InsertRows(0, 1);
             // The block covers rows 3 and 4 and the cut goes between them, so row 3 must end up
             // with a normal cell.
             table->MergeCells(3, 1, 2, 1);
             KOVBaseUnknown_var piece;
             EXPECT_EQ(KOVIDrwTableModel_var(table)->Split(4, piece), S_OK);
         }},
        {"a block over two rows", [](const KOVIDrwTable_var& table) { table->MergeCells(2, 2, 2, 1); },
         "Parts of the / pump|1|Hexagon bolt|2|"},
        {"a row from elsewhere",
         [this](const KOVIDrwTable_var& table) {
             KOVIDrwTable_var other;
             KOVIAnnBaseFactory_var(view_)->CreateTable({9, 9}, 2, 2, {"", "", "", ""}, other);
             // One row comes in and one is deleted, so there are three again, one of which was
             // made in another table.
             EXPECT_EQ(KOVIDrwTableModel_var(table)->ImportRowFrom(other.GetObject(), 1, 3), S_OK);
             table->DeleteRow(2);
         }},
    };
    for (const auto& [name, prepare, shown] : cases) {
        SCOPED_TRACE(name);
        // The cells are empty while the table is changed and get their texts only afterwards. So
        // the test shows whether a cell still knows, after the change, that its column is
        // automatic.
        Make(3, 2, {"", "", "", "", "", ""});
        ASSERT_EQ(table_->MergeCells(1, 1, 1, 2), S_OK);
        prepare(table_);
        const char* const texts[] = {"Parts of the pump", "", "1", "Hexagon bolt", "2", "Nut"};
        // Index 3 is row 2, column 2. The empty second text goes into the cell that the title
        // covers.
        for (int i = 0; i < 6; ++i) GetText(i / 2 + 1, i % 2 + 1)->SetStringAt(texts[i], 0, 0);
        EXPECT_EQ(GetLines(table_), shown);
    }
}

TEST_F(CellWrapping, TakesTheRoomThatTheOtherCellsNeed)
{
    Make(3, 2, {"", "", "1", "2", "", ""});
    ASSERT_EQ(table_->MergeCells(1, 1, 1, 2), S_OK);
    // Types a text and returns the lines of the whole table, as one text can change how others
    // break.
    auto type = [this](int row, int column, const char* text) {
        GetText(row, column)->SetStringAt(text, 0, 0);
        return GetLines(table_);
    };
    // The first two columns together as they are drawn. Call it after type, which has the table
    // updated and drawn.
    auto getWidth = [this] {
        KOVRawColldouble widths;
        KOVIDrwTableModel_var(table_)->GetColumnSizesFromVisu(widths);
        return widths[1] + widths[2];
    };
    EXPECT_EQ(type(1, 1, "Parts"), "Parts|1|2| | |");
    // The width that "Parts" alone asks of both columns, kept to compare with later.
    const double ofWord = getWidth();
    EXPECT_EQ(type(1, 1, "x Hexagon"), "x / Hexagon|1|2| | |") << "the columns follow the longest word";
    EXPECT_EQ(type(1, 1, "All Parts"), "All / Parts|1|2| | |");
    // "Parts" is the longest word again, so the columns must shrink back from the width for
    // "Hexagon".
    EXPECT_NEAR(getWidth(), ofWord, 1e-3);
    // The second column grows for "A washer", and the title uses the room that this gives it.
    EXPECT_EQ(type(3, 2, "A washer"), "All Parts|1|2| |A washer|") << "there is room on one line";
    EXPECT_EQ(type(3, 2, ""), "All / Parts|1|2| | |");
    EXPECT_NEAR(getWidth(), ofWord, 1e-3) << "a text that went leaves no trace";

    // Two texts that begin in one column, of which the wider one has more columns.
    Make(3, 3, {"", "", "", "", "", "", "", "", "A washer"});
    ASSERT_EQ(table_->MergeCells(1, 1, 1, 3), S_OK);
    ASSERT_EQ(table_->MergeCells(2, 1, 1, 2), S_OK);
    type(1, 1, "Hexagonal");
    EXPECT_EQ(type(2, 1, "Parts"), "Hexagonal|Parts| | | |A washer|");
    // The third column may help "Hexagonal" but not "Parts", which lies over the first two only.
    // These must be wide enough for it by themselves.
    EXPECT_GE(getWidth() + 1e-3, ofWord);
}

TEST_F(CellWrapping, MeasuresRowsThatAreShown)
{
    Make(4, 2, {"1", "Nut", "2", "Hexagon bolt", "3", "Washer", "4", "Hexagon bolt with flange"});
    const KOVIDrwTableModel_var model = table_;
    // Row 4 has the widest text, but one that is deactivated doesn't count, so "Hexagon bolt"
    // decides.
    KOVIActivate_var(GetText(4, 1))->Deactivate();
    const double bolt = GetContentWidth(2);
    EXPECT_NEAR(bolt, GetBox(2, 2).GetWidth(), 1e-3);
    float first = 0;
    // The first argument is the number of rows to measure, so 1 leaves out the wider text in row
    // 2.
    EXPECT_EQ(model->ComputeContentWidth(1, 2, 2, first, true), S_OK);
    EXPECT_NEAR(first, GetBox(1, 2).GetWidth(), 1e-3) << "the first row alone";
    // A width of 0 fits the column once and leaves it with a fixed width, the content and both
    // margins.
    ASSERT_EQ(table_->SetColumnWidth(0, 2, 1), S_OK);
    table_->GetColumnWidth(2, first);
    EXPECT_NEAR(first, bolt + 2, 1e-3);
}

/// Labels keep the words of their definition under cells that people merge.
TEST_F(CellWrapping, FitsNoTextThatMergedCellsCover)
{
    Make(3, 1, {"Nut", "", "Bolt"});
    ASSERT_EQ(table_->MergeCells(1, 1, 2, 1), S_OK);
    // Typed into the covered cell after the merge; it is the longest text of the column but can't
    // be seen.
    GetText(2, 1)->SetStringAt("Hexagon bolt with flange", 0, 0);
    const double bolt = GetBox(3, 1).GetWidth(), covered = GetBox(2, 1).GetWidth();
    ASSERT_EQ(table_->SetColumnWidth(0, 1, 1), S_OK);
    float width = 0;
    table_->GetColumnWidth(1, width);
    EXPECT_NEAR(width, bolt + 2, 1e-3);
    // With false, covered texts count too.
    EXPECT_EQ(KOVIDrwTableModel_var(table_)->ComputeContentWidth(3, 1, 1, width, false), S_OK);
    EXPECT_NEAR(width, covered, 1e-3) << "all that is there";
}

TEST_F(CellWrapping, TakesAStretchedPictureAsHighAsItsRow)
{
    Make(2, 1, {"", ""});
    KOVBaseUnknown_var picture;
    KOVAnnVectorImageStreamFactory(container_).CreateVectorImage(MakeVectorImage(100, 50), picture);
    ASSERT_TRUE(picture);
    ASSERT_EQ(table_->SetCellContent(2, 1, picture.GetObject()), S_OK);
    // From here on the height of the row decides the size of the picture, and its width follows in
    // proportion.
    KOVIAnnImageStreamEditor_var(picture)->SetStretchMode(true);
    table_->SetRowHeight(10, 2, 1);
    table_->SetRowHeight(30, 1, 1);
    // The row leaves 10 - 2 * 3 = 4 for the picture, which is twice as wide as high, hence 8. The
    // other row would give 48, so the result also shows that the right row was used.
    EXPECT_NEAR(GetContentWidth(1), 8, 1e-3);
    table_->Invert(KOVReverseRows);
    // Reversing the rows moves the picture to row 1, and the height of 10 has to go with it.
    EXPECT_NEAR(GetContentWidth(1), 8, 1e-3);
}

TEST_F(CellWrapping, FitsAPictureToARowWhoseTextsRunOn)
{
    Make(1, 2, {"", "A text of several lines"});
    // In 20 the text needs several lines, which makes the row higher than the 12 that are set
    // below.
    table_->SetColumnWidth(20, 1, 2);
    table_->SetRowHeight(12, 1, 1);
    const KOVIDftTableEditor_var editor = table_;
    editor->SelectCells(1, 1, 1, 1);
    ASSERT_EQ(editor->SetPicture(MakeVectorImage(10, 10).GetObject()), S_OK);
    double height = 0;
    KOVIDrwTableModel_var(table_)->GetRowSizeFromVisu(1, height);
    ASSERT_GT(height, 20);
    // Once fitted, the text needs one line and the row goes back to 12. The picture must be
    // measured by that height and not by the one from before.
    ASSERT_EQ(table_->SetColumnWidth(0, 1, 2), S_OK);
    float width = 0;
    table_->GetColumnWidth(1, width);
    // 12 less 6 leaves 6 for the square picture, and with the margins the column is 8 wide.
    EXPECT_NEAR(width, 12 - 2 * 3 + 2 * 1, 1e-3);
}

TEST_F(CellWrapping, GivesAPictureItsOwnSizeBack)
{
    Make(2, 1, {"1", ""});
    ASSERT_EQ(KOVIDftTable_var(table_)->SetCellPicture(2, 1, MakeVectorImage(10, 10)), S_OK);
    // The picture grows and shrinks with a set width and returns to its own 10 at each 0. A width
    // of 40 leaves 38 for it, so the row is 44 high; 7 leaves 5 and gives 11.
    for (const float width : {0, 40, 0, 7, 0, 0}) {
        ASSERT_EQ(table_->SetColumnWidth(width, 1, 1), S_OK);
        double height = 0;
        KOVIDrwTableModel_var(table_)->GetRowSizeFromVisu(2, height);
        EXPECT_NEAR(height, 2 * 3 + (width ? width - 2 * 1 : 10), 1e-3) << width;
    }
    // One over several columns, whose texts need less, stays as they had made it.
    const KOVIDrwTable_var narrow = table_;
    Make(2, 3, {"", "", "", "1", "Nut", "8"});
    ASSERT_EQ(table_->MergeCells(1, 1, 1, 3), S_OK);
    ASSERT_EQ(KOVIDftTable_var(table_)->SetCellPicture(1, 1, MakeVectorImage(100, 10)), S_OK);
    double expected = 10;
    for (const auto& [width, column, count] : {std::tuple(0, 1, 3), {20, 1, 3}, {0, 2, 1}, {0, 1, 3}, {0, 1, 3}}) {
        ASSERT_EQ(table_->SetColumnWidth(float(width), column, count), S_OK);
        // Three columns of 20 leave 58 for a picture ten times as wide as high, hence 5.8. The
        // value stays for the later rounds, where fitting must not change the picture any more.
        if (width) expected = 5.8;
        double height = 0;
        KOVIDrwTableModel_var(table_)->GetRowSizeFromVisu(1, height);
        EXPECT_NEAR(height, 2 * 3 + expected, 1e-3) << column;
    }
    table_ = narrow;
    // A high row doesn't enlarge it, however often.
    table_->SetRowHeight(40, 2, 1);
    for (int i = 0; i < 2; ++i) {
        // The row would leave room for a height of 34, but the column still gets the picture's own
        // 10 and the margins.
        ASSERT_EQ(table_->SetColumnWidth(0, 1, 1), S_OK);
        float width = 0;
        table_->GetColumnWidth(1, width);
        EXPECT_NEAR(width, 2 * 1 + 10, 1e-3);
    }
    // One under a merged cell isn't seen.
    Make(3, 1, {"1", "", ""});
    ASSERT_EQ(KOVIDftTable_var(table_)->SetCellPicture(2, 1, MakeVectorImage(30, 10)), S_OK);
    ASSERT_EQ(table_->MergeCells(1, 1, 3, 1), S_OK);
    ASSERT_EQ(table_->SetColumnWidth(0, 1, 1), S_OK);
    float width = 0;
    table_->GetColumnWidth(1, width);
    // The covered picture would need 32, so a width below 10 shows that it isn't counted.
    EXPECT_LT(width, 10);
}

// A logo over several columns stays as wide as it is while these are fitted.
TEST_F(CellWrapping, FitsColumnsUnderAPicture)
{
    auto getWidth = [this](int column) {
        float width = 0;
        table_->GetColumnWidth(column, width);
        return double(width);
    };
    auto make = [&](int logoWidth) {
        Make(2, 4, {"", "", "", "", "1", "Nut", "8", "Steel"});
        ASSERT_EQ(table_->MergeCells(1, 1, 1, 4), S_OK);
        ASSERT_EQ(KOVIDftTable_var(table_)->SetCellPicture(1, 1, MakeVectorImage(logoWidth, 12)), S_OK);
    };
    // The logo lies over all four columns, so these add up to its width and one pair of margins.
    auto expectLogo = [&](double width, const char* what) {
        EXPECT_NEAR(getWidth(1) + getWidth(2) + getWidth(3) + getWidth(4), width + 2, 1e-3) << what;
    };
    // Sets the columns from the first on, one call for each, so that every call sees the widths
    // left by the one before.
    auto setWidths = [this](std::initializer_list<float> widths) {
        int column = 0;
        for (const float width : widths) ASSERT_EQ(table_->SetColumnWidth(width, ++column, 1), S_OK);
    };

    make(140);
    ASSERT_EQ(table_->SetColumnWidth(0, 1, 4), S_OK);
    expectLogo(140, "columns that were automatic");
    make(140);
    setWidths({0, 0, 0, 0});
    expectLogo(140, "one after the other");

    // What it lacks goes to no column with pictures, as these would grow.
    for (const int part : {15, 5}) {
        make(90);
        // 72 in all, so the logo is 70 wide before the last column is fitted.
        setWidths({12, 20, 25, 15});
        ASSERT_EQ(KOVIDftTable_var(table_)->SetCellPicture(2, 4, MakeVectorImage(part, 10)), S_OK);
        for (const int first : {4, 3}) {
            // Fits the last column alone, then the last two. Either way column 4 gets just what
            // its own picture needs, 17 or 7, though the logo lies over it too.
            ASSERT_EQ(table_->SetColumnWidth(0, first, 5 - first), S_OK);
            EXPECT_NEAR(getWidth(4), part + 2, 1e-3);
        }
        KOVBaseUnknown_var picture;
        ASSERT_EQ(table_->GetCellContent(2, 4, picture), S_OK);
        // In both modes the picture no longer grows with its column, so this column may now be
        // wider than its picture.
        for (const bool isStretched : {false, true}) {
            KOVIAnnImageStreamEditor_var(picture)->SetStretchMode(isStretched);
            // Leaves 10 for the height of the picture, which is its own, so it needs the same
            // width as before.
            if (isStretched) table_->SetRowHeight(10 + 2 * 3, 2, 1);
            setWidths({12, 20, 25, 30});
            // The picture needs 17 or 7, but the column has to stay at 30, as the four must keep
            // the 87 that the logo of 85 takes.
            ASSERT_EQ(table_->SetColumnWidth(0, 4, 1), S_OK);
            expectLogo(85, isStretched ? "one that fills its row can't grow" : "one of its own size doesn't");
        }
    }

    // Two that share a column stay as they are, however often.
    Make(3, 3, {"", "", "", "", "", "", "1", "Nut", "8"});
    for (const int line : {1, 2}) {
        // Row 1 merges columns 1 and 2, row 2 merges columns 2 and 3, so both pictures lie over
        // column 2.
        ASSERT_EQ(table_->MergeCells(line, line, 1, 2), S_OK);
        ASSERT_EQ(KOVIDftTable_var(table_)->SetCellPicture(line, line, MakeVectorImage(90, 12)), S_OK);
    }
    setWidths({20, 14, 18});
    for (int i = 0; i < 2; ++i) {
        // Column 3 isn't fitted and keeps its 18. The sums 34 and 32 therefore hold only if
        // columns 1 and 2 stay at 20 and 14, and the second round shows that nothing creeps.
        ASSERT_EQ(table_->SetColumnWidth(0, 1, 2), S_OK);
        EXPECT_NEAR(getWidth(1) + getWidth(2), 34, 1e-3);
        EXPECT_NEAR(getWidth(2) + getWidth(3), 32, 1e-3);
    }
}

} // namespace
