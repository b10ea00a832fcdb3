#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwTextStyle);

/// A style for a whole text. Annotations take none: what gives one answers null.
class KOVIDrwTextStyle : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwTextStyle, KOVBaseUnknown)
};
