#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftDatumFeature);

/// The mark of a datum feature, which the application draws.
class KOVIDftDatumFeature : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftDatumFeature, KOVBaseUnknown)
};
