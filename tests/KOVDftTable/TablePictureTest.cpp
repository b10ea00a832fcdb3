/*
 * Checks how tables in a drawing are shown, by comparing what the screen keeps of them with what
 * is built anew for paper, and by measuring rows, columns, corners, leaders and pieces. The
 * fixture TablePicture makes tables in the view and sheet that it gets from Tables, and writes
 * representations as SVG text, so that two pictures compare as strings. A test edits a table,
 * mostly lets sheet_->Update() bring the drawing up to date, and then reads the representation or
 * the model. OldTable does this with tables put back to earlier version numbers, whose sizes must
 * outlast edits, splits and upgrades. The last test works on the bare data of a table, without a
 * drawing.
 */
#include "CORBAAny.h"
#include "ExpectNear.h"
#include "KOV2DCustomRep.h"
#include "KOVAnnCSVTableGenerator.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVAnnSplitOptions.h"
#include "KOVCheck.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDftTableToolBox.h"
#include "KOVDftTextToolbox.h"
#include "KOVDibUDLObjectsFactoryServices.h"
#include "KOVDrwCellRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwLeaderRep.h"
#include "KOVDrwTable2DBagRep.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTableVisuData.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVDrwTextGroup.h"
#include "KOVDrwTextModify.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIActivate.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnUDLPrint.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDftDittoVisu.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDibUDLObjectProvider.h"
#include "KOVIDibUpgrade.h"
#include "KOVIDibX2DGeoVisu.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwPrintable.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIProperty.h"
#include "KOVIVisProperties.h"
#include "KOVMathConstant.h"
#include "KOVModifyCellChanged.h"
#include "KOVModifyColumnAdded.h"
#include "KOVModifyRowAdded.h"
#include "KOVPathElement.h"
#include "KOVPrint.h"
#include "KOVRepPath.h"
#include "KOVSymbolType.h"
#include "KOVTableBorders.h"
#include "KOVTableCellTexts.h"
#include "KOVVisManager.h"
#include "MakeVectorImage.h"
#include "Tables.h"
#include "TextFile.h"
#include <cstdio>
#include <map>
#include <numeric>
#include <random>

namespace {

// Keeps no state of its own: the helpers ask the table or sheet again at each call. A handle or
// list taken before an edit is therefore a snapshot, which several tests compare with a later one.
class TablePicture : public Tables {
protected:
    // Numbers the texts from 1, so Make(2, 2) passes "Text 1" to "Text 4". The point {3, 4} is
    // where the table is anchored, and later checks on positions count on it. A failed creation is
    // recorded but doesn't stop the test, because ASSERT can't be used in a function that returns
    // a value.
    KOVIDrwTable_var Make(int rows, int columns, const char* text = "Text ")
    {
        KOVListValKOVUnicodeString texts;
        for (int i = 1; i <= rows * columns; ++i) texts.Append(text + KOVUnicodeString::BuildFromNum(i));
        KOVIDrwTable_var table;
        EXPECT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({3, 4}, rows, columns, texts, table), S_OK);
        return table;
    }
    static void SetText(const KOVIDrwTable_var& table, int row, int column, const char* text)
    {
        GetText(table, row, column)->SetStringAt(text, 0, 0);
    }
    // Goes through GiveRep and so gets the representation that the screen keeps, not a new one as
    // from BuildRep. The cast gives null for another kind of representation, and the callers
    // mostly use the result unchecked.
    static KOVHandle<KOVDrwTable2DBagRep> Look(const KOVIDrwTable_var& table)
    {
        return KOVSysDynamicCast<KOVDrwTable2DBagRep>(KOVI2DGeoVisu_var(table)->GiveRep().GetObject());
    }
    /// The representation of the text in each cell; null where there is none.
    static KOVListValKOVRep_var GetShown(const KOVIDrwTable_var& table)
    {
        KOVListValKOVRep_var texts;
        // Borders and leaders are children too, but fail the cast, so that the index in the result
        // counts cells row by row: with three columns, cell (2, 2) is number 5. A cell whose text
        // isn't shown still takes its place in the list, as a null.
        for (const KOVRep_var& child : Look(table)->GetChildren())
            if (const auto* cell = KOVSysDynamicCast<KOVDrwCellRep>(child.GetObject()))
                texts.Append(cell->GetChildren().GetAt(1));
        return texts;
    }
    // Gives the heights as laid out, so an automatic row, whose set size is 0, has its real height
    // here. The list counts from 1, like the rows.
    static KOVRawColldouble GetHeights(const KOVIDrwTable_var& table)
    {
        KOVRawColldouble heights;
        EXPECT_EQ(KOVIDrwTableModel_var(table)->GetRowSizesFromVisu(heights), S_OK);
        return heights;
    }
    static KOVRawColldouble GetWidths(const KOVIDrwTable_var& table)
    {
        KOVRawColldouble widths;
        EXPECT_EQ(KOVIDrwTableModel_var(table)->GetColumnSizesFromVisu(widths), S_OK);
        return widths;
    }
    // The kept picture: what is out of date in it shows as a difference from DrawPaper.
    std::string DrawScreen() { return Draw(KOVI2DGeoVisu_var(sheet_)->GiveRep()); }
    // Built from the model at each call, which makes it the measure for DrawScreen.
    std::string DrawPaper() { return Draw(KOVIDibPrintGeoVisu_var(sheet_)->BuildRep()); }
    // Screen and paper share one image size, so that equal representations give equal strings.
    static std::string Draw(const KOVRep_var& rep) { return KOVMakeSVG(KOVPrint2DRepImage{rep, 420, 297}); }
};

// A table that was made without CreateTable has no cells. Drawing it must still give a table
// representation, and must record a failed check rather than break off.
TEST_F(TablePicture, NeedsCells)
{
    const KOVISpecObject_var table = TestDrawing::Make("DrwTable");
    // Has to exist before BuildRep, so that it takes up the check that fails in there.
    const KOVCheckLog log;
    const KOVRep_var rep = KOVI2DGeoVisu_var(table)->BuildRep();
    EXPECT_TRUE(KOVSysDynamicCast<KOVDrwTable2DBagRep>(rep.GetObject()));
    // Stops the test if nothing was recorded, since the next line reads the first entry.
    ASSERT_FALSE(log.GetFailures().empty());
    EXPECT_EQ(log.GetFailures()[0].expression, "Table has an invlaid structure");
}

