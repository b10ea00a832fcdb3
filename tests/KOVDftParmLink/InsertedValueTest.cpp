/*
 * Exercises values that a text shows from parameters and attributes: how they are inserted,
 * refreshed, replaced, copied, led to other targets and cut loose. The fixture pairs a width in
 * the text's own drawing with a mass in a separate part, since the two sides differ in when a
 * change arrives and in which targets are accepted. The tests change a parameter, or unload or
 * remove what holds it, and then read the shown string, the status and the number of links.
 * Switches that would outlast a test are tried in a child process or taken back.
 */
#include "GetString.h"
#include "KOVBaseUnknown_Associations.h"
#include "KOVCheck.h"
#include "KOVDibSettingsToolbox.h"
#include "KOVDrwParmLinksAdapter.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVDrwTextGroup.h"
#include "KOVDrwTextModelListenerAdapter.h"
#include "KOVIAnnLinkDescriptor.h"
#include "KOVIDrwAnnotationUpdate.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIYubParmFactory.h"
#include "KOVOmbObjectInContext.h"
#include "LifeCycleObject.h"
#include "TestDrawing.h"
#include <cstdlib>

namespace {

/// A text in a drawing with a width, which shows a part with a mass.
class InsertedValues : public TestDrawing {
protected:
    static KOVIYubParm_var MakeReal(const KOVDrawingDocument_var& document, const char* name, double value,
                                    const char* unit)
    {
        return KOVIYubParmFactory_var(document->GetContainer())->CreateReal(name, value, unit);
    }
    int CountLinks() const
    {
        int count = 0;
        EXPECT_EQ(links_->GetNumberOfAssociativeParmLinks(count), S_OK);
        return count;
    }
    int GetStatus() const
    {
        int status = 0;
        EXPECT_EQ(KOVIDrwAnnotationUpdate_var(text_)->IsAnnotationUpToDate(status), S_OK);
        return status;
    }

