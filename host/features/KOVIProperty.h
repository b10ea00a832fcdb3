#pragma once
#include "KOVInterface.h"

class CORBAAny;
KOV_DECLARE_HANDLE(KOVIProperty);

/// Untyped named values of a feature, stored with it.
class KOVIProperty : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIProperty, KOVBaseUnknown)
public:
    virtual bool HasProperty(const char* name) = 0;
    /// E_FAIL, and `value` untouched, when there is no such property.
    virtual HRESULT GetValue(const char* name, CORBAAny& value) = 0;
    virtual HRESULT SetValue(const char* name, const CORBAAny& value) = 0;
    virtual HRESULT RemoveProperty(const char* name) = 0;
    /// Takes over all properties of another feature.
    virtual void CopyFrom(const KOVIProperty_var& other) = 0;
};
