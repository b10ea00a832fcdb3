// The links that link descriptors describe.
#include "KOVAnnYubDisplay.h"
#include "KOVAttributeInfos.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwParmLinkFactory.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVIAnnParmLinkFactory.h"
#include "KOVILinkableObject.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIYubObject.h"
#include "KOVIYubParm.h"
#include "KOVNewFeature.h"
#include <optional>

namespace {

using Services = KOVDrwParmLinksServices;

// --- how the value is followed

/// S_FALSE, and no link, when none is wanted.
HRESULT CreateLinkToObject(const PLMIOmbVirtualObjectDescriptor_var& descriptor, bool linked,
                           KOVIOmbUniversalLink_var& link)
{
    if (!linked) return S_FALSE;
    bool hasPath = false, hasContext = false, hasTarget = false;
    descriptor->GetLinkParts(KOVILinkableObject::ClassId(), hasPath, hasContext, hasTarget);
    // Path and context alone don't make a link: without a target part the call fails before
    // anything is bound.
    if (!hasTarget) return E_FAIL;
    KOVBaseUnknown_var named = descriptor;
    const bool isAlone = !hasPath && !hasContext;
    // A descriptor with neither path nor context says no more than its target does, so the link is
    // created on the bound target itself. Otherwise the descriptor is passed on, because the
    // target alone would lose the way to it.
    if (isAlone && (!KOVCheckSuccess(descriptor->BindTarget(named)) || !KOVCheckHandle(named))) return E_UNEXPECTED;
    return KOVCheckSuccess(KOVOmbCuteUniversalLink::Create(named.GetObject(), link)) ? S_OK : E_UNEXPECTED;
}

/// Whether others can hear of the attribute's changes: not when it is worked out, nor of texts without a known limit.
bool CanBeFollowed(const KOVAttributeInfos& infos)
{
    constexpr int longest = 512;
    KOVIType_var string;
    KOVGlobalFunctions::GetTypeDictionary()->FindType("String", "Parameters", string);
    // A maximum length below 1 counts as no known limit. A string attribute of at most 80
    // characters can be followed, one with 0 or 513 can't. Other types are followed whatever their
    // length, unless they are computed.
    const bool isLimited = infos.GetMaxLength() >= 1 && infos.GetMaxLength() <= longest;
    return !infos.IsComputed() && (infos.Type() != string || isLimited);
}

/// S_FALSE, and no link, when none is wanted or possible.
HRESULT CreateLinkToAttribute(const PLMIOmbVirtualObjectDescriptor_var& descriptor, const KOVAttributeInfos& infos,
                              bool linked, KOVIOmbUniversalLink_var& link)
{
    // An attribute that can't be followed is no error: the link stays null and the caller can
    // still make a recipe that reads the value.
    if (!linked || !CanBeFollowed(infos)) return S_FALSE;
    const bool isLinked =
        KOVCheckTrue(!infos.Name().IsEmpty()) &&
        KOVCheckSuccess(KOVOmbCuteUniversalLink::CreateSynchroBasedOnAttributesLink(descriptor, {infos.Name()}, link));
    return isLinked ? S_OK : E_UNEXPECTED;
}

/// To the parameter that holds an attribute; S_FALSE when that can't be linked to.
HRESULT CreateLinkToValue(const PLMIOmbVirtualObjectDescriptor_var& owner, const KOVBaseUnknown_var& value, bool linked,
                          KOVIOmbUniversalLink_var& link)
{
    if (!KOVILinkableObject_var(value)) return S_FALSE;
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    // The new descriptor takes its context from the owner's and its target from the value, so the
    // parameter is reached in the same context as the object that holds it.
    const bool isDescribed = KOVCheckSuccess(Services::CreateEmptyDescriptor(descriptor)) &&
                             KOVCheckSuccess(Services::CopyDescriptorContext(owner, descriptor)) &&
                             KOVCheckSuccess(descriptor->SetTarget(value));
    return isDescribed ? CreateLinkToObject(descriptor, linked, link) : E_UNEXPECTED;
}

/// Read from the object itself, or from what has the attributes of the type in its place.
KOVIYubParm_var GetValue(const KOVIYubObject_var& object, const KOVIType_var& type, const KOVUnicodeString& name)
{
    if (!KOVCheckHandle(object)) return nullptr;
    // Without a type the object is its own owner and the federation lookup below is skipped. With
    // one, the object must support it, or else the instance used for federation is asked for. If
    // that gives nothing either, the value is still sought on the object itself.
    KOVIYubObject_var owner = type ? KOVYubSharedServices::IsSupporting(object, type) : object;
    if (!owner) owner = KOVYubObjectAttrReadServices::RetrieveInstanceUsedForFederation(object, type);
    return KOVYubSharedServices::GetValue(owner ? owner : object, name);
}

// --- links

/// Where a value is found. It is read when it is needed, as it is then.
struct KOVAnnParmLinkRecipe {
    KOVIOmbUniversalLink_var link; ///< null when the value isn't followed from elsewhere
    KOVIYubParm_var parameter;     ///< or else an attribute:
    // Held weakly, so a recipe doesn't keep the object alive between initialisation and use.
    KOVBaseUnknown_WR object;
    KOVIType_var type;
    // Set for attributes only. FindValue needs it to look the value up by name, and without it
    // uses the parameter.
    std::optional<KOVAttributeInfos> infos;