    KOVDrawingDocument_var part_{new KOVDrawingDocument};
    // The width lies in the text's own document and the mass in another one, which is what own and
    // other components mean in the tests below.
    const KOVIYubParm_var width_ = MakeReal(drawing_, "Width", 12, "mm"), mass_ = MakeReal(part_, "Mass", 2.5, "kg");
    const KOVIDrwText_var text_ = Add("DrwText");
    // The same text through two more interfaces: a selection set through selection_ decides where
    // links_ puts its next value. Both are initialised from text_ and have to stay below it.
    const KOVIDrwParmLinks_var links_ = text_;
    const KOVIDrwSubString_var selection_ = text_;
};

TEST_F(InsertedValues, FollowTheirParametersWhereverTheseLie)
{
    enum { Undecided = -1, UpToDate = 1, OutOfDate = 2 };
    text_->SetStringAt("W=, M=", 0, 0);
    // Positions count from 1 and an end of 0 selects nothing, so the value goes in front of the
    // third character, between "W=" and the comma. InsertParameterLink with position 0 appends
    // instead.
    selection_->SetSelection(3, 0, 0);
    EXPECT_EQ(links_->AddParameterLink(width_.GetObject()), S_OK);
    EXPECT_EQ(text_->InsertParameterLink(0, mass_.GetObject(), ""), S_OK);
    EXPECT_EQ(GetString(text_), "W=12 mm, M=2.5 kg");
    EXPECT_EQ(GetStatus(), UpToDate);

    width_->Valuate(14.0);
    EXPECT_EQ(GetString(text_), "W=14 mm, M=2.5 kg") << "at once";
    EXPECT_EQ(GetStatus(), UpToDate);
    const KOVDibSettingsProvider_var settings = KOVDibSettingsToolbox::GetDibSettingsProvider(view_.GetObject());
    // With 0, changes in other documents wait for AnnotationUpdate; with 1, set further down, they
    // show at once.
    settings->SetExternalLinkSetting(0);
    mass_->Valuate(3.0);
    EXPECT_EQ(GetString(text_), "W=14 mm, M=2.5 kg") << "until somebody asks for it";
    EXPECT_EQ(GetStatus(), OutOfDate);
    EXPECT_EQ(KOVIDrwAnnotationUpdate_var(text_)->AnnotationUpdate(), S_OK);
    EXPECT_EQ(GetString(text_), "W=14 mm, M=3 kg");
    EXPECT_EQ(GetStatus(), UpToDate);
    settings->SetExternalLinkSetting(1);
    mass_->Valuate(3.5);
    EXPECT_EQ(GetString(text_), "W=14 mm, M=3.5 kg") << "at once as well";

    // While the part is out of reach its change can't be seen, so the status is undecided and a
    // build keeps 3.5; once it is back, the text is out of date until the next build fetches 4.
    part_->SetLoaded(false);
    mass_->Valuate(4.0);
    EXPECT_EQ(GetStatus(), Undecided);
    KOVISpecObject_var(text_)->Build();
    EXPECT_EQ(GetString(text_), "W=14 mm, M=3.5 kg") << "as it was seen last";
    part_->SetLoaded(true);
    EXPECT_EQ(GetStatus(), OutOfDate);
    KOVISpecObject_var(text_)->Build();
    EXPECT_EQ(GetString(text_), "W=14 mm, M=4 kg");

    EXPECT_EQ(text_->SetGlobalParameter(SettingUnitDisplayMode, 0), S_OK);
    EXPECT_EQ(GetString(text_), "W=14, M=4");
    EXPECT_EQ(text_->SetGlobalParameter(SettingUnitDisplayMode, 1), S_OK);
    EXPECT_EQ(GetString(text_), "W=14 mm, M=4 kg");

    KOVISpecObject_var(width_)->RemoveComponent(width_);
    KOVISpecObject_var(mass_)->RemoveComponent(mass_);
    KOVISpecObject_var(text_)->Build();
    EXPECT_EQ(GetString(text_), "W=14 mm, M=4 kg") << "values outlive their parameters";
    EXPECT_EQ(GetStatus(), Undecided);
    // Cuts the links and leaves the characters; with nothing left to follow, the status turns from
    // undecided to up to date.
    EXPECT_EQ(text_->Isolate(0), S_OK);
    EXPECT_EQ(CountLinks(), 0);
    EXPECT_TRUE(links_->GetParmLinks().IsEmpty());
    EXPECT_EQ(GetString(text_), "W=14 mm, M=4 kg");
    EXPECT_EQ(GetStatus(), UpToDate);
}

// Writes one word to the test's log for each callback it overrides, so that TakeLog shows which
// events came and in what order. The comma expression lets a single line both note the event and
// return S_OK.
class Listener : public KOVDrwTextModelListenerAdapter {
public:
    HRESULT OnAfterParmLinkInsertion() override { return Note("inserted"), S_OK; }
    HRESULT OnAfterPointedParmDeleted() override { return Note("deleted"), S_OK; }
    HRESULT OnAfterParmIntLinkModified() override { return Note("modified"), S_OK; }
    HRESULT OnAfterParmExtLinkModified() override { return Note("impacted"), S_OK; }
};

TEST_F(InsertedValues, TellWhatHappensToTheirParameters)
{
    const KOVHandle<Listener> listener(new Listener);
    KOVIDrwTextModelObservable_var(text_)->AddListener(listener.GetObject());
    TakeLog();
    links_->AddParameterLink(width_.GetObject());
    links_->AddParameterLink(mass_.GetObject());
    EXPECT_EQ(TakeLog(), "inserted inserted ");
    width_->Valuate(13.0);
    EXPECT_EQ(TakeLog(), "modified ");
    mass_->Valuate(3.0);
    // After this update a change in the part has been told with two words, "modified impacted ",
    // where the width gave one.
    KOVISpecObject_var(text_)->Update();
    EXPECT_EQ(TakeLog(), "modified impacted ");
    KOVISpecObject_var(width_)->RemoveComponent(width_);
    EXPECT_EQ(TakeLog(), "deleted ");
}

TEST_F(InsertedValues, StandInPlaceOfTheSelection)
{
    text_->SetStringAt("abc", 0, 0);
    // Both ends belong to the selection: characters 2 to 3 of "abc" give way, and "a12 mm"
    // remains.
    selection_->SetSelection(2, 3, 0);
    EXPECT_EQ(links_->AddParameterLink(width_.GetObject()), S_OK);
    EXPECT_EQ(GetString(text_), "a12 mm");
    EXPECT_TRUE(KOVISpecObject_var(text_)->IsUpToDate());

    KOVCheckLog log;
    // Position 7 lies just behind the six characters of "a12 mm". Shortening the text to "abc"
    // afterwards leaves the selection beyond its end, so the order of these two lines makes the
    // case.
    selection_->SetSelection(7, 0, 0);
    text_->SetStringAt("abc", 0, 0);
    EXPECT_EQ(links_->AddParameterLink(width_.GetObject()), E_INVALIDARG) << "outside the text";
    EXPECT_EQ(links_->AddParameterLink(nullptr), E_INVALIDARG);
    EXPECT_EQ(GetString(text_), "abc");

    KOVDrwTextGroup field;
    field.SetTextTemplateTypeName("View");
    field.SetTextTemplateAttributeName("Scale");
    field.SetString("[Scale]");
    // Appends a field that still waits for its value; as long as it stands there, both kinds of
    // insertion are refused and the text is left alone.
    KOVIDrwPrivateText_var(text_)->InsertTextGroup(field, 0, 0);
    EXPECT_EQ(links_->AddParameterLink(width_.GetObject()), E_FAIL) << "a template is to be solved first";
    EXPECT_EQ(links_->AddAttributeLink(view_.GetObject(), "Scale"), E_FAIL);
    EXPECT_EQ(GetString(text_), "abc[Scale]");
}

TEST_F(InsertedValues, OfOneCharacterStayUntilAnotherTakesTheirPlace)
{
    selection_->SetSelection(1, 0, 0);
    const KOVIYubParm_var count = KOVIYubParmFactory_var(container_)->CreateInteger("Count", 7),
                          size = KOVIYubParmFactory_var(container_)->CreateInteger("Size", 4),
                          gone = MakeReal(drawing_, "Depth", 5, "mm");
    EXPECT_EQ(links_->AddParameterLink(count.GetObject()), S_OK);
    KOVISpecObject_var(gone)->RemoveComponent(gone);
    selection_->SetSelection(1, 1, 0);
    {
        const KOVCheckLog log;
        const KOVBaseUnknown_var circle = geometry_.AddCircle({3, 4}, 5);
        // A refused insertion must not touch the selected character: afterwards the one link is
        // still there and the 7 still follows count to 8.
        for (const KOVBaseUnknown_var& refused :
             {KOVBaseUnknown_var(view_), KOVBaseUnknown_var(sheet_), circle, KOVBaseUnknown_var(gone)})
            EXPECT_TRUE(Failed(links_->AddParameterLink(refused.GetObject())));
    }
    EXPECT_EQ(CountLinks(), 1);
    count->Valuate(8);
    EXPECT_EQ(GetString(text_), "8");

    // The same place with an end of 0 is a caret, so size goes in front of the other value; with
    // an end of 1, as used further down, the character itself is replaced.
    selection_->SetSelection(1, 0, 0);
    EXPECT_EQ(links_->AddParameterLink(size.GetObject()), S_OK);
    EXPECT_EQ(GetString(text_), "48") << "before it";
    count->Valuate(9);
    size->Valuate(5);
    EXPECT_EQ(GetString(text_), "59");

    text_->SetStringAt("", 1, 1);
    EXPECT_EQ(GetString(text_), "9");
    selection_->SetSelection(1, 1, 0);
    EXPECT_EQ(links_->AddParameterLink(width_.GetObject()), S_OK);
    EXPECT_EQ(GetString(text_), "12 mm") << "in its place";
    // The definitions shown in the text and the link objects behind it are counted separately, so
    // the replaced value's link must be gone from both.
    EXPECT_EQ(CountLinks(), 1);
    EXPECT_EQ(links_->GetParmLinks().Size(), 1);
    width_->Valuate(13.0);
    EXPECT_EQ(GetString(text_), "13 mm");
}

TEST_F(InsertedValues, AreFollowedByCopiesToo)
{
    text_->InsertParameterLink(0, width_.GetObject(), "");
    text_->InsertParameterLink(0, mass_.GetObject(), "");
    // Copied after the links are made and before the values change, so the copy can show 14 mm and
    // 3 kg only by following the parameters itself.
    const KOVIDrwText_var copy = KOVISpecObject_var(text_)->InstanciateForCopy(container_, "");
    width_->Valuate(14.0);
    mass_->Valuate(3.0);
    EXPECT_EQ(GetString(copy), "14 mm3 kg");
    EXPECT_EQ(GetString(text_), "14 mm3 kg");
}

TEST_F(InsertedValues, OfAttributesArePlainText)
{
    KOVIInstanceAttributes_var(part_)->SetValue(
        "Length", KOVParmDictionary::GetVolatileFactory()->CreateReal("Length", 80, "mm"));
    text_->SetStringAt("L=", 0, 0);
    selection_->SetSelection(3, 0, 0);
    // A plain attribute is written once as characters and adds no link, which is why CountLinks
    // finds none below.
    EXPECT_EQ(links_->AddAttributeLink(part_.GetObject(), "Length"), S_OK);
    EXPECT_EQ(GetString(text_), "L=80 mm");
    text_->SetGlobalParameter(SettingUnitDisplayMode, 0);
    selection_->SetSelection(3, 7, 0);
    EXPECT_EQ(links_->AddAttributeLink(part_.GetObject(), "Length"), S_OK);
    EXPECT_EQ(GetString(text_), "L=80");
    EXPECT_EQ(CountLinks(), 0);

    const KOVCheckLog log;
    EXPECT_EQ(links_->AddAttributeLink(part_.GetObject(), ""), E_INVALIDARG);
    EXPECT_EQ(links_->AddAttributeLink(part_.GetObject(), "Colour"), E_INVALIDARG);
    EXPECT_EQ(links_->AddAttributeLink(nullptr, "Length"), E_INVALIDARG);
    // Kept in a handle although the sheet has given it up: a removed object is refused like a null
    // one.
    const KOVISpecObject_var gone = drawing_->CreateView(sheet_, "Gone", 10, 20, 5);
    sheet_->RemoveComponent(gone);
    EXPECT_EQ(links_->AddAttributeLink(gone.GetObject(), "Scale"), E_INVALIDARG);
    EXPECT_EQ(GetString(text_), "L=80");
}

TEST_F(InsertedValues, OfAttributesAreFollowedWhenAskedFor)
{
    // While this is set, attribute links are followed like parameters. It is unset after the
    // insertions, and the text still follows its link afterwards; the balloon refuses the mass,
    // which lies in another component.
    setenv("Ann_PLMAttributeLink", "", 1);
    EXPECT_EQ(links_->AddAttributeLink(width_.GetObject(), ""), S_OK);
    const KOVCheckLog log;
    const KOVIDrwParmLinks_var balloon = Add("DftBalloon");
    EXPECT_EQ(balloon->AddAttributeLink(mass_.GetObject(), ""), E_INVALIDARG);
    unsetenv("Ann_PLMAttributeLink");
    width_->Valuate(13.0);
    KOVISpecObject_var(text_)->Update();
    EXPECT_EQ(GetString(text_), "13 mm");
}

TEST_F(InsertedValues, AreLinkedWithoutDescriptorsToo)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // in a process that hasn't asked for the switch yet
    // Runs in the child process of the death test, so the environment and the development stage
    // stay as they were for the other tests. Failed expectations there reach the parent through
    // the exit code: HasFailure gives 1 instead of the awaited 0.
    const auto insert = [this] {
        setenv("KOV_PAL_GA", "", 1);
        KOVSetDevelopmentStage(true);
        PLMIOmbVirtualObjectDescriptor_var descriptor;
        KOVDrwParmLinksServices::CreateEmptyDescriptor(descriptor);
        descriptor->SetTarget(width_);
        EXPECT_EQ(links_->AddParameterLink(width_.GetObject()), S_OK);
        EXPECT_EQ(links_->AddParameterLink(mass_.GetObject()), S_OK);
        EXPECT_EQ(links_->AddParameterLink(descriptor.GetObject()), S_OK);
        EXPECT_EQ(GetString(text_), "12 mm2.5 kg12 mm");
        EXPECT_EQ(CountLinks(), 3);
        std::_Exit(HasFailure());
    };
    EXPECT_EXIT(insert(), testing::ExitedWithCode(0), "");
}

