/*
 * Splits real tables by number of rows, by height or at the selected row, and compares the result
 * with a string that lists the rows of each piece and its upper left corner. Make builds a table
 * of known size, ByNumber and ByHeight build the options, and Split of the fixture runs the
 * toolbox and writes the string, so most expectations can be checked by hand. A guard that can be
 * attached as an extension plays the application that allows or forbids cuts. Its answers come
 * from two variables outside the fixture, which carry over from one test to the next.
 */
#include "KOVAnn2DSymbolFactory.h"
#include "KOVAnnSplitOptions.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVCheck.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDftTableToolBox.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDftTable.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwTableModel.h"
#include "KOVTableRows.h"
#include "KOVTrace.h"
#include "MakeVectorImage.h"
#include "StubKOVIDftTableAppExtension.h"
#include "Tables.h"
#include <cmath>
#include <cstdlib>

KOV_TEST_TYPE(GuardType, "AnnCallout")

namespace {

using Options = KOVAnnSplitOptions;

// Outside the class because guards are created through their feature type and a test has no direct
// hold on them. Watch sets it anew for every table that it guards.
int cutsAllowed = 0;
bool mayRepeatRows = true;

/// An application that watches over a table and what is split off.
class Guard : public StubKOVIDftTableAppExtension<> {
public:
    using StubKOVIDftTableAppExtension::StubKOVIDftTableAppExtension;
    HRESULT CanSplit(int row) override
    {
        // Noted before the decision, so a refused cut appears in the log too.
        Note("split" + KOVUnicodeString::BuildFromNum(row));
        return cutsAllowed-- > 0 ? S_OK : S_FALSE;
    }
    HRESULT CanCopyRows(KOVBaseUnknown*, int, int, int) override { return mayRepeatRows ? S_OK : S_FALSE; }
    // Hands itself on to the new piece; without this, later cuts of that piece would not be asked
    // for.
    void OnSplit(int, KOVBaseUnknown* piece) override { KOVIDrwTableModel_var(piece)->SetApplicativeExtension(this); }
};

KOV_BOA(KOVIDftTableAppExtension, Guard, GuardType)

/// Tables with rows "1", "2", ... whose upper left corner is at (7, 300). In their view they are half as large as by
/// themselves: 100 wide.
class SplitTable : public Tables {
protected:
    KOVIDrwTable_var Make(const std::vector<double>& heights) { return Make(heights, view_); }
    static KOVIDrwTable_var Make(const std::vector<double>& heights, const KOVIAnnBaseFactory_var& place)
    {
        // Two texts per row, the number and an empty one, so the number of rows is half the number
        // of texts.
        KOVListValKOVUnicodeString texts;
        for (int row = 1; row <= int(heights.size()); ++row) {
            texts.Append(KOVUnicodeString::BuildFromNum(row));
            texts.Append("");
        }
        KOVIDrwTable_var table;
        EXPECT_EQ(place->CreateTable({7, 300}, texts.Size() / 2, 2, texts, table), S_OK);
        // Margins would add to the height of the rows; without them the heights asked for are
        // meant to be the ones that count.
        table->SetMargins(0, 0);
        table->SetColumnWidth(80, 1, 1);
        table->SetColumnWidth(120, 2, 1);
        for (int row = 1; row <= int(heights.size()); ++row)
            table->SetRowHeight(float(heights[std::size_t(row - 1)]), row, 1);
        return table;
    }
    void Watch(const KOVIDrwTable_var& table, int nbCuts)
    {
        cutsAllowed = nbCuts;
        EXPECT_EQ(KOVIDrwTableModel_var(table)->SetApplicativeExtension(Add(GuardType).GetObject()), S_OK);
        // Empties the log, so that a later reading holds nothing from the preparation.
        TakeLog();
    }
    static int GetAnchor(const KOVIDrwTable_var& table)
    {
        int anchor = 0;
        table->GetAnchorPoint(anchor);
        return anchor;
    }

