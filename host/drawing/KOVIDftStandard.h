#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftStandard);

/// Marks a drafting standard that texts and styles take symbols and frames from.
class KOVIDftStandard : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftStandard, KOVBaseUnknown)
};
