#pragma once
#include "KOVInterface.h"

class KOVISpecAttrKey;
KOV_DECLARE_HANDLE(KOVIAnnLinkListener);

/// A component that watches what the links of its features lead to. When it changes, the feature with the link is out
/// of date, and with it what shows its value.
class KOVIAnnLinkListener : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnLinkListener, KOVBaseUnknown)
public:
    /// Watches for as long as somebody keeps the registration. S_OK also for an object that is out of reach.
    virtual HRESULT Register(KOVBaseUnknown* feature, const KOVISpecAttrKey* key, KOVBaseUnknown_var& registration) = 0;
    virtual HRESULT Unregister(const KOVBaseUnknown_var& registration) = 0;
};
