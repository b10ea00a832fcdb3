#include "KOVAnnParmLinkBuildServices.h"
#include "KOVCheck.h"
#include "KOVDibSettingsToolbox.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwParmLinkFactory.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVIAlias.h"
#include "KOVIAssemblyUpdateActor.h"
#include "KOVIDbiSynchronizableObject.h"
#include "KOVIDibUpdateStatusGatherer.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinkModelListener.h"
#include "KOVIDrwParmLinkModelObservable.h"
#include "KOVIDrwSubscriber.h"
#include "KOVILinkableObject.h"
#include "KOVIOldScaleParmFormat.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISynchronizeExternal.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwParmIntLink.h"
#include "KOVOMModule.h"
#include "KOVOsmExternalServices.h"
#include "PLMIOmbVirtualObjectDescriptor.h"
#include "TestDrawing.h"

// The types that Add and Make are given below. The macros at the end tie the classes Atom and
// Scale to them.
KOV_TEST_TYPE(GatheredText, "DrwText")
KOV_TEST_TYPE(OldScale, "KOVYubParm")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// Lets a text take part in the gathering of update states. It reports itself as up to date, so the
// word in the log tells that it was asked to take an impact.
class Atom : public KOVIDibUpdateStatusAtom {
public:
    using KOVIDibUpdateStatusAtom::KOVIDibUpdateStatusAtom;
    bool IsUpToDate() override { return true; }
    HRESULT TakeImpact() override { return Note("impact"), S_OK; }
};

// Gives a fixed text that can't come from a real value, so "1/2" in a result shows that this
// format was used.
class Scale : public KOVIOldScaleParmFormat {
public:
    using KOVIOldScaleParmFormat::KOVIOldScaleParmFormat;
    HRESULT GetDisplay(KOVUnicodeString& text) override { return text = "1/2", S_OK; }
};

class Listener : public KOVIDrwParmLinkModelListener {
public:
    HRESULT OnAfterParmDeleted() override { return Note("deleted"), S_OK; }
    HRESULT OnAfterParmValueModifiedIntraDocLink() override
    {
        // Noted before atFirst runs, so a link that is removed by its own listener still leaves
        // its word in the log.
        Note("modified");
        // The function is taken out before it is called, so a change that it causes itself can't
        // run it a second time.
        if (atFirst) std::exchange(atFirst, nullptr)();
        return S_OK;
    }
    HRESULT OnAfterExtraContLinkImpacted() override { return Note("impacted"), S_OK; }

    std::function<void()> atFirst; ///< happens at the first change
};

/// Links to the mass of the drawing and to that of the part that it shows.
class LinkValues : public TestDrawing {
protected:
    // Drops what was logged while the documents and their masses were made, so tests start with an
    // empty log.
    LinkValues() { TakeLog(); }

