/*
 * Checks where 2D symbols lie in their view and where their leaders end. The tests place symbols
 * through the fixture, change scale, mirroring, angle, frame, master or version, and compare the
 * reported corners with worked-out numbers or with the picture that Show returns. The leader tests
 * build on the same helpers and look up the end of the leader in the drawn picture. Many expected
 * numbers rest on a content 10 wide and 4 high and on a view of scale 2.
 */
#include "DrawnSymbols.h"
#include "KOVAnn2DSymbolToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwLeaderRep.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVPlacement.h"
#include <algorithm>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

using Points = std::vector<KOVMathPoint2D>;
using Corners = std::array<KOVMathPoint2D, 4>;

// Corners come in rows, not around the box: bottom left, bottom right, top left, top right. They
// belong to the symbol rather than to the view, so they move along when it is turned or mirrored.
class SymbolBox : public DrawnSymbols {
protected:
    // Writes the two attributes directly, without going through SetScale of the symbol as other
    // tests do.
    static void SetScales(const KOVIAnn2DSymbol_var& symbol, double horizontal, double vertical)
    {
        const KOVISpecAttrAccess_var attributes = symbol;
        attributes->SetDouble(Keys::DrwAnnSymbolScaleHor, horizontal);
        attributes->SetDouble(Keys::DrwAnnSymbolScaleVer, vertical);
    }
    static Corners GetTextBox(const KOVIAnn2DSymbol_var& symbol)
    {
        Corners corners;
        symbol->GetTextBox(corners[0], corners[1], corners[2], corners[3]);
        return corners;
    }
    // A failed call is reported but doesn't stop the test, so the comparison that follows may then
    // fail as well.
    static Corners GetFrameBox(const KOVIAnn2DSymbol_var& symbol)
    {
        Corners corners;
        EXPECT_EQ(symbol->GetFrameBox(corners[0], corners[1], corners[2], corners[3]), S_OK);
        return corners;
    }
    // Compares by distance, corner by corner in the same order, so a box with the right outline
    // but swapped corners fails. Messages count the corners from 1.
    static void Expect(const Corners& found, const Corners& expected, const std::string& what)
    {
        for (int i = 0; i < 4; ++i)
            EXPECT_LT(found[i].DistanceTo(expected[i]), 1e-4)
                << what << ", corner " << i + 1 << ": " << found[i].GetX() << ", " << found[i].GetY();
    }
};

TEST_F(SymbolBox, LiesWhereTheSymbolIsPlaced)
{
    // A symbol that keeps its size on the sheet has the scale of the view divided out: 10 by 4
    // becomes 5 by 2, and scaled by 3 it becomes 15 by 6. With the scale applied it stays 10 by 4
    // in the view. The box hangs from its top left corner at 10, 20. Mirroring swaps corners
    // within the box, while turning goes around that point. In the last case 20 by 12 is turned to
    // 12 wide and 20 high, with the bottom and top corners exchanged.
    const struct {
        const char* name;
        double horizontal, vertical, angle;
        KOVDrwMirroringDefinition mirroring;
        KOVDrwScaleMode scaleMode;
        Corners expected;
    } cases[] = {
        {"at its size on the sheet",
         1,
         1,
         0,
         KOVMirroringNone,
         KOVScaleNotApplied,
         {{{10, 18}, {15, 18}, {10, 20}, {15, 20}}}},
        {"with its view", 1, 1, 0, KOVMirroringNone, KOVScaleApplied, {{{10, 16}, {20, 16}, {10, 20}, {20, 20}}}},
        {"turned", 1, 1, 90, KOVMirroringNone, KOVScaleApplied, {{{14, 20}, {14, 30}, {10, 20}, {10, 30}}}},
        {"mirrored", 1, 1, 0, KOVMirroringHorizontal, KOVScaleApplied, {{{20, 16}, {10, 16}, {20, 20}, {10, 20}}}},
        {"scaled", 3, 3, 0, KOVMirroringNone, KOVScaleNotApplied, {{{10, 14}, {25, 14}, {10, 20}, {25, 20}}}},
        {"scaled by two scales, mirrored and turned",
         2,
         3,
         90,
         KOVMirroringVertical,
         KOVScaleApplied,
         {{{10, 20}, {10, 40}, {22, 20}, {22, 40}}}},
    };
    for (const auto& each : cases) {
        const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
        SetScales(symbol, each.horizontal, each.vertical);
        const KOVIDrwTextProperties_var properties = symbol;
        properties->SetMirroring(each.mirroring);
        properties->SetScaleMode(each.scaleMode);
        symbol->SetOrientation(each.angle);
        // The box is asked for before the symbol is drawn and once more afterwards, as drawing
        // must not change the answer.
        Expect(GetTextBox(symbol), each.expected, each.name);
        Show(symbol);
        Expect(GetTextBox(symbol), each.expected, std::string(each.name) + ", shown");
    }
}

