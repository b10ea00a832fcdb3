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