    static KOVIYubParm_var MakeMass(const KOVDrawingDocument_var& document)
    {
        return KOVIYubParmFactory_var(document->GetContainer())->CreateReal("Mass", 2.5, "kg");
    }
    // Picks the kind of link by the parameter: own_ gets an internal link and other parameters get
    // an external one, since the factory refuses each in the place of the other.
    KOVISpecObject_var LinkTo(const KOVIYubParm_var& parameter, bool showUnit = true)
    {
        KOVISpecObject_var link;
        KOVDrwParmLinkFactory factory(container_);
        const HRESULT made = parameter == own_ ? factory.CreateInternalLink(parameter.GetObject(), showUnit, link)
                                               : factory.CreateExternalLink(parameter.GetObject(), "", showUnit, link);
        EXPECT_EQ(made, S_OK);
        return link;
    }
    static std::string GetStored(const KOVIDrwParmLink_var& link)
    {
        KOVUnicodeString value;
        link->GetStoredValue(value);
        return value.ConvertToUTF8();
    }
    /// What a link shows, with a mark when it is no new value.
    static std::string GetShown(const KOVISpecObject_var& link)
    {
        // The text is filled beforehand, so that a call which leaves it alone is seen. "kept as
        // before" means it wasn't touched, and "kept 3 kg" that the last value was given with
        // S_FALSE.
        KOVUnicodeString text = "as before";
        const HRESULT result = KOVAnnParmLinkBuildServices::BuildLinkDisplayString(link.GetObject(), text);
        EXPECT_TRUE(Succeeded(result));
        return (result == S_FALSE ? "kept " : "") + text.ConvertToUTF8();
    }
    // A link to the whole element gives the descriptor that the link to its name is built on.
    static KOVIOmbUniversalLink_var NameOf(const KOVISpecObject_var& element)
    {
        PLMIOmbVirtualObjectDescriptor_var way;
        KOVIOmbUniversalLink_var whole, name;
        KOVOmbCuteUniversalLink::Create(element.GetObject(), whole);
        whole->GetDescriptor(way);
        KOVOmbCuteUniversalLink::CreateSynchroBasedOnAttributesLink(way, {"Name"}, name);
        return name;
    }
    static HRESULT Synchronize(const KOVISpecObject_var& link)
    {
        // The link names the attribute to synchronise itself, and exactly one is expected. Lists
        // count from 1, so keys[1] is that one.
        const auto keys = KOVIDbiSynchronizableObject_var(link)->GetAttributesToSynchronize();
        return keys.Size() == 1 ? KOVOsmExternalServices::Synchronize(link.GetObject(), keys[1]) : E_FAIL;
    }
    // A listener alone isn't enough, as the link hears of its target only after DoConnection. S_OK
    // is expected there, so the link mustn't be connected yet; the caller gets the handle to the
    // listener.
    KOVHandle<Listener> ListenTo(const KOVISpecObject_var& link)
    {
        const KOVHandle<Listener> listener(new Listener);
        EXPECT_EQ(KOVIDrwParmLinkModelObservable_var(link)->AddListener(listener.GetObject()), S_OK);
        EXPECT_EQ(KOVIDrwSubscriber_var(link)->DoConnection(), S_OK);
        return listener;
    }

    // Has to stay above other_, which is created in the container of this document.
    KOVDrawingDocument_var part_{new KOVDrawingDocument};
    const KOVIYubParm_var own_ = MakeMass(drawing_), other_ = MakeMass(part_);
    KOVCheckLog log_;
};

TEST_F(LinkValues, OfTheirComponentFollowEveryUpdate)
{
    const KOVISpecObject_var link = LinkTo(own_), bare = LinkTo(own_, false);
    EXPECT_EQ(GetStored(link), "2.5 kg");
    EXPECT_EQ(GetStored(bare), "2.5");
    // A change of the parameter doesn't reach the stored value by itself; for a target in the same
    // drawing the next update does it.
    own_->Valuate(3.0);
    EXPECT_EQ(GetStored(link), "2.5 kg");
    link->Update();
    EXPECT_EQ(GetStored(link), "3 kg");

    // An update without a target isn't an error and doesn't clear the value. The last one stays
    // and is given with S_FALSE.
    KOVISpecObject_var(own_)->RemoveComponent(own_);
    link->Update();
    EXPECT_EQ(GetStored(link), "3 kg");
    EXPECT_EQ(GetShown(link), "kept 3 kg");
}

