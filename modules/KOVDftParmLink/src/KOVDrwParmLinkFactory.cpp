/*
 * Creates the link features of texts in one container: plain values, links to parameters of the
 * same component, and links to targets elsewhere. The public methods check their input and pass a
 * `valuate` function to Create, which instantiates the feature, fills it, copies an external value
 * and updates the result. A link is handed out only after the steps up to that copy have
 * succeeded. SetExternalObject gives a link its external target, for new links as well as for one
 * passed in, and CanLeadTo tells whether a target suits such a link.
 */
#include "KOVDrwParmLinkFactory.h"
#include "KOVAnnStartup.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVIBuild.h"
#include "KOVIDrwParmLink.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVIPLMComponent.h"
#include "KOVIPLOInfo.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubObject.h"
#include "KOVIYubParm.h"
#include "KOVKeysDrwParmExtLink.h"
#include "KOVKeysDrwParmIntLink.h"
#include "KOVKeysDrwParmLink.h"
#include "KOVNewFeature.h"
#include "KOVOmbObjectInContext.h"
#include "KOVOsmExternalServices.h"
#include "KOVSteps.h"
#include "KOVTracedObject.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

const KOVTrace Trace("DRW_TextParmLinks", "");

/// Copies the value that an external link leads to; one that can't be reached comes later.
HRESULT Synchronize(const KOVIDrwParmLink_var& link)
{
    // A plain value or an internal link has nothing to copy. The key is the attribute that
    // SetUniversalLink fills, so the target has to be set before this is called.
    return link->IsExternal() ? KOVOsmExternalServices::Synchronize(link.GetObject(), Keys::DrwParmExtLinkLinkToParm)
                              : S_OK;
}

/// `valuate` gives the new link its value or target.
template <class Valuate>
HRESULT Create(const KOVIContainer_var& container, const char* type, bool showUnit, Valuate valuate,
               KOVISpecObject_var& link)
{
    // Until Keep() is called the new feature belongs to `created`, so that `link` is not touched
    // by any of the early returns.
    KOVNewFeature created(KOVInstantiateStartup(container, type, "DraftCatalog.feat"));
    const KOVISpecObject_var made = created.Get();
    if (!made) return KOVCheckMessage("Impossible to create a new instance of a DrwParmLink"), E_FAIL;
    KOVBaseUnknown* const feature = made.GetObject();
    const KOVIDrwParmLink_var face = made;
    // Stays false if an error cuts the function below short, so an interrupted creation counts as
    // a failed one.
    bool isComplete = false;
    KOVStopErrors([&] { // of those who hear of it
        // The chain stops at the first step that fails. Synchronize comes last, because it needs
        // the target that `valuate` sets and because the copied value carries the unit chosen by
        // SetDisplayUnit.
        isComplete =
            (Succeeded(KOVDrwAnnotVersioningToolbox::SetCurrentVersionNumber(feature)) ||
             KOVCheckMessage("Impossible to set the versionning information")) &&
            (Succeeded(valuate(made)) || KOVCheckMessage("Impossible to valuate the link")) &&
            (Succeeded(face->SetDisplayUnit(showUnit)) || KOVCheckMessage("Impossible set proper display format")) &&
            (Succeeded(Synchronize(face)) || KOVCheckMessage("Link synchronization failed!"));
    });
    // A failure up to here ends the creation, whereas a failed update or build below doesn't: the
    // link is handed out all the same.
    if (!isComplete) return E_FAIL;
    // What the link follows is brought up to date first, which may fail.
    if (!KOVStopErrors([&] { made->Update(); })) KOVStopErrors([&] { KOVIBuild_var(made)->Build(); });
    Trace.Print("%sA new %s instance has been created : @=%X\n", KOVDibIndentation(), type,
                KOVTracedObject(Trace, feature).Address());
    link = created.Keep();
    return S_OK;
}

HRESULT SetUniversalLink(const KOVISpecAttrAccess_var& link, const KOVIOmbUniversalLink_var& target)
{
    // MakeUniversalLink answers null on failure; refusing it here turns that into an error, and
    // the callers needn't test for it themselves.
    return KOVCheckHandle(target) ? link->SetUniversalLink(Keys::DrwParmExtLinkLinkToParm, target) : E_INVALIDARG;
}

KOVIOmbUniversalLink_var MakeUniversalLink(KOVBaseUnknown* target)
{
    KOVIOmbUniversalLink_var link;
    return KOVCheckSuccess(KOVOmbCuteUniversalLink::Create(target, link)) ? link : nullptr;
}

