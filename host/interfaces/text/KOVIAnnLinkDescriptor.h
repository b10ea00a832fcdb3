#pragma once
#include "KOVInterface.h"

class KOVAttributeInfos;
KOV_DECLARE_HANDLE(KOVIAnnLinkDescriptor);
KOV_DECLARE_HANDLE(KOVIType);

/// What a new link of a text is to lead to: a parameter, or an attribute of an object. Made by its name,
/// "KOVAnnLinkDescriptor"; its `KOVIAnnParmLinkFactory` makes the link. Without `linked` only the value is taken.
class KOVIAnnLinkDescriptor : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnLinkDescriptor, KOVBaseUnknown)
public:
    virtual HRESULT InitFromTarget(KOVBaseUnknown* subject, bool linked) = 0;
    virtual HRESULT InitFromAttribute(KOVBaseUnknown* subject, const KOVAttributeInfos& infos, bool linked) = 0;
    virtual HRESULT InitFromAttribute(KOVBaseUnknown* subject, const KOVIType_var& type, const KOVAttributeInfos& infos,
                                      bool linked) = 0;
};
