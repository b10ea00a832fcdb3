#pragma once
#include "KOVInterface.h"

class KOVAttributeInfos;
class KOVUnicodeString;

class KOVDibAnnServices {
public:
    /// The current value of an application text, by its number from 0 to 5; E_FAIL when the application gave none.
    static HRESULT RetrieveGAAttributeValue(int number, KOVUnicodeString& value);
    /// What the application gives; an empty value takes it back. E_INVALIDARG for another number.
    static HRESULT SetGAAttributeValue(int number, const KOVUnicodeString& value);
};

class KOVDibAnnYubDisplay {
public:
    /// The text that shows a knowledge value, with its unit or without; E_FAIL for an object that is no value. The type
    /// and the attribute may be null.
    static HRESULT GetDisplay(KOVBaseUnknown* value, KOVBaseUnknown* type, const KOVAttributeInfos* attribute,
                              bool showUnit, KOVUnicodeString& text);
};