TEST_F(InsertedValues, OfOtherComponentsAreNotForBalloons)
{
    const KOVIDrwText_var balloon = Add("DftBalloon");
    const KOVIDrwSubString_var selection = balloon;
    selection->SetSelection(1, 0, 0);
    const KOVCheckLog log;
    EXPECT_EQ(selection->SetParameterLink(mass_.GetObject()), E_INVALIDARG);
    EXPECT_EQ(selection->SetParameterLink(width_.GetObject()), S_OK);
    width_->Valuate(9.5);
    EXPECT_EQ(GetString(balloon), "9.5 mm");

    // Overwriting the characters takes away the field that showed the width; after the update the
    // balloon reports no link.
    balloon->SetStringAt("7", 0, 0);
    KOVISpecObject_var(balloon)->Update();
    EXPECT_FALSE(KOVIDrwParmLinks_var(balloon)->HasAssociativeParmLink()) << "it shows the value no more";
}

TEST_F(InsertedValues, AreNotForDimensions)
{
    const KOVIInstanceAttributes_var dimension = Add("AnnDimText");
    EXPECT_FALSE(dimension->GetValue("HavingAttrLink"));
    EXPECT_FALSE(dimension->GetValue("AttrLinkStatus")) << "neither up to date nor out of date";
}

