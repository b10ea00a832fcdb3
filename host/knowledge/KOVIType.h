#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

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
    /// The type above; null for none.
    virtual KOVIType_var GetParentType() = 0;
};

/// The types of objects, by package. A package is a file under host/data/knowledge, with a line for each type and
/// behind it one for each of its attributes:
///
///     Type "what people see" [type above]
///     Type.Attribute "what people see" type of the value [maximum length] [computed] [name] [is Other]
///
/// "name" marks the attribute that holds the object's name, "is" one that is another attribute by an older name.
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