/// What is meant by an object as it is seen in its product.
KOVBaseUnknown_var GetObjectOf(const KOVBaseUnknown_var& target)
{
    KOVBaseUnknown_var object = target;
    // Anything that isn't an object in context is returned unchanged.
    if (const KOVOmbObjectInContext_var seen = target) seen->GetTarget(object);
    return object;
}

/// The answer of the operations that take a target as it is, whether it is in reach or not.
HRESULT Report(HRESULT created)
{
    // Levels the codes: any success becomes S_OK and any failure E_UNEXPECTED, so callers can't
    // tell from the result which step of Create went wrong.
    return Succeeded(created) ? S_OK : (KOVCheckMessage("An error occured!"), E_UNEXPECTED);
}

/// To something that a link can be made to.
HRESULT CreateTo(KOVBaseUnknown* target, const KOVIContainer_var& container, bool showUnit, KOVISpecObject_var& link)
{
    // The caller has to pass an empty handle. The methods that take a picked object clear it
    // themselves instead.
    if (!KOVCheckTrue(!link)) return E_INVALIDARG;
    // Captures by reference are enough, since Create calls the function before it returns and
    // doesn't keep it.
    const auto valuate = [&](const KOVISpecAttrAccess_var& made) {
        return SetUniversalLink(made, MakeUniversalLink(target));
    };
    return Report(Create(container, "DrwParmExtLink", showUnit, valuate, link));
}

/// From a value or a target that is stored as it comes.
template <class Valuate>
HRESULT CreateFrom(const KOVIContainer_var& container, const char* type, bool showUnit, Valuate valuate,
                   KOVISpecObject_var& link)
{
    // As in CreateTo, a handle that already holds a link is refused and not replaced.
    if (!KOVCheckTrue(!link)) return E_INVALIDARG;
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwParmLinkFactory::_CreateLinkFrom", "\n");
    return Report(Create(container, type, showUnit, valuate, link));
}

HRESULT CreateExternalTo(const KOVILinkableObject_var& target, const KOVIContainer_var& container, bool showUnit,
                         KOVISpecObject_var& link)
{
    // Goes through SetExternalObject, which looks at the attributes the new link uses for synchro
    // and may need a different universal link for them.
    const auto valuate = [&](const KOVISpecObject_var& made) {
        return KOVDrwParmLinkFactory::SetExternalObject(made.GetObject(), target);
    };
    // The result isn't levelled by Report, so a failed creation reaches the caller as E_FAIL.
    return Create(container, "DrwParmExtLink", showUnit, valuate, link);
}

/// Whether an external link can show something of an object.
HRESULT CheckTarget(const KOVBaseUnknown_var& target, const KOVUnicodeString& attribute,
                    const KOVIContainer_var& container)
{
    const KOVIYubParm_var parameter = target;
    // A volatile parameter is refused before anything else is asked about it.
    if (parameter && KOVYub::IsVolatile(parameter))
        return KOVCheckMessage("Volatile parameter...No more supported in phase 2"), E_INVALIDARG;
    if (!parameter && !KOVIYubObject_var(target)) return KOVCheckMessage("Invalid link target"), E_INVALIDARG;
    // A parameter has a value of its own, but another object can show something only through a
    // named attribute.
    if (!parameter && !KOVCheckTrue(!attribute.IsEmpty())) return E_INVALIDARG;
    if (!parameter) Trace.Print("%sThe target is a KOVIYubObject\n", KOVDibIndentation());
    bool isSame = true;
    if (!KOVCheckSuccess(KOVDrwParmLinksServices::AreInSameComponent(target, container, isSame))) return E_UNEXPECTED;
    // The reverse of the test in CreateInternalLink: a target in the text's own component is
    // refused, as that is what internal links are for.
    return KOVCheckTrue(!isSame) ? S_OK : E_INVALIDARG;
}

/// The same for a representation that was picked in a product.
HRESULT CheckRepresentation(const KOVIPLMNavRepInstance_var& representation, const KOVIContainer_var& container)
{
    KOVBaseUnknown_var reference;
    KOVIPLMComponent_var component;
    // Each step uses what the one before it delivered, so the order is fixed; the first failure
    // gives E_UNEXPECTED.
    const bool isKnown =
        KOVCheckHandle(representation) && KOVCheckSuccess(representation->GetReference(reference)) &&
        KOVCheckHandle(reference) &&
        KOVCheckSuccess(KOVPLMComponentInterfacesServices::GetPLMComponentOf(container.GetObject(), component));
    if (!isKnown) return E_UNEXPECTED;
    // The instance stands for a reference, and it is the reference that must differ from the
    // component of the container. Otherwise the link would lead back to the text's own component.
    return reference == component ? E_INVALIDARG : S_OK;
}

} // namespace

