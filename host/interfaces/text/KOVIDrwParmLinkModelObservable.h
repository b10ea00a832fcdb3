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
