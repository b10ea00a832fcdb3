#pragma once
#include "PLMIOmbVirtualObjectDescriptor.h"

/// What links from texts to values ask of the product.
class KOVDrwParmLinksServices {
public:
    KOVDrwParmLinksServices() = delete;
    /// Takes features, containers and components. E_UNEXPECTED when one lies in no component; while the host is being
    /// developed, their documents are compared instead.
    static HRESULT AreInSameComponent(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second, bool& same);

    /// Makes a descriptor that names nothing yet.
    static HRESULT CreateEmptyDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor);
    /// Takes over from where an object is seen, but not the object.
    static HRESULT CopyDescriptorContext(const PLMIOmbVirtualObjectDescriptor_var& source,
                                         const PLMIOmbVirtualObjectDescriptor_var& target);
};
