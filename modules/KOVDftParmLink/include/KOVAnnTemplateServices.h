#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"
#include "KOVUnicodeString.h"

// Templates are annotations, or objects that hold one. A failed instantiation leaves nothing behind.

/// Makes annotations from templates.
class KOVAnnTemplateInstantiationServices {
public:
    /// Copies a template into a view, a template or another annotation set. The copy goes to the position with the head
    /// of its first leader, and is tied to the element; both may be null.
    static HRESULT Instantiate(KOVBaseUnknown* target, const KOVMathPoint2D* position, KOVBaseUnknown* element,
                               KOVBaseUnknown* templateObject, KOVBaseUnknown_var& instance);
    static HRESULT Instantiate(KOVBaseUnknown* target, const KOVMathPoint2D& position, KOVBaseUnknown* element,
                               KOVBaseUnknown* templateObject, KOVBaseUnknown_var& instance)
    {
        return Instantiate(target, &position, element, templateObject, instance);
    }
    /// Makes a label that follows a symbol or detail of another document; in a label template or a detail, a copy.
    /// E_FAIL for other templates.
    static HRESULT InstantiateWithLink(KOVBaseUnknown* target, const KOVMathPoint2D* position, KOVBaseUnknown* element,
                                       KOVBaseUnknown* templateObject, KOVBaseUnknown_var& instance);
};

/// Makes texts from text templates, with the values of an object.
class KOVDrwTextTemplateInstantiationServices {
public:
    /// E_INVALIDARG for a text without templates, or with solved ones.
    static HRESULT InstantiateFromCatalog(KOVBaseUnknown* target, const KOVMathPoint2D& position,
                                          KOVBaseUnknown* element, KOVBaseUnknown* templateObject,
                                          KOVBaseUnknown* value, KOVBaseUnknown_var& instance);
    /// The text follows the values. KOV_S_NOVALUE when it can't follow one of them.
    static HRESULT InstantiateWithLinks(KOVBaseUnknown* target, const KOVMathPoint2D& position, KOVBaseUnknown* element,
                                        KOVBaseUnknown* templateObject, KOVBaseUnknown* value,
                                        KOVBaseUnknown_var& instance);
    /// Gives the templates of a text the values of an object as they are now.
    static HRESULT SolveLinkTemplate(const KOVBaseUnknown_var& text, KOVBaseUnknown* target);
};

/// Gives the templates of a copied annotation their values.
class KOVAnnTemplateResolutionServices {
public:
    /// Lets the templates of a text follow the values of an object.
    static HRESULT LinkTextTemplate(const KOVBaseUnknown_var& text, KOVBaseUnknown* target);
    /// Solves the templates of extended attributes by the identifier of their object; an empty one stands for the
    /// component that the text belongs to.
    static HRESULT SolveEATextTemplate(const KOVBaseUnknown_var& text, const KOVUnicodeString& plmId);
};
