#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

class KOVISpecAttrKey;
KOV_DECLARE_HANDLE(PLMIOmbVirtualObjectDescriptor);

/// Attributes of the kind Link. A feature copies what it needs of the object behind one; whether that copy is still
/// true is asked here, and here it is renewed. Nothing happens by itself.
class KOVOsmExternalServices {
public:
    /// Lets the feature copy anew what the attribute names, through its `KOVISynchronizeExternal`. S_FALSE when the
    /// object can't be reached, or the feature not be changed: it keeps what it has.
    static HRESULT Synchronize(KOVBaseUnknown* feature, const KOVISpecAttrKey* key);
    /// Whether `Synchronize` is copying now.
    static bool IsSynchronizing(KOVBaseUnknown* feature, const KOVISpecAttrKey* key);
    /// 0: the object, or a component of it, has changed since, or was never copied, also while it is being copied; 1:
    /// in step with it, or out of reach. E_FAIL without link.
    static HRESULT SynchronizeStatus(KOVBaseUnknown* feature, const KOVISpecAttrKey* key, int& status);
};

/// Where the attribute of that name leads.
class KOVSpecLinkServices {
public:
    /// The attributes of the object that the link means; none for the object itself.
    static HRESULT GetAttributesUsedForSynchro(KOVBaseUnknown* feature, const char* attribute,
                                               KOVListValKOVUnicodeString& names);
    /// S_FALSE without link; for an object out of reach null and the code that tells why, see KOVIOmbUniversalLink.h.
    static HRESULT GetVODescriptor(KOVBaseUnknown* feature, const char* attribute,
                                   PLMIOmbVirtualObjectDescriptor_var& descriptor);
    /// Whether it can lead to other documents.
    static HRESULT IsLinkExternal(KOVBaseUnknown* feature, const KOVISpecAttrKey* key, bool& external);
};
