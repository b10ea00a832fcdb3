#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftGDTModel);

/// What a geometric tolerance keeps about itself.
class KOVIDftGDTModel : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftGDTModel, KOVBaseUnknown)
public:
    /// Request 3 answers the version that decides between old and new rules.
    virtual int GetValue(int request) = 0;
};
