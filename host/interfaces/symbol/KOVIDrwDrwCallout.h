#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwDrwCallout);

/// The mark of a callout that draws itself.
class KOVIDrwDrwCallout : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwDrwCallout, KOVBaseUnknown)
};
