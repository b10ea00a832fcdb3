#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

class KOVAttributeInfos;
KOV_DECLARE_HANDLE(KOVIDrwParmLink);
KOV_DECLARE_HANDLE(KOVIType);
KOV_DECLARE_HANDLE(PLMIOmbVirtualObjectDescriptor);

/// Where a link leads to. The numbers are added up to ask for links of several types.
enum KOVDrwLinkType : int {
    KOVLinkTypeNone = 0,           ///< no target in reach
    KOVLinkTypeInternal = 1,       ///< a parameter in the text's own container
    KOVLinkTypeOtherContainer = 2, ///< a parameter in another container
    KOVLinkTypeExternal = 4,       ///< anything else: see `KOVIDrwParmLink::IsExternal`
};

/// Whether the target of a link can be reached, and why not.
enum KOVDrwLinkStatus : int {
    KOVLinkStatusResolved = 0,
    KOVLinkStatusNoLink = 1,
    KOVLinkStatusNotLoaded = 2,    ///< the component that holds the target isn't loaded
    KOVLinkStatusClosed = 3,       ///< the component was closed
    KOVLinkStatusDeleted = 4,      ///< the component is there, the target isn't
    KOVLinkStatusNamesNothing = 5, ///< the link itself is damaged
    KOVLinkStatusUnknown = 6,      ///< what to set before asking: some answers leave the status alone
};

/// A value that a text shows: that of a parameter, or of an attribute of an object.
class KOVIDrwParmLink : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwParmLink, KOVBaseUnknown)
public:
    /// A `KOVDrwLinkType`.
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
    /// The status is a `KOVDrwLinkStatus`; S_OK also when the target can't be reached. A plain copy of a value answers
    /// S_FALSE and writes nothing. Type and description are written for an attribute whose description is known.
    virtual HRESULT GetTarget(KOVBaseUnknown_var& target, int& status, KOVIType_var* type = nullptr,
                              KOVAttributeInfos* infos = nullptr) = 0;
    /// May be null with S_OK.
    virtual HRESULT GetVirtualObjectDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor) = 0;
};
