#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwPrintable);
KOV_DECLARE_HANDLE(KOVRep);

/// An object that can be printed.
class KOVIDrwPrintable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwPrintable, KOVBaseUnknown)
public:
    /// A new representation; the one on the screen stays as it is.
    virtual KOVRep_var BuildPrintableRep() = 0;
};
