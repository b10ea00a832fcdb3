#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibApplicativeDelete);

/// Deletes a feature on behalf of an application.
class KOVIDibApplicativeDelete : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibApplicativeDelete, KOVBaseUnknown)
public:
    virtual HRESULT Delete() = 0;
};
