/*
 * Checks how a table answers the text, anchor and graphic property interfaces when some, all or
 * none of its cells are selected. The fixture makes a table and holds four interfaces of that one
 * object, so a selection made through the editor decides what a call through the text properties
 * reads or writes. Results are then read back from the cells' own texts or from the table's list
 * of anchors, which shows where a write really landed. Mixed selections are expected to answer
 * KOV_S_NOVALUE, a success code that still comes with a value. Two odd types, bound to stubs,
 * bring in a selection and a view that the ordinary ones don't give.
 */
#include "KOVAnnImageStreamFactory.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnTableFactory.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftSubTable.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwTextProperties.h"
#include "KOVILineicGraphicProperties.h"
#include "KOVIVisProperties.h"
#include "KOVPathElement.h"
#include "KOVSymbolType.h"
#include "MakeVectorImage.h"
#include "StubKOVIAnn2DPresentationContext.h"
#include "StubKOVIDftTableEditor.h"
#include "Tables.h"
#include <cmath>
#include <functional>

KOV_TEST_TYPE(OddTable, "DrwTable")
KOV_TEST_TYPE(OddView, "View")

namespace {

/// A selection without its first cell, which the library's own editor never has.
class OddEditor : public StubKOVIDftTableEditor<> {
public:
    using StubKOVIDftTableEditor::StubKOVIDftTableEditor;
    // Rows and columns count from 1 elsewhere in these tests, so the range 0 to 1 starts before
    // the first cell and ends on it.
    HRESULT GetSelection(int& firstRow, int& firstColumn, int& lastRow, int& lastColumn) override
    {
        firstRow = firstColumn = 0;
        lastRow = lastColumn = 1;
        return S_OK;
    }
    bool HasSelection() override { return true; }
};
// Ties the stub to the type OddTable, so that asking such a table for its editor yields this
// selection without a call to SelectCells.
KOV_BOA(KOVIDftTableEditor, OddEditor, OddTable)

/// A context whose tables have no single cells.
class OddContext : public StubKOVIAnn2DPresentationContext<> {
public:
    using StubKOVIAnn2DPresentationContext::StubKOVIAnn2DPresentationContext;
    int IsInheritedTransformation() override { return 4; }
};
KOV_BOA(KOVIAnn2DPresentationContext, OddContext, OddView)

class TableLook : public Tables {
protected:
    // The three other handles are taken from the new table, so they have to be renewed together
    // with it. A second call within a test replaces all four, and code that reads the members
    // afterwards works on the new table.
    void Make(int rows, int columns)
    {
        table_ = MakeTable(rows, columns);
        cells_ = table_;
        look_ = table_;
        editor_ = table_;
    }
    KOVIDrwText_var GetCell(int row, int column) { return GetText(table_, row, column); }
    /// For each cell, row by row, whether it is bold.
    std::string GetBold(int rows, int columns)
    {
        // The letter of a cell stands at (row - 1) * columns + column - 1. In a table of 2 by 3,
        // cell (2, 1) is at index 3, so "-BB-BB" means that columns 2 and 3 are bold in both rows.
        std::string shown;
        for (int row = 1; row <= rows; ++row)
            for (int column = 1; column <= columns; ++column) {
                // Reset for each cell, so that a read that writes nothing shows as '-' and not as
                // the cell before.
                bool isBold = false;
                KOVIDrwTextProperties_var(GetCell(row, column))->GetBold(isBold);
                shown += isBold ? 'B' : '-';
            }
        return shown;
    }