TEST_F(LinkValues, OfOtherDocumentsFollowWhenTheyAreSynchronised)
{
    const KOVISpecObject_var link = LinkTo(other_);
    EXPECT_EQ(GetStored(link), "2.5 kg");
    other_->Valuate(3.0);
    // Unlike for a target in the same drawing, an update leaves the stored value at 2.5 kg. The
    // display already shows 3 kg, but storing it takes the synchronisation.
    link->Update();
    EXPECT_EQ(GetStored(link), "2.5 kg");
    EXPECT_EQ(GetShown(link), "3 kg");
    EXPECT_EQ(Synchronize(link), S_OK);
    EXPECT_EQ(GetStored(link), "3 kg");

    other_->Valuate(4.0);
    // With the document unloaded the new 4 is out of reach, so the link falls back on the 3 kg
    // that it stored.
    part_->SetLoaded(false);
    EXPECT_EQ(GetShown(link), "kept 3 kg");
    // S_OK doesn't mean that there is a new value: nothing could be read and 3 kg is still stored.
    // After loading, the same call brings 4 kg.
    EXPECT_EQ(KOVAnnParmLinkBuildServices::UpdateLinkValue(link.GetObject()), S_OK);
    EXPECT_EQ(GetStored(link), "3 kg");
    part_->SetLoaded(true);
    EXPECT_EQ(KOVAnnParmLinkBuildServices::UpdateLinkValue(link.GetObject()), S_OK);
    EXPECT_EQ(GetStored(link), "4 kg");

    KOVISpecObject_var(other_)->RemoveComponent(other_);
    // S_FALSE tells that nothing was taken over, since the target is gone for good; the last value
    // stays.
    EXPECT_EQ(Synchronize(link), S_FALSE);
    EXPECT_EQ(GetShown(link), "kept 4 kg");

    // A link that had no target from the start has no stored value to fall back on either, so the
    // caller's text stays untouched.
    PLMIOmbVirtualObjectDescriptor_var nowhere;
    KOVDrwParmLinksServices::CreateEmptyDescriptor(nowhere);
    KOVISpecObject_var lost;
    ASSERT_EQ(KOVDrwParmLinkFactory(container_).CreateExternalLinkFromDescriptor(nowhere, true, lost), S_OK);
    EXPECT_EQ(GetShown(lost), "kept as before");
}

TEST_F(LinkValues, OfAttributesInTheirComponentAreSynchronisedToo)
{
    const KOVISpecObject_var detail = drawing_->CreateSheet("Detail", 200, 100);
    KOVISpecObject_var link;
    // The sheet is in the same drawing, but its name is an attribute and no parameter. The link
    // therefore behaves like one to another document, and its stored value waits for the
    // synchronisation.
    ASSERT_EQ(KOVDrwParmLinkFactory(container_).CreateSelfLinkFromUniversalLink(NameOf(detail), true, link), S_OK);
    EXPECT_EQ(GetStored(link), "Detail");
    KOVIAlias_var(detail)->SetAlias("Section");
    link->Update();
    EXPECT_EQ(GetStored(link), "Detail");
    EXPECT_EQ(Synchronize(link), S_OK);
    EXPECT_EQ(GetStored(link), "Section");
    // The link keeps "Section" after the sheet is gone, just as links to parameters do.
    detail->RemoveComponent(detail);
    EXPECT_EQ(GetShown(link), "kept Section");
}

TEST_F(LinkValues, WaitToBeSynchronisedWhenTheDrawingSaysSo)
{
    const KOVISpecObject_var link = LinkTo(other_);
    // With 0 the link holds a changed value back. The setting is reached through the link.
    KOVDibSettingsToolbox::GetDibSettingsProvider(link.GetObject())->SetExternalLinkSetting(0);
    EXPECT_EQ(GetShown(link), "2.5 kg") << "in step";
    other_->Valuate(3.0);
    // The caller's text is left alone here and not replaced by the stored 2.5 kg, unlike when the
    // target can't be reached.
    EXPECT_EQ(GetShown(link), "kept as before");
    Synchronize(link);
    EXPECT_EQ(GetStored(link), "3 kg");
    // Stored value and target agree again after the synchronisation, so the display gives a new
    // value even with this setting.
    EXPECT_EQ(GetShown(link), "3 kg");
}

