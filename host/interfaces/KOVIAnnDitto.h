#pragma once
#include "KOVInterface.h"

class KOVMathVector2D;
KOV_DECLARE_HANDLE(KOVIAnnDitto);

/// A ditto, the instance of a detail.
class KOVIAnnDitto : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDitto, KOVBaseUnknown)
public:
    /// Where the detail's x axis goes; the length is the scale.
    virtual HRESULT GetXAxis(KOVMathVector2D& axis) = 0;
};

template <class C, class I = KOVIAnnDitto> class TIEKOVIAnnDitto : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT GetXAxis(KOVMathVector2D& axis) override { return this->implementation_->GetXAxis(axis); }
};
