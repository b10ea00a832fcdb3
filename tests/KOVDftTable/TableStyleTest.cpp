/*
 * Applies styles, written as lines of a name and a value, to tables from the shared fixture and
 * reads the effect back through the tables' interfaces. A test builds a table, hands settings to
 * Apply, which wraps them in a TestStyle, and compares the result, often as the string that Show
 * makes of font sizes and anchors. The settings concern defaults, bands of rows and columns,
 * selected cells, the table's own properties and an older standard. The last test counts instead
 * how often a table is laid out after a change, by reading the trace.
 */
#include "KOVCheck.h"
#include "KOVDrwStandard.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftElementWithStyle.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIVisProperties.h"
#include "KOVIYubParmFactory.h"
#include "KOVTrace.h"
#include "KOVVisManager.h"
#include "Tables.h"
#include "TestStyle.h"

namespace {

class TableStyle : public Tables {
protected:
    HRESULT Apply(const KOVIDrwTable_var& table, const std::string& settings)
    {
        return KOVIDftElementWithStyle_var(table)->SetStyle(new TestStyle(settings, "Table"), DftStyleKeepMissing,
                                                            DftStyleOnRequest);
    }
    /// Size of the font and anchor of each text, row by row, as "3.5@1".
    std::string Show(const KOVIDrwTable_var& table)
    {
        // Cells and anchors come as two lists in the same order, both counted from 1, so one index
        // serves both. A blank follows the last entry too, and expected strings must end with it.
        // In these tests the anchor is 1 without any alignment, 3 for Bottom alone, 5 for Center
        // both ways and 9 for Right with Bottom.
        KOVListValKOVBaseUnknown_var cells;
        KOVRawCollint anchors;
        table->GetCells(cells);
        table->GetCellsTextAnchor(anchors);
        std::ostringstream shown;
        for (int i = 1; i <= cells.Size(); ++i) {
            double size = 0;
            KOVIDrwTextProperties_var(cells[i])->GetFontSize(size);
            shown << size << '@' << anchors[i] << ' ';
        }
        return shown.str();
    }
};

TEST_F(TableStyle, GivesDefaultsForWhatItDoesNotSay)
{
    const KOVIDrwTable_var table = MakeTable(1, 2);
    const KOVIDrwTextProperties_var look = table;
    // These values differ from the defaults expected below, so the empty style has something to
    // reset: the superscript offset, for instance, goes from 0.1 to 0.725. The font size of 9 is
    // the exception and has to survive.
    table->SetMargins(3, 4);
    look->SetLineSpacingMode(KOVLineSpacingFixed);
    look->SetLineSpacing(8);
    look->SetUnitDisplayMode(KOVUnitHidden);
    look->SetSuperscriptOffsetFactor(0.1);
    look->SetFontSize(9);
    const KOVCheckLog log;
    EXPECT_EQ(Apply(table, ""), S_OK);
    ASSERT_EQ(log.GetFailures().size(), 1u);
    EXPECT_EQ(log.GetFailures()[0].expression, "Node CellStyles not found in the xml structure");
    EXPECT_EQ(Show(table), "9@1 9@1 ") << "but not for the font";

    KOVDrwLineSpacingDefinition mode = KOVLineSpacingFixed;
    KOVDrwUnitDisplayMode units = KOVUnitHidden;
    double spacing = 1, offset = 1;
    int backField = 0;
    float leftRight = 1, topBottom = 1;
    look->GetLineSpacingMode(mode);
    look->GetLineSpacing(spacing);
    look->GetUnitDisplayMode(units);
    look->GetTextBackField(backField);
    look->GetSuperscriptOffsetFactor(offset);
    table->GetMargins(leftRight, topBottom);
    EXPECT_EQ(mode, KOVLineSpacingByContent);
    EXPECT_EQ(spacing, 0);
    EXPECT_EQ(units, KOVUnitShown);
    EXPECT_EQ(backField, 1);
    EXPECT_NEAR(offset, 0.725, 1e-6);
    EXPECT_EQ(leftRight, 0);
    EXPECT_EQ(topBottom, 0);

    EXPECT_EQ(KOVIDftElementWithStyle_var(table)->SetStyle(nullptr, DftStyleKeepMissing, DftStyleOnRequest),
              E_UNEXPECTED);
    KOVListValKOVUnicodeString types;
    EXPECT_EQ(KOVIDftElementWithStyle_var(table)->GetCompliantStyleTypes(types), S_OK);
    EXPECT_EQ(types, KOVListValKOVUnicodeString{"Table"});
}

TEST_F(TableStyle, GivesBandsALookOfTheirOwn)
{
    const std::string whole = R"(
        HorizontalMargin 1
        VerticalMargin 2
        CellStyles.WholeTable.Font.Size 3
        CellStyles.WholeTable.HorizontalAlignment Center
        CellStyles.WholeTable.VerticalAlignment Center
        CellStyles.WholeTable.HorizontalMargin 5
        )";
    // Expected strings go row by row through 3 rows of 2 cells. A band size counts rows or columns
    // and is rounded: 1.5 takes two rows, 0.4 takes none, and 1e9 ends at the three there are. A
    // band without a font size still shows 3, but one without alignment shows anchor 1 and not the
    // 5 of the whole table. Where the top row crosses the right column, the row's size 8 wins over
    // 7.
    const struct {
        const char *bands, *expected;
    } cases[] = {
        {"", "3@5 3@5 3@5 3@5 3@5 3@5 "},
        {"TopRows.BandSize 1.5", "3@1 3@1 3@1 3@1 3@5 3@5 "},
        {"TopRows.BandSize 1e9\nCellStyles.TopRows.Font.Size 7", "7@1 7@1 7@1 7@1 7@1 7@1 "},
        {"BottomRows.BandSize 1\nCellStyles.BottomRows.Font.Size 7\nCellStyles.BottomRows.HorizontalAlignment Right\n"
         "CellStyles.BottomRows.VerticalAlignment Bottom",
         "3@5 3@5 3@5 3@5 7@9 7@9 "},
        {"LeftColumns.BandSize 1\nCellStyles.LeftColumns.Font.Size 7", "7@1 3@5 7@1 3@5 7@1 3@5 "},
        {"RightColumns.BandSize 1\nCellStyles.RightColumns.Font.Size 7\nCellStyles.TopRows.BandSize 1\n"
         "CellStyles.TopRows.Font.Size 8",
         "8@1 8@1 3@5 7@1 3@5 7@1 "},
        {"TopRows.BandSize 0.4\nCellStyles.TopRows.Font.Size 7", "3@5 3@5 3@5 3@5 3@5 3@5 "},
    };
    const KOVIDrwTable_var table = MakeTable(3, 2);
    for (const auto& each : cases) {
        // The prefix goes before the first setting only, so further lines in a case spell out
        // CellStyles themselves. The same table serves the whole loop, so a style must also undo
        // the bands of the one before it.
        const std::string bands = *each.bands ? std::string("CellStyles.") + each.bands : "";
        EXPECT_EQ(Apply(table, whole + bands), S_OK);
        EXPECT_EQ(Show(table), each.expected) << each.bands;
        float leftRight = 0, topBottom = 0;
        table->GetMargins(leftRight, topBottom);
        EXPECT_EQ(leftRight, 1) << "the table's own";
        EXPECT_EQ(topBottom, 2);
    }
    // A band size that is negative or no number leaves a failed check in the log and the band has
    // no effect: size 7 appears nowhere, and the table looks as in the first case.
    for (const char* size : {"-1", "wide"}) {
        const KOVCheckLog log;
        Apply(table, whole + "CellStyles.TopRows.Font.Size 7\nCellStyles.TopRows.BandSize " + size);
        EXPECT_FALSE(log.GetFailures().empty()) << size;
        EXPECT_EQ(Show(table), cases[0].expected);
    }
}

