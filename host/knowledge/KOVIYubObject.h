#pragma once
#include "KOVAttributeInfos.h"
#include "KOVCollections.h"
#include "KOVInterface.h"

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
};
