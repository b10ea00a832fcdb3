#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDftTextProperties);
KOV_DECLARE_HANDLE(KOVIDftTextRange);

/// A range of characters in a text that a feature stores. Every change is stored at once, unless an edition is open at
/// the range's `KOVIDftTextRangeEditor`. Characters count from 1; a line break and a symbol are one character each.
class KOVIDftTextRange : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftTextRange, KOVBaseUnknown)
public:
    /// 0 for a range of an empty text.
    virtual HRESULT GetStart(int& start) = 0;
    virtual HRESULT GetLength(int& length) = 0;
    /// Replaces the whole text, which the range covers from then on.
    virtual HRESULT SetString(const KOVUnicodeString& text) = 0;
    virtual HRESULT GetString(KOVUnicodeString& text) = 0;
    // The range grows by what is put at either end. E_FAIL where that would cut a value that is shown from elsewhere.
    virtual HRESULT InsertBefore(const KOVUnicodeString& text) = 0;
    virtual HRESULT InsertAfter(const KOVUnicodeString& text) = 0;
    virtual HRESULT GetTextProperties(KOVIDftTextProperties_var& properties) = 0;
    /// A part of this range, with an edition of its own; E_FAIL when it reaches outside.
    virtual HRESULT GetTextRange(KOVIDftTextRange_var& range, int start, int end) = 0;
    /// An engineering symbol of the drafting standard, such as "<DIAMETER>". The range grows by one.
    virtual HRESULT InsertSymbol(const KOVUnicodeString& symbol, int position) = 0;
    /// A symbol of a font; the standard chooses when the font is empty. The range stays as it is.
    virtual HRESULT InsertSymbol(const KOVUnicodeString& symbol, int start, int end, const KOVUnicodeString& font) = 0;
};
