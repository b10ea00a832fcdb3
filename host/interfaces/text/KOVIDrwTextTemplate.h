#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVAnnLinkTemplate);
KOV_DECLARE_HANDLE(KOVIDrwTextTemplate);
KOV_DECLARE_HANDLE_LIST(KOVAnnLinkTemplate);

/// The templates in a text: places that stand for an attribute until an object is given. Link templates are solved by
/// the object itself, templates of extended attributes by its identifier.
class KOVIDrwTextTemplate : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwTextTemplate, KOVBaseUnknown)
public:
    /// Solves anew the link templates whose target was changed. `KOV_S_NOVALUE`, a success: a value is shown without
    /// a link.
    virtual HRESULT UpdateResolution(const KOVListValKOVAnnLinkTemplate_var& templates) = 0;
    /// Writes the values as plain text.
    virtual HRESULT SolveWithoutLink(KOVBaseUnknown* target) = 0;
    /// The text follows the values from then on; where it can't, the answer is `KOV_S_NOVALUE`.
    virtual HRESULT SolveWithLink(KOVBaseUnknown* target) = 0;
    virtual HRESULT GetAssociatedTypeName(KOVUnicodeString& name) = 0;
    /// True for templates of extended attributes too.
    virtual bool HasLinkTemplate() = 0;
    /// E_FAIL for a text without templates.
    virtual HRESULT IsSolved(bool& solved) = 0;
    virtual HRESULT SolveEAAttribute(const KOVUnicodeString& plmId) = 0;
    virtual HRESULT GetListOfLinkTemplates(KOVListValKOVAnnLinkTemplate_var& templates) = 0;
    virtual HRESULT GetListOfEATemplates(KOVListValKOVAnnLinkTemplate_var& templates) = 0;
};
