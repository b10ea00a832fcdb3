/*
 * Tests proxies, which show an annotation of one view in another, either flat on a sheet or
 * hanging in space. The factory creates an annotation together with its first proxy in space;
 * proxies on paper are made from that one and share its annotation. The annotation counts its
 * proxies, and this count, together with how the annotation came about, decides whether it goes
 * with the last of them. The tests follow this through creation, updates, copies and deletion, and
 * compare drawings as SVG text or by their matrices and boxes.
 */
#include "ExpectNear.h"
#include "GetString.h"
#include "KOV3DRep.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnProxyFactory.h"
#include "KOVCheck.h"
#include "KOVDrawingDitto.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DProxy.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnn3DProxy.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnPrivateModel.h"
#include "KOVIAnnProxyFactory.h"
#include "KOVIAnnProxyModel.h"
#include "KOVIAnnTableFactory.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIBuild.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftText.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVIEventPublisher.h"
#include "KOVIMBDView.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVNotification.h"
#include "KOVOsmCloningService.h"
#include "KOVPlacement.h"
#include "KOVPrint.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "StubKOVIAnnTextFactory.h"
#include "TestDrawing.h"
#include "TIEDIFI3DVisu.h"
#include "TIEDIFI3DVisuLayoutContext.h"

// Types that fail in one way each, so that creation can be stopped at different steps. The macros
// after the fixture take the table factory from BareView, give FaultyView the text factory
// FaultyTexts, and give Unbuildable the build that fails.
KOV_TEST_TYPE(BareView, "DifMBDApplicativeView")
KOV_TEST_TYPE(FaultyView, "DifMBDApplicativeView")
KOV_TEST_TYPE(Unbuildable, "DrwText")

namespace {

// Hands out a text that exists but can't be built, so the failure comes after the factory has
// reported success.
class FaultyTexts : public StubKOVIAnnTextFactory<> {
public:
    using StubKOVIAnnTextFactory::StubKOVIAnnTextFactory;
    HRESULT CreateText(const KOVMathPoint2D&, KOVBaseUnknown_var& text) override
    {
        // The feature is created in the container of the view, so whoever asked for the text has
        // to remove it again when the build fails.
        text = KOVISpecObject_var(this)->GetFeatContainer()->CreateFeature(Unbuildable);
        return S_OK;
    }
};

class NoBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    // Anything but 0 is a failure, as with the updates that the tests expect to return 0.
    int Build() override { return 1; }
};

/// A view of a model, in which what is shown stands, and two views on the sheet that show it.
class Proxies : public TestDrawing {
protected:
    // One call creates both: the text in model_ and the proxy in capture_, with a count of 1. The
    // two ratios place the proxy and are checked again by the tests.
    KOVIAnn3DProxy_var MakeText(const char* string) const
    {
        KOVIAnn3DProxy_var proxy;
        EXPECT_EQ(factory_->CreateAnn3DProxyText(0.5, 0.25, model_, proxy), S_OK);
        KOVIDftText_var(GetShown(proxy))->SetString(string);
        return proxy;
    }
    // Takes the proxy in space, not the annotation, and the new one shows the same annotation. A
    // test also uses it for the proxy of a table.
    KOVIAnn2DProxy_var ShowOnPaper(const KOVIAnn3DProxy_var& shown, const KOVMathPoint2D& place) const
    {
        KOVIAnn2DProxy_var proxy;
        EXPECT_EQ(factory_->CreateAnn2DProxyText(place.GetX(), place.GetY(), shown, proxy), S_OK);
        return proxy;
    }
    // Makes an ordinary text without a proxy, whose count starts at 0.
    static KOVISpecObject_var AddNote(const KOVISpecObject_var& place, const char* string)
    {
        KOVBaseUnknown_var text;
        EXPECT_EQ(KOVIAnnTextFactory_var(place)->CreateText({7, 11}, text), S_OK);
        KOVIDftText_var(text)->SetString(string);
        return text;
    }
    /// What a representation in space shows in its plane.
    static KOV2DBagRep_var GetFlatRep(KOVRep_var rep)
    {
        while (const auto* bag = KOVSysDynamicCast<KOV3DBagRep>(rep.GetObject())) rep = bag->GetChildren().GetAt(1);
        // By now rep is the first thing on the way down that isn't a 3D bag. If it isn't a 2D bag
        // either, the result is null.
        return KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
    }
    // A template because proxies on paper and in space have separate interfaces. GetProxyOf
    // returns S_OK even when the annotation is gone, and then the handle is null.
    template <class Proxy> static KOVISpecObject_var GetShown(const KOVHandle<Proxy>& proxy)
    {
        KOVIDrwAnnotation_var annotation;
        EXPECT_EQ(proxy->GetProxyOf(annotation), S_OK);
        return annotation;
    }
    // Reads the stored attribute by its name and so doesn't depend on the getters of the proxy.
    static double Get(const KOVISpecAttrAccess_var& feature, const char* attribute)
    {
        return feature->GetDouble(feature->GetAttrKey(attribute));
    }
    // The attribute holds a number, not a flag: it goes up with each proxy and is 0 when none
    // shows the annotation.
    static int CountProxies(const KOVISpecAttrAccess_var& annotation)
    {
        return annotation->GetInteger(annotation->GetAttrKey("TagAsReference"));
    }
    // Gives null if nothing could be built, which is how the tests see that a proxy has lost its
    // annotation.
    static KOV2DBagRep_var Print(const KOVBaseUnknown_var& object)
    {
        const KOVRep_var rep = KOVIDibPrintGeoVisu_var(object)->BuildRep();
        return KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
    }
    // Adds the representation to a fresh page, so that a single object can be drawn and compared
    // just like a whole view.
    static std::string MakeSvg(const KOVRep_var& rep)
    {
        const KOV2DBagRep_var page(new KOV2DBagRep);
        page->AddChild(rep);
        return KOVMakeSVG({page, 420, 297});
    }
    /// What a view looks like on paper.
    static std::string PrintSvg(const KOVISpecObject_var& view) { return MakeSvg(Print(view)); }