TEST_F(TableStyle, KeepsWhatIsSelected)
{
    const KOVIDrwTable_var table = MakeTable(3, 1);
    const KOVIDftTableEditor_var editor = table;
    Apply(table, "CellStyles.WholeTable.Font.Size 4");
    // Rows 2 and 3 are selected before the second style comes. Its AnchorPoint then goes to these
    // two texts, giving 9, while row 1 gets 6@1 from its band and the table's own anchor point
    // stays top left. Selection and focus have to come through unchanged.
    editor->SelectCells(2, 1, 3, 1);
    editor->SetFocusCell(3, 1);
    EXPECT_EQ(Apply(table, R"(
        CellStyles.WholeTable.Font.Size 5
        CellStyles.WholeTable.VerticalAlignment Bottom
        CellStyles.TopRows.BandSize 1
        CellStyles.TopRows.Font.Size 6
        AnchorPoint "Bottom right")"),
              S_OK);
    EXPECT_EQ(Show(table), "6@1 5@9 5@9 ") << "the anchor point is that of the selected texts";
    int row = 0, column = 0, lastRow = 0, lastColumn = 0;
    editor->GetSelection(row, column, lastRow, lastColumn);
    EXPECT_EQ(row, 2);
    EXPECT_EQ(lastRow, 3);
    editor->GetFocusCell(row, column);
    EXPECT_EQ(row, 3);
    int anchor = 0;
    table->GetAnchorPoint(anchor);
    EXPECT_EQ(anchor, KOVAnchorTopLeft);
}

