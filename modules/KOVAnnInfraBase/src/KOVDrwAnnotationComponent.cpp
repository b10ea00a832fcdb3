#include "KOVDrwAnnotationComponent.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVAnnLeaderFactory.h"
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnStoredValues.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIAnnPrivateModel.h"
#include "KOVIContainer.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVNewFeature.h"

namespace Keys = KOVKeySetDraftCatalog;

namespace {

constexpr const char* TextBoxDisplay = "DisplayModeTextBox";

bool IsTextBoxDisplay(int mode) { return mode == KOVShowValue || mode == KOVShowGlobalBox || mode == KOVShowNothing; }

/// Entry of a list of features; null outside the list.
KOVISpecObject_var GetEntry(KOVBaseUnknown* feature, const KOVISpecAttrKey* list, int position)
{
    KOVISpecAttrAccess_var attributes(feature);
    if (!KOVCheckHandle(attributes) || position < 1) return nullptr;
    return attributes->GetSpecObject(list, position);
}

int GetSize(KOVBaseUnknown* feature, const KOVISpecAttrKey* list)
{
    KOVISpecAttrAccess_var attributes(feature);
    return KOVCheckHandle(attributes) ? attributes->GetListSize(list) : 0;
}

HRESULT Append(KOVBaseUnknown* feature, const KOVISpecAttrKey* list, const KOVISpecObject_var& entry)
{
    return KOVWriteAttribute(feature, list, entry);
}

KOVIContainer_var GetContainerOf(KOVBaseUnknown* feature)
{
    KOVISpecObject_var spec(feature);
    if (!KOVCheckHandle(spec)) return nullptr;
    KOVIContainer_var container = spec->GetFeatContainer();
    return KOVCheckHandle(container) ? container : nullptr;
}

} // namespace

HRESULT KOVDrwAnnotationComponent::SetOrientationReference(int reference)
{
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const auto key = Keys::DrwAnnotationComponentOrientationReference;
    if (!attributes->HasValue(key) || attributes->GetInteger(key) != reference) attributes->SetInteger(key, reference);
    return S_OK;
}

HRESULT KOVDrwAnnotationComponent::GetOrientationReference(int& reference)
{
    reference = 1;
    if (Failed(DoCheckScreenMeaningfull())) return KOV_S_NOTHANDLED;
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    KOVIDrwAssociativeOrientation_var associated;
    GetAssociativeOrientation(associated);
    if (!associated) reference = attributes->GetInteger(Keys::DrwAnnotationComponentOrientationReference);
    return S_OK;
}

int KOVDrwAnnotationComponent::GetOrientationReference()
{
    int reference = 1;
    return KOVCheckSuccess(GetOrientationReference(reference)) ? reference : 1;
}

void KOVDrwAnnotationComponent::SetGlobalTextStyle(const KOVIDrwTextStyle_var&) { KOVCheckMessage("Not supported"); }

KOVIDrwTextStyle_var KOVDrwAnnotationComponent::GetGlobalTextStyle()
{
    KOVCheckMessage("Not supported");
    return nullptr;
}

void KOVDrwAnnotationComponent::SetGlobalFrame(const KOVIDrwAnnFrame_var& frame)
{
    if (frame && frame.IsNull()) return; // it was deleted; a null one takes the frame away
    KOVTakeComponent(this, Keys::DrwAnnotationComponentGlobalTextFrame, frame);
}

KOVIDrwAnnFrame_var KOVDrwAnnotationComponent::GetGlobalFrame()
{
    return KOVGetAttribute<KOVIDrwAnnFrame_var>(this, Keys::DrwAnnotationComponentGlobalTextFrame);
}

HRESULT KOVDrwAnnotationComponent::SetTextBoxDisplay(KOVDftTextBoxDisplay mode)
{
    return IsTextBoxDisplay(mode) ? KOVWriteInteger(this, TextBoxDisplay, mode) : E_FAIL;
}

HRESULT KOVDrwAnnotationComponent::GetTextBoxDisplay(KOVDftTextBoxDisplay& mode)
{
    mode = KOVShowValue;
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const int stored = attributes->GetInteger(attributes->GetAttrKey(TextBoxDisplay));
    if (IsTextBoxDisplay(stored)) mode = KOVDftTextBoxDisplay(stored);
    return S_OK;
}

HRESULT KOVDrwAnnotationComponent::GetFrameBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3,
                                               KOVMathPoint2D& p4)
{
    KOVIDrwAnnotationComponent_var component(this);
    if (!KOVCheckHandle(component)) return E_UNEXPECTED;
    component->GetTextBox(p1, p2, p3, p4);
    return S_OK;
}

// --- plane leaders

namespace {

/// The text of a cell has no leaders of its own, its table has them.
bool IsCell(const KOVISpecObject_var& annotation) { return annotation && KOVIDrwTable_var(annotation->GetFather()); }

} // namespace

KOVIDrwLeader_var KOVDrwAnnotationComponent::GetLeader(int leader)
{
    return GetEntry(this, Keys::DrwAnnotationComponentLeaderList, leader);
}

int KOVDrwAnnotationComponent::GetNbLeader() { return GetSize(this, Keys::DrwAnnotationComponentLeaderList); }

void KOVDrwAnnotationComponent::AddLeader(const KOVIDrwLeader_var& leader)
{
    if (!IsAReferenceForProxy() && !IsCell(this)) KOVTakeLeader(this, Keys::DrwAnnotationComponentLeaderList, leader);
}

