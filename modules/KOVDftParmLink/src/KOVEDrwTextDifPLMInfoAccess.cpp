/*
 * Answers which component the links of a text lead to, by relation identifier, physical identifier
 * and type name. Each identifier query walks the links in order and lets later ones overwrite the
 * answer of earlier ones. The type name has no lookup of its own: it is noted while the physical
 * identifier is fetched, so that query has to come first on the same object.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVIDifPLMInformationAccess.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"

namespace {

/// What a text tells of the components that it shows values of. Of several links the last one counts.
class KOVEDrwTextDifPLMInfoAccess : public KOVIDifPLMInformationAccess {
public:
    using KOVIDifPLMInformationAccess::KOVIDifPLMInformationAccess;

    HRESULT GetLinkRelationId(KOVUnicodeString& id) override;
    HRESULT GetElementTypeName(KOVUnicodeString& type) override { return type = "DrwText", S_OK; }
    HRESULT GetLinkedComponentPhysicalId(KOVUnicodeString& id) override;
    // Gives the initial string until GetLinkedComponentPhysicalId has got through to a component.
    HRESULT GetLinkedComponentTypeName(KOVUnicodeString& type) override { return type = typeName_, S_OK; }

private:
    HRESULT GetLinkTargetPLMInfo(const KOVIDrwParmLink_var& link, KOVUnicodeString& id);

    KOVUnicodeString typeName_; ///< of the component whose identifier was asked for last
};

HRESULT KOVEDrwTextDifPLMInfoAccess::GetLinkRelationId(KOVUnicodeString& id)
{
    const KOVIDrwParmLinks_var links(this);
    if (!KOVCheckHandle(links)) return E_UNEXPECTED;
    // Stays S_FALSE when there is no link, or none with the attribute LinkToParm.
    HRESULT result = S_FALSE;
    for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) {
        const KOVISpecAttrKey* const key = KOVISpecAttrAccess_var(link)->GetAttrKey("LinkToParm");
        if (!key) continue;
        unsigned relation = 0;
        result = KOVOmbRestrictedServicesForQBX::AttributeToRelationId(link.GetObject(), key, relation);
        // The number goes out as decimal digits: relation 57 becomes "57".
        id = std::to_string(relation);
    }
    return result;
}

HRESULT KOVEDrwTextDifPLMInfoAccess::GetLinkedComponentPhysicalId(KOVUnicodeString& id)
{
    const KOVIDrwParmLinks_var links(this);
    if (!KOVCheckHandle(links)) return E_UNEXPECTED;
    HRESULT result = S_OK;
    // The return code is that of the last link, and S_OK without any link.
    for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) result = GetLinkTargetPLMInfo(link, id);
    return result;
}

HRESULT KOVEDrwTextDifPLMInfoAccess::GetLinkTargetPLMInfo(const KOVIDrwParmLink_var& link, KOVUnicodeString& id)
{
    // Goes from the link to its descriptor, the resolved object, the component and its
    // identificator. Both id and typeName_ are written at the very end, so a failure on the way
    // leaves them as they were.
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    if (!KOVCheckSuccess(link->GetVirtualObjectDescriptor(descriptor))) return E_UNEXPECTED;
    KOVBaseUnknown_var object;
    // A link without descriptor and a target that can't be resolved give E_FAIL; E_UNEXPECTED is
    // for the calls that go through KOVCheckSuccess.
    if (!descriptor || Failed(KOVDrwParmLinksServices::ResolveDescriptorObject(descriptor, object))) return E_FAIL;
    KOVIPLMComponent_var component;
    if (Failed(KOVPLMComponentInterfacesServices::GetPLMComponentOf(object.GetObject(), component))) return E_FAIL;
    KOVIAdpPLMIdentificator_var identificator;
    if (!KOVCheckSuccess(component->GetIdentificator(identificator))) return E_UNEXPECTED;
    id = identificator->GetPhysicalId();
    typeName_ = identificator->GetTypeName();
    return S_OK;
}

} // namespace

KOV_BOA(KOVIDifPLMInformationAccess, KOVEDrwTextDifPLMInfoAccess, "DrwText")
