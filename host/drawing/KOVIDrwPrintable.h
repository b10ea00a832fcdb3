#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwPrintable);
KOV_DECLARE_HANDLE(KOVRep);

/// The representation of an element for the drawing's own print and for pictures of it.
class KOVIDrwPrintable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwPrintable, KOVBaseUnknown)
public:
    virtual KOVRep_var BuildPrintableRep() = 0;
};

template <class C, class I = KOVIDrwPrintable> class TIEKOVIDrwPrintable : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVRep_var BuildPrintableRep() override { return this->implementation_->BuildPrintableRep(); }
};