    // These four are views of one object, not copies: what is selected through editor_ governs
    // look_ and cells_.
    KOVIDrwTable_var table_;
    KOVIDftSubTable_var cells_;
    KOVIDrwTextProperties_var look_;
    KOVIDftTableEditor_var editor_;
};

TEST_F(TableLook, IsThatOfTheSelectedCellsOrOfAll)
{
    Make(2, 3);
    ASSERT_EQ(editor_->SelectCells(1, 2, 2, 3), S_OK);
    EXPECT_EQ(look_->SetBold(true), S_OK);
    EXPECT_EQ(GetBold(2, 3), "-BB-BB");
    bool isBold = false;
    EXPECT_EQ(look_->GetBold(isBold), S_OK);
    EXPECT_TRUE(isBold);
    // Cell (2, 1) is still plain and (2, 2) is bold. The getter reports the mixture by its result
    // and hands out the value of (2, 1), which overwrites the true left from the read before.
    editor_->SelectCells(2, 1, 2, 2);
    EXPECT_EQ(look_->GetBold(isBold), KOV_S_NOVALUE);
    EXPECT_FALSE(isBold) << "the first cell's";
    editor_->ResetSelection();
    EXPECT_EQ(look_->SetBold(true), S_OK);
    EXPECT_EQ(GetBold(2, 3), "BBBBBB");

    // The selection outlives the row that it names. Writing must then fail as a whole and leave
    // the remaining row bold, rather than fall back to all cells as it does without a selection.
    editor_->SelectCells(2, 1, 2, 3);
    ASSERT_EQ(table_->DeleteRow(2), S_OK);
    const KOVCheckLog log;
    EXPECT_EQ(look_->SetBold(false), E_UNEXPECTED) << "its cells are gone";
    EXPECT_EQ(GetBold(1, 3), "BBB");
}

TEST_F(TableLook, IsThatOfWhatMergedCellsShow)
{
    Make(2, 3);
    ASSERT_EQ(table_->MergeCells(1, 1, 1, 3), S_OK);
    KOVIDrwTextProperties_var(GetCell(1, 1))->SetBold(true);
    GetCell(1, 1)->SetParameterOnSubString(PropertyFontSize, 0, 0, 7.);
    table_->SetCellTextAnchor(1, 1, 5);
    // The row holds three cells, but the two under the merged one still have looks of their own.
    // If they were compared too, the reads below would give KOV_S_NOVALUE instead of S_OK.
    ASSERT_EQ(editor_->SelectRows(1, 1), S_OK);
    bool isBold = false;
    // The starting values differ from the expected ones, so a getter that returns S_OK without
    // writing is noticed.
    double size = 0;
    auto justification = KOVJustifyLeft;
    auto anchor = KOVAnchorTopLeft;
    EXPECT_EQ(look_->GetBold(isBold), S_OK);
    EXPECT_EQ(look_->GetFontSize(size), S_OK);
    EXPECT_EQ(look_->GetJustification(justification), S_OK);
    EXPECT_EQ(look_->GetAnchorPoint(anchor), S_OK);
    EXPECT_TRUE(isBold);
    EXPECT_EQ(size, 7);
    EXPECT_EQ(justification, KOVJustifyCenter);
    EXPECT_EQ(anchor, 5);
}

TEST_F(TableLook, IsDrawnWhateverBecameOfTheSelection)
{
    Make(3, 2);
    KOVIDftElementWithLeader_var element = table_;
    KOVIDftLeader_var leader;
    ASSERT_EQ(element->AddLeader(0, {-20, 30}, leader, KOVSymbolFilledArrow), S_OK);
    // Leaves the editor with a selected row that the next step deletes. Updating the sheet and
    // building both representations, with a leader attached, must cope with that without logging a
    // failure.
    editor_->SelectRows(3, 3);
    ASSERT_EQ(table_->DeleteRow(3), S_OK);
    const KOVCheckLog log;
    KOVAnnModelToolbox::DispatchModify(table_.GetObject());
    sheet_->Update();
    KOVI2DGeoVisu_var(table_)->GiveRep();
    KOVIDibPrintGeoVisu_var(sheet_)->BuildRep();
    EXPECT_TRUE(log.GetFailures().empty());
}

TEST_F(TableLook, ComparesAHundredCells)
{
    // All 110 cells get the same size and spacing, so a different answer for 11 rows can't come
    // from different values.
    Make(11, 10);
    EXPECT_EQ(look_->SetFontSize(7), S_OK);
    EXPECT_EQ(look_->SetLineSpacing(4), S_OK);
    const struct {
        int rows;
        HRESULT result;
        double size, spacing;
    } cases[] = {{10, S_OK, 7, 4}, {11, KOV_S_NOVALUE, 0, 0}};
    for (const auto& [rows, result, expectedSize, expectedSpacing] : cases) {
        editor_->SelectCells(1, 1, rows, 10);
        // Starts at 1, which neither case expects, so that the 0 of the larger selection is known
        // to have been written.
        double size = 1, spacing = 1;
        EXPECT_EQ(look_->GetFontSize(size), result);
        EXPECT_EQ(look_->GetLineSpacing(spacing), result);
        EXPECT_EQ(size, expectedSize);
        EXPECT_EQ(spacing, expectedSpacing);
        KOVDrwJustification justification = KOVJustifyRight;
        EXPECT_EQ(look_->GetJustification(justification), result);
        EXPECT_EQ(justification, KOVJustifyLeft);
    }
}

/// Writes a property of the table, and reads it from the table and from the cell that it is written to.
template <class Value, class Given>
void TestProperty(const KOVIDrwTextProperties_var& table, const KOVBaseUnknown_var& cell,
                  HRESULT (KOVITextProperties::*set)(Given), HRESULT (KOVITextProperties::*get)(Value&), Value value)
{
    // The value must differ from what the cell had before, or the test would pass with a setter
    // that does nothing. Given is deduced apart from Value because a setter may take its argument
    // in another form, such as a reference to const.
    Value before{}, ofTable{}, ofCell{};
    ((*KOVIDrwTextProperties_var(cell)).*get)(before);
    EXPECT_FALSE(before == value);
    EXPECT_EQ(((*table).*set)(value), S_OK);
    EXPECT_EQ(((*table).*get)(ofTable), S_OK);
    EXPECT_TRUE(ofTable == value);
    ((*KOVIDrwTextProperties_var(cell)).*get)(ofCell);
    EXPECT_TRUE(ofCell == value);
}

TEST_F(TableLook, HasThePropertiesOfItsTexts)
{
    using P = KOVITextProperties;
    Make(2, 2);
    // Two cells are selected and the last one is read back, so a write that stopped at the first
    // cell would be caught. Cell (1, 1) stays outside for the check further down.
    editor_->SelectCells(2, 1, 2, 2);
    auto test = [&](auto set, auto get, auto value) {
        SCOPED_TRACE(testing::Message() << value);
        TestProperty(look_, GetCell(2, 2), set, get, value);
    };
    TestProperty(look_, GetCell(2, 2), &P::SetFontName, &P::GetFontName, KOVUnicodeString("Courier"));
    // The first element spells out std::pair and so fixes the type of the list, which lets the
    // others be plain braces.
    for (const auto& [set, get] : {std::pair{&P::SetItalic, &P::GetItalic},
                                   {&P::SetUnderline, &P::GetUnderline},
                                   {&P::SetOverline, &P::GetOverline},
                                   {&P::SetStrikeThru, &P::GetStrikeThru},
                                   {&P::SetSuperscript, &P::GetSuperscript},
                                   {&P::SetSubscript, &P::GetSubscript}})
        test(set, get, true);
    test(&P::SetFontSize, &P::GetFontSize, 0.2);
    test(&P::SetFontRatio, &P::GetFontRatio, 1.5);
    test(&P::SetCharacterSpacing, &P::GetCharacterSpacing, 0.25);
    test(&P::SetLineSpacing, &P::GetLineSpacing, 3.5);
    // The point matters: Value is deduced both from the getter's double and from this argument,
    // and an int would make the two disagree and not compile.
    test(&P::SetFontSlant, &P::GetFontSlant, 15.);
    test(&P::SetSuperscriptOffsetFactor, &P::GetSuperscriptOffsetFactor, 0.5);
    test(&P::SetSuperscriptSizeFactor, &P::GetSuperscriptSizeFactor, 0.25);
    test(&P::SetSubscriptOffsetFactor, &P::GetSubscriptOffsetFactor, 0.125);
    test(&P::SetSubscriptSizeFactor, &P::GetSubscriptSizeFactor, 0.75);
    // The three modes follow one another on the same cells, and TestProperty wants a change each
    // time, so no mode may stand next to itself.
    test(&P::SetLineSpacingMode, &P::GetLineSpacingMode, KOVLineSpacingByLetters);
    test(&P::SetLineSpacingMode, &P::GetLineSpacingMode, KOVLineSpacingFixed);
    test(&P::SetLineSpacingMode, &P::GetLineSpacingMode, KOVLineSpacingByContent);
    test(&P::SetUnitDisplayMode, &P::GetUnitDisplayMode, KOVUnitHidden);

    double size = 0;
    KOVIDrwTextProperties_var(GetCell(1, 1))->GetFontSize(size);
    EXPECT_NE(size, 0.2) << "not selected";
    // 0.2 was accepted above, so 0.19 lies just under what is allowed. NaN needs its own case
    // because every ordering comparison with it is false, and a plain "less than the minimum" test
    // would let it pass.
    for (const double none : {0.19, std::nan("")}) EXPECT_EQ(look_->SetFontSize(none), E_INVALIDARG);
    KOVDrwFrameType frame = KOVFrameNone;
    EXPECT_EQ(look_->GetFrameType(frame), E_NOTIMPL);
    EXPECT_EQ(look_->SetKerning(true), E_NOTIMPL);
    EXPECT_EQ(look_->SetColor(1, 2, 3, 255), E_FAIL) << "texts have colours, and lines";
    bool isBold = false;
    EXPECT_EQ(cells_->SetParameter(KOVDrwTextProperty(25), 1), S_OK) << "which cells don't share";
    EXPECT_EQ(look_->GetBold(isBold), S_OK);
    EXPECT_TRUE(isBold);

    Listen(table_);
    // Drops what was recorded so far, so that the comparison below sees the events of Refresh
    // alone.
    TakeLog();
    EXPECT_EQ(look_->Refresh(KOVRefreshProperties), S_OK);
    EXPECT_EQ(TakeLog(), "recorded KOVModify ");
}

TEST_F(TableLook, JustifiesTextsWithinTheirCells)
{
    Make(1, 3);
    // Gives the anchors 1, 4 and 7 to the three columns. The first reads as left and the second as
    // centred, so the whole table has no common justification and the getter hands out that of the
    // first cell.
    for (int column = 1; column <= 3; ++column) table_->SetCellTextAnchor(1, column, 3 * column - 2);
    KOVDrwJustification justification = KOVJustifyBoth;
    EXPECT_EQ(look_->GetJustification(justification), KOV_S_NOVALUE);
    EXPECT_EQ(justification, KOVJustifyLeft);
    editor_->SelectCells(1, 2, 1, 2);
    EXPECT_EQ(look_->GetJustification(justification), S_OK);
    EXPECT_EQ(justification, KOVJustifyCenter);
    table_->SetCellTextAnchor(1, 1, KOVAnchorBottomLeft);
    table_->SetCellTextAnchor(1, 3, KOVAnchorMiddleCenter);
    editor_->ResetSelection();
    // Moves the texts sideways and keeps their height: bottom left becomes bottom right, the 4 of
    // the middle cell becomes top right, and middle centre becomes middle right. The refused
    // KOVJustifyBoth after it must leave these anchors as they are.
    EXPECT_EQ(look_->SetJustification(KOVJustifyRight), S_OK);
    EXPECT_EQ(look_->SetJustification(KOVJustifyBoth), E_INVALIDARG);
    KOVRawCollint anchors;
    table_->GetCellsTextAnchor(anchors);
    EXPECT_EQ(anchors, (KOVRawCollint{KOVAnchorBottomRight, KOVAnchorTopRight, KOVAnchorMiddleRight}));
    // All three texts are right-justified now, yet their anchors differ in height, and that is
    // enough for KOV_S_NOVALUE.
    EXPECT_EQ(look_->GetJustification(justification), KOV_S_NOVALUE) << "they are compared as they lie";
    EXPECT_EQ(justification, KOVJustifyRight);
}

// Cells that a merged one covers are seen again when it is unmerged, moved away or copied into a new row.
TEST_F(TableLook, AlignsCellsUnderMergedOnes)
{
    // Four ways to centre the merged cell. The second selects all cells first, since without a
    // selection SetAnchorPoint would set the table's own anchor. The third writes through a
    // covered cell. The fourth reverses the columns first, so that the text no longer stands in
    // the cell written to. The lambdas read the members when called, so they act on the table that
    // the loop has just made.
    const std::function<void()> centre[] = {
        [&] { look_->SetJustification(KOVJustifyCenter); },
        [&] { editor_->SelectAllCells(), look_->SetAnchorPoint(KOVAnchorMiddleCenter); },
        [&] { table_->SetCellTextAnchor(1, 2, KOVAnchorMiddleCenter); },
        [&] { table_->Invert(KOVReverseColumns), table_->SetCellTextAnchor(1, 1, KOVAnchorMiddleCenter); }};
    for (const auto& each : centre) {
        Make(2, 3);
        ASSERT_EQ(table_->MergeCells(1, 1, 1, 3), S_OK);
        each();
        // The order matters: the row is inserted while the cells are still merged, so it takes
        // over the anchors of covered cells, and unmerging then uncovers those of row 1.
        ASSERT_EQ(table_->InsertRows(2, 1), S_OK);
        ASSERT_EQ(table_->UnmergeCells(1, 1), S_OK);
        KOVRawCollint anchors;
        table_->GetCellsTextAnchor(anchors);
        // Runs through the first two rows with a single index from 1, as the collection counts.
        // Cell 4 gives row (4 + 2) / 3 = 2 and column 3 % 3 + 1 = 1. Both the anchor in the
        // table's list and the justification of the text are compared, since they must not drift
        // apart.
        for (int cell = 1; cell <= 6; ++cell) {
            auto justification = KOVJustifyLeft;
            KOVIDrwTextProperties_var(GetCell((cell + 2) / 3, (cell - 1) % 3 + 1))->GetJustification(justification);
            EXPECT_EQ(anchors[cell], KOVAnchorMiddleCenter) << cell;
            EXPECT_EQ(justification, KOVJustifyCenter) << cell;
        }
    }
    // A column doesn't align the title that goes over it.
    Make(2, 3);
    ASSERT_EQ(table_->MergeCells(1, 1, 1, 3), S_OK);
    // The selected column passes under the merged title in row 1. Of the six anchors just the
    // fifth, that of cell (2, 2), may change.
    editor_->SelectColumns(2, 2);
    EXPECT_EQ(look_->SetJustification(KOVJustifyRight), S_OK);
    EXPECT_EQ(look_->SetAnchorPoint(KOVAnchorBottomRight), S_OK);
    KOVRawCollint anchors;
    table_->GetCellsTextAnchor(anchors);
    EXPECT_EQ(anchors, (KOVRawCollint{2, 2, 2, 2, KOVAnchorBottomRight, 2}));
}

TEST_F(TableLook, HasAnAnchorPointOfItsOwn)
{
    Make(1, 2);
    KOVDrwAnchorPoint anchor = KOVAnchorTopLeft;
    for (const int column : {1, 2}) table_->SetCellTextAnchor(1, column, KOVAnchorBottomCenter);
    // Nothing is selected, so this sets the anchor point of the table itself and not those of the
    // texts. SetJustification differs here, as it goes to all cells in that case.
    EXPECT_EQ(look_->SetAnchorPoint(KOVAnchorMiddleCenter), S_OK);
    editor_->SelectCells(1, 1, 1, 2);
    EXPECT_EQ(look_->GetAnchorPoint(anchor), S_OK);
    EXPECT_EQ(anchor, KOVAnchorBottomCenter) << "that of the texts";
    EXPECT_EQ(look_->SetAnchorPoint(KOVAnchorTopRight), S_OK);
    // The first cell keeps top right from the call above, so the two now differ and the first
    // one's anchor comes with KOV_S_NOVALUE.
    table_->SetCellTextAnchor(1, 2, KOVAnchorBottomLeft);
    EXPECT_EQ(look_->GetAnchorPoint(anchor), KOV_S_NOVALUE);
    EXPECT_EQ(anchor, KOVAnchorTopRight);
    {
        const KOVCheckLog log;
        EXPECT_EQ(look_->SetAnchorPoint(KOVDrwAnchorPoint(10)), E_INVALIDARG);
    }
    // Dropping the selection brings back the table's own anchor, untouched by what was written to
    // the cells meanwhile.
    editor_->ResetSelection();
    EXPECT_EQ(look_->GetAnchorPoint(anchor), S_OK);
    EXPECT_EQ(anchor, KOVAnchorMiddleCenter);
    KOVListVal<KOVDrwAnchorType> types;
    // The list is filled although the result says that the call was not handled, so the result
    // alone doesn't tell whether there are types.
    EXPECT_EQ(look_->GetSupportedAnchorTypes(types), KOV_S_NOTHANDLED);
    EXPECT_EQ(types, (KOVListVal<KOVDrwAnchorType>{KOVAnchorTypeContent}));
}

TEST_F(TableLook, HasSettingsOfTheWholeTable)
{
    Make(1, 1);
    editor_->SelectAllCells();
    KOVDrwScaleMode scale = KOVScaleNotApplied;
    KOVDrwBlankingMode blanking = KOVBlankingOff;
    bool flips = false;
    // Switches on and then off, so that each getter has to follow a change in both directions.
    for (const bool on : {true, false}) {
        EXPECT_EQ(look_->SetScaleMode(KOVDrwScaleMode(on)), S_OK);
        EXPECT_EQ(look_->SetBlankingMode(on ? KOVBlankingFull : KOVBlankingOff), S_OK);
        EXPECT_EQ(look_->SetAutoFlip(on), S_OK);
        EXPECT_EQ(look_->GetScaleMode(scale), S_OK);
        EXPECT_EQ(look_->GetBlankingMode(blanking), S_OK);
        EXPECT_EQ(look_->GetAutoFlip(flips), S_OK);
        EXPECT_EQ(scale, KOVDrwScaleMode(on));
        EXPECT_EQ(blanking, on ? KOVBlankingFull : KOVBlankingOff);
        EXPECT_EQ(flips, on);
    }
    const KOVCheckLog log;
    EXPECT_EQ(look_->SetScaleMode(KOVDrwScaleMode(2)), E_INVALIDARG);
    // With this version the scale mode is no longer answered for, and the caller finds
    // KOVScaleNotApplied instead.
    KOVIDrwTableModel_var(table_)->SetVersion(9);
    EXPECT_EQ(look_->GetScaleMode(scale), KOV_S_NOTHANDLED);
    EXPECT_EQ(scale, KOVScaleNotApplied);
}

TEST_F(TableLook, TakesColoursForTextsOrForSelectedCharacters)
{
    Make(1, 2);
    const KOVIDrwSubString_var characters = GetCell(1, 1);
    GetCell(1, 1)->SetStringAt("ab", 0, 0);
    // This selects characters inside one text; no cell of the table is selected. The colour then
    // goes to those characters in cell (1, 1) and to the whole text of cell (1, 2).
    characters->SetSelection(2, 2, 0);
    EXPECT_EQ(look_->SetFontColor(10, 200, 30, 255), S_OK);
    int colour = 0, uniform = 9;
    const KOVIDrwText_var text = GetCell(1, 1);
    EXPECT_EQ(text->GetParameterOnSubString(PropertyColor, 2, 2, colour, uniform), S_OK);
    // The colour is packed from the high byte down as red, green, blue and alpha: 10 is 0A, 200 is
    // C8, 30 is 1E and 255 is FF.
    EXPECT_EQ(unsigned(colour), 0x0AC81EFFu);
    EXPECT_EQ(text->GetParameterOnSubString(PropertyColor, 0, 0, colour, uniform), KOV_S_NOVALUE);

    unsigned red = 0, green = 0, blue = 0, alpha = 0;
    EXPECT_EQ(look_->GetFontColor(red, green, blue, alpha), S_OK) << "of the selected characters";
    characters->ResetSelection();
    // Without the character selection the whole texts count again, and that of cell (1, 1) has
    // more than one colour.
    EXPECT_EQ(look_->GetFontColor(red, green, blue, alpha), KOV_S_NOVALUE);
    KOVVisPropertiesValues ofCell;
    EXPECT_EQ(KOVIVisProperties_var(GetCell(1, 2))->GetPropertiesAtt(ofCell, KOVVPColor, KOVGeometryLine), S_OK);
    EXPECT_EQ(ofCell.GetColor(red, green, blue), S_OK);
    EXPECT_EQ(green, 200u) << "as a graphic property";
}

TEST_F(TableLook, PutsPicturesIntoSingleCells)
{
    Make(3, 3);
    ASSERT_EQ(table_->MergeCells(1, 1, 2, 2), S_OK);
    const struct {
        int row1, column1, row2, column2;
        bool isSingle;
    } cases[] = {{3, 3, 3, 3, true}, {1, 1, 1, 1, true}, {1, 1, 3, 2, false}, {3, 1, 3, 2, false}};
    for (const auto& each : cases) {
        editor_->SelectCells(each.row1, each.column1, each.row2, each.column2);
        EXPECT_EQ(cells_->IsSingleCell(), each.isSingle) << each.row1 << each.column1;
    }
    const KOVISpecObject_var oddView = drawing_->CreateView(sheet_, "", 0, 0, 1, OddView);
    KOVIDrwTable_var elsewhere;
    KOVIAnnBaseFactory_var(oddView)->CreateTable({0, 0}, 1, 1, {""}, elsewhere);
    // This table has one cell and it is selected, so the refusal below can come only from the view
    // it lies in.
    KOVIDftTableEditor_var(elsewhere)->SelectAllCells();
    EXPECT_FALSE(KOVIDftSubTable_var(elsewhere)->IsSingleCell());

    KOVBaseUnknown_var picture, content;
    KOVAnnVectorImageStreamFactory(container_).CreateVectorImage(MakeVectorImage(10, 5), picture);
    ASSERT_TRUE(picture);
    // The last case of the loop is still selected, which is two cells, so there is no one cell to
    // take the picture.
    EXPECT_EQ(cells_->SetFrameContent(picture.GetObject()), E_FAIL);
    {
        const KOVCheckLog log;
        editor_->ResetSelection();
        EXPECT_FALSE(cells_->IsSingleCell());
    }
    table_->Invert(KOVReverseRows); // the text of the block stands in its last row now
    // Reversing the rows moved the block to rows 2 and 3. The picture is put in through its upper
    // cell (2, 1) but must arrive in (3, 1), where the text stands.
    editor_->SelectCells(2, 1, 2, 1);
    EXPECT_EQ(cells_->SetFrameContent(picture.GetObject()), S_OK);
    EXPECT_EQ(table_->GetCellContent(3, 1, content), S_OK);
    EXPECT_TRUE(content == picture);
}

TEST_F(TableLook, TakesWhatAnotherEditorSelects)
{
    ASSERT_EQ(KOVIAnnTableFactory_var(view_)->CreateCustomTable(OddTable, "", "DraftCatalog.feat", table_), S_OK);
    const KOVIDrwTextProperties_var look = table_;
    // A second column makes it visible that the write stops at column 1, the end of the odd
    // selection.
    table_->InsertColumns(0, 1);
    EXPECT_EQ(look->SetBold(true), S_OK);
    EXPECT_EQ(GetBold(1, 2), "B-") << "from the first cell on";
    KOVDrwJustification justification = KOVJustifyCenter;
    // Unlike bold, which skips what lies before the first cell, justification refuses such a range
    // altogether, both to read and to write.
    EXPECT_EQ(look->GetJustification(justification), E_FAIL);
    EXPECT_EQ(look->SetJustification(KOVJustifyRight), E_FAIL);
}

// --- graphic properties

KOVVisPropertiesValues Colour(unsigned red, unsigned green, unsigned blue)
{
    KOVVisPropertiesValues values;
    values.SetColor(red, green, blue);
    return values;
}

TEST_F(TableLook, ColoursCellsWithTheirTable)
{
    Make(2, 2);
    const KOVIVisProperties_var graphics = table_;
    // Packs the colour as 0xRRGGBB whatever the result was, so the value that comes with
    // KOV_S_NOVALUE is checked as well. For example 250, 1, 2 becomes 0xFA0102.
    auto read = [&](unsigned part, HRESULT expected) {
        KOVVisPropertiesValues values;
        EXPECT_EQ(graphics->GetPropertiesAtt(values, KOVVPColor, KOVGeometryLine, part), expected);
        unsigned red = 0, green = 0, blue = 0;
        values.GetColor(red, green, blue);
        return red << 16 | green << 8 | blue;
    };
    // Written to the whole, the colour reaches the cells too, which the read of the font part
    // confirms.
    EXPECT_EQ(graphics->SetPropertiesAtt(Colour(250, 1, 2), KOVVPColor, KOVGeometryLine, KOVPartWhole), S_OK);
    EXPECT_EQ(read(KOVPartWhole, S_OK), 0xFA0102u);
    EXPECT_EQ(read(KOVPartFont, S_OK), 0xFA0102u);

    editor_->SelectCells(2, 1, 2, 1);
    EXPECT_EQ(graphics->SetPropertiesAtt(Colour(3, 4, 240), KOVVPColor, KOVGeometryLine, KOVPartFont), S_OK);
    EXPECT_EQ(read(KOVPartFont, S_OK), 0x0304F0u);
    EXPECT_EQ(read(KOVPartWhole, KOV_S_NOVALUE), 0xFA0102u);
    editor_->ResetSelection();
    EXPECT_EQ(read(KOVPartFont, KOV_S_NOVALUE), 0xFA0102u);
    // Without a selected cell the font part has nothing to write to. The call still returns S_OK,
    // so the caller can't tell from the result that nothing changed.
    EXPECT_EQ(graphics->SetPropertiesAtt(Colour(9, 9, 9), KOVVPColor, KOVGeometryLine, KOVPartFont), S_OK);
    EXPECT_EQ(read(KOVPartFont, KOV_S_NOVALUE), 0xFA0102u) << "no cell was selected";

    EXPECT_EQ(graphics->SetPropertiesAtt(Colour(5, 230, 6), KOVVPColor, KOVGeometryLine, KOVPartBody), S_OK);
    EXPECT_EQ(read(KOVPartBody, S_OK), 0x05E606u);
    EXPECT_EQ(read(KOVPartFont, KOV_S_NOVALUE), 0xFA0102u) << "the cells keep theirs";
    EXPECT_EQ(graphics->SetPropertiesAtt(Colour(5, 230, 6), KOVVPColor, KOVGeometryLine, KOVPartFill), E_FAIL);
}

TEST_F(TableLook, HasLinesThatCellsDoNot)
{
    Make(1, 2);
    const KOVIVisProperties_var graphics = table_;
    const KOVILineicGraphicProperties_var lines = table_;
    KOVVisPropertiesValues values, read, ofCell;
    values.SetLineType(4);
    values.SetWidth(3);
    values.SetLayer(12);
    // The values carry a line type and a width as well, but the property type passed along picks
    // the layer alone.
    EXPECT_EQ(graphics->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone, KOVPartWhole), S_OK);
    unsigned layer = 0, number = 0;
    // Reads the second cell on purpose: later the first one is selected, and the layer must reach
    // this one all the same.
    auto getLayer = [&] {
        KOVIVisProperties_var(GetCell(1, 2))->GetPropertiesAtt(ofCell, KOVVPLayer, KOVGeometryNone);
        EXPECT_EQ(ofCell.GetLayer(layer), S_OK);
        return layer;
    };
    EXPECT_EQ(getLayer(), 12u);

