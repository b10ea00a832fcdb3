#pragma once
#include "KOVInterface.h"
#include "KOVMathTransformation2D.h"

KOV_DECLARE_HANDLE(KOVIAnnDrawnUnits);

/// How large an annotation is drawn and how it is turned, for what keeps its place beside it.
class KOVIAnnDrawnUnits : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDrawnUnits, KOVBaseUnknown)
public:
    /// A millimetre along the annotation and one up from there, in the coordinates of what it lies in.
    virtual KOVMath2x2Matrix GetDrawnUnits() = 0;
};
