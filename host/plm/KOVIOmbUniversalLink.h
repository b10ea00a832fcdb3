#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIOmbUniversalLink);
KOV_DECLARE_HANDLE(PLMIOmbVirtualObjectDescriptor);

// Why a link gives no object.
inline constexpr HRESULT KOVLinkNotLoaded = HRESULT(0x80040A15);     ///< the component that holds it isn't loaded
inline constexpr HRESULT KOVLinkComponentGone = HRESULT(0x80040A16); ///< the component was closed
inline constexpr HRESULT KOVLinkObjectDeleted = HRESULT(0x80040A17); ///< the component is there, the object isn't
inline constexpr HRESULT KOVLinkNamesNothing = HRESULT(0x80040A18);

/// Names an object of any document, or attributes of one, whether the document is loaded or not. Never changes; an
/// attribute of the kind "link" keeps it: see KOVOsmExternalServices.h.
class KOVIOmbUniversalLink : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIOmbUniversalLink, KOVBaseUnknown)
public:
    /// One of the codes above when there is none in reach.
    virtual HRESULT GetReferencedObject(KOVBaseUnknown_var& object) = 0;
    /// The way to the object, as it was given.
    virtual HRESULT GetDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor) = 0;
    /// The names of the attributes that are meant; none for the object itself.
    virtual const KOVListValKOVUnicodeString& GetAttributes() = 0;
};

class KOVOmbCuteUniversalLink {
public:
    /// To what an object in context or a descriptor designates, or to any other object. E_INVALIDARG for null.
    static HRESULT Create(KOVBaseUnknown* object, KOVIOmbUniversalLink_var& link);
    /// To attributes of what a descriptor designates.
    static HRESULT CreateSynchroBasedOnAttributesLink(const PLMIOmbVirtualObjectDescriptor_var& descriptor,
                                                      const KOVListValKOVUnicodeString& attributes,
                                                      KOVIOmbUniversalLink_var& link);
};

class KOVOmbLinkStatusServices {
public:
    /// 1 to 4 for the codes above, in their order; E_FAIL for others, which leave the status as it was.
    static HRESULT GetLinkStatusFromRc(HRESULT code, int& status);
};
