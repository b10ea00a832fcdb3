// What is sent behind something goes there as a whole.
#include "DrawnSymbols.h"
#include "KOVAnnotVersions.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwTable.h"
#include "KOVIVisProperties.h"
#include "KOVPrint.h"
#include "KOVSceneGraph.h"

namespace {

/// A yellow note, and what is drawn before and after its fill on the screen, which must be the same on paper.
class Depth : public DrawnSymbols {
protected:
    Depth()
    {
        const KOVIDrwText_var note = AddText(view_, {10, 20}, "note");
        note->SetGlobalParameter(SettingAnnotationVersion, KOVSince::Current);
        const KOVIDrwTextProperties_var properties = note;
        properties->SetFrameType(KOVFrameRectangle);
        properties->SetFrameFill(1);
        KOVVisPropertiesValues yellow;
        yellow.SetColor(255, 255, 0);
        // Pure yellow is written as #ffff00 in the SVG, which is where Look cuts the page in two.
        KOVIVisProperties_var(note)->SetPropertiesAtt(yellow, KOVVPColor, KOVGeometryFill, KOVPartFill);
        sheet_->Update();
        Look(); // so that the rest has to follow
    }
    // Gives the page in two halves, cut at the first yellow. SVG paints in the order of its text,
    // so the first half lies behind the fill of the note and the second half, which begins with
    // the colour itself, lies in front.
    std::pair<std::string, std::string> Look()
    {
        sheet_->Update();
        const std::string page = KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297});
        EXPECT_EQ(page, KOVMakeSVG({KOVIDibPrintGeoVisu_var(sheet_)->BuildRep(), 420, 297}));
        const std::size_t fill = page.find("#ffff00");
        EXPECT_NE(fill, page.npos);
        return {page.substr(0, fill), page.substr(fill)};
    }
    // Counts the pieces that a test has marked. Each hit moves the search on by one character, so
    // that the same one is not found again.
    static int CountMarked(const std::string& page)
    {
        int count = 0;
        for (const std::string_view mark : {">mark<", "#010203"}) // a text, and the colour of lines
            for (std::size_t at = 0; (at = page.find(mark, at)) != page.npos; ++at) ++count;
        return count;
    }
    static void MarkLines(const KOVIVisProperties_var& object)
    {
        KOVVisPropertiesValues values;
        // These three numbers become #010203 in the SVG, the colour that CountMarked looks for.
        values.SetColor(1, 2, 3);
        object->SetPropertiesAtt(values, KOVVPColor, KOVGeometryLine, KOVPartBody);
    }
    /// Whether all that an annotation shows goes behind the note, and comes back.
    void ExpectToGoBehind(const KOVBaseUnknown_var& annotation, const char* what)
    {
        auto [before, after] = Look();
        // A new annotation is in front at first, so the second half holds all its marks. At least
        // two are needed to notice one that stays where it was.
        const int count = CountMarked(after);
        EXPECT_GT(count, 1) << what;
        // Priority 4 has to bring all marks before the fill and 12 all of them after it again.
        // With three marks, a single one left in front gives 2 instead of 3.
        for (const unsigned priority : {4u, 12u}) {
            EXPECT_EQ(KOVIAnnVisuPriority_var(annotation)->SetVisuPriority(priority), S_OK);
            std::tie(before, after) = Look();
            EXPECT_EQ(CountMarked(priority == 4 ? before : after), count) << what << " at " << priority;
        }
    }
};

TEST_F(Depth, ATableWithItsCells)
{
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(view_)->CreateTable({3, 4}, 1, 2, {"mark", "mark"}, table);
    MarkLines(table);
    ExpectToGoBehind(table, "table");
}

TEST_F(Depth, ASymbolWithAllThatLiesInIt)
{
    // There is one marked text at each depth, which makes a count of 2; the rectangles are not
    // marked.
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {20, 5}), inner = AddSymbol(GetContent(symbol), {1, 2});
    AddText(GetContent(symbol), {3, 4}, "mark");
    AddText(GetContent(inner), {3, 4}, "mark");
    ExpectToGoBehind(symbol, "symbol");
}

TEST_F(Depth, ATextWithALeaderThatCameLater)
{
    const KOVIDrwText_var text = AddText(view_, {20, 5}, "mark");
    // The priority is set while there is no leader yet, so the leader has to take it from its text
    // when it is added.
    KOVIAnnVisuPriority_var(text)->SetVisuPriority(4);
    KOVIDrwLeader_var leader;
    KOVIDrwEltWithLeader_var(text)->AddLeader(0, {1, 2}, KOVSymbolFilledArrow, leader);
    MarkLines(text);
    // Neither the text nor a marked line may come after the fill, and the leader itself must
    // report the priority of the text.
    EXPECT_EQ(CountMarked(Look().second), 0);
    unsigned priority = 0;
    KOVIAnnVisuPriority_var(leader)->GetVisuPriority(priority);
    EXPECT_EQ(priority, 4u);
}

TEST_F(Depth, WhatLiesBehindKeepsItsOwnOrderInStoredPictures)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {20, 5});
    const KOVIDrwText_var note = AddText(GetContent(symbol), {3, 4}, "mark");
    // The filled frame and the characters of this note overlap, so their order matters.
    KOVIDrwTextProperties_var(note)->SetFrameType(KOVFrameRectangle);
    KOVIDrwTextProperties_var(note)->SetFrameFill(1);
    KOVIAnnVisuPriority_var(symbol)->SetVisuPriority(4);
    const KOVRep_var shown = Show(symbol);
    SEQUENCE_octet stored;
    ASSERT_EQ(KOVWriteSceneGraph(shown, stored), S_OK);
    // Since SVG keeps the order of painting, a picture that came back from its stored form with
    // its parts in another order would give another string.
    EXPECT_EQ(KOVMakeSVG({KOVReadSceneGraph(stored), 420, 297}), KOVMakeSVG({shown, 420, 297}));
}

/// A symbol that hides all behind it is still seen itself.
TEST_F(Depth, ASymbolThatHidesWhatLiesBehindIt)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {200, 5});
    KOVIDrwTextProperties_var(symbol)->SetBlankingMode(KOVBlankingFull);
    const auto [before, after] = Look();
    const std::string page = before + after;
    // The rectangle's line has to come after the last white fill, or the fill would cover it.
    // Without any white fill rfind gives npos, the search from there finds nothing, and the test
    // fails as well.
    EXPECT_NE(page.find("stroke-width=\"0.5\"", page.rfind("fill=\"white\"")), page.npos) << page;
}

} // namespace
