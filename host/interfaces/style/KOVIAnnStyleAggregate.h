#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnStyleAggregate);
KOV_DECLARE_HANDLE(KOVISpecObject);

/// An object that keeps annotation styles.
class KOVIAnnStyleAggregate : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnStyleAggregate, KOVBaseUnknown)
public:
    /// A failure refuses the style.
    virtual HRESULT AddStyle(const KOVISpecObject_var& style) = 0;
};
