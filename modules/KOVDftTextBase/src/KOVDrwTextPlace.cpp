// Where a text lies in its view, and what moves with it.
#include "KOVAnnLeaderAnchor.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAssProjectingMode.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVDrwTextAdapter.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnElementWithShapes.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIDftBalloon.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwText.h"
#include "KOVISpecObject.h"
#include "KOVMathTransformation2D.h"

namespace {

/// What a text covers in its own frame, and where that lies in the view.
struct Extent {
    KOV2DBoundingBox box{0, 0, 0, 0};
    KOVMathTransformation2D placement;
    KOVDrwFrameType frame = KOVFrameNone;
};

/// Measures a text as it is drawn; with the name of a standard, the frame that it has around it. Without frame, leaders
/// have a line of its box to end at, where the standard wants them.
Extent Measure(KOVDrwTextAdapter& adapter, const KOVUnicodeString* standard, bool forLeaders = false)
{
    Extent extent;
    const KOVIDrwText_var text(&adapter);
    if (!KOVCheckHandle(text)) return extent;
    const KOVDrwCpxText2DBagRep_var rep = KOVDftTextToolbox::BuildTextRep(text, extent.frame);
    if (!rep) return extent;

    KOVIAnn2DPresentationContext_var context;
    adapter.Get2DPresentationContext(context);
    if (context && context->IsInheritedTransformation() == 0)
        rep->ComputeContextToLocalTransfo(extent.placement);
    else
        rep->ComputeTransfo(extent.placement);

    if (!standard || (extent.frame == KOVFrameNone && !forLeaders)) {
        extent.box = rep->GetBoundingRect(false);
        return extent;
    }
    KOVListValKOVMathPoint2D outline;
    rep->GetShapeForLeader(extent.frame, *standard, outline);
    const int size = outline.Size();
    if (size == 2 || size == 4)
        extent.box = {float(outline[1].GetX()), float(outline[2].GetX()), float(outline[1].GetY()),
                      float(outline[size].GetY())};
    return extent;
}

void PlaceCorners(const Extent& extent, KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4)
{
    const KOV2DBoundingBox& box = extent.box;
    p1 = extent.placement * KOVMathPoint2D(box.xmin, box.ymin);
    p2 = extent.placement * KOVMathPoint2D(box.xmax, box.ymin);
    p3 = extent.placement * KOVMathPoint2D(box.xmin, box.ymax);
    p4 = extent.placement * KOVMathPoint2D(box.xmax, box.ymax);
}

HRESULT GetNamedStandard(KOVDrwTextAdapter& text, KOVIDrwStandard_var& standard, KOVUnicodeString& name)
{
    const bool isFound = KOVCheckSuccess(text.GetStandard(standard)) && KOVCheckHandle(standard) &&
                         KOVCheckSuccess(standard->GetName(name));
    return isFound ? S_OK : E_UNEXPECTED;
}

/// How far leaders stay off a text.
double GetLeaderGap(const KOVIDrwStandard_var& standard, const KOVUnicodeString& name, bool isFramed)
{
    const bool isAmerican = name == "ANSI" || name == "ASME", isUnderlined = name == "ISO" || name == "JIS";
    double gap = isAmerican ? 2 : 0;
    const char* const key = isUnderlined ? "Annotation.Text.LeaderVertSpace" : "Annotation.Text.LeaderGap";
    if (!isFramed) KOVAnnModelToolbox::GetStandardValueFromKey(standard, key, gap);
    return gap;
}

/// Lets a leader's side that is aligned with an element end where the text was moved to; the build would take the text
/// back.
void KeepOffset(const KOVIDrwLeader_var& leader, const KOVIDrwAssociativeOrientation_var& orientation)
{
    const KOVMathPoint2D bend = leader->GetPoint(leader->GetNbPoints() >= 2 ? 2 : 0);
    orientation->SetReference(bend, 90);
    orientation->Update();
    KOVListValKOVMathPoint2D points;
    KOVListValKOVMathDirection2D directions;
    if (orientation->GetDirections(points, directions) != S_OK || directions.IsEmpty()) return;
    orientation->SetOffset(directions[1] * (bend - points.GetAt(1)));
}

} // namespace

void KOVDrwTextAdapter::GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4)
{
    PlaceCorners(Measure(*this, nullptr), p1, p2, p3, p4);
}

HRESULT KOVDrwTextAdapter::GetFrameBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4)
{
    KOVIDrwStandard_var standard;
    KOVUnicodeString name;
    if (Failed(GetNamedStandard(*this, standard, name))) return E_UNEXPECTED;
    PlaceCorners(Measure(*this, &name), p1, p2, p3, p4);
    return S_OK;
}

// --- leaders

HRESULT KOVDrwTextAdapter::GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds)
{
    KOVIDrwStandard_var standard;
    KOVUnicodeString name;
    if (Failed(GetNamedStandard(*this, standard, name))) return E_UNEXPECTED;
    points.RemoveAll();
    kinds.RemoveAll();

    const Extent extent = Measure(*this, &name, !KOVIDftBalloon_var(this));
    bool isExtended = false;
    GetExtendedLeaderAnchorPointsAvailability(isExtended);
    const int frame = isExtended ? extent.frame : -extent.frame;
    const float gap = float(GetLeaderGap(standard, name, frame != KOVFrameNone));
    for (const KOVMathPoint2Df& anchor :
         KOVDrwEltWithLeaderToolbox::GetAvailableLeaderAnchorPoints(this, extent.box, name, gap, frame)) {
        points.Append(extent.placement * KOVMathPoint2D(anchor.x, anchor.y));
        kinds.Append(1);
    }
    return S_OK;
}

HRESULT KOVDrwTextAdapter::GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors)
{
    const KOVIAnnLeadersAnchor_var anchors(this);
    if (!KOVCheckHandle(anchors)) return E_UNEXPECTED;
    KOVListValKOVBaseUnknown_var list;
    if (!KOVCheckSuccess(anchors->GetLeaderAnchorList(list))) return E_UNEXPECTED;
    int version = 0;
    GetVersion(version);
    for (const KOVBaseUnknown_var& entry : list) {
        const KOVAnnLeaderAnchor_var anchor(KOVSysDynamicCast<KOVAnnLeaderAnchor>(entry.GetObject()));
        if (!anchor) continue;
        double delta = 0;
        KOVDrwAnnotDeltaValueModesToolbox::GetDeltaWithoutViewScale(this, version, anchor, delta);
        deltas.Append(delta);
        vectors.Append(anchor->GetVector());
    }
    return S_OK;
}

// --- move

void KOVDrwTextAdapter::Move(double dx, double dy)
{
    KOVMathPoint2D position;
    if (!MovePosition(dx, dy, position)) return;
    KOVIDrwAssociativeOrientation_var orientation;
    GetAssociativeOrientation(orientation);
    if (orientation) {
        double angle = 0;
        orientation->GetAngleAtPoint(position, angle);
        ManageOrientableImpact(orientation, position, angle);
        KOVAnnModelToolbox::DispatchModify(this);
    } else {
        AnnounceMove(position);
    }
    DoRefreshGunRep();

    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(this)) {
        const KOVIDrwAssociativeOrientation_var side = leader ? leader->GetAssociativeOrientation() : nullptr;
        if (!side) continue;
        if (side->GetProjectingMode() == KOVAssProjectingAligned) KeepOffset(leader, side);
        if (const KOVISpecObject_var feature = leader) feature->Build();
    }
    if (const KOVIAnnElementWithShapes_var shapes = this) shapes->UpdateShapes(15);
}