TEST_F(LinkValues, AreSynchronisedInWhatMayBeChanged)
{
    const KOVISpecObject_var text = Add(GatheredText), link = LinkTo(other_);
    KOVISpecAttrAccess_var(text)->InsertSpecObject(KOVISpecAttrAccess_var(text)->GetAttrKey("ParmLinks"), link, 1);
    // Brought up to date after the link was put in, so that the last check can blame the
    // synchronisation for the text being out of date.
    text->Update();
    other_->Valuate(3.0);
    drawing_->SetEditable(false);
    TakeLog();
    // Both ways leave a drawing that can't be edited unchanged, but answer differently: S_OK from
    // the link itself and S_FALSE from the service.
    EXPECT_EQ(KOVISynchronizeExternal_var(link)->Synchronize(), S_OK);
    EXPECT_EQ(Synchronize(link), S_FALSE);
    EXPECT_EQ(GetStored(link), "2.5 kg");
    EXPECT_EQ(TakeLog(), "");
    // Making the drawing editable again doesn't catch up on the refused synchronisation; it has to
    // be asked for once more.
    drawing_->SetEditable(true);
    KOVDibSettingsToolbox::GetDibSettingsProvider(link.GetObject())->SetExternalLinkSetting(0);
    EXPECT_EQ(GetShown(link), "kept as before") << "still waits";
    EXPECT_EQ(Synchronize(link), S_OK);
    EXPECT_EQ(GetStored(link), "3 kg");
    // The word comes from Atom, which the link reached through the text that holds it.
    EXPECT_EQ(TakeLog(), "impact ") << "the text hears of it";
    EXPECT_FALSE(text->IsUpToDate());
}

TEST_F(LinkValues, ShowScalesOfOldTextsAsTheyDid)
{
    const KOVISpecObject_var scale = Make(OldScale);
    KOVISpecAttrAccess_var(scale)->SetInteger(KOVISpecAttrAccess_var(scale)->GetAttrKey("Type"), 1);
    KOVISpecObject_var link;
    // A new link ignores the old format and shows the plain value of the parameter, "0". New links
    // carry a version of at least 52100.
    ASSERT_EQ(KOVDrwParmLinkFactory(container_).CreateInternalLink(scale.GetObject(), true, link), S_OK);
    EXPECT_EQ(GetShown(link), "0");
    // The version is kept on the link. Set back to 51304, the same link to the same parameter
    // shows what Scale answers.
    EXPECT_EQ(KOVDrwAnnotVersioningToolbox::SetVersionNumber(link.GetObject(), 51304), S_OK);
    EXPECT_EQ(GetShown(link), "1/2");
}

TEST_F(LinkValues, HaveANameInTheUpdateOfTheProduct)
{
    // The component is created by its name and comes back as an untyped pointer, which is cast to
    // the interface that was asked for.
    void* made = nullptr;
    KOVInstantiateComponent("KOVAssUpdActorRelationReference4DFT_TextParameter", KOVIAssemblyUpdateActor::ClassId(),
                            &made);
    const KOVIAssemblyUpdateActor_var actor(static_cast<KOVIAssemblyUpdateActor*>(made));
    ASSERT_TRUE(actor);
    // The handle has a reference of its own, so the one from the creation is given back here. The
    // check above leaves the test first if nothing was made.
    actor->Release();
    KOVUnicodeString alias;
    EXPECT_EQ(actor->GetAlias(alias), S_OK);
    EXPECT_EQ(alias, "Text Parameter");
}

// --- what links hear of their targets

