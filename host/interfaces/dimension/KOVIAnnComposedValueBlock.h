#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnComposedValueBlock);

/// A value block that is made of items, counted from 1.
class KOVIAnnComposedValueBlock : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnComposedValueBlock, KOVBaseUnknown)
public:
    virtual int GetNbItems() = 0;
    virtual KOVBaseUnknown_var GetItem(int number) = 0;
};
