/*
 * Makes an instance of a template in an annotation set by cloning it, and removes the copies again
 * if a step fails. Instantiate runs the sequence: CheckTemplate first, then CloneTemplate, then
 * Complete. The stages share visitor_, which is shown the clones in CloneTemplate and from then on
 * supplies the resulting object, so Complete can't run before it.
 */
#include "KOVInstantiationStrategy.h"
#include "DftOrientationReference.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnnPresentation.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecObject.h"
#include "KOVMath2D.h"
#include "KOVNewFeature.h"

namespace {

/// Deletes the copies of an instantiation unless they are kept, whatever way that is left.
class CloneRemover : private KOVOsmCloningService::Visitor {
public:
    // Must be declared after the cloning service, as in Instantiate: it is then destroyed first,
    // while the associations it visits still exist.
    explicit CloneRemover(KOVOsmCloningService& cloning) : cloning_(cloning) {}
    ~CloneRemover()
    {
        if (!isKept_) cloning_.VisitAssociations(*this);
    }
    void Keep() { isKept_ = true; }

private:
    HRESULT Visit(const KOVBaseUnknown_var&, const KOVBaseUnknown_var& clone) override
    {
        // Nothing keeps this local object, so its end of scope deletes the clone.
        const KOVNewFeature deleted(clone);
        return S_OK;
    }

    KOVOsmCloningService& cloning_;
    bool isKept_ = false;
};

/// In a symbol that turns with what it lies in, so do its annotations.
HRESULT TurnWithSymbol(const KOVBaseUnknown_var& symbol)
{
    const KOVIAnnSet_var set = symbol;
    KOVListValKOVBaseUnknown_var elements;
    if (!KOVCheckHandle(set) || !KOVCheckSuccess(set->ListAnnotations(elements))) return E_UNEXPECTED;
    for (const KOVIDrwAnnotationComponent_var element : elements) {
        // Elements without this interface are skipped and don't make the call fail.
        if (!element) continue;
        element->SetOrientationReference(DftOrientationView);
        if (const KOVIDrwTextProperties_var properties = element) properties->SetScaleMode(KOVScaleApplied);
    }
    return S_OK;
}

} // namespace

HRESULT InstantiationStrategy::Instantiate(KOVBaseUnknown_var& instance)
{
    // Callers find null here after every failure.
    instance = nullptr;
    const KOVMathPoint2D* const position = instantiation_.position;
    // A null position is accepted; one that is given must have finite coordinates.
    if (!instantiation_.annotationSet || (position && !position->IsFinite())) return E_INVALIDARG;
    if (const HRESULT checked = CheckTemplate(); !KOVCheckSuccess(checked)) return checked;
    KOVOsmCloningService cloning;
    CloneRemover clones(cloning);
    HRESULT result = CloneTemplate(cloning);
    if (KOVCheckSuccess(result)) result = Complete();
    if (Failed(result)) return result;
    // No step after this can fail, so the copies stay even when a value is missing. That case is
    // still a success: the instance is set and KOV_S_NOVALUE is returned.
    clones.Keep();
    instance = visitor_.GetResult();
    return visitor_.IsValueMissing() ? KOV_S_NOVALUE : S_OK;
}

HRESULT InstantiationStrategy::CloneTemplate(KOVOsmCloningService& cloning)
{
    const KOVIAnnPresentation_var presentation = instantiation_.templateObject;
    const KOVBaseUnknown_var source = KOVCheckHandle(presentation) ? presentation->GetSourceObject() : nullptr;
    const KOVISpecObject_var target = instantiation_.annotationSet;
    if (!KOVCheckHandle(source) || !KOVCheckHandle(target)) return E_UNEXPECTED;
    // The order matters, and the first step that fails ends the chain. The last three must answer
    // exactly S_OK: an S_FALSE from Clone, for example, gives E_UNEXPECTED, and the caller then
    // removes what was copied.
    const bool isCloned =
        KOVCheckSuccess(cloning.OpenTransaction(source, target)) &&
        KOVCheckTrue(cloning.AddFeatureToClone(instantiation_.templateObject, target->GetFeatContainer()) == S_OK) &&
        KOVCheckTrue(cloning.Clone() == S_OK) && KOVCheckTrue(cloning.VisitAssociations(visitor_) == S_OK);
    return isCloned ? S_OK : E_UNEXPECTED;
}

HRESULT InstantiationStrategy::Complete()
{
    const KOVBaseUnknown_var& result = visitor_.GetResult();
    if (!KOVCheckHandle(result)) return E_UNEXPECTED;
    const KOVIAnnSymbolModel_var symbol = result;
    // Results that aren't symbols, and symbols with sheet orientation activated, keep their
    // orientation.
    if (symbol && !symbol->IsSheetOrientationActivated() && Failed(TurnWithSymbol(result))) return E_UNEXPECTED;
    KOVIPLMComponent_var component;
    KOVPLMComponentInterfacesServices::GetPLMComponentOf(result.GetObject(), component);
    if (const KOVIDifTemplateObservable_var followers = component) followers->SignalChange();
    const HRESULT announced = KOVAnnModelToolbox::DispatchCreate(result.GetObject());
    return KOVCheckSuccess(announced) ? S_OK : announced;
}

HRESULT TextTemplateInstantiationStrategy::CheckTemplate()
{
    const KOVIDrwTextTemplate_var text = GetInstantiation().templateObject;
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    bool isSolved = false;
    // Refuses a text without a link template and one that is already solved. If IsSolved itself
    // fails, the text counts as unsolved and passes.
    if (!text->HasLinkTemplate() || (Succeeded(text->IsSolved(isSolved)) && isSolved)) return E_INVALIDARG;
    // A value that is no descriptor passes only while the services don't insist on descriptors.
    const bool isTaken = PLMIOmbVirtualObjectDescriptor_var(value_) || !KOVDrwParmLinksServices::TakesDescriptorsOnly();
    return KOVCheckTrue(isTaken) ? S_OK : E_UNEXPECTED;
}
