#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnShape3DVisu);
KOV_DECLARE_HANDLE(KOVRep);

/// A shape with a representation in space.
class KOVIAnnShape3DVisu : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnShape3DVisu, KOVBaseUnknown)
public:
    virtual KOVRep_var BuildShape3DRep() = 0;
};

template <class C, class I = KOVIAnnShape3DVisu> class TIEKOVIAnnShape3DVisu : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVRep_var BuildShape3DRep() override { return this->implementation_->BuildShape3DRep(); }
};
