#pragma once
#include "KOVInterface.h"

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIDftComplexText);

/// A text-like annotation as one string.
class KOVIDftComplexText : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftComplexText, KOVBaseUnknown)
public:
    virtual HRESULT SetString(const KOVUnicodeString& text) = 0;
    virtual HRESULT GetString(KOVUnicodeString& text) = 0;
};

template <class C, class I = KOVIDftComplexText> class TIEKOVIDftComplexText : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT SetString(const KOVUnicodeString& text) override { return this->implementation_->SetString(text); }
    HRESULT GetString(KOVUnicodeString& text) override { return this->implementation_->GetString(text); }
};
