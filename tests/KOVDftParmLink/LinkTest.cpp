/*
 * Checks what the link factory makes and what it refuses, by building links between a drawing and
 * a second document and asking them for their target, status, type and descriptor. The fixture
 * keeps one mass in the drawing and one in the other document, so the same calls can be tried on a
 * parameter of the factory's own container and on a foreign one. The factory writes its result
 * into link_, which the tests then read through other interfaces of the same object. Several tests
 * clear link_ between two links, because a filled one can be refused.
 */
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwParmLinkFactory.h"
#include "KOVError.h"
#include "KOVIDrwParmLink.h"
#include "KOVIEventPublisher.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVIPLOInfo.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwParmExtLink.h"
#include "KOVKeysDrwParmIntLink.h"
#include "KOVOmbObjectInContext.h"
#include "KOVTrace.h"
#include "PLMIOmbVirtualObjectDescriptor.h"
#include "TestDrawing.h"
#include <functional>
#include <stdexcept>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// The container that the parameter is created in later decides whether a link to it is internal or
// external. With its unit the value reads "2.5 kg".
KOVIYubParm_var MakeMass(const KOVDrawingDocument_var& document)
{
    return KOVIYubParmFactory_var(document->GetContainer())->CreateReal("Mass", 2.5, "kg");
}

/// A drawing with the part that it shows; both have a mass.
class Links : public TestDrawing {
protected:
    /// The status of a link, or the code that it answered.
    static int Resolve(const KOVIDrwParmLink_var& link, const KOVBaseUnknown_var& expected = nullptr)
    {
        // The target starts as null, which is also what callers expect when they pass nothing. The
        // 17 is no status that a test looks for, so it would give away an S_OK that came without a
        // status.
        KOVBaseUnknown_var target;
        int status = 17;
        const HRESULT result = link->GetTarget(target, status);
        EXPECT_EQ(target, expected);
        // Error codes such as E_UNEXPECTED are negative as an int, so they can't be mistaken for
        // the statuses 0, 1, 2 and 4.
        return result == S_OK ? status : result;
    }
    static KOVIOmbUniversalLink_var LinkTo(const KOVBaseUnknown_var& object)
    {
        KOVIOmbUniversalLink_var link;
        KOVOmbCuteUniversalLink::Create(object.GetObject(), link);
        return link;
    }
    // Goes by way of the object: a link to the whole object gives the descriptor, and the second
    // link narrows that down to the named attributes. Two names can be given, but such a link
    // doesn't resolve later.
    KOVIOmbUniversalLink_var LinkToAttributes(const KOVBaseUnknown_var& object, const KOVListValKOVUnicodeString& names)
    {
        PLMIOmbVirtualObjectDescriptor_var way;
        LinkTo(object)->GetDescriptor(way);
        KOVIOmbUniversalLink_var link;
        KOVOmbCuteUniversalLink::CreateSynchroBasedOnAttributesLink(way, names, link);
        return link;
    }

    // Members are initialised in the order of their declaration, so part_ has to stay above
    // other_, which is made in its container.
    KOVDrawingDocument_var part_{new KOVDrawingDocument};
    const KOVIYubParm_var own_ = MakeMass(drawing_), other_ = MakeMass(part_);
    KOVDrwParmLinkFactory factory_{container_};
    KOVISpecObject_var link_;
    KOVCheckLog log_;
};

