/*
 * Finds out whether two objects lie in the same component, and turns picked objects and virtual
 * object descriptors into something a link or an attribute lookup can use. An object is traced to
 * its component directly or through its container, and components are compared by their
 * identificators, with documents as a substitute in the development stage. A descriptor is
 * expanded into an ordered list of candidates, from which both its resolution and the search for
 * an attribute owner draw. Attribute lookups go from that owner through a type found by name to
 * the value and then to its display text.
 */
#include "KOVDrwParmLinksServices.h"
#include "KOVAnnYubDisplay.h"
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVDrwPLOServices.h"
#include "KOVGetEnv.h"
#include "KOVIAttributesDescription.h"
#include "KOVIContainer.h"
#include "KOVILinkableObject.h"
#include "KOVIPLMComponent.h"
#include "KOVIPLOInfo.h"
#include "KOVISpecObject.h"
#include "KOVIYubObject.h"
#include "KOVIYubParm.h"
#include "KOVOMModule.h"

namespace {

/// What stands for an object when it is asked where that lies.
KOVILinkableObject_var GetLinkableContainer(const KOVBaseUnknown_var& object)
{
    // A picked object must be tested first, since it stands for another object and that one's
    // place is wanted.
    if (const KOVIPLOInfo_var picked = object) {
        KOVILinkableObject_var found;
        return KOVCheckSuccess(picked->GetLinkableObject(found)) ? found : nullptr;
    }
    const KOVISpecObject_var feature = object;
    // A feature is placed by its container. Anything else must be linkable itself, or the
    // conversion to the return type gives null.
    return feature ? KOVBaseUnknown_var(feature->GetFeatContainer()) : object;
}

/// Null for an object in no component. That is no fault while the host is being developed.
KOVIAdpPLMIdentificator_var GetPLMIdentificator(const KOVBaseUnknown_var& object)
{
    if (!KOVCheckHandle(object)) return nullptr;
    KOVIPLMComponent_var component;
    KOVPLMComponentInterfacesServices::GetPLMComponentOf(object.GetObject(), component);
    // The container is asked only when the object itself leads to no component, so a component
    // found directly takes precedence.
    if (!component)
        KOVPLMComponentInterfacesServices::GetPLMComponentOf(GetLinkableContainer(object).GetObject(), component);
    // In the development stage this returns before the check below can report the missing
    // component; otherwise the null runs into that check.
    if (!component && KOVDevelopmentStage()) return nullptr;
    KOVIAdpPLMIdentificator_var identificator;
    const bool isKnown = KOVCheckHandle(component) && KOVCheckSuccess(component->GetIdentificator(identificator));
    return isKnown ? identificator : nullptr;
}

// Stands in for the comparison of components when an identificator is missing. E_INVALIDARG means
// that one of the objects has no linkable place, and `same` is written only on success, so the
// caller sets it beforehand.
HRESULT AreInSameDocument(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second, bool& same)
{
    if (!KOVCheckHandle(first) || !KOVCheckHandle(second)) return E_UNEXPECTED;
    const KOVILinkableObject_var firstPlace = GetLinkableContainer(first), secondPlace = GetLinkableContainer(second);
    if (!firstPlace || !secondPlace) return E_INVALIDARG;
    const KOVBaseUnknown_var document = firstPlace->GetDocument();
    if (!KOVCheckPointer(document.Get())) return E_UNEXPECTED;
    same = document == secondPlace->GetDocument();
    return S_OK;
}

/// What a descriptor may stand for, in the order in which it is tried.
KOVListValKOVBaseUnknown_var ListObjects(const PLMIOmbVirtualObjectDescriptor_var& descriptor)
{
    KOVListValKOVBaseUnknown_var objects, path;
    KOVBaseUnknown_var target, context, reference;
    if (KOVCheckSuccess(descriptor->BindTarget(target)) && target) objects.Append(target);
    if (!KOVCheckSuccess(descriptor->GetContextObject(context))) context = nullptr;
    const KOVIPLMNavRepInstance_var representation = context;
    // An instance is replaced by the reference behind it. If that can't be had, the instance
    // itself is appended by the next branch, so a context that was found is not lost.
    if (representation && KOVCheckSuccess(representation->GetReference(reference)) && reference)
        objects.Append(reference);
    else if (context)
        objects.Append(context);
    // Lists count from 1, so with three components in the path this takes path[3], the last one.
    // The test for an empty path must come before the access.
    if (KOVCheckSuccess(descriptor->GetComponents(path)) && !path.IsEmpty() && path[path.Size()])
        objects.Append(path[path.Size()]);
    return objects;
}

// Null when the dictionary can't be had or doesn't yield the type; callers have to check.
KOVIType_var FindType(const KOVUnicodeString& name)
{
    KOVIType_var type;
    const KOVITypeDictionary_var types = KOVGlobalFunctions::GetTypeDictionary();
    if (KOVCheckHandle(types)) types->FindType(name, type);
    return type;
}

} // namespace

