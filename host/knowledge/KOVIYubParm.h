#pragma once
#include "KOVInterface.h"
#include "KOVIType.h"
#include "KOVIValue.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIYubParm);
KOV_DECLARE_HANDLE(KOVIParmEvents);

/// Knowledge parameter: a named value that others listen to. A parameter of a document is a feature of it, which other
/// features refer to; one of `KOVParmDictionary::GetVolatileFactory` lives as long as somebody holds it.
class KOVIYubParm : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIYubParm, KOVBaseUnknown)
public:
    /// May carry a path that ends in a backslash.
    virtual KOVUnicodeString Name() = 0;
    virtual KOVIType_var Type() = 0;
    virtual KOVIValue_var Value() = 0;
    /// Shown behind a real value, as "mm"; empty for most. Texts write a value with `KOVYub::Ratio` as "1 : 3".
    virtual KOVUnicodeString GetUnit() = 0;

    // A new value is announced to those who listen. A value that the parameter's type can't hold answers E_FAIL, the
    // value that it has already S_FALSE; neither is announced.
    virtual HRESULT Valuate(KOVYub::Boolean value) = 0;
    virtual HRESULT Valuate(int value) = 0;
    virtual HRESULT Valuate(double value) = 0;
    virtual HRESULT Valuate(const KOVUnicodeString& value) = 0;
};

namespace KOVYub {
constexpr const char* Ratio = ":";
/// The parameter lives in no document, so no link can lead to it.
bool IsVolatile(const KOVIYubParm_var& parameter);
} // namespace KOVYub

/// The names of a parameter's events, to subscribe to at its `KOVIEventPublisher`. A change of value comes with a
/// `KOVParmNotification`.
class KOVIParmEvents : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIParmEvents, KOVBaseUnknown)
public:
    virtual const char* ValueChanged() = 0;
    virtual const char* Deleted() = 0;
};
