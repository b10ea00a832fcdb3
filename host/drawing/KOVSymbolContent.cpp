// What 2D symbols show: a drawing of their own, in their own coordinates, which the container that they lie in makes.
// Its annotations see the symbol as their context, their set and, as the views below, what places them.
#include "KOVBinding.h"
#include "KOVCarriage.h"
#include "KOVDrawingDitto.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnAnnotation.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnContentDefinitionProvider.h"
#include "KOVIAnnDitto.h"
#include "KOVIAnnIsolate.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIContainer.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibBuildPathFromView.h"
#include "KOVIDibTemplateGetMain.h"
#include "KOVIDifRepresentation.h"
#include "KOVIDifRepresentationAccess.h"
#include "KOVIDifSymbolReference.h"
#include "KOVIModelEvents.h"
#include "KOVISharedPart.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVKeysDrwAssociation.h"
#include "KOVKeysView.h"
#include "KOVLiesIn.h"
#include "KOVOsmCloningService.h"
#include "KOVSteps.h"
#include "LifeCycleObject.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

class KOVESymbolRepresentations : public KOVIDifRepresentationAccess {
public:
    using KOVIDifRepresentationAccess::KOVIDifRepresentationAccess;
    HRESULT GetRepresentationList1(KOVListValKOVBaseUnknown_var& elements) override { return List(Geometry, elements); }
    HRESULT GetRepresentationList2(KOVListValKOVBaseUnknown_var& elements) override
    {
        return List(Annotation, elements);
    }
    HRESULT GetRepresentationList3(KOVListValKOVBaseUnknown_var& elements) override { return List(Symbol, elements); }

private:
    enum Kind { Geometry, Annotation, Symbol };
    static Kind GetKind(const KOVISpecObject_var& element)
    {
        if (element->IsAKindOf("DifGeometry")) return Geometry;
        return element->IsAKindOf("DrwAnnSymbol") ? Symbol : Annotation;
    }
    HRESULT List(Kind kind, KOVListValKOVBaseUnknown_var& elements)
    {
        elements.RemoveAll();
        for (const KOVISpecObject_var& element : KOVISpecAttrAccess_var(this)->GetSpecObjectList(Keys::ViewElements))
            if (GetKind(element) == kind) elements.Append(element);
        return S_OK;
    }
};

/// What lies in a symbol is seen in it: the content is no step of the way.
class KOVEContentBuildPath : public KOVIDibBuildPathFromView {
public:
    using KOVIDibBuildPathFromView::KOVIDibBuildPathFromView;
    HRESULT BuildPathFromView(KOVPathElement& path) override
    {
        const KOVIDibBuildPathFromView_var symbol = KOVISpecObject_var(this)->GetFather();
        return symbol ? symbol->BuildPathFromView(path) : S_OK;
    }
};

/// Whether a symbol can be made from something: from a symbol or a detail, or from what can lie there.
bool CanBeShown(const KOVISpecObject_var& reference)
{
    return reference->IsAKindOf("View") || reference->IsAKindOf("DifGeometry") || KOVIAnnAnnotation_var(reference) ||
           KOVIAnnDitto_var(reference);
}

/// What a symbol made from a reference shows: what lies in a symbol or a detail, and anything else itself.
KOVListValKOVISpecObject_var ListShown(const KOVISpecObject_var& reference)
{
    const KOVIAnnSymbolModel_var symbol = reference;
    const KOVISpecObject_var content = symbol ? KOVISpecObject_var(symbol->GetContent()) : reference;
    if (!content) return {};
    if (!content->IsAKindOf("View")) return {content};
    return KOVISpecAttrAccess_var(content)->GetSpecObjectList(Keys::ViewElements);
}

/// Lets copies for another document go from what they followed there; what was copied too they follow on.
struct Isolation : KOVOsmCloningService::Visitor {
    HRESULT Visit(const KOVBaseUnknown_var& copied, const KOVBaseUnknown_var& clone) override
    {
        if (clone.IsNull()) return S_OK; // a link that went with an isolated text
        const KOVISpecObject_var source = copied, copy = clone;
        const KOVIAnnIsolate_var isolate = clone;
        const bool isForeign = !KOVLieInOneDocument(source, copy),
                   isTied = bool(KOVISpecAttrAccess_var(clone)->GetSpecObject(Keys::DrwAssociationElement));
        return isolate && isForeign && !isTied ? isolate->Isolate(KOVIsolateFromOtherDocument) : S_OK;
    }
};

