/*
 * Tests how the link services tell whether two objects lie in one component, how they describe an
 * object for a host, and which kind of link a text receives from a descriptor. The first fixture
 * sets a drawing beside a second document with a parameter; the second one adds attributes and a
 * text. There an object goes through CreateLinkDescriptor, the resulting descriptor is asked for
 * its factory interface, and the link made by it is boiled down to a short string that the tests
 * compare. Tests that switch the development stage in their own process switch it back at the end.
 */
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVFeatureContainer.h"
#include "KOVIAnnLinkDescriptor.h"
#include "KOVIAnnParmLinkFactory.h"
#include "KOVIDrwParmLink.h"
#include "KOVILinkableObject.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwParmLink.h"
#include "KOVKeysDrwText.h"
#include "KOVOMModule.h"
#include "LinkTargets.h"
#include "StubKOVIInstanceAttributes.h"
#include "TestDrawing.h"

// The type that Scale is attached to by the last line of code. Views of this type answer a scale
// of 7 held in a parameter, while the plain view_ answers "2 : 1" and can only be copied.
KOV_TEST_TYPE(ScaledView, "View")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

using Services = KOVDrwParmLinksServices;

/// A document that the product doesn't know.
class Paper : public KOVBaseUnknown {
    KOV_CLASS(Paper, KOVBaseUnknown)
};

/// A drawing, and a part with a parameter.
class Components : public TestDrawing {
protected:
    // Turns the outcome into a word. E_INVALIDARG is singled out before the general failure test,
    // which would otherwise swallow it, and the flag counts only when the call succeeded.
    static std::string Compare(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second)
    {
        bool same = false;
        const HRESULT result = Services::AreInSameComponent(first, second, same);
        if (result == E_INVALIDARG) return "invalid";
        return Failed(result) ? "fails" : same ? "same" : "other";
    }

    // Stands before mass_ because members are initialised in the order of declaration and mass_ is
    // created in this document's container.
    const KOVDrawingDocument_var part_{new KOVDrawingDocument};
    const KOVIYubParm_var mass_ = KOVIYubParmFactory_var(part_->GetContainer())->CreateReal("Mass", 2.5, "kg");
    // Has the same name, value and unit as mass_ but comes from the volatile factory, so differing
    // results can only stem from where the parameter lives.
    const KOVIYubParm_var volatile_ = KOVParmDictionary::GetVolatileFactory()->CreateReal("Mass", 2.5, "kg");
};

TEST_F(Components, HoldFeaturesContainersAndWhatWasPicked)
{
    const KOVCheckLog log;
    EXPECT_EQ(Compare(view_, sheet_), "same");
    EXPECT_EQ(Compare(container_, view_), "same");
    EXPECT_EQ(Compare(view_, mass_), "other");
    EXPECT_EQ(Compare(part_, Pick(mass_)), "same");
    // The log has to be read at this point: the comparisons above must leave it empty, and the two
    // below must add to it.
    EXPECT_EQ(log.GetFailures().size(), 0);
    EXPECT_EQ(Compare(view_, volatile_), "fails");
    EXPECT_EQ(Compare(nullptr, view_), "fails");
    EXPECT_NE(log.GetFailures().size(), 0);

    EXPECT_TRUE(Services::IsLinkableInAplmComponent(mass_.GetObject()));
    EXPECT_FALSE(Services::IsLinkableInAplmComponent(volatile_.GetObject()));
}

