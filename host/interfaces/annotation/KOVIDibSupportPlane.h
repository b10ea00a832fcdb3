#pragma once
#include "KOVInterface.h"
#include "KOVMath3D.h"

KOV_DECLARE_HANDLE(KOVIDibSupportPlane);

/// A plane in space that annotations and geometry lie in: a view of the model.
class KOVIDibSupportPlane : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibSupportPlane, KOVBaseUnknown)
public:
    virtual KOVMathPlane GetPlane() = 0;
    /// Takes along what lies in it. E_INVALIDARG for directions that span no plane.
    virtual HRESULT SetPlane(const KOVMathPlane& plane) = 0;
};