/// The links of a text that takes some kinds of them.
class Links : public KOVDrwParmLinksAdapter {
public:
    Links(KOVBaseUnknown* text, int kinds) : KOVDrwParmLinksAdapter(text), kinds_(kinds) {}
    // Decides which targets BuildObjectToBeLinked accepts: with KOVLinksToOwnComponent alone, the
    // mass of the other part is turned down. The using-declaration below makes that method
    // callable from the test.
    int GetSupportedLinkKinds() override { return kinds_; }
    using KOVDrwParmLinksAdapter::BuildObjectToBeLinked;

private:
    const int kinds_;
};

TEST_F(InsertedValues, OfOtherComponentsAreSeenInTheirProduct)
{
    Links links(text_.GetObject(), KOVLinksToOwnComponent + KOVLinksToOtherComponents);
    KOVOmbObjectInContext_var seenWidth, seenMass;
    KOVOmbObjectInContext::CreateObjectInContext({drawing_}, drawing_, width_, seenWidth);
    KOVOmbObjectInContext::CreateObjectInContext({part_}, drawing_, mass_, seenMass);
    KOVBaseUnknown_var target, itself;
    bool isInContext = true;
    // An object of the text's own drawing is linked directly, even when it is handed over as seen
    // in context.
    for (const KOVBaseUnknown_var& object : {KOVBaseUnknown_var(width_), KOVBaseUnknown_var(seenWidth)}) {
        EXPECT_EQ(links.BuildObjectToBeLinked(object, target, isInContext), S_OK);
        EXPECT_TRUE(target == width_ && !isInContext);
    }
    EXPECT_EQ(links.BuildObjectToBeLinked(seenMass, target, isInContext), S_OK);
    EXPECT_TRUE(target == seenMass && isInContext);
    // A bare object of another component is wrapped in a context on the way, and its target is the
    // mass again; seenMass, already wrapped, came through unchanged.
    EXPECT_EQ(links.BuildObjectToBeLinked(mass_, target, isInContext), S_OK);
    KOVOmbObjectInContext_var(target)->GetTarget(itself);
    EXPECT_TRUE(itself == mass_ && isInContext);

    const KOVCheckLog log;
    Links ownOnly(text_.GetObject(), KOVLinksToOwnComponent);
    EXPECT_EQ(ownOnly.BuildObjectToBeLinked(mass_, target, isInContext), E_UNEXPECTED);
    EXPECT_EQ(links.BuildObjectToBeLinked(nullptr, target, isInContext), E_INVALIDARG);
}

