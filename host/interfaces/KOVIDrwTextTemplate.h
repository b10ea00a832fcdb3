#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

class KOVUnicodeString;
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

template <class C, class I = KOVIDrwTextTemplate> class TIEKOVIDrwTextTemplate : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT UpdateResolution(const KOVListValKOVAnnLinkTemplate_var& templates) override
    {
        return this->implementation_->UpdateResolution(templates);
    }
    HRESULT SolveWithoutLink(KOVBaseUnknown* target) override
    {
        return this->implementation_->SolveWithoutLink(target);
    }
    HRESULT SolveWithLink(KOVBaseUnknown* target) override { return this->implementation_->SolveWithLink(target); }
    HRESULT GetAssociatedTypeName(KOVUnicodeString& name) override
    {
        return this->implementation_->GetAssociatedTypeName(name);
    }
    bool HasLinkTemplate() override { return this->implementation_->HasLinkTemplate(); }
    HRESULT IsSolved(bool& solved) override { return this->implementation_->IsSolved(solved); }
    HRESULT SolveEAAttribute(const KOVUnicodeString& plmId) override
    {
        return this->implementation_->SolveEAAttribute(plmId);
    }
    HRESULT GetListOfLinkTemplates(KOVListValKOVAnnLinkTemplate_var& templates) override
    {
        return this->implementation_->GetListOfLinkTemplates(templates);
    }
    HRESULT GetListOfEATemplates(KOVListValKOVAnnLinkTemplate_var& templates) override
    {
        return this->implementation_->GetListOfEATemplates(templates);
    }
};
