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
    /// The attributes of an object, with their names and types.
    static void ListAttributes(const KOVIYubObject_var& object, KOVListValKOVAttributeInfos& attributes)
    {
        object->ListAttributes(attributes);
    }
    /// The object to read the attributes of a type from; null when the object has none of that type.
    static KOVIYubObject_var IsSupporting(const KOVIYubObject_var& object, const KOVIType_var& type)
    {
        const KOVIInstance_var instance = object;
        return instance && instance->Type() == type ? object : nullptr;
    }
    /// Null when there is no such attribute.
    static KOVIValue_var GetValue(const KOVIYubObject_var& object, const KOVUnicodeString& name)
    {
        const KOVIInstanceAttributes_var attributes = object;
        return attributes ? attributes->GetValue(name) : nullptr;
    }
};