    // The two views play different parts: annotations made by the factory stand in model_, their
    // proxies in capture_.
    const KOVISpecObject_var model_ = Make("DifMBDApplicativeView"),
                             capture_ = drawing_->CreateView(sheet_, "Capture", 30, 20, 4, "DifCaptureApplicativeView");
    // Initialised from capture_, so it has to be declared after it, and what it creates gets
    // capture_ as its father.
    const KOVIAnnProxyFactory_var factory_ = capture_;
};

} // namespace

KOV_MASK(KOVIAnnTableFactory, BareView)
KOV_BOA(KOVIAnnTextFactory, FaultyTexts, FaultyView)
KOV_BOA(KOVIBuild, NoBuild, Unbuildable)

TEST_F(Proxies, AreMadeWithWhatTheyShow)
{
    const KOVIAnn3DProxy_var inSpace = MakeText("note");
    const KOVISpecObject_var text = GetShown(inSpace);
    EXPECT_TRUE(text->GetFather() == model_);
    EXPECT_TRUE(KOVISpecObject_var(inSpace)->GetFather() == capture_);
    EXPECT_EQ(Get(inSpace, "LeftRatio"), 0.5);
    EXPECT_EQ(Get(inSpace, "TopRatio"), 0.25);
    int version = 0, current = 0;
    KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(current);
    EXPECT_EQ(KOVIAnnProxyModel_var(inSpace)->GetVersion(version), S_OK);
    EXPECT_EQ(version, current);
    // The proxy in space is the first to count; the one on paper then makes it 2.
    EXPECT_EQ(CountProxies(text), 1);

    const KOVIAnn2DProxy_var onPaper = ShowOnPaper(inSpace, {30, 40});
    EXPECT_TRUE(GetShown(onPaper) == text);
    EXPECT_EQ(Get(onPaper, "xPos"), 30);
    EXPECT_EQ(Get(onPaper, "yPos"), 40);
    EXPECT_EQ(CountProxies(text), 2);

    KOVIAnn3DProxy_var ofTable;
    // The texts fill the table row by row. With 3 columns, row 2 column 1 is text (2 - 1) * 3 + 1
    // = 4, which is "d".
    ASSERT_EQ(factory_->CreateAnn3DProxyTable(0, 1, model_, 2, 3, {"a", "b", "c", "d", "e", "f"}, ofTable), S_OK);
    const KOVIDrwTable_var table = GetShown(ofTable);
    KOVBaseUnknown_var cell;
    ASSERT_EQ(table->GetCell(2, 1, cell), S_OK);
    EXPECT_EQ(GetString(cell), "d");
    KOVIAnn2DProxy_var tableOnPaper;
    EXPECT_EQ(factory_->CreateAnn2DProxyTable(1, 2, ofTable, tableOnPaper), S_OK);
    EXPECT_TRUE(Print(tableOnPaper));

    // An application may also put one into an ordinary view.
    KOVIAnn2DProxy_var inView;
    EXPECT_EQ(KOVAnnProxyFactory(view_.GetObject()).CreateAnn2DProxyText(1, 2, inSpace, inView), S_OK);
    EXPECT_TRUE(KOVISpecObject_var(inView)->GetFather() == view_);
}

// Here the text shows the view in its frame, the view contains the proxy, and the proxy shows the
// text. Updating and printing have to stop somewhere in this circle.
TEST_F(Proxies, OfATextThatShowsTheirViewEndThere)
{
    const KOVIAnn3DProxy_var shown = MakeText("note");
    KOVIAnn2DProxy_var proxy;
    EXPECT_EQ(KOVAnnProxyFactory(view_.GetObject()).CreateAnn2DProxyText(1, 2, shown, proxy), S_OK);
    // Taken before the circle is closed, to compare with the larger drawing afterwards.
    const std::size_t before = PrintSvg(view_).size();
    EXPECT_EQ(KOVIAnnFrameContentManager_var(GetShown(shown))->SetFrameContent(view_, KOVFrameContentLink), S_OK);
    AddNote(view_, "beside");
    sheet_->Update();
    const std::string printed = PrintSvg(view_);
    EXPECT_GT(printed.size(), before);
    // A second print has to give the same, so whatever stops the circle must not leave a mark that
    // changes the next one.
    EXPECT_EQ(printed, PrintSvg(view_));
}