// Whatever was done to a table, in whatever order: what the screen keeps is what paper gets anew.
TEST_F(TablePicture, IsTheSameOnScreenAndPaper)
{
    // The names go into the history that a failure prints. A new edit needs an entry here, a case
    // below and a higher bound in pick(0, 24); without the entry, edits.at would throw.
    const std::map<int, const char*> edits = {
        {0, "text"},       {1, "width"},      {2, "height"},         {3, "insert row"},    {4, "insert column"},
        {5, "delete row"}, {6, "merge"},      {7, "unmerge"},        {8, "invert"},        {9, "margins"},
        {10, "anchor"},    {11, "borders"},   {12, "colour"},        {13, "move"},         {14, "z-buffer"},
        {15, "font"},      {16, "row moved"}, {17, "orientation"},   {18, "hide"},         {19, "import"},
        {20, "copy"},      {21, "split"},     {22, "delete column"}, {23, "column moved"}, {24, "switch"}};
    // Each seed starts its own generator and its own pair of tables, so a failing history can be
    // run again by its seed alone, without the seeds before it.
    for (unsigned seed = 1; seed <= 12; ++seed) {
        std::mt19937 random(seed);
        // Both ends are included: pick(1, 3) is 1 + random() % 3, thus 1, 2 or 3. The first
        // argument must not be above the second, because a range of nothing would divide by zero.
        auto pick = [&](int from, int to) { return from + int(random() % unsigned(to - from + 1)); };
        // The second table gives rows to the import and takes the copied ones.
        const KOVIDrwTable_var table = Make(4, 3), other = Make(4, 3, "Other ");
        KOVIDftLeader_var leader;
        KOVIDrwEltWithLeader_var(table)->SetExtendedLeaderAnchorPointsAvailability(true);
        // A leader from the start lets its drawing be compared too, whenever an edit moves or
        // resizes the table.
        KOVIDftElementWithLeader_var(table)->AddLeader(0, {60, 10}, leader, KOVSymbolFilledArrow);
        std::string history;
        // Gives the screen something to keep before the first edit. Without it the first
        // comparison could be of two pictures that are both new.
        DrawScreen();
        for (int step = 1; step <= 20; ++step) {
            int rows = 0, columns = 0;
            // Asked again at each step, because the steps before may have inserted, deleted, split
            // or imported rows and columns.
            table->GetNbRows(rows);
            table->GetNbColumns(columns);
            const int row = pick(1, rows), column = pick(1, columns), edit = pick(0, 24);
            const KOVIDrwText_var text = GetText(table, row, column);
            KOVBaseUnknown_var piece;
            // Neither this log nor the results of the edits are looked at. An edit may be refused,
            // for example on a merged cell, and the two pictures must agree all the same.
            const KOVCheckLog log;
            history += std::string(edits.at(edit)) + "(" + std::to_string(row) + "," + std::to_string(column) + ") ";
            switch (edit) {
            case 0:
                // Two times in three the text gets words that may need several lines, otherwise it
                // becomes empty.
                text->SetStringAt(random() % 3 ? "A few words that may be wrapped" : "", 0, 0);
                break;
            case 1:
                // Gives 0, 12, 24 or 36, where 0 makes the column automatic, so that its texts
                // decide the width.
                table->SetColumnWidth(float(pick(0, 3) * 12), column, 1);
                break;
            case 2:
                table->SetRowHeight(float(pick(0, 3) * 7), row, 1);
                break;
            case 3:
                table->InsertRows(pick(0, rows), 1);
                break;
            case 4:
                table->InsertColumns(pick(0, columns), 1);
                break;
            case 5:
                table->DeleteRow(row);
                break;
            case 6:
                // The bounds keep the block inside the table: from row 3 of 4 it spans pick(1, 2)
                // rows, so it ends at row 4 at the latest.
                table->MergeCells(row, column, pick(1, rows - row + 1), pick(1, columns - column + 1));
                break;
            case 7:
                table->UnmergeCells(row, column);
                break;
            case 8:
                table->Invert(pick(1, 3));
                break;
            case 9:
                table->SetMargins(float(pick(0, 3)), float(pick(0, 2)));
                break;
            case 10:
                table->SetCellTextAnchor(row, column, pick(1, 9));
                break;
            case 11:
                table->SetCellBorders(row, column, pick(0, 63));
                break;
            case 12: {
                KOVVisPropertiesValues red;
                red.SetColor(255, 0, 0);
                // Colours either one text or the whole table. Both branches are converted to the
                // same handle type because the conditional operator needs a common one.
                KOVIVisProperties_var(random() % 2 ? KOVBaseUnknown_var(text) : KOVBaseUnknown_var(table))
                    ->SetPropertiesAtt(red, KOVVPColor, KOVGeometryLine);
                break;
            }
            case 13:
                table->Move(pick(-5, 5), 1);
                break;
            case 14:
                KOVIAnnVisuPriority_var(table)->SetZBufferMode(pick(0, 3));
                break;
            case 15:
                text->SetParameterOnSubString(PropertyFontSize, 0, 0, double(pick(3, 8)));
                break;
            case 16:
                KOVIDrwTableModel_var(table)->MoveRow(row, 1, pick(1, rows));
                break;
            case 17:
                table->SetOrientation(pick(0, 3) * 30);
                break;
            case 18: {
                // Takes the text in column 1 whatever column was picked, since a row is hidden
                // together with its first text.
                const KOVIActivate_var first = GetText(table, row, 1);
                random() % 2 ? first->Activate() : first->Deactivate();
                break;
            }
            case 19:
                KOVIDrwTableModel_var(table)->ImportRowFrom(other.GetObject(), pick(1, 4), row);
                break;
            case 20:
                KOVIDrwTableModel_var(other)->CopyRowsFrom(table.GetObject(), row, pick(0, 2), pick(1, 2));
                break;
            case 21:
                // The piece becomes a table of its own in the same drawing, so the comparisons
                // from here on cover it as well.
                KOVIDrwTableModel_var(table)->Split(row, piece);
                if (random() % 2) KOVIDrwTable_var(table)->Move(80, 0);
                break;
            case 22:
                table->DeleteColumn(column);
                break;
            case 23:
                KOVIDrwTableModel_var(table)->MoveColumn(column, 1, pick(1, columns));
                break;
            // Edit 24, which switches the whole table on or off instead of one row.
            default: {
                const KOVIActivate_var activity = table;
                random() % 2 ? activity->Activate() : activity->Deactivate();
            }
            }
            // Now and then the screen is drawn between an edit and the update. What it builds then
            // must not survive as if it were current, or the next comparison shows it.
            if (random() % 3 == 0) DrawScreen(); // while the drawing is out of date
            // About half of the steps go on without an update, so that several edits pile up
            // before the next comparison.
            if (random() % 2) continue;
            sheet_->Update();
            // Ends the whole test at the first difference, as the following steps would start from
            // a picture that is already wrong. The history then ends with the edit after which it
            // showed.
            ASSERT_EQ(DrawScreen(), DrawPaper()) << "seed " << seed << ": " << history;
        }
        // Clears the view for the next seed. Asking the view for its tables also finds the pieces
        // that came from splits, which no variable here holds any longer.
        for (const KOVBaseUnknown_var& each : view_->ListComponents(KOVIDrwTable::ClassId()))
            if (!each.IsNull()) KOVAnnModelToolbox::DeleteSpec(each.GetObject());
    }
}

// Rows 2 and 3 go to a new table and the first of them comes back, with no update in between. What
// either table had kept of these rows must not show in the final picture.
TEST_F(TablePicture, ShowsRowsThatLeftAndCameBack)
{
    const KOVIDrwTable_var table = Make(3, 1);
    const KOVIDrwTableModel_var model = table;
    DrawScreen();
    KOVBaseUnknown_var other;
    ASSERT_EQ(model->Split(2, other), S_OK);
    EXPECT_EQ(model->ImportRowFrom(other.GetObject(), 1, 2), S_OK);
    KOVAnnModelToolbox::DispatchModify(table.GetObject());
    KOVAnnModelToolbox::DispatchModify(other.GetObject());
    sheet_->Update();
    EXPECT_EQ(DrawScreen(), DrawPaper());
}