TEST_F(Links, InternalOnesFollowAParameterOfTheirComponent)
{
    ASSERT_EQ(factory_.CreateInternalLink(own_.GetObject(), true, link_), S_OK);
    EXPECT_STREQ(link_->GetType(), "DrwParmIntLink");
    EXPECT_TRUE(link_->IsUpToDate());
    // Starts below the limit, so a version that isn't written fails the check.
    int version = 0;
    KOVDrwAnnotVersioningToolbox::GetVersionNumber(link_.GetObject(), version);
    EXPECT_GE(version, 52100);

    // Another interface of the object in link_, not a second link; what is changed through link_
    // below shows here.
    const KOVIDrwParmLink_var link = link_;
    bool showUnit = false;
    link->GetDisplayUnit(showUnit);
    EXPECT_TRUE(showUnit);
    EXPECT_EQ(link->GetLinkType(), 1);
    EXPECT_TRUE(link->IsLinkToParameter());
    EXPECT_FALSE(link->IsExternal() || link->IsSelf());
    EXPECT_EQ(Resolve(link, own_), 0);

    // The descriptor has to be null when it is asked for. The first call fills it, and the second
    // is refused with E_UNEXPECTED because the variable still holds that one.
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    KOVBaseUnknown_var target;
    ASSERT_EQ(link->GetVirtualObjectDescriptor(descriptor), S_OK);
    descriptor->BindTarget(target);
    EXPECT_EQ(target, own_);
    EXPECT_EQ(link->GetVirtualObjectDescriptor(descriptor), E_UNEXPECTED) << "would replace one";

    // The link outlives its parameter. Its status becomes 1 and its type drops from 1 to 0, as for
    // a link that was made to nothing.
    KOVISpecObject_var(own_)->RemoveComponent(own_);
    EXPECT_EQ(Resolve(link), 1);
    EXPECT_EQ(link->GetLinkType(), 0);
    // Writes the reference directly, since CreateInternalLink refuses a parameter of another
    // container with E_INVALIDARG. The type is worked out from where the parameter lives now, so
    // it becomes 2 without a new link being made.
    KOVISpecAttrAccess_var(link_)->SetSpecObject(Keys::DrwParmIntLinkLinkToParm, other_);
    EXPECT_EQ(link->GetLinkType(), 2) << "in another container";
}

TEST_F(Links, AreTracedWithWhatTheyLeadTo)
{
    // Runs one creation with the trace switched on and tells which of two marks it left: the name
    // of the parameter first, the creation from something stored second.
    const auto trace = [this](const std::function<HRESULT()>& create) {
        std::string told;
        // Needed for CreateExternalLinkFromDescriptor, which answers E_INVALIDARG when the
        // variable still holds a link.
        link_ = nullptr;
        KOVTrace::Redirect(&told);
        KOVTrace::Activate("DRW_TextParmLinks");
        EXPECT_EQ(create(), S_OK);
        // The trace is switched off and its redirection ended before the lambda returns, because
        // told is a local string and must not be written to after that. EXPECT_EQ doesn't leave
        // the lambda, so this is also reached when the creation fails.
        KOVTrace::Activate("DRW_TextParmLinks", false);
        KOVTrace::Redirect(nullptr);
        return std::pair(told.find("param name=") != told.npos, told.find("::_CreateLinkFrom") != told.npos);
    };
    // A link made straight from a parameter is traced with a name, one made from a string or a
    // universal link as created from something, and one made from a descriptor with neither.
    const auto named = std::pair(true, false), stored = std::pair(false, true), neither = std::pair(false, false);
    EXPECT_EQ(trace([&] { return factory_.CreateInternalLink(own_.GetObject(), true, link_); }), named);
    EXPECT_EQ(trace([&] { return factory_.CreateExternalLink(other_.GetObject(), "", true, link_); }), named);
    EXPECT_EQ(trace([&] { return factory_.CreateNoLinkFromKUS("12", true, link_); }), stored);
    EXPECT_EQ(trace([&] { return factory_.CreateExternalLinkFromUniversalLink(LinkTo(other_), true, link_); }), stored);
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    LinkTo(other_)->GetDescriptor(descriptor);
    EXPECT_EQ(trace([&] { return factory_.CreateExternalLinkFromDescriptor(descriptor, true, link_); }), neither);
}

TEST_F(Links, AreMadeWhateverErrorAListenerRaises)
{
    // A link brings its parameter up to date first.
    int kind = 0;
    // Both callbacks refer to the same kind, so the loop below changes what they throw without
    // registering them again: a KOVError for 0, a standard exception for 1 and a plain int for 2.
    for (const KOVIYubParm_var& parameter : {own_, other_})
        KOVIEventPublisher_var(parameter)->AddCallback(
            parameter, KOVUpdateEvent, [&kind](const char*, KOVBaseUnknown*, const KOVNotification*, int) {
                if (kind == 0) throw KOVError::ThrowSmartPtr(new KOVError(1));
                if (kind == 1) throw std::runtime_error("a listener failed");
                throw kind;
            });
    // Reads link_ at the time of the call, so it serves for the internal and then for the external
    // link of a round.
    const auto getValue = [this] {
        KOVUnicodeString value;
        EXPECT_EQ(KOVIDrwParmLink_var(link_)->GetStoredValue(value), S_OK);
        return value;
    };
    for (kind = 0; kind < 3; ++kind) {
        // Without this the parameter would count as up to date after an earlier round, and making
        // the link would have no reason to raise the event.
        KOVISpecObject_var(own_)->SetUpToDate(false);
        EXPECT_EQ(factory_.CreateInternalLink(own_.GetObject(), true, link_), S_OK) << kind;
        EXPECT_EQ(getValue(), "2.5 kg") << kind;
        KOVISpecObject_var(other_)->SetUpToDate(false);
        // Counted after the internal link was made, so that the difference below comes from the
        // external one alone.
        const int features = container_->GetNumberOfFeatures();
        // An external link is stricter than an internal one: it is still made after a KOVError,
        // but the other two exceptions end in E_FAIL, while the internal link got its value in the
        // three rounds.
        const HRESULT made = factory_.CreateExternalLink(other_.GetObject(), "", true, link_);
        if (kind == 0)
            EXPECT_EQ(getValue(), "2.5 kg");
        else // the value can't be copied, and nothing is left
            EXPECT_EQ(made, E_FAIL) << kind;
        // The comparison adds 1 for kind 0 and 0 otherwise, so a failed creation must take back
        // the feature that it began.
        EXPECT_EQ(container_->GetNumberOfFeatures(), features + (kind == 0));
    }
}

