#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDifSymbolContainer);

/// A drawing, sheet or view as container of 2D symbols.
class KOVIDifSymbolContainer : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifSymbolContainer, KOVBaseUnknown)
public:
    /// Appends the symbols, at whatever depth they lie.
    virtual HRESULT ListSymbols(KOVListValKOVBaseUnknown_var& symbols) = 0;
};