    /// Null when it has gone.
    KOVIYubParm_var FindValue() const;
    // S_OK when the new feature leads to the value, S_FALSE when it holds plain text or when no
    // feature was made at all. Callers tell the last two apart by whether the link is set.
    HRESULT Build(const KOVISpecAttrAccess_var& owner, const KOVISpecAttrKey* list, bool showUnit,
                  KOVISpecObject_var& link) const;
    HRESULT GetDisplayString(bool showUnit, KOVUnicodeString& text) const;

private:
    HRESULT IsInComponentOf(const KOVIContainer_var& container, bool& same) const;
};

KOVIYubParm_var KOVAnnParmLinkRecipe::FindValue() const
{
    const KOVIYubObject_var owner = object.Get();
    // Recipes for attributes carry no parameter, so once their object has gone this falls back to
    // null instead of an old value.
    const KOVIYubParm_var value = owner && infos ? GetValue(owner, type, infos->Name()) : parameter;
    return value.IsNull() ? nullptr : value;
}

/// Whether the value lies in the component of a container; one out of reach lies elsewhere.
HRESULT KOVAnnParmLinkRecipe::IsInComponentOf(const KOVIContainer_var& container, bool& same) const
{
    // A value without a link counts as local. With a link, the answer starts as false and stays so
    // when binding succeeds but yields no target.
    same = !link;
    if (same) return S_OK;
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    KOVBaseUnknown_var target;
    const bool isNamed = KOVCheckSuccess(link->GetDescriptor(descriptor)) && KOVCheckHandle(descriptor) &&
                         KOVCheckSuccess(descriptor->BindTarget(target));
    if (!isNamed) return E_UNEXPECTED;
    return target ? Services::AreInSameComponent(target, container, same) : S_OK;
}

HRESULT KOVAnnParmLinkRecipe::Build(const KOVISpecAttrAccess_var& owner, const KOVISpecAttrKey* list, bool showUnit,
                                    KOVISpecObject_var& made) const
{
    const KOVIYubParm_var value = FindValue();
    if (!KOVCheckTrue(bool(value))) return E_UNEXPECTED;
    // A value that could be linked to in its component, but for which no link was wanted or
    // possible, ends here before any feature is created or the list is touched.
    if (!link && Services::IsLinkableInAplmComponent(value.GetObject())) return S_FALSE;
    const KOVISpecObject_var feature = owner;
    if (!KOVCheckHandle(feature) || !KOVCheckPointer(list)) return E_UNEXPECTED;
    const KOVIContainer_var container = feature->GetFeatContainer();
    bool same = false;
    if (!KOVCheckHandle(container) || !KOVCheckSuccess(IsInComponentOf(container, same))) return E_UNEXPECTED;

    KOVDrwParmLinkFactory factory(container);
    KOVISpecObject_var created;
    KOVUnicodeString text;
    // If the display string can't be made, the last branch below leaves this at S_OK. The check of
    // the created feature is then what catches the failure.
    HRESULT result = S_OK;
    // The order of the cases matters. A linkable value in the same component gets an internal link
    // even if a universal link exists; one that isn't linkable gets a self link from the universal
    // link. A universal link to another component gives an external link. With no universal link
    // and a value that isn't linkable, the display string is stored as text.
    const bool isInternal = same && KOVILinkableObject_var(value);
    if (isInternal)
        result = factory.CreateInternalLink(value.GetObject(), showUnit, created);
    else if (link && same)
        result = factory.CreateSelfLinkFromUniversalLink(link, showUnit, created);
    else if (link)
        result = factory.CreateExternalLinkFromUniversalLink(link, showUnit, created);
    else if (KOVCheckSuccess(GetDisplayString(showUnit, text)))
        result = factory.CreateNoLinkFromKUS(text, showUnit, created);
    if (!KOVCheckSuccess(result) || !KOVCheckHandle(created)) return E_UNEXPECTED;
    KOVNewFeature unlisted(created);
    if (!KOVCheckSuccess(owner->SetSpecObject(list, created))) return E_UNEXPECTED;
    // The caller's link is set only after the list has taken the feature, so a failed insertion
    // leaves it null.
    made = unlisted.Keep();
    return isInternal || link ? S_OK : S_FALSE;
}

HRESULT KOVAnnParmLinkRecipe::GetDisplayString(bool showUnit, KOVUnicodeString& text) const
{
    // The value is looked up at each call, so two calls can give different texts if it changed in
    // between.
    const HRESULT result = KOVAnnYubDisplay::GetDisplay(FindValue().GetObject(), type.GetObject(),
                                                        infos ? &*infos : nullptr, showUnit, text);
    return KOVCheckSuccess(result) ? S_OK : E_UNEXPECTED;
}

// Works in two steps: one of the Init methods fills the recipe, then CreateParmLink and
// GetDisplayString use it, in either order and as often as needed. Without a recipe both return
// E_FAIL.
class KOVEAnnLinkDescriptorParmLinkFactory : public KOVIAnnParmLinkFactory {
public:
    using KOVIAnnParmLinkFactory::KOVIAnnParmLinkFactory;