// One missing identificator is enough to switch to documents in the development stage; at any
// other time it makes the call fail. `same` stays false on the early failures, so a caller must
// look at the result to tell "elsewhere" from "unknown".
HRESULT KOVDrwParmLinksServices::AreInSameComponent(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second,
                                                    bool& same)
{
    same = false;
    const KOVIAdpPLMIdentificator_var ofFirst = GetPLMIdentificator(first), ofSecond = GetPLMIdentificator(second);
    if ((!ofFirst || !ofSecond) && KOVDevelopmentStage()) return AreInSameDocument(first, second, same);
    if (!KOVCheckHandle(ofFirst) || !KOVCheckHandle(ofSecond)) return E_UNEXPECTED;
    return ofFirst->IsSame(ofSecond, same);
}

// The flag is true when the containers differ, the reverse of what the method's name suggests.
// AddLinkTo passes it on as the wish to declare an update dependency, so a parameter from the
// text's own container is not declared.
HRESULT KOVDrwParmLinksServices::AreInSameContainer(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second,
                                                    bool& different)
{
    different = false;
    const KOVISpecObject_var firstFeature = first, secondFeature = second;
    if (!KOVCheckHandle(firstFeature) || !KOVCheckHandle(secondFeature)) return E_UNEXPECTED;
    const KOVIContainer_var container = firstFeature->GetFeatContainer(), other = secondFeature->GetFeatContainer();
    if (!KOVCheckHandle(container) || !KOVCheckHandle(other)) return E_UNEXPECTED;
    different = container != other;
    return S_OK;
}

// Asks for the component of the object itself, without the detour through its container that the
// comparison of components takes.
bool KOVDrwParmLinksServices::IsLinkableInAplmComponent(KOVBaseUnknown* object)
{
    KOVIPLMComponent_var component;
    return KOVILinkableObject_var(object) &&
           Succeeded(KOVPLMComponentInterfacesServices::GetPLMComponentOf(object, component)) && component;
}

// --- descriptors of objects

bool KOVDrwParmLinksServices::TakesDescriptorsOnly()
{
    // The environment is read on the first call and the answer kept for the rest of the process,
    // while the development stage is asked again whenever the variable was set.
    static const bool isAskedFor = KOVGetEnv("DM_VOD_Migration_Test");
    return isAskedFor && KOVDevelopmentStage();
}

HRESULT KOVDrwParmLinksServices::CreateEmptyDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor)
{
    const auto factory = KOVInstantiate<PLMIOmbVirtualObjectDescriptorFactory>("PLMOmbVirtualObjectDescriptorFactory");
    if (!KOVCheckTrue(bool(factory))) return E_UNEXPECTED;
    return KOVCheckSuccess(factory->CreateDescriptor(nullptr, descriptor)) ? S_OK : E_UNEXPECTED;
}

// The context and the component path go together, as both say by which way the target is reached.
// The steps stop at the first failure, so the target descriptor may then already hold the new
// context with its old path.
HRESULT KOVDrwParmLinksServices::CopyDescriptorContext(const PLMIOmbVirtualObjectDescriptor_var& source,
                                                       const PLMIOmbVirtualObjectDescriptor_var& target)
{
    if (!KOVCheckHandle(source) || !KOVCheckHandle(target)) return E_UNEXPECTED;
    KOVBaseUnknown_var context;
    KOVListValKOVBaseUnknown_var path;
    const bool isCopied = KOVCheckSuccess(source->GetContextObject(context)) &&
                          KOVCheckSuccess(target->SetContextObject(context)) &&
                          KOVCheckSuccess(source->GetComponents(path)) && KOVCheckSuccess(target->SetComponents(path));
    return isCopied ? S_OK : E_UNEXPECTED;
}

HRESULT KOVDrwParmLinksServices::CopyDescriptorTarget(const PLMIOmbVirtualObjectDescriptor_var& source,
                                                      const PLMIOmbVirtualObjectDescriptor_var& target)
{
    if (!KOVCheckHandle(source) || !KOVCheckHandle(target)) return E_UNEXPECTED;
    KOVBaseUnknown_var object;
    const bool isCopied = KOVCheckSuccess(source->BindTarget(object)) && KOVCheckSuccess(target->SetTarget(object));
    return isCopied ? S_OK : E_UNEXPECTED;
}

