#include "KOVSpecObjectExt.h"
#include "KOVFeature.h"

/// The host's own operations of the extended feature, past whatever its type puts in their place.
KOVISpecObject& KOVSpecObjectExt::Feature() { return *KOVSysDynamicCast<KOVFeature>(this); }

const char* KOVSpecObjectExt::GetType() { return Feature().GetType(); }
KOVISpecObject_var KOVSpecObjectExt::GetFather() { return Feature().GetFather(); }
KOVIContainer_var KOVSpecObjectExt::GetFeatContainer() { return Feature().GetFeatContainer(); }
int KOVSpecObjectExt::Update(const KOVBaseUnknown_var& domain) { return Feature().Update(domain); }
bool KOVSpecObjectExt::IsUpToDate(const KOVBaseUnknown_var& domain) { return Feature().IsUpToDate(domain); }
void KOVSpecObjectExt::SetUpToDate(bool upToDate) { Feature().SetUpToDate(upToDate); }

const KOVISpecAttrKey* KOVSpecObjectExt::AddAttribute(const char* name, KOVAttributeKind kind,
                                                      KOVAttributeKind elementKind, bool forComponents)
{
    return Feature().AddAttribute(name, kind, elementKind, forComponents);
}

void KOVSpecObjectExt::RemoveComponent(const KOVISpecObject_var& component, int mode)
{
    Feature().RemoveComponent(component, mode);
}

KOVListValKOVBaseUnknown_var KOVSpecObjectExt::ListComponents(const IID& interfaceId)
{
    return Feature().ListComponents(interfaceId);
}

HRESULT KOVSpecObjectExt::MoveToList(const KOVISpecObject_var& component, const KOVISpecObject_var& target,
                                     const KOVISpecAttrKey* targetList)
{
    return Feature().MoveToList(component, target, targetList);
}

KOVISpecObject_var KOVSpecObjectExt::InstanciateForCopy(const KOVIContainer_var& container,
                                                        const KOVUnicodeString& name)
{
    return Feature().InstanciateForCopy(container, name);
}

void KOVSpecObjectExt::remove(int mode) { KOVSysDynamicCast<KOVFeature>(this)->Remove(mode); }
