#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

class KOVAttributeInfos;
KOV_DECLARE_HANDLE(KOVIType);
KOV_DECLARE_HANDLE(KOVIYubObject);

class KOVDibAnnServices {
public:
    /// The current value of an application text, by its number from 0 to 5; E_FAIL when the application gave none.
    static HRESULT RetrieveGAAttributeValue(int number, KOVUnicodeString& value);
    /// What the application gives; an empty value takes it back. E_INVALIDARG for another number.
    static HRESULT SetGAAttributeValue(int number, const KOVUnicodeString& value);

    // The extended attributes of an object of the product, which its identifier names; E_FAIL for one out of reach.
    static HRESULT GetEAAttributeValues(const KOVUnicodeString& plmId, KOVListValKOVUnicodeString& names,
                                        KOVListValKOVUnicodeString& values);
    static HRESULT RetrieveEAAttributeValue(const KOVUnicodeString& name, const KOVUnicodeString& plmId,
                                            KOVUnicodeString& value);
    /// What the application gives.
    static void SetEAAttributeValue(const KOVUnicodeString& name, const KOVUnicodeString& plmId,
                                    const KOVUnicodeString& value);
};

class KOVDibAnnYubDisplay {
public:
    /// The text that shows a knowledge value, with its unit or without; E_FAIL for an object that is no value, and for
    /// a parameter that was deleted. The type and the attribute may be null.
    static HRESULT GetDisplay(KOVBaseUnknown* value, KOVBaseUnknown* type, const KOVAttributeInfos* attribute,
                              bool showUnit, KOVUnicodeString& text);
    /// How an attribute of an object is described, by its type or by the object itself; E_FAIL when neither knows it.
    static HRESULT GetPreciseTypeAndAttrInfos(const KOVIYubObject_var& object, const KOVUnicodeString& attribute,
                                              KOVIType_var& type, KOVAttributeInfos& infos);
};
