#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnTextFactory);
KOV_DECLARE_HANDLE(KOVIDrwText);

/// Creates texts in a view or a template.
class KOVIAnnTextFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnTextFactory, KOVBaseUnknown)
public:
    /// An empty text.
    virtual HRESULT CreateText(const KOVMathPoint2D& position, KOVBaseUnknown_var& text) = 0;
    /// A text of another feature type, named with its client and catalog. S_OK also when there is none: see the text.
    virtual HRESULT CreateCustomText(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                     const KOVUnicodeString& catalog, KOVIDrwText_var& text) = 0;
};
