#pragma once
#include "KOV2DGeometry.h"
#include "KOVInterface.h"
#include "KOVMathTransformation2D.h"
#include "KOVUnicodeString.h"
#include <optional>

class KOVAnnPlacedBagRep;
class KOVDrwCpxText2DBagRep;
KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);
KOV_DECLARE_HANDLE(KOVIDrwAnnotation);
KOV_DECLARE_HANDLE(KOVIDrwEltWithLeader);
KOV_DECLARE_HANDLE(KOVIDrwStandard);

/// What a text or a symbol covers in its own frame, and where that frame lies in the view or symbol that shows it.
struct KOVAnnExtent {
    KOV2DBoundingBox box{0, 0, 0, 0};
    KOVMathTransformation2D placement{};
    std::optional<float> endLength{}; ///< how far the ends of its frame reach past the corners

    /// The corners where they are shown: lower left, lower right, upper left, upper right of the box.
    void GetCorners(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4) const;
    /// Appends anchor points where they are shown, each as available.
    void AppendAnchorPoints(const KOVListVal<KOVMathPoint2Df>& anchors, KOVListValKOVMathPoint2D& points,
                            KOVRawCollint& available) const;
};

/// Where a representation lies in what shows it.
KOVMathTransformation2D KOVGetPlacement(const KOVAnnPlacedBagRep& rep, const KOVIAnn2DPresentationContext_var& context);
/// The box that leaders end at, for a type of frame.
KOV2DBoundingBox KOVGetBoxForLeaders(const KOVDrwCpxText2DBagRep& rep, int frameType, const KOVUnicodeString& standard);

/// The drafting standard of an annotation with its name; E_UNEXPECTED, and reported, when there is none.
HRESULT KOVGetNamedStandard(const KOVIDrwAnnotation_var& annotation, KOVIDrwStandard_var& standard,
                            KOVUnicodeString& name);
/// How far the ends of a frame reach past the corners of the text.
std::optional<float> KOVGetFrameEndLength(const KOVDrwCpxText2DBagRep& rep);
/// The points around its box that leaders of an element can end at, by the drafting standard and its name.
KOVListVal<KOVMathPoint2Df> KOVGetAnchorPoints(const KOVIDrwEltWithLeader_var& element, const KOVAnnExtent& extent,
                                               const KOVIDrwStandard_var& standard, const KOVUnicodeString& name,
                                               int frameType);
/// The deltas of an annotation's anchor points, in the units of what shows it, and the directions in which leaders
/// leave them, turned by a matrix.
HRESULT KOVListAnchorDeltas(KOVBaseUnknown* annotation, int version, const KOVMath2x2Matrix& matrix,
                            KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors);
