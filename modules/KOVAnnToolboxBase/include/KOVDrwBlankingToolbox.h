#pragma once
#include "KOV2DGeometry.h"
#include "KOVCollections.h"
#include <vector>

/// Outline of an area that an annotation clears behind itself: x0, y0, x1, y1 ..., closed from the last point to the
/// first.
using KOVBlankingPolygon = std::vector<float>;

/// Blanking polygons, in single precision, in the coordinates of the shapes that are given. Refused input is reported
/// and gives an empty polygon.
class KOVDrwBlankingToolbox {
public:
    /// 16 points.
    static KOVBlankingPolygon GetBlankingPolygonFromCircle(KOVMathPoint2Df centre, float radius);
    /// A circle drawn out into a point beside it, on the positive x side unless `side` is negative. 15 points, the
    /// first repeated at the end.
    static KOVBlankingPolygon GetBlankingPolygonFromCircleAndMovable(KOVMathPoint2Df centre, KOVMathPoint2Df movable,
                                                                     float radius, float side);
    /// 32 points; the semi-axes lie along x and y.
    static KOVBlankingPolygon GetBlankingPolygonFromEllipse(KOVMathPoint2Df centre, float xRadius, float yRadius);

    /// Four points around a segment. Mode 0 widens and lengthens it by the offset, 1 widens it, 2 lengthens it.
    static KOVBlankingPolygon GetBlankingPolygonFromLine(KOVMathPoint2Df from, KOVMathPoint2Df to, float offset,
                                                         int mode);
    /// A rectangle, grown by the offset, with half circles in place of its ends. Its corners run clockwise: the first
    /// two bound one end, the others the opposite one. Mode 0 rounds both ends (18 points), 1 the former, 2 the latter
    /// (11 points); any other mode gives a rectangle whose ends stay where they are (4 points).
    static KOVBlankingPolygon GetBlankingPolygonFromOblong(const KOVBlankingPolygon& corners, float offset, int mode);

    /// Moves each edge of a polygon outwards by the offset. Points in line with their neighbours are left out.
    static KOVBlankingPolygon GetBlankingPolygonFromPoints(const KOVBlankingPolygon& points, float offset);
    /// The same for a polygon whose concave points are known, by number from 1: it keeps every point.
    static KOVBlankingPolygon GetBlankingPolygonFromPoints(const KOVBlankingPolygon& points, float offset,
                                                           const KOVRawCollint& concavePoints);

    /// Takes a band out of a polygon: of the given half width, around a point, across a direction. Answers whether it
    /// meets the polygon, and what lies before and behind it; a part that has no point keeps its value.
    static bool SliceBlankingPolygon(const KOVBlankingPolygon& points, KOVMathPoint2Df point,
                                     KOVMathDirection2Df direction, float halfWidth, KOVBlankingPolygon& before,
                                     KOVBlankingPolygon& behind);
};
