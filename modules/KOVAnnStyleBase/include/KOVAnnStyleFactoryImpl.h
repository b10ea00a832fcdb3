#pragma once
#include "KOVISpecObject.h"

KOV_DECLARE_HANDLE(KOVIAnnStyleModel);

/// Makes annotation styles for an object that keeps them.
class KOVAnnStyleFactoryImpl {
public:
    explicit KOVAnnStyleFactoryImpl(KOVBaseUnknown* holder) : holder_(holder) {}
    virtual ~KOVAnnStyleFactoryImpl() = default;

    /// An empty name leaves the one that new styles have. What the holder refuses is deleted again.
    virtual HRESULT CreateAnnStyle(const KOVUnicodeString& name, KOVIAnnStyleModel_var& style);

private:
    const KOVISpecObject_var holder_;
};
