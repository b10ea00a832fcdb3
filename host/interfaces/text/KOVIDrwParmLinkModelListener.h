#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwParmLinkModelListener);

/// Hears what happens to the target of a link; the answers are not looked at.
class KOVIDrwParmLinkModelListener : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwParmLinkModelListener, KOVBaseUnknown)
public:
    virtual HRESULT OnAfterParmDeleted() = 0;
    virtual HRESULT OnAfterParmValueModifiedIntraDocLink() = 0;
    virtual HRESULT OnAfterExtraContLinkImpacted() = 0;
};