TEST_F(Components, GiveWayToDocumentsWhileTheHostIsDeveloped)
{
    // The first two containers share a document and the third has another one, so a feature of the
    // first is "same" with the second and "other" with the third.
    const KOVHandle<Paper> paper(new Paper), other(new Paper);
    const KOVHandle<KOVFeatureContainer> first(new KOVFeatureContainer("KOVDrwCont", paper.GetObject())),
        second(new KOVFeatureContainer("KOVDrwCont", paper.GetObject())),
        third(new KOVFeatureContainer("KOVDrwCont", other.GetObject()));
    const KOVISpecObject_var text = first->CreateFeature("DrwText");
    const KOVCheckLog log;
    // Outside the development stage a document unknown to the product makes the comparison fail,
    // even though both objects lie in the same one.
    EXPECT_EQ(Compare(text, second), "fails");
    EXPECT_NE(log.GetFailures().size(), 0);

    KOVSetDevelopmentStage(true);
    // A fresh log, since the earlier one already holds the failure provoked above.
    const KOVCheckLog silent;
    EXPECT_EQ(Compare(text, second), "same");
    EXPECT_EQ(Compare(text, Pick(third->CreateFeature("DrwText"))), "other");
    EXPECT_EQ(Compare(text, view_), "other") << "only one of them lies in the product";
    EXPECT_EQ(Compare(view_, mass_), "other");
    // The volatile parameter counts as a bad argument here, whereas the comparison with view_ in
    // the normal stage merely "fails".
    EXPECT_EQ(Compare(text, volatile_), "invalid");
    EXPECT_EQ(silent.GetFailures().size(), 0);
    // The stage is set through a free function and outlives the test unless it is reset. The
    // checks above are EXPECT and not ASSERT, so a mismatch still reaches this line.
    KOVSetDevelopmentStage(false);
}

TEST_F(Components, DecideHowAnObjectIsDescribed)
{
    const KOVCheckLog log;
    PLMIOmbVirtualObjectDescriptor_var result;
    const PLMIOmbVirtualObjectDescriptor_var source = Describe(mass_);
    // Context and path make the source differ from a bare description of mass_, so the comparisons
    // below can tell which of the two came back.
    source->SetContextObject(part_->GetRoot());
    source->SetComponents({drawing_, part_});

    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(view_, source, result), S_OK);
    EXPECT_EQ(result->Compare(source), S_OK);
    // The root lies in the same component as mass_, so the path is dropped and S_FALSE says so.
    // For view_, in the other document, the whole source was kept with S_OK.
    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(part_->GetRoot(), source, result), S_FALSE);
    EXPECT_EQ(result->Compare(Describe(mass_)), S_OK) << "the object alone";

    part_->SetLoaded(false);
    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(part_->GetRoot(), source, result), S_OK);
    EXPECT_EQ(result->Compare(source), S_OK) << "an object out of reach is in no component, but keeps its name";
    EXPECT_EQ(log.GetFailures().size(), 0);

    // Three refusals: a descriptor without an object and a missing host are invalid arguments,
    // while a volatile object is answered with E_UNEXPECTED.
    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(view_, Describe(nullptr), result), E_INVALIDARG);
    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(view_, Describe(volatile_), result), E_UNEXPECTED);
    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(nullptr, source, result), E_INVALIDARG);
}

// --- links from descriptors

/// The attributes of a view that keeps its scale in a parameter.
class Scale : public StubKOVIInstanceAttributes<> {
public:
    using StubKOVIInstanceAttributes::StubKOVIInstanceAttributes;
    // The name is ignored: whichever attribute is asked for, the parameter itself is returned and
    // not a loose value, which gives a link something to lead to.
    KOVIValue_var GetValue(const KOVUnicodeString&) override { return parameter_; }

private:
    // Created in the container of the feature that this object extends. A ScaledView in the
    // drawing therefore gives an internal link, and one in the part an external link.
    const KOVIYubParm_var parameter_ =
        KOVIYubParmFactory_var(KOVISpecObject_var(this)->GetFeatContainer())->CreateReal("Scale", 7);
};

