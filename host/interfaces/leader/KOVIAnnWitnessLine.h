#pragma once
#include "KOVInterface.h"
#include "KOVMath3D.h"

KOV_DECLARE_HANDLE(KOVIAnnWitnessLine);

/// A line in space between a leader's head and the geometry that it points at.
class KOVIAnnWitnessLine : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnWitnessLine, KOVBaseUnknown)
public:
    virtual HRESULT SetPoints(const KOVMathPoint& start, const KOVMathPoint& end) = 0;
    /// Only an active line is shown.
    virtual HRESULT SetState(bool active) = 0;
    /// Whether it is to be shown in space.
    virtual bool IsShape3DCandidate() = 0;
};
