#pragma once
#include "KOVInterface.h"

class KOVAttributeInfos;
class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIDrwParmLink);
KOV_DECLARE_HANDLE(KOVIType);
KOV_DECLARE_HANDLE(PLMIOmbVirtualObjectDescriptor);

/// A value that a text shows: that of a parameter, or of an attribute of an object.
class KOVIDrwParmLink : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwParmLink, KOVBaseUnknown)
public:
    /// 1 a parameter in the text's own container, 2 one in another container, 4 an external or self link, 0 no target
    /// in reach. The numbers are added to ask for links of several kinds.
    virtual int GetLinkType() = 0;
    /// The value as it was shown last.
    virtual HRESULT GetStoredValue(KOVUnicodeString& value) = 0;
    virtual HRESULT GetDisplayUnit(bool& showUnit) = 0;
    /// The stored value stays as it is until the link is updated.
    virtual HRESULT SetDisplayUnit(bool showUnit) = 0;
    virtual bool IsExternal() = 0;
    /// Built like an external link, to something in the text's own component.
    virtual bool IsSelf() = 0;
    /// The target is a parameter or another object, not an attribute of one.
    virtual bool IsLinkToParameter() = 0;
    /// Status 0: resolved; 1: there is no link; 2 to 5: the target can't be reached. A plain copy of a value answers
    /// S_FALSE and writes nothing. Type and description are written for an attribute whose description is known.
    virtual HRESULT GetTarget(KOVBaseUnknown_var& target, int& status, KOVIType_var* type = nullptr,
                              KOVAttributeInfos* infos = nullptr) = 0;
    /// May be null with S_OK.
    virtual HRESULT GetVirtualObjectDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor) = 0;
};
