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
