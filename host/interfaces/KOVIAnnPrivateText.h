#pragma once
#include "KOVInterface.h"

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIAnnPrivateText);

/// What the publication of annotations asks of a text, and its string as it is stored.
class KOVIAnnPrivateText : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnPrivateText, KOVBaseUnknown)
public:
    /// Whether the text shows one linked value and nothing else, and so is published with its link.
    virtual bool IsOkForUDL() = 0;
    /// The names under which that value is published; empty where there is none.
    virtual HRESULT GetPLMAttNameForUDL(KOVUnicodeString& attributeName, KOVUnicodeString& plmId,
                                        KOVUnicodeString& kind) = 0;
    /// Without asking whether the kind of text takes this string there. 0 and 0 are the whole text.
    virtual HRESULT SetStringAtWithoutCheck(const KOVUnicodeString& text, int start, int end) = 0;
    virtual HRESULT GetStringAtWithoutCheck(KOVUnicodeString& text, int start, int end) = 0;
    /// Whether the next representation shows the values of extended attributes.
    virtual void ForceShowEAValues(bool show) = 0;
    virtual bool IsShowEAValues() = 0;
};

template <class C, class I = KOVIAnnPrivateText> class TIEKOVIAnnPrivateText : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    bool IsOkForUDL() override { return this->implementation_->IsOkForUDL(); }
    HRESULT GetPLMAttNameForUDL(KOVUnicodeString& attributeName, KOVUnicodeString& plmId,
                                KOVUnicodeString& kind) override
    {
        return this->implementation_->GetPLMAttNameForUDL(attributeName, plmId, kind);
    }
    HRESULT SetStringAtWithoutCheck(const KOVUnicodeString& text, int start, int end) override
    {
        return this->implementation_->SetStringAtWithoutCheck(text, start, end);
    }
    HRESULT GetStringAtWithoutCheck(KOVUnicodeString& text, int start, int end) override
    {
        return this->implementation_->GetStringAtWithoutCheck(text, start, end);
    }
    void ForceShowEAValues(bool show) override { this->implementation_->ForceShowEAValues(show); }
    bool IsShowEAValues() override { return this->implementation_->IsShowEAValues(); }
};
