/*
 * Answers for a 2D symbol where it stands, how large its boxes are and where leaders may end.
 * Boxes and anchor points take the same path: the symbol's representation gives a box and a
 * placement, a KOVAnnExtent joins them, and the extent hands out corners or points. The symbol's
 * version picks the rule in several methods, so symbols of older versions keep their earlier
 * answers. The angle setters leave the storing to the base adapter and only see to it that the
 * content is placed again.
 */
#include "KOVEAnn2DSymbolAnnotation.h"
#include "KOVAnn2DSymbolToolbox.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnExtent.h"
#include "KOVAnnotVersions.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwStandard.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVSymbolLeaders.h"
#include "KOVSymbolMaster.h"
#include "KOVVisManager.h"

namespace {

/// The box of the frame around a symbol; false when there is none.
bool FindFrameBox(const KOVDrwCpxText2DBagRep& rep, int version, KOVDrwFrameType frameType, KOV2DBoundingBox& box)
{
    // Below SymbolMasterFrame the type handed in by the caller decides whether there is a frame;
    // from that version on the frame's own type does. `box` is written only when the answer is
    // true.
    const KOVDrwAnnFrameRep_var frame = rep.GetFrameRep();
    if (!frame || (version < KOVSince::SymbolMasterFrame ? frameType : frame->GetType()) == KOVFrameNone) return false;
    box = frame->GetBoundingRect();
    return true;
}

HRESULT ReadVersion(KOVBaseUnknown* symbol, int& version)
{
    version = 0;
    const KOVIAnnSymbolModel_var model(symbol);
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    model->GetVersion(version);
    return S_OK;
}

} // namespace

// --- angle

HRESULT KOVEAnn2DSymbolAnnotation::SetOrientation(double angle)
{
    // The angle is read back after the call instead of being compared with the argument, so what
    // counts is the value really in force, also when the adapter fails.
    const double before = GetOrientation();
    const HRESULT result = KOVDrwAnnotationAdapter::SetOrientation(angle);
    if (GetOrientation() != before) PlaceContentAnew();
    return result;
}

HRESULT KOVEAnn2DSymbolAnnotation::SetOrientationReference(int reference)
{
    const int before = GetOrientationReference();
    const HRESULT result = KOVDrwAnnotationAdapter::SetOrientationReference(reference);
    if (GetOrientationReference() != before) PlaceContentAnew();
    return result;
}

void KOVEAnn2DSymbolAnnotation::PlaceContentAnew()
{
    // Reached only after a real change of angle or reference.
    shownWith_ = {};
    KOVVisManager::MarkOutdated(this);
}

// --- boxes

void KOVEAnn2DSymbolAnnotation::GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3,
                                           KOVMathPoint2D& p4)
{
    // Without a representation the extent keeps its default state, and the corners are taken from
    // that.
    KOVAnnExtent extent;
    KOVDrwFrameType frameType = KOVFrameNone;
    if (const KOVDrwCpxText2DBagRep_var rep = KOVAnn2DSymbolToolbox::GiveSymbolRep(this, frameType)) {
        KOVIAnn2DPresentationContext_var context;
        Get2DPresentationContext(context);
        extent = {rep->GetBoundingRect(false), KOVGetPlacement(*rep, context)};
    }
    extent.GetCorners(p1, p2, p3, p4);
}

HRESULT KOVEAnn2DSymbolAnnotation::GetFrameBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3,
                                               KOVMathPoint2D& p4)
{
    int version = 0;
    if (Failed(ReadVersion(this, version))) return E_UNEXPECTED;
    // GetTextBox returns nothing, so the comma supplies the S_OK. Before SymbolFrameBox the frame
    // box is simply the text box.
    if (version < KOVSince::SymbolFrameBox) return GetTextBox(p1, p2, p3, p4), S_OK;

    KOVAnnExtent extent;
    KOVDrwFrameType frameType = KOVFrameNone;
    if (const KOVDrwCpxText2DBagRep_var rep = KOVAnn2DSymbolToolbox::GiveSymbolRep(this, frameType)) {
        KOVIAnn2DPresentationContext_var context;
        Get2DPresentationContext(context);
        // The placement has to be set before the master's is multiplied in below. The
        // representation's placement is the left factor, as in GetLeaderAnchorPoints.
        extent.placement = KOVGetPlacement(*rep, context);
        const bool isFramed = FindFrameBox(*rep, version, frameType, extent.box);
        KOVMathTransformation2D master;
        // Three sources in falling order: the drawn frame, the box of the master, the
        // representation's own bounding box. Only the master's box comes with a transformation of
        // its own.
        if (!isFramed && Succeeded(KOVAnn2DSymbolToolbox::GetMasterBox(this, master, extent.box)))
            extent.placement = extent.placement * master;
        else if (!isFramed)
            extent.box = rep->GetBoundingRect(true);
    }
    extent.GetCorners(p1, p2, p3, p4);
    return S_OK;
}

