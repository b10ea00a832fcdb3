#pragma once
#include "KOVCollections.h"
#include "KOVIDftAnnotation.h"
#include "KOVUnicodeString.h"
#include <string>

KOV_DECLARE_HANDLE(KOVIDftText);
KOV_DECLARE_HANDLE(KOVIDftTextProperties);
KOV_DECLARE_HANDLE(KOVIDftTextRange);
enum KOVDrwWrappingMode : int;

/// A text as applications see it: the interface to begin with. `KOVIDftTextProperties` has its look, `KOVIDftTextRange`
/// some of its characters, `KOVIDftElementWithLeader` its leaders; `KOVIDrwText` says more about the same text.
class KOVIDftText : public KOVIDftAnnotation {
    KOV_INTERFACE(KOVIDftText, KOVIDftAnnotation)
public:
    // The whole text. The wide forms refuse null and fail for an empty text.
    virtual HRESULT SetWideString(const wchar_t* text) = 0;
    virtual HRESULT SetString(const KOVUnicodeString& text) = 0;
    virtual HRESULT GetWideString(std::wstring& text) = 0;
    virtual HRESULT GetString(KOVUnicodeString& text) = 0;

    // E_NOTIMPL for balloons, which are never wrapped.
    /// E_INVALIDARG where a text is to be wrapped that has no width yet.
    virtual HRESULT SetWrappingMode(KOVDrwWrappingMode mode) = 0;
    virtual HRESULT GetWrappingMode(KOVDrwWrappingMode& mode) = 0;
    /// Wraps the text too. Millimetres on the sheet.
    virtual HRESULT SetWrappingWidth(double width) = 0;
    virtual HRESULT GetWrappingWidth(double& width) = 0;

    /// Characters count from 1; 0 and 0 are the whole text, an end of 0 alone the place before the start.
    /// E_FAIL for a handle that isn't null.
    virtual HRESULT GetTextRange(KOVIDftTextRange_var& range, int start, int end) = 0;
    virtual HRESULT GetTextProperties(KOVIDftTextProperties_var& properties) = 0;

    /// The type that each link template asks of its target, in the order of the text.
    virtual HRESULT GetLinkTemplateTypeNames(KOVListValKOVUnicodeString& names) = 0;
    /// Links each template to the target at the same place of the list; targets beyond the last template are left out.
    virtual HRESULT ResolveLinkTemplates(const KOVListValKOVBaseUnknown_var& targets) = 0;
};