/// A symbol keeps its size on the sheet up to the first symbol around it that does so itself.
TEST_F(SymbolBox, TakesBackTheScalesAroundIt)
{
    struct Level {
        double scale;
        KOVDrwScaleMode mode;
    };
    // Each width is 10 divided by the scales that the symbol has to take back itself. Two deep
    // with both growing, that is 4, 5 and the 2 of the view, which leaves 0.25. If the inner one
    // keeps its size, it has already dealt with 5 and 2, so only its own 4 remains and the width
    // is 2.5. If the outer one does, it has dealt with the 2, and 10 / 4 / 5 gives 0.5.
    const struct {
        const char* name;
        std::vector<Level> outside; ///< from the view, of scale 2, inwards
        KOVDrwScaleMode mode;
        double width;
    } cases[] = {
        {"in one that keeps its size", {{4, KOVScaleNotApplied}}, KOVScaleNotApplied, 10. / 4},
        {"in one that grows with the view", {{4, KOVScaleApplied}}, KOVScaleNotApplied, 10. / 4 / 2},
        {"growing with all", {{4, KOVScaleNotApplied}}, KOVScaleApplied, 10},
        {"two deep", {{5, KOVScaleApplied}, {4, KOVScaleApplied}}, KOVScaleNotApplied, 10. / 4 / 5 / 2},
        {"two deep, the inner keeps its size",
         {{5, KOVScaleApplied}, {4, KOVScaleNotApplied}},
         KOVScaleNotApplied,
         10. / 4},
        {"two deep, the outer keeps its size",
         {{5, KOVScaleNotApplied}, {4, KOVScaleApplied}},
         KOVScaleNotApplied,
         10. / 4 / 5},
    };
    for (const auto& each : cases) {
        KOVISpecObject_var place = view_;
        // Each level is created in the content of the one before, so the last entry of the list is
        // the one directly around the symbol.
        for (const Level& level : each.outside) {
            const KOVIAnn2DSymbol_var outer = AddEmpty(place, {3, 4});
            outer->SetScale(level.scale, level.scale);
            KOVIDrwTextProperties_var(outer)->SetScaleMode(level.mode);
            place = GetContent(outer);
        }
        const KOVIAnn2DSymbol_var symbol = AddSymbol(place, {10, 20});
        KOVIDrwTextProperties_var(symbol)->SetScaleMode(each.mode);
        // The box is given in the coordinates of the content around the symbol. The places of the
        // outer symbols therefore don't enter the corners, and their scales do so only through the
        // width. The height follows from 4 to 10.
        const double width = each.width, height = width * 0.4;
        Expect(GetTextBox(symbol), {{{10, 20 - height}, {10 + width, 20 - height}, {10, 20}, {10 + width, 20}}},
               each.name);
    }
}

TEST_F(SymbolBox, HasItsFrameAround)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
    KOVIDrwTextProperties_var(symbol)->SetFrameType(KOVFrameRectangle);
    symbol->GetGlobalFrame()->SetMargins(1, 3);
    // The first margin counts above and below, the second left and right. That makes 10 + 2 * 3 =
    // 16 wide and 4 + 2 * 1 = 6 high, halved by the view to 8 by 3. The top left corner of the
    // frame, not that of the text, lies at 10, 20.
    const Corners framed{{{10, 17}, {18, 17}, {10, 20}, {18, 20}}};
    // Without a master, the frame box is the same for these versions. With one, version 19
    // differs, as IsThatOfItsMaster shows.
    for (const int version : {19, 21, 30}) {
        KOVISpecAttrAccess_var(symbol)->SetInteger(Keys::DrwAnnSymbolVersion, version);
        Expect(GetFrameBox(symbol), framed, "version " + std::to_string(version));
    }
    symbol->SetOrientation(90);
    Expect(GetFrameBox(symbol), {{{13, 20}, {13, 28}, {10, 20}, {10, 28}}}, "turned");
}

