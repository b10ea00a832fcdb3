/*
 * Works out where leaders can meet an annotation. Boxes and anchor points are found in the
 * annotation's own frame, and a KOVAnnExtent carries them through its placement afterwards. The
 * free functions supply what that needs: the placement that suits the context, the box, the
 * standard with its name, the frame's end length, and the shifts and directions of the anchors.
 */
#include "KOVAnnExtent.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwStandard.h"

void KOVAnnExtent::GetCorners(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4) const
{
    // The corners go lower left, lower right, upper left, upper right, which is not the order
    // around the box. All four are placed, since a turned box no longer has sides along the axes.
    p1 = placement * KOVMathPoint2D(box.xmin, box.ymin);
    p2 = placement * KOVMathPoint2D(box.xmax, box.ymin);
    p3 = placement * KOVMathPoint2D(box.xmin, box.ymax);
    p4 = placement * KOVMathPoint2D(box.xmax, box.ymax);
}

void KOVAnnExtent::AppendAnchorPoints(const KOVListVal<KOVMathPoint2Df>& anchors, KOVListValKOVMathPoint2D& points,
                                      KOVRawCollint& available) const
{
    for (const KOVMathPoint2Df& anchor : anchors) {
        // Both lists grow together and neither is emptied first, so they must have equal lengths
        // on entry for a flag to match its point.
        points.Append(placement * KOVMathPoint2D(anchor.x, anchor.y));
        available.Append(1);
    }
}

KOVMathTransformation2D KOVGetPlacement(const KOVAnnPlacedBagRep& rep, const KOVIAnn2DPresentationContext_var& context)
{
    KOVMathTransformation2D placement;
    // A context that doesn't hand its transformation down leaves its part out of the placement;
    // without a context the full placement is taken.
    if (context && context->IsInheritedTransformation() == 0)
        rep.ComputeContextToLocalTransfo(placement);
    else
        rep.ComputeTransfo(placement);
    return placement;
}

KOV2DBoundingBox KOVGetBoxForLeaders(const KOVDrwCpxText2DBagRep& rep, int frameType, const KOVUnicodeString& standard)
{
    KOVListValKOVMathPoint2D outline;
    rep.GetShapeForLeader(frameType, standard, outline);
    const int size = outline.Size();
    // Four points are corners, counter-clockwise from the lower left, so the last one has the
    // upper height: (0,0), (40,0), (40,10), (0,10) give x from 0 to 40 and y from 0 to 10. Of two
    // points the last is also the second, so (0,5) and (40,5) give a box without height.
    if (size != 2 && size != 4) return {0, 0, 0, 0};
    return {float(outline[1].GetX()), float(outline[2].GetX()), float(outline[1].GetY()), float(outline[size].GetY())};
}

HRESULT KOVGetNamedStandard(const KOVIDrwAnnotation_var& annotation, KOVIDrwStandard_var& standard,
                            KOVUnicodeString& name)
{
    // Each step needs the one before it, and the first failure ends the chain; `standard` may then
    // already be set although the result is E_UNEXPECTED.
    const bool isFound = KOVCheckHandle(annotation) && KOVCheckSuccess(annotation->GetStandard(standard)) &&
                         KOVCheckHandle(standard) && KOVCheckSuccess(standard->GetName(name));
    return isFound ? S_OK : E_UNEXPECTED;
}

std::optional<float> KOVGetFrameEndLength(const KOVDrwCpxText2DBagRep& rep)
{
    const KOVDrwAnnFrameRep_var frame = rep.GetFrameRep();
    // No value means that there is no frame to measure, which differs from a length of 0.
    return frame ? frame->GetEndLength() : std::nullopt;
}

KOVListVal<KOVMathPoint2Df> KOVGetAnchorPoints(const KOVIDrwEltWithLeader_var& element, const KOVAnnExtent& extent,
                                               const KOVIDrwStandard_var& standard, const KOVUnicodeString& name,
                                               int frameType)
{
    const bool isAmerican = name == "ANSI" || name == "ASME", isUnderlined = name == "ISO" || name == "JIS";
    double gap = isAmerican ? 2 : 0;
    const char* const key = isUnderlined ? "Annotation.Text.LeaderVertSpace" : "Annotation.Text.LeaderGap";
    // Only frame type 0 looks the gap up; any other, negative ones included, keeps 2 for ANSI and
    // ASME and 0 for the rest.
    if (frameType == 0) KOVAnnModelToolbox::GetStandardValueFromKey(standard, key, gap);
    return KOVDrwEltWithLeaderToolbox::GetAvailableLeaderAnchorPoints(element, extent.box, name, float(gap), frameType,
                                                                      extent.endLength);
}

HRESULT KOVListAnchorDeltas(KOVBaseUnknown* annotation, int version, const KOVMath2x2Matrix& matrix,
                            KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors)
{
    const KOVIAnnLeadersAnchor_var anchors(annotation);
    if (!KOVCheckHandle(anchors)) return E_UNEXPECTED;
    KOVListValKOVBaseUnknown_var list;
    if (!KOVCheckSuccess(anchors->GetLeaderAnchorList(list))) return E_UNEXPECTED;
    for (const KOVBaseUnknown_var& entry : list) {
        const KOVAnnLeaderAnchor_var anchor(KOVSysDynamicCast<KOVAnnLeaderAnchor>(entry.GetObject()));
        // Entries of another kind are skipped in both lists, so a delta and its vector share a
        // position, which may differ from that in `list`.
        if (!anchor) continue;
        double delta = 0;
        KOVDrwAnnotDeltaValueModesToolbox::GetDeltaWithoutViewScale(annotation, version, anchor, delta);
        deltas.Append(KOVGetLengthHere(annotation, delta));
        // A 2x2 matrix turns or mirrors the direction but can't shift it.
        vectors.Append(KOVMathDirection2D(matrix * anchor->GetVector()));
    }
    return S_OK;
}