TEST_F(LinkValues, OfTheirComponentAreHeardOf)
{
    const KOVISpecObject_var link = LinkTo(own_);
    const KOVHandle<Listener> listener = ListenTo(link);
    const KOVIDrwSubscriber_var subscriber = link;
    EXPECT_TRUE(subscriber->IsConnected());
    // ListenTo has connected the link already. A second call is harmless and answers S_FALSE, so
    // listeners aren't told twice.
    EXPECT_EQ(subscriber->DoConnection(), S_FALSE);
    own_->Valuate(3.0);
    EXPECT_EQ(TakeLog(), "modified ");
    // Being told and being updated are two things: the change marks the link as out of date, and
    // its value waits for an update.
    EXPECT_FALSE(link->IsUpToDate());
    subscriber->RemoveConnection();
    own_->Valuate(4.0);
    EXPECT_EQ(TakeLog(), "");

    subscriber->DoConnection();
    KOVISpecObject_var(own_)->RemoveComponent(own_);
    EXPECT_EQ(TakeLog(), "deleted ");
    // With no parameter left to listen to, the link counts as connected even after this call, so
    // IsConnected doesn't prove that changes will be heard.
    subscriber->RemoveConnection();
    EXPECT_TRUE(subscriber->IsConnected()) << "to nothing";
    const KOVIYubParm_var next = MakeMass(drawing_);
    KOVISpecAttrAccess_var(link)->SetSpecObject(Keys::DrwParmIntLinkLinkToParm, next);
    // Setting a new target is followed by a connection to it; the change below then reaches the
    // listener again.
    subscriber->DoConnection();
    next->Valuate(5.0);
    EXPECT_EQ(TakeLog(), "modified ");
}