// Compares the representations of the texts before and after an edit: a cell that wasn't touched
// has to keep the one it had, which shows that its text wasn't laid out again.
TEST_F(TablePicture, LaysOutNothingButTheTextThatChanged)
{
    const KOVIDrwTable_var table = Make(3, 3);
    sheet_->Update();
    DrawScreen();
    const KOVListValKOVRep_var before = GetShown(table);
    const KOVRawColldouble heights = GetHeights(table);
    SetText(table, 2, 2, "One\nTwo\nThree");
    sheet_->Update();
    const KOVListValKOVRep_var after = GetShown(table);
    // Cell (2, 2) of three columns is (2 - 1) * 3 + 2 = 5. It must have a new representation, the
    // other eight must have the old ones.
    for (int cell = 1; cell <= 9; ++cell) EXPECT_EQ(before[cell] == after[cell], cell != 5) << cell;
    // Three lines in place of one make row 2 more than twice as high, while row 3 is moved down
    // but keeps its height.
    EXPECT_GT(GetHeights(table)[2], 2 * heights[2]);
    EXPECT_EQ(GetHeights(table)[3], heights[3]);

    // A new look is no new layout either.
    KOVVisPropertiesValues red;
    red.SetColor(255, 0, 0);
    KOVIVisProperties_var(table)->SetPropertiesAtt(red, KOVVPColor, KOVGeometryLine, KOVPartBody);
    sheet_->Update();
    // The whole list must be as before, although the colour has reached the borders, as the next
    // line checks.
    EXPECT_EQ(GetShown(table), after);
    EXPECT_EQ(Look(table)->GetBorderRep()->GetAttribut(0).GetColourWord(), 0xFF0000FF);
}

/// What a cell shows of the text, by the priority and colour of its first characters.
const KOVGraphicAttributeSet& GetLook(const KOVRep_var& text)
{
    const auto* const bag = KOVSysDynamicCast<KOV2DBagRep>(text.GetObject());
    return KOVSysDynamicCast<KOV2DCustomRep>(bag->GetChildren()[1].GetObject())->GetAttribut(0);
}

TEST_F(TablePicture, GivesItsTextsTheirWidthAndItsZBufferMode)
{
    const KOVIDrwTable_var table = Make(2, 2, "A few words ");
    const KOVIDrwTableModel_var model = table;
    KOVIProperty_var(table)->RemoveProperty(
        "WrappingActivation"); // as in old tables, whose texts don't wrap themselves
    // The texts themselves are told not to wrap, so that any wrapping seen below must come from
    // the column width that the table hands to them.
    for (int column : {1, 2}) KOVDftTextToolbox::SetWrappingWidth(GetText(table, 1, column), KOVNotWrapped, 0);
    // Sets the width of column 1, leaves the other column and both rows automatic, and returns the
    // height that row 1 gets from this.
    auto draw = [&](double width) {
        model->SetSizes({0, 0}, {width, 0});
        KOVAnnModelToolbox::DispatchModify(table.GetObject());
        return GetHeights(table)[1];
    };
    const double oneLine = draw(100), wrapped = draw(15);
    // A second line is expected. The factor is 1.8 and not 2, as the height need not be an exact
    // multiple of the lines.
    EXPECT_GT(wrapped, 1.8 * oneLine);
    // Wide again, the row must have exactly its former height, with nothing left over from the
    // narrow layout.
    EXPECT_EQ(draw(100), oneLine);
    // Goes back to the narrow column, because the next edits change only the text and don't pass
    // through draw().
    draw(15);
    GetText(table, 1, 1)->SetStringAt("Other words 1", 0, 0);
    GetText(table, 1, 1)->SetParameterOnSubString(PropertyBold, 0, 0, 1);
    sheet_->Update();
    EXPECT_GT(GetHeights(table)[1], 1.8 * oneLine) << "also when the text changes by itself";

    EXPECT_EQ(GetLook(GetShown(table)[1]).GetZBufferMode(), 0u);
    KOVIAnnVisuPriority_var(table)->SetZBufferMode(2);
    sheet_->Update();
    // The mode set on the table has to arrive at the text of each cell and, below, at the borders.
    for (const KOVRep_var& text : GetShown(table)) EXPECT_EQ(GetLook(text).GetZBufferMode(), 2u);
    EXPECT_EQ(Look(table)->GetBorderRep()->GetAttribut(0).GetZBufferMode(), 2u);
    EXPECT_EQ(DrawScreen(), DrawPaper());
}

// Some tables of the first versions have texts as wide as their columns, others left the margins free.
TEST_F(TablePicture, KeepsTheColumnsOfTheFirstVersions)
{
    const KOVIDrwTable_var table = Make(1, 2, "A few words ");
    const KOVIDrwTableModel_var model = table;
    table->SetMargins(2, 1);
    const KOVCheckLog log;
    model->SetVersion(1);
    KOVIProperty_var(table)->SetValue("WrappingActivation", CORBAAny(static_cast<unsigned short>(1)));
    model->SetSizes({0}, {16, 16});
    // The columns are 16 wide with margins of 2. A text of 16 fills its column, one of 16 - 2 * 2
    // = 12 leaves the margins free. Both kinds must be read as columns of 16, not as 20 or 12.
    for (const double width : {16., 12.}) {
        for (int column : {1, 2}) KOVDftTextToolbox::SetWrappingWidth(GetText(table, 1, column), KOVWrapped, width);
        EXPECT_EQ(GetWidths(table), (KOVRawColldouble{16, 16})) << width;
    }
}

// Makes tables with an earlier version number and writes their sizes as text, so that a test can
// note them, do something to the table and compare. The tests run through several versions,
// because the rules for margins, merged cells and scale differ between them.
class OldTable : public TablePicture {
protected:
    /// With margins of 2 beside its texts, a fixed column and an automatic one.
    void MakeOld(int version, bool isScaled = false)
    {
        table_ = Make(3, 2, "A few words ");
        const KOVIDrwTableModel_var model = table_;
        model->SetVersion(version);
        // All sizes become automatic first. Then column 1 is fixed at 26, while column 2 stays at
        // 0 and follows its texts.
        model->SetSizes({0, 0, 0}, {0, 0});
        table_->SetMargins(2, 1);
        EXPECT_EQ(table_->SetColumnWidth(26, 1, 1), S_OK);
        if (isScaled) model->SetScaleMode(KOVScaleApplied);
        sheet_->Update();
    }
    /// Its corners in the view, and how wide its columns are.
    std::string GetSizes(const KOVIDrwTable_var& table)
    {
        sheet_->Update();
        KOVMathPoint2D corners[4];
        table->GetTextBox(corners[0], corners[1], corners[2], corners[3]);
        char text[99];
        // The corners come as lower left, lower right, upper left and upper right. The distances
        // from the first to the second and third are width and height, at any angle of the table.
        std::snprintf(text, sizeof text, "%.2f x %.2f", corners[0].DistanceTo(corners[1]),
                      corners[0].DistanceTo(corners[2]));
        std::string all = text;
        for (const double width : GetWidths(table)) std::snprintf(text, sizeof text, " %.2f", width), all += text;
        return all;
    }
    const KOVCheckLog log_; // nobody makes old tables any more
    KOVIDrwTable_var table_;
};

// The picture stands in the automatic column, whose width is found again when a text above it
// changes. The sizes are noted once, before the three edits, so that even a small growth at each
// edit would add up and show.
TEST_F(OldTable, KeepsItsPicturesWhenOtherCellsChange)
{
    for (const int version : {0, 1, 16, 30}) {
        MakeOld(version);
        const KOVIDftTableEditor_var editor = table_;
        editor->SelectCells(2, 2, 2, 2);
        ASSERT_EQ(editor->SetPicture(MakeVectorImage(60, 20).GetObject()), S_OK);
        const std::string before = GetSizes(table_);
        for (const char* text : {"b", "c", "d"}) {
            SetText(table_, 1, 2, text);
            EXPECT_EQ(GetSizes(table_), before) << version;
        }
    }
}

