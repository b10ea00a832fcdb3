#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftElementWithStandard);
KOV_DECLARE_HANDLE(KOVIDrwStandard);

/// An element that follows a drafting standard.
class KOVIDftElementWithStandard : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftElementWithStandard, KOVBaseUnknown)
public:
    /// May succeed without a standard.
    virtual HRESULT GetStandard(KOVIDrwStandard_var& standard) = 0;
};
