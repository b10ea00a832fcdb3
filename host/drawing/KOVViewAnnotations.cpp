// A view as the place where annotations live: their set, the context that they are shown in, and what is out of date
// with them. A template is such a set too.
#include "KOVAnnAnnotationFilter.h"
#include "KOVBinding.h"
#include "KOVCarriage.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibViewEltFactoryAdapter.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrawingDitto.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAlias.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnAnnotation.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnExtensionBehavior.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSheetFrame.h"
#include "KOVIAnnSheetFrameManager.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIAnnTemplateSet.h"
#include "KOVIAnnUpdateImpactable.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDifSymbolContainer.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwUpdateListener.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysView.h"
#include "KOVLiesIn.h"
#include "KOVNotification.h"
#include "KOVSteps.h"
#include "KOVUpdateRun.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// A view also holds geometry, which is no annotation.
bool IsAnnotation(const KOVISpecObject_var& element) { return !element->IsAKindOf("DifGeometry"); }

const KOVISpecAttrKey* GetElementsKey(const KOVISpecAttrAccess_var& view)
{
    return KOVDibViewEltFactoryAdapter::GetElementsKey(view);
}

// Replaces what the caller's list held. Both the annotation set and the plain set of a view list
// through here, so they agree on what counts as an annotation.
HRESULT ListAnnotationsOf(KOVISpecAttrAccess_var view, KOVListValKOVBaseUnknown_var& annotations)
{
    annotations.RemoveAll();
    for (const KOVISpecObject_var& element : view->GetSpecObjectList(GetElementsKey(view)))
        if (IsAnnotation(element)) annotations.Append(element);
    return S_OK;
}

KOVIAnnSheetFrame_var FindSheetFrame(const KOVISpecAttrAccess_var& view)
{
    KOVListValKOVBaseUnknown_var annotations;
    ListAnnotationsOf(view, annotations);
    // Each annotation is asked for the frame interface and gives null if it lacks it. The first
    // frame in the list's order wins; CanHold refuses a second one.
    for (const KOVIAnnSheetFrame_var frame : annotations)
        if (frame) return frame;
    return nullptr;
}

// What a view answers to the annotations in it: the search of an annotation up its fathers ends
// here if nothing nearer offers a context. Position, angle and scale are read from the view at
// each call, while the options are fixed.
class KOVEView2DPresentationContext : public KOVIAnn2DPresentationContext {
public:
    using KOVIAnn2DPresentationContext::KOVIAnn2DPresentationContext;
    int IsInheritedTransformation() override { return 1; }
    HRESULT GetScale(double& x, double& y) override
    {
        const HRESULT result = KOVIDibPosition2D_var(this)->GetScale(x);
        // A view has one scale for both directions. It is copied even on failure, so only the
        // result tells whether the numbers count.
        y = x;
        return result;
    }
    HRESULT GetAngle(double& angle) override { return KOVIDibPosition2D_var(this)->GetAngle(angle); }
    HRESULT GetPosition(double& x, double& y) override { return KOVIDibPosition2D_var(this)->GetPosition(x, y); }
    HRESULT IsMirrored(bool& mirrored) override { return mirrored = false, S_OK; }
    bool IsSheetOrientationActive() override { return true; }
    HRESULT IsBooleanOption(bool& value) override { return value = false, S_OK; }
    HRESULT GetIntegerOption1(int& value) override { return value = KOVContextView, S_OK; }
    HRESULT GetIntegerOption2(int& value) override { return value = KOVSheetOrientationByContext, S_OK; }
    HRESULT GetRealOption(double& value) override { return value = 1, S_OK; }
};

