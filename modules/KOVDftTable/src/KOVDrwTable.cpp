/*
 * Implements a drawing table as an annotation: its build and update, the removal and moving of its
 * components, and the points where leaders attach. Update wraps that of the base class between the
 * two calls of an application's extension and silences the table's events meanwhile. The leader
 * methods work from the table as it is shown, taking corners and row and column sizes from its
 * KOVDrwTable2DBagRep, so they have nothing to give before it is drawn.
 */
#include "KOVDrwTable.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnExtent.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnReference.h"
#include "KOVDrwTableServices.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwTableModel.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwTable.h"
#include "KOVShownTable.h"
#include "KOVSteps.h"
#include "KOVTableLeaders.h"
#include "LifeCycleObject.h"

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
    // The extension can take over the update: a nonzero answer ends it here with S_OK, and
    // AfterUpdate isn't called.
    if (watcher && watcher->BeforeUpdate()) return S_OK;

    // What the update changes in the cells is part of the table's own change.
    areEventsActive_ = false;
    int result = 0;
    // An error raised in the update is held until End, so that areEventsActive_ is set back first;
    // otherwise the table would stay silent.
    KOVSteps steps;
    steps.Take([&] { KOVGoesWell([&] { result = KOVDrwAnnotationAdapter::Update(domain); }); });
    areEventsActive_ = true;
    if (watcher) steps.Take([&] { watcher->AfterUpdate(); });
    steps.End(); // what a listener raised
    return result;
}

void KOVDrwTable::RemoveComponent(const KOVISpecObject_var& component, int mode)
{
    // Listeners hear of the deletion while the component is still in the table, and its connection
    // is cut before the base class takes it out.
    KOVSteps steps;
    if (mode == KOVDeleted) steps.Take([&] { KOVAnnModelToolbox::DispatchDelete(component.GetObject()); });
    const KOVIDrwSubscriber_var subscriber = component;
    if (subscriber && subscriber->IsConnected()) steps.Take([&] { subscriber->RemoveConnection(); });
    steps.Take([&] { KOVDrwAnnotationAdapter::RemoveComponent(component, mode); });
    steps.End();
}

HRESULT KOVDrwTable::MoveToList(const KOVISpecObject_var& component, const KOVISpecObject_var& target,
                                const KOVISpecAttrKey* targetList)
{
    const KOVISpecAttrKey* const cells = Keys::DrwTableCellList;
    // A cell may only leave for the cell list of another object. Moving it within its own table or
    // to a different kind of list gives E_FAIL; a component that isn't in the cell list goes
    // straight to the base class.
    const bool isForCells = targetList == cells && !(target == this);
    if (!isForCells && KOVISpecAttrAccess_var(this)->GetPositionInList(cells, component)) return E_FAIL;
    return KOVDrwAnnotationAdapter::MoveToList(component, target, targetList);
}

// --- leaders

/// Lower left, lower right, upper left and upper right; none of a table that isn't shown.
KOVListValKOVMathPoint2D KOVDrwTable::GetCorners(const KOVDrwTable2DBagRep_var& rep)
{
    if (!rep || rep->GetChildren().IsEmpty()) return {};
    KOVIAnn2DPresentationContext_var context;
    Get2DPresentationContext(context);
    KOVMathPoint2D p1, p2, p3, p4;
    KOVAnnExtent{rep->GetBoundingRect(false), KOVGetPlacement(*rep, context)}.GetCorners(p1, p2, p3, p4);
    return {p1, p2, p3, p4};
}

void KOVDrwTable::GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4)
{
    const KOVListValKOVMathPoint2D corners = GetCorners(KOVShownTable(this).GetRep());
    // The four points are then left as the caller set them.
    if (corners.IsEmpty()) return;
    p1 = corners[1];
    p2 = corners[2];
    p3 = corners[3];
    p4 = corners[4];
}

HRESULT KOVDrwTable::GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds)
{
    const KOVShownTable shown(this);
    const KOVDrwTable2DBagRep_var& rep = shown.GetRep();
    KOVRawColldouble heights, widths;
    if (!rep || Failed(rep->GetRowDimensionsFromVisu(heights)) || Failed(rep->GetColumnDimensionsFromVisu(widths)))
        return E_FAIL;
    bool withSides = false;
    GetExtendedLeaderAnchorPointsAvailability(withSides);
    KOVDrwTableServices::ComputeFramePoints(GetCorners(rep), heights, widths, withSides, points);
    kinds = KOVRawCollint(points.Size(), 1);
    return S_OK;
}

HRESULT KOVDrwTable::SetExtendedLeaderAnchorPointsAvailability(bool available)
{
    const HRESULT result = KOVWriteAttribute(this, Keys::DrwAnnotationComponentLeaderStd, !available);
    // Without the extended points only the corners remain, so a leader held by a point numbered
    // above KOVNbTableCorners is put on 0; the others keep theirs.
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(this))
        if (!available && leader && leader->GetStoredAnchorPoint() > KOVNbTableCorners) leader->SetAnchorPoint(0);
    return result;
}

HRESULT KOVDrwTable::GetExtendedLeaderAnchorPointsAvailability(bool& available)
{
    bool isStandard = false;
    const HRESULT result = KOVReadAttribute(this, Keys::DrwAnnotationComponentLeaderStd, isStandard);
    // The attribute stores the opposite of what is asked, as
    // SetExtendedLeaderAnchorPointsAvailability writes it.
    available = !isStandard;
    return result;
}

HRESULT KOVDrwTable::GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors)
{
    const KOVIAnnLeadersAnchor_var anchors(this);
    KOVListValKOVBaseUnknown_var all;
    if (!KOVCheckHandle(anchors) || !KOVCheckSuccess(anchors->GetLeaderAnchorList(all))) return E_UNEXPECTED;
    // Both lists grow together, behind whatever they already hold. An anchor of another class is
    // skipped, so positions in them needn't match those in the anchor list.
    for (const KOVBaseUnknown_var& each : all)
        if (const auto* anchor = KOVSysDynamicCast<KOVAnnLeaderAnchor>(each.GetObject())) {
            deltas.Append(anchor->GetDelta());
            vectors.Append(anchor->GetVector());
        }
    return S_OK;
}

bool KOVDrwTable::IsAReferenceForProxy() { return KOVIsReferenceForProxy(this); }
