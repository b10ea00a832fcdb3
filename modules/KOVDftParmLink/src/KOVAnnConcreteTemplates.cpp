#include "KOVAnnConcreteTemplates.h"
#include "KOVCheck.h"

namespace {

/// Null, and reported, when a name is missing.
template <class Template>
KOVHandle<Template> MakeTemplate(const KOVUnicodeString& typeName, const KOVUnicodeString& attributeName)
{
    const KOVHandle<Template> made(new Template);
    const bool isNamed =
        KOVCheckSuccess(made->SetTypeName(typeName)) && KOVCheckSuccess(made->SetAttributeName(attributeName));
    return isNamed ? made : nullptr;
}

} // namespace

HRESULT KOVAnnConcreteTemplate::SetName(KOVUnicodeString& name, const KOVUnicodeString& value)
{
    if (!KOVCheckTrue(!value.IsEmpty())) return E_INVALIDARG;
    name = value;
    return S_OK;
}

// --- link template

HRESULT KOVAnnConcreteLinkTemplate::Create(const KOVUnicodeString& typeName, const KOVUnicodeString& attributeName,
                                           KOVBaseUnknown* target, KOVAnnLinkTemplate_var& created)
{
    if (!KOVCheckTrue(!created)) return E_INVALIDARG;
    const auto made = MakeTemplate<KOVAnnConcreteLinkTemplate>(typeName, attributeName);
    if (!made || !KOVCheckSuccess(made->InitTarget(target))) return E_INVALIDARG;
    created = made;
    return S_OK;
}

HRESULT KOVAnnConcreteLinkTemplate::GetTarget(KOVBaseUnknown_var& target)
{
    target = target_;
    return target_ ? S_OK : S_FALSE;
}

HRESULT KOVAnnConcreteLinkTemplate::PutTarget(KOVBaseUnknown* target)
{
    const PLMIOmbVirtualObjectDescriptor_var descriptor(target);
    if (target && !KOVCheckHandle(descriptor)) return E_INVALIDARG;
    if (descriptor ? descriptor->Compare(target_) == S_OK : !target_) return S_FALSE;
    target_ = descriptor;
    isTargetModified_ = true;
    return S_OK;
}

HRESULT KOVAnnConcreteLinkTemplate::InitTarget(KOVBaseUnknown* target)
{
    if (!target) return S_FALSE;
    target_ = target;
    return KOVCheckHandle(target_) ? S_OK : E_INVALIDARG;
}

// --- template of an extended attribute

HRESULT KOVAnnConcreteEATemplate::Create(const KOVUnicodeString& typeName, const KOVUnicodeString& attributeName,
                                         const KOVUnicodeString& attributeValue, const KOVUnicodeString& plmId,
                                         KOVAnnLinkTemplate_var& created)
{
    if (!KOVCheckTrue(!created)) return E_INVALIDARG;
    const auto made = MakeTemplate<KOVAnnConcreteEATemplate>(typeName, attributeName);
    if (!made) return E_INVALIDARG;
    made->SetAttributeValue(attributeValue);
    made->InitEATarget(plmId);
    created = made;
    return S_OK;
}

HRESULT KOVAnnConcreteEATemplate::PutEATarget(const KOVUnicodeString& plmId)
{
    if (plmId == plmId_) return S_FALSE;
    plmId_ = plmId;
    isTargetModified_ = true;
    return S_OK;
}
