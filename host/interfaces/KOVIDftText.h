#pragma once
#include "KOVCollections.h"
#include "KOVIDftAnnotation.h"
#include <string>

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIDftText);
KOV_DECLARE_HANDLE(KOVIDftTextProperties);
KOV_DECLARE_HANDLE(KOVIDftTextRange);
enum KOVDrwWrappingMode : int;

/// A text as applications see it.
class KOVIDftText : public KOVIDftAnnotation {
    KOV_INTERFACE(KOVIDftText, KOVIDftAnnotation)
public:
    // The whole text. The wide forms refuse null and fail for an empty text.
    virtual HRESULT SetWideString(const wchar_t* text) = 0;
    virtual HRESULT SetString(const KOVUnicodeString& text) = 0;
    virtual HRESULT GetWideString(std::wstring& text) = 0;
    virtual HRESULT GetString(KOVUnicodeString& text) = 0;

    virtual HRESULT SetWrappingMode(KOVDrwWrappingMode mode) = 0;
    virtual HRESULT GetWrappingMode(KOVDrwWrappingMode& mode) = 0;
    /// Wraps the text too.
    virtual HRESULT SetWrappingWidth(double width) = 0;
    virtual HRESULT GetWrappingWidth(double& width) = 0;

    /// Characters count from 1; 0 and 0 are the whole text.
    virtual HRESULT GetTextRange(KOVIDftTextRange_var& range, int start, int end) = 0;
    virtual HRESULT GetTextProperties(KOVIDftTextProperties_var& properties) = 0;

    /// The type that each link template asks of its target, in the order of the text.
    virtual HRESULT GetLinkTemplateTypeNames(KOVListValKOVUnicodeString& names) = 0;
    /// Links each template to the target at the same place of the list; targets beyond the last template are left out.
    virtual HRESULT ResolveLinkTemplates(const KOVListValKOVBaseUnknown_var& targets) = 0;
};

template <class C, class I = KOVIDftText> class TIEKOVIDftText : public TIEKOVIDftAnnotation<C, I> {
public:
    using TIEKOVIDftAnnotation<C, I>::TIEKOVIDftAnnotation;
    HRESULT SetWideString(const wchar_t* text) override { return this->implementation_->SetWideString(text); }
    HRESULT SetString(const KOVUnicodeString& text) override { return this->implementation_->SetString(text); }
    HRESULT GetWideString(std::wstring& text) override { return this->implementation_->GetWideString(text); }
    HRESULT GetString(KOVUnicodeString& text) override { return this->implementation_->GetString(text); }
    HRESULT SetWrappingMode(KOVDrwWrappingMode mode) override { return this->implementation_->SetWrappingMode(mode); }
    HRESULT GetWrappingMode(KOVDrwWrappingMode& mode) override { return this->implementation_->GetWrappingMode(mode); }
    HRESULT SetWrappingWidth(double width) override { return this->implementation_->SetWrappingWidth(width); }
    HRESULT GetWrappingWidth(double& width) override { return this->implementation_->GetWrappingWidth(width); }
    HRESULT GetTextRange(KOVIDftTextRange_var& range, int start, int end) override
    {
        return this->implementation_->GetTextRange(range, start, end);
    }
    HRESULT GetTextProperties(KOVIDftTextProperties_var& properties) override
    {
        return this->implementation_->GetTextProperties(properties);
    }
    HRESULT GetLinkTemplateTypeNames(KOVListValKOVUnicodeString& names) override
    {
        return this->implementation_->GetLinkTemplateTypeNames(names);
    }
    HRESULT ResolveLinkTemplates(const KOVListValKOVBaseUnknown_var& targets) override
    {
        return this->implementation_->ResolveLinkTemplates(targets);
    }
};
