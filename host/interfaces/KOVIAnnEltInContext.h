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

template <class C, class I = KOVIAnnEltInContext> class TIEKOVIAnnEltInContext : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) override
    {
        return this->implementation_->Get2DPresentationContext(context);
    }
};
