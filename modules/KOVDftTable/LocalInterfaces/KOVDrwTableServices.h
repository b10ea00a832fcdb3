#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

struct KOVDrwAnnotationVisuData;

/// What the picture and the geometry of tables are made from.
class KOVDrwTableServices {
public:
    /// Reads what the representation needs to know of a table as an annotation.
    static HRESULT FillVisuData(KOVBaseUnknown* table, KOVDrwAnnotationVisuData& data);
    /// The points that leaders of a table can end at. The corners are given as lower left, lower right, upper left,
    /// upper right, and come out counter-clockwise from the lower left. With the sides follow, the same way round, the
    /// middle of each row and column and the lines between them. Only the proportions of the sizes count: the corners
    /// may be scaled, turned or mirrored. Anything but four corners gives no points.
    static HRESULT ComputeFramePoints(const KOVListValKOVMathPoint2D& corners, const KOVRawColldouble& rowHeights,
                                      const KOVRawColldouble& columnWidths, bool withSides,
                                      KOVListValKOVMathPoint2D& points);
};