class LinkDescriptors : public Components {
protected:
    // Each text value starts with its owner, as in "part Title" or "drawing Title", so the text of
    // a link reveals which document it was read from. Volume is the plain number 7 in both.
    LinkDescriptors()
    {
        const KOVIYubParmFactory_var values = KOVParmDictionary::GetVolatileFactory();
        for (const KOVDrawingDocument_var& document : {part_, drawing_}) {
            const KOVUnicodeString owner = document == part_ ? "part" : "drawing";
            for (const char* name : {"Title", "Material", "Description"})
                KOVIInstanceAttributes_var(document)->SetValue(name, values->CreateString(name, owner + " " + name));
            KOVIInstanceAttributes_var(document)->SetValue("Volume", values->CreateReal("Volume", 7));
        }
    }
    /// Makes the link and answers what it became: its type, what it leads to, and whether that is only a copy.
    std::string Link(const KOVIAnnLinkDescriptor_var& descriptor) const
    {
        const KOVIAnnParmLinkFactory_var factory = descriptor;
        KOVISpecObject_var link;
        const HRESULT result = factory->CreateParmLink(text_, Keys::DrwTextParmLinks, true, link);
        // Success without a link is an outcome of its own, "none", and must be caught before the
        // link is used below.
        if (Failed(result)) return "fails";
        if (!link) return "none";
        // The list counts from 1, so its size is the index of the last entry, where the new link
        // must have been added.
        EXPECT_TRUE(link == text_->GetSpecObject(Keys::DrwTextParmLinks, text_->GetListSize(Keys::DrwTextParmLinks)));
        // S_FALSE and the type DrwParmLink must occur together: both mean that the text was copied
        // and nothing is linked.
        EXPECT_EQ(result == S_FALSE, link->IsA() == std::string("DrwParmLink"));
        KOVBaseUnknown_var target;
        int status = 6;
        KOVIDrwParmLink_var(link)->GetTarget(target, status);
        // With a target the text is read from it; without one it comes from the string kept in the
        // link. That is why mass_ shows as "2.5" and the copy of volatile_ as "2.5 kg".
        const KOVUnicodeString value =
            target ? KOVIValue_var(target)->GetText() : KOVISpecAttrAccess_var(link)->GetString(Keys::DrwParmLinkValue);
        return std::string(link->IsA()) + " " + value.ConvertToUTF8();
    }
    std::string LinkTo(const KOVBaseUnknown_var& object) const
    {
        KOVIAnnLinkDescriptor_var descriptor;
        const HRESULT result = Services::CreateLinkDescriptor(object.GetObject(), descriptor);
        return result == S_OK ? Link(descriptor) : "undescribed";
    }
    // As above, but for a named attribute. E_FAIL is kept apart because it marks a type that isn't
    // known; a known type without such an attribute ends as "undescribed".
    std::string LinkTo(const KOVBaseUnknown_var& object, const char* type, const char* attribute) const
    {
        KOVIAnnLinkDescriptor_var descriptor;
        const HRESULT result = Services::CreateLinkDescriptor(object.GetObject(), type, attribute, descriptor);
        return result == S_OK ? Link(descriptor) : result == E_FAIL ? "unknown type" : "undescribed";
    }

    // The text that Link hangs its links on. Whether a link becomes internal or external is judged
    // from here.
    const KOVISpecAttrAccess_var text_ = Add("DrwText");
};

TEST_F(LinkDescriptors, LeadToParameters)
{
    const KOVIYubParm_var own = KOVIYubParmFactory_var(container_)->CreateReal("Depth", 12, "mm");
    EXPECT_EQ(LinkTo(own), "DrwParmIntLink 12");
    EXPECT_EQ(LinkTo(mass_), "DrwParmExtLink 2.5");
    EXPECT_EQ(LinkTo(Describe(mass_)), "DrwParmExtLink 2.5");
    EXPECT_EQ(LinkTo(Pick(mass_)), "DrwParmExtLink 2.5");
    EXPECT_EQ(LinkTo(volatile_), "DrwParmLink 2.5 kg");

    KOVIAnnLinkDescriptor_var descriptor, same;
    // A descriptor handed in again comes back as the same object. Type and attribute aren't looked
    // at then, so even "None" succeeds, unlike in the table of the next test.
    ASSERT_EQ(Services::CreateLinkDescriptor(mass_.GetObject(), descriptor), S_OK);
    EXPECT_EQ(Services::CreateLinkDescriptor(descriptor.GetObject(), same), S_OK);
    EXPECT_TRUE(same == descriptor);
    EXPECT_EQ(Services::CreateLinkDescriptor(descriptor.GetObject(), "None", "None", same), S_OK);
    EXPECT_TRUE(same == descriptor);
    KOVUnicodeString value;
    EXPECT_EQ(KOVIAnnParmLinkFactory_var(descriptor)->GetDisplayString(true, value), S_OK);
    EXPECT_EQ(value, "2.5 kg");
    part_->SetLoaded(false);
    // Only the 14 characters of the type name are compared, leaving open what value is shown for a
    // parameter that isn't loaded.
    EXPECT_EQ(Link(descriptor).substr(0, 14), "DrwParmExtLink") << "what is out of reach lies elsewhere";

    const KOVCheckLog log;
    // "fails" and not "undescribed": the descriptor is still made for the view, and the refusal
    // comes when the link is created.
    EXPECT_EQ(LinkTo(Describe(view_)), "fails") << "no parameter";
    EXPECT_EQ(LinkTo(nullptr), "undescribed");
    EXPECT_EQ(LinkTo(geometry_.AddCircle({3, 4}, 5)), "undescribed");
}

