// Where a text lies in its view, and what moves with it.
#include "KOVAnnExtent.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTextAdapter.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnElementWithShapes.h"
#include "KOVIDftBalloon.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVISpecObject.h"
#include "KOVPlacement.h"

namespace {

/// Measures a text as it is drawn; with the name of a standard, the frame that it has around it. Without frame, leaders
/// have a line of its box to end at, where the standard wants them.
KOVAnnExtent Measure(KOVDrwTextAdapter& adapter, const KOVUnicodeString* standard, KOVDrwFrameType& frame,
                     bool forLeaders = false)
{
    frame = KOVFrameNone;
    const KOVIDrwText_var text(&adapter);
    if (!KOVCheckHandle(text)) return {};
    const KOVDrwCpxText2DBagRep_var rep = KOVDftTextToolbox::BuildTextRep(text, frame);
    if (!rep) return {};
    KOVIAnn2DPresentationContext_var context;
    adapter.Get2DPresentationContext(context);
    const bool hasFrame = standard && (frame != KOVFrameNone || forLeaders);
    return {hasFrame ? KOVGetBoxForLeaders(*rep, frame, *standard) : rep->GetBoundingRect(false),
            KOVGetPlacement(*rep, context), KOVGetFrameEndLength(*rep)};
}

/// The box of a text where its table has it. False for other texts, and for a cell that isn't seen.
bool MeasureInTable(KOVDrwTextAdapter& text, KOVAnnExtent& extent)
{
    const KOVISpecObject_var table = KOVISpecObject_var(&text)->GetFather();
    const KOVI2DGeoVisu_var shown = KOVIDrwTable_var(table) ? table : nullptr, visu(&text);
    if (!shown || !visu) return false;
    shown->GiveRep();
    const KOVRep_var rep = visu->GiveRep();
    const auto* const letters = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject());
    if (!letters) return false;
    KOV3x3Matrix matrix = letters->GetMatrix();
    const KOV2DBagRep* bag = letters;
    while (!(bag->GetIdentificator().GetId() == table)) {
        if (bag->GetParents().IsEmpty()) return false;
        bag = bag->GetParents()[1];
        matrix = bag->GetMatrix() * matrix;
    }
    extent.box = letters->GetBoundingRect(false);
    extent.placement = KOVToTransformation(matrix);
    return true;
}

} // namespace

void KOVDrwTextAdapter::GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4)
{
    KOVDrwFrameType frame;
    KOVAnnExtent extent;
    if (!MeasureInTable(*this, extent)) extent = Measure(*this, nullptr, frame);
    extent.GetCorners(p1, p2, p3, p4);
}

HRESULT KOVDrwTextAdapter::GetFrameBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4)
{
    KOVIDrwStandard_var standard;
    KOVUnicodeString name;
    if (Failed(KOVGetNamedStandard(this, standard, name))) return E_UNEXPECTED;
    KOVDrwFrameType frame;
    KOVAnnExtent extent;
    if (!MeasureInTable(*this, extent)) extent = Measure(*this, &name, frame);
    extent.GetCorners(p1, p2, p3, p4);
    return S_OK;
}

// --- leaders

HRESULT KOVDrwTextAdapter::GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds)
{
    KOVIDrwStandard_var standard;
    KOVUnicodeString name;
    if (Failed(KOVGetNamedStandard(this, standard, name))) return E_UNEXPECTED;
    points.RemoveAll();
    kinds.RemoveAll();

    KOVDrwFrameType frameType;
    const KOVAnnExtent extent = Measure(*this, &name, frameType, !KOVIDftBalloon_var(this));
    bool isExtended = false;
    GetExtendedLeaderAnchorPointsAvailability(isExtended);
    const int frame = isExtended ? frameType : -frameType;
    extent.AppendAnchorPoints(KOVGetAnchorPoints(this, extent, standard, name, frame), points, kinds);
    return S_OK;
}

HRESULT KOVDrwTextAdapter::GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors)
{
    int version = 0;
    GetVersion(version);
    return KOVListAnchorDeltas(this, version, {}, deltas, vectors);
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
        if (!leader || !leader->GetAssociativeOrientation()) continue;
        if (const KOVISpecObject_var feature = leader) feature->Build();
    }
    if (const KOVIAnnElementWithShapes_var shapes = this) shapes->UpdateShapes(15);
}