TEST_F(OldTable, LooksTheSameAfterItsUpgrade)
{
    for (const int version : {0, 1, 9, 16, 20, 30})
        for (const bool isScaled : {false, true}) {
            if (isScaled && version < 10) continue; // which know no scale
            SCOPED_TRACE(std::to_string(version) + (isScaled ? " with a scale" : ""));
            MakeOld(version, isScaled);
            const std::string before = GetSizes(table_);
            EXPECT_EQ(KOVIDibUpgrade_var(table_)->Upgrade(0), S_OK);
            EXPECT_EQ(GetSizes(table_), before);
            // The margins are the same as before, but setting them makes the upgraded table lay
            // out its texts by its new rules. Sizes that were merely left over from before the
            // upgrade would change here.
            EXPECT_EQ(table_->SetMargins(2, 1), S_OK) << "which wraps its texts anew";
            EXPECT_EQ(GetSizes(table_), before);
        }
}

// An old block has its borders stored with one cell, while a new one takes its frame from its
// outer cells. Upgrading and splitting must both carry the borders over.
TEST_F(OldTable, KeepsTheBordersOfMergedCells)
{
    for (const int version : {9, 16}) {
        MakeOld(version);
        ASSERT_EQ(table_->MergeCells(1, 1, 2, 2), S_OK);
        KOVStoredBorders(table_).SetBorders({1, 1}, KOVBorderBottom | KOVBorderRisingDiagonal);
        sheet_->Update();
        // Uses the picture and not GetSizes, because a lost border or diagonal doesn't change a
        // size.
        const std::string before = DrawPaper();
        EXPECT_EQ(KOVIDibUpgrade_var(table_)->Upgrade(0), S_OK);
        sheet_->Update();
        EXPECT_EQ(DrawPaper(), before) << version;

        // A new table for the second half, as the one above has been upgraded by now.
        MakeOld(version);
        ASSERT_EQ(table_->MergeCells(2, 1, 1, 2), S_OK);
        KOVStoredBorders(table_).SetBorders({2, 1}, KOVBorderNone);
        KOVBaseUnknown_var piece;
        ASSERT_EQ(KOVIDrwTableModel_var(table_)->Split(2, piece), S_OK);
        // Starts with all sides set, so that a call which leaves the value alone fails the check
        // instead of passing it.
        int sides = KOVBorderSides;
        // Row 2 of the table is row 1 of the piece. Its block had no borders at all, so the right
        // side must not appear from the cell that the block covered.
        KOVIDrwTable_var(piece)->GetCellBorders(1, 1, sides);
        EXPECT_EQ(sides & KOVBorderRight, 0) << version;
    }
}

// Column 2 is automatic and so already fits its texts. Fitting it must change nothing, and the
// second round shows that repeated fitting doesn't add the margins again.
TEST_F(OldTable, IsFittedAsItIsShown)
{
    for (const int version : {0, 1, 9, 16, 30}) {
        MakeOld(version);
        const std::string before = GetSizes(table_);
        const KOVIDftTableEditor_var editor = table_;
        editor->SelectColumns(2, 2);
        for (int i = 0; i < 2; ++i) {
            EXPECT_EQ(editor->FitColumnsWidth(), S_OK);
            EXPECT_EQ(GetSizes(table_), before) << version;
        }
    }
}

TEST_F(OldTable, HasPiecesAsLargeAsItself)
{
    for (const int version : {0, 16, 20, 30}) {
        // The version picks the scale as well: those from 10 on are tested with it, the older one
        // without, as it knows none.
        MakeOld(version, version >= 10);
        KOVBaseUnknown_var piece;
        ASSERT_EQ(KOVIDrwTableModel_var(table_)->Split(3, piece), S_OK);
        // Split(3) leaves rows 1 and 2, of which one goes now. A table of one row then faces a
        // piece of one row, with texts that differ in their digits alone.
        ASSERT_EQ(table_->DeleteRow(2), S_OK);
        EXPECT_EQ(GetSizes(piece), GetSizes(table_)) << version;
    }
}

TEST_F(OldTable, TakesAnyWidthOfItsColumns)
{
    MakeOld(0);
    const KOVIDftTableEditor_var editor = table_;
    editor->SelectColumns(1, 1);
    // The margins take 2 * 2 = 4, so the last width leaves just 0.5 for the text. Even that must
    // be kept as it was asked for.
    for (const double width : {30., 7., 4.5}) {
        EXPECT_EQ(editor->SetColumnsWidth(width), S_OK);
        // Leaves nothing wider than an "i" in the column, so that no word can widen it.
        SetText(table_, 1, 1, ""), SetText(table_, 2, 1, ""), SetText(table_, 3, 1, "i");
        sheet_->Update();
        EXPECT_NEAR(GetWidths(table_)[1], width, 1e-3);
    }
    SetText(table_, 3, 1, "A few words");
    // The width 0 makes the column automatic, so it takes the width of its longest text.
    EXPECT_EQ(editor->SetColumnsWidth(0), S_OK);
    sheet_->Update();
    const double fitted = GetWidths(table_)[1];
    // The texts of column 2 are longer by a space and a digit, reckoned as 4.5. Counting the
    // margins twice would add another 4 and miss the tolerance of 2.
    EXPECT_NEAR(fitted, GetWidths(table_)[2] - 4.5, 2) << "as wide as its text, and the margins once";
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(editor->FitColumnsWidth(), S_OK);
        sheet_->Update();
        EXPECT_NEAR(GetWidths(table_)[1], fitted, 1e-3);
    }
}