// A creation that fails has to take back the annotation as well as the proxy, so the number of
// features is compared each time.
TEST_F(Proxies, LeaveNothingBehindWhenTheyCantBeMade)
{
    const int before = container_->GetNumberOfFeatures();
    // Collects the failed checks that these calls bring about.
    const KOVCheckLog log;
    KOVIAnn2DProxy_var flat;
    KOVIAnn3DProxy_var spatial;
    EXPECT_EQ(factory_->CreateAnn2DProxyText(1, 2, nullptr, flat), E_UNEXPECTED);
    EXPECT_EQ(factory_->CreateAnn3DProxyText(0, 0, nullptr, spatial), E_UNEXPECTED);
    // The text was created for this proxy and goes with it, so the number of features is back to
    // what it was. The deleted proxy then gives the same error as none at all.
    const KOVIAnn3DProxy_var gone = MakeText("");
    KOVAnnModelToolbox::DeleteSpec(gone.GetObject());
    EXPECT_EQ(factory_->CreateAnn2DProxyText(1, 2, gone, flat), E_UNEXPECTED);
    // A ratio has to lie between 0 and 1. The error differs from that for a missing view,
    // E_UNEXPECTED.
    EXPECT_EQ(factory_->CreateAnn3DProxyText(0, HUGE_VAL, model_, spatial), E_INVALIDARG);
    EXPECT_EQ(factory_->CreateAnn3DProxyTable(HUGE_VAL, 0, model_, 1, 1, {"a"}, spatial), E_INVALIDARG);
    // Two rows of two columns need 4 texts, and there is one.
    EXPECT_EQ(factory_->CreateAnn3DProxyTable(0, 0, model_, 2, 2, {"one"}, spatial), E_UNEXPECTED) << "too few texts";
    EXPECT_EQ(container_->GetNumberOfFeatures(), before);

    // The view itself is a new feature, hence one more than before; the failed call must add
    // nothing to it.
    const KOVISpecObject_var bare = Make(BareView);
    EXPECT_EQ(factory_->CreateAnn3DProxyTable(0, 0, bare, 1, 1, {"one"}, spatial), E_UNEXPECTED);
    EXPECT_EQ(container_->GetNumberOfFeatures(), before + 1);

    // Two more than before are the bare view and this one. The text that couldn't be built must
    // not be among them.
    const KOVISpecObject_var faulty = Make(FaultyView);
    EXPECT_EQ(factory_->CreateAnn3DProxyText(0, 0, faulty, spatial), E_FAIL) << "its text can't be built";
    EXPECT_EQ(container_->GetNumberOfFeatures(), before + 2);
    // No call has succeeded, so neither handle may have been set on the way.
    EXPECT_FALSE(flat || spatial);
}

TEST_F(Proxies, FollowTheirAnnotationInOneUpdate)
{
    const KOVIAnn3DProxy_var inSpace = MakeText("before");
    const KOVISpecObject_var text = GetShown(inSpace), proxy = ShowOnPaper(inSpace, {3, 4});
    EXPECT_EQ(sheet_->Update(), 0);
    EXPECT_TRUE(proxy->IsUpToDate());
    EXPECT_NE(PrintSvg(capture_).find("before"), std::string::npos);

    // The copy shows the same text as the proxy it was made from, so it has to hear of changes
    // too, without having been made by the factory.
    const KOVISpecObject_var copy = KOVOsmCloningService::SimpleClone(proxy, container_);
    for (const KOVISpecObject_var& each : {proxy, copy})
        KOVIModelEvents_var(each)->GetDispatcher()->AddCallback(
            each, KOVModelConnexion,
            [](const char*, KOVBaseUnknown*, const KOVNotification* told, int) { Note(told->IsA()); });
    // Empties the log, so that what follows is due to the new string alone.
    TakeLog();
    KOVIDftText_var(text)->SetString("after");
    // Nothing was done to the proxy itself; it is out of date because its text is.
    EXPECT_FALSE(proxy->IsUpToDate());
    EXPECT_EQ(sheet_->Update(), 0);
    // The text isn't in the view being updated but in model_, so the update has to reach it
    // through the proxy, and in the right order: first the text, then its proxies.
    EXPECT_TRUE(proxy->IsUpToDate() && text->IsUpToDate());
    // One entry for the proxy and one for its copy. The proxy in space has no callback here.
    EXPECT_EQ(TakeLog(), "KOVModify KOVModify ") << "both hear of the change";
    const std::string page = PrintSvg(capture_);
    EXPECT_NE(page.find("after"), std::string::npos);
    // The old string has to be gone, not just joined by the new one.
    EXPECT_EQ(page.find("before"), std::string::npos);
}

// The change is made to a cell, one level below the annotation that the proxy knows, and has to be
// passed on from there.
TEST_F(Proxies, FollowTheCellsOfTheirTable)
{
    KOVIAnn3DProxy_var inSpace;
    ASSERT_EQ(factory_->CreateAnn3DProxyTable(0, 0, model_, 1, 2, {"a", "b"}, inSpace), S_OK);
    const KOVISpecObject_var proxy = ShowOnPaper(inSpace, {3, 4});
    sheet_->Update();
    KOVBaseUnknown_var cell;
    // Row 1, column 2 is the cell with "b".
    KOVIDrwTable_var(GetShown(inSpace))->GetCell(1, 2, cell);
    KOVIDftText_var(cell)->SetString("other");
    EXPECT_FALSE(proxy->IsUpToDate());
    EXPECT_EQ(sheet_->Update(), 0);
    EXPECT_NE(PrintSvg(capture_).find("other"), std::string::npos);
}

