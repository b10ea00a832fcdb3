#include "KOVOsmExternalServices.h"
#include "KOVDibAnnServices.h"
#include "KOVFeature.h"
#include "KOVIPLMComponent.h"
#include "KOVISynchronizeExternal.h"
#include "KOVIYubObject.h"
#include "KOVSteps.h"
#include "PLMIOmbVirtualObjectDescriptor.h"
#include <algorithm>
#include <vector>

namespace {

KOVExternalLink* FindLink(KOVBaseUnknown* object, const KOVISpecAttrKey* key)
{
    KOVFeature* const feature = KOVSysDynamicCast<KOVFeature>(object);
    return feature ? feature->FindExternalLink(key) : nullptr;
}

KOVIOmbUniversalLink_var GetLink(KOVBaseUnknown* feature, const char* attribute)
{
    const KOVISpecAttrAccess_var attributes(feature);
    return attributes ? attributes->GetUniversalLink(attributes->GetAttrKey(attribute)) : nullptr;
}

/// Another text as soon as what a link means has changed; empty when it can't be reached.
KOVUnicodeString Describe(const KOVIOmbUniversalLink_var& link)
{
    KOVBaseUnknown_var object;
    if (link->GetReferencedObject(object) != S_OK) return {};
    KOVUnicodeString description = "=";
    for (const KOVUnicodeString& attribute : link->GetAttributes()) {
        const KOVIYubObject_var owner = object;
        const KOVIValue_var value = owner ? KOVYubSharedServices::GetValue(owner, attribute) : nullptr;
        KOVUnicodeString text;
        KOVDibAnnYubDisplay::GetDisplay(value.GetObject(), nullptr, nullptr, true, text);
        description += text;
    }
    KOVFeature* const feature = KOVSysDynamicCast<KOVFeature>(object.GetObject());
    if (feature && link->GetAttributes().IsEmpty()) description += std::to_string(feature->GetRevision());
    return description;
}

/// What is being copied, the innermost last.
std::vector<std::pair<const KOVBaseUnknown*, const KOVISpecAttrKey*>> underWay;

HRESULT Copy(KOVBaseUnknown* feature, const KOVISpecAttrKey* key)
{
    const KOVISynchronizeExternal_var copying(feature);
    if (!copying) return S_OK;
    struct End {
        ~End() { underWay.pop_back(); }
    } const end;
    underWay.emplace_back(feature->GetImpl(), key);
    return copying->Synchronize();
}

} // namespace

HRESULT KOVOsmExternalServices::Synchronize(KOVBaseUnknown* feature, const KOVISpecAttrKey* key)
{
    const KOVExternalLink* const link = FindLink(feature, key);
    if (!link) return E_FAIL;
    if (IsSynchronizing(feature, key)) return S_OK; // what it copies is what there is
    const KOVIOmbUniversalLink_var copied = link->link;
    KOVBaseUnknown_var object;
    const KOVISpecObject_var source = copied->GetReferencedObject(object) == S_OK ? object : nullptr;
    if (!source.IsNull()) KOVGoesWell([&] { source->Update(); }); // or the next change of what it shows isn't told
    const KOVUnicodeString description = Describe(copied);
    const KOVBaseUnknown_var component = KOVDibPLMComponentsToolbox::GetPLMRepresentation(feature);
    if (description.IsEmpty() || Failed(KOVPLMEditabilityServices::GetEditabilityStatus({component}))) return S_FALSE;
    const HRESULT result = Copy(feature, key);
    KOVExternalLink* const now = FindLink(feature, key); // which may lead elsewhere meanwhile
    if (Succeeded(result) && now && now->link == copied) now->seen = description;
    return result;
}

bool KOVOsmExternalServices::IsSynchronizing(KOVBaseUnknown* feature, const KOVISpecAttrKey* key)
{
    const std::pair<const KOVBaseUnknown*, const KOVISpecAttrKey*> copy(feature ? feature->GetImpl() : nullptr, key);
    return std::find(underWay.begin(), underWay.end(), copy) != underWay.end();
}

HRESULT KOVOsmExternalServices::SynchronizeStatus(KOVBaseUnknown* feature, const KOVISpecAttrKey* key, int& status)
{
    const KOVExternalLink* const link = FindLink(feature, key);
    if (!link) return E_FAIL;
    const KOVUnicodeString description = Describe(link->link);
    status = description.IsEmpty() || description == link->seen;
    return S_OK;
}

HRESULT KOVSpecLinkServices::GetAttributesUsedForSynchro(KOVBaseUnknown* feature, const char* attribute,
                                                         KOVListValKOVUnicodeString& names)
{
    const KOVISpecAttrAccess_var attributes(feature);
    if (!attributes || !attributes->GetAttrKey(attribute)) return E_FAIL;
    const KOVIOmbUniversalLink_var link = GetLink(feature, attribute);
    names = link ? link->GetAttributes() : KOVListValKOVUnicodeString();
    return S_OK;
}

HRESULT KOVSpecLinkServices::GetVODescriptor(KOVBaseUnknown* feature, const char* attribute,
                                             PLMIOmbVirtualObjectDescriptor_var& descriptor)
{
    descriptor = nullptr;
    const KOVIOmbUniversalLink_var link = GetLink(feature, attribute);
    if (!link) return S_FALSE;
    KOVBaseUnknown_var object;
    const HRESULT result = link->GetReferencedObject(object);
    return result == S_OK ? link->GetDescriptor(descriptor) : result;
}

HRESULT KOVSpecLinkServices::IsLinkExternal(KOVBaseUnknown* feature, const KOVISpecAttrKey* key, bool& external)
{
    if (!feature || !key) return E_INVALIDARG;
    external = key->GetKind() == KOVAttributeKind::Link;
    return S_OK;
}
