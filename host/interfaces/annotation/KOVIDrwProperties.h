#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwProperties);
enum KOVDrwRefreshContext : int;

/// An element whose properties were changed through another interface.
class KOVIDrwProperties : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwProperties, KOVBaseUnknown)
public:
    virtual HRESULT Refresh(KOVDrwRefreshContext context) = 0;
};