TEST_F(Proxies, SurviveTheirAnnotationAndSaySo)
{
    const KOVIAnn3DProxy_var inSpace = MakeText("note");
    const KOVIAnn2DProxy_var onPaper = ShowOnPaper(inSpace, {3, 4});
    KOVIModelEvents_var(onPaper)->GetDispatcher()->AddCallback(
        onPaper, KOVModelConnexion,
        [](const char*, KOVBaseUnknown*, const KOVNotification* told, int) { Note(told->IsA()); });
    TakeLog();
    // This deletes the annotation itself, not a proxy, so its count doesn't hold it back.
    EXPECT_EQ(KOVAnnModelToolbox::DeleteSpec(GetShown(inSpace).GetObject()), S_OK);
    // Tells that the annotation has gone. The proxy that reports it lives on, as the next check
    // shows.
    EXPECT_EQ(TakeLog(), "KOVDelete ");

    EXPECT_FALSE(inSpace.IsNull() || onPaper.IsNull());
    EXPECT_FALSE(GetShown(inSpace) || GetShown(onPaper));
    {
        // Without an annotation each of the three calls fails one check. The log lasts for this
        // block, so that it counts just those.
        const KOVCheckLog log;
        EXPECT_FALSE(Print(onPaper));
        EXPECT_FALSE(DIFI3DVisuLayoutContext_var(onPaper)->BuildRep());
        EXPECT_FALSE(DIFI3DVisu_var(inSpace)->BuildRep());
        EXPECT_EQ(log.GetFailures().size(), 3u);
    }
    EXPECT_EQ(sheet_->Update(), 0);
    // A proxy that has lost its annotation can still be deleted like any other.
    EXPECT_EQ(KOVAnnModelToolbox::DeleteSpec(onPaper.GetObject()), S_OK);

    // One that shows nothing still makes others, which show nothing either.
    EXPECT_FALSE(GetShown(ShowOnPaper(inSpace, {5, 6})));
}

// An annotation made by the factory lives as long as something shows it. The count goes 3, 2, 1
// and then the text is deleted.
TEST_F(Proxies, TakeTheirAnnotationAlongWithTheLast)
{
    const KOVIAnn3DProxy_var inSpace = MakeText("note");
    const KOVIAnn2DProxy_var onPaper = ShowOnPaper(inSpace, {3, 4});
    const KOVISpecObject_var text = GetShown(inSpace);
    // Cloning a proxy alone leaves it with the same text and counts as one more: in space, on
    // paper and the copy make 3.
    const KOVISpecObject_var copy = KOVOsmCloningService::SimpleClone(onPaper, container_);
    ASSERT_TRUE(GetShown(KOVIAnn2DProxy_var(copy)) == text);
    EXPECT_EQ(CountProxies(text), 3);

    // The proxy with which the text was created has no special part; the others keep the text
    // alive.
    KOVAnnModelToolbox::DeleteSpec(inSpace.GetObject());
    EXPECT_TRUE(GetShown(onPaper) == text);
    EXPECT_TRUE(Print(onPaper));
    KOVAnnModelToolbox::DeleteSpec(onPaper.GetObject());
    // A handle becomes null when its object is deleted, so the count may be read only after this
    // check.
    ASSERT_FALSE(text.IsNull());
    EXPECT_EQ(CountProxies(text), 1);
    EXPECT_TRUE(KOVIAnnPrivateModel_var(text)->IsTaggedAsReference()) << "the copy shows it";
    KOVAnnModelToolbox::DeleteSpec(copy.GetObject());
    EXPECT_TRUE(text.IsNull());
}

// An annotation that already stood by itself when a proxy took it must stay when the last proxy
// goes. This holds for views of the same drawing, for the view of the proxies and for another
// document.
TEST_F(Proxies, LeaveWhatWasThereBeforeThem)
{
    const KOVDrawingDocument_var elsewhere(new KOVDrawingDocument);
    const KOVISpecObject_var foreign = elsewhere->CreateView(elsewhere->CreateSheet("", 100, 100), "", 0, 0);
    for (const KOVISpecObject_var& place : {view_, capture_, foreign}) {
        const KOVISpecObject_var note = AddNote(place, "note"), another = AddNote(place, "another");
        const KOVIAnn3DProxy_var inSpace = MakeText("made for it");
        const KOVISpecObject_var made = GetShown(inSpace);
        // These two are added without the factory and show nothing until SetProxyOf.
        const KOVIAnnProxyModel_var first = Add("Ann2DProxyText", capture_), second = Add("Ann3DProxyText", capture_);
        // With the next line note counts 2, although no proxy created it.
        first->SetProxyOf(note);
        second->SetProxyOf(note);
        // The proxy leaves the text that was made for it, which drops to 0 but stays, as no proxy
        // was deleted.
        KOVIAnnProxyModel_var(inSpace)->SetProxyOf(another);
        KOVAnnModelToolbox::DeleteSpec(first.GetObject());
        // After first was deleted, note counted 1. Now second moves on to made, so note drops to 0
        // and made rises to 1 again.
        second->SetProxyOf(made);
        KOVAnnModelToolbox::DeleteSpec(inSpace.GetObject());
        // The last proxy of made goes, but made stays, because it had been without any proxy for a
        // while and so counts as standing alone.
        KOVAnnModelToolbox::DeleteSpec(second.GetObject());
        EXPECT_FALSE(note.IsNull() || another.IsNull());
        EXPECT_FALSE(made.IsNull()) << "it stood alone before it was shown again";
        EXPECT_EQ(CountProxies(note), 0);
        EXPECT_EQ(CountProxies(another), 0);
    }
}