class KOVEViewAnnotationSet : public KOVIAnnAnnotationSet {
public:
    using KOVIAnnAnnotationSet::KOVIAnnAnnotationSet;
    int GetNbAnnotations() override
    {
        KOVListValKOVBaseUnknown_var annotations;
        ListAnnotations(annotations);
        return annotations.Size();
    }
    bool IsEmpty() override { return GetNbAnnotations() == 0; }
    // Works on a list taken beforehand and from its end, so removals don't shift what is still to
    // come. Results of single removals are dropped: S_OK doesn't prove that the set is empty.
    HRESULT RemoveAllAnnotations() override
    {
        KOVListValKOVBaseUnknown_var annotations;
        ListAnnotations(annotations);
        const KOVUpdateRun run; // the view is drawn once
        for (int i = annotations.Size(); i >= 1; --i) RemoveAnnotation(annotations[i].GetObject());
        return S_OK;
    }
    HRESULT RemoveAnnotation(KOVBaseUnknown* annotation) override
    {
        // Compared with S_OK on purpose: the answer no is S_FALSE, which is a success code too and
        // would pass a test for failure.
        if (IsAnnotationInSet(annotation) != S_OK) return E_FAIL;
        // An annotation that knows how to delete itself does so. For others the deletion is
        // announced first, while the annotation is still in its view, and only then is it removed.
        if (const KOVIDibApplicativeDelete_var deletion = annotation) return deletion->Delete();
        KOVDibVisuEventsToolbox::DispatchNotification(annotation, KOVDelete(annotation));
        KOVISpecObject_var(this)->RemoveComponent(annotation);
        return S_OK;
    }
    // Only direct children count: the text of a cell, whose father is the table, is not in the set
    // of the view, and neither is geometry. Null gives S_FALSE.
    HRESULT IsAnnotationInSet(KOVBaseUnknown* annotation) override
    {
        const KOVISpecObject_var feature(annotation);
        return feature && feature->GetFather() == this && IsAnnotation(feature) ? S_OK : S_FALSE;
    }
    HRESULT ListAnnotations(KOVListValKOVBaseUnknown_var& annotations) override
    {
        return ListAnnotationsOf(this, annotations);
    }
    HRESULT FilterAnnotations(KOVAnnAnnotationFilter& filter) override
    {
        KOVListValKOVBaseUnknown_var annotations;
        ListAnnotations(annotations);
        for (const KOVBaseUnknown_var& annotation : annotations) filter.Filter(annotation.GetObject());
        return S_OK;
    }
};

