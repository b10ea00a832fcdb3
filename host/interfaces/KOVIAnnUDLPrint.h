#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnUDLPrint);
KOV_DECLARE_HANDLE(KOVRep);

/// Print representations of an annotation.
class KOVIAnnUDLPrint : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnUDLPrint, KOVBaseUnknown)
public:
    virtual KOVRep_var BuildPrintRep() = 0;
    /// For the exchange with other applications.
    virtual KOVRep_var BuildUDLPrintRep() = 0;
};

template <class C, class I = KOVIAnnUDLPrint> class TIEKOVIAnnUDLPrint : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVRep_var BuildPrintRep() override { return this->implementation_->BuildPrintRep(); }
    KOVRep_var BuildUDLPrintRep() override { return this->implementation_->BuildUDLPrintRep(); }
};