    const struct {
        KOVVisPropertyType type;
        HRESULT result;
        int geometryType;
    } places[] = {{KOVVPColor, S_OK, KOVGeometryLine},
                  {KOVVPWidth, S_OK, KOVGeometryLine},
                  {KOVVPLayer, S_OK, KOVGeometryNone},
                  {KOVVPFill, E_FAIL, 77}};
    for (const bool isSelected : {false, true}) {
        if (isSelected) editor_->SelectCells(1, 1, 1, 1);
        for (const auto& each : places) {
            // 77 and 55 are marks that show whether an output was written. For a fill the geometry
            // type keeps its 77, while the part is still set to the font if a cell is selected.
            int geometryType = 77;
            unsigned part = 55;
            EXPECT_EQ(graphics->GetSubTypeFromPath(KOVPathElement(), each.type, geometryType, part), each.result);
            EXPECT_EQ(geometryType, each.geometryType);
            EXPECT_EQ(part, isSelected ? KOVPartFont : Succeeded(each.result) ? KOVPartWhole : 55u);
        }
    }
    values.SetLayer(13);
    EXPECT_EQ(graphics->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone, KOVPartFont), S_OK);
    EXPECT_EQ(getLayer(), 13u) << "though another cell is selected";
    EXPECT_EQ(graphics->SetPropertiesAtt(values, KOVVPLineType, KOVGeometryLine, KOVPartFont), E_FAIL);
    // The width is accepted for the font part but lands on the table's lines, whereas the line
    // type just above is refused and stays at 1.
    EXPECT_EQ(graphics->SetPropertiesAtt(values, KOVVPWidth, KOVGeometryLine, KOVPartFont), S_OK);
    EXPECT_EQ(lines->GetThickness(), 3) << "of the table";
    EXPECT_EQ(lines->GetLineType(), 1);

    // While a cell is selected these setters change nothing. The same calls are repeated after
    // ResetSelection, where they take effect, so the selection is the one difference between the
    // two rounds.
    lines->SetLineType(5);
    lines->SetThickness(6);
    lines->SetColor(7, 8, 9);
    int red = 0, green = 0, blue = 0;
    EXPECT_EQ(lines->GetThickness(), 3) << "cells are selected";
    EXPECT_EQ(lines->GetLineType(), 1);
    lines->GetColor(red, green, blue);
    EXPECT_EQ(green, 0);
    editor_->ResetSelection();
    lines->SetLineType(5);
    lines->SetThickness(6);
    lines->SetColor(7, 8, 9);
    EXPECT_EQ(lines->GetThickness(), 6);
    EXPECT_EQ(lines->GetLineType(), 5);
    lines->GetColor(red, green, blue);
    EXPECT_EQ(green, 8);

    EXPECT_EQ(graphics->GetStandardProperties(read, KOVVPAllLineProperties, KOVGeometryLine), KOV_S_STANDARDVALUES);
    EXPECT_EQ(read.GetWidth(number), S_OK);
    EXPECT_EQ(number, 1u);
    // Within this range just types 0 and 3 are defined. The conditional binds more loosely than
    // ||, so both comparisons together choose the result.
    for (int type = KOVGeometryNone; type <= KOVGeometryLine; ++type)
        EXPECT_EQ(graphics->IsGeomTypeDefined(type), type == 0 || type == 3 ? S_OK : E_FAIL);
}

} // namespace
