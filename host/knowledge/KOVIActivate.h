#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIActivate);
KOV_DECLARE_HANDLE(KOVIActivateInternal);

/// Whether a component takes part in the model's display.
class KOVIActivate : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIActivate, KOVBaseUnknown)
public:
    /// Writes 1 for an inactive component and 0 for an active one; may renew the activity of an old document.
    virtual HRESULT IsInactive(int& inactive) = 0;
    virtual HRESULT Activate() = 0;
    virtual HRESULT Deactivate() = 0;
};

/// The same for the host's own use.
class KOVIActivateInternal : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIActivateInternal, KOVBaseUnknown)
public:
    virtual HRESULT IsInactive(int& inactive) = 0;
    virtual HRESULT Activate() = 0;
    virtual HRESULT Deactivate() = 0;
};
