#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"
#include "KOVMath3D.h"

KOV_DECLARE_HANDLE(KOVIAnnGeometryOperatorsForDrwLeader);

/// Finds the witness lines that a leader needs.
class KOVIAnnGeometryOperatorsForDrwLeader : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnGeometryOperatorsForDrwLeader, KOVBaseUnknown)
public:
    /// For each point on the plane, the line in space to the geometries, and a flag: 0 when no line is needed.
    virtual HRESULT ComputeWitnessLines(const KOVListValKOVMathPoint2D& points, const KOVMathPlane& plane,
                                        const KOVListValKOVBaseUnknown_var& geometries, KOVListValKOVMathPoint& starts,
                                        KOVListValKOVMathPoint& ends, KOVRawCollint& needed) = 0;
};
