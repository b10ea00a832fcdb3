#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnSubString);

/// Extended attributes at the selection of a text.
class KOVIAnnSubString : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnSubString, KOVBaseUnknown)
public:
    /// What a template shows until it is solved.
    enum EATemplateDisplay : int {
        EATemplateTypeAndAttribute = 1,
        EATemplateAttribute = 2,
        EATemplateSubstitution = 3
    };

    virtual HRESULT SetEATemplate(const KOVUnicodeString& type, const KOVUnicodeString& attribute,
                                  EATemplateDisplay display) = 0;
    /// Without an identifier the attribute is that of the component which holds the text.
    virtual HRESULT SetEAAttribute(const KOVUnicodeString& type, const KOVUnicodeString& attribute,
                                   const KOVUnicodeString& plmId) = 0;
};