// Hides first one row and then the whole table, checks the sizes, pictures, notifications and
// splitting in that state, and finally brings everything back to the first heights.
TEST_F(TablePicture, LeavesOutWhatIsInactive)
{
    const KOVIDrwTable_var table = Make(3, 2);
    sheet_->Update();
    const KOVRawColldouble heights = GetHeights(table);
    KOVIActivate_var(GetText(table, 2, 1))->Deactivate();
    sheet_->Update();
    EXPECT_EQ(GetHeights(table), (KOVRawColldouble{heights[1], 0, heights[3]})) << "a row goes with its first text";
    const KOVListValKOVRep_var texts = GetShown(table);
    // With two columns, cells 3 and 4 are row 2. Both are gone although just the first of the two
    // texts was switched off, while rows 1 and 3 still show theirs.
    EXPECT_TRUE(texts[1] && !texts[3] && !texts[4] && texts[5]);
    EXPECT_EQ(DrawScreen(), DrawPaper());

    KOVIActivate_var(table)->Deactivate();
    sheet_->Update();
    // The four ways to draw a table must all give a table representation without children, and not
    // null, when it is inactive.
    for (const KOVRep_var& rep :
         {KOVI2DGeoVisu_var(table)->GiveRep(), KOVIDibPrintGeoVisu_var(table)->BuildRep(),
          KOVIDrwPrintable_var(table)->BuildPrintableRep(), KOVIAnnUDLPrint_var(table)->BuildPrintRep()}) {
        const auto* const drawn = KOVSysDynamicCast<KOVDrwTable2DBagRep>(rep.GetObject());
        EXPECT_TRUE(drawn && drawn->GetChildren().IsEmpty());
    }
    EXPECT_EQ(GetHeights(table), (KOVRawColldouble{heights[1], 0, heights[3]})) << "it has sizes nevertheless";
    // With position 0 the new row comes last, as number 4, which is why DeleteRow(4) further down
    // restores the table for the final check.
    table->InsertRows(0, 1);
    // Messages about new rows or changed cells must not bring the content of a hidden table back.
    KOVAnnModelToolbox::DispatchNotification(table.GetObject(), KOVModifyRowAdded(table.GetObject()));
    KOVAnnModelToolbox::DispatchNotification(table.GetObject(), KOVModifyCellChanged(table.GetObject()));
    const KOVRep_var rep = KOVI2DGeoVisu_var(table)->GiveRep();
    EXPECT_TRUE(KOVSysDynamicCast<KOVDrwTable2DBagRep>(rep.GetObject())->GetChildren().IsEmpty());
    table->DeleteRow(4);
    const KOVCheckLog log;
    KOVAnnSplitOptions options;
    // Allows one row and a little more, so two rows don't fit together and the three rows must end
    // up in three pieces. This works for an inactive table just because it still has its heights.
    options.ActivateMaxHeightCriteria(heights[1] + 0.1);
    KOVListValKOVBaseUnknown_var pieces;
    const KOVIDrwTable_var other = Make(3, 2);
    KOVIActivate_var(other)->Deactivate();
    EXPECT_EQ(KOVDftTableToolBox::Split(other.GetObject(), options, pieces), S_OK);
    EXPECT_EQ(pieces.Size(), 3);
    EXPECT_TRUE(log.GetFailures().empty());
    KOVIActivate_var(table)->Activate();
    KOVIActivate_var(GetText(table, 2, 1))->Activate();
    sheet_->Update();
    EXPECT_EQ(GetHeights(table), heights);
}

TEST_F(TablePicture, SaysWhereItsCornersAndLeadersAre)
{
    const KOVIDrwTable_var table = Make(2, 3);
    // Anchor 9 is the lower right corner, so the table extends from (3, 4) to the left and
    // upwards, in its own turned directions.
    table->SetAnchorPoint(9);
    table->SetOrientation(30);
    sheet_->Update();
    KOVRawColldouble heights = GetHeights(table), widths = GetWidths(table);
    KOVMathPoint2D lowerLeft, lowerRight, upperLeft, upperRight;
    table->GetTextBox(lowerLeft, lowerRight, upperLeft, upperRight);
    // The model gives sizes as on the sheet, the corners are in the view, where the same length is
    // half as large.
    constexpr double ViewScale = 2;
    const double width = (widths[1] + widths[2] + widths[3]) / ViewScale,
                 height = (heights[1] + heights[2]) / ViewScale;
    // The two directions of a table turned by 30 degrees, which is pi / 6: x along its rows, and y
    // a quarter turn further.
    const KOVMathVector2D x(std::cos(KOVPI / 6), std::sin(KOVPI / 6)), y(-x.GetY(), x.GetX());
    const KOVMathPoint2D anchor(3, 4);
    ExpectNear(lowerRight, anchor, "lower right", 1e-4);
    ExpectNear(lowerLeft, anchor - x * width, "lower left", 1e-4);
    ExpectNear(upperRight, anchor + y * height, "upper right", 1e-4);
    ExpectNear(upperLeft, anchor - x * width + y * height, "upper left", 1e-4);

    const KOVIDrwEltWithLeader_var element = table;
    for (const bool withSides : {false, true}) {
        element->SetExtendedLeaderAnchorPointsAvailability(withSides);
        KOVListValKOVMathPoint2D points;
        KOVRawCollint kinds;
        element->GetLeaderAnchorPoints(points, kinds);
        // Without the sides there are the four corners. With them, a side along three columns adds
        // 2 * 3 - 1 = 5 points and one along two rows 2 * 2 - 1 = 3, in all 20.
        ASSERT_EQ(points.Size(), withSides ? 4 + 5 + 3 + 5 + 3 : 4);
        EXPECT_EQ(kinds, KOVRawCollint(points.Size(), 1));
        ExpectNear(points[1], lowerLeft);
        ExpectNear(points[3], upperRight);
        // The first point after the corners lies in the middle of the first column, on the lower
        // side.
        if (withSides) ExpectNear(points[5], lowerLeft + x * (widths[1] / 2 / ViewScale), "first column", 1e-4);
    }

    double size = -1;
    const KOVIDrwTableModel_var model = table;
    EXPECT_EQ(model->GetColumnSizeFromVisu(2, size), S_OK);
    EXPECT_EQ(size, widths[2]);
    EXPECT_EQ(model->GetRowSizeFromVisu(3, size), S_OK);
    // The call for a missing row succeeds and leaves its argument alone, so size still has the
    // column width from the call before.
    EXPECT_EQ(size, widths[2]) << "there is no third row";
    EXPECT_EQ(model->GetRowSizeFromVisu(2, size), S_OK);
    EXPECT_EQ(size, heights[2]);
}

// Sends the messages about a change directly to ModifyRep, without an update of the sheet, and
// checks that the representation on the screen takes them up and stays the same object.
TEST_F(TablePicture, FollowsWhatItIsTold)
{
    const KOVIDrwTable_var table = Make(2, 2);
    KOVIDftLeader_var leader;
    KOVIDftElementWithLeader_var(table)->AddLeader(0, {60, 60}, leader, KOVSymbolFilledArrow);
    sheet_->Update();
    DrawScreen();
    const KOVHandle<KOVDrwTable2DBagRep> shown = Look(table);
    const KOVI2DGeoVisu_var visu = table;
    // The leader comes last among the children, after the cells and borders.
    EXPECT_TRUE(KOVSysDynamicCast<KOVDrwLeaderRep>(shown->GetChildren()[shown->GetChildren().Size()].GetObject()));

    table->Move(5, 6);
    // The third row has the new position: the anchor {3, 4} moved by (5, 6) gives (8, 10).
    const float matrix[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {8, 10, 1, 0}, {0, 0, 0, 0}};
    EXPECT_TRUE(visu->ModifyRep(KOVDrwTextModify(table.GetObject(), matrix)));
    EXPECT_TRUE(visu->IsRepUpToDate()) << "it has only another matrix";
    EXPECT_EQ(shown->GetMatrix().translation, (KOVMathPoint2Df{8, 10}));
    EXPECT_EQ(DrawScreen(), DrawPaper()) << "with its leader";

    KOVIDrwTable_var(table)->InsertRows(0, 3);
    // One message stands for three new rows. The representation has to look at the table itself,
    // which now has 2 + 3 = 5.
    EXPECT_TRUE(visu->ModifyRep(KOVModifyRowAdded(table.GetObject())));
    EXPECT_EQ(GetHeights(table).Size(), 5);
    table->InsertColumns(0, 1);
    EXPECT_TRUE(visu->ModifyRep(KOVModifyColumnAdded(table.GetObject())));
    EXPECT_EQ(GetWidths(table).Size(), 3);
    EXPECT_TRUE(visu->ModifyRep(KOVModifyCellChanged(table.GetObject())));
    // After moving, new rows, a new column and a changed cell, the screen still has the object it
    // had at the start.
    EXPECT_TRUE(Look(table) == shown);
    EXPECT_EQ(DrawScreen(), DrawPaper());
    // A change of line properties isn't taken up in this way.
    EXPECT_FALSE(visu->ModifyRep(
        KOVModifyVisProperties(table.GetObject(), KOVGeometryLine, KOVVPAllLineProperties, KOVVisPropertiesValues())));
}

