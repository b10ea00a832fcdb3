#pragma once
#include "KOVInterface.h"

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIType);
KOV_DECLARE_HANDLE(KOVITypeDictionary);

/// Type of the knowledge framework: of a parameter ("Boolean", "Integer", "Real", "String", "Enumeration", "List") or
/// of an object. There is one object for each type, so types can be compared.
class KOVIType : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIType, KOVBaseUnknown)
public:
    virtual KOVUnicodeString Name() = 0;
    /// The name that people see; may be empty.
    virtual KOVUnicodeString GetNLSName() = 0;
};

/// The types of objects, by package; a package is a file of lines `Name "what people see"` under host/data/knowledge,
/// followed by the type's attributes as `Name.Attribute "what people see"`.
class KOVITypeDictionary : public KOVBaseUnknown {
    KOV_INTERFACE(KOVITypeDictionary, KOVBaseUnknown)
public:
    /// E_FAIL when the package has no such type.
    virtual HRESULT FindType(const KOVUnicodeString& name, const KOVUnicodeString& package, KOVIType_var& type) = 0;
    /// In whatever package it is.
    virtual HRESULT FindType(const KOVUnicodeString& name, KOVIType_var& type) = 0;
};

class KOVGlobalFunctions {
public:
    static KOVITypeDictionary_var GetTypeDictionary();
};
