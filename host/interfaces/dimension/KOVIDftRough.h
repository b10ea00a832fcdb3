#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftRough);

/// The mark of a roughness symbol, which the application draws. `examples/Signs.cpp` has such signs as 2D symbols.
class KOVIDftRough : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftRough, KOVBaseUnknown)
};