// S_FALSE says that object and target share a component and the result carries the target alone;
// S_OK says that the context was kept. Both count as success, so a caller who cares must compare
// the exact value. After a failure the result may be a partly filled descriptor.
HRESULT KOVDrwParmLinksServices::BuildSuitableVirtualObjectDescriptor(const KOVBaseUnknown_var& object,
                                                                      const PLMIOmbVirtualObjectDescriptor_var& source,
                                                                      PLMIOmbVirtualObjectDescriptor_var& result)
{
    if (!KOVCheckHandle(object) || !KOVCheckHandle(source) || !KOVCheckSuccess(source->CheckValidity()))
        return E_INVALIDARG;
    KOVBaseUnknown_var target;
    bool same = false;
    if (!KOVCheckSuccess(source->BindTarget(target))) return E_UNEXPECTED;
    // The source itself is handed on here, not a new descriptor, so the result shares it with the
    // caller.
    if (!target) return result = source, S_OK; // nobody else can name what is out of reach
    const bool isBuilt = KOVCheckSuccess(AreInSameComponent(object, target, same)) &&
                         KOVCheckSuccess(CreateEmptyDescriptor(result)) &&
                         (same || KOVCheckSuccess(CopyDescriptorContext(source, result))) &&
                         KOVCheckSuccess(CopyDescriptorTarget(source, result));
    if (!isBuilt) return E_UNEXPECTED;
    return same ? S_FALSE : S_OK;
}

HRESULT KOVDrwParmLinksServices::ResolveDescriptorObject(const PLMIOmbVirtualObjectDescriptor_var& descriptor,
                                                         KOVBaseUnknown_var& object)
{
    const KOVListValKOVBaseUnknown_var objects = ListObjects(descriptor);
    // Takes the first candidate whatever its kind: the target if it can be bound, else the context
    // or its reference, else the last component of the path.
    object = objects.IsEmpty() ? nullptr : objects[1];
    return object ? S_OK : E_UNEXPECTED;
}

// --- attributes of objects

KOVIYubObject_var KOVDrwParmLinksServices::GetKnowledgeObject(const KOVBaseUnknown_var& object)
{
    // An object that has attributes itself is taken as it is, before it is considered as a picked
    // object or descriptor.
    if (const KOVIYubObject_var itself = object) return itself;
    if (KOVIPLOInfo_var(object)) return KOVDrwPLOServices::GetPLOTarget(object);
    const PLMIOmbVirtualObjectDescriptor_var descriptor = object;
    if (!descriptor) return nullptr;
    // Unlike ResolveDescriptorObject this passes over candidates without attributes. If the target
    // has none but the context's reference does, the reference is returned here, while the other
    // method would give the target.
    for (const KOVBaseUnknown_var& each : ListObjects(descriptor))
        if (const KOVIYubObject_var found = each) return found;
    return nullptr;
}

// The attribute is read from the owner as seen through the named type, so an owner that doesn't
// support this type is refused with E_INVALIDARG, whereas an unknown type name gives E_UNEXPECTED.
HRESULT KOVDrwParmLinksServices::RetrieveAttribute(const KOVBaseUnknown_var& object, const KOVUnicodeString& typeName,
                                                   const KOVUnicodeString& attributeName, KOVBaseUnknown_var& value)
{
    if (!KOVCheckHandle(object) || !KOVCheckTrue(!object.IsNull())) return E_INVALIDARG;
    const KOVIYubObject_var owner = GetKnowledgeObject(object);
    if (!KOVCheckHandle(owner)) return E_INVALIDARG;
    const KOVIType_var type = FindType(typeName);
    if (!KOVCheckTrue(bool(type))) return E_UNEXPECTED;
    const KOVIYubObject_var supporting = KOVYubSharedServices::IsSupporting(owner, type);
    if (!KOVCheckHandle(supporting)) return E_INVALIDARG;
    value = KOVYubSharedServices::GetValue(supporting, attributeName);
    return KOVCheckHandle(value) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVDrwParmLinksServices::RetrieveAttributeValue(const KOVBaseUnknown_var& object,
                                                        const KOVUnicodeString& typeName,
                                                        const KOVUnicodeString& attributeName, bool showUnit,
                                                        KOVUnicodeString& display)
{
    if (!KOVCheckHandle(object) || !KOVCheckTrue(!object.IsNull())) return E_INVALIDARG;
    KOVBaseUnknown_var value = object;
    // A parameter already is the value, so the lookup is left out; the type and attribute names
    // then serve only to describe how it is displayed.
    if (!KOVIYubParm_var(object)) {
        const HRESULT result = RetrieveAttribute(object, typeName, attributeName, value);
        if (!KOVCheckSuccess(result)) return result;
    }
    const KOVIType_var type = FindType(typeName);
    const KOVIAttributesDescription_var attributes = type, own = GetKnowledgeObject(object);
    KOVAttributeInfos infos;
    // The type is asked for the attribute first, and the object's own description only if the type
    // doesn't know it. This is a lambda so that it runs after the check of `attributes` in the
    // chain below, which it relies on for its first call.
    const auto find = [&] {
        const HRESULT found = attributes->FindAttribute(attributeName, infos);
        return Failed(found) && own ? own->FindAttribute(attributeName, infos) : found;
    };
    const bool isKnown =
        KOVCheckHandle(KOVIYubParm_var(value)) && KOVCheckHandle(attributes) && KOVCheckSuccess(find()) &&
        KOVCheckSuccess(KOVAnnYubDisplay::GetDisplay(value.GetObject(), type.GetObject(), &infos, showUnit, display));
    return isKnown ? S_OK : E_UNEXPECTED;
}
