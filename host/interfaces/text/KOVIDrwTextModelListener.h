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