/// They point at nothing in the view of a proxy.
TEST_F(Proxies, LeaveLeadersToTheirAnnotation)
{
    const KOVISpecObject_var note = AddNote(view_, "note");
    const KOVIDftElementWithLeader_var leaders = note;
    KOVIDftLeader_var leader;
    // The leader is added before any proxy exists, so they have to leave it out of what they show.
    ASSERT_EQ(leaders->AddLeader(0, {70, 60}, leader, KOVSymbolFilledArrow), S_OK);
    const KOVIAnnProxyModel_var flat = Add("Ann2DProxyText", capture_), spatial = Add("Ann3DProxyText", capture_);
    flat->SetProxyOf(note);
    spatial->SetProxyOf(note);
    sheet_->Update();
    // The leader is the part of this drawing with strokes, so looking for "stroke-width" tells
    // whether it was drawn.
    const std::string own = MakeSvg(Print(note)), shown = MakeSvg(Print(flat));
    EXPECT_NE(own.find("stroke-width"), std::string::npos);
    EXPECT_EQ(shown.find("stroke-width"), std::string::npos) << shown;
    EXPECT_EQ(MakeSvg(GetFlatRep(DIFI3DVisu_var(spatial)->BuildRep())).find("stroke-width"), std::string::npos);
    // The proxies must not have taken the leader out of the picture that the annotation has
    // itself.
    EXPECT_EQ(MakeSvg(Print(note)), own);

    int count = 0;
    EXPECT_EQ(leaders->GetNbLeader(count), S_OK);
    EXPECT_EQ(count, 1);
    // Being shown by proxies doesn't stop the annotation from gaining and losing leaders.
    EXPECT_EQ(leaders->AddLeader(0, {-70, 60}, leader, KOVSymbolFilledArrow), S_OK);
    EXPECT_EQ(leaders->RemoveLeader(1), S_OK);
}

TEST_F(Proxies, GoWithTheViewThatTheyShareWithTheirAnnotation)
{
    KOVBaseUnknown_var text;
    // The text stands in the view of its proxies, unlike those from the factory, so one deletion
    // takes them all.
    KOVIAnnTextFactory_var(capture_)->CreateText({1, 2}, text);
    for (int i = 0; i < 2; ++i) // before and after the text
        EXPECT_EQ(KOVIAnnProxyModel_var(Add("Ann2DProxyText", capture_))->SetProxyOf(text), S_OK);
    // Within this one call the text and its proxies go one after another, and none may depend on
    // another still being there.
    sheet_->RemoveComponent(capture_);
    EXPECT_TRUE(text.IsNull() && capture_.IsNull());
    sheet_->Update();
}

TEST_F(Proxies, CanShowSomethingElse)
{
    // The proxies in space are dropped here as handles, but they stay in the document and count 1
    // for each text.
    const KOVISpecObject_var first = GetShown(MakeText("first")), second = GetShown(MakeText("second"));
    const KOVIAnnProxyModel_var proxy = Add("Ann2DProxyText", capture_);
    EXPECT_EQ(proxy->SetProxyOf(first), S_OK);
    // Setting the same annotation again must not count it twice.
    EXPECT_EQ(proxy->SetProxyOf(first), S_OK);
    EXPECT_EQ(CountProxies(first), 2) << "each proxy counts once";
    // Moves the count along with the proxy: first goes from 2 to 1, second from 1 to 2.
    EXPECT_EQ(proxy->SetProxyOf(second), S_OK);
    EXPECT_EQ(CountProxies(first), 1);
    EXPECT_EQ(CountProxies(second), 2);

    const KOVCheckLog log;
    const KOVISpecObject_var gone = Add("DrwText");
    // The handle is null from here on, so the next two calls amount to the same.
    KOVAnnModelToolbox::DeleteSpec(gone.GetObject());
    EXPECT_EQ(proxy->SetProxyOf(gone), E_UNEXPECTED);
    EXPECT_EQ(proxy->SetProxyOf(nullptr), E_UNEXPECTED);
    KOVIDrwTable_var table;
    KOVBaseUnknown_var cell;
    KOVIAnnTableFactory_var(view_)->CreateTable({7, 11}, 1, 1, {"a"}, table);
    table->GetCell(1, 1, cell);
    // None of these can be shown by a proxy. The cell is refused too, since it belongs to its
    // table and doesn't stand by itself.
    for (const KOVBaseUnknown_var& other : {KOVBaseUnknown_var(geometry_.AddLine({1, 2}, {3, 4})),
                                            KOVBaseUnknown_var(view_), KOVBaseUnknown_var(proxy), cell})
        EXPECT_EQ(proxy->SetProxyOf(other), E_FAIL) << other->IsA();
    KOVBaseUnknown_var shown;
    EXPECT_EQ(proxy->GetProxyOf(shown), S_OK);
    // The refused calls must leave the proxy with what it showed before.
    EXPECT_TRUE(shown == second);
}

