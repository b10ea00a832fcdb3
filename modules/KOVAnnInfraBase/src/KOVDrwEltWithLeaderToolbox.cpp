#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVAnnFrameGeometry.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnPolyline.h"
#include "KOVAnnSpecificLeadersAnchorAdapt.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnDimension.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftComplexText.h"
#include "KOVIDftDatumFeature.h"
#include "KOVIDftDatumTarget.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVLeaderSide.h"
#include "KOVUnicodeString.h"

namespace {

bool IsAmerican(const KOVUnicodeString& standard) { return standard == "ANSI" || standard == "ASME"; }

} // namespace

HRESULT KOVDrwEltWithLeaderToolbox::AddInterruptionsForLeaderBlanking(const KOVListValKOVMathPoint2D& line,
                                                                      KOVRawColldouble& gaps,
                                                                      const KOVListValKOVMathPoint2D& corners,
                                                                      int frameType)
{
    if (line.IsEmpty() || corners.Size() < 3) return E_FAIL;
    const KOVRawColldouble inside = KOVGetStretchesInside(line, KOVGetFrameArea(frameType, corners));
    if (gaps.IsEmpty())
        gaps = inside;
    else
        for (int i = 1; i < inside.Size(); i += 2) KOVMergeGap(gaps, inside[i], inside[i + 1]);
    return S_OK;
}

// --- anchor points

KOVListVal<KOVMathPoint2Df> KOVDrwEltWithLeaderToolbox::GetAvailableLeaderAnchorPoints(
    const KOVIDrwEltWithLeader_var& element, const KOV2DBoundingBox& box, const KOVUnicodeString& standard, float gap,
    int frameType, std::optional<float> endLength)
{
    const KOVMathPoint2Df centre{(box.xmin + box.xmax) / 2, (box.ymin + box.ymax) / 2};
    const bool isDatumFeature = bool(KOVIDftDatumFeature_var(element));
    if (isDatumFeature && frameType <= 0) return {centre};
    if (isDatumFeature || KOVIDftComplexText_var(element) || KOVIAnn2DSymbol_var(element) ||
        KOVIAnnDimension_var(element)) {
        KOVListVal<KOVMathPoint2Df> points =
            KOVGetFrameAnchorPoints(frameType, box, IsAmerican(standard), gap, endLength);
        if (isDatumFeature) points.Append(centre);
        return points;
    }

    auto besideBox = [&](float distance) -> KOVListVal<KOVMathPoint2Df> {
        return {{box.xmin - distance, centre.y}, {box.xmax + distance, centre.y}};
    };
    const KOVIDftBalloon_var balloon = element;
    const KOVIDftDatumTarget_var target = element;
    if (!balloon && target && target->IsMovable()) return besideBox(box.GetWidth() / 2);
    if ((balloon || target) && frameType > 0) return besideBox(0);
    return {centre};
}

void KOVDrwEltWithLeaderToolbox::GetAvailableLdrAncDandV(const KOVIDrwEltWithLeader_var& element, int frameType,
                                                         KOVRawColldouble& deltas,
                                                         KOVListValKOVMathDirection2D& vectors)
{
    constexpr double DefaultDelta = 3;
    const KOVMathDirection2D none(0, 0);
    const bool isText = bool(KOVIDftComplexText_var(element));
    if (deltas.IsEmpty() && !isText) {
        deltas.Append(0);
        vectors.Append(none);
        return;
    }
    if (deltas.IsEmpty()) deltas = {DefaultDelta, DefaultDelta};

    const bool leftAndRight = deltas.Size() == 2 || (isText && frameType < 0);
    KOVListValKOVMathDirection2D found =
        KOVGetFrameAnchorVectors(leftAndRight ? KOVFrameNone : KOVDrwFrameType(std::abs(frameType)));
    const bool isAround = found.Size() > 2, hasCentre = frameType > 0 && KOVIDftDatumFeature_var(element);
    if (isAround && (deltas.Size() == 1 || frameType < 0))
        found = {none};
    else if (deltas.Size() == found.Size() + 1 || ((isAround || hasCentre) && deltas.Size() == 9))
        found.Append(none); // the centre of a datum feature
    vectors.Append(found);
}

// --- end points

HRESULT KOVDrwEltWithLeaderToolbox::AddLeaderEndPointsForTextAndLabel(
    const KOVIDrwEltWithLeader_var& element, int frameType, int anchor, const KOVUnicodeString& standard, float gap,
    const KOVListValKOVMathPoint2D& corners, const KOVRawColldouble& deltas,
    const KOVListValKOVMathDirection2D& vectors, KOVListValKOVMathPoint2D& line, int& shoulder, int& usedAnchor,
    std::optional<float> endLength)
{
    usedAnchor = anchor;
    shoulder = 0;
    if (line.IsEmpty() || anchor < 0 || anchor > vectors.Size() || vectors.Size() > deltas.Size() ||
        (corners.Size() != 2 && corners.Size() != 4))
        return E_FAIL;
    const KOV2DBoundingBox box{float(corners[1].GetX()), float(corners[2].GetX()), float(corners[1].GetY()),
                               float(corners[corners.Size()].GetY())};
    KOVListValKOVMathPoint2D anchors;
    for (const KOVMathPoint2Df& each :
         GetAvailableLeaderAnchorPoints(element, box, standard, gap, frameType, endLength))
        anchors.Append(KOVMathPoint2D(each.x, each.y));
    if (anchors.IsEmpty() || anchors.Size() > vectors.Size()) return S_OK;

    if (anchor < 1 || anchor > anchors.Size()) usedAnchor = KOVFindNearestAnchorPoint(anchors, line[line.Size()]);
    line.Append(anchors[usedAnchor] + vectors[usedAnchor] * deltas[usedAnchor]);
    shoulder = line.Size();

    // The line below a text without frame is part of its leader.
    const bool underlines = frameType == KOVFrameNone && !IsAmerican(standard) && anchors.Size() > 1;
    line.Append(anchors[!underlines ? usedAnchor : usedAnchor == 1 ? 2 : 1]);
    return S_OK;
}

// --- availability

HRESULT KOVDrwEltWithLeaderToolbox::SetExtendedLeaderAnchorPointsAvailability(const KOVIDrwEltWithLeader_var& element,
                                                                              bool extended)
{
    const KOVISpecAttrAccess_var attributes = element;
    if (!KOVCheckHandle(element) || !KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVISpecAttrKey* const key = KOVKeySetDraftCatalog::DrwAnnotationComponentLeaderStd;
    if (!extended && attributes->GetBoolean(key)) return S_OK;
    attributes->SetBoolean(key, !extended);
    if (KOVIAnnLeadersAnchor_var anchors = element)
        anchors->SetLeaderAnchor(-1, new KOVAnnLeaderAnchor(0, KOVAnnLeaderAnchor::DeltaWithoutViewScale, {0, 0}));
    if (!extended) {
        for (const KOVIDrwLeader_var& leader : KOVGetLeaders(element))
            if (leader) leader->SetAnchorPoint(0);
        for (const KOVIAnn3DLeader_var& leader : KOVGet3DLeaders(element))
            if (KOVCheckHandle(leader)) leader->SetAnchorPoint(0);
    }
    KOVMeasureSides(element);
    return S_OK;
}