/// A callout symbol has the text settings of its master, and a size of its own.
TEST_F(SymbolBox, DoesNotGrowWithTheMasterOfACallout)
{
    KOVIAnn2DSymbol_var callout;
    KOVAnn2DSymbolFactory factory(view_.GetObject());
    EXPECT_EQ(factory.CreateCustomSymbol("AnnCalloutSymbol", "", "DraftCatalog.feat", callout), S_OK);
    KOVDrawingGeometry(GetContent(callout)).AddLine({1, 2}, {31, 2});
    const KOVIDrwText_var master = AddText(GetContent(callout), {3, 5}, "M");
    KOVIDrwTextProperties_var(master)->SetScaleMode(KOVScaleApplied);
    KOVIDrwTextProperties_var(master)->SetMirroring(KOVMirroringHorizontal);
    callout->SetMaster(master.GetObject());
    const Corners corners = GetTextBox(callout);
    // The line in the content is 30 long, which the view of scale 2 brings to 15 for a symbol that
    // keeps its size. Had the callout taken over the scale mode of its master, this would be 30.
    // The difference keeps its sign, so mirroring taken from the master would show up as a
    // negative number.
    EXPECT_NEAR(corners[1].GetX() - corners[0].GetX(), 15, 1e-4);
}

/// The master lies in the symbol as the text says itself.
TEST_F(SymbolBox, IsThatOfItsMaster)
{
    for (const double angle : {0., 30.}) {
        const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
        const KOVIDrwText_var master = AddText(GetContent(symbol), {3, 5}, "Master");
        symbol->SetMaster(master.GetObject());
        symbol->SetOrientation(angle);
        symbol->SetScale(3, 3);
        Corners corners;
        master->GetTextBox(corners[0], corners[1], corners[2], corners[3]);
        // The master gives its corners in the coordinates of the content. The matrix of the drawn
        // symbol, with its place, angle and scale, takes them to the view, so the symbol has to be
        // shown before they can be compared.
        const KOV3x3Matrix place = KOVSysDynamicCast<KOV2DBagRep>(Show(symbol).GetObject())->GetMatrix();
        for (KOVMathPoint2D& corner : corners) corner = KOVToTransformation(place) * corner;
        Expect(GetFrameBox(symbol), corners, "turned by " + std::to_string(angle));
        // Makes sure that the two boxes really differ here. Otherwise the check before would also
        // pass if the frame box were merely the text box.
        EXPECT_GT(corners[0].DistanceTo(GetTextBox(symbol)[0]), 1);

        // For this version the master is left out of account, and the frame box falls back to the
        // text box.
        KOVISpecAttrAccess_var(symbol)->SetInteger(Keys::DrwAnnSymbolVersion, 19);
        Expect(GetFrameBox(symbol), GetTextBox(symbol), "version 19");
    }
}

TEST_F(SymbolBox, IsAskedOfSymbolsOnly)
{
    KOVMathTransformation2D placement;
    KOV2DBoundingBox box;
    // Only the result code matters here: a symbol that lacks a master and an object that is no
    // symbol give different ones. The placement and the box are not looked at.
    const auto getResult = [&](const KOVBaseUnknown_var& object) {
        return KOVAnn2DSymbolToolbox::GetMasterBox(object.GetObject(), placement, box);
    };
    EXPECT_EQ(getResult(AddSymbol(view_, {10, 20})), E_FAIL) << "without master";
    const KOVCheckLog log;
    EXPECT_EQ(getResult(AddText(view_, {3, 5}, "")), E_UNEXPECTED);
}