TEST_F(LinkValues, OfOtherDocumentsAreHeardOf)
{
    const KOVISpecObject_var link = LinkTo(other_);
    const KOVHandle<Listener> listener = ListenTo(link);
    const KOVIDrwSubscriber_var subscriber = link;
    EXPECT_EQ(subscriber->DoConnection(), S_FALSE);
    other_->Valuate(3.0);
    EXPECT_EQ(TakeLog(), "modified ");
    // Two words for one change: "modified" when the parameter changes, and "impacted" when the
    // link is updated afterwards.
    link->Update();
    EXPECT_EQ(TakeLog(), "impacted ");
    subscriber->RemoveConnection();
    EXPECT_FALSE(subscriber->IsConnected());
    // Without the connection the link doesn't learn of the change and still counts as up to date.
    other_->Valuate(4.0);
    EXPECT_TRUE(link->IsUpToDate());
    // Even an update that is forced this way leaves the listener alone, so "impacted" depends on
    // the connection as well.
    link->SetUpToDate(false);
    link->Update();
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(LinkValues, OfAttributesAreWatchedByTheDocument)
{
    const KOVISpecObject_var sheet = part_->CreateSheet("Detail", 200, 100);
    const KOVIOmbUniversalLink_var name = NameOf(sheet);
    // The setting decides here whether a new name puts the link out of date: with 0 it stays up to
    // date and the update is silent, with 1 it goes stale and the update says "impacted".
    for (const int setting : {0, 1}) {
        // Set before the link is made and through the sheet of the drawing, which holds the link,
        // not the one whose name is watched.
        KOVDibSettingsToolbox::GetDibSettingsProvider(sheet_.GetObject())->SetExternalLinkSetting(setting);
        KOVISpecObject_var link;
        KOVDrwParmLinkFactory(container_).CreateExternalLinkFromUniversalLink(name, true, link);
        const KOVHandle<Listener> listener = ListenTo(link);
        EXPECT_TRUE(link->IsUpToDate());
        // The rounds share one sheet, so they need different names: it goes from "Detail" to
        // "Overview" and then to "Section", which makes both a real change.
        KOVIAlias_var(sheet)->SetAlias(setting ? "Section" : "Overview");
        EXPECT_EQ(link->IsUpToDate(), setting == 0);
        link->Update();
        EXPECT_EQ(TakeLog(), setting ? "impacted " : "");
    }
}

TEST_F(LinkValues, OfOneParameterAreEachToldOnceThoughSomeGoMeanwhile)
{
    constexpr int Count = 1000;
    KOVListValKOVISpecObject_var links;
    std::vector<KOVHandle<Listener>> listeners;
    for (int i = 0; i < Count; ++i) {
        links.Append(LinkTo(own_));
        // The list counts from 1 and the vector from 0, so listeners[i] belongs to links[i + 1].
        // The removals below rely on this shift.
        listeners.push_back(ListenTo(links[i + 1]));
    }
    // Takes its own handle to the link when it is set up, not when it runs.
    const auto remove = [&links](int i) { return [link = links[i]] { link->RemoveComponent(link); }; };
    // listeners[1] belongs to links[2] and so removes its own link. listeners[5] belongs to
    // links[6] and removes links[3] before it; listeners[7] belongs to links[8] and removes the
    // last one, whose turn hasn't come.
    listeners[1]->atFirst = remove(2);     // while it is being told
    listeners[5]->atFirst = remove(3);     // was told before
    listeners[7]->atFirst = remove(Count); // would be told later
    own_->Valuate(3.0);
    std::string all;
    // Of the 1000 links only the last goes before its turn, so 999 are told. The two others that
    // are removed had heard of the change already.
    for (int i = 0; i < Count - 1; ++i) all += "modified ";
    EXPECT_EQ(TakeLog(), all);
    EXPECT_TRUE(links[2].IsNull() && links[3].IsNull() && links[Count].IsNull());
    // The first link is removed outside of a change, which makes four gone in total: 1000 less 4
    // leaves 996, or 999 words less 3.
    links[1]->RemoveComponent(links[1]);
    own_->Valuate(4.0);
    all.resize(all.size() - 3 * std::string("modified ").size());
    EXPECT_EQ(TakeLog(), all);
}

TEST_F(LinkValues, OutliveDocumentsThatCloseWhileTheyAreTold)
{
    KOVDrawingDocument_var closing(new KOVDrawingDocument);
    const KOVISpecObject_var first = LinkTo(other_), last = LinkTo(other_);
    KOVISpecObject_var closed;
    KOVDrwParmLinkFactory(closing->GetContainer()).CreateExternalLink(other_.GetObject(), "", true, closed);
    // The elements are evaluated from left to right, so the link in the closing document is
    // connected between the two that stay.
    const KOVHandle<Listener> listeners[] = {ListenTo(first), ListenTo(closed), ListenTo(last)};
    // Closes the document of the second link and that of the parameter while the first link is
    // still being told of its change.
    listeners[0]->atFirst = [&] { closing = part_ = nullptr; };
    other_->Valuate(3.0);
    EXPECT_TRUE(closed.IsNull() && other_.IsNull());
    // How many links were told before the documents closed isn't checked; the words are dropped so
    // that they don't count below.
    TakeLog();

    const KOVDrawingDocument_var next(new KOVDrawingDocument);
    const KOVIYubParm_var mass = MakeMass(next);
    for (const KOVISpecObject_var& link : {first, last}) {
        EXPECT_EQ(GetShown(link), "kept 2.5 kg");
        const KOVIDrwSubscriber_var subscriber = link;
        // The order matters: leave the old target, set the new one, then connect. Both links hear
        // of the new mass afterwards, though their old document is gone.
        subscriber->RemoveConnection();
        KOVDrwParmLinkFactory::SetExternalObject(link.GetObject(), mass);
        subscriber->DoConnection();
    }
    mass->Valuate(4.0);
    EXPECT_EQ(TakeLog(), "modified modified ");
}

TEST_F(LinkValues, KeepOnlyTheTargetsThatACopyCanReach)
{
    // Cleaning drops the reference to a parameter of the same drawing and keeps the one to another
    // document, which the comparison at the end expresses for both rounds.
    for (const KOVIYubParm_var& parameter : {own_, other_}) {
        const KOVISpecObject_var link = LinkTo(parameter);
        EXPECT_EQ(KOVIDibLinkCleaner_var(link)->CleanLinks(), S_OK);
        const KOVISpecAttrAccess_var attributes = link;
        EXPECT_EQ(attributes->HasValue(attributes->GetAttrKey("LinkToParm")), parameter == other_);
    }
}

} // namespace

// Ties the two classes to their test types under the interfaces that the links ask for; they
// belong to no type before this.
KOV_BOA(KOVIDibUpdateStatusAtom, Atom, GatheredText)
KOV_BOA(KOVIOldScaleParmFormat, Scale, OldScale)
