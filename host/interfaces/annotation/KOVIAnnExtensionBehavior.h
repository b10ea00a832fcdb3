#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnExtensionBehavior);

/// Says whether the extensions of applications have their say in an annotation.
class KOVIAnnExtensionBehavior : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnExtensionBehavior, KOVBaseUnknown)
public:
    virtual bool AreExtensionsAllowed() = 0;
};