// Walks one link through its states: 0 while the target is reached, 2 while its document isn't
// loaded, 4 when the target was removed and 1 when the link holds no reference.
TEST_F(Links, ExternalOnesSayWhyTheirTargetIsOutOfReach)
{
    ASSERT_EQ(factory_.CreateExternalLink(other_.GetObject(), "", false, link_), S_OK);
    EXPECT_STREQ(link_->GetType(), "DrwParmExtLink");
    const KOVIDrwParmLink_var link = link_;
    EXPECT_TRUE(link->IsExternal() && !link->IsSelf() && link->IsLinkToParameter());
    EXPECT_EQ(link->GetLinkType(), 4);
    EXPECT_EQ(Resolve(link, other_), 0);

    PLMIOmbVirtualObjectDescriptor_var descriptor;
    part_->SetLoaded(false);
    EXPECT_EQ(Resolve(link), 2);
    // The way to the target can still be described while the target itself can't be reached, so a
    // descriptor is no proof that the link resolves.
    EXPECT_EQ(link->GetVirtualObjectDescriptor(descriptor), S_OK);
    // Loading the document again is enough; the link needn't be set anew.
    part_->SetLoaded(true);
    EXPECT_EQ(Resolve(link, other_), 0);
    KOVISpecObject_var(other_)->RemoveComponent(other_);
    EXPECT_EQ(Resolve(link), 4);
    // The descriptor is still filled from above, yet the answer is E_FAIL and not E_UNEXPECTED:
    // the lost target counts before the filled variable.
    EXPECT_EQ(link->GetVirtualObjectDescriptor(descriptor), E_FAIL);
    KOVISpecAttrAccess_var(link_)->UnsetValue(Keys::DrwParmExtLinkLinkToParm);
    EXPECT_EQ(Resolve(link), 1);
}

TEST_F(Links, MayLeadToAnAttribute)
{
    // The sheet belongs to the drawing itself. Such a link calls itself external and self at once,
    // so IsExternal alone doesn't mean that the target is in another document.
    ASSERT_EQ(factory_.CreateSelfLinkFromUniversalLink(LinkToAttributes(sheet_, {"Name"}), false, link_), S_OK);
    EXPECT_STREQ(link_->GetType(), "DrwParmSelfLink");
    const KOVIDrwParmLink_var link = link_;
    EXPECT_TRUE(link->IsExternal() && link->IsSelf());

    KOVBaseUnknown_var target;
    int status = 6;
    KOVIType_var type;
    KOVAttributeInfos infos;
    // The last two arguments may be left out, as Resolve does. The target is a parameter that
    // carries the value of the attribute, while the type and the infos tell whose attribute it is
    // and which one.
    ASSERT_EQ(link->GetTarget(target, status, &type, &infos), S_OK);
    EXPECT_EQ(status, 0);
    EXPECT_EQ(KOVIYubParm_var(target)->Value()->GetText(), "Sheet");
    EXPECT_EQ(type->Name(), "Sheet");
    EXPECT_EQ(infos.Name(), "Name");
    // False although the target can be read as a parameter, because the link was made to an
    // attribute.
    EXPECT_FALSE(link->IsLinkToParameter());

    link_ = nullptr;
    // The number of attributes isn't checked when the link is made. With two names the creation
    // answers S_OK, and the link fails when its target is asked for.
    const KOVIOmbUniversalLink_var many = LinkToAttributes(sheet_, {"Name", "Width"});
    ASSERT_EQ(factory_.CreateExternalLinkFromUniversalLink(many, false, link_), S_OK);
    EXPECT_EQ(Resolve(link_), E_UNEXPECTED);
}

