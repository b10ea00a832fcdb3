#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnDimensionTexts);

/// The texts of a dimension.
class KOVIAnnDimensionTexts : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDimensionTexts, KOVBaseUnknown)
public:
    /// Value block 1 or 2, role 1 to 6; null where there is no text.
    virtual KOVBaseUnknown_var GetText(int valueBlock, int role) = 0;
};
