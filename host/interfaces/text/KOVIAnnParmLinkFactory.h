#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

class KOVAttributeInfos;
class KOVISpecAttrKey;
KOV_DECLARE_HANDLE(KOVIAnnParmLinkFactory);
KOV_DECLARE_HANDLE(KOVISpecAttrAccess);
KOV_DECLARE_HANDLE(KOVISpecObject);
KOV_DECLARE_HANDLE(KOVIType);

/// Makes the links to what a link descriptor describes. E_FAIL until it was initialised.
class KOVIAnnParmLinkFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnParmLinkFactory, KOVBaseUnknown)
public:
    /// S_FALSE when there is nothing to link.
    virtual HRESULT InitFromTarget(KOVBaseUnknown* target, bool linked) = 0;
    /// The type may be null.
    virtual HRESULT InitFromAttribute(KOVBaseUnknown* descriptor, const KOVIType_var& type,
                                      const KOVAttributeInfos& infos, bool linked) = 0;
    /// Puts a new link at the end of a list of its owner. S_FALSE for one that only copies the value.
    virtual HRESULT CreateParmLink(const KOVISpecAttrAccess_var& owner, const KOVISpecAttrKey* list, bool showUnit,
                                   KOVISpecObject_var& link) = 0;
    virtual HRESULT GetDisplayString(bool showUnit, KOVUnicodeString& text) = 0;
};
