/*
 * Checks how a drawing symbol keeps in step with what lies in it and how older symbols are
 * upgraded. The first tests gather the status of followers, update them through nested symbols and
 * read the recorded dependencies. The upgrade tests write an older version number into the symbol,
 * measure or draw it, call Upgrade and compare the result with the state before. The last test
 * counts how a change to a text is passed up through ten nested symbols.
 */
#include "Follower.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIDibUpgrade.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIDrwUpdateListener.h"
#include "KOVIDrwUpdateObservable.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVKeysView.h"
#include "KOVPrint.h"
#include "Symbols.h"

namespace {

class SymbolUpdate : public Symbols {
protected:
    // Besides adding the annotation, this connects it to the content's events, so that changes to
    // it can be heard by the symbol.
    static KOVISpecObject_var AddInto(const KOVISpecObject_var& symbol, const KOVISpecObject_var& annotation)
    {
        EXPECT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(annotation.GetObject()), S_OK);
        KOVIModelEvents_var(GetContent(symbol))->ConnectTo(annotation.GetObject());
        return annotation;
    }
    void AddFollower(const KOVISpecObject_var& symbol, int status) const
    {
        KOVSetFollowerStatus(AddInto(symbol, Make(Follower)), status);
    }
    static int GetStatus(const KOVIDrwAnnotationUpdate_var& symbol)
    {
        // Starts from 7, which no case expects, so a status that was not written is noticed.
        int status = 7;
        EXPECT_EQ(symbol->IsAnnotationUpToDate(status), S_OK);
        return status;
    }

    const KOVISpecObject_var symbol_ = AddSymbol(view_);
};

TEST_F(SymbolUpdate, HasTheStatusOfItsAnnotations)
{
    // The logs show the numbers behind the names: -1 for undecided, 1 for current and 2 for
    // outdated.
    constexpr int Undecided = KOVAnnUpdateUndecided, Current = KOVAnnUpToDate, Outdated = KOVAnnOutOfDate;
    const struct {
        std::vector<int> annotations;
        int status;
        const char* asked;
    } cases[] = {
        {{}, Current, ""},
        {{Current, Undecided, Current}, Undecided, "1 -1 1 "},
        {{Undecided, Outdated, Undecided}, Outdated, "-1 2 "},
        {{0, 9, Current}, Current, "0 9 1 "},
    };
    // One outdated annotation settles the status, so in the third case the log ends at 2 and the
    // last follower is not asked. An undecided one only outweighs current ones, so all three are
    // asked in the second case. The unknown numbers 0 and 9 have no influence, and an empty symbol
    // is current.
    for (const auto& each : cases) {
        const KOVISpecObject_var symbol = AddSymbol(view_);
        for (const int status : each.annotations) AddFollower(symbol, status);
        TakeLog();
        const KOVCheckLog log;
        EXPECT_EQ(GetStatus(symbol), each.status);
        EXPECT_EQ(TakeLog(), each.asked);
    }
}

TEST_F(SymbolUpdate, BringsWhatLiesInItInStepAtAllLevels)
{
    // One outdated follower lies a level deeper than the other, so updating only the direct
    // content would leave the inner symbol outdated.
    const KOVISpecObject_var inner = AddSymbol(GetContent(symbol_));
    AddFollower(inner, KOVAnnOutOfDate);
    AddFollower(symbol_, KOVAnnOutOfDate);
    AddInto(symbol_, Make("DftGDT"));
    ASSERT_EQ(GetStatus(symbol_), KOVAnnOutOfDate);
    EXPECT_EQ(KOVIDrwAnnotationUpdate_var(symbol_)->AnnotationUpdate(), S_OK);
    EXPECT_EQ(GetStatus(inner), KOVAnnUpToDate);
    EXPECT_EQ(GetStatus(symbol_), KOVAnnUpToDate);
    // S_FALSE tells that nothing was changed, in contrast to the S_OK of the first call.
    EXPECT_EQ(KOVIDrwAnnotationUpdate_var(symbol_)->AnnotationUpdate(), S_FALSE) << "nothing to do";
}