// Building a picture for another reader must not disturb the one on the screen: afterwards the
// screen has to draw the same, with the same kinds of text representations in its cells.
TEST_F(TablePicture, IsDrawnAnewForWhoKnowsOnlyTheHost)
{
    const KOVIDrwTable_var table = Make(2, 2);
    sheet_->Update();
    const std::string before = DrawScreen();
    const KOVRep_var rep = KOVIDibX2DGeoVisu_var(table)->BuildRep();
    EXPECT_EQ(Draw(rep).find("Text 4") != std::string::npos, true);
    EXPECT_EQ(DrawScreen(), before) << "where the texts are still their own";
    for (const KOVRep_var& text : GetShown(table))
        EXPECT_TRUE(KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(text.GetObject()) &&
                    KOVSysDynamicCast<KOVDrwComplexTextRep>(
                        KOVSysDynamicCast<KOV2DBagRep>(text.GetObject())->GetChildren()[1].GetObject()));
}

TEST_F(TablePicture, HandsItsPriorityToItsLeaders)
{
    const KOVIDrwTable_var table = Make(1, 1);
    KOVIDftLeader_var leader;
    KOVIDftElementWithLeader_var(table)->AddLeader(0, {60, 60}, leader, KOVSymbolFilledArrow);
    const KOVIAnnVisuPriority_var priority = table;
    // 13 is refused, 5 is accepted and passed on to the leader. The borders then get 5 + 1 = 6.
    EXPECT_EQ(priority->SetVisuPriority(13), E_FAIL);
    EXPECT_EQ(priority->SetVisuPriority(5), S_OK);
    unsigned ofLeader = 0;
    KOVIAnnVisuPriority_var(leader)->GetVisuPriority(ofLeader);
    EXPECT_EQ(ofLeader, 5u);
    sheet_->Update();
    EXPECT_EQ(Look(table)->GetBorderRep()->GetAttribut(0).GetVisualPriority(), 6u) << "just before the table";
}

TEST_F(TablePicture, LeadsToTheTextOfACell)
{
    const KOVIDrwTable_var table = Make(2, 2);
    sheet_->Update();
    DrawScreen();
    const KOVI2DGeoVisu_var visu = table;
    const KOVListValKOVBaseUnknown_var texts = visu->GetChildrenList();
    ASSERT_EQ(texts.Size(), 4);
    // Cell (2, 1) of two columns is number (2 - 1) * 2 + 1 = 3, both in this list and in GetShown.
    EXPECT_TRUE(texts[3] == GetText(table, 2, 1));

    KOVPathElement path(table.GetObject());
    path.AddChildElement(texts[3]);
    KOVRepPath reps;
    EXPECT_EQ(visu->BuildRepPath(path, reps), S_OK);
    // The path runs from the cell to its text. The representation of the table itself isn't part
    // of it.
    ASSERT_EQ(reps.GetSize(), 2);
    EXPECT_TRUE(KOVSysDynamicCast<KOVDrwCellRep>(reps.GetRep(1).GetObject()));
    EXPECT_TRUE(reps.GetRep(2) == GetShown(table)[3]);

    KOVPathElement strange(table.GetObject());
    // A text that belongs to no cell of this table, so there is no way to it and the call must
    // fail.
    strange.AddChildElement(Add("DrwText"));
    const KOVCheckLog log;
    KOVRepPath none;
    EXPECT_EQ(visu->BuildRepPath(strange, none), E_FAIL) << "of a text that isn't shown";
}

TEST_F(TablePicture, IsNotPickedByItsLeadersWhereTheseArePulled)
{
    const KOVIDrwTable_var table = Make(1, 1);
    KOVIDftLeader_var leader;
    KOVIDftElementWithLeader_var(table)->AddLeader(0, {60, 10}, leader, KOVSymbolFilledArrow);
    const KOVListValKOVRep_var parts = Look(table)->GetChildren();
    KOVPickPath picked;
    picked.AddRep(Look(table));
    // The last child is the leader, so this is a pick of the table through its leader.
    picked.AddRep(parts[parts.Size()]);
    picked.SetCurrentPosition(1);
    const KOVI2DGeoVisu_var visu = table;
    // The path starts with the view. In context 0 the table is added, which makes 2 elements; in
    // context 3 the path comes back empty, without even the view.
    for (auto [context, size] : {std::pair(0, 2), {3, 0}}) {
        picked.SetInteractiveContext(context);
        KOVPathElement path(view_.GetObject());
        EXPECT_EQ(visu->DecodeGraphic(picked, path), S_OK);
        EXPECT_EQ(path.GetSize(), size);
    }
}

// There is no update after the two edits, so the sizes have to come from the present texts and
// settings and not from the last layout.
TEST_F(TablePicture, IsMeasuredAsItIsNow)
{
    const KOVIDrwTable_var table = Make(2, 1);
    sheet_->Update();
    const double oneLine = GetHeights(table)[1];
    SetText(table, 1, 1, "One\nTwo\nThree");
    table->SetRowHeight(70, 2, 1);
    EXPECT_GT(GetHeights(table)[1], 2 * oneLine);
    EXPECT_EQ(GetHeights(table)[2], 70);
}

TEST_F(TablePicture, IsSplitByTheHeightThatItIsDrawnWith)
{
    const KOVIDrwTable_var table = Make(16, 2, "Some words that are wrapped ");
    table->SetColumnWidth(30, 1, 1);
    // Shortens rows 2, 5, 8, 11 and 14, so that the rows may differ in height and a piece can't be
    // filled by counting rows.
    for (int row = 2; row <= 16; row += 3) SetText(table, row, 1, "Short");
    sheet_->Update();
    const KOVRawColldouble widths = GetWidths(table), heights = GetHeights(table);
    constexpr double Highest = 110;
    KOVAnnSplitOptions options;
    options.ActivateMaxHeightCriteria(Highest);
    options.SetNumberOfHeaderRowsToRepeat(1);
    KOVListValKOVBaseUnknown_var pieces;
    ASSERT_EQ(KOVDftTableToolBox::Split(table.GetObject(), options, pieces), S_OK);
    sheet_->Update();
    ASSERT_GT(pieces.Size(), 2);
    // The last row of the original found in a piece so far. It starts at 1 because the header is
    // repeated in each piece and checked apart: if the first piece ends with row 4, the second row
    // of the next one is compared with row 5.
    int row = 1;
    for (const KOVIDrwTable_var piece : pieces) {
        const KOVRawColldouble own = GetHeights(piece);
        const double height = std::accumulate(own.begin(), own.end(), 0.);
        EXPECT_LE(height, Highest + 1e-3);
        EXPECT_NEAR(own[1], heights[1], 1e-3) << "the header";
        for (int i = 2; i <= own.Size(); ++i) EXPECT_NEAR(own[i], heights[++row], 1e-3) << row;
        // A piece must be filled as far as it goes: either the original is used up, or its next
        // row would have gone over the limit.
        EXPECT_TRUE(row == 16 || height + heights[row + 1] > Highest) << "there was room for another row";
        for (int column : {1, 2}) EXPECT_NEAR(GetWidths(piece)[column], widths[column], 1e-3);
    }
    // Together the pieces have every row once, with none lost or doubled.
    EXPECT_EQ(row, 16);
    EXPECT_EQ(DrawScreen(), DrawPaper());
}