/// Neither updates nor drawings go round in circles.
TEST_F(Proxies, CanLieInWhatTheyShow)
{
    KOVIAnn2DSymbol_var symbol;
    ASSERT_EQ(KOVIAnnBaseFactory_var(capture_)->CreateSymbolFromReference(nullptr, {1, 2}, symbol), S_OK);
    const KOVISpecObject_var content = symbol->GetContent();
    KOVDrawingGeometry(content).AddLine({0, 0}, {5, 5});
    // The first lies inside the symbol that it shows, which closes a circle; the second reaches
    // the same circle from outside.
    const KOVIAnnProxyModel_var within = Add("Ann2DProxyText", content), beside = Add("Ann2DProxyText", capture_);
    EXPECT_EQ(within->SetProxyOf(symbol), S_OK);
    EXPECT_EQ(beside->SetProxyOf(symbol), S_OK);
    sheet_->Update();
    EXPECT_TRUE(Print(within));
    EXPECT_TRUE(Print(beside));

    KOVBaseUnknown_var text;
    KOVIAnnTextFactory_var(view_)->CreateText({7, 11}, text);
    KOVIDftText_var(text)->SetString("note");
    // Now it shows a text from another view, so the circle is open and the text can appear within
    // the symbol.
    EXPECT_EQ(within->SetProxyOf(text), S_OK);
    within->SetPosition(-7, 9);
    sheet_->Update();
    // The first is the symbol as it is printed, the second as it is on screen.
    const std::string printed = MakeSvg(Print(symbol)), shown = MakeSvg(KOVI2DGeoVisu_var(symbol)->GiveRep());
    // In SVG the string stands between tags, hence the brackets.
    EXPECT_NE(printed.find(">note<"), std::string::npos) << "printed with the symbol that it lies in";
    // Takes 20 characters from the start of the first path, which hold where the line begins. If
    // it begins elsewhere in print, the symbol has been moved. There has to be a path, as substr
    // throws if find has none.
    const std::string line = shown.substr(shown.find(" d=\"M"), 20);
    EXPECT_NE(printed.find(line), std::string::npos) << "which doesn't make way for it:\n" << shown << printed;
}

TEST_F(Proxies, DontCountForACopyOfTheirAnnotation)
{
    const KOVIAnn3DProxy_var inSpace = MakeText("note");
    const KOVISpecObject_var text = GetShown(inSpace);
    KOVIDrwLeader_var leader;
    EXPECT_EQ(KOVIDrwEltWithLeader_var(text)->AddLeader(1, {3, 4}, KOVSymbolFilledArrow, leader), S_FALSE);
    // Copies the text without its proxy. The copy starts at 0 and isn't tagged, and the original
    // keeps its 1.
    const KOVISpecObject_var copy = KOVOsmCloningService::SimpleClone(text, container_);
    EXPECT_FALSE(KOVIAnnPrivateModel_var(copy)->IsTaggedAsReference());
    EXPECT_EQ(CountProxies(text), 1);

    KOVOsmCloningService both;
    // Now both are copied in one go, so the new proxy has to show the new text and not the old
    // one.
    ASSERT_EQ(both.OpenTransaction(text, text), S_OK);
    both.AddFeatureToClone(text, container_);
    both.AddFeatureToClone(inSpace, container_);
    ASSERT_EQ(both.Clone(), S_OK);
    EXPECT_TRUE(GetShown(KOVIAnn3DProxy_var(both.GetClone(inSpace))) == both.GetClone(text));
    // Not 2, as it would be if the copied number and the new proxy were both counted.
    EXPECT_EQ(CountProxies(both.GetClone(text)), 1);
}