HRESULT KOVDrwParmLinkFactory::SetExternalObject(KOVBaseUnknown* link, const KOVILinkableObject_var& target)
{
    if (!link || target.IsNull()) return E_INVALIDARG;
    KOVIOmbUniversalLink_var made = MakeUniversalLink(target.GetObject());
    KOVListValKOVUnicodeString attributes;
    // Asked of the link and not of the target: the attributes belong to the link feature, so they
    // must be there before its target is set.
    KOVSpecLinkServices::GetAttributesUsedForSynchro(link, "LinkToParm", attributes);
    // A plain universal link is enough for a parameter, also for one seen in a product, since
    // GetObjectOf looks behind the context. For any other object the link is made again so that it
    // follows the attributes.
    if (made && !attributes.IsEmpty() && !KOVIYubParm_var(GetObjectOf(target))) {
        PLMIOmbVirtualObjectDescriptor_var descriptor;
        const bool isMade =
            KOVCheckSuccess(made->GetDescriptor(descriptor)) &&
            KOVCheckSuccess(KOVOmbCuteUniversalLink::CreateSynchroBasedOnAttributesLink(descriptor, attributes, made));
        if (!isMade) return E_UNEXPECTED;
    }
    // If no universal link could be made, `made` is null and the answer is E_INVALIDARG.
    return SetUniversalLink(link, made);
}

bool KOVDrwParmLinkFactory::CanLeadTo(KOVBaseUnknown* link, const KOVBaseUnknown_var& target)
{
    if (target.IsNull()) return false;
    const KOVBaseUnknown_var object = GetObjectOf(target);
    // For a parameter the attributes of the link don't matter, so the answer is given before they
    // are asked for.
    if (const KOVIYubParm_var parameter = object) return !parameter.IsNull() && !KOVYub::IsVolatile(parameter);
    KOVListValKOVUnicodeString attributes;
    KOVSpecLinkServices::GetAttributesUsedForSynchro(link, "LinkToParm", attributes);
    const KOVIYubObject_var owner = object;
    // Only the first attribute is tried, and it must have a value on this object at the moment.
    // The test for an empty list has to come before the access to element 1.
    return owner && !attributes.IsEmpty() && KOVYubSharedServices::GetValue(owner, attributes[1]);
}

HRESULT KOVDrwParmLinkFactory::CreateNoLinkFromKUS(const KOVUnicodeString& value, bool showUnit,
                                                   KOVISpecObject_var& link)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwParmLinkFactory::CreateNoLinkFromKUS", "\n");
    const auto valuate = [&](const KOVISpecAttrAccess_var& made) {
        // Stores under the key that GetStoredValue of the links reads. Such a link isn't external,
        // so Synchronize leaves the value as it is.
        return made->SetString(Keys::DrwParmLinkValue, value);
    };
    return CreateFrom(container_, "DrwParmLink", showUnit, valuate, link);
}

HRESULT KOVDrwParmLinkFactory::CreateInternalLink(KOVBaseUnknown* parameter, bool showUnit, KOVISpecObject_var& link)
{
    // Cleared before the first check, so that the caller doesn't keep an old link after a failure.
    link = nullptr;
    if (!KOVCheckPointer(parameter) || !KOVCheckHandle(container_)) return E_UNEXPECTED;
    const KOVTracedScope scope(Trace, "KOVDrwParmLinkFactory::CreateInternalLink", "param ", parameter);
    const KOVIYubParm_var target(parameter);
    if (!KOVCheckHandle(target)) return E_UNEXPECTED;
    if (KOVYub::IsVolatile(target)) return E_INVALIDARG;
    bool isSame = true;
    if (!KOVCheckSuccess(KOVDrwParmLinksServices::AreInSameComponent(target, container_, isSame))) return E_UNEXPECTED;
    // An internal link leads only to parameters of the component that the container belongs to.
    if (!KOVCheckTrue(isSame)) return E_INVALIDARG;

    const auto valuate = [&](const KOVISpecAttrAccess_var& made) {
        // The parameter is stored as an object and not as a universal link, and KOVEDrwParmIntLink
        // reads it back by the same key.
        return made->SetSpecObject(Keys::DrwParmIntLinkLinkToParm, target);
    };
    return Create(container_, "DrwParmIntLink", showUnit, valuate, link);
}

HRESULT KOVDrwParmLinkFactory::CreateExternalLink(KOVBaseUnknown* target, const KOVUnicodeString& attribute,
                                                  bool showUnit, KOVISpecObject_var& link)
{
    link = nullptr;
    if (!KOVCheckPointer(target) || !KOVCheckHandle(container_)) return E_UNEXPECTED;
    const KOVTracedScope scope(Trace, "KOVDrwParmLinkFactory::CreateExternalLink", "param ", target);
    const HRESULT checked = CheckTarget(target, attribute, container_);
    // Only S_OK lets the creation go on; other codes of the check are returned as they are.
    return checked == S_OK ? CreateExternalTo(target, container_, showUnit, link) : checked;
}

