#include "KOV2DCustomRep.h"
#include "KOVCheck.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDibUDLObjectsFactoryServices.h"
#include "KOVDrawingDitto.h"
#include "KOVDrwCellRep.h"
#include "KOVDrwTable2DBagRep.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTableVisuData.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVDrwTextModify.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIActivate.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwPrintable.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIVisProperties.h"
#include "KOVPrint.h"
#include "KOVTableCellTexts.h"
#include "KOVUpdateRun.h"
#include "TestDrawing.h"
#include <map>
#include <random>

namespace {

class TablePicture : public TestDrawing {
protected:
    KOVIDrwTable_var Make(int rows, int columns, const char* text = "Text ")
    {
        KOVListValKOVUnicodeString texts;
        for (int i = 1; i <= rows * columns; ++i) texts.Append(text + KOVUnicodeString::BuildFromNum(i));
        KOVIDrwTable_var table;
        EXPECT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({3, 4}, rows, columns, texts, table), S_OK);
        return table;
    }
    static KOVIDrwText_var GetText(const KOVIDrwTable_var& table, int row, int column)
    {
        KOVBaseUnknown_var cell;
        EXPECT_EQ(table->GetCell(row, column, cell), S_OK);
        return cell;
    }
    static void SetText(const KOVIDrwTable_var& table, int row, int column, const char* text)
    {
        GetText(table, row, column)->SetStringAt(text, 0, 0);
    }
    static KOVHandle<KOVDrwTable2DBagRep> Look(const KOVIDrwTable_var& table)
    {
        return KOVSysDynamicCast<KOVDrwTable2DBagRep>(KOVI2DGeoVisu_var(table)->GiveRep().GetObject());
    }
    /// The representation of the text in each cell; null where there is none.
    static KOVListValKOVRep_var GetShown(const KOVIDrwTable_var& table)
    {
        KOVListValKOVRep_var texts;
        for (const KOVRep_var& child : Look(table)->GetChildren())
            if (const auto* cell = KOVSysDynamicCast<KOVDrwCellRep>(child.GetObject()))
                texts.Append(cell->GetChildren().GetAt(1));
        return texts;
    }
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
    std::string DrawScreen() { return Draw(KOVI2DGeoVisu_var(sheet_)->GiveRep()); }
    std::string DrawPaper() { return Draw(KOVIDibPrintGeoVisu_var(sheet_)->BuildRep()); }
    static std::string Draw(const KOVRep_var& rep) { return KOVMakeSVG(KOVPrint2DRepImage{rep, 420, 297}); }
};

// Whatever was done to a table, in whatever order: what the screen keeps is what paper gets anew.
TEST_F(TablePicture, IsTheSameOnScreenAndPaper)
{
    const std::map<int, const char*> edits = {
        {0, "text"},    {1, "width"},   {2, "height"},    {3, "insert row"}, {4, "insert column"}, {5, "delete row"},
        {6, "merge"},   {7, "unmerge"}, {8, "invert"},    {9, "margins"},    {10, "anchor"},       {11, "borders"},
        {12, "colour"}, {13, "move"},   {14, "z-buffer"}, {15, "font"},      {16, "row moved"},    {17, "orientation"}};
    for (unsigned seed = 1; seed <= 12; ++seed) {
        std::mt19937 random(seed);
        auto pick = [&](int from, int to) { return from + int(random() % unsigned(to - from + 1)); };
        const KOVIDrwTable_var table = Make(4, 3);
        std::string history;
        DrawScreen();
        for (int step = 1; step <= 20; ++step) {
            int rows = 0, columns = 0;
            table->GetNbRows(rows);
            table->GetNbColumns(columns);
            const int row = pick(1, rows), column = pick(1, columns), edit = pick(0, 17);
            const KOVIDrwText_var text = GetText(table, row, column);
            const KOVCheckLog log;
            history += std::string(edits.at(edit)) + "(" + std::to_string(row) + "," + std::to_string(column) + ") ";
            switch (edit) {
            case 0:
                text->SetStringAt(random() % 3 ? "A few words that may be wrapped" : "", 0, 0);
                break;
            case 1:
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
            default:
                table->SetOrientation(pick(0, 3) * 30);
            }
            if (random() % 3 == 0) DrawScreen(); // while the drawing is out of date
            if (random() % 2) continue;
            sheet_->Update();
            ASSERT_EQ(DrawScreen(), DrawPaper()) << "seed " << seed << ": " << history;
        }
    }
}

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
    for (int cell = 1; cell <= 9; ++cell) EXPECT_EQ(before[cell] == after[cell], cell != 5) << cell;
    EXPECT_GT(GetHeights(table)[2], 2 * heights[2]);
    EXPECT_EQ(GetHeights(table)[3], heights[3]);

    // A new look is no new layout either.
    KOVVisPropertiesValues red;
    red.SetColor(255, 0, 0);
    KOVIVisProperties_var(table)->SetPropertiesAtt(red, KOVVPColor, KOVGeometryLine, KOVPartBody);
    sheet_->Update();
    EXPECT_EQ(GetShown(table), after);
    EXPECT_EQ(Look(table)->GetBorderRep()->GetAttribut(0).GetColourWord(), 0xFF0000FF);
}

} // namespace
