#pragma once
#include "KOVInterface.h"

/// What links from texts to values ask of the product.
class KOVDrwParmLinksServices {
public:
    KOVDrwParmLinksServices() = delete;
    /// Takes features, containers and components. E_UNEXPECTED when one lies in no component; while the host is being
    /// developed, their documents are compared instead.
    static HRESULT AreInSameComponent(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second, bool& same);
};