TEST_F(Proxies, ShowATextAsItLooksInItsOwnView)
{
    // Both views are scaled and turned, and so is the text.
    KOVIDftViewPositioning_var(view_)->SetPositioning(100, 50, 0.3, 2);
    KOVIDftViewPositioning_var(capture_)->SetPositioning(30, 20, -0.5, 4);
    // These lead from the coordinates of each view to those of the sheet, where the two pictures
    // can be compared.
    const KOVMathTransformation2D fromView = KOVIDibPosition2D_var(view_)->GetTransformation(),
                                  fromCapture = KOVIDibPosition2D_var(capture_)->GetTransformation();
    KOVBaseUnknown_var text;
    KOVIAnnTextFactory_var(view_)->CreateText({7, 11}, text);
    KOVIDftText_var(text)->SetString("turned");
    // The anchor is no longer where the text would start, so an offset between the two would show.
    KOVIDftTextProperties_var(text)->SetAnchorPoint(KOVAnchorBottomRight);
    KOVIDrwAnnotation_var(text)->SetOrientation(25);

    const KOVIAnnProxyModel_var model = Add("Ann2DProxyText", capture_);
    model->SetProxyOf(text);
    // A position in capture_, which is scaled and turned differently from the view of the text.
    model->SetPosition(5, -3);
    sheet_->Update();
    // The matrix of a printed object applies within its view, so that of the view comes in front
    // to get to the sheet.
    const KOVMathTransformation2D original = fromView * KOVToTransformation(Print(text)->GetMatrix()),
                                  shown = fromCapture * KOVToTransformation(Print(model)->GetMatrix());
    // On the sheet, this leads from the anchor of the text to the position of its proxy. It is all
    // that may differ between the two.
    const KOVMathVector2D way = fromCapture * KOVMathPoint2D(5, -3) - fromView * KOVMathPoint2D(7, 11);
    // Three points that aren't on one line fix the whole transformation. If each is moved by the
    // same way, size and angle are those that the text has in its own view, whatever the scale of
    // capture_.
    for (const KOVMathPoint2D& point : {KOVMathPoint2D(0, 0), {10, 0}, {0, 10}})
        ExpectNear(shown * point, original * point + way, "", 1e-3);

    // In space its anchor is where the proxy hangs.
    const KOVIAnnProxyModel_var spatial = Add("Ann3DProxyText", capture_);
    spatial->SetProxyOf(text);
    const KOVMathTransformation2D hung =
        KOVToTransformation(GetFlatRep(DIFI3DVisu_var(spatial)->BuildRep())->GetMatrix());
    // The plane of the proxy has its origin at the anchor, so the picture is moved from the
    // anchor's place on the sheet to 0, 0. The transformation of capture_ plays no part here.
    const KOVMathVector2D toOrigin = KOVMathO2D - fromView * KOVMathPoint2D(7, 11);
    for (const KOVMathPoint2D& point : {KOVMathPoint2D(0, 0), {10, 0}, {0, 10}})
        ExpectNear(hung * point, original * point + toOrigin, "", 1e-3);
}

TEST_F(Proxies, StandAtTheirPositionOnPaper)
{
    const KOVIAnn3DProxy_var inSpace = MakeText("note");
    const KOVIAnn2DProxy_var onPaper = ShowOnPaper(inSpace, {100, 50});
    // Without scale, angle or offset, coordinates in the view are those on the sheet, and the
    // position can be added directly to the box of the text.
    KOVIDftViewPositioning_var(capture_)->SetPositioning(0, 0, 0, 1);
    sheet_->Update();
    const KOV2DBoundingBox text = Print(GetShown(inSpace))->GetBoundingElement();
    // An empty box would make the comparison below meaningless.
    ASSERT_GT(text.GetWidth(), 1);
    ExpectBox(Print(onPaper)->GetBoundingElement(), {text.xmin + 100, text.xmax + 100, text.ymin + 50, text.ymax + 50});
    // Positions on paper have no limits, whereas those in space are ratios with a range.
    EXPECT_EQ(onPaper->SetPosition(-1000, 2), S_OK) << "off the sheet";
    double x = 0, y = 0;
    EXPECT_EQ(onPaper->GetPosition(x, y), S_OK);
    EXPECT_EQ(x, -1000);
    EXPECT_EQ(y, 2);
}

// A representation on screen is kept and updated, while those for proxies are built anew. Building
// them must not change or detach the one that is kept.
TEST_F(Proxies, LeaveThePictureOfTheirAnnotationAlone)
{
    KOVIDrwTable_var table;
    ASSERT_EQ(KOVIAnnTableFactory_var(view_)->CreateTable({7, 11}, 1, 2, {"a", "b"}, table), S_OK);
    const KOVIAnnProxyModel_var onPaper = Add("Ann2DProxyTable", capture_), inSpace = Add("Ann3DProxyTable", capture_);
    for (const KOVIAnnProxyModel_var& proxy : {onPaper, inSpace}) EXPECT_EQ(proxy->SetProxyOf(table), S_OK);
    sheet_->Update();
    // Attached to the view, it holds the picture that users would see, next to those that are
    // built below.
    const KOV2DViewpoint_var eye(new KOV2DViewpoint);
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(view_.GetObject(), eye), S_OK);
    const std::string before = MakeSvg(eye->GetRep());
    EXPECT_TRUE(Print(onPaper));
    EXPECT_TRUE(DIFI3DVisuLayoutContext_var(onPaper)->BuildRep());
    EXPECT_TRUE(DIFI3DVisu_var(inSpace)->BuildRep());
    EXPECT_EQ(MakeSvg(eye->GetRep()), before);
    KOVBaseUnknown_var cell;
    table->GetCell(1, 2, cell);
    // Shows that the picture still follows the table after the proxies have been built.
    KOVIDftText_var(cell)->SetString("other");
    sheet_->Update();
    EXPECT_NE(MakeSvg(eye->GetRep()).find("other"), std::string::npos);
}

