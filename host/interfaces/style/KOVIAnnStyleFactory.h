#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnStyleFactory);
KOV_DECLARE_HANDLE(KOVIAnnStyleModel);

/// Creates styles on the object that keeps them.
class KOVIAnnStyleFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnStyleFactory, KOVBaseUnknown)
public:
    /// Two styles may have the same name. An empty one leaves the name that new styles have.
    virtual HRESULT CreateAnnStyle(const KOVUnicodeString& name, KOVIAnnStyleModel_var& style) = 0;
};
