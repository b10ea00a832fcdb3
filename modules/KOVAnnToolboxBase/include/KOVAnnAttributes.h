#pragma once
#include "KOVCheck.h"
#include "KOVISpecAttrAccess.h"

// One line for an operation that only reads or writes one attribute, given by its key or its name:
//
//     double GetLeadAngle() override { return KOVGetAttribute<double>(this, Keys::DrwLeaderLeadAngle); }
//     HRESULT GetMode(Mode& mode) override { return KOVReadAttribute(this, "Mode", mode); }
//     HRESULT SetMode(Mode mode) override { return KOVWriteAttribute(this, "Mode", mode); }
//
// The type of the value says what the attribute holds: a bool, an integer or an enumeration, a double, a string, a list
// of doubles, or a feature. An object without attributes is reported; it reads as an empty value.

inline const KOVISpecAttrKey* KOVFindKey(KOVISpecAttrAccess&, const KOVISpecAttrKey* key) { return key; }
inline const KOVISpecAttrKey* KOVFindKey(KOVISpecAttrAccess& feature, const char* name)
{
    return feature.GetAttrKey(name);
}

template <class T, class Key>
T KOVGetAttribute(const KOVISpecAttrAccess_var& feature, Key attribute, KOVSourcePlace place = KOVSourcePlace::Here())
{
    if (!KOVCheckHandle(feature, place)) return T();
    const KOVISpecAttrKey* key = KOVFindKey(*feature, attribute);
    if constexpr (std::is_same_v<T, bool>)
        return feature->GetBoolean(key);
    else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
        return T(feature->GetInteger(key));
    else if constexpr (std::is_same_v<T, double>)
        return feature->GetDouble(key);
    else if constexpr (std::is_same_v<T, KOVUnicodeString>)
        return feature->GetString(key);
    else if constexpr (std::is_same_v<T, KOVRawColldouble>)
        return feature->GetDoubleList(key);
    else
        return feature->GetSpecObject(key);
}

template <class T, class Key>
HRESULT KOVReadAttribute(const KOVISpecAttrAccess_var& feature, Key attribute, T& value,
                         KOVSourcePlace place = KOVSourcePlace::Here())
{
    value = KOVGetAttribute<T>(feature, attribute, place);
    return feature ? S_OK : E_UNEXPECTED;
}

template <class T, class Key>
HRESULT KOVWriteAttribute(const KOVISpecAttrAccess_var& feature, Key attribute, const T& value,
                          KOVSourcePlace place = KOVSourcePlace::Here())
{
    if (!KOVCheckHandle(feature, place)) return E_UNEXPECTED;
    const KOVISpecAttrKey* key = KOVFindKey(*feature, attribute);
    if constexpr (std::is_same_v<T, bool>)
        return feature->SetBoolean(key, value);
    else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
        return feature->SetInteger(key, int(value));
    else if constexpr (std::is_same_v<T, double>)
        return feature->SetDouble(key, value);
    else if constexpr (std::is_same_v<T, KOVUnicodeString>)
        return feature->SetString(key, value);
    else if constexpr (std::is_same_v<T, KOVRawColldouble>)
        return feature->SetDoubleList(key, value);
    else
        return feature->SetSpecObject(key, value);
}
