#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

class KOVAttributeInfos;
KOV_DECLARE_HANDLE(KOVIAttributesDescription);

/// The attributes that the objects of a knowledge type have, by this type or one above it; served by the type. An
/// object serves it too when it has attributes of its own.
class KOVIAttributesDescription : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAttributesDescription, KOVBaseUnknown)
public:
    /// E_FAIL when there is no such attribute.
    virtual HRESULT FindAttribute(const KOVUnicodeString& name, KOVAttributeInfos& infos) = 0;
};