    /// The rows of each piece, and where its upper left corner lies.
    std::string Split(const KOVIDrwTable_var& table, const Options& options, HRESULT expected = S_OK)
    {
        // The first piece is the table itself, shortened; the others are new.
        KOVListValKOVBaseUnknown_var pieces;
        EXPECT_EQ(KOVDftTableToolBox::Split(table.GetObject(), options, pieces), expected);
        std::string text;
        for (const KOVIDrwTable_var piece : pieces) {
            // Pieces keep the anchor of the table, even though they differ in height.
            EXPECT_EQ(GetAnchor(piece), GetAnchor(table));
            KOVUnicodeString number;
            int rows = 0;
            piece->GetNbRows(rows);
            for (int row = 1; row <= rows; ++row) {
                GetText(piece, row, 1)->GetStringAt(number, 0, 0);
                text += number.ConvertToUTF8() + " ";
            }
            KOVMathPoint2D lowerLeft, lowerRight, corner, upperRight;
            piece->GetTextBox(lowerLeft, lowerRight, corner, upperRight);
            // Rounded to whole numbers, with halves away from zero, so 108.5 is written as 109.
            text += "at " + std::to_string(std::lround(corner.GetX())) + "," +
                    std::to_string(std::lround(corner.GetY())) + "; ";
        }
        return text;
    }
    static Options ByNumber(int rows, int header = 0, int footer = 0)
    {
        Options options;
        options.ActivateMaxNumberOfRowsCriteria(rows);
        options.SetNumberOfHeaderRowsToRepeat(header);
        options.SetNumberOfFooterRowsToRepeat(footer);
        return options;
    }
    static Options ByHeight(double height, int header = 0, int footer = 0)
    {
        // Starts with a limit of one row, which the height then has to replace. If both applied,
        // every row would end up in a piece of its own.
        Options options = ByNumber(1, header, footer);
        options.ActivateMaxHeightCriteria(height);
        return options;
    }
};

TEST(TableRows, ArePlannedIntoPieces)
{
    EXPECT_EQ(KOVPlanPieces({}, 10), KOVRawCollint());
    // 4 + 6 fills the limit of 10 exactly; 1 stands alone because 20 follows; 20 is too large but
    // still gets a piece; 3 + 3 go together. The negative size opens a new piece although the sum
    // would allow it.
    EXPECT_EQ(KOVPlanPieces({4, 6, 1, 20, 3, 3, -5}, 10), (KOVRawCollint{2, 1, 1, 2, 1}));
}

TEST(TableSize, IsLimitedByTheEnvironment)
{
    // Read once in a process, so each case has its own.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The limits of the accepted range show here: 999999 is taken, whereas one more, a word or no
    // setting at all leads to 10000.
    const std::pair<const char*, int> cases[] = {{"50000", 50000},   {"999999", 999999}, {"10000", 10000},
                                                 {"1000000", 10000}, {"many", 10000},    {nullptr, 10000}};
    for (const auto& [setting, expected] : cases) {
        if (setting)
            setenv("KOV_Table_Max_Cells_Number", setting, 1);
        else
            unsetenv("KOV_Table_Max_Cells_Number");
        // The call is made in a child process, which starts afresh in the "threadsafe" style and
        // so reads the setting that was just made. It exits with 0 if the number is the expected
        // one and with 1 otherwise.
        EXPECT_EXIT(std::exit(KOVDftTableToolBox::GetCellsMaxNumber() != expected), testing::ExitedWithCode(0), "")
            << expected;
    }
}

TEST_F(SplitTable, OptionsRefuseWhatLeavesNoRoom)
{
    const KOVCheckLog log;
    Options options;
    for (const HRESULT refused : {options.ActivateMaxHeightCriteria(0), options.ActivateMaxNumberOfRowsCriteria(0),
                                  options.SetNumberOfHeaderRowsToRepeat(-1), options.SetNumberOfFooterRowsToRepeat(-1)})
        EXPECT_EQ(refused, E_INVALIDARG);
    double height = 0;
    // The refused calls above must not have switched to another criterion, and splitting at the
    // selection has no minimum height.
    EXPECT_EQ(KOVDftTableToolBox::GetMinSizeForSplit(Make({20}).GetObject(), options, height), E_INVALIDARG)
        << "still the selection";
}

TEST_F(SplitTable, GoesOnBelowThePieceBefore)
{
    const KOVIDrwTable_var table = Make(std::vector<double>(5, 20));
    // Five rows of 20 are 50 high in the view and 100 wide. Anchor 5 is the centre, so the corner
    // is at 7 - 50 = -43 and 300 + 25 = 325. A piece of two rows takes 20 and the gap 5, which
    // puts the next one at 300.
    table->SetAnchorPoint(5); // its corner is at (-43, 325)
    EXPECT_EQ(Split(table, ByNumber(2)), "1 2 at -43,325; 3 4 at -43,300; 5 at -43,275; ");
    // The table has kept rows 1 and 2, so a second split has nothing to cut and returns it alone.
    EXPECT_EQ(Split(table, ByNumber(2)), "1 2 at -43,325; ") << "small enough";

    const KOVIDrwTable_var turned = Make({20, 20}), flipped = Make({20, 40});
    turned->SetOrientation(90);
    // Turned by 90 degrees, "below" becomes "to the right": a row of 10 and the gap of 5 lead from
    // 7 to 22.
    EXPECT_EQ(Split(turned, ByNumber(1)), "1 at 7,300; 2 at 22,300; ");
    flipped->SetOrientation(180);
    KOVIDrwTableModel_var(flipped)->SetAutoFlip(true);
    EXPECT_EQ(Split(flipped, ByNumber(1)), "1 at -93,330; 2 at -93,315; ") << "it stands upright above its anchor";
}

TEST_F(SplitTable, StaysInItsSymbol)
{
    KOVIAnn2DSymbol_var symbol;
    ASSERT_EQ(KOVAnn2DSymbolFactory(view_.GetObject()).CreateSymbolFromReference(nullptr, {20, 30}, symbol), S_OK);
    const KOVISpecObject_var content = KOVIAnnSymbolModel_var(symbol)->GetContent();
    // Inside the symbol nothing is halved: the row takes 20 and the gap 10, so the second piece is
    // at 270.
    EXPECT_EQ(Split(Make({20, 20}, content), ByNumber(1)), "1 at 7,300; 2 at 7,270; ");
    // The new piece must be in the content of the symbol, too, and not in the view around it.
    EXPECT_EQ(content->ListComponents(KOVIDrwTable::ClassId()).Size(), 2);
}

TEST_F(SplitTable, RepeatsHeaderAndFooter)
{
    const std::vector<double> heights(8, 20);
    // The maximum of 4 includes the repeated rows, which leaves two others per piece. Each piece
    // is 40 high, so with the gap of 5 the next one is 45 lower.
    EXPECT_EQ(Split(Make(heights), ByNumber(4, 1, 1)), "1 2 3 8 at 7,300; 1 4 5 8 at 7,255; 1 6 7 8 at 7,210; ");

    Options options = ByNumber(5, 1, 2);
    options.SetNewTableOffset(Options::PropagateToTheRight, 3);
    // Inverted, the header is counted from the bottom: row 8 is the header, and rows 1 and 2 are
    // the footer. The lower edge at 300 - 80 = 220 stays, so five rows of 10 reach up to 270 and
    // four to 260. The offset of 3 is halved like the rest: 7 + 100 + 1.5 = 108.5.
    options.SetInvertedMode(true);
    EXPECT_EQ(Split(Make(heights), options), "1 2 6 7 8 at 7,270; 1 2 4 5 8 at 109,270; 1 2 3 8 at 210,260; ")
        << "read from below, with the header 8";
    options.SetNewTableOffset(Options::PropagateVertically, 3);
    // Now the pieces go upwards: the second starts 1.5 above 270 and is 50 high, which gives
    // 321.5; the third ends at 321.5 + 1.5 + 40 = 363.
    EXPECT_EQ(Split(Make(heights), options), "1 2 6 7 8 at 7,270; 1 2 4 5 8 at 7,322; 1 2 3 8 at 7,363; ");
}

TEST_F(SplitTable, TakesAsManyRowsAsTheHeightAllows)
{
    // Header and footer take 10 + 14 = 24. With 40 and 16 that makes 80, and another 24 would
    // exceed 90. The heights are compared as set, not as halved in the view.
    EXPECT_EQ(Split(Make({10, 40, 16, 24, 12, 14}), ByHeight(90, 1, 1)), "1 2 3 6 at 7,300; 1 4 5 6 at 7,255; ");
    // 10 + 40 + 16 is exactly 66, and a height that is just reached is still allowed.
    EXPECT_EQ(Split(Make({10, 40, 16}), ByHeight(66)), "1 2 3 at 7,300; ");

    double height = 0;
    const KOVIDrwTable_var table = Make({10, 40, 16, 24});
    EXPECT_EQ(KOVDftTableToolBox::GetMinSizeForSplit(table.GetObject(), ByHeight(1, 1, 1), height), S_OK);
    // Header 10, footer 24 and the highest row between them, 40.
    EXPECT_EQ(height, 74);
    EXPECT_EQ(Split(table, ByHeight(73, 1, 1), E_INVALIDARG), "");
    // Less than header and footer together, which need 34 before any other row is placed.
    EXPECT_EQ(Split(table, ByHeight(32, 1, 1), E_INVALIDARG), "");
    // Two header and two footer rows use up all four rows, so no height would help.
    EXPECT_EQ(Split(table, ByHeight(200, 2, 2), E_INVALIDARG), "");
    EXPECT_EQ(Split(table, ByHeight(90)), "1 2 3 4 at 7,300; ") << "what is refused changes nothing";
    const KOVCheckLog log;
    EXPECT_EQ(KOVDftTableToolBox::GetMinSizeForSplit(table.GetObject(), ByHeight(1, 2, 2), height), E_UNEXPECTED);
    EXPECT_EQ(height, 0);
}

TEST_F(SplitTable, TellsHowItsRowsAreChosen)
{
    std::string told;
    KOVTrace::Activate("DRW_AnnBOM");
    KOVTrace::Redirect(&told);
    Split(Make({10, 40, 16, 24}), ByHeight(70, 1));
    Split(Make(std::vector<double>(5, 20)), ByNumber(2));
    // The redirection must end before the string does, as the trace writes into it through a
    // pointer.
    KOVTrace::Redirect(nullptr);
    KOVTrace::Activate("DRW_AnnBOM", false);
    for (const char* line :
         {"After adding 1th row height, the total height is 66", "After adding 2th row height, the total height is 90",
          "the split will be performed on row 2", "After adding 0th row height, the total height is 34",
          "the total height is 34, which is lower than maximum height (70)",
          "Maximum number of rows is 2, which is lower than the remaining number of rows (1)"}) {
        // The lines have to come in this order. With a limit of 70 and a header of 10, rows of 40
        // and 16 give 66, and 24 more give 90, so the cut comes there; the next piece has 10 + 24
        // = 34.
        const std::size_t at = told.find(line);
        EXPECT_NE(at, told.npos) << line;
        // Removes what precedes the line that was found but not the line itself, because the next
        // text may begin within it, as with "the total height is 34".
        told.erase(0, at == told.npos ? 0 : at);
    }
}

TEST_F(SplitTable, GoesOnAtTheSelectedRow)
{
    const KOVIDrwTable_var table = Make(std::vector<double>(5, 20));
    table->SetAnchorPoint(9);
    const KOVIDftTableEditor_var editor = table;
    // Allowed is exactly one whole row that isn't the first: the cases below try the first row,
    // two rows, a single cell and finally row 3 in full.
    auto isAllowed = [&](int firstRow, int firstColumn, int lastRow, int lastColumn) {
        editor->SelectCells(firstRow, firstColumn, lastRow, lastColumn);
        return KOVDftTableToolBox::IsSplitAllowed(table.GetObject());
    };
    EXPECT_TRUE(KOVDftTableToolBox::IsSplitAllowed(table.GetObject())) << "nothing is selected";
    EXPECT_FALSE(isAllowed(1, 1, 1, 2));
    EXPECT_FALSE(isAllowed(3, 1, 4, 2));
    EXPECT_FALSE(isAllowed(3, 2, 3, 2));
    EXPECT_TRUE(isAllowed(3, 1, 3, 2));
    // The selected row opens the second piece. Anchor 9 is the lower right corner, so the upper
    // left one starts at 7 - 100 = -93 and 300 + 50 = 350.
    EXPECT_EQ(Split(table, Options()), "1 2 at -93,350; 3 4 5 at -93,325; ");
    // The split uses up the selection, which is why the same call fails right afterwards.
    EXPECT_FALSE(editor->HasSelection());

    const KOVCheckLog log;
    EXPECT_EQ(Split(table, Options(), E_INVALIDARG), "") << "nothing is selected";
    editor->SelectRows(1, 1);
    EXPECT_EQ(Split(table, Options(), E_UNEXPECTED), "");
    // Without a selection a split is allowed in principle, but a single row can't be divided.
    EXPECT_FALSE(KOVDftTableToolBox::IsSplitAllowed(Make({20}).GetObject()));
}

TEST_F(SplitTable, KeepsTheSizesThatItShows)
{
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(view_)->CreateTable(
        {7, 300}, 4, 3, {"Parts of the pump", "", "", "1", "Bush, flanged", "2", "2", "Bolt", "", "3", "Nut", "8"},
        table);
    table->MergeCells(1, 1, 1, 3);
    // Narrow enough to wrap "Bush, flanged", so row 2 gets a height that comes from its contents
    // and not from a setting.
    table->SetColumnWidth(20, 2, 1);
    auto getShown = [](const KOVIDrwTable_var& each) {
        KOVRawColldouble heights, widths;
        EXPECT_EQ(KOVIDrwTableModel_var(each)->GetRowSizesFromVisu(heights), S_OK);
        EXPECT_EQ(KOVIDrwTableModel_var(each)->GetColumnSizesFromVisu(widths), S_OK);
        return std::pair(heights, widths);
    };
    const auto [heights, widths] = getShown(table);
    ASSERT_GT(heights[2], 1.5 * heights[3]) << "wrapped";
    KOVListValKOVBaseUnknown_var pieces;
    // Room for the heading and two simple rows. The wrapped row is more than 1.5 times as high as
    // a simple one, so it can't share its piece with row 3, while rows 3 and 4 fit together.
    ASSERT_EQ(KOVDftTableToolBox::Split(table.GetObject(), ByHeight(heights[1] + 2 * heights[3], 1), pieces), S_OK);
    ASSERT_EQ(pieces.Size(), 2);
    // For each piece, the original rows that it should show; the heading is in both.
    const int rows[][3] = {{1, 2}, {1, 3, 4}};
    for (int i = 0; i < 2; ++i) {
        const auto [pieceHeights, pieceWidths] = getShown(pieces[i + 1]);
        ASSERT_EQ(pieceHeights.Size(), i + 2);
        // Heights are compared with those of the original rows, so a row that is laid out anew and
        // loses its wrapping is noticed.
        for (int row = 1; row <= i + 2; ++row) EXPECT_NEAR(pieceHeights[row], heights[rows[i][row - 1]], 1e-3);
        for (int column = 1; column <= 3; ++column) EXPECT_NEAR(pieceWidths[column], widths[column], 1e-3);
    }
}

TEST_F(SplitTable, KeepsThePicturesThatItShows)
{
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(view_)->CreateTable({7, 300}, 3, 2, {"A long heading", "", "", "", "2", ""}, table);
    const KOVIDftTable_var facade = table;
    ASSERT_EQ(facade->SetCellPicture(2, 1, MakeVectorImage(8, 8)), S_OK);
    KOVRawColldouble before, after;
    KOVIDrwTableModel_var(table)->GetRowSizesFromVisu(before);
    KOVListValKOVBaseUnknown_var pieces;
    ASSERT_EQ(KOVDftTableToolBox::Split(table.GetObject(), ByNumber(2), pieces), S_OK);
    ASSERT_EQ(pieces.Size(), 2);
    KOVIDrwTableModel_var(table)->GetRowSizesFromVisu(after);
    ASSERT_EQ(after.Size(), 2);
    // Rows 1 and 2 stay in the table, so their heights are comparable by the same index before and
    // after.
    for (int row : {1, 2}) EXPECT_NEAR(after[row], before[row], 1e-3) << row;
}

TEST_F(SplitTable, KeepsAPictureInALowRowAsItIs)
{
    // Runs once with a split that is refused and once with one that succeeds; the rows that remain
    // must look the same either way.
    for (const HRESULT expected : {E_INVALIDARG, S_OK}) {
        KOVIDrwTable_var table;
        KOVIAnnBaseFactory_var(view_)->CreateTable({7, 300}, 3, 2, {"A heading that is long", "2", "", "", "3", ""},
                                                   table);
        table->SetMargins(1, 1);
        ASSERT_EQ(KOVIDftTable_var(table)->SetCellPicture(2, 1, MakeVectorImage(25, 25)), S_OK);
        // Lower than the picture of 25 by 25, so a row that was fitted to its picture again would
        // grow.
        table->SetRowHeight(10, 2, 1);
        KOVRawColldouble before, after;
        KOVIDrwTableModel_var(table)->GetRowSizesFromVisu(before);
        EXPECT_NEAR(before[2], 10, 1e-3);
        KOVListValKOVBaseUnknown_var pieces;
        // A height of 5 can't hold the row of 10, which provokes the refusal.
        const Options options = expected == S_OK ? ByNumber(2) : ByHeight(5);
        EXPECT_EQ(KOVDftTableToolBox::Split(table.GetObject(), options, pieces), expected);
        KOVIDrwTableModel_var(table)->GetRowSizesFromVisu(after);
        for (const int row : {1, 2}) EXPECT_NEAR(after[row], before[row], 1e-3) << row;
    }
}

TEST_F(SplitTable, FollowsWhatItFollowedBefore)
{
    constexpr auto Behavior = KOVAssPositioningBehavior(2);
    const KOVIDrwTable_var table = Make({20, 20});
    table->SetAnchorPoint(6);
    const KOVISpecObject_var line = geometry_.AddLine({0, 0}, {0, 500});
    ASSERT_EQ(table->SetAssociativePosition(line.GetObject(), 0, true, Behavior, {}), S_OK);
    // Anchor 6 is the middle of the lower edge: the corner is at 7 - 50 = -43 and 300 + 20 = 320,
    // and the second piece is 10 + 5 lower.
    EXPECT_EQ(Split(table, ByNumber(1)), "1 at -43,320; 2 at -43,305; ");
    KOVIDrwAssociativePosition_var position;
    table->GetAssociativePosition(position);
    ASSERT_TRUE(position);
    EXPECT_EQ(position->GetPositioningBehavior(), Behavior);
    KOVDrawingGeometry::Move(line, {30, 0});
    KOVDrwUpdateEngine::Update(drawing_->GetRoot());
    // Moving the line by 30 takes the table from -43 to -13, which shows that the association
    // still works after the split and isn't merely present. One row is left, so nothing more is
    // cut.
    EXPECT_EQ(Split(table, ByNumber(1)), "1 at -13,320; ");
}

TEST_F(SplitTable, StandsAsBeforeAfterARefusal)
{
    const KOVCheckLog log;
    const KOVIDrwTable_var table = Make(std::vector<double>(6, 20));
    table->SetAnchorPoint(9);
    Watch(table, 1);
    // Six rows need two cuts and the guard allows one. The first cut stays, the remaining four
    // rows stay together, and both pieces are in their proper places: 60 above the anchor, and 20
    // + 5 lower.
    EXPECT_EQ(Split(table, ByNumber(2), E_UNEXPECTED), "1 2 at -93,360; 3 4 5 6 at -93,335; ");
}

TEST_F(SplitTable, AnApplicationHearsOfThePiecesInTheirOrder)
{
    const KOVIDrwTable_var table = Make(std::vector<double>(8, 20));
    Watch(table, 9);
    EXPECT_EQ(Split(table, ByNumber(4, 1)), "1 2 3 4 at 7,300; 1 5 6 7 at 7,255; 1 8 at 7,210; ");
    // The second cut is asked of the new piece. With the header repeated it holds 1 5 6 7 8, so it
    // too is cut at its fifth row.
    EXPECT_EQ(TakeLog(), "split5 split5 ");

    const KOVCheckLog log;
    const KOVIDrwTable_var withoutHeader = Make(std::vector<double>(8, 20));
    Watch(withoutHeader, 9);
    mayRepeatRows = false;
    // A refused header isn't an error: the pieces go without it, though still with three rows as
    // if it were there. The second is thus only 30 high, and the third is at 255 - 35 = 220.
    EXPECT_EQ(Split(withoutHeader, ByNumber(4, 1)), "1 2 3 4 at 7,300; 5 6 7 at 7,255; 8 at 7,220; ");
    // Shared by all guards, so it has to be set back for tests that run later.
    mayRepeatRows = true;
}

} // namespace