TEST_F(InsertedValues, CanBeLedToOtherParameters)
{
    text_->InsertParameterLink(0, width_.GetObject(), "");
    text_->InsertParameterLink(0, mass_.GetObject(), "");
    const KOVIDrwParmLinksMediator_var mediator = text_;
    const KOVIYubParm_var depth = MakeReal(drawing_, "Depth", 7, "mm"), load = MakeReal(part_, "Load", 90, "N"),
                          nowhere = KOVParmDictionary::GetVolatileFactory()->CreateReal("Depth", 1);
    // Targets are matched to the links in their order: the first is skipped and the second leads
    // the mass link to load. One accepted target is enough for S_OK; S_FALSE below means that none
    // was.
    EXPECT_EQ(mediator->SetParmLinkTargets({nowhere, load}), S_OK) << "nothing can follow the first";
    EXPECT_EQ(GetString(text_), "12 mm90 N");
    {
        const KOVCheckLog log;
        EXPECT_EQ(mediator->SetParmLinkTargets({load, depth}), S_FALSE) << "each lies on the other side";
        EXPECT_EQ(mediator->SetParmLinkTargets({nullptr, nullptr}), S_FALSE);
        const KOVISpecObject_var gone = MakeReal(drawing_, "Gone", 1, "mm"), goneLoad = MakeReal(part_, "Gone", 1, "N");
        for (const KOVISpecObject_var& each : {gone, goneLoad}) LifeCycleObject_var(each)->remove(KOVDeleted);
        EXPECT_EQ(mediator->SetParmLinkTargets({gone, goneLoad}), S_FALSE);
        EXPECT_EQ(mediator->SetParmLinkTargets({view_, part_}), S_FALSE) << "no parameters";
    }
    EXPECT_EQ(GetString(text_), "12 mm90 N");
    width_->Valuate(11.0);
    load->Valuate(80.0);
    EXPECT_EQ(GetString(text_), "11 mm80 N") << "still followed";
    width_->Valuate(12.0);
    load->Valuate(90.0);
    // A list shorter than the links leaves the remaining ones alone, so the load stays.
    EXPECT_EQ(mediator->SetParmLinkTargets({depth}), S_OK);
    EXPECT_EQ(GetString(text_), "7 mm90 N");
    // The width is no longer followed, so its change must not make the text out of date.
    width_->Valuate(13.0);
    EXPECT_TRUE(KOVISpecObject_var(text_)->IsUpToDate());
    depth->Valuate(8.0);
    EXPECT_EQ(GetString(text_), "8 mm90 N");

    // A copy of the text follows the copies of what the text follows, as far as there are any.
    text_->InsertParameterLink(0, width_.GetObject(), "");
    const KOVISpecObject_var copy = KOVISpecObject_var(text_)->InstanciateForCopy(container_, "");
    KOVBaseUnknown_Associations copies;
    copies.Associate(depth, MakeReal(drawing_, "Depth.1", 70, "mm"));
    // This copy lies in the drawing while the link leads to another component, so it isn't taken
    // and 90 N stays; the width has no counterpart and keeps showing 13 mm.
    copies.Associate(load, MakeReal(drawing_, "Load.1", 900, "N"));
    EXPECT_EQ(KOVIDrwParmLinksMediator_var(copy)->RerouteParmLinks(copies), S_OK);
    EXPECT_EQ(GetString(copy), "70 mm90 N13 mm");
    EXPECT_EQ(GetString(text_), "8 mm90 N13 mm");
}