// --- leaders

HRESULT KOVEAnn2DSymbolAnnotation::GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds)
{
    KOVIDrwStandard_var standard;
    KOVUnicodeString name;
    if (Failed(KOVGetNamedStandard(this, standard, name))) return E_UNEXPECTED;
    // The lists are emptied only once a standard is found: E_UNEXPECTED leaves the caller's lists
    // as they were, whereas E_FAIL below returns them empty.
    points.RemoveAll();
    kinds.RemoveAll();

    KOVDrwFrameType frameType = KOVFrameNone;
    const KOVDrwCpxText2DBagRep_var rep = KOVAnn2DSymbolToolbox::GiveSymbolRep(this, frameType);
    if (!rep) return E_FAIL;
    bool isExtended = false;
    GetExtendedLeaderAnchorPointsAvailability(isExtended);
    // The sign tells the functions below whether extended anchor points are available. Extended, a
    // symbol without a frame counts as KOVFrameRectangle; not extended, a rectangle is passed as
    // -KOVFrameRectangle.
    const int frame = !isExtended ? -frameType : frameType == KOVFrameNone ? KOVFrameRectangle : frameType;
    KOVIAnn2DPresentationContext_var context;
    Get2DPresentationContext(context);
    KOVAnnExtent extent = KOVGetExtentForLeaders(this, *rep, KOVFindMasterRep(this, rep->GetContentRep()), frame, name);
    extent.placement = KOVGetPlacement(*rep, context) * extent.placement;
    extent.AppendAnchorPoints(KOVGetAnchorPoints(this, extent, standard, name, frame), points, kinds);
    return S_OK;
}

HRESULT KOVEAnn2DSymbolAnnotation::GetAnchorDeltasAndVectors(KOVRawColldouble& deltas,
                                                             KOVListValKOVMathDirection2D& vectors)
{
    int version = 0;
    KOVDrwAnnotVersioningToolbox::GetVersionNumber(this, version);
    KOVMathTransformation2D placement;
    if (const KOVAnnPlacedBagRep_var master = KOVGetMasterRep(this)) master->ComputeContextToLocalTransfo(placement);
    // Version 0 is replaced by UnversionedSymbol before the deltas are listed. Without a master
    // the placement stays as constructed.
    return KOVListAnchorDeltas(this, version == 0 ? KOVSince::UnversionedSymbol : version, placement.GetMatrix(),
                               deltas, vectors);
}

HRESULT KOVEAnn2DSymbolAnnotation::SetExtendedLeaderAnchorPointsAvailability(bool extended)
{
    return KOVDrwEltWithLeaderToolbox::SetExtendedLeaderAnchorPointsAvailability(this, extended);
}

HRESULT KOVEAnn2DSymbolAnnotation::GetExtendedLeaderAnchorPointsAvailability(bool& extended)
{
    // The attribute stores the opposite of what is asked: true there gives `extended` false.
    // `extended` is written even when reading fails, so callers that ignore the result still get a
    // value.
    bool onlyStandard = false;
    const HRESULT result = KOVReadAttribute(this, KOVKeySetDraftCatalog::DrwAnnotationComponentLeaderStd, onlyStandard);
    extended = !onlyStandard;
    return result;
}

HRESULT KOVEAnn2DSymbolAnnotation::IsBlankingLeaderOnBBoxActive(bool& active)
{
    active = false;
    int version = 0;
    if (Failed(ReadVersion(this, version))) return E_UNEXPECTED;
    // Older symbols answer false with S_OK, and the adapter isn't asked at all.
    return version < KOVSince::SymbolsBlankLeaders ? S_OK
                                                   : KOVDrwAnnotationAdapter::IsBlankingLeaderOnBBoxActive(active);
}