TEST_F(LinkDescriptors, LeadToAttributes)
{
    // Each row gives the arguments of LinkTo and the string expected from it. "Name" and
    // "Designation" both end at the value stored as "Title". The drawing's material gives a self
    // link when asked of the drawing, but only a copy when asked through view_.
    const struct {
        KOVBaseUnknown_var object;
        const char *type, *attribute, *link;
    } cases[] = {
        {part_, "Product", "Material", "DrwParmExtLink part Material"},
        {drawing_, "Product", "Material", "DrwParmSelfLink drawing Material"},
        {part_, "Product", "Description", "DrwParmLink part Description"}, // too long
        {part_, "Product", "Volume", "DrwParmLink 7"},                     // computed
        {part_, "Product", "Name", "DrwParmExtLink part Title"},
        {part_, "Product", "Designation", "DrwParmExtLink part Title"},
        {Describe(part_), "Product", "Material", "DrwParmExtLink part Material"},
        {Pick(part_), "Product", "Material", "DrwParmExtLink part Material"},
        {view_, "View", "Scale", "DrwParmLink 2 : 1"}, // nothing that could be linked to
        {view_, "Product", "Material", "DrwParmLink drawing Material"},
        {Make(ScaledView), "View", "Scale", "DrwParmIntLink 7"},
        {part_->GetContainer()->CreateFeature(ScaledView), "View", "Scale", "DrwParmExtLink 7"},
        {view_, "None", "Scale", "unknown type"},
        {view_, "View", "None", "undescribed"},
        {volatile_, "View", "Scale", "undescribed"},
    };
    const KOVCheckLog log;
    for (const auto& each : cases)
        EXPECT_EQ(LinkTo(each.object, each.type, each.attribute), each.link) << each.type << "." << each.attribute;

    // With no object of its own, the descriptor stands for the last component of its path: the
    // result is "part Material", not "drawing Material". Without a path nothing is left to
    // describe.
    const PLMIOmbVirtualObjectDescriptor_var inPath = Describe(nullptr);
    inPath->SetComponents({drawing_, part_});
    EXPECT_EQ(LinkTo(inPath, "Product", "Material"), "DrwParmExtLink part Material");
    EXPECT_EQ(LinkTo(Describe(nullptr), "Product", "Material"), "undescribed");

    const PLMIOmbVirtualObjectDescriptor_var sheet = Describe(part_->CreateSheet("Detail", 200, 100));
    sheet->SetComponents({drawing_, part_});
    // Unloaded only after the sheet was described, so the descriptor names an object that can no
    // longer be reached.
    part_->SetLoaded(false);
    PLMIOmbVirtualObjectDescriptor_var suitable;
    ASSERT_EQ(Services::BuildSuitableVirtualObjectDescriptor(text_, sheet, suitable), S_OK);
    EXPECT_EQ(LinkTo(suitable, "Sheet", "Name"), "undescribed") << "not the part, which is only on the way";
}

