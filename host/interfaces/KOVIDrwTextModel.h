#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwTextModelListener);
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

/// Hears what happens to a text; the answers are not looked at.
class KOVIDrwTextModelListener : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwTextModelListener, KOVBaseUnknown)
public:
    virtual HRESULT OnAfterRefresh() = 0;
    virtual HRESULT OnAfterUndoRedo() = 0;
    virtual HRESULT OnAfterSymbolInsertion() = 0;
    virtual HRESULT OnAfterFrameModification() = 0;
    virtual HRESULT OnAfterSelectionChange() = 0;
    virtual HRESULT OnAfterParmLinkInsertion() = 0;
    virtual HRESULT OnAfterParmLinkSelection() = 0;
    virtual HRESULT OnAfterPointedParmDeleted() = 0;
    virtual HRESULT OnAfterParmIntLinkModified() = 0;
    virtual HRESULT OnAfterParmExtLinkModified() = 0;
};

template <class C, class I = KOVIDrwTextModelListener> class TIEKOVIDrwTextModelListener : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT OnAfterRefresh() override { return this->implementation_->OnAfterRefresh(); }
    HRESULT OnAfterUndoRedo() override { return this->implementation_->OnAfterUndoRedo(); }
    HRESULT OnAfterSymbolInsertion() override { return this->implementation_->OnAfterSymbolInsertion(); }
    HRESULT OnAfterFrameModification() override { return this->implementation_->OnAfterFrameModification(); }
    HRESULT OnAfterSelectionChange() override { return this->implementation_->OnAfterSelectionChange(); }
    HRESULT OnAfterParmLinkInsertion() override { return this->implementation_->OnAfterParmLinkInsertion(); }
    HRESULT OnAfterParmLinkSelection() override { return this->implementation_->OnAfterParmLinkSelection(); }
    HRESULT OnAfterPointedParmDeleted() override { return this->implementation_->OnAfterPointedParmDeleted(); }
    HRESULT OnAfterParmIntLinkModified() override { return this->implementation_->OnAfterParmIntLinkModified(); }
    HRESULT OnAfterParmExtLinkModified() override { return this->implementation_->OnAfterParmExtLinkModified(); }
};
