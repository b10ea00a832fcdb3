#include "KOVAnnCloningVisitor.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVIAnnIsolate.h"
#include "KOVIAnnSet.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVISpecObject.h"
#include "KOVSteps.h"

HRESULT KOVAnnCloningVisitor::Visit(const KOVBaseUnknown_var& copied, const KOVBaseUnknown_var& clone)
{
    if (!KOVCheckPointer(clone.Get())) return E_UNEXPECTED;
    if (clone.IsNull()) return S_FALSE; // such as a leader that the result lost meanwhile
    const HRESULT prepared = PostCloneStep(clone);
    if (!KOVCheckSuccess(prepared)) return E_UNEXPECTED;
    isValueMissing_ |= prepared == KOV_S_NOVALUE;
    if (copied == instantiation_.templateObject) {
        result_ = clone;
        const bool isPlaced =
            KOVCheckSuccess(IsolateResult()) && KOVCheckSuccess(AddResult()) && KOVCheckSuccess(PlaceResult());
        if (!isPlaced) return E_UNEXPECTED;
    }
    const KOVISpecObject_var feature = clone;
    if (!KOVCheckSuccess(KOVAnnModelToolbox::ActivateComponent(clone.GetObject())) || !KOVCheckPointer(feature.Get()))
        return E_UNEXPECTED;
    if (!KOVGoesWell([&feature] { feature->Update(); })) KOVCheckMessage("KOVISpecObject::Update has thrown an error!");
    return S_OK;
}

HRESULT KOVAnnCloningVisitor::IsolateResult()
{
    const KOVIAnnIsolate_var isolate = result_;
    const bool isFree =
        KOVCheckHandle(isolate) && KOVCheckSuccess(isolate->Isolate(KOVIsolateFromTemplate)) &&
        KOVCheckSuccess(KOVAnnModelToolbox::AvoidViewRepresentationCycle(result_, instantiation_.annotationSet));
    return isFree ? S_OK : E_UNEXPECTED;
}

HRESULT KOVAnnCloningVisitor::AddResult()
{
    const KOVIAnnSet_var set = instantiation_.annotationSet;
    return KOVCheckHandle(set) && KOVCheckSuccess(set->AddAnnotation(result_.GetObject())) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVAnnCloningVisitor::PlaceResult()
{
    const KOVIDrwAnnotation_var annotation = result_;
    const KOVIDrwEltWithLeader_var element = result_;
    if (!KOVCheckHandle(annotation) || !KOVCheckHandle(element)) return E_UNEXPECTED;
    if (!instantiation_.position) return S_OK;
    if (element->GetNbLeader() > 0) return PlaceResultByLeader();
    annotation->SetPosition(instantiation_.position->GetX(), instantiation_.position->GetY());
    if (instantiation_.element) annotation->SetAssociativePosition(instantiation_.element.GetObject(), 0, true, {}, {});
    return S_OK;
}

/// Keeps the first leader alone and brings its head to the position, with the annotation as far from there as before.
HRESULT KOVAnnCloningVisitor::PlaceResultByLeader()
{
    const KOVIDrwEltWithLeader_var element = result_;
    for (int i = element->GetNbLeader(); i > 1; --i) element->RemoveLeader(i);
    const KOVIDrwLeader_var leader = element->GetLeader(1);
    const KOVIDrwEltWithLeader_var branches = leader;
    if (!KOVCheckHandle(leader) || !KOVCheckHandle(branches)) return E_UNEXPECTED;
    for (int i = branches->GetNbLeader(); i >= 1; --i) branches->RemoveLeader(i);

    const KOVMathPoint2D& head = *instantiation_.position;
    const KOVMathVector2D offset = head - leader->GetPoint(1);
    leader->SetPoint(1, head.GetX(), head.GetY());
    for (int i = 2; i <= leader->GetNbPoints(); ++i) {
        const KOVMathPoint2D point = leader->GetPoint(i) + offset;
        leader->SetPoint(i, point.GetX(), point.GetY());
    }
    if (instantiation_.element) leader->SetAssociativePosition(instantiation_.element.GetObject(), {}, {});
    const KOVIDrwAnnotation_var annotation = result_;
    double x = 0, y = 0;
    annotation->GetPosition(x, y);
    annotation->SetPosition(x + offset.GetX(), y + offset.GetY());
    return S_OK;
}

// --- variants

HRESULT KOVAnnIsolateCloningVisitor::PostCloneStep(const KOVBaseUnknown_var& clone)
{
    if (keepNotIsolated_) return S_OK;
    const KOVIAnnIsolate_var isolate = clone;
    if (!isolate) return S_FALSE;
    return KOVCheckSuccess(isolate->Isolate(KOVIsolateFromOtherDocument)) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVAnnLinkedTextTemplateCloningVisitor::PostCloneStep(const KOVBaseUnknown_var& clone)
{
    const KOVIDrwTextTemplate_var text = clone;
    return text ? text->SolveWithLink(value_) : S_FALSE;
}

HRESULT KOVAnnCatalogTextTemplateCloningVisitor::PostCloneStep(const KOVBaseUnknown_var& clone)
{
    const KOVIDrwTextTemplate_var text = clone;
    return text ? text->SolveWithoutLink(value_) : S_FALSE;
}
