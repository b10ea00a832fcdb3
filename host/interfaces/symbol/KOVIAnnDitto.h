#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIAnnDitto);

/// A ditto, the instance of a detail.
class KOVIAnnDitto : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDitto, KOVBaseUnknown)
public:
    /// Where the detail's x axis goes; the length is the scale.
    virtual HRESULT GetXAxis(KOVMathVector2D& axis) = 0;
};
