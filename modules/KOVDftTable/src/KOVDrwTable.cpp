#include "KOVDrwTable.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnReference.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwTableModel.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVTableLeaders.h"
#include "KOVUpdateRun.h"

namespace Keys = KOVKeySetDraftCatalog;

// --- build

int KOVDrwTable::Build()
{
    const int result = KOVDrwAnnotationAdapter::Build();
    KOVAnnModelToolbox::DispatchModify(this);
    return result;
}

int KOVDrwTable::Update(const KOVBaseUnknown_var& domain)
{
    const KOVIDrwTableModel_var model(this);
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    KOVIDftTableAppExtension_var watcher;
    model->GetApplicativeExtension(watcher);
    if (watcher && watcher->BeforeUpdate()) return S_OK;

    // What the update changes in the cells is part of the table's own change.
    areEventsActive_ = false;
    int result = 0;
    KOVGoesWell([&] { result = KOVDrwAnnotationAdapter::Update(domain); });
    areEventsActive_ = true;
    if (watcher) watcher->AfterUpdate();
    return result;
}

void KOVDrwTable::RemoveComponent(const KOVISpecObject_var& component, int mode)
{
    if (mode == 0) KOVAnnModelToolbox::DispatchDelete(component.GetObject());
    const KOVIDrwSubscriber_var subscriber = component;
    if (subscriber && subscriber->IsConnected()) subscriber->RemoveConnection();
    KOVDrwAnnotationAdapter::RemoveComponent(component, mode);
}

// --- leaders

// Both are read from the picture of the table; without one the points stay as they are.
void KOVDrwTable::GetTextBox(KOVMathPoint2D&, KOVMathPoint2D&, KOVMathPoint2D&, KOVMathPoint2D&) {}
HRESULT KOVDrwTable::GetLeaderAnchorPoints(KOVListValKOVMathPoint2D&, KOVRawCollint&) { return E_FAIL; }

HRESULT KOVDrwTable::SetExtendedLeaderAnchorPointsAvailability(bool available)
{
    const HRESULT result = KOVWriteAttribute(this, Keys::DrwAnnotationComponentLeaderStd, !available);
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(this))
        if (!available && leader && leader->GetStoredAnchorPoint() > KOVNbTableCorners) leader->SetAnchorPoint(0);
    return result;
}

HRESULT KOVDrwTable::GetExtendedLeaderAnchorPointsAvailability(bool& available)
{
    bool isStandard = false;
    const HRESULT result = KOVReadAttribute(this, Keys::DrwAnnotationComponentLeaderStd, isStandard);
    available = !isStandard;
    return result;
}

HRESULT KOVDrwTable::GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors)
{
    const KOVIAnnLeadersAnchor_var anchors(this);
    KOVListValKOVBaseUnknown_var all;
    if (!KOVCheckHandle(anchors) || !KOVCheckSuccess(anchors->GetLeaderAnchorList(all))) return E_UNEXPECTED;
    for (const KOVBaseUnknown_var& each : all)
        if (const auto* anchor = KOVSysDynamicCast<KOVAnnLeaderAnchor>(each.GetObject())) {
            deltas.Append(anchor->GetDelta());
            vectors.Append(anchor->GetVector());
        }
    return S_OK;
}

bool KOVDrwTable::IsAReferenceForProxy() { return KOVIsReferenceForProxy(this); }
