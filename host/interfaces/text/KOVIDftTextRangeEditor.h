#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDftTextRangeEditor);

/// Changes the text of a range, several changes at a time if need be: what is done in an edition is stored when it
/// closes. Symbols are those of the drafting standard, such as "<DIAMETER>".
class KOVIDftTextRangeEditor : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftTextRangeEditor, KOVBaseUnknown)
public:
    virtual HRESULT OpenEdition() = 0;
    virtual HRESULT CloseEdition() = 0;
    virtual HRESULT GetString(KOVUnicodeString& text) = 0;
    /// Replaces the whole text, which the range covers from then on.
    virtual HRESULT SetString(const KOVUnicodeString& text) = 0;
    /// After the last character of the text, not of the range, which grows by one all the same.
    virtual HRESULT InsertSymbolAfter(const KOVUnicodeString& symbol) = 0;
    virtual HRESULT InsertAfter(const KOVUnicodeString& text) = 0;
    virtual HRESULT InsertSymbolAt(const KOVUnicodeString& symbol, int start, int end) = 0;
    /// The range covers the whole text from then on.
    virtual HRESULT InsertStringAt(const KOVUnicodeString& text, int start, int end) = 0;
};
