// A 2D symbol as the place where annotations live: they lie in its content.
#include "KOVAnnAnnotationFilter.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnAnnotation.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDrwTextProperties.h"
#include "KOVLiesIn.h"
#include "KOVUpdateRun.h"

namespace {

// Passes additions and queries on to the content of the symbol's model. Each call fetches the
// content afresh, and nothing is kept here.
class KOVEAnn2DSymbolAnnSet : public KOVIAnnSet {
public:
    using KOVIAnnSet::KOVIAnnSet;

    HRESULT AddAnnotation(KOVBaseUnknown* annotation) override
    {
        const KOVIAnnSymbolModel_var model(this);
        // An annotation that the symbol itself lies in is refused, as the symbol would otherwise
        // end up inside its own content.
        if (!KOVCheckTrue(annotation && !annotation->IsNull()) || !KOVCheckTrue(!KOVLiesIn(this, annotation)) ||
            !KOVCheckHandle(KOVIAnn2DSymbol_var(this)) || !KOVCheckHandle(model))
            return E_UNEXPECTED;
        // Tested before the content is touched, so a refusal with E_FAIL changes nothing.
        if (!IsUniform(*model)) return E_FAIL;
        const KOVIAnnSet_var content = model->GetContent();
        if (!KOVCheckHandle(content) || !KOVCheckSuccess(content->AddAnnotation(annotation))) return E_UNEXPECTED;
        // Both settings are made only after the annotation has joined the content, and each is
        // skipped for an annotation that lacks the interface.
        if (const KOVIDrwAnnotationComponent_var component = annotation) component->SetOrientationReference(1);
        if (const KOVIDrwTextProperties_var properties = annotation) properties->SetScaleMode(KOVScaleApplied);
        return S_OK;
    }

    HRESULT ListAnnotations(KOVListValKOVBaseUnknown_var& annotations) override
    {
        annotations.RemoveAll();
        const KOVIAnnSymbolModel_var model(this);
        if (!KOVCheckHandle(model)) return E_UNEXPECTED;
        const KOVIAnnSet_var content = model->GetContent();
        // No content means an empty list and success here, while AddAnnotation needs a content and
        // fails without one.
        if (!content) return S_OK;
        KOVListValKOVBaseUnknown_var elements;
        if (!KOVCheckSuccess(content->ListAnnotations(elements))) return E_UNEXPECTED;
        // The content may also hold elements that aren't annotations; they are left out.
        for (const KOVBaseUnknown_var& element : elements)
            if (KOVIAnnAnnotation_var(element)) annotations.Append(element);
        return S_OK;
    }

private:
    /// Annotations aren't drawn at two different scales.
    bool IsUniform(KOVIAnnSymbolModel& model)
    {
        double horizontal = 1, vertical = 1;
        // Two scales must each be uniform: the one that applies to annotations at this symbol,
        // then the model's own. 2 by 2 passes, 2 by 1 doesn't. A model scale that can't be read
        // counts as uniform.
        KOVDrwAnnToolbox::GetScaleForAnnotation(this, horizontal, vertical);
        if (horizontal != vertical) return false;
        return Failed(model.GetScale(horizontal, vertical)) || horizontal == vertical;
    }
};

// Counting, emptying and filtering all start from ListAnnotations, which asks the KOVIAnnSet of
// the same symbol.
class KOVEAnn2DSymbolAnnotationSet : public KOVIAnnAnnotationSet {
public:
    using KOVIAnnAnnotationSet::KOVIAnnAnnotationSet;

    int GetNbAnnotations() override
    {
        KOVListValKOVBaseUnknown_var annotations;
        // A failed listing counts as 0, so IsEmpty then says true.
        return KOVCheckSuccess(ListAnnotations(annotations)) ? annotations.Size() : 0;
    }
    bool IsEmpty() override { return GetNbAnnotations() == 0; }

    HRESULT RemoveAllAnnotations() override
    {
        KOVListValKOVBaseUnknown_var annotations;
        (void)KOVCheckSuccess(ListAnnotations(annotations));
        const KOVUpdateRun run; // the symbol is drawn once
        // The list was filled before the first deletion, so deleting doesn't disturb the loop. It
        // counts from 1 and runs backwards: three annotations go as 3, 2, 1. One that can't be
        // removed doesn't stop the rest.
        for (int i = annotations.Size(); i >= 1; --i) RemoveAnnotation(annotations[i].GetObject());
        return S_OK;
    }
    HRESULT RemoveAnnotation(KOVBaseUnknown* annotation) override
    {
        // Membership is tested first, and && keeps DeleteSpec from being reached for anything
        // outside this symbol. The comparison with S_OK matters, because S_FALSE isn't a failure
        // code.
        const bool isRemoved = KOVCheckTrue(IsAnnotationInSet(annotation) == S_OK) &&
                               KOVCheckTrue(KOVAnnModelToolbox::DeleteSpec(annotation) == S_OK);
        return isRemoved ? S_OK : E_UNEXPECTED;
    }

    /// An annotation's father is the content, whose father is the symbol.
    HRESULT IsAnnotationInSet(KOVBaseUnknown* annotation) override
    {
        if (!KOVCheckPointer(annotation)) return E_UNEXPECTED;
        // A null object is a plain "not in the set", whereas a null pointer, or a missing father
        // or grandfather, is an error.
        if (annotation->IsNull()) return S_FALSE;
        const KOVISpecObject_var feature(annotation);
        if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
        const KOVISpecObject_var father = feature->GetFather();
        if (!KOVCheckHandle(father)) return E_UNEXPECTED;
        const KOVISpecObject_var owner = father->GetFather();
        if (!KOVCheckHandle(owner)) return E_UNEXPECTED;
        return owner == this ? S_OK : S_FALSE;
    }

    HRESULT ListAnnotations(KOVListValKOVBaseUnknown_var& annotations) override
    {
        annotations.RemoveAll();
        const KOVIAnnSet_var set(this);
        return KOVCheckHandle(set) ? set->ListAnnotations(annotations) : E_UNEXPECTED;
    }
    HRESULT FilterAnnotations(KOVAnnAnnotationFilter& filter) override
    {
        KOVListValKOVBaseUnknown_var annotations;
        if (!KOVCheckSuccess(ListAnnotations(annotations))) return E_UNEXPECTED;
        for (const KOVBaseUnknown_var& annotation : annotations) filter.Filter(annotation.GetObject());
        return S_OK;
    }
};

} // namespace

// Both classes are bound to the same type, which is how the annotation set reaches the other class
// through KOVIAnnSet_var(this).
KOV_BOA(KOVIAnnSet, KOVEAnn2DSymbolAnnSet, "DrwAnnSymbol")
KOV_BOA(KOVIAnnAnnotationSet, KOVEAnn2DSymbolAnnotationSet, "DrwAnnSymbol")
