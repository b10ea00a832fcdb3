#include "KOVBinding.h"
#include "KOVIContainer.h"
#include "KOVIDifPLMInformationAccess.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrKey.h"
#include "KOVISpecObject.h"
#include "KOVUnicodeString.h"
#include <cstdio>
#include <random>

namespace {

KOV_DECLARE_HANDLE(KOVFeatureIdentity);

/// Belongs to one feature: a copy gets its own.
class KOVFeatureIdentity : public KOVBaseUnknown {
    KOV_INTERFACE(KOVFeatureIdentity, KOVBaseUnknown)
public:
    KOVUnicodeString uuid;
};

KOVUnicodeString MakeUUID()
{
    static std::mt19937_64 random{std::random_device{}()};
    const std::uint64_t high = random(), low = random();
    char text[37]; // version 4: random but for the digits that say so
    std::snprintf(text, sizeof text, "%08x-%04x-4%03x-%04x-%012llx", unsigned(high >> 32),
                  unsigned(high >> 16 & 0xFFFF), unsigned(high & 0xFFF), unsigned(0x8000 | (low >> 48 & 0x3FFF)),
                  static_cast<unsigned long long>(low & 0xFFFFFFFFFFFF));
    return text;
}

} // namespace

KOV_BOA(KOVFeatureIdentity, KOVFeatureIdentity, "KOVFeature")

HRESULT KOVIPLMComponent::GetIdentificator(KOVIAdpPLMIdentificator_var& identificator)
{
    if (!identificator_) identificator_ = new KOVIAdpPLMIdentificator(IsA(), MakeUUID());
    identificator = identificator_;
    return S_OK;
}

HRESULT KOVPLMEditabilityServices::GetEditabilityStatus(const KOVListValKOVBaseUnknown_var& components)
{
    for (const KOVIPLMComponent_var component : components)
        if (component && !component->IsEditable()) return E_FAIL;
    return S_OK;
}

HRESULT KOVPLMComponentInterfacesServices::GetPLMComponentOf(KOVBaseUnknown* object, KOVIPLMComponent_var& component)
{
    const KOVISpecObject_var feature(object);
    const KOVIContainer_var container = feature ? feature->GetFeatContainer() : KOVIContainer_var(object);
    component = container ? container->GetDocument() : KOVBaseUnknown_var(object);
    return component ? S_OK : E_FAIL;
}

KOVBaseUnknown_var KOVDibPLMComponentsToolbox::GetPLMRepresentation(KOVBaseUnknown* object)
{
    KOVIPLMComponent_var component;
    KOVPLMComponentInterfacesServices::GetPLMComponentOf(object, component);
    return component;
}

HRESULT KOVDibFeatPropertiesServices::GetFeatureUUID(KOVBaseUnknown* feature, KOVUnicodeString& uuid)
{
    const KOVFeatureIdentity_var identity(feature);
    if (!identity) return E_FAIL;
    if (identity->uuid.IsEmpty()) identity->uuid = MakeUUID();
    uuid = identity->uuid;
    return S_OK;
}

HRESULT KOVOmbRestrictedServicesForQBX::AttributeToRelationId(KOVBaseUnknown* feature, const KOVISpecAttrKey* key,
                                                              unsigned& id)
{
    KOVUnicodeString uuid;
    if (!key || Failed(KOVDibFeatPropertiesServices::GetFeatureUUID(feature, uuid))) return E_INVALIDARG;
    id = (uuid + key->GetName()).ComputeHashKey();
    return S_OK;
}
