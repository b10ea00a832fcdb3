#include "KOVOsmCloningService.h"
#include "KOVFeatureContainer.h"
#include "KOVIProperty.h"
#include <unordered_map>

HRESULT KOVOsmCloningService::AddFeatureToClone(const KOVBaseUnknown_var& feature, const KOVIContainer_var& container)
{
    KOVFeature* source = KOVSysDynamicCast<KOVFeature>(feature.GetObject());
    if (!source || source->IsNull() || !container) return E_FAIL;
    copies_.push_back({feature, container, nullptr});
    for (KOVFeature* component : source->ListOwnComponents()) AddFeatureToClone(component, container);
    return S_OK;
}

HRESULT KOVOsmCloningService::Clone()
{
    std::unordered_map<KOVFeature*, KOVFeature*> clones;
    for (Copy& copy : copies_) {
        auto* source = KOVSysDynamicCast<KOVFeature>(copy.source.GetObject());
        KOVFeature* clone = KOVSysDynamicCast<KOVFeature>(copy.container->CreateFeature(source->IsA()).GetObject());
        copy.clone = clone;
        clones.emplace(source, clone);
    }
    for (const auto& [source, clone] : clones) {
        clone->CopyAttributes(*source, [&](KOVFeature* target, bool component) -> KOVFeature* {
            const auto found = clones.find(target);
            if (found != clones.end()) return found->second;
            return component ? nullptr : target;
        });
        KOVIProperty_var(clone)->CopyFrom(KOVIProperty_var(source));
    }
    return S_OK;
}

HRESULT KOVOsmCloningService::VisitAssociations(Visitor& visitor)
{
    for (const Copy& copy : copies_) {
        const HRESULT result = visitor.Visit(copy.source, copy.clone);
        if (Failed(result)) return result;
    }
    return S_OK;
}

KOVISpecObject_var KOVOsmCloningService::SimpleClone(const KOVBaseUnknown_var& source,
                                                     const KOVIContainer_var& container)
{
    KOVOsmCloningService service;
    if (Failed(service.AddFeatureToClone(source, container)) || Failed(service.Clone())) return nullptr;
    return service.copies_.front().clone;
}
