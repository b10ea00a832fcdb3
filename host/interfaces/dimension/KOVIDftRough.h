#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftRough);

/// The mark of a roughness symbol, which the application draws.
class KOVIDftRough : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftRough, KOVBaseUnknown)
};
