#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDifSymbol);

/// A symbol that isn't an annotation.
class KOVIDifSymbol : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifSymbol, KOVBaseUnknown)
public:
    /// Its geometry.
    virtual HRESULT ListRepresentations(KOVListValKOVBaseUnknown_var& elements) = 0;
};
