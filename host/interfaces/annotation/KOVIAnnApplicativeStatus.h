#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnApplicativeStatus);

/// The status that an application gives to an annotation, shown by its colour: 2 yellow, 3 cyan, 4 red, others black.
class KOVIAnnApplicativeStatus : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnApplicativeStatus, KOVBaseUnknown)
public:
    virtual HRESULT SetApplicativeStatus(int status) = 0;
    /// E_FAIL and 0 when none was set.
    virtual HRESULT GetApplicativeStatus(int& status) = 0;
};
