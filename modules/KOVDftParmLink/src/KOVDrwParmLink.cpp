// The links of texts, by the kind of their target.
#include "KOVAttributeInfos.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibAnnServices.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVGetEnv.h"
#include "KOVIAttributesDescription.h"
#include "KOVIContainer.h"
#include "KOVIDrwParmLink.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIYubObject.h"
#include "KOVKeysDrwParmIntLink.h"
#include "KOVKeysDrwParmLink.h"
#include "KOVOsmExternalServices.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

constexpr const char* LinkToParm = "LinkToParm";

// What the three kinds of link share: the stored value and the unit flag are read from the
// attributes of the feature itself, and the questions about the kind are answered with no unless a
// subclass says otherwise. A subclass has to supply GetTarget and GetVirtualObjectDescriptor.
class KOVDrwParmLinkAdapter : public KOVIDrwParmLink {
public:
    using KOVIDrwParmLink::KOVIDrwParmLink;

    int GetLinkType() override;
    HRESULT GetStoredValue(KOVUnicodeString& value) override
    {
        // The comma assigns the value first and then returns S_OK, so a missing value isn't
        // reported as a failure here.
        return value = Attributes()->GetString(Keys::DrwParmLinkValue), S_OK;
    }
    HRESULT GetDisplayUnit(bool& showUnit) override
    {
        return showUnit = Attributes()->GetBoolean(Keys::DrwParmLinkDisplayUnit), S_OK;
    }
    HRESULT SetDisplayUnit(bool showUnit) override
    {
        // The flag is written only when it changes, which leaves the feature untouched otherwise.
        const bool isShown = Attributes()->GetBoolean(Keys::DrwParmLinkDisplayUnit);
        return isShown == showUnit ? S_OK : Attributes()->SetBoolean(Keys::DrwParmLinkDisplayUnit, showUnit);
    }
    bool IsExternal() override { return false; }
    bool IsSelf() override { return false; }
    bool IsLinkToParameter() override { return false; }

protected:
    KOVISpecAttrAccess_var Attributes() { return this; }
};

// An external link is known by its class alone, without resolving anything. For the others the
// container of the target is compared with that of the link, so the target has to be resolved
// first.
int KOVDrwParmLinkAdapter::GetLinkType()
{
    if (IsExternal()) return KOVLinkTypeExternal;
    const KOVIContainer_var container = KOVISpecObject_var(this)->GetFeatContainer();
    KOVBaseUnknown_var target;
    // A link whose GetTarget leaves the status alone, as KOVEDrwParmLink does, keeps this value
    // and so ends up as KOVLinkTypeNone.
    int status = KOVLinkStatusUnknown;
    if (!KOVCheckHandle(container) || !KOVCheckSuccess(GetTarget(target, status)) || status != KOVLinkStatusResolved)
        return KOVLinkTypeNone;
    return KOVISpecObject_var(target)->GetFeatContainer() == container ? KOVLinkTypeInternal
                                                                       : KOVLinkTypeOtherContainer;
}

/// Keeps a value that has no source.
class KOVEDrwParmLink : public KOVDrwParmLinkAdapter {
public:
    using KOVDrwParmLinkAdapter::KOVDrwParmLinkAdapter;
    // S_FALSE is a success code that tells the caller there is nothing to get; the arguments stay
    // as they were.
    HRESULT GetTarget(KOVBaseUnknown_var&, int&, KOVIType_var*, KOVAttributeInfos*) override { return S_FALSE; }
    HRESULT GetVirtualObjectDescriptor(PLMIOmbVirtualObjectDescriptor_var&) override { return S_FALSE; }
};

/// Leads to a parameter of the text's own component.
class KOVEDrwParmIntLink : public KOVDrwParmLinkAdapter {
public:
    using KOVDrwParmLinkAdapter::KOVDrwParmLinkAdapter;
    bool IsLinkToParameter() override { return true; }

