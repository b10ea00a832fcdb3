#pragma once
#include "KOVMath2D.h"
#include "KOVMath3D.h"
#include "KOVRep.h"

struct KOVDrwLeaderAndArrowVisuData;
KOV_DECLARE_HANDLE(KOVIAnn3DLeader);
KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);

/// Leaders in space and the annotation that they belong to. It lies in a plane; where they leave it is computed from
/// its anchor points there.
namespace KOVAnn3DLeaderToolbox {

/// Appends the representations of an annotation's leaders in their order, null for one that can't be drawn. E_FAIL for
/// what has no leaders in space.
HRESULT BuildAnn3DLeaderRep(const KOVBaseUnknown_var& annotation, KOVListValKOVRep_var& reps);

/// Appends where a leader leaves its annotation: the anchor point and, when that has a direction, the end of the
/// shoulder there. Under ISO and JIS, which may be null, the line of a text without frame is underlined from its other
/// end.
HRESULT ComputeStartPoints(const KOVIAnn3DLeader_var& leader, const KOVBaseUnknown_var& annotation,
                           const KOVIDftAnnDataFromStd_var& standard, KOVDrwLeaderAndArrowVisuData& data,
                           KOVListValKOVMathPoint& points);
/// Turns a direction in the annotation's own frame as the annotation is turned in its plane.
void RotateAnchorDirection(const KOVBaseUnknown_var& annotation, KOVMathDirection2D& direction);

} // namespace KOVAnn3DLeaderToolbox