TEST_F(SymbolUpdate, ComesAfterWhatLiesInTheSymbol)
{
    const KOVISpecObject_var text = AddInto(symbol_, Make("DrwText")), inner = AddSymbol(GetContent(symbol_));
    // Only the direct content is listed, in the order in which it was added.
    EXPECT_EQ(KOVIDrwUpdateObservable_var(symbol_)->GetListDependencies(), (KOVListValKOVISpecObject_var{text, inner}));
}

TEST(SymbolDependencies, AreRecordedAsTheContainerAllows)
{
    const struct {
        const char* container;
        bool text, leader;
    } cases[] = {{"KOVDrwCont", true, false}, {"KOV2DLCont", true, true}, {"KOVPrtCont", false, false}};
    for (const auto& each : cases) {
        const KOVDrawingDocument_var drawing(new KOVDrawingDocument(each.container));
        const KOVIContainer_var container = drawing->GetContainer();
        const KOVIDrwUpdateListener_var symbol = container->CreateFeature("DrwAnnSymbol");
        const KOVISpecObject_var text = container->CreateFeature("DrwText"),
                                 leader = container->CreateFeature("DrwLeader");
        // Adding succeeds in each container, even where nothing is recorded. Removing serves as
        // the probe: it gives S_OK only for a recorded dependency, so in KOVDrwCont it succeeds
        // for the text and not for the leader.
        EXPECT_EQ(symbol->AddUpdateDependencies({text, leader}), S_OK);
        EXPECT_EQ(symbol->RemoveUpdateDependency(text.GetObject()) == S_OK, each.text) << each.container;
        EXPECT_EQ(symbol->RemoveUpdateDependency(leader.GetObject()) == S_OK, each.leader) << each.container;
    }
}

TEST_F(SymbolUpdate, StampsAnOlderSymbol)
{
    const KOVISpecAttrAccess_var attributes = symbol_;
    // Writing 21 as the version makes a fresh symbol pass for an older one; the upgrade must
    // replace it with the current number.
    attributes->SetInteger(KOVKeySetDraftCatalog::DrwAnnSymbolVersion, 21);
    EXPECT_EQ(KOVIDibUpgrade_var(symbol_)->Upgrade(0), S_OK);
    int current = 0;
    KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(current);
    EXPECT_EQ(attributes->GetInteger(KOVKeySetDraftCatalog::DrwAnnSymbolVersion), current);
}

TEST_F(SymbolUpdate, LeavesTheFrameOfAnOlderSymbolAroundItsMaster)
{
    const KOVISpecObject_var content = GetContent(symbol_);
    // The line is 90 long and the text much shorter. A width below 60 therefore shows that the
    // frame surrounds the master alone, before the upgrade and after it.
    KOVDrawingGeometry(content).AddLine({0, 0}, {90, 0});
    const KOVIDrwText_var master = KOVIAnnBaseFactory_var(content)->CreateDrwText(10, 20, "bush");
    const KOVIAnn2DSymbol_var symbol = symbol_;
    symbol->SetMaster(master.GetObject());
    KOVIDrwTextProperties_var(symbol)->SetFrameType(KOVFrameRectangle);
    KOVISpecAttrAccess_var(symbol)->SetInteger(KOVKeySetDraftCatalog::DrwAnnSymbolVersion, 21);
    // Updates the symbol before measuring, so that both widths belong to its present state.
    auto getWidth = [&] {
        symbol_->Update();
        KOVMathPoint2D corner, right, up, opposite;
        symbol->GetFrameBox(corner, right, up, opposite);
        return corner.DistanceTo(right);
    };
    const double width = getWidth();
    EXPECT_LT(width, 60);
    EXPECT_EQ(KOVIDibUpgrade_var(symbol_)->Upgrade(0), S_OK);
    EXPECT_EQ(getWidth(), width);
}