TEST_F(TableStyle, ConcernsTheTableItself)
{
    const KOVIDrwTable_var table = MakeTable(2, 3);
    const KOVIDftElementWithLeader_var element = table;
    ASSERT_EQ(Apply(table, R"(
        CellStyles.WholeTable.Font.Size 5
        AnchorPoint "Middle center"
        Blanking No
        Mirroring "No flip"
        Angle 30
        OrientationReference "View or 2D component"
        Graphic.Color 1 2 200
        Graphic.Thickness 3
        Leader.StandardBehavior No
        Leader.Delta 4)"),
              S_OK);
    int anchor = 0;
    table->GetAnchorPoint(anchor);
    EXPECT_EQ(anchor, KOVAnchorMiddleCenter);
    const KOVIDrwTableModel_var model = table;
    KOVDrwBlankingMode blanking = KOVBlankingDefault;
    bool flips = true;
    model->GetBlankingMode(blanking);
    model->GetAutoFlip(flips);
    EXPECT_EQ(blanking, KOVBlankingOff);
    EXPECT_FALSE(flips);
    KOVVisPropertiesValues lines, ofCell;
    unsigned red = 0, green = 0, blue = 0, width = 0;
    KOVIVisProperties_var(table)->GetPropertiesAtt(lines, KOVVPAllLineProperties, KOVGeometryLine, KOVPartBody);
    lines.GetColor(red, green, blue);
    lines.GetWidth(width);
    EXPECT_EQ(blue, 200u);
    EXPECT_EQ(width, 3u);
    KOVIVisProperties_var(GetText(table, 1, 1))->GetPropertiesAtt(ofCell, KOVVPWidth, KOVGeometryLine);
    ofCell.GetWidth(width);
    EXPECT_EQ(width, 1u);
    double delta = 0;
    for (const int number : {1, 20}) {
        EXPECT_EQ(element->GetAnchorDelta(number, delta), S_OK);
        EXPECT_EQ(delta, 4) << number;
    }
    // With standard behaviour the new delta reaches anchors 1 and 4, whereas 5 and 20 keep the 4
    // that the first style gave them.
    Apply(table, "CellStyles.WholeTable.Font.Size 5\nLeader.StandardBehavior Yes\nLeader.Delta 7");
    for (const auto& [number, expected] : {std::pair{1, 7.}, {4, 7.}, {5, 4.}, {20, 4.}}) {
        EXPECT_EQ(element->GetAnchorDelta(number, delta), S_OK);
        EXPECT_EQ(delta, expected) << number << ": only the corners are available";
    }
    Apply(table, "CellStyles.WholeTable.Font.Size 5\nMirroring \"Auto flip\"");
    Apply(table, "CellStyles.WholeTable.Font.Size 5");
    model->GetAutoFlip(flips);
    EXPECT_TRUE(flips) << "as it was";
}