// Takes features into a view or template, either new ones without a father or ones that move over
// from another set. Unlike the annotation set above, it accepts geometry too.
class KOVEViewSet : public KOVIAnnSet {
public:
    using KOVIAnnSet::KOVIAnnSet;
    HRESULT AddAnnotation(KOVBaseUnknown* annotation) override
    {
        const KOVISpecObject_var added(annotation);
        // Refuses what is no feature, what this view itself lies in, as it would then contain
        // itself, and what has to stay with its owner.
        if (added.IsNull() || KOVLiesIn(this, added) || !IsFree(added)) return E_FAIL;
        const KOVISpecObject_var father = added->GetFather();
        // Already being here is a success without any event, and it is tested before CanHold,
        // which would refuse a sheet frame because it finds that very frame in the view.
        if (father == this) return S_OK;
        if (!KOVDibViewEltFactoryAdapter::CanHold(this, added)) return E_FAIL;
        KOVListValKOVBaseUnknown_var changed; // views
        // Filled for a move only, where two views change: the one that is left and this one. For a
        // new feature the list stays empty, and both loops over it do nothing.
        if (father) changed = {father, KOVBaseUnknown_var(GetImpl())};
        // Announced before anything is moved, while both views still have their old contents; the
        // notice that they were modified follows at the end.
        for (const KOVBaseUnknown_var& view : changed)
            KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(view.GetObject());

        KOVSteps steps;
        HRESULT result = S_OK; // also when a listener interrupts the arrival
        steps.Take([&] { result = Take(added, father); });
        if (Failed(result)) return result; // it stays, as when somebody deletes this view
        // Until it has left, it may be drawn in its old place.
        if (const KOVI2DGeoVisu_var visu = father && !added.IsNull() ? added : nullptr) visu->UnreferenceRep();
        const KOVCreate creation(annotation, this, 0);
        // New geometry is announced to everybody. Annotations, and geometry that only moved, just
        // get their drawing in this view made.
        if (!father && !IsAnnotation(added)) // which no build announces
            steps.Take([&] { KOVDibVisuEventsToolbox::DispatchNotification(annotation, creation); });
        else if (const KOVI2DGeoVisu_var visu = this)
            visu->ModifyRep(creation);
        for (const KOVBaseUnknown_var& view : changed)
            steps.Take([&view] { KOVDibVisuEventsToolbox::DispatchModify(view.GetObject(), KOVIAnnSet::ClassId()); });
        steps.End();
        return S_OK;
    }
    HRESULT ListAnnotations(KOVListValKOVBaseUnknown_var& annotations) override
    {
        return ListAnnotationsOf(this, annotations);
    }

private:
    // A feature with a father is moved by that father, which takes it out of the old list as well.
    // A new one is simply entered in this view's list, and the carriage lives until that is done.
    HRESULT Take(const KOVISpecObject_var& added, const KOVISpecObject_var& father)
    {
        const KOVISpecAttrAccess_var attributes(this);
        if (father) return father->MoveToList(added, this, GetElementsKey(attributes));
        const KOVCarriage carriage(added);
        return attributes->SetSpecObject(GetElementsKey(attributes), added);
    }
    /// Views don't lie in each other, and parts of annotations, such as the text of a cell, stay with them.
    static bool IsFree(const KOVISpecObject_var& element)
    {
        for (const char* type : {"Drawing", "Sheet", "View"})
            if (element->IsAKindOf(type)) return false;
        // Without a father it is new and free to go anywhere. Otherwise the father has to be a set
        // but no annotation: a text in a view may leave, the text of a cell may not, and a label
        // instance stays where it is.
        const KOVISpecObject_var father = element->GetFather();
        if (!father) return true;
        return KOVIAnnSet_var(father) && !KOVIDrwAnnotation_var(father) && !KOVIAnnLabelInstance_var(element);
    }
};

class KOVEViewSheetFrames : public KOVIAnnSheetFrameManager {
public:
    using KOVIAnnSheetFrameManager::KOVIAnnSheetFrameManager;
    KOVIAnnSheetFrame_var GetSheetFrame() override { return FindSheetFrame(this); }
};

// Passes dependencies on to the update listener of the same object. Without a listener the result
// is E_FAIL, so a caller can tell that nothing was recorded.
class KOVEViewUpdateImpactable : public KOVIAnnUpdateImpactable {
public:
    using KOVIAnnUpdateImpactable::KOVIAnnUpdateImpactable;
    HRESULT AddUpdateDependency(KOVBaseUnknown* feature) override
    {
        // A single feature goes the way of the list, so both kinds of call end in the same place.
        // Null is refused before it gets into a list.
        return feature ? AddUpdateDependencies({feature->GetImpl()}) : E_INVALIDARG;
    }
    HRESULT AddUpdateDependencies(const KOVListValKOVBaseUnknown_var& features) override
    {
        const KOVIDrwUpdateListener_var listener(this);
        return listener ? listener->AddUpdateDependencies(features) : E_FAIL;
    }
    HRESULT RemoveUpdateDependency(KOVBaseUnknown* feature) override
    {
        const KOVIDrwUpdateListener_var listener(this);
        return listener ? listener->RemoveUpdateDependency(feature) : E_FAIL;
    }
};

