#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwExtensionLineSupport);

/// The mark of an element that an extension line may start from.
class KOVIDrwExtensionLineSupport : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwExtensionLineSupport, KOVBaseUnknown)
};
