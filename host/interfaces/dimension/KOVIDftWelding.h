#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftWelding);

/// The mark of a welding symbol, which the application draws, as `examples/weld/weld.cpp` does.
class KOVIDftWelding : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftWelding, KOVBaseUnknown)
};