    // The type and the attribute infos are not filled for this kind of link.
    HRESULT GetTarget(KOVBaseUnknown_var& target, int& status, KOVIType_var*, KOVAttributeInfos*) override
    {
        target = GetParameter();
        // An attribute that has a value but yields no object means that the parameter is gone; one
        // without a value was not linked at all.
        status = target                                                   ? KOVLinkStatusResolved
                 : Attributes()->HasValue(Keys::DrwParmIntLinkLinkToParm) ? KOVLinkStatusDeleted
                                                                          : KOVLinkStatusNoLink;
        return S_OK;
    }
    HRESULT GetVirtualObjectDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor) override
    {
        PLMIOmbVirtualObjectDescriptor_var made;
        // The order matters, as `made` can be used only once it has been created. The caller has
        // to pass an empty descriptor, and it stays empty unless all three steps succeed.
        const bool isMade = KOVCheckTrue(!descriptor) &&
                            KOVCheckSuccess(KOVDrwParmLinksServices::CreateEmptyDescriptor(made)) &&
                            KOVCheckSuccess(made->SetTarget(GetParameter()));
        if (!isMade) return E_UNEXPECTED;
        descriptor = made;
        return S_OK;
    }

private:
    KOVISpecObject_var GetParameter() { return Attributes()->GetSpecObject(Keys::DrwParmIntLinkLinkToParm); }
};

/// Leads to an object of any document, or to an attribute of one.
class KOVEDrwParmExtLink : public KOVDrwParmLinkAdapter {
public:
    using KOVDrwParmLinkAdapter::KOVDrwParmLinkAdapter;
    bool IsExternal() override { return true; }
    // This class serves two feature types, DrwParmExtLink and DrwParmSelfLink, so only the type of
    // the feature tells them apart.
    bool IsSelf() override { return !IsAKindOf("DrwParmExtLink"); }
    // Answers false until GetTarget has got as far as Resolve and found no attribute in use.
    bool IsLinkToParameter() override { return isLinkToObject_; }
    HRESULT SetDisplayUnit(bool showUnit) override;

    HRESULT GetTarget(KOVBaseUnknown_var& target, int& status, KOVIType_var* type, KOVAttributeInfos* infos) override;
    HRESULT GetVirtualObjectDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor) override;

private:
    HRESULT Resolve(const PLMIOmbVirtualObjectDescriptor_var& descriptor, KOVBaseUnknown_var& target,
                    KOVIType_var* type, KOVAttributeInfos* infos);

    bool isLinkToObject_ = false; ///< known as soon as the target was asked for
};

/// Asks only the type of an object what its attributes are, not the object itself.
const bool AsksTypesOnly = KOVGetEnv("KOV_NoNLS_OnExtAttr");

HRESULT FindAttribute(const KOVIYubObject_var& owner, const KOVUnicodeString& name, KOVIType_var& type,
                      KOVAttributeInfos& infos)
{
    // The switch is read once, when the module's globals are set up, so a later change of the
    // environment has no effect.
    if (!AsksTypesOnly) return KOVDibAnnYubDisplay::GetPreciseTypeAndAttrInfos(owner, name, type, infos);
    type = KOVYubSharedServices::Type(owner);
    const KOVIAttributesDescription_var attributes = type;
    return attributes ? attributes->FindAttribute(name, infos) : E_FAIL;
}

// Without an attribute the link leads to the object itself; with one it leads to the value of that
// attribute on the object. S_OK with a null target is a regular answer, which GetTarget then
// compares with what the search for the descriptor said.
HRESULT KOVEDrwParmExtLink::Resolve(const PLMIOmbVirtualObjectDescriptor_var& descriptor, KOVBaseUnknown_var& target,
                                    KOVIType_var* type, KOVAttributeInfos* infos)
{
    KOVListValKOVUnicodeString attributes;
    if (!KOVCheckSuccess(KOVSpecLinkServices::GetAttributesUsedForSynchro(this, LinkToParm, attributes)))
        return E_UNEXPECTED;
    if (attributes.IsEmpty()) {
        isLinkToObject_ = true;
        // An object that can't be bound is left to GetTarget, which decides by the code it got
        // with the descriptor.
        if (!KOVCheckSuccess(descriptor->BindTarget(target))) target = nullptr;
        return S_OK;
    }
    // The target stays null, so GetTarget answers E_UNEXPECTED if the descriptor itself was found
    // with S_OK.
    if (attributes.Size() > 1) return KOVCheckMessage("many attributes used for synchro!"), S_OK;

    KOVBaseUnknown_var object;
    if (Failed(KOVDrwParmLinksServices::ResolveDescriptorObject(descriptor, object))) return E_UNEXPECTED;
    const KOVIYubObject_var owner = object;
    if (!owner) return S_OK;
    KOVIType_var ownerType;
    KOVAttributeInfos found;
    // The lookup is done only for callers who want its results. If it fails, their arguments stay
    // as they were and the value is still fetched.
    if ((type || infos) && Succeeded(FindAttribute(owner, attributes[1], ownerType, found))) {
        if (type) *type = ownerType;
        if (infos) *infos = found;
    }
    target = KOVYubSharedServices::GetValue(owner, attributes[1]);
    return S_OK;
}

