#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibUDLVisu);
KOV_DECLARE_HANDLE(KOVRep);

/// The representation that stands for an element while its UDL object draws it.
class KOVIDibUDLVisu : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUDLVisu, KOVBaseUnknown)
public:
    virtual KOVRep_var BuildRep() = 0;
};

template <class C, class I = KOVIDibUDLVisu> class TIEKOVIDibUDLVisu : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVRep_var BuildRep() override { return this->implementation_->BuildRep(); }
};