    HRESULT InitFromTarget(KOVBaseUnknown* target, bool linked) override;
    HRESULT InitFromAttribute(KOVBaseUnknown* object, const KOVIType_var& type, const KOVAttributeInfos& infos,
                              bool linked) override;
    HRESULT CreateParmLink(const KOVISpecAttrAccess_var& owner, const KOVISpecAttrKey* list, bool showUnit,
                           KOVISpecObject_var& link) override
    {
        // The result must come in empty: a link that is already set is refused, not replaced.
        if (link) return E_INVALIDARG;
        return recipe_ ? recipe_->Build(owner, list, showUnit, link) : E_FAIL;
    }
    HRESULT GetDisplayString(bool showUnit, KOVUnicodeString& text) override
    {
        return recipe_ ? recipe_->GetDisplayString(showUnit, text) : E_FAIL;
    }

private:
    std::optional<KOVAnnParmLinkRecipe> recipe_;
};

HRESULT KOVEAnnLinkDescriptorParmLinkFactory::InitFromTarget(KOVBaseUnknown* target, bool linked)
{
    // Cleared first, so that a failed or fruitless initialisation doesn't leave the recipe of an
    // earlier target in use.
    recipe_.reset();
    KOVIYubParm_var parameter(target);
    KOVIOmbUniversalLink_var link;
    // A parameter that can't be linked to in a component is taken as it is, without a universal
    // link and whatever the caller wants followed. Anything else has to provide a descriptor,
    // through which the parameter is bound.
    if (!parameter || Services::IsLinkableInAplmComponent(target)) {
        const PLMIOmbVirtualObjectDescriptor_var descriptor(target);
        KOVBaseUnknown_var object;
        if (!KOVCheckHandle(descriptor) || !KOVCheckSuccess(descriptor->BindTarget(object))) return E_UNEXPECTED;
        parameter = object;
        // The descriptor leads to something other than a parameter. That is S_FALSE and not an
        // error, but there is no recipe, so later calls return E_FAIL.
        if (!parameter) return S_FALSE;
        const bool isLinkable = KOVCheckHandle(KOVILinkableObject_var(parameter)) &&
                                KOVCheckSuccess(CreateLinkToObject(descriptor, linked, link));
        if (!isLinkable) return E_UNEXPECTED;
    }
    recipe_ = KOVAnnParmLinkRecipe{link, parameter, {}, nullptr, {}};
    return S_OK;
}

HRESULT KOVEAnnLinkDescriptorParmLinkFactory::InitFromAttribute(KOVBaseUnknown* object, const KOVIType_var& type,
                                                                const KOVAttributeInfos& infos, bool linked)
{
    recipe_.reset();
    const PLMIOmbVirtualObjectDescriptor_var descriptor(object);
    KOVBaseUnknown_var target;
    if (!KOVCheckHandle(descriptor) || !KOVCheckSuccess(descriptor->BindTarget(target))) return E_UNEXPECTED;
    // Binding can succeed without giving a target; the attributes are then read from the knowledge
    // object of the descriptor.
    const KOVIYubObject_var owner = target ? KOVIYubObject_var(target) : Services::GetKnowledgeObject(descriptor);
    const KOVIYubParm_var value = GetValue(owner, type, infos.Name());
    // The value must exist now, although the recipe doesn't keep it: it is read again from the
    // owner by name.
    if (!KOVCheckHandle(value)) return E_UNEXPECTED;
    // The product tells of its attributes by their names; any other object keeps them in parameters.
    KOVIOmbUniversalLink_var link;
    const bool isOfProduct = !target || KOVIPLMComponent_var(target);
    const HRESULT result = isOfProduct ? CreateLinkToAttribute(descriptor, infos, linked, link)
                                       : CreateLinkToValue(descriptor, value, linked, link);
    if (!KOVCheckSuccess(result)) return E_UNEXPECTED;
    recipe_ = KOVAnnParmLinkRecipe{link, nullptr, KOVBaseUnknown_WR(owner), type, infos};
    return S_OK;
}

} // namespace

KOV_BOA(KOVIAnnParmLinkFactory, KOVEAnnLinkDescriptorParmLinkFactory, "KOVAnnLinkDescriptor")
