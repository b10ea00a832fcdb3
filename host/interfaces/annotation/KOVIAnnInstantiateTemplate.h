#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIAnnInstantiateTemplate);

/// Makes copies of annotation templates in a view, a detail or another template.
class KOVIAnnInstantiateTemplate : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnInstantiateTemplate, KOVBaseUnknown)
public:
    /// The element is what the copy is made for; it may be null.
    virtual HRESULT Instantiate(const KOVMathPoint2D& position, KOVBaseUnknown* element, KOVBaseUnknown* templateObject,
                                KOVBaseUnknown_var& instance) = 0;
    /// Makes an instance of a symbol or detail of another document, which follows it.
    virtual HRESULT InstantiateWithLink(const KOVMathPoint2D& position, KOVBaseUnknown* element,
                                        KOVBaseUnknown* templateObject, KOVBaseUnknown_var& instance) = 0;
};