HRESULT KOVDrwAnnotationComponent::AddLeader(int anchor, const KOVMathPoint2D& point, KOVSymbolType symbol,
                                             KOVIDrwLeader_var& leader)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    if (IsCell(this)) return E_NOTIMPL;
    const KOVIContainer_var container = GetContainerOf(this);
    if (!container) return E_UNEXPECTED;

    bool extended = true;
    if (Succeeded(GetExtendedLeaderAnchorPointsAvailability(extended)) && !extended) anchor = 0;
    KOVNewFeature made(KOVAnnLeaderFactory::CreateLeader(container, anchor, point.GetX(), point.GetY(), symbol));
    if (!KOVCheckHandle(made.Get())) return E_UNEXPECTED;
    AddLeader(made.Get());
    leader = made.Keep();
    return S_OK;
}

void KOVDrwAnnotationComponent::RemoveLeader(int leader)
{
    KOVDeleteEntry(this, Keys::DrwAnnotationComponentLeaderList, leader);
}

void KOVDrwAnnotationComponent::RemoveLeader(const KOVIDrwLeader_var& leader)
{
    if (!KOVCheckHandle(leader)) return;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes) ||
        !attributes->GetPositionInList(Keys::DrwAnnotationComponentLeaderList, KOVISpecObject_var(leader)))
        return;
    KOVIAnnAssociativityManager_var manager(leader);
    if (!KOVCheckHandle(manager)) return;
    if (!KOVCheckSuccess(manager->RemoveAssociativePosition())) return;
    if (!KOVCheckSuccess(manager->RemoveAssociativeOrientation())) return;
    attributes->RemoveSpecObject(Keys::DrwAnnotationComponentLeaderList, leader);
}

HRESULT KOVDrwAnnotationComponent::SetExtendedLeaderAnchorPointsAvailability(bool) { return E_NOTIMPL; }

HRESULT KOVDrwAnnotationComponent::GetExtendedLeaderAnchorPointsAvailability(bool& available)
{
    available = false;
    return KOV_S_NOTHANDLED;
}

HRESULT KOVDrwAnnotationComponent::IsBlankingLeaderOnBBoxActive(bool& active)
{
    KOVISpecAttrAccess_var attributes(this);
    const auto key = Keys::DrwAnnotationComponentLeaderBlankingBBx;
    active = !attributes || !attributes->HasValue(key) || attributes->GetInteger(key) != 0;
    return S_OK;
}

HRESULT KOVDrwAnnotationComponent::SetBlankingLeaderOnBBoxMode(bool active)
{
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVISpecAttrKey* key = attributes->GetAttrKey("LeaderBlankingBBx");
    if (!key) return KOV_S_NOTHANDLED;
    attributes->SetInteger(key, active);
    return S_OK;
}

KOVMathPoint2D KOVDrwAnnotationComponent::GetLeaderAnchorPoint(int anchor)
{
    KOVListValKOVMathPoint2D points;
    KOVRawCollint kinds;
    GetLeaderAnchorPoints(points, kinds);
    return points.GetAt(anchor);
}

HRESULT KOVDrwAnnotationComponent::GetAnchorDeltas(KOVRawColldouble& deltas)
{
    KOVIAnnLeadersAnchor_var anchors(this);
    if (!KOVCheckHandle(anchors)) return E_UNEXPECTED;
    KOVListValKOVBaseUnknown_var list;
    const HRESULT result = anchors->GetLeaderAnchorList(list);
    if (!KOVCheckSuccess(result)) return E_UNEXPECTED;
    for (const KOVBaseUnknown_var& entry : list)
        if (auto* anchor = KOVSysDynamicCast<KOVAnnLeaderAnchor>(entry.GetObject())) deltas.Append(anchor->GetDelta());
    return result;
}

HRESULT KOVDrwAnnotationComponent::GetAnchorDeltasAndVectors(KOVRawColldouble&, KOVListValKOVMathDirection2D&)
{
    return E_NOTIMPL;
}

// --- leaders in space

KOVIAnn3DLeader_var KOVDrwAnnotationComponent::Get3DLeader(int leader)
{
    return GetEntry(this, Keys::DrwAnnotationComponent3DLeaderList, leader);
}

int KOVDrwAnnotationComponent::GetNb3DLeader() { return GetSize(this, Keys::DrwAnnotationComponent3DLeaderList); }

HRESULT KOVDrwAnnotationComponent::Add3DLeader(int anchor, const KOVMathPoint& point, KOVIAnn3DLeader_var& leader,
                                               KOVSymbolType symbol)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    if (IsCell(this)) return E_NOTIMPL;
    const KOVIContainer_var container = GetContainerOf(this);
    if (!container) return E_UNEXPECTED;
    KOVNewFeature made(
        KOVAnnLeaderFactory::Create3DLeader(container, anchor, point.GetX(), point.GetY(), point.GetZ(), symbol));
    if (!made) return E_FAIL;
    KOVGiveLook(this, made.Get());
    const HRESULT result = Append(this, Keys::DrwAnnotationComponent3DLeaderList, made.Get());
    if (Succeeded(result)) leader = made.Keep();
    return result;
}

void KOVDrwAnnotationComponent::Remove3DLeader(int leader)
{
    KOVDeleteEntry(this, Keys::DrwAnnotationComponent3DLeaderList, leader);
}

HRESULT KOVDrwAnnotationComponent::DoCheckScreenMeaningfull()
{
    KOVIAnn2DPresentationContext_var context;
    Get2DPresentationContext(context);
    if (!context) return S_OK;
    if (!context->IsSheetOrientationActive()) return E_FAIL;

    int option = -1;
    context->GetIntegerOption2(option);
    if (option != KOVSheetOrientationByAnnotation) return S_OK;
    KOVIAnnPrivateModel_var model(this);
    return model && model->IsSheetOrientationActive() ? S_OK : E_FAIL;
}

bool KOVDrwAnnotationComponent::IsAReferenceForProxy() { return false; }
