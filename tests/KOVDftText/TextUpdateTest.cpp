/*
 * Checks what a text depends on when a drawing is updated, how texts of older versions are
 * upgraded, and when the update command acts. The link tests build a text with two links in a
 * container of a chosen class and ask its interfaces which links they follow, record or
 * synchronise. The upgrade tests make a new text look old by rewriting the version in the low byte
 * of a stored integer, measure or draw it, call Upgrade and compare. The command tests drive the
 * update adapter through a small subclass with a fixed status and answer.
 */
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotationUpdateAdapter.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAlias.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIDbiSynchronizableAccess.h"
#include "KOVIDibUpgrade.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIDrwUpdateListener.h"
#include "KOVIDrwUpdateObservable.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwText.h"
#include "KOVPrint.h"
#include "KOVSymbolType.h"
#include "KOVTrace.h"
#include "KOVVisPropertiesValues.h"
#include "TestDrawing.h"
#include <sstream>

namespace {

namespace Keys = KOVKeySetDraftCatalog;
using Features = KOVListValKOVISpecObject_var;

/// A text with two links, in a document whose container is of that class.
class Texts {
public:
    explicit Texts(const char* container) : drawing_(new KOVDrawingDocument(container)) {}
    // Used twice on the same attribute, it leaves both links in place: the second call adds to the
    // list and doesn't replace the first, as the dependency test shows.
    KOVISpecObject_var AddLink(const char* type) const
    {
        const KOVISpecObject_var link = drawing_->GetContainer()->CreateFeature(type);
        EXPECT_EQ(KOVISpecAttrAccess_var(text)->SetSpecObject(Keys::DrwTextParmLinks, link), S_OK);
        return link;
    }

private:
    // Members are initialised in the order of their declaration, so the document must stay above
    // text, and text above the links, because AddLink uses both while the object is still being
    // built.
    const KOVDrawingDocument_var drawing_;

public:
    const KOVISpecObject_var text = drawing_->GetContainer()->CreateFeature("DrwText"),
                             inner = AddLink("DrwParmIntLink"), self = AddLink("DrwParmSelfLink");
};

TEST(TextUpdate, FollowsTheLinksOfATextAndItsLeaders)
{
    const Texts texts("KOVDrwCont");
    const KOVIDrwUpdateObservable_var observable = texts.text;
    EXPECT_EQ(observable->GetListDependencies(), (Features{texts.inner, texts.self}));
}

TEST(TextUpdate, TracesTheLinksThatATextFollows)
{
    const Texts texts("KOVDrwCont");
    std::string trace;
    KOVTrace::Redirect(&trace);
    KOVTrace::Activate("DRWUPDATE");
    KOVIDrwUpdateObservable_var(texts.text)->GetListDependencies();
    // Tracing is switched off and the redirection taken back before the checks, so that nothing
    // writes later into a local string that is gone.
    KOVTrace::Activate("DRWUPDATE", false);
    KOVTrace::Redirect(nullptr);
    std::size_t end = 0;
    for (int i = 1; const KOVISpecObject_var& link : {texts.inner, texts.self}) {
        std::ostringstream line;
        // The counter is printed before std::hex takes effect and so stays decimal. The cast to
        // unsigned keeps the low 32 bits of the address: 0x7F0012345678 is expected as 0x12345678.
        line << "dependency " << i++ << " : " << KOVDibAliasName(link->GetImpl()).ConvertToUTF8() << " (0x" << std::hex
             << unsigned(reinterpret_cast<std::uintptr_t>(link->GetImpl())) << ")\n";
        // Searching on from the previous match makes the order count: the line for inner has to
        // come before the one for self.
        end = trace.find(line.str(), end);
        EXPECT_NE(end, trace.npos) << line.str() << "in\n" << trace;
    }
}

TEST(TextUpdate, RecordsWhatTheContainerAllows)
{
    const struct {
        const char* container;
        bool inner, self;
    } cases[] = {{"KOVDrwCont", false, true}, {"KOV2DLCont", true, true}, {"KOVPrtCont", false, false}};
    for (const auto& each : cases) {
        const Texts texts(each.container);
        // What the text names it follows in any case, so others are declared.
        const KOVISpecObject_var father = texts.text->GetFeatContainer()->CreateFeature("DrwText");
        // Adding answers S_OK even for a link that the container doesn't let the text record, so
        // the answer says nothing. Whether the link was kept shows only in the removal, which
        // succeeds just for a recorded one.
        auto isRecorded = [&](const KOVISpecObject_var& link) {
            const KOVIDrwUpdateListener_var listener = father;
            EXPECT_EQ(listener->AddUpdateDependencies({link}), S_OK);
            return listener->RemoveUpdateDependency(link.GetObject()) == S_OK;
        };
        EXPECT_EQ(isRecorded(texts.inner), each.inner) << each.container;
        EXPECT_EQ(isRecorded(texts.self), each.self) << each.container;
    }
    const Texts unknown("KOVUnknownCont");
    const KOVCheckLog log;
    EXPECT_EQ(KOVIDrwUpdateListener_var(unknown.text)->AddUpdateDependencies({unknown.self}), E_UNEXPECTED);
}

TEST(TextUpdate, SynchronisesTheLinksThatCopyAValue)
{
    const Texts texts("KOVDrwCont");
    // The list starts with the wrong link in it, to show that the call replaces the contents and
    // doesn't append to them.
    Features found = {texts.inner};
    EXPECT_EQ(KOVIDbiSynchronizableAccess_var(texts.text)->GetAllSynchronizable(found), S_OK);
    EXPECT_EQ(found, (Features{texts.self}));
}

TEST(TextUpdate, BringsOldTextsToTheCurrentVersion)
{
    const Texts texts("KOVDrwCont");
    KOVISpecAttrAccess_var(texts.text)->SetInteger(Keys::DrwTextTextGlobalParameter2, 7);
    EXPECT_EQ(KOVIDibUpgrade_var(texts.text)->Upgrade(12), S_OK);
    int version = 0;
    EXPECT_EQ(KOVIDrwPrivateText_var(texts.text)->GetVersion(version), S_OK);
    EXPECT_EQ(version, KOVSince::Current);
}

// The tests of this suite age a text with (settings & ~0xFF) | version, which swaps the version
// and leaves the settings above it alone: 0x21C with version 7 becomes 0x207. Whatever is compared
// has to be taken after that step and before Upgrade, or it wouldn't show the old behaviour.
class OldText : public TestDrawing {};

TEST_F(OldText, StaysWhereItIsWithItsLeaders)
{
    for (const int version : {1, 5, 7})
        for (const int angle : {0, 180, 200}) {
            const KOVIDrwText_var text = KOVIAnnBaseFactory_var(view_)->CreateDrwText(10, 20, "bush\nof steel");
            KOVIDrwTextProperties_var(text)->SetAnchorPoint(
                KOVDrwAnchorPoint(KOVAnchorTypeLetters + int(KOVAnchorBottomRight)));
            text->SetOrientation(angle);
            // The view has the scale 2, with which old texts stored the lengths of their leaders' straight pieces.
            const KOVISpecAttrAccess_var attributes = text;
            const int settings = attributes->GetInteger(Keys::DrwTextTextGlobalParameter2);
            attributes->SetInteger(Keys::DrwTextTextGlobalParameter2, (settings & ~0xFF) | version);
            attributes->SetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta, {6, 14});
            KOVIProperty_var(text)->RemoveProperty("DeltaValueModes");
            KOVIDrwLeader_var leader;
            KOVIDrwEltWithLeader_var(text)->AddLeader(0, {200, 20}, KOVSymbolNone, leader);
            leader->SetAnchorPoint(2);

            KOVMathPoint2D before[4], after[4];
            text->GetTextBox(before[0], before[1], before[2], before[3]);
            const KOVMathPoint2D start = leader->GetPoint(0);
            EXPECT_EQ(KOVIDibUpgrade_var(text)->Upgrade(0), S_OK);
            text->GetTextBox(after[0], after[1], after[2], after[3]);
            // Just the middle between two corners has to stay, so the box may change its size
            // around it: corners (0, 0) and (4, 2) may become (-1, 0) and (5, 2), as both pairs
            // have the middle (2, 1).
            EXPECT_LT(after[0].GetMiddle(after[3]).DistanceTo(before[0].GetMiddle(before[3])), 1e-3)
                << version << " at " << angle;
            EXPECT_LT(leader->GetPoint(0).DistanceTo(start), 1e-3) << version << " at " << angle;
        }
}