TEST_F(LinkDescriptors, GiveNothingOfDeletedParameters)
{
    const KOVIYubParm_var own = KOVIYubParmFactory_var(container_)->CreateReal("Depth", 12, "mm");
    const KOVCheckLog log;
    for (const KOVISpecObject_var parameter : {own, mass_}) {
        KOVIAnnLinkDescriptor_var descriptor;
        ASSERT_EQ(Services::CreateLinkDescriptor(parameter.GetObject(), descriptor), S_OK);
        parameter->RemoveComponent(parameter);
        KOVUnicodeString value;
        // Counted after the removal, since deleting the first parameter changes this very
        // container. An equal count later shows that the failed attempt left no half-made link
        // behind.
        const int features = container_->GetNumberOfFeatures();
        EXPECT_EQ(KOVIAnnParmLinkFactory_var(descriptor)->GetDisplayString(true, value), E_UNEXPECTED);
        EXPECT_EQ(Link(descriptor), "fails");
        EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    }
}

TEST_F(LinkDescriptors, ReadAnAttributeWhenTheyAreUsed)
{
    // Not const, because the test later lets go of the document through this variable.
    KOVDrawingDocument_var bolt(new KOVDrawingDocument);
    const auto name = [&bolt](const char* material) {
        KOVIInstanceAttributes_var(bolt)->SetValue(
            "Material", KOVParmDictionary::GetVolatileFactory()->CreateString("Material", material));
    };
    name("steel");
    KOVIAnnLinkDescriptor_var descriptor;
    ASSERT_EQ(Services::CreateLinkDescriptor(bolt.GetObject(), "Product", "Material", descriptor), S_OK);
    // Changed after the descriptor was made: both the display string and the link must show
    // "brass", so the value can't have been fixed at creation.
    name("brass");
    KOVUnicodeString value;
    EXPECT_EQ(KOVIAnnParmLinkFactory_var(descriptor)->GetDisplayString(true, value), S_OK);
    EXPECT_EQ(value, "brass");
    EXPECT_EQ(Link(descriptor), "DrwParmExtLink brass");

    // Gives up the test's reference to the document. The descriptor is expected not to stand in
    // for it, and answers with errors from then on.
    bolt = nullptr;
    const KOVCheckLog log;
    EXPECT_EQ(KOVIAnnParmLinkFactory_var(descriptor)->GetDisplayString(true, value), E_UNEXPECTED);
    EXPECT_EQ(Link(descriptor), "fails");
}

TEST_F(LinkDescriptors, AreInitialisedBeforeTheyGiveLinks)
{
    // Created by class name and not through the services, which leaves it without a target until
    // one of the Init calls succeeds.
    const auto descriptor = KOVInstantiate<KOVIAnnLinkDescriptor>("KOVAnnLinkDescriptor");
    const KOVIAnnParmLinkFactory_var factory = descriptor;
    const PLMIOmbVirtualObjectDescriptor_var mass = Describe(mass_), part = Describe(part_);
    const KOVAttributeInfos material(nullptr, "Material");
    KOVISpecObject_var link;
    KOVUnicodeString value;
    const KOVCheckLog log;
    EXPECT_EQ(factory->CreateParmLink(text_, Keys::DrwTextParmLinks, true, link), E_FAIL);
    EXPECT_EQ(factory->GetDisplayString(true, value), E_FAIL);
    EXPECT_EQ(log.GetFailures().size(), 0);

    // With false as the last argument no real link is made. A linkable parameter then yields
    // nothing at all, while the attribute below, which the table links externally, yields a copy.
    EXPECT_EQ(descriptor->InitFromTarget(mass.GetObject(), false), S_OK);
    EXPECT_EQ(Link(descriptor), "none") << "a parameter that could be linked to is not copied";
    // The first argument decides on the unit: false gives "2.5" here, true gave "2.5 kg" for the
    // same parameter.
    EXPECT_EQ(factory->GetDisplayString(false, value), S_OK);
    EXPECT_EQ(value, "2.5");
    EXPECT_EQ(descriptor->InitFromAttribute(part.GetObject(), material, false), S_OK);
    EXPECT_EQ(Link(descriptor), "DrwParmLink part Material");

    const int features = container_->GetNumberOfFeatures();
    EXPECT_EQ(factory->CreateParmLink(text_, Keys::DrwParmLinkValue, true, link), E_UNEXPECTED) << "not a list";
    EXPECT_FALSE(link);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    // The output variable must be empty on entry. The assignment inside the call fills it first,
    // and that alone makes the arguments invalid.
    EXPECT_EQ(factory->CreateParmLink(text_, Keys::DrwTextParmLinks, true, link = text_), E_INVALIDARG);

    // A refused argument leaves the earlier target in place, as the next line shows. The
    // E_UNEXPECTED attempts further down do lose it.
    EXPECT_EQ(descriptor->InitFromAttribute(part.GetObject(), nullptr, material, true), E_INVALIDARG);
    EXPECT_EQ(Link(descriptor), "DrwParmLink part Material");
    EXPECT_EQ(descriptor->InitFromTarget(view_.GetObject(), true), E_INVALIDARG);
    EXPECT_EQ(descriptor->InitFromAttribute(Describe(nullptr).GetObject(), material, true), E_UNEXPECTED);
    EXPECT_EQ(descriptor->InitFromAttribute(part.GetObject(), {nullptr, "None"}, true), E_UNEXPECTED);
    EXPECT_EQ(Link(descriptor), "fails") << "what was found before is gone";
}

