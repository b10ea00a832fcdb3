#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwParmLinkModelObservable);

/// Tells listeners, which it holds weakly, what happens to the target of a link.
class KOVIDrwParmLinkModelObservable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwParmLinkModelObservable, KOVBaseUnknown)
public:
    virtual HRESULT AddListener(KOVBaseUnknown* listener) = 0;
    virtual HRESULT RemoveListener(KOVBaseUnknown* listener) = 0;
    virtual HRESULT NotifyAfterParmValueModifiedIntraDocLink() = 0;
    virtual HRESULT NotifyAfterExtraContLinkImpacted() = 0;
    virtual HRESULT NotifyAfterParmDeleted() = 0;
};

template <class C, class I = KOVIDrwParmLinkModelObservable>
class TIEKOVIDrwParmLinkModelObservable : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT AddListener(KOVBaseUnknown* listener) override { return this->implementation_->AddListener(listener); }
    HRESULT RemoveListener(KOVBaseUnknown* listener) override
    {
        return this->implementation_->RemoveListener(listener);
    }
    HRESULT NotifyAfterParmValueModifiedIntraDocLink() override
    {
        return this->implementation_->NotifyAfterParmValueModifiedIntraDocLink();
    }
    HRESULT NotifyAfterExtraContLinkImpacted() override
    {
        return this->implementation_->NotifyAfterExtraContLinkImpacted();
    }
    HRESULT NotifyAfterParmDeleted() override { return this->implementation_->NotifyAfterParmDeleted(); }
};