TEST_F(Links, ToNothingKeepTheirValue)
{
    // The text is kept as given: the unit stays in "12 kg" even though the link is told not to
    // show one.
    ASSERT_EQ(factory_.CreateNoLinkFromKUS("12 kg", false, link_), S_OK);
    const KOVIDrwParmLink_var link = link_;
    KOVUnicodeString value;
    link->GetStoredValue(value);
    EXPECT_EQ(value, "12 kg");
    EXPECT_EQ(link->GetLinkType(), 0);
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    EXPECT_EQ(link->GetVirtualObjectDescriptor(descriptor), S_FALSE);
    // GetTarget is called directly with both results filled beforehand, to show that S_FALSE
    // leaves them as they were. Resolve starts with a null target and couldn't show that.
    KOVBaseUnknown_var target = own_;
    int status = 17;
    EXPECT_EQ(link->GetTarget(target, status), S_FALSE);
    EXPECT_TRUE(target == own_ && status == 17);
}

TEST_F(Links, AreOnlyMadeToWhatTheyCanShow)
{
    // Made by the volatile factory and so in neither of the two documents, which rules it out for
    // internal and external links alike.
    const KOVIYubParm_var nowhere = KOVParmDictionary::GetVolatileFactory()->CreateInteger("Count", 3);
    const KOVISpecObject_var otherSheet = part_->CreateSheet("Detail", 200, 100);
    const int features = container_->GetNumberOfFeatures();
    // The answers fall into two groups. Null or an object that is no parameter gives E_UNEXPECTED,
    // and a real parameter in the wrong place gives E_INVALIDARG.
    EXPECT_EQ(factory_.CreateInternalLink(nullptr, true, link_), E_UNEXPECTED);
    EXPECT_EQ(factory_.CreateInternalLink(sheet_.GetObject(), true, link_), E_UNEXPECTED);
    EXPECT_EQ(factory_.CreateInternalLink(nowhere.GetObject(), true, link_), E_INVALIDARG);
    EXPECT_EQ(factory_.CreateInternalLink(other_.GetObject(), true, link_), E_INVALIDARG);
    EXPECT_EQ(factory_.CreateExternalLink(nullptr, "Name", true, link_), E_UNEXPECTED);
    EXPECT_EQ(factory_.CreateExternalLink(nowhere.GetObject(), "", true, link_), E_INVALIDARG);
    // The reverse of the refusal above: a parameter of the factory's own container can't be the
    // target of an external link.
    EXPECT_EQ(factory_.CreateExternalLink(own_.GetObject(), "", true, link_), E_INVALIDARG);
    EXPECT_EQ(factory_.CreateExternalLink(otherSheet.GetObject(), "", true, link_), E_INVALIDARG) << "no attribute";
    EXPECT_EQ(factory_.CreateExternalLinkFromUniversalLink(nullptr, true, link_), E_UNEXPECTED);
    EXPECT_EQ(factory_.CreateExternalLinkFromDescriptor(nullptr, true, link_), E_INVALIDARG);
    // A factory may be constructed without a container; it is the creation that then answers
    // E_UNEXPECTED.
    EXPECT_EQ(KOVDrwParmLinkFactory(nullptr).CreateInternalLink(own_.GetObject(), true, link_), E_UNEXPECTED);
    EXPECT_EQ(KOVDrwParmLinkFactory(nullptr).CreateNoLinkFromKUS("1", true, link_), E_UNEXPECTED);
    EXPECT_FALSE(link_);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features) << "nothing is left behind";
    // The same sheet is accepted once an attribute is named, so it was the empty name that had it
    // refused above.
    EXPECT_EQ(factory_.CreateExternalLink(otherSheet.GetObject(), "Name", true, link_), S_OK);
}

TEST_F(Links, LeadToWhatWasPickedInAProduct)
{
    KOVOmbObjectInContext_var seen;
    // Describes other_ as it is seen from the sheet by way of the part. The link made from it
    // resolves to the plain parameter and not to this object.
    KOVOmbObjectInContext::CreateObjectInContext({part_}, sheet_, other_, seen);
    ASSERT_EQ(factory_.CreateExternalLinkInContext(seen, true, link_), S_OK);
    EXPECT_EQ(Resolve(link_, other_), 0);

    PLMIOmbVirtualObjectDescriptor_var way;
    LinkTo(seen)->GetDescriptor(way);
    // link_ still holds the link made above, so the call is refused; the same descriptor works
    // once the variable is null.
    EXPECT_EQ(factory_.CreateExternalLinkFromDescriptor(way, true, link_), E_INVALIDARG) << "would lose a link";
    link_ = nullptr;
    ASSERT_EQ(factory_.CreateExternalLinkFromDescriptor(way, true, link_), S_OK);
    EXPECT_EQ(Resolve(link_, other_), 0);
}

