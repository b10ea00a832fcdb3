#pragma once
#include "KOVInterface.h"

class KOVMathPlane;
KOV_DECLARE_HANDLE(KOVIAnnDimensionMdl);

/// The plane of a dimension, where it isn't that of its annotation.
class KOVIAnnDimensionMdl : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDimensionMdl, KOVBaseUnknown)
public:
    virtual bool HasOwnPlane() = 0;
    virtual HRESULT GetOwnPlane(KOVMathPlane& plane) = 0;
};

template <class C, class I = KOVIAnnDimensionMdl> class TIEKOVIAnnDimensionMdl : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    bool HasOwnPlane() override { return this->implementation_->HasOwnPlane(); }
    HRESULT GetOwnPlane(KOVMathPlane& plane) override { return this->implementation_->GetOwnPlane(plane); }
};
