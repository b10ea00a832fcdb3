#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"
#include <string>

KOV_DECLARE_HANDLE(KOVIDftBalloon);

/// A balloon: a short text in a frame, with a leader to what it names. Its place is that of a `KOVIDrwText`, its look
/// that of `KOVIDrwTextProperties`.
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
