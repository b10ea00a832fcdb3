#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnElementWithSymbol);

/// An annotation with a fixed number of places for symbols, which count from 1.
class KOVIAnnElementWithSymbol : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnElementWithSymbol, KOVBaseUnknown)
public:
    virtual HRESULT GetMaximumNumberOfSymbols(int& count) = 0;
    /// Lets the symbol there show the content of another object.
    virtual HRESULT SetSymbolContent(int index, KOVBaseUnknown* content) = 0;
    virtual HRESULT DeleteSymbol(int index) = 0;
};