TEST_F(OldText, KeepsLeadersWholeThatCrossIt)
{
    for (const int version : {8, 25, 28}) {
        const KOVIDrwText_var text = KOVIAnnBaseFactory_var(view_)->CreateDrwText(10, 20, "bush\nof steel");
        const KOVISpecAttrAccess_var attributes = text;
        const int settings = attributes->GetInteger(Keys::DrwTextTextGlobalParameter2);
        attributes->SetInteger(Keys::DrwTextTextGlobalParameter2, (settings & ~0xFF) | version);
        KOVIDrwLeader_var leader;
        KOVIDrwEltWithLeader_var(text)->AddLeader(0, {-200, 90}, KOVSymbolNone, leader);
        leader->SetAnchorPoint(2);
        auto draw = [&] {
            // Without this, BuildRep could hand back the representation made before the upgrade,
            // and the comparison would prove nothing.
            KOVI2DGeoVisu_var(text)->SetRepNotUpToDate();
            return KOVMakeSVG({KOVI2DGeoVisu_var(text)->BuildRep(), 420, 297});
        };
        const std::string before = draw();
        EXPECT_EQ(KOVIDibUpgrade_var(text)->Upgrade(0), S_OK);
        // Comparing inside EXPECT_TRUE keeps a failure short: it prints the version and not two
        // whole drawings.
        EXPECT_TRUE(draw() == before) << version;
    }
}