/// Where the library was loaded so, symbols are measured without touching what is shown.
TEST_F(SymbolBox, IsMeasuredOnACopyWhereAskedFor)
{
    const char* const variable = "KOV_VisuProtoOnAnn";
    // True only if the box is right and the picture of the content is still out of date, that is,
    // if measuring left it alone. The corner at 15, 18 is that of the first case in
    // LiesWhereTheSymbolIsPlaced.
    const auto measure = [this] {
        const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
        const bool isRight = GetTextBox(symbol)[1].DistanceTo({15, 18}) < 1e-4;
        return isRight && !KOVI2DGeoVisu_var(GetContent(symbol))->IsRepUpToDate();
    };
    EXPECT_FALSE(measure());
    // Setting the variable doesn't alter this process, where the library is already loaded. The
    // death test started below inherits it and loads the library anew.
    setenv(variable, "", 1);
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // a process that begins anew
    // The exit code carries the answer out of the other process. 42 stands for true, so an
    // ordinary exit with 0 or a failure with 1 cannot pass for it.
    EXPECT_EXIT(std::_Exit(measure() ? 42 : 1), testing::ExitedWithCode(42), "");
    // The environment belongs to the whole process, so the variable must not stay behind for later
    // tests.
    unsetenv(variable);
}

TEST_F(SymbolBox, IsThatOfItsMasterOnACopyToo)
{
    const char* const variable = "KOV_VisuProtoOnAnn";
    // Makes the comparison of IsThatOfItsMaster for the first corner and returns it as a bool,
    // since failed expectations in the started process don't count in this one.
    const auto isThatOfMaster = [this] {
        const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
        const KOVIDrwText_var master = AddText(GetContent(symbol), {3, 5}, "Master");
        symbol->SetMaster(master.GetObject());
        symbol->SetScale(3, 3);
        Corners corners;
        master->GetTextBox(corners[0], corners[1], corners[2], corners[3]);
        const KOV3x3Matrix place = KOVSysDynamicCast<KOV2DBagRep>(Show(symbol).GetObject())->GetMatrix();
        return (KOVToTransformation(place) * corners[0]).DistanceTo(GetFrameBox(symbol)[0]) < 1e-4;
    };
    setenv(variable, "", 1);
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(std::_Exit(isThatOfMaster() ? 42 : 1), testing::ExitedWithCode(42), "");
    unsetenv(variable);
}

// --- leaders

class SymbolLeaders : public SymbolBox {
protected:
    /// Where the only leader of a symbol ends, as it is drawn.
    static KOVMathPoint2D GetDrawnEnd(const KOVRep_var& rep)
    {
        const auto* const bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
        for (const KOVRep_var& child : bag->GetChildren())
            if (auto* const leader = KOVSysDynamicCast<KOVDrwLeaderRep>(child.GetObject()))
                for (int i = 0; i < leader->GetGPSize(); ++i)
                    if (auto* const line = KOVSysDynamicCast<KOV2DLineGP>(leader->GetGP(i).GetObject())) {
                        // These points are counted from 1, unlike the GPs above, so the size is
                        // the index of the last one. It lies in the coordinates of the bag, whose
                        // matrix takes it to those of the view.
                        const KOVMathPoint2Df end = bag->GetMatrix() * line->GetPoints()[line->GetPoints().Size()];
                        return {end.x, end.y};
                    }
        // The failure is recorded, yet the test goes on with a default point.
        ADD_FAILURE() << "no leader";
        return {};
    }
};

TEST_F(SymbolLeaders, EndAtTheFrame)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
    KOVIDrwTextProperties_var(symbol)->SetFrameType(KOVFrameRectangle);
    KOVIDrwTextProperties_var(symbol)->SetScaleMode(KOVScaleApplied);
    symbol->GetGlobalFrame()->SetMargins(1, 3);
    AddLeader(symbol, 0, {40, 70});
    // With the scale applied, the frame is 16 by 6 and reaches from 10, 14 to 26, 20. Its top
    // right corner is the one nearest to 40, 70. Turned by 90 degrees, the frame reaches from 10,
    // 20 to 16, 36, and the leader moves to what was the bottom right corner.
    EXPECT_LT(GetDrawnEnd(Show(symbol)).DistanceTo({26, 20}), 1e-4);
    symbol->SetOrientation(90);
    EXPECT_LT(GetDrawnEnd(Show(symbol)).DistanceTo({16, 36}), 1e-4);
}