TEST_F(TableStyle, HasOneLookForAllCellsInOldStandards)
{
    const KOVIDrwTable_var table = MakeTable(2, 1);
    // The standard must be set before the style is applied, because it decides which names count.
    // Here the Cells settings take effect, while the band's size 6 and the table's margin 7 do
    // not: the left and right margin is the 2 of the cells.
    ASSERT_EQ(KOVIDftStandardManager_var(container_)->SetCurrentStandard(new KOVDrwStandard("version 99")), S_OK);
    ASSERT_EQ(Apply(table, R"(
        Cells.Font.Size 5
        Cells.VerticalAlignment Bottom
        Cells.HorizontalMargin 2
        HorizontalMargin 7
        CellStyles.TopRows.BandSize 1
        CellStyles.TopRows.Font.Size 6)"),
              S_OK);
    EXPECT_EQ(Show(table), "5@3 5@3 ");
    float leftRight = 0, topBottom = 1;
    table->GetMargins(leftRight, topBottom);
    EXPECT_EQ(leftRight, 2);
    EXPECT_EQ(topBottom, 0);
}

TEST_F(TableStyle, DrawsTheTableOnce)
{
    const KOVIDrwTable_var table = MakeTable(20, 5);
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint);
    std::string traced;
    // Runs one change with the trace going to a string, updates the sheet and counts UpdateRep in
    // what was written. A layout leaves the name twice, so two finds give 1. The string is emptied
    // before returning, so that one call doesn't count the layouts of another.
    auto countLayouts = [&](auto change) {
        KOVTrace::Activate("DRW_TableVisu");
        KOVTrace::Redirect(&traced);
        change();
        sheet_->Update();
        KOVTrace::Redirect(nullptr);
        KOVTrace::Activate("DRW_TableVisu", false);
        int count = 0;
        const std::string name = "UpdateRep";
        for (std::size_t at = traced.find(name); at != traced.npos; at = traced.find(name, at + 1)) ++count;
        traced.clear();
        return count / 2; // where it begins and where it ends
    };
    const KOVIDrwTextProperties_var look = table;
    EXPECT_EQ(countLayouts([&] { look->SetBold(true); }), 1);
    EXPECT_EQ(countLayouts([&] { look->SetJustification(KOVJustifyRight); }), 1);
    EXPECT_EQ(countLayouts([&] { look->SetFontColor(200, 0, 0, 255); }), 1);
    EXPECT_EQ(countLayouts([&] { Apply(table, "CellStyles.TopRows.BandSize 1"); }), 1);
    EXPECT_EQ(countLayouts([] {}), 0);

    const KOVIYubParm_var width = KOVIYubParmFactory_var(container_)->CreateReal("Width", 12, "mm");
    const KOVIInstanceAttributes_var product = drawing_;
    const auto name = [&](const char* part) {
        product->SetValue("Part", KOVParmDictionary::GetVolatileFactory()->CreateString("Part", part));
    };
    // The attribute must exist before the loop, since InsertAppKey refuses a key that the product
    // doesn't have. The loop then puts the same source into 20 cells of a column, so one change
    // concerns 20 texts and may still cost two layouts at most.
    name("Flange");
    for (int row = 1; row <= 20; ++row) {
        GetText(table, row, 1)->InsertParameterLink(0, width.GetObject(), "");
        EXPECT_EQ(KOVIAnnApplicativeText_var(GetText(table, row, 2))->InsertAppKey("Part"), S_OK);
        EXPECT_EQ(KOVIAnnApplicativeText_var(GetText(table, row, 3))->InsertAppKey("nbSheet"), S_OK);
    }
    sheet_->Update();
    EXPECT_LE(countLayouts([&] { width->Valuate(13); }), 2) << "at once, and when the cells were built";
    EXPECT_LE(countLayouts([&] { name("Lid"); }), 2);
    EXPECT_LE(countLayouts([&] { drawing_->CreateSheet("Two", 297, 210); }), 2);
}

} // namespace