TEST_F(TablePicture, OfATextFileIsNoHigherThanAllowed)
{
    std::string content;
    // Every fourth line has a quoted cell with a line break inside. The break belongs to the cell,
    // so the file has 37 line breaks but still makes 30 rows, seven of them higher.
    for (int i = 1; i <= 30; ++i) content += std::to_string(i) + (i % 4 ? ",b\n" : ",\"b\nc\"\n");
    TextFile file;
    KOVAnnCSVTableGenerator::ParsingStatus status{};
    constexpr double Highest = 90;
    ASSERT_EQ(KOVAnnCSVTableGenerator::CreateTableFromCSVFile(view_, nullptr, {110, 200}, Highest, file.Write(content),
                                                              status),
              S_OK);
    KOVDrwUpdateEngine::Update(drawing_->GetRoot());
    int rows = 0, tables = 0;
    double left = 0;
    for (const KOVIDrwTable_var table : drawing_->GetRoot()->ListComponents(KOVIDrwTable::ClassId())) {
        const KOVRawColldouble heights = GetHeights(table);
        const double height = std::accumulate(heights.begin(), heights.end(), 0.);
        EXPECT_LE(height, Highest + 1e-2);
        // The first table has nothing before it; the increment also counts the tables. For the
        // others, the height of the table before and the first row of this one together must
        // exceed the limit, or that row should have stood there.
        EXPECT_TRUE(!tables++ || left + heights[1] > Highest) << "there was room for another row";
        left = height;
        rows += heights.Size();
    }
    EXPECT_EQ(rows, 30);
    EXPECT_GT(tables, 2);
}

// An instance of a detail shows the table as large, and standing, as the sheet has its annotations.
TEST_F(TablePicture, KeepsItsSizeAndItsAngleInDittos)
{
    const KOVISpecObject_var detail = drawing_->CreateView(sheet_, "Detail", 10, 10, 1, "DrwDetail");
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(detail)->CreateTable({3, 4}, 1, 2, {"1", "2"}, table);
    table->SetAnchorPoint(5);
    sheet_->Update();
    const KOV2DBoundingBox box = Look(table)->GetBoundingRect(false);
    // The anchor in the table's own coordinates, which start at its upper left corner with y
    // pointing up. Anchor 5 is the middle, hence half the width and minus half the height.
    const KOVMathPoint2Df centre{box.GetWidth() / 2, -box.GetHeight() / 2};
    // One ditto turns the detail by 1 radian and doubles it, the other makes it three times as
    // large and mirrors it.
    const KOV3x3Matrix turned = KOV3x3Matrix::Rotation(1) * KOV3x3Matrix::Scaling(2, 2),
                       mirrored = KOV3x3Matrix::Scaling(3, -3);
    const KOVIDftDittoVisu_var visu = table;
    const KOVCheckLog log;
    for (const KOV3x3Matrix& matrix : {turned, mirrored})
        for (const int reference : {0, 1, 2}) {
            table->SetOrientationReference(reference);
            for (const KOVRep_var& rep :
                 {visu->BuildRepInDitto(nullptr, matrix, 0), visu->BuildPrintRepInDitto(nullptr, matrix, 0)}) {
                const KOV3x3Matrix& own = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetMatrix();
                // Whatever the ditto does, the anchor must stay at its point in the detail; size
                // and angle are corrected around it.
                ExpectNear(own * centre, KOVMathPoint2Df{3, 4}, "anchor");
                // What the reader sees is the matrix of the ditto applied to that of the table. A
                // first column of length 1 means that the enlargement by 2 or 3 has been undone.
                const KOV3x3Matrix seen = matrix * own;
                EXPECT_NEAR(std::hypot(seen.first.x, seen.first.y), 1, 1e-5) << "size";
                // Reference 1 lets the table turn with the detail; with 0 and 2 it stands upright
                // and unmirrored.
                if (reference != 1) ExpectNear(seen.first, KOVMathPoint2Df{1, 0}, "angle");
                if (reference != 1) ExpectNear(seen.second, KOVMathPoint2Df{0, 1}, "no mirror");
                visu->ModifyRepInDitto(nullptr, *rep, matrix, nullptr, 0);
                EXPECT_EQ(KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetMatrix(), own) << "once more";
            }
        }
    EXPECT_TRUE(log.GetFailures().empty());
    table->SetOrientationReference(1);
    const KOVRep_var rep = visu->BuildRepInDitto(nullptr, turned, 0);
    // With reference 1 the turn by 1 radian stays, giving the direction (cos 1, sin 1), while the
    // doubling is still taken out.
    ExpectNear((turned * KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetMatrix()).first,
               KOVMathPoint2Df{std::cos(1.f), std::sin(1.f)}, "as the detail stands");
}

/// They stand there as in the detail, whatever the ditto does; only mirror writing is turned over, in its place.
TEST_F(TablePicture, OfOlderDocumentsIsTheSameInDittos)
{
    const KOVISpecObject_var detail = drawing_->CreateView(sheet_, "Detail", 10, 10, 0.5, "DrwDetail");
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(detail)->CreateTable({3, 4}, 1, 2, {"1", "2"}, table);
    const KOVIDrwTableModel_var model = table;
    const KOVCheckLog log;
    // The last version before the newer rule for dittos, so the older one applies.
    model->SetVersion(KOVSince::TablesInDittos - 1);
    model->SetAutoFlip(true);
    KOVIDrwAnnotationComponent_var(table)->SetOrientation(20);
    sheet_->Update();
    const KOV3x3Matrix inDetail = Look(table)->GetMatrix();
    const KOV2DBoundingBox place = Look(table)->GetBoundingElement();
    const KOVIDftDittoVisu_var visu = table;
    for (const KOV3x3Matrix& matrix : {KOV3x3Matrix::Scaling(2, 2), KOV3x3Matrix::Rotation(3)})
        for (const KOVRep_var& rep :
             {visu->BuildRepInDitto(nullptr, matrix, 0), visu->BuildPrintRepInDitto(nullptr, matrix, 0)})
            EXPECT_EQ(KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetMatrix(), inDetail);
    const KOV3x3Matrix mirrored = KOV3x3Matrix::Scaling(-2, 2);
    const KOV2DBagRep_var rep = KOVSysDynamicCast<KOV2DBagRep>(visu->BuildRepInDitto(nullptr, mirrored, 0).GetObject());
    // The writing is turned over within its own box, so the table covers the same place in the
    // detail as before.
    ExpectBox(rep->GetBoundingElement(), place);
    const KOV3x3Matrix seen = mirrored * rep->GetMatrix();
    // A positive determinant means that the writing isn't mirrored. The ditto alone has -2 * 2 =
    // -4, so the table's own matrix must mirror as well. The next check makes sure that it isn't
    // upside down instead.
    EXPECT_GT(seen.first.x * seen.second.y - seen.first.y * seen.second.x, 0);
    EXPECT_GT(seen.first.x, 0);
}

TEST_F(TablePicture, IsMovedAtOnce)
{
    const KOVIDrwTable_var table = Make(1, 2);
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint);
    sheet_->Update();
    const KOVMathPoint2Df before = Look(table)->GetMatrix().translation;
    // From here on the messages are noted, so the log below has just those of the move.
    Listen(table);
    table->Move(5, 7);
    EXPECT_EQ(TakeLog(), "OnAnnMove recorded KOVDrwTextModify ");
    // There is no update between Move and this check: the message alone must have shifted the
    // representation.
    ExpectNear(Look(table)->GetMatrix().translation, {before.x + 5, before.y + 7});
}

