#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnDetail);

/// Marks a detail: a drawing that others show as a whole.
class KOVIAnnDetail : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDetail, KOVBaseUnknown)
};
