#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnLockAccess);

/// Whether an annotation is locked against editing.
class KOVIAnnLockAccess : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnLockAccess, KOVBaseUnknown)
public:
    virtual HRESULT GetLockEdition(bool& locked) = 0;
    virtual HRESULT SetLockEdition(bool locked) = 0;
};
