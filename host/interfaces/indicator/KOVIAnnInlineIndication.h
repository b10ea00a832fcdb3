#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnInlineIndication);

/// A text without frame that ends a row of indicators. It is made and added like a `KOVIAnnAdjacentIndicator`, by the
/// class name "KOVAnnInlineIndicationProxy".
class KOVIAnnInlineIndication : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnInlineIndication, KOVBaseUnknown)
public:
    virtual HRESULT GetCaption(KOVUnicodeString& caption) = 0;
    virtual HRESULT SetCaption(const KOVUnicodeString& caption) = 0;
    /// As that of an adjacent indicator.
    virtual HRESULT GetCaptionTextRange(KOVBaseUnknown_var& range) = 0;
};
