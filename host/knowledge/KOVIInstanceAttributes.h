#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIInstanceAttributes);
KOV_DECLARE_HANDLE(KOVIValue);

/// The attributes of an instance, by the names that rules and formulas use.
class KOVIInstanceAttributes : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIInstanceAttributes, KOVBaseUnknown)
public:
    /// Null when there is no such attribute.
    virtual KOVIValue_var GetValue(const KOVUnicodeString& name) = 0;
    virtual HRESULT SetValue(const KOVUnicodeString& name, const KOVIValue_var& value) = 0;
};