class KOVEModelAnnotation : public KOVIAnnAnnotation {
public:
    using KOVIAnnAnnotation::KOVIAnnAnnotation;
    // Arrows are bound to this class as well; whatever lacks the annotation interface is named by
    // its class instead.
    const char* GetAnnotationTypeName() override
    {
        const KOVIDrwAnnotation_var annotation(this);
        return annotation ? annotation->GetAnnotationTypeName() : IsA();
    }
    KOVUnicodeString GetAnnotationName() override { return KOVDibAliasName(this); }
    HRESULT GetAnnotationSet(KOVIAnnAnnotationSet_var& set) override
    {
        set = nullptr;
        // Climbs until an ancestor offers the set interface, so a part deep within a table still
        // finds the view or template around it.
        for (KOVISpecObject_var father = KOVISpecObject_var(this)->GetFather(); father && !set;
             father = father->GetFather())
            set = father;
        return set ? S_OK : E_FAIL;
    }
};

class KOVEAnnotationExtensionBehavior : public KOVIAnnExtensionBehavior {
public:
    using KOVIAnnExtensionBehavior::KOVIAnnExtensionBehavior;
    bool AreExtensionsAllowed() override { return true; }
};

class KOVEDrawingSymbols : public KOVIDifSymbolContainer {
public:
    using KOVIDifSymbolContainer::KOVIDifSymbolContainer;
    // Appends to the caller's list without clearing it, unlike ListAnnotations, so symbols of
    // several containers can be gathered in one list.
    HRESULT ListSymbols(KOVListValKOVBaseUnknown_var& symbols) override
    {
        for (const KOVBaseUnknown_var& each : KOVISpecObject_var(this)->ListComponents(KOVISpecObject::ClassId()))
            if (each->IsAKindOf("DrwAnnSymbol") && !IsImported(each)) symbols.Append(each);
        return S_OK;
    }

private:
    /// What is kept of a label's definition isn't shown by itself.
    static bool IsImported(KOVISpecObject_var symbol)
    {
        while (symbol && !symbol->IsAKindOf("AnnLabelImport")) symbol = symbol->GetFather();
        return bool(symbol);
    }
};

} // namespace

// The last word on what a view may take in. A second sheet frame is refused, then a ditto that
// shows the very place it would go to, as it would contain itself. In a symbol stretched unevenly,
// say 2 by 1, a line is still accepted but a text is not. The scales start at 1 and 1, so a target
// outside a symbol passes.
bool KOVDibViewEltFactoryAdapter::CanHold(const KOVISpecObject_var& target, const KOVISpecObject_var& element)
{
    if (KOVIAnnSheetFrame_var(element) && FindSheetFrame(target)) return false;
    if (KOVDrawingDitto::ShowsPlace(element, target)) return false;
    const KOVIAnnSymbolModel_var symbol = target->GetFather();
    double horizontal = 1, vertical = 1;
    if (symbol) symbol->GetScale(horizontal, vertical);
    return horizontal == vertical || !IsAnnotation(element);
}

// Views and templates share the set classes, which is why these ask GetElementsKey for the list
// instead of naming one.
KOV_BOA(KOVIAnn2DPresentationContext, KOVEView2DPresentationContext, "View")
KOV_BOA(KOVIAnnAnnotationSet, KOVEViewAnnotationSet, "View", "DIFBaseTemplate")
KOV_BOA(KOVIAnnSet, KOVEViewSet, "View", "DIFBaseTemplate")
KOV_BOA(KOVIAnnSheetFrameManager, KOVEViewSheetFrames, "DifBackgroundView", "DifViewRoot", "DIFLabelTemplate")
KOV_BOA(KOVIAnnTemplateSet, KOVIAnnTemplateSet, "DIFBaseTemplate")
KOV_BOA(KOVIAnnAnnotation, KOVEModelAnnotation, "DrwAnnotation", "DftArrow", "DrwArrow")
KOV_BOA(KOVIAnnExtensionBehavior, KOVEAnnotationExtensionBehavior, "DrwAnnotation")
KOV_BOA(KOVIAnnUpdateImpactable, KOVEViewUpdateImpactable, "View", "DrwAnnSymbol", "DrwTable")
KOV_BOA(KOVIDifSymbolContainer, KOVEDrawingSymbols, "Drawing", "Sheet", "View")
