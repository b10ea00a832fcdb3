#include "KOVOsmCloningService.h"
#include "KOVCarriage.h"
#include "KOVFeatureContainer.h"
#include "KOVIAnnPrivateModel.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIModelEvents.h"
#include "KOVIProperty.h"
#include "KOVSteps.h"
#include "KOVTiedElement.h"
#include <algorithm>
#include <functional>

namespace {

KOVBaseUnknown_var GetDocument(const KOVISpecObject_var& feature)
{
    const KOVIContainer_var container = feature ? feature->GetFeatContainer() : nullptr;
    return container ? container->GetDocument() : nullptr;
}

/// No proxy shows a copy but those that were copied with it.
void CountProxies(const KOVISpecAttrAccess_var& copy)
{
    const KOVISpecAttrKey* const counter = copy->GetAttrKey(KOVReferenceCounter);
    if (!counter) return;
    int count = 0;
    for (const KOVISpecObject_var& each : copy->GetPointingObjects()) count += each->IsAKindOf("AnnProxy");
    copy->SetInteger(counter, count);
}

/// A copied proxy hears of the annotation that it shows, as the original does, and counts there.
void ConnectProxy(const KOVISpecAttrAccess_var& copy, const std::function<bool(const KOVBaseUnknown_var&)>& isCopy)
{
    if (!copy->IsAKindOf("AnnProxy")) return;
    const KOVISpecObject_var shown = copy->GetSpecObject(copy->GetAttrKey("IsAProxyOf"));
    if (!shown) return;
    KOVIModelEvents_var(copy)->ConnectTo(shown.GetObject());
    const KOVIAnnPrivateModel_var counter = shown;
    if (counter && !isCopy(shown)) counter->TagAsReference();
}

/// What follows an element that stayed behind in another document keeps the place that it has.
void EndTie(const KOVISpecObject_var& copy, const KOVISpecObject_var& original)
{
    if (copy->IsAKindOf("DrwAssociation") && KOVGetTiedSide(original) && !KOVGetTiedSide(copy))
        KOVEndCopiedTie(copy, original);
}

/// A table goes on in another one, and is watched by an application, which both are its own: a copy has them only when
/// they were copied too.
void LeavePartners(const KOVISpecAttrAccess_var& copy, const KOVISpecAttrAccess_var& original)
{
    if (!copy->IsAKindOf("DrwTable")) return;
    for (const char* name : {"NextTable", "ApplicativeExtension"}) {
        const KOVISpecAttrKey* const key = copy->GetAttrKey(name);
        const KOVISpecObject_var partner = key ? copy->GetSpecObject(key) : nullptr;
        if (partner && partner == original->GetSpecObject(key)) copy->UnsetValue(key);
    }
}

} // namespace

HRESULT KOVOsmCloningService::OpenTransaction(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target)
{
    copies_.clear();
    positions_.clear();
    return GetDocument(source) && GetDocument(target) ? S_OK : E_FAIL;
}

HRESULT KOVOsmCloningService::AddFeatureToClone(const KOVBaseUnknown_var& feature, const KOVIContainer_var& container)
{
    KOVFeature* source = KOVSysDynamicCast<KOVFeature>(feature.GetObject());
    if (!source || source->IsNull() || !container) return E_FAIL;
    if (!positions_.emplace(source, copies_.size()).second) return S_FALSE;
    copies_.push_back({feature, container, nullptr});
    for (KOVFeature* component : source->ListOwnComponents()) AddFeatureToClone(component, container);
    for (KOVFeature* part : source->ListSharedParts(container)) AddFeatureToClone(part, container);
    return S_OK;
}

HRESULT KOVOsmCloningService::Clone()
{
    auto toFeature = [](const KOVBaseUnknown_var& object) { return KOVSysDynamicCast<KOVFeature>(object.GetObject()); };
    KOVSteps steps; // somebody's error leaves no half copies
    for (Copy& copy : copies_) copy.clone = copy.container->CreateFeature(copy.source->IsA());
    for (const Copy& copy : copies_) {
        KOVFeature* clone = toFeature(copy.clone);
        clone->CopyAttributes(*toFeature(copy.source), [&](KOVFeature* target, bool component) -> KOVFeature* {
            const auto copied = positions_.find(target);
            if (copied != positions_.end()) return toFeature(copies_[copied->second].clone);
            return component || !(GetDocument(target) == copy.container->GetDocument()) ? nullptr : target;
        });
        steps.Take([&] { KOVIProperty_var(clone)->CopyFrom(KOVIProperty_var(copy.source)); });
    }
    const auto isCopy = [this](const KOVBaseUnknown_var& object) {
        return std::any_of(copies_.begin(), copies_.end(), [&](const Copy& copy) { return copy.clone == object; });
    };
    for (const Copy& copy : copies_) {
        steps.Take([&] { LeavePartners(copy.clone, copy.source); });
        steps.Take([&] { EndTie(copy.clone, copy.source); });
        steps.Take([&] { CountProxies(copy.clone); });
        steps.Take([&] { ConnectProxy(copy.clone, isCopy); });
        const KOVIDrwSubscriber_var original = KOVIDrwParmLink_var(copy.source);
        if (original && original->IsConnected()) steps.Take([&] { KOVIDrwSubscriber_var(copy.clone)->DoConnection(); });
    }
    // Whoever puts an annotation into its place connects it to that. What lies in a copied sheet or view has its own.
    for (const Copy& copy : copies_) {
        const KOVISpecObject_var clone = copy.clone;
        const bool isPlace = clone->IsAKindOf("Sheet") || clone->IsAKindOf("View");
        if (isPlace && !clone->GetFather()) steps.Take([&] { const KOVCarriage carriage(clone); });
    }
    steps.End();
    return S_OK;
}

KOVISpecObject_var KOVOsmCloningService::GetClone(const KOVBaseUnknown_var& source) const
{
    const auto copied = positions_.find(KOVSysDynamicCast<KOVFeature>(source.GetObject()));
    return copied == positions_.end() ? nullptr : copies_[copied->second].clone;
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