TEST_F(OldText, KeepsItsUnderlineAndItsFrame)
{
    for (const int version : {12, 27, 28})
        for (const KOVDrwFrameType frame : {KOVFrameNone, KOVFrameRightFlag, KOVFrameBothFlag, KOVFrameOblong}) {
            const KOVIDrwText_var text = KOVIAnnBaseFactory_var(view_)->CreateDrwText(10, 20, "bush of steel");
            KOVIDrwTextProperties_var(text)->SetFontSize(7);
            KOVIDrwTextProperties_var(text)->SetFrameType(frame);
            KOVIDrwTextProperties_var(text)->SetFrameMargin(4, 3);
            // Only the text without a frame is underlined, which relies on KOVFrameNone being 0.
            // Characters count from 1 and the end is included, so 1 to 4 is "bush".
            if (!frame) text->SetParameterOnSubString(PropertyUnderline, 1, 4, 1);
            // A colour and a width set on purpose make the lines differ from plain ones, so an
            // upgrade that dropped these properties would change the drawing.
            KOVVisPropertiesValues look;
            look.SetColor(255, 0, 0);
            look.SetWidth(3);
            KOVIVisProperties_var(text)->SetPropertiesAtt(look, KOVVPAllLineProperties, KOVGeometryLine, KOVPartBody);
            const KOVISpecAttrAccess_var attributes = text;
            const int settings = attributes->GetInteger(Keys::DrwTextTextGlobalParameter2);
            attributes->SetInteger(Keys::DrwTextTextGlobalParameter2, (settings & ~0xFF) | version);
            auto draw = [&] {
                KOVI2DGeoVisu_var(text)->SetRepNotUpToDate();
                return KOVMakeSVG({KOVI2DGeoVisu_var(text)->BuildRep(), 420, 297});
            };
            const std::string before = draw();
            EXPECT_EQ(KOVIDibUpgrade_var(text)->Upgrade(0), S_OK);
            EXPECT_TRUE(draw() == before) << version << " frame " << frame;
            int renewed = 0;
            KOVIDrwPrivateText_var(text)->GetVersion(renewed);
            // The upgrade need not reach KOVSince::Current here; any version from LeadersApart on
            // will do.
            EXPECT_GE(renewed, KOVSince::LeadersApart) << "it can do what new ones can";
        }
}

