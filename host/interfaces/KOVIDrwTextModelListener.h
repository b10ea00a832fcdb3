#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwTextModelListener);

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
