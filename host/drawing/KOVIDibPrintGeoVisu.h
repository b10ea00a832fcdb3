#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibPrintGeoVisu);
KOV_DECLARE_HANDLE(KOVRep);

/// The representation of an element on paper, where it differs from that on the screen.
class KOVIDibPrintGeoVisu : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibPrintGeoVisu, KOVBaseUnknown)
public:
    virtual KOVRep_var BuildRep() = 0;
};

template <class C, class I = KOVIDibPrintGeoVisu> class TIEKOVIDibPrintGeoVisu : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVRep_var BuildRep() override { return this->implementation_->BuildRep(); }
};
