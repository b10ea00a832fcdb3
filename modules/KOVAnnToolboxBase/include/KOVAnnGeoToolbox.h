#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

class KOVAnnConfiguration;

/// Kinds of annotation tolerances, numbered like the drawing's.
enum KOVAnnToleranceType : int {};

/// The drawing's tolerance of the same kind; 0 for a kind that there isn't.
double GetAnnTolerance(KOVAnnToleranceType kind);

class KOVAnnGeoToolbox {
public:
    /// Where a segment, given as x and y of A and then of B, first meets a piece of drawing geometry on the way from B
    /// to A. Without a crossing the squared distance is 333333.
    static bool IntersectSegmentWithGeo(const double* segment, const KOVBaseUnknown_var& geometry,
                                        double& squaredDistance, KOVMathPoint2D& crossing);
};

class KOVAnnMathToolbox {
public:
    /// S_OK when the lines coincide, with their points at parameter 0 and 1 near each other; S_FALSE when not; E_FAIL
    /// when the configuration does not know the test.
    static HRESULT AreIdenticalLines(const KOVMathLine2D& first, const KOVMathLine2D& second,
                                     const KOVAnnConfiguration& configuration);
    /// Mode 1 compares the angle, any other mode as the host does.
    static bool AreVectorsParallel(const KOVMathVector2D& u, const KOVMathVector2D& v, int mode);
};
