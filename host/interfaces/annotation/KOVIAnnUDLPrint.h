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