TEST_F(OldText, StandsInItsSymbolAsItDid)
{
    KOVIAnn2DSymbol_var symbol;
    KOVIAnnBaseFactory_var(view_)->CreateSymbolFromReference(nullptr, {30, 40}, symbol);
    KOVIDrwAnnotation_var(symbol)->SetOrientation(30);
    const KOVIDrwText_var text = KOVIAnnBaseFactory_var(symbol->GetContent())->CreateDrwText(10, 20, "bush");
    text->SetOrientationReference(0); // by the sheet, which texts up to version 22 didn't see from there
    const KOVISpecAttrAccess_var attributes = text;
    const int settings = attributes->GetInteger(Keys::DrwTextTextGlobalParameter2);
    attributes->SetInteger(Keys::DrwTextTextGlobalParameter2, (settings & ~0xFF) | 22);
    KOVMathPoint2D before[4], after[4];
    text->GetTextBox(before[0], before[1], before[2], before[3]);
    EXPECT_EQ(KOVIDibUpgrade_var(text)->Upgrade(0), S_OK);
    text->GetTextBox(after[0], after[1], after[2], after[3]);
    // Each corner is compared, not just a middle, because a text that turned by the symbol's 30
    // degrees about its own middle would otherwise pass.
    for (int i = 0; i < 4; ++i) EXPECT_LT(after[i].DistanceTo(before[i]), 1e-3) << i;
}

// --- the update command

/// An annotation of a status.
class Annotation : public KOVDrwAnnotationUpdateAdapter {
public:
    Annotation(int status, HRESULT answer) : status_(status), answer_(answer) {}
    using KOVDrwAnnotationUpdateAdapter::DoGetFeatureUpToDateStatus;
    using KOVDrwAnnotationUpdateAdapter::DoUpdateFeature;

protected:
    // The comma operator writes status first and then returns answer_, so the status is filled in
    // even when the answer is a failure.
    HRESULT DoGetUpToDateStatus(int& status) override { return status = status_, answer_; }
    // KOV_S_NOVALUE differs from the other results in the cases below, so finding it there shows
    // that AnnotationUpdate passes on what this method returned.
    HRESULT DoAnnotationUpdate() override { return Note("updated"), KOV_S_NOVALUE; }

private:
    const int status_;
    const HRESULT answer_;
};

TEST(UpdateCommand, UpdatesWhatIsOutOfDate)
{
    const struct {
        int status;
        HRESULT answer, result;
        const char* log;
    } cases[] = {{1, S_OK, S_FALSE, ""},
                 {2, S_OK, KOV_S_NOVALUE, "updated "},
                 {-1, S_OK, S_FALSE, ""},
                 {2, E_FAIL, E_UNEXPECTED, ""}};
    // Empties the log of what earlier tests may have left, since the first case expects nothing in
    // it.
    TakeLog();
    for (const auto& each : cases) {
        const KOVHandle<Annotation> annotation(new Annotation(each.status, each.answer));
        int status = 0;
        EXPECT_EQ(annotation->IsAnnotationUpToDate(status), each.answer);
        EXPECT_EQ(status, each.status);
        const KOVCheckLog log;
        // Status 2 alone leads to an update, and only if the query succeeded: with E_FAIL the same
        // status gives E_UNEXPECTED and an empty log. For 1 and -1 the result is S_FALSE and
        // nothing runs.
        EXPECT_EQ(annotation->AnnotationUpdate(), each.result);
        EXPECT_EQ(TakeLog(), each.log);
    }
}

TEST(UpdateCommand, AsksFeatures)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVISpecObject_var text = drawing->GetContainer()->CreateFeature("DrwText");
    const KOVHandle<Annotation> annotation(new Annotation(0, S_OK));
    int status = 0;
    // The answer comes from the feature and not from the annotation, whose own status is 0: a new
    // text reports 2, and 1 once it has been updated.
    EXPECT_EQ(annotation->DoGetFeatureUpToDateStatus(text.GetObject(), status), S_OK);
    EXPECT_EQ(status, 2);
    EXPECT_EQ(annotation->DoUpdateFeature(text.GetObject()), S_OK);
    EXPECT_EQ(annotation->DoGetFeatureUpToDateStatus(text.GetObject(), status), S_OK);
    EXPECT_EQ(status, 1);
    const KOVCheckLog log;
    // A document is no feature, so the query fails and also sets status back to 0; the 1 from the
    // call before doesn't survive.
    EXPECT_EQ(annotation->DoGetFeatureUpToDateStatus(drawing.GetObject(), status), E_UNEXPECTED);
    EXPECT_EQ(status, 0);
    EXPECT_EQ(annotation->DoUpdateFeature(nullptr), E_UNEXPECTED);
}

} // namespace