HRESULT KOVEDrwParmExtLink::GetTarget(KOVBaseUnknown_var& target, int& status, KOVIType_var* type,
                                      KOVAttributeInfos* infos)
{
    target = nullptr;
    status = KOVLinkStatusUnknown;
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    const HRESULT found = KOVSpecLinkServices::GetVODescriptor(this, LinkToParm, descriptor);
    KOVBaseUnknown_var resolved;
    if (descriptor && Failed(Resolve(descriptor, resolved, type, infos))) return E_UNEXPECTED;
    // A target and S_OK must come together. S_OK without a target, or a target with some other
    // code, is a contradiction and not a link status.
    if (bool(resolved) != (found == S_OK)) return E_UNEXPECTED;

    int linkStatus = 0;
    // Only a failure is translated. A success other than S_OK leaves 0 here, which gives
    // KOVLinkStatusNoLink below.
    if (Failed(found) && Failed(KOVOmbLinkStatusServices::GetLinkStatusFromRc(found, linkStatus))) return E_FAIL;
    target = resolved;
    status = resolved ? KOVLinkStatusResolved : linkStatus + KOVLinkStatusNoLink; // the host's are lower by one
    return S_OK;
}

/// A value that is out of reach has to be copied anew when it comes back, as it keeps the unit until then.
HRESULT KOVEDrwParmExtLink::SetDisplayUnit(bool showUnit)
{
    const KOVISpecAttrAccess_var attributes = Attributes();
    // Has to be read before the base method overwrites the flag, as the comparison below needs the
    // old one.
    const bool isShown = attributes->GetBoolean(Keys::DrwParmLinkDisplayUnit);
    const HRESULT result = KOVDrwParmLinkAdapter::SetDisplayUnit(showUnit);
    const KOVISpecAttrKey* const key = attributes->GetAttrKey(LinkToParm);
    const KOVIOmbUniversalLink_var link = attributes->GetUniversalLink(key);
    KOVBaseUnknown_var object;
    // Nothing has to be copied anew when the unit is the same, when there is no link, or when the
    // object can be reached.
    if (isShown == showUnit || !link || link->GetReferencedObject(object) == S_OK) return result;
    // `link` holds the target meanwhile, so that the same one can be set again after the attribute
    // was emptied.
    attributes->UnsetValue(key);
    attributes->SetUniversalLink(key, link);
    return result;
}

HRESULT KOVEDrwParmExtLink::GetVirtualObjectDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor)
{
    if (!KOVCheckTrue(!descriptor)) return E_UNEXPECTED;
    const HRESULT found = KOVSpecLinkServices::GetVODescriptor(this, LinkToParm, descriptor);
    // A target that isn't loaded counts as success here, while any other failure becomes E_FAIL.
    return Succeeded(found) || found == KOVLinkNotLoaded ? S_OK : E_FAIL;
}

} // namespace

// These type names are the ones KOVDrwParmLinkFactory instantiates, so a name has to be changed in
// both places.
KOV_BOA(KOVIDrwParmLink, KOVEDrwParmLink, "DrwParmLink")
KOV_BOA(KOVIDrwParmLink, KOVEDrwParmIntLink, "DrwParmIntLink")
KOV_BOA(KOVIDrwParmLink, KOVEDrwParmExtLink, "DrwParmExtLink", "DrwParmSelfLink")
