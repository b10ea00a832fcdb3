#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwTextModelObservable);

/// Tells listeners, which it holds weakly, what happens to a text.
class KOVIDrwTextModelObservable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwTextModelObservable, KOVBaseUnknown)
public:
    virtual HRESULT AddListener(KOVBaseUnknown* listener) = 0;
    virtual HRESULT RemoveListener(KOVBaseUnknown* listener) = 0;
    virtual HRESULT NotifyAfterRefresh() = 0;
    virtual HRESULT NotifyAfterUndoRedo() = 0;
    virtual HRESULT NotifyAfterSymbolInsertion() = 0;
    virtual HRESULT NotifyAfterFrameModification() = 0;
    virtual HRESULT NotifyAfterSelectionChange() = 0;
    virtual HRESULT NotifyAfterParmLinkInsertion() = 0;
    virtual HRESULT NotifyAfterParmLinkSelection() = 0;
    virtual HRESULT NotifyAfterPointedParmDeleted() = 0;
    virtual HRESULT NotifyAfterParmIntLinkModified() = 0;
    virtual HRESULT NotifyAfterParmExtLinkModified() = 0;
};

template <class C, class I = KOVIDrwTextModelObservable> class TIEKOVIDrwTextModelObservable : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT AddListener(KOVBaseUnknown* listener) override { return this->implementation_->AddListener(listener); }
    HRESULT RemoveListener(KOVBaseUnknown* listener) override
    {
        return this->implementation_->RemoveListener(listener);
    }
    HRESULT NotifyAfterRefresh() override { return this->implementation_->NotifyAfterRefresh(); }
    HRESULT NotifyAfterUndoRedo() override { return this->implementation_->NotifyAfterUndoRedo(); }
    HRESULT NotifyAfterSymbolInsertion() override { return this->implementation_->NotifyAfterSymbolInsertion(); }
    HRESULT NotifyAfterFrameModification() override { return this->implementation_->NotifyAfterFrameModification(); }
    HRESULT NotifyAfterSelectionChange() override { return this->implementation_->NotifyAfterSelectionChange(); }
    HRESULT NotifyAfterParmLinkInsertion() override { return this->implementation_->NotifyAfterParmLinkInsertion(); }
    HRESULT NotifyAfterParmLinkSelection() override { return this->implementation_->NotifyAfterParmLinkSelection(); }
    HRESULT NotifyAfterPointedParmDeleted() override { return this->implementation_->NotifyAfterPointedParmDeleted(); }
    HRESULT NotifyAfterParmIntLinkModified() override
    {
        return this->implementation_->NotifyAfterParmIntLinkModified();
    }
    HRESULT NotifyAfterParmExtLinkModified() override
    {
        return this->implementation_->NotifyAfterParmExtLinkModified();
    }
};
