#pragma once
#include "KOVAttributeInfos.h"
#include "KOVCollections.h"
#include "KOVIInstance.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIType.h"
#include "KOVIValue.h"

KOV_DECLARE_HANDLE(KOVIYubObject);

using KOVListValKOVAttributeInfos = KOVListVal<KOVAttributeInfos>;

/// An object with attributes that texts and formulas can refer to; it answers `KOVIInstanceAttributes`.
class KOVIYubObject : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIYubObject, KOVBaseUnknown)
public:
    virtual void ListAttributes(KOVListValKOVAttributeInfos& attributes) = 0;
};

class KOVYubSharedServices {
public:
    /// Null for an object that has none.
    static KOVIType_var Type(const KOVIYubObject_var& object)
    {
        const KOVIInstance_var instance = object;
        return instance ? instance->Type() : nullptr;
    }
    /// The attributes of an object, with their names and types.
    static void ListAttributes(const KOVIYubObject_var& object, KOVListValKOVAttributeInfos& attributes)
    {
        object->ListAttributes(attributes);
    }
    /// The object to read the attributes of a type from; null when the object is not of that type, nor of one below it.
    static KOVIYubObject_var IsSupporting(const KOVIYubObject_var& object, const KOVIType_var& type);
    /// Null when there is no such attribute.
    static KOVIValue_var GetValue(const KOVIYubObject_var& object, const KOVUnicodeString& name)
    {
        const KOVIInstanceAttributes_var attributes = object;
        return attributes ? attributes->GetValue(name) : nullptr;
    }
    /// The attribute that holds the name of the objects of a type; E_FAIL when none does.
    static HRESULT GetAttributeUsedForLogicalName(const KOVIType_var& type, KOVUnicodeString& attribute);
};

class KOVYubObjectAttrReadServices {
public:
    /// What has the attributes of a type when an object itself has none of them: the document that it lies in. Null
    /// when that isn't of the type either.
    static KOVIYubObject_var RetrieveInstanceUsedForFederation(const KOVIYubObject_var& object,
                                                               const KOVIType_var& type);
};

class KOVYubPLMDefinitions {
public:
    /// What an attribute of the product is called now that texts name as it was called before; E_FAIL for any other.
    static HRESULT FindMappedAttribute(const KOVUnicodeString& name, KOVUnicodeString& attribute);
};
