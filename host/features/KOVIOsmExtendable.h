#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIOsmExtendable);

/// A feature that applications may attach extensions of their own to: features that stand beside it.
class KOVIOsmExtendable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIOsmExtendable, KOVBaseUnknown)
public:
    virtual HRESULT AddExtension(const KOVBaseUnknown_var& extension) = 0;
    virtual HRESULT RemoveExtension(const KOVBaseUnknown_var& extension) = 0;
    /// The extensions that offer an interface.
    virtual HRESULT ListExtensions(const IID& interfaceId, KOVListValKOVBaseUnknown_var& extensions) = 0;
};