HRESULT KOVDrwParmLinkFactory::CreateExternalLinkWithContext(KOVBaseUnknown* picked, const KOVUnicodeString& attribute,
                                                             bool showUnit, KOVISpecObject_var& link)
{
    link = nullptr;
    const KOVIPLOInfo_var information(picked);
    if (!KOVCheckHandle(information) || !KOVCheckHandle(container_)) return E_UNEXPECTED;
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwParmLinkFactory::CreateExternalLinkWithContext", "\n");

    KOVILinkableObject_var context, object, target;
    KOVBaseUnknown_var representation;
    KOVListValKOVBaseUnknown_var products;
    // The information is validated before anything is read from it, and a context is required even
    // if the pick has an object of its own.
    const bool isComplete = Succeeded(information->Validate()) && Succeeded(information->GetContext(context)) &&
                            context && Succeeded(information->GetProductPath(products)) &&
                            Succeeded(information->GetLeafObject(representation)) &&
                            Succeeded(information->GetLinkableObject(object));
    if (!isComplete) return E_INVALIDARG;

    // Lists count from 1, so the last element is the product at the end of the path. The test for
    // an empty path guards the access.
    const bool isProduct = !products.IsEmpty() && KOVIYubObject_var(products[products.Size()]);
    // The most precise part of the pick decides which check applies: an object first, then a
    // representation, then the last product. KOVDrwPLOServices::GetPLOTarget prefers them in the
    // same order.
    const HRESULT checked = object           ? CheckTarget(object, attribute, container_)
                            : representation ? CheckRepresentation(representation, container_)
                                             : (isProduct ? S_OK : E_INVALIDARG);
    if (checked != S_OK) return checked;
    // The target is created only after the checks, so a refused pick leaves nothing behind.
    if (Failed(information->CreatePLO(target))) {
        Trace.Print("%sThe creation of the PLO from the PLOInfo failed !!\n", KOVDibIndentation());
        return E_INVALIDARG;
    }
    return CreateExternalTo(target, container_, showUnit, link);
}

HRESULT KOVDrwParmLinkFactory::CreateExternalLinkInContext(const KOVOmbObjectInContext_var& object, bool showUnit,
                                                           KOVISpecObject_var& link)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwParmLinkFactory::CreateExternalLinkInContext", "\n");
    if (!KOVCheckHandle(object)) return E_INVALIDARG;
    // Neither the kind of the target nor its component is checked on this way, unlike for a picked
    // object.
    return CreateTo(object.GetObject(), container_, showUnit, link);
}

HRESULT KOVDrwParmLinkFactory::CreateExternalLinkFromDescriptor(const PLMIOmbVirtualObjectDescriptor_var& descriptor,
                                                                bool showUnit, KOVISpecObject_var& link)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwParmLinkFactory::CreateExternalLinkFromDescriptor", "\n");
    if (!KOVCheckHandle(descriptor)) return E_INVALIDARG;
    // The descriptor itself is what the universal link is made from, so its object needn't be
    // resolved here.
    return CreateTo(descriptor.GetObject(), container_, showUnit, link);
}

HRESULT KOVDrwParmLinkFactory::CreateExternalLinkFromUniversalLink(const KOVIOmbUniversalLink_var& target,
                                                                   bool showUnit, KOVISpecObject_var& link)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwParmLinkFactory::CreateExternalLinkFromUniversalLink", "\n");
    // A null target isn't caught earlier: SetUniversalLink answers E_INVALIDARG, Create makes
    // E_FAIL of it and Report E_UNEXPECTED.
    const auto valuate = [&](const KOVISpecAttrAccess_var& made) { return SetUniversalLink(made, target); };
    return CreateFrom(container_, "DrwParmExtLink", showUnit, valuate, link);
}

HRESULT KOVDrwParmLinkFactory::CreateSelfLinkFromUniversalLink(const KOVIOmbUniversalLink_var& target, bool showUnit,
                                                               KOVISpecObject_var& link)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwParmLinkFactory::CreateSelfLinkFromUniversalLink", "\n");
    const auto valuate = [&](const KOVISpecAttrAccess_var& made) { return SetUniversalLink(made, target); };
    // Differs from the method above only in the feature type. KOVEDrwParmExtLink serves this type
    // too, so the value is synchronized in the same way.
    return CreateFrom(container_, "DrwParmSelfLink", showUnit, valuate, link);
}
