#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIValue);
KOV_DECLARE_HANDLE(KOVIList);

namespace KOVYub {
/// The Boolean of parameters; not convertible from a number by accident.
enum class Boolean { False, True };
constexpr Boolean False = Boolean::False, True = Boolean::True;
} // namespace KOVYub

/// A value of the knowledge framework: a parameter, of a document or of none.
///
/// A read in a type that the value can't be taken for answers E_FAIL and leaves the out-parameter as it was: an integer
/// is also a real, a whole real also an integer, a Boolean only a Boolean. An enumeration is the text of its value and
/// the position of that text, counted from 1.
class KOVIValue : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIValue, KOVBaseUnknown)
public:
    virtual HRESULT AsBoolean(KOVYub::Boolean& value) = 0;
    virtual HRESULT AsInteger(int& value) = 0;
    virtual HRESULT AsReal(double& value) = 0;
    virtual HRESULT AsString(KOVUnicodeString& value) = 0;
    /// The value as people read it, whatever its type; a number has ten digits at most.
    virtual KOVUnicodeString GetText() = 0;
};

KOV_DECLARE_HANDLE_LIST(KOVIValue);

/// The entries of a value that is a list.
class KOVIList : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIList, KOVBaseUnknown)
public:
    virtual int GetSize() = 0;
    /// Counted from 1; null outside the list.
    virtual KOVIValue_var GetItem(int position) = 0;
};
