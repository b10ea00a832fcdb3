#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);
KOV_DECLARE_HANDLE(KOVIAnnEltInContext);

/// An element that is shown in a view or a symbol.
class KOVIAnnEltInContext : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnEltInContext, KOVBaseUnknown)
public:
    /// E_FAIL when it lies in none.
    virtual HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) = 0;
};
