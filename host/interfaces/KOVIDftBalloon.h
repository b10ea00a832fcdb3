#pragma once
#include "KOVInterface.h"
#include <string>

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIDftBalloon);

/// A balloon: a short text in a frame, with a leader to what it names.
class KOVIDftBalloon : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftBalloon, KOVBaseUnknown)
public:
    /// Fails for an empty text.
    virtual HRESULT GetWideString(std::wstring& text) = 0;
    virtual HRESULT GetString(KOVUnicodeString& text) = 0;
    /// E_FAIL for null.
    virtual HRESULT SetWideString(const wchar_t* text) = 0;
    virtual HRESULT SetString(const KOVUnicodeString& text) = 0;
};

template <class C, class I = KOVIDftBalloon> class TIEKOVIDftBalloon : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT GetWideString(std::wstring& text) override { return this->implementation_->GetWideString(text); }
    HRESULT GetString(KOVUnicodeString& text) override { return this->implementation_->GetString(text); }
    HRESULT SetWideString(const wchar_t* text) override { return this->implementation_->SetWideString(text); }
    HRESULT SetString(const KOVUnicodeString& text) override { return this->implementation_->SetString(text); }
};