TEST_F(SymbolUpdate, LeavesTheContentOfAnOlderSymbolAsItStands)
{
    const KOVIAnn2DSymbol_var symbol = symbol_;
    const KOVIDrwText_var text = KOVIAnnBaseFactory_var(symbol->GetContent())->CreateDrwText(10, 20, "bush");
    text->SetOrientationReference(0); // by the sheet, which older symbols kept from it
    KOVDrawingGeometry(GetContent(symbol_)).AddLine({0, 0}, {90, 0});
    // The symbol is turned while its text refers to the sheet, so a change in how the upgraded
    // symbol passes its orientation on would show in the drawing.
    KOVIDrwAnnotation_var(symbol)->SetOrientation(30);
    auto draw = [&] {
        symbol_->Update();
        // Marks the representation as outdated so that BuildRep makes a new one; a reused one
        // would hide a difference.
        KOVI2DGeoVisu_var(symbol_)->SetRepNotUpToDate();
        return KOVMakeSVG({KOVI2DGeoVisu_var(symbol_)->BuildRep(), 420, 297});
    };
    // The round without a master has to come first, since the master set in the second round
    // stays.
    for (const bool hasMaster : {false, true}) {
        if (hasMaster) {
            symbol->SetMaster(text.GetObject());
            KOVIDrwTextProperties_var(symbol)->SetMirroring(KOVMirroringHorizontal); // at the master then
        }
        // The upgrade of the first round raises the version, so it is put back to 21 each time.
        KOVISpecAttrAccess_var(symbol_)->SetInteger(KOVKeySetDraftCatalog::DrwAnnSymbolVersion, 21);
        const std::string before = draw();
        EXPECT_EQ(KOVIDibUpgrade_var(symbol_)->Upgrade(0), S_OK);
        EXPECT_TRUE(draw() == before) << hasMaster;
    }
}

TEST_F(SymbolUpdate, TurnsNoTextOverInAnOlderSymbol)
{
    const KOVIDrwText_var text =
        KOVIAnnBaseFactory_var(KOVIAnn2DSymbol_var(symbol_)->GetContent())->CreateDrwText(10, 20, "bush");
    // Auto flip could turn the text over once it follows the turned view. A text turned over would
    // have its corner elsewhere, so comparing corners before and after the upgrade reveals it.
    KOVIDrwTextProperties_var(text)->SetMirroring(KOVMirroringAutoFlip);
    KOVISpecAttrAccess_var(view_)->SetDouble(KOVKeySetDraftCatalog::ViewAngle, 3);
    KOVIDrwAnnotationComponent_var(symbol_)->SetOrientationReference(1); // with the view
    KOVISpecAttrAccess_var(symbol_)->SetInteger(KOVKeySetDraftCatalog::DrwAnnSymbolVersion, 21);
    auto getCorner = [&] {
        KOVMathPoint2D corner, right, up, opposite;
        symbol_->Update();
        text->GetTextBox(corner, right, up, opposite);
        return corner;
    };
    const KOVMathPoint2D corner = getCorner();
    EXPECT_EQ(KOVIDibUpgrade_var(symbol_)->Upgrade(0), S_OK);
    EXPECT_LT(getCorner().DistanceTo(corner), 1e-3);
}

/// Each symbol around a text tells once that the text changed, whatever lies around it.
TEST_F(SymbolUpdate, IsToldOncePerLevel)
{
    constexpr int Levels = 10;
    KOVISpecObject_var innermost = symbol_;
    // Starts at 1 because symbol_ is the first level: nine more symbols make the ten of Levels.
    for (int i = 1; i < Levels; ++i) innermost = AddSymbol(GetContent(innermost));
    const KOVISpecObject_var text = AddInto(innermost, Make("DrwText"));
    Listen(text);
    TakeLog();
    KOVAnnModelToolbox::DispatchModify(text.GetObject());
    const std::string heard = TakeLog();
    std::size_t count = 0;
    // Stepping one character past each match lets find move on to the next one. Ten matches are
    // expected, one per level; repeated forwarding by the outer symbols would give more.
    for (std::size_t at = 0; (at = heard.find("KOVAnn2DSymbolSubElementModify", at)) != heard.npos; ++at) ++count;
    EXPECT_EQ(count, std::size_t(Levels)) << heard;
    KOVAnnModelToolbox::DeleteSpec(text.GetObject());
    // The deletion itself must be heard first, directly followed by the notice from a symbol
    // around the text.
    EXPECT_NE(TakeLog().find("KOVDelete KOVAnn2DSymbolSubElementModify"), std::string::npos);
}

} // namespace
