#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibComponentActivation);

/// Told when a component enters or leaves the living model.
class KOVIDibComponentActivation : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibComponentActivation, KOVBaseUnknown)
public:
    virtual HRESULT Activate() = 0;
    virtual HRESULT Deactivate() = 0;
};

/// Does nothing; base of those that override one or both.
class KOVDibComponentActivationAdapter : public KOVIDibComponentActivation {
public:
    using KOVIDibComponentActivation::KOVIDibComponentActivation;
    HRESULT Activate() override { return S_OK; }
    HRESULT Deactivate() override { return S_OK; }
};
