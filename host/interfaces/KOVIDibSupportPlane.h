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

template <class C, class I = KOVIDibSupportPlane> class TIEKOVIDibSupportPlane : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVMathPlane GetPlane() override { return this->implementation_->GetPlane(); }
    HRESULT SetPlane(const KOVMathPlane& plane) override { return this->implementation_->SetPlane(plane); }
};