TEST_F(InsertedValues, LoseTheirUnitsAlsoWhileTheyAreOutOfReach)
{
    text_->InsertParameterLink(0, width_.GetObject(), "");
    text_->InsertParameterLink(0, mass_.GetObject(), "");
    const KOVIDrwTextProperties_var properties = text_;
    // Without units the values 12 and 2.5 run together as 122.5. The second round starts from
    // hidden units, so both directions are tried.
    for (const auto& [mode, shown] : {std::pair{KOVUnitHidden, "122.5"}, {KOVUnitShown, "12 mm2.5 kg"}}) {
        part_->SetLoaded(false);
        EXPECT_EQ(properties->SetUnitDisplayMode(mode), S_OK);
        view_->Update();
        part_->SetLoaded(true);
        EXPECT_EQ(KOVIDrwAnnotationUpdate_var(text_)->AnnotationUpdate(), S_OK) << "it is out of date now";
        EXPECT_EQ(GetString(text_), shown);
        EXPECT_EQ(KOVIDrwAnnotationUpdate_var(text_)->AnnotationUpdate(), S_FALSE);
    }
}

TEST_F(InsertedValues, StayThoseOfTheirAttribute)
{
    const KOVDrawingDocument_var other(new KOVDrawingDocument), plain(new KOVDrawingDocument);
    const auto name = [](const KOVDrawingDocument_var& part, const char* material) {
        KOVIInstanceAttributes_var(part)->SetValue(
            "Material", KOVParmDictionary::GetVolatileFactory()->CreateString("Material", material));
    };
    name(part_, "Steel");
    name(other, "Bronze");
    KOVIAnnLinkDescriptor_var toMaterial;
    KOVDrwParmLinksServices::CreateLinkDescriptor(part_.GetObject(), "Product", "Material", toMaterial);
    EXPECT_EQ(KOVDrwParmLinksServices::AddParameterLinkTo(text_.GetObject(), toMaterial, 0), S_OK);
    const KOVIDrwParmLinksMediator_var mediator = text_;
    {
        const KOVCheckLog log;
        // An attribute link keeps its attribute name when led to another document, so that
        // document must have a Material too.
        EXPECT_EQ(mediator->SetParmLinkTargets({plain}), S_FALSE) << "it has no material";
    }
    EXPECT_EQ(GetString(text_), "Steel");
    EXPECT_EQ(mediator->SetParmLinkTargets({other}), S_OK);
    EXPECT_EQ(GetString(text_), "Bronze");
    name(other, "Brass");
    EXPECT_EQ(KOVIDrwAnnotationUpdate_var(text_)->AnnotationUpdate(), S_OK);
    EXPECT_EQ(GetString(text_), "Brass");
}

TEST_F(InsertedValues, OfTheirOwnDocumentStayInIt)
{
    KOVIInstanceAttributes_var(drawing_)->SetValue(
        "Material", KOVParmDictionary::GetVolatileFactory()->CreateString("Material", "Bronze"));
    KOVIAnnLinkDescriptor_var toMaterial;
    KOVDrwParmLinksServices::CreateLinkDescriptor(drawing_.GetObject(), "Product", "Material", toMaterial);
    EXPECT_EQ(KOVDrwParmLinksServices::AddParameterLinkTo(text_.GetObject(), toMaterial, 0), S_OK);
    EXPECT_EQ(GetString(text_), "Bronze");
    const KOVIDrwParmLinksMediator_var mediator = text_;
    {
        const KOVCheckLog log;
        // The link leads into the drawing itself, so the mass is turned down for its place; the
        // width is a parameter rather than an attribute, yet accepted because it lies in the
        // drawing.
        EXPECT_EQ(mediator->SetParmLinkTargets({mass_}), S_FALSE);
    }
    EXPECT_EQ(GetString(text_), "Bronze");
    EXPECT_EQ(mediator->SetParmLinkTargets({width_}), S_OK);
    EXPECT_EQ(GetString(text_), "12 mm");
}

} // namespace