/// What was picked: a representation, or only products on the way to it.
class Picked : public KOVIPLOInfo {
public:
    // The assignment binds tighter than the comma, so the answer is filled first and S_OK is
    // returned. The other one-line methods work alike.
    HRESULT GetContext(KOVILinkableObject_var& answer) override { return answer = context, S_OK; }
    HRESULT SetContext(const KOVILinkableObject_var& given) override { return context = given, S_OK; }
    HRESULT GetLinkableObject(KOVILinkableObject_var& answer) override { return answer = object, S_OK; }
    HRESULT SetLinkableObject(const KOVILinkableObject_var& given) override { return object = given, S_OK; }
    HRESULT GetLeafObject(KOVBaseUnknown_var& answer) override { return answer = representation, S_OK; }
    HRESULT GetProductPath(KOVListValKOVBaseUnknown_var& answer) override { return answer = products, S_OK; }
    HRESULT Validate() override { return S_OK; }
    HRESULT GetObjectInContext(KOVOmbObjectInContext_var&) override { return E_FAIL; }
    // Fails as long as made is null, which lets a test choose between a pick that can become a
    // link and one that can't.
    HRESULT CreatePLO(KOVILinkableObject_var& answer) override { return made ? (answer = made, S_OK) : E_FAIL; }

    // Set by the test between two calls; a null or empty one stands for something that wasn't
    // picked.
    KOVILinkableObject_var context, object, made;
    KOVBaseUnknown_var representation;
    KOVListValKOVBaseUnknown_var products;
};

// Hands out the given component as its reference, which is how the factory can learn whose
// representation was picked.
class Representation : public KOVIPLMNavRepInstance {
public:
    explicit Representation(const KOVBaseUnknown_var& component) : component_(component) {}
    HRESULT GetReference(KOVBaseUnknown_var& reference) override { return reference = component_, S_OK; }

private:
    const KOVBaseUnknown_var component_;
};

TEST_F(Links, KnowWhatCanBePickedForThem)
{
    const KOVHandle<Picked> picked(new Picked);
    // Clears link_ first, so that a link from an earlier step can't pass for the result of this
    // one.
    auto create = [&](const char* attribute) {
        link_ = nullptr;
        return factory_.CreateExternalLinkWithContext(picked.GetObject(), attribute, true, link_);
    };
    // A sheet doesn't offer what was picked, so this is E_UNEXPECTED; a pick that is merely
    // unsuitable gives E_INVALIDARG below.
    EXPECT_EQ(factory_.CreateExternalLinkWithContext(sheet_.GetObject(), "", true, link_), E_UNEXPECTED);
    EXPECT_EQ(create(""), E_INVALIDARG) << "seen from nowhere";
    picked->context = sheet_;
    picked->made = other_;
    EXPECT_EQ(create(""), E_INVALIDARG) << "nothing";
    // The sheet is in both paths tried here. The path that ends with it is accepted, the one that
    // ends with the container isn't.
    picked->products = {part_, sheet_};
    EXPECT_EQ(create(""), S_OK);
    picked->products = {sheet_, container_};
    EXPECT_EQ(create(""), E_INVALIDARG) << "has no attributes";
    // The path from the step before stays in place and would be refused, so the success with part_
    // below shows that a representation counts before the path.
    picked->representation = new Representation(drawing_);
    EXPECT_EQ(create(""), E_INVALIDARG) << "of the drawing itself";
    picked->representation = new Representation(part_);
    EXPECT_EQ(create(""), S_OK);
    // The object in turn counts before the representation: own_ is refused although the
    // representation of part_ was just accepted.
    picked->object = own_;
    EXPECT_EQ(create(""), E_INVALIDARG);
    picked->object = other_;
    EXPECT_EQ(create(""), S_OK);
    EXPECT_EQ(Resolve(link_, other_), 0);
    // Nothing else has changed since the last success, so this is the failure of CreatePLO coming
    // through.
    picked->made = nullptr;
    EXPECT_EQ(create(""), E_INVALIDARG);
    EXPECT_FALSE(link_);
}

} // namespace
