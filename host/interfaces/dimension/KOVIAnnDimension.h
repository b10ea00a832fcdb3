#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnDimension);

/// The mark of a dimension.
class KOVIAnnDimension : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDimension, KOVBaseUnknown)
};
