#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibX2DGeoVisu);
KOV_DECLARE_HANDLE(KOVRep);

/// The representation of an element in geometry alone, without texts.
class KOVIDibX2DGeoVisu : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibX2DGeoVisu, KOVBaseUnknown)
public:
    virtual KOVRep_var BuildRep() = 0;
};
