#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

class KOVISpecAttrKey;
KOV_DECLARE_HANDLE(KOVIDifPLMInformationAccess);

/// What the product's database keeps of an element that names objects of other components.
class KOVIDifPLMInformationAccess : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifPLMInformationAccess, KOVBaseUnknown)
public:
    /// The number of the relation through which the element names them; S_FALSE when it names none.
    virtual HRESULT GetLinkRelationId(KOVUnicodeString& id) = 0;
    virtual HRESULT GetElementTypeName(KOVUnicodeString& type) = 0;
    /// The component that the last link leads into.
    virtual HRESULT GetLinkedComponentPhysicalId(KOVUnicodeString& id) = 0;
    /// Its type, as soon as its identifier was asked for.
    virtual HRESULT GetLinkedComponentTypeName(KOVUnicodeString& type) = 0;
};

class KOVOmbRestrictedServicesForQBX {
public:
    /// The number of the relation that an attribute of a feature stands for; no other attribute of the drawing has it.
    static HRESULT AttributeToRelationId(KOVBaseUnknown* feature, const KOVISpecAttrKey* key, unsigned& id);
};
