#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftStandard);
KOV_DECLARE_HANDLE(KOVIDftElementWithStandard);
KOV_DECLARE_HANDLE(KOVIDrwStandard);

/// The drafting standard as its styles see it.
class KOVIDftStandard : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftStandard, KOVBaseUnknown)
public:
    /// What the standard says about symbols and frames, a `KOVIDftAnnDataFromStd`; null when nobody gives it.
    virtual KOVBaseUnknown_var GetAnnData() = 0;
};

/// An element that is drawn by a drafting standard.
class KOVIDftElementWithStandard : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftElementWithStandard, KOVBaseUnknown)
public:
    virtual HRESULT GetStandard(KOVIDrwStandard_var& standard) = 0;
};
