#pragma once
#include "KOVDibTolerances.h"
#include "KOVInterface.h"
#include "KOVMath2D.h"

class KOVAnnConfiguration;

/// Kinds of annotation tolerances, numbered like the drawing's.
enum KOVAnnToleranceType : int {
    KOVAnnFarLimit = DibFarLimit,
    KOVAnnLength = DibLength,
    KOVAnnRatio = DibRatio,
    KOVAnnAngle = DibAngle,
};

/// The drawing's tolerance of the same kind; 0 for a kind that there isn't.
double GetAnnTolerance(KOVAnnToleranceType kind);

/// Where leaders meet the geometry of a drawing.
class KOVAnnGeoToolbox {
public:
    /// Where a segment first meets a piece of drawing geometry on the way from its second point to the first, and the
    /// squared distance from the second point: 333333 when they don't meet. All are in the same coordinates. Of shapes
    /// without lines and arcs the box counts; arcs of ellipses are never met.
    static bool IntersectSegmentWithGeo(const KOVMathPoint2D& first, const KOVMathPoint2D& second,
                                        const KOVBaseUnknown_var& geometry, double& squaredDistance,
                                        KOVMathPoint2D& crossing);
};

/// Comparisons that newer configurations make otherwise than older ones.
class KOVAnnMathToolbox {
public:
    /// S_OK when the lines coincide, with their points at parameter 0 and 1 near each other; S_FALSE when not; E_FAIL
    /// when the configuration does not know the test.
    static HRESULT AreIdenticalLines(const KOVMathLine2D& first, const KOVMathLine2D& second,
                                     const KOVAnnConfiguration& configuration);
    /// Mode 1 compares the angle, any other mode as the host does.
    static bool AreVectorsParallel(const KOVMathVector2D& u, const KOVMathVector2D& v, int mode);
};
