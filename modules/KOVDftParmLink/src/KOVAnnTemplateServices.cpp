#include "KOVAnnTemplateServices.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVDrwTextTemplateServices.h"
#include "KOVGetEnv.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnDetail.h"
#include "KOVIAnnInstantiateTemplate.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIDibTemplateGetMain.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVILinkableObject.h"
#include "KOVInstantiationStrategy.h"
#include "KOVMath2D.h"
#include <cstring>

namespace {

KOVBaseUnknown_var GetMainObject(KOVBaseUnknown* templateObject)
{
    const KOVIDibTemplateGetMain_var holder(templateObject);
    KOVBaseUnknown_var main = templateObject;
    if (holder) holder->GetMain(main);
    return main;
}

bool AreInSameDocument(KOVBaseUnknown* target, const KOVBaseUnknown_var& templateObject)
{
    const KOVILinkableObject_var first(target), second = templateObject;
    const KOVBaseUnknown_var document = first && second ? first->GetDocument() : nullptr;
    return document && document == second->GetDocument();
}

/// Objects in which labels are defined take copies: nothing in them follows another document.
bool TakesCopiesOnly(KOVBaseUnknown* target)
{
    return !std::strcmp(target->IsA(), "DIFLabelTemplate") || !std::strcmp(target->IsA(), "DrwDetail");
}

/// Solves the templates of a text by an object, in the given way.
HRESULT Solve(const KOVBaseUnknown_var& text, KOVBaseUnknown* target,
              HRESULT (KOVIDrwTextTemplate::*solve)(KOVBaseUnknown*))
{
    const KOVIDrwTextTemplate_var templates = text;
    if (!templates || !templates->HasLinkTemplate()) return E_INVALIDARG;
    const PLMIOmbVirtualObjectDescriptor_var source(target);
    if (!source && !KOVCheckTrue(!KOVDrwParmLinksServices::TakesDescriptorsOnly())) return E_UNEXPECTED;
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    if (source &&
        !KOVCheckSuccess(KOVDrwParmLinksServices::BuildSuitableVirtualObjectDescriptor(text, source, descriptor)))
        return E_UNEXPECTED;
    return ((*templates).*solve)(source ? descriptor.GetObject() : target);
}

template <class Visitor>
HRESULT InstantiateText(KOVBaseUnknown* target, const KOVMathPoint2D& position, KOVBaseUnknown* element,
                        KOVBaseUnknown* templateObject, KOVBaseUnknown* value, KOVBaseUnknown_var& instance)
{
    const KOVAnnInstantiation instantiation{target, &position, element, GetMainObject(templateObject)};
    Visitor visitor(instantiation, value);
    return TextTemplateInstantiationStrategy(visitor, instantiation, value).Instantiate(instance);
}

} // namespace

// --- annotations

HRESULT KOVAnnTemplateInstantiationServices::Instantiate(KOVBaseUnknown* target, const KOVMathPoint2D* position,
                                                         KOVBaseUnknown* element, KOVBaseUnknown* templateObject,
                                                         KOVBaseUnknown_var& instance)
{
    static const bool importsLabels = KOVGetEnv("DEV_LABELIMPORT_TMP");
    if (!KOVCheckPointer(target)) return E_UNEXPECTED;
    const KOVBaseUnknown_var main = GetMainObject(templateObject);
    const bool isSameDocument = AreInSameDocument(target, main);
    if (importsLabels && !isSameDocument && !TakesCopiesOnly(target) && main &&
        !std::strcmp(main->IsA(), "DrwAnnLabel"))
        return InstantiateWithLink(target, position, element, templateObject, instance);
    const KOVAnnInstantiation instantiation{target, position, element, main};
    KOVAnnIsolateCloningVisitor visitor(instantiation, isSameDocument);
    return DefaultInstantiationStrategy(visitor, instantiation).Instantiate(instance);
}