TEST_F(TablePicture, IsPublishedWithTheCellsThatHaveLinks)
{
    const KOVIDrwTable_var table = Make(2, 2);
    const KOVIDibUDLObjectProvider_var provider = table;
    KOVIDibUDLObject_var object;
    EXPECT_EQ(provider->CreateUDLObject(object), S_OK);
    EXPECT_EQ(provider->GetUDLTypeName(), "AnnTable");
    // Without a link in its texts the table is published as a whole, with no cells of its own.
    EXPECT_TRUE(KOVDibUDLObjectsFactoryServices::GetRecord(object)->cells.IsEmpty());

    KOVDrwTextGroup field;
    field.SetParam(PropertyApplicationText, 4);
    field.SetString("value");
    // Empties the text first, so that the field is all there is in the cell.
    GetText(table, 2, 1)->SetStringAt("", 0, 0);
    KOVIDrwPrivateText_var(GetText(table, 2, 1))->InsertTextGroup(field, 0, 0);
    sheet_->Update();
    EXPECT_EQ(provider->CreateUDLObject(object), S_OK);
    EXPECT_EQ(provider->GetUDLTypeName(), "AnnTableWithLink");
    const KOVListValKOVBaseUnknown_var cells = KOVDibUDLObjectsFactoryServices::GetRecord(object)->cells;
    ASSERT_EQ(cells.Size(), 1);
    const KOVDibUDLRecord& cell = *KOVDibUDLObjectsFactoryServices::GetRecord(cells[1]);
    // Cell (2, 1) is number 3 of the 2 x 2 cells. Its y is negative, as positions go down from the
    // upper edge of the table, and it lies below the whole height of row 1.
    EXPECT_EQ(cell.cellIndex, 3);
    EXPECT_LT(cell.position.GetY(), -GetHeights(table)[1]) << "in the second row";

    table->MergeCells(1, 1, 2, 1); // which empties the second cell
    GetText(table, 1, 1)->SetStringAt("", 0, 0);
    KOVIDrwPrivateText_var(GetText(table, 1, 1))->InsertTextGroup(field, 0, 0);
    // Reversing the rows takes the text of the block from cell 1 to cell 3, though the block is
    // still drawn across both rows.
    table->Invert(KOVReverseRows);
    sheet_->Update();
    EXPECT_EQ(provider->CreateUDLObject(object), S_OK);
    const KOVListValKOVBaseUnknown_var merged = KOVDibUDLObjectsFactoryServices::GetRecord(object)->cells;
    ASSERT_EQ(merged.Size(), 1);
    const KOVDibUDLRecord& block = *KOVDibUDLObjectsFactoryServices::GetRecord(merged[1]);
    EXPECT_EQ(block.cellIndex, 3);
    EXPECT_NE(block.position.GetX(), 0) << "where the block is drawn";

    // After the reversal, (1, 1) is the covered cell of the block. It is published too, as the
    // first of the cells, but with x at 0 because it has no place in the picture.
    KOVIDrwPrivateText_var(GetText(table, 1, 1))->InsertTextGroup(field, 0, 0);
    EXPECT_EQ(provider->CreateUDLObject(object), S_OK);
    const KOVBaseUnknown_var covered = KOVDibUDLObjectsFactoryServices::GetRecord(object)->cells[1];
    EXPECT_EQ(KOVDibUDLObjectsFactoryServices::GetRecord(covered)->position.GetX(), 0) << "drawn nowhere";

    KOVMathTransformation2D place;
    EXPECT_EQ(provider->GetTransformationFromRep(Look(table).GetObject(), place), S_OK);
    // The transformation takes the origin of the representation to the point where the table was
    // made. A representation that isn't of a table is refused in the next line.
    ExpectNear(place * KOVMathO2D, KOVMathPoint2D(3, 4));
    EXPECT_EQ(provider->GetTransformationFromRep(KOVHandle<KOV2DBagRep>(new KOV2DBagRep).GetObject(), place), E_FAIL);
}

// A block has the frame of its outer cells, and the diagonals and the width of the whole.
TEST(TableCellTexts, BelongToWholeBlocks)
{
    // A 2 x 2 table that is one single block, with its cells listed row by row. Only cell 4 has a
    // diagonal and the anchor 5, so the results tell which cell they were taken from.
    auto make = [](int version) {
        KOVDrwTableVisuData data;
        data.version = version;
        data.leftRightMargin = 2;
        data.rowSizes = {10, 10};
        data.columnSizes = {40, 20};
        data.mergeLinks = {KOVMergeRight | KOVMergeBottom, KOVMergeLeft | KOVMergeBottom, KOVMergeRight | KOVMergeTop,
                           KOVMergeLeft | KOVMergeTop};
        data.borders = KOVRawCollint(4, KOVBorderSides);
        data.borders[4] |= KOVBorderFallingDiagonal;
        data.textAnchors = {1, 1, 1, 5};
        data.blocks.Resize(4);
        return data;
    };
    KOVDrwTableVisuData data = make(30);
    // The 4 names the cell that has the text; its anchor and diagonal must move to cell 1, which
    // stands for the block.
    KOVJoinCells(data, {1, 2, 2, 4}); // a turned table has its text in another cell than the first
    // Each cell points to the first cell of its block, and -1 marks the anchors of the covered
    // ones.
    EXPECT_EQ(data.blocks, KOVRawCollint(4, 1));
    EXPECT_EQ(data.textAnchors, (KOVRawCollint{5, -1, -1, -1}));
    // Of its four sides a cell keeps those on the outside of the block: left and top for cell 1,
    // top and right for cell 2.
    EXPECT_EQ(data.borders[1], KOVBorderLeft | KOVBorderTop | KOVBorderFallingDiagonal);
    EXPECT_EQ(data.borders[2], KOVBorderTop | KOVBorderRight);
    data = make(12);
    KOVJoinCells(data, {1, 2, 2, 4});
    // In version 12 the first cell gets the whole frame, the others are marked with -1, and no
    // blocks are noted.
    EXPECT_EQ(data.borders, (KOVRawCollint{KOVBorderSides | KOVBorderFallingDiagonal, -1, -1, -1}));
    EXPECT_EQ(data.blocks, KOVRawCollint(4, 0));

    const struct {
        int version;
        float cell, block;
    } widths[] = {{0, 40, 60}, {1, 36, 64}, {2, 36, 56}, {30, 36, 56}};
    // Column 1 is 40 wide, both together 60, and the margins take 4. Version 0 ignores the
    // margins: 40 and 60. Version 1 takes them from a single cell, 40 - 4 = 36, but adds them to a
    // block, 60 + 4 = 64. From version 2 on both are reduced, to 36 and 56.
    for (const auto& [version, cell, block] : widths) {
        data = make(version);
        EXPECT_EQ(KOVGetCellTextWidth(data, 1), cell) << version;
        EXPECT_EQ(KOVGetCellTextWidth(data, 1, 2), block) << version;
        // One automatic column is enough to leave the whole block without a given width, whatever
        // the other column has.
        data.columnSizes[2] = 0;
        EXPECT_EQ(KOVGetCellTextWidth(data, 1, 2), 0) << "an automatic column";
    }
}

} // namespace