/// Copies elements into a content.
HRESULT CopyInto(const KOVISpecObject_var& content, const KOVListValKOVISpecObject_var& elements,
                 KOVOsmCloningService& service)
{
    const KOVIContainer_var container = content->GetFeatContainer();
    for (const KOVISpecObject_var& element : elements)
        if (Failed(service.AddFeatureToClone(element, container))) return E_FAIL;
    if (Failed(service.Clone())) return E_FAIL;

    Isolation isolation;
    const KOVISpecAttrAccess_var attributes = content;
    const KOVIModelEvents_var events = content;
    for (const KOVISpecObject_var& element : elements) {
        const KOVISpecObject_var copy = service.GetClone(element);
        attributes->SetSpecObject(Keys::ViewElements, copy);
        events->ConnectTo(copy.GetObject());
    }
    return service.VisitAssociations(isolation);
}

class KOVEContentDefinitionProvider : public KOVIAnnContentDefinitionProvider {
public:
    using KOVIAnnContentDefinitionProvider::KOVIAnnContentDefinitionProvider;
    HRESULT CreateDefaultContent(const KOVISpecObject_var& symbol) override
    {
        return symbol.IsNull() ? E_INVALIDARG : Define(symbol, nullptr);
    }
    HRESULT CreateContentFromReference(KOVBaseUnknown* reference, const KOVISpecObject_var& symbol) override
    {
        KOVBaseUnknown_var main(reference);
        if (const KOVIDibTemplateGetMain_var holder = main) holder->GetMain(main);
        const KOVISpecObject_var shown = main;
        if (shown.IsNull() || symbol.IsNull()) return E_INVALIDARG;
        return CanBeShown(shown) ? Define(symbol, shown) : E_FAIL;
    }

private:
    /// Leaves the symbol as it was when it doesn't take the new content.
    static HRESULT Define(const KOVISpecObject_var& symbol, const KOVISpecObject_var& reference)
    {
        const KOVIAnnSymbolModel_var model = symbol;
        if (!model) return E_FAIL;
        const KOVISpecObject_var content = symbol->GetFeatContainer()->CreateFeature("DifSymbolContent");
        const KOVCarriage carriage(content);
        KOVOsmCloningService service;
        // The import of a label goes on following its definition, whatever comes to lie there.
        const bool isMade =
            !reference || (Succeeded(CopyInto(content, ListShown(reference), service)) &&
                           (KOVIAnnLabelImport_var(symbol) || !KOVDrawingDitto::ShowsPlace(content, symbol)));
        const KOVListValKOVISpecObject_var published = GetPublishedShapes(reference, service);
        KOVSteps steps;
        if (isMade) steps.Take([&] { model->SetContent(content.GetObject()); });
        if (content.IsNull() || !(model->GetContent() == content)) {
            if (!content.IsNull()) steps.Take([&content] { LifeCycleObject_var(content)->remove(KOVDeleted); });
            steps.End();
            return E_FAIL;
        }
        const KOVISpecAttrAccess_var attributes = symbol;
        steps.Take([&] { KOVIModelEvents_var(symbol)->ConnectTo(content.GetObject()); });
        steps.Take([&] { attributes->UnsetValue(Keys::DrwAnnSymbolPublishedShapes); });
        for (const KOVISpecObject_var& shape : published)
            steps.Take([&] { attributes->SetSpecObject(Keys::DrwAnnSymbolPublishedShapes, shape); });
        steps.End();
        return S_OK;
    }
    /// The copies of those that a symbol publishes.
    static KOVListValKOVISpecObject_var GetPublishedShapes(const KOVISpecAttrAccess_var& reference,
                                                           const KOVOsmCloningService& service)
    {
        KOVListValKOVISpecObject_var copies;
        if (!reference) return copies;
        for (const KOVISpecObject_var& shape : reference->GetSpecObjectList(Keys::DrwAnnSymbolPublishedShapes))
            if (const KOVISpecObject_var copy = service.GetClone(shape)) copies.Append(copy);
        return copies;
    }
};

} // namespace

KOV_MASK(KOVIAnn2DPresentationContext, "DifSymbolContent")
KOV_MASK(KOVIAnnAnnotationSet, "DifSymbolContent")
KOV_MASK(KOVIDftViewPositioning, "DifSymbolContent")
KOV_BOA(KOVIDibBuildPathFromView, KOVEContentBuildPath, "DifSymbolContent")
KOV_BOA(KOVIDifRepresentation, KOVIDifRepresentation, "DifSymbolContent")
KOV_BOA(KOVIDifRepresentationAccess, KOVESymbolRepresentations, "DifSymbolContent")
KOV_BOA(KOVIAnnContentDefinitionProvider, KOVEContentDefinitionProvider, "KOVFeatureContainer")
KOV_BOA(KOVIDifSymbolReference, KOVIDifSymbolReference, "DifSymbolReference")
KOV_BOA(KOVISharedPart, KOVISharedPart, "AnnRasterImageStream", "AnnVectorImageStream", "View")
