#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftCoordDimension);

/// The mark of a coordinate dimension, which the application draws.
class KOVIDftCoordDimension : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftCoordDimension, KOVBaseUnknown)
};
