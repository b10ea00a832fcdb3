#pragma once
#include "KOV2DGeometry.h"
#include "KOVMath2D.h"
#include "KOVMathTransformation2D.h"
#include <optional>

// Where leaders meet the frame of an annotation. Frame types are those of `KOVDrwFrameType`; their sign doesn't matter
// unless said otherwise. All that is given together lies in one frame of reference, whose axes the frame is parallel
// to.

/// What lies inside an outline: everything that is in one of its shapes.
struct KOVFrameArea {
    using Polygon = KOVListValKOVMathPoint2D;
    struct Ellipse {
        KOVMathPoint2D centre;
        double xRadius, yRadius;
    };
    KOVListVal<Polygon> polygons; ///< convex, in either sense
    KOVListVal<Ellipse> ellipses;
};

/// The area of a frame, from three or four corners of its box: lower left, lower right, upper right. More than four are
/// the frame's outline itself. Where there is no frame, leaders along the left or right side of the text stay outside.
KOVFrameArea KOVGetFrameArea(int frameType, const KOVListValKOVMathPoint2D& corners);

/// The stretches of a line that lie in an area, start and end of each in turn, as positions on the line. Each segment
/// has its own, so that one may end where the next starts.
KOVRawColldouble KOVGetStretchesInside(const KOVListValKOVMathPoint2D& line, const KOVFrameArea& area);

/// The points on a frame's outline that leaders end at, at most eight; two for a negative frame type. Without a frame
/// they are the ends of a line that `gap` below underlines the text or, for an American standard, stand off its sides
/// by the gap. Pointed, round and leaning ends reach past the corners by their length, or as far as usual.
KOVListVal<KOVMathPoint2Df> KOVGetFrameAnchorPoints(int frameType, const KOV2DBoundingBox& box, bool american,
                                                    float gap, std::optional<float> endLength = {});

/// The number of the anchor point nearest to a point, 0 without any. Of equally near ones the last counts that lies to
/// the left of the point, or else the first; `right` is where the annotation has its right.
int KOVFindNearestAnchorPoint(const KOVListValKOVMathPoint2D& anchors, const KOVMathPoint2D& point,
                              const KOVMathVector2D& right = KOVMathI2D);