HRESULT KOVAnnTemplateInstantiationServices::InstantiateWithLink(KOVBaseUnknown* target, const KOVMathPoint2D* position,
                                                                 KOVBaseUnknown* element,
                                                                 KOVBaseUnknown* templateObject,
                                                                 KOVBaseUnknown_var& instance)
{
    if (!KOVCheckPointer(target)) return E_UNEXPECTED;
    if (TakesCopiesOnly(target)) return Instantiate(target, position, element, templateObject, instance);
    const KOVBaseUnknown_var main = GetMainObject(templateObject);
    if (!KOVIAnn2DSymbol_var(main) && !KOVIAnnDetail_var(main)) return E_FAIL;
    if (AreInSameDocument(target, main)) return E_FAIL;
    const KOVIAnnLabelInstanceFactory_var factory(target);
    if (!KOVCheckPointer(factory.Get())) return E_UNEXPECTED;
    return factory->CreateLabelInstance(position, element, main.GetObject(), instance);
}

// --- texts

HRESULT
KOVDrwTextTemplateInstantiationServices::InstantiateFromCatalog(KOVBaseUnknown* target, const KOVMathPoint2D& position,
                                                                KOVBaseUnknown* element, KOVBaseUnknown* templateObject,
                                                                KOVBaseUnknown* value, KOVBaseUnknown_var& instance)
{
    return InstantiateText<KOVAnnCatalogTextTemplateCloningVisitor>(target, position, element, templateObject, value,
                                                                    instance);
}

HRESULT
KOVDrwTextTemplateInstantiationServices::InstantiateWithLinks(KOVBaseUnknown* target, const KOVMathPoint2D& position,
                                                              KOVBaseUnknown* element, KOVBaseUnknown* templateObject,
                                                              KOVBaseUnknown* value, KOVBaseUnknown_var& instance)
{
    return InstantiateText<KOVAnnLinkedTextTemplateCloningVisitor>(target, position, element, templateObject, value,
                                                                   instance);
}

HRESULT KOVDrwTextTemplateInstantiationServices::SolveLinkTemplate(const KOVBaseUnknown_var& text,
                                                                   KOVBaseUnknown* target)
{
    return Solve(text, target, &KOVIDrwTextTemplate::SolveWithoutLink);
}

HRESULT KOVAnnTemplateResolutionServices::LinkTextTemplate(const KOVBaseUnknown_var& text, KOVBaseUnknown* target)
{
    return Solve(text, target, &KOVIDrwTextTemplate::SolveWithLink);
}

HRESULT KOVAnnTemplateResolutionServices::SolveEATextTemplate(const KOVBaseUnknown_var& text,
                                                              const KOVUnicodeString& plmId)
{
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    const KOVUnicodeString id = plmId.IsEmpty() ? KOVDrwTextTemplateServices::GetComponentId(text.GetObject()) : plmId;
    const KOVIDrwTextTemplate_var templates = text;
    if (!KOVCheckTrue(!id.IsEmpty()) || !KOVCheckHandle(templates)) return E_UNEXPECTED;
    return templates->HasLinkTemplate() ? templates->SolveEAAttribute(id) : E_FAIL;
}

// --- for applications

namespace {

class KOVEAnnInstantiateTemplate : public KOVIAnnInstantiateTemplate {
public:
    using KOVIAnnInstantiateTemplate::KOVIAnnInstantiateTemplate;
    HRESULT Instantiate(const KOVMathPoint2D& position, KOVBaseUnknown* element, KOVBaseUnknown* templateObject,
                        KOVBaseUnknown_var& instance) override
    {
        return KOVAnnTemplateInstantiationServices::Instantiate(GetImpl(), position, element, templateObject, instance);
    }
    HRESULT InstantiateWithLink(const KOVMathPoint2D& position, KOVBaseUnknown* element, KOVBaseUnknown* templateObject,
                                KOVBaseUnknown_var& instance) override
    {
        return KOVAnnTemplateInstantiationServices::InstantiateWithLink(GetImpl(), &position, element, templateObject,
                                                                        instance);
    }
};

} // namespace

KOV_BOA(KOVIAnnInstantiateTemplate, KOVEAnnInstantiateTemplate, "View", "DrwDetail", "View2DL", "DifViewRoot",
        "DIFDetailTemplate", "DIFLabelTemplate", "DIFTableTemplate", "DIFTextTemplate")
