// What new links of texts are to lead to, described before they are there.
#include "KOVAttributeInfos.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVGetEnv.h"
#include "KOVIAnnLinkDescriptor.h"
#include "KOVIAnnParmLinkFactory.h"
#include "KOVIAttributesDescription.h"
#include "KOVIPLOInfo.h"
#include "KOVIYubObject.h"
#include "KOVIYubParm.h"
#include "KOVOmbObjectInContext.h"
#include "KOVOMModule.h"

namespace {

using Services = KOVDrwParmLinksServices;

bool IsLooseParameter(KOVBaseUnknown* object)
{
    return KOVIYubParm_var(object) && !Services::IsLinkableInAplmComponent(object);
}

bool FindAttribute(const KOVIAttributesDescription_var& attributes, const KOVUnicodeString& name,
                   KOVAttributeInfos& infos)
{
    return attributes && Succeeded(attributes->FindAttribute(name, infos));
}

// --- what links are made from

/// Finds out how its subject is named in the product, and leaves the rest to its link factory.
class KOVAnnLinkDescriptor : public KOVIAnnLinkDescriptor {
    KOV_CLASS(KOVAnnLinkDescriptor, KOVIAnnLinkDescriptor)
public:
    HRESULT InitFromTarget(KOVBaseUnknown* subject, bool linked) override;
    HRESULT InitFromAttribute(KOVBaseUnknown* subject, const KOVAttributeInfos& infos, bool linked) override
    {
        return Init(subject, nullptr, infos, linked);
    }
    HRESULT InitFromAttribute(KOVBaseUnknown* subject, const KOVIType_var& type, const KOVAttributeInfos& infos,
                              bool linked) override
    {
        return KOVCheckPointer(type.Get()) ? Init(subject, type, infos, linked) : E_INVALIDARG;
    }

private:
    HRESULT Init(KOVBaseUnknown* subject, const KOVIType_var& type, const KOVAttributeInfos& infos, bool linked);
};

/// Names an object as it was picked in the product structure.
HRESULT BuildDescriptor(KOVBaseUnknown* subject, PLMIOmbVirtualObjectDescriptor_var& descriptor)
{
    KOVOmbObjectInContext_var object(subject);
    const KOVIPLOInfo_var picked(subject);
    if (picked && !KOVCheckSuccess(picked->GetObjectInContext(object))) return E_UNEXPECTED;
    KOVListValKOVBaseUnknown_var path;
    KOVBaseUnknown_var context, target;
    const bool isBuilt =
        KOVCheckHandle(object) && KOVCheckSuccess(Services::CreateEmptyDescriptor(descriptor)) &&
        KOVCheckSuccess(object->GetComponents(path)) && KOVCheckSuccess(descriptor->SetComponents(path)) &&
        KOVCheckSuccess(object->GetContextObject(context)) && KOVCheckSuccess(descriptor->SetContextObject(context)) &&
        KOVCheckSuccess(object->GetTarget(target)) && KOVCheckSuccess(descriptor->SetTarget(target));
    return isBuilt ? S_OK : E_UNEXPECTED;
}

/// S_FALSE for a parameter that can't be named from elsewhere.
HRESULT ToDescriptor(KOVBaseUnknown* subject, PLMIOmbVirtualObjectDescriptor_var& descriptor)
{
    descriptor = subject;
    if (descriptor) return S_OK;
    if (IsLooseParameter(subject)) return S_FALSE;
    return Succeeded(BuildDescriptor(subject, descriptor)) ? S_OK : E_FAIL;
}

HRESULT KOVAnnLinkDescriptor::InitFromTarget(KOVBaseUnknown* subject, bool linked)
{
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    if (!KOVCheckSuccess(ToDescriptor(subject, descriptor))) return E_INVALIDARG;
    const KOVIAnnParmLinkFactory_var factory(this);
    KOVBaseUnknown* const target = descriptor ? descriptor.GetObject() : subject;
    const bool isReady = KOVCheckHandle(factory) && KOVCheckSuccess(factory->InitFromTarget(target, linked));
    return isReady ? S_OK : E_UNEXPECTED;
}

// --- attributes

/// Objects of the product are known by what a descriptor names last.
KOVIYubObject_var GetNamedObject(const PLMIOmbVirtualObjectDescriptor_var& descriptor)
{
    bool hasPath = false, hasContext = false, hasTarget = false;
    KOVListValKOVBaseUnknown_var path;
    KOVBaseUnknown_var object;
    HRESULT result = descriptor->GetLinkParts(KOVIYubObject::ClassId(), hasPath, hasContext, hasTarget);
    if (!KOVCheckSuccess(result)) return nullptr;
    if (hasTarget) {
        result = descriptor->BindTarget(object);
    } else if (hasPath) {
        result = descriptor->GetComponents(path);
        if (!path.IsEmpty()) object = path[path.Size()];
    } else if (hasContext) {
        result = descriptor->GetContextObject(object);
    } else {
        KOVCheckMessage("No target found in VOD!");
        return nullptr;
    }
    const KOVIYubObject_var found = object;
    return KOVCheckSuccess(result) && KOVCheckHandle(found) ? found : nullptr;
}

/// "Name" is the attribute in which the features of a type keep their name.
bool MapLogicalName(const KOVIType_var& type, KOVUnicodeString& name)
{
    return name == "Name" && Succeeded(KOVYubSharedServices::GetAttributeUsedForLogicalName(type, name));
}

/// Finds the description of an attribute that goes by another name in the object that has it. S_FALSE when the one
/// given is right.
HRESULT ResolveAttributeInfos(const PLMIOmbVirtualObjectDescriptor_var& descriptor, KOVAttributeInfos& infos)
{
    const KOVIYubObject_var object = GetNamedObject(descriptor);
    if (!object) return E_UNEXPECTED;
    const KOVIType_var type = KOVYubSharedServices::Type(object);
    if (!KOVCheckPointer(type.Get())) return E_UNEXPECTED;
    KOVUnicodeString name = infos.Name();
    const bool isRenamed = Succeeded(KOVYubPLMDefinitions::FindMappedAttribute(name, name));
    if (!MapLogicalName(type, name) && !isRenamed) return S_FALSE;
    return KOVCheckTrue(FindAttribute(type, name, infos)) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVAnnLinkDescriptor::Init(KOVBaseUnknown* subject, const KOVIType_var& type, const KOVAttributeInfos& infos,
                                   bool linked)
{
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    if (!KOVCheckSuccess(ToDescriptor(subject, descriptor))) return E_INVALIDARG;
    KOVAttributeInfos resolved = infos;
    const KOVIAnnParmLinkFactory_var factory(this);
    const bool isReady = KOVCheckHandle(descriptor) && KOVCheckSuccess(ResolveAttributeInfos(descriptor, resolved)) &&
                         KOVCheckHandle(factory) &&
                         KOVCheckSuccess(factory->InitFromAttribute(descriptor.GetObject(), type, resolved, linked));
    return isReady ? S_OK : E_UNEXPECTED;
}

// --- descriptors for objects

/// What a link descriptor is given for an object: a descriptor of it, or the object itself when it was picked in the
/// product structure or can't be named from elsewhere.
HRESULT GetSubject(KOVBaseUnknown* object, KOVBaseUnknown_var& subject)
{
    if (!object || object->IsNull()) return E_INVALIDARG;
    const bool isKnown = KOVIYubParm_var(object) || KOVIYubObject_var(object);
    subject = object;
    if (PLMIOmbVirtualObjectDescriptor_var(object) || IsLooseParameter(object)) return S_OK;
    if (!isKnown) return KOVIPLOInfo_var(object) ? S_OK : E_INVALIDARG;
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    if (!KOVCheckSuccess(Services::CreateEmptyDescriptor(descriptor))) return E_UNEXPECTED;
    subject = descriptor;
    return KOVCheckSuccess(descriptor->SetTarget(object)) ? S_OK : E_UNEXPECTED;
}

/// Whether links are made without descriptors, which can be asked for while the host is being developed.
bool AreDescriptorsOff()
{
    static const bool areOff = KOVDevelopmentStage() && KOVGetEnv("KOV_PAL_GA");
    return areOff;
}

KOVIAnnLinkDescriptor_var CreateInstance() { return KOVInstantiate<KOVIAnnLinkDescriptor>("KOVAnnLinkDescriptor"); }

} // namespace

KOV_CREATE(KOVAnnLinkDescriptor)

HRESULT KOVDrwParmLinksServices::CreateLinkDescriptor(KOVBaseUnknown* object, KOVIAnnLinkDescriptor_var& descriptor)
{
    descriptor = object;
    if (descriptor) return S_OK;
    KOVBaseUnknown_var subject;
    if (!KOVCheckSuccess(GetSubject(object, subject))) return E_UNEXPECTED;
    if (AreDescriptorsOff()) return S_FALSE;
    const KOVIAnnLinkDescriptor_var made = CreateInstance();
    if (!KOVCheckHandle(made) || !KOVCheckSuccess(made->InitFromTarget(subject.GetObject(), true))) return E_UNEXPECTED;
    descriptor = made;
    return S_OK;
}

HRESULT KOVDrwParmLinksServices::CreateLinkDescriptor(KOVBaseUnknown* object, const KOVUnicodeString& typeName,
                                                      const KOVUnicodeString& attributeName,
                                                      KOVIAnnLinkDescriptor_var& descriptor)
{
    descriptor = object;
    if (descriptor) return S_OK;
    KOVBaseUnknown_var subject;
    if (!KOVCheckSuccess(GetSubject(object, subject))) return E_UNEXPECTED;
    KOVIType_var type;
    if (Failed(KOVGlobalFunctions::GetTypeDictionary()->FindType(typeName, type))) return E_FAIL;
    KOVAttributeInfos infos;
    const bool isKnown = FindAttribute(type, attributeName, infos) || FindAttribute(object, attributeName, infos) ||
                         FindAttribute(GetKnowledgeObject(object), attributeName, infos);
    if (!KOVCheckTrue(isKnown)) return E_UNEXPECTED;
    if (AreDescriptorsOff()) return S_FALSE;
    const KOVIAnnLinkDescriptor_var made = CreateInstance();
    if (!KOVCheckHandle(made) || !KOVCheckSuccess(made->InitFromAttribute(subject.GetObject(), type, infos, true)))
        return E_UNEXPECTED;
    descriptor = made;
    return S_OK;
}
