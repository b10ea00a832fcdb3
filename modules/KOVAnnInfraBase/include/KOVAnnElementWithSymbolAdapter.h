#pragma once
#include "KOVIAnnElementWithSymbol.h"

/// An annotation with places for symbols; a kind keeps the symbols.
class KOVAnnElementWithSymbolAdapter : public KOVIAnnElementWithSymbol {
public:
    using KOVIAnnElementWithSymbol::KOVIAnnElementWithSymbol;
    HRESULT GetMaximumNumberOfSymbols(int& count) override;
    HRESULT SetSymbolContent(int index, KOVBaseUnknown* content) override;
    HRESULT DeleteSymbol(int index) override;

protected:
    /// Adapts a symbol's looks to its new content.
    virtual HRESULT RelookSymbol(KOVBaseUnknown* content, const KOVBaseUnknown_var& symbol);
    /// Builds the annotation anew; S_OK whatever the build answers.
    virtual HRESULT UpdateAnnotation();

    virtual int GetMaxSymbols() = 0;
    /// The symbol at a place.
    virtual KOVBaseUnknown_var GetSymbolSpec(int index) = 0;
    /// Takes the symbol away and hands it over; null when there was none.
    virtual KOVBaseUnknown_var RemoveSymbol(int index) = 0;

private:
    bool CheckIndex(int index);
};