TEST_F(LinkDescriptors, LinkInsideDocumentsThatTheProductDoesNotKnow)
{
    const KOVHandle<Paper> paper(new Paper);
    const KOVHandle<KOVFeatureContainer> container(new KOVFeatureContainer("KOVDrwCont", paper.GetObject()));
    const KOVISpecAttrAccess_var text = container->CreateFeature("DrwText");
    const KOVIYubParm_var depth = KOVIYubParmFactory_var(container)->CreateInteger("Depth", 12);
    KOVIAnnLinkDescriptor_var descriptor;
    KOVISpecObject_var link;
    // Needed for both calls below: outside this stage, objects in such a document can't be
    // assigned to a component.
    KOVSetDevelopmentStage(true);
    EXPECT_EQ(Services::CreateLinkDescriptor(depth.GetObject(), descriptor), S_OK);
    // Calls the factory directly because Link always uses text_, which lies in another document.
    // Text and parameter share a container here, hence the internal link.
    EXPECT_EQ(KOVIAnnParmLinkFactory_var(descriptor)->CreateParmLink(text, Keys::DrwTextParmLinks, true, link), S_OK);
    KOVSetDevelopmentStage(false);
    EXPECT_EQ(link->IsA(), std::string("DrwParmIntLink"));
}

TEST_F(LinkDescriptors, CanBeSwitchedOffWhileTheHostIsDeveloped)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // in a process that hasn't asked for the switch yet
    // Runs in the child process and must end it. The exit code carries the result: 9 if the two
    // calls disagree, 3 if both gave S_FALSE and no descriptor, 0 otherwise.
    auto countMade = [this](bool development) {
        setenv("KOV_PAL_GA", "", 1);
        KOVSetDevelopmentStage(development);
        KOVIAnnLinkDescriptor_var toParameter, toAttribute;
        const HRESULT result = Services::CreateLinkDescriptor(mass_.GetObject(), toParameter);
        const HRESULT other = Services::CreateLinkDescriptor(part_.GetObject(), "Product", "Title", toAttribute);
        std::_Exit(result != other ? 9 : result == S_FALSE && !toParameter && !toAttribute ? 3 : 0);
    };
    // The variable is set in both runs, so only the stage differs: it takes effect during
    // development and is ignored otherwise.
    EXPECT_EXIT(countMade(true), testing::ExitedWithCode(3), "");
    EXPECT_EXIT(countMade(false), testing::ExitedWithCode(0), "");
}

} // namespace

// Makes Scale the attribute interface of ScaledView. The rows that expect a linked scale of 7
// depend on it.
KOV_BOA(KOVIInstanceAttributes, Scale, ScaledView)