TEST_F(Proxies, ArePrintedWithTheDittosOfTheirDetail)
{
    const KOVISpecObject_var detail = drawing_->CreateView(sheet_, "Detail", 0, 0, 1, "DrwDetail");
    // The proxy lies in the detail, and capture_ gets it by way of the ditto alone.
    const KOVIAnnProxyModel_var proxy = Add("Ann2DProxyText", detail);
    proxy->SetProxyOf(GetShown(MakeText("note")));
    const KOVISpecObject_var ditto = KOVDrawingDitto::Create(capture_, detail, {});
    sheet_->Update();
    EXPECT_NE(PrintSvg(ditto).find("note"), std::string::npos);
}

TEST_F(Proxies, LieOnALayerOfTheirOwn)
{
    const KOVIAnn3DProxy_var inSpace = MakeText("note");
    const KOVISpecObject_var proxy = ShowOnPaper(inSpace, {3, 4});
    // Puts the given object on a layer, hides the layer, prints, and shows it again. That last
    // step matters because the visibility of layers belongs to the manager and would otherwise
    // last beyond this call.
    auto isShownWithout = [&](const KOVIVisProperties_var& hidden) {
        constexpr unsigned Layer = 7;
        KOVVisPropertiesValues values;
        values.SetLayer(Layer);
        hidden->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
        KOVVisManager::ShowLayer(Layer, false);
        const bool isShown = PrintSvg(capture_).find("note") != std::string::npos;
        KOVVisManager::ShowLayer(Layer, true);
        return isShown;
    };
    // The layer of the annotation has no effect on its proxy. The text stays on that layer
    // afterwards, so when the note disappears in the second call, it is due to the proxy's own
    // layer.
    EXPECT_TRUE(isShownWithout(GetShown(inSpace)));
    EXPECT_FALSE(isShownWithout(proxy));
}

TEST_F(Proxies, HangBeforeAViewInSpace)
{
    const KOVIAnn3DProxy_var proxy = MakeText("note");
    // Left is just above 1, top just below 0, and the last isn't a number, which a plain
    // comparison with the limits could let through.
    for (const auto& [left, top] : {std::pair{1.01, 0.5}, {0.5, -0.01}, {std::nan(""), 0.5}})
        EXPECT_EQ(proxy->SetPosition(left, top), E_INVALIDARG);
    // Still the value from MakeText, so a refused position is not stored in part.
    EXPECT_EQ(Get(proxy, "LeftRatio"), 0.5);
    // Both ends of the range are allowed, 0 and 1, for either ratio.
    EXPECT_EQ(proxy->SetPosition(0, 1), S_OK);
    EXPECT_EQ(proxy->SetPosition(1, 0), S_OK);
    // This is the position that the projection is compared with further down.
    EXPECT_EQ(proxy->SetPosition(0.25, 0.1), S_OK);

    // Gives the child of a 3D bag that has exactly one, and null for anything else, so an
    // additional or missing node is noticed.
    auto getChild = [](const KOVRep_var& rep) {
        const auto* bag = KOVSysDynamicCast<KOV3DBagRep>(rep.GetObject());
        return bag && bag->GetChildren().Size() == 1 ? bag->GetChildren()[1] : nullptr;
    };
    // The nodes are nested, from the outside in: a group of fixed size, the projection that places
    // it, the billboard that turns it, and the plane that holds the flat drawing.
    const KOVRep_var group = DIFI3DVisu_var(proxy)->BuildRep(), projection = getChild(group),
                     billboard = getChild(projection), laid = getChild(billboard);
    ASSERT_TRUE(laid);
    EXPECT_TRUE(group->IsAKindOf("Vis3DFixedSizeNodeGroupRep") && billboard->IsAKindOf("Vis3DBillboardRep"));
    const auto* place = KOVSysDynamicCast<KOV3DProjectionBagRep>(projection.GetObject());
    ASSERT_TRUE(place);
    // The ratios are passed on unchanged, as left and top.
    ExpectNear(place->GetRelativePosition(), {0.25f, 0.1f});
    EXPECT_EQ(place->GetRelativeScale(), 0);
    const auto* plane = KOVSysDynamicCast<KOV2DTo3DRep>(laid.GetObject());
    ASSERT_TRUE(plane);
    EXPECT_TRUE(plane->Is2DPriorityAsZ());
    // The innermost node has to contain something, or the nesting would be right but show nothing.
    EXPECT_GT(KOVSysDynamicCast<KOV2DBagRep>(getChild(laid).GetObject())->GetChildren().Size(), 0);
    EXPECT_TRUE(Print(proxy)->GetChildren().IsEmpty()) << "nothing on paper";

    // A layout has the proxy of the plane, where it stands in its view.
    const KOVIAnn2DProxy_var onPaper = ShowOnPaper(proxy, {8, 9});
    // The layout has two nodes around the flat drawing, not four as in space.
    const KOVRep_var flat = getChild(getChild(DIFI3DVisuLayoutContext_var(onPaper)->BuildRep()));
    ASSERT_TRUE(flat);
    // The box is the same as in print, so the position 8, 9 is already part of the flat drawing.
    ExpectBox(KOVSysDynamicCast<KOV2DBagRep>(flat.GetObject())->GetBoundingElement(),
              Print(onPaper)->GetBoundingElement());
}