/// However a symbol is placed, its leaders end at a corner or in the middle of a side of its frame or master, where it
/// tells that it has an anchor point.
TEST_F(SymbolLeaders, EndWhereTheSymbolSays)
{
    const KOVISpecObject_var plain = drawing_->CreateView(sheet_, "Plain", 200, 100, 1);
    // Each of the five bits switches one setting, so the number in a failure message tells the
    // case. 13 is 8 + 4 + 1: in the plain view, turned, with a master, but without a frame and
    // keeping its size.
    for (int number = 0; number < 32; ++number) {
        const bool hasMaster = number & 1, isFramed = number & 2, isTurned = number & 4, isPlain = number & 8;
        const KOVIAnn2DSymbol_var symbol = AddSymbol(isPlain ? plain : view_, {10, 20});
        const KOVIDrwTextProperties_var properties = symbol;
        // The frame goes to the master where there is one and to the symbol itself otherwise.
        KOVIDrwTextProperties_var framed = symbol;
        if (hasMaster) {
            framed = AddText(GetContent(symbol), {3, 5}, "M");
            symbol->SetMaster(framed.GetObject());
        } else {
            symbol->SetScale(3, 3);
        }
        framed->SetFrameType(isFramed ? KOVFrameRectangle : KOVFrameNone);
        properties->SetScaleMode(number & 16 ? KOVScaleApplied : KOVScaleNotApplied);
        symbol->SetOrientation(isTurned ? 30 : 0);
        AddLeader(symbol, 0, {40, 70});

        const KOVMathPoint2D end = GetDrawnEnd(Show(symbol));
        const auto expectOneAtEnd = [&](const auto& points, const char* what) {
            // Starting from infinity makes an empty list fail instead of passing unnoticed.
            double nearest = HUGE_VAL;
            for (const KOVMathPoint2D& point : points) nearest = std::min(nearest, point.DistanceTo(end));
            EXPECT_LT(nearest, 1e-3) << what << ", case " << number << ": " << end.GetX() << ", " << end.GetY();
        };
        KOVListValKOVMathPoint2D anchors{{1, 1}};
        KOVRawCollint available{0, 0};
        KOVIDrwEltWithLeader_var(symbol)->GetLeaderAnchorPoints(anchors, available);
        EXPECT_EQ(anchors.Size(), available.Size());
        expectOneAtEnd(anchors, "anchor points");
        const auto [p1, p2, p3, p4] = GetFrameBox(symbol);
        // As the corners come in rows, the way around is 1, 2, 4, 3. The middles are taken along
        // it, because 2 with 3 or 1 with 4 would give the centre of the box.
        expectOneAtEnd(Points{p1, p2, p3, p4, p1.GetMiddle(p2), p2.GetMiddle(p4), p4.GetMiddle(p3), p3.GetMiddle(p1)},
                       "frame");
    }
}

/// The frames have different numbers of anchor points.
TEST_F(SymbolLeaders, OfOlderSymbolsEndAtTheSymbolsFrame)
{
    constexpr KOVDrwFrameType frames[] = {KOVFrameNone, KOVFrameRectangle, KOVFrameTriangle, KOVFrameSticking};
    // Goes through 2 * 4 * 4 = 32 symbols, so each frame of the symbol meets each frame of the
    // master in both versions.
    for (const int version : {19, 30})
        for (const KOVDrwFrameType own : frames)
            for (const KOVDrwFrameType ofMaster : frames) {
                const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
                const KOVIDrwText_var master = AddText(GetContent(symbol), {3, 5}, "M");
                symbol->SetMaster(master.GetObject());
                KOVIDrwTextProperties_var(master)->SetFrameType(ofMaster);
                KOVIDrwTextProperties_var(symbol)->SetFrameType(own);
                KOVISpecAttrAccess_var(symbol)->SetInteger(Keys::DrwAnnSymbolVersion, version);
                const KOVIDrwEltWithLeader_var element = symbol;
                element->SetExtendedLeaderAnchorPointsAvailability(true);
                AddLeader(symbol, 0, {40, 70});

                const KOVMathPoint2D end = GetDrawnEnd(Show(symbol));
                KOVListValKOVMathPoint2D anchors;
                KOVRawCollint available;
                element->GetLeaderAnchorPoints(anchors, available);
                // The drawn end must be one of the points the symbol offers for exactly this pair
                // of frames. With an empty list any_of is false, so a symbol without anchor points
                // fails too.
                EXPECT_TRUE(std::any_of(anchors.begin(), anchors.end(),
                                        [&](const KOVMathPoint2D& point) { return point.DistanceTo(end) < 1e-3; }))
                    << "version " << version << ", frames " << own << " and " << ofMaster;
            }
}

} // namespace
