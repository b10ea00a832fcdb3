/*
 * Stateless helpers for text templates. They clear the type and solve status kept as properties on
 * a text, compose what a template attribute shows in place of a value, and look up the physical id
 * of a text's PLM representation.
 */
#include "KOVDrwTextTemplateServices.h"
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwTextGroup.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVIPLMComponent.h"
#include "KOVIProperty.h"

HRESULT KOVDrwTextTemplateServices::UnsetAssociatedType(const KOVBaseUnknown_var& text)
{
    const KOVIDrwTextTemplate_var templates = text;
    if (!templates) return E_NOTIMPL;
    const KOVIProperty_var properties = text;
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    // The type is removed whichever result follows. S_OK means that a link template remains and
    // the solve status is kept; otherwise the status goes too and E_INVALIDARG is returned.
    properties->RemoveProperty("DrwTTAssocTypeName");
    if (templates->HasLinkTemplate()) return S_OK;
    UnsetSolved(text);
    return E_INVALIDARG;
}

void KOVDrwTextTemplateServices::UnsetSolved(const KOVBaseUnknown_var& text)
{
    if (const KOVIProperty_var properties = text) properties->RemoveProperty("DrwTTSolveStatus");
}

KOVUnicodeString KOVDrwTextTemplateServices::GetPlaceholder(KOVBaseUnknown* text, const KOVDrwTextGroup& group)
{
    KOVUnicodeString type = group.GetTextTemplateTypeName();
    const KOVUnicodeString name = group.GetTextTemplateAttributeName();
    const KOVIDrwTextTemplate_var templates(text);
    // The type named by the group wins; the text's own associated type only fills in for an empty
    // one.
    if (type.IsEmpty() && templates) templates->GetAssociatedTypeName(type);
    KOVUnicodeString attribute, full;
    const bool isKnown =
        !type.IsEmpty() && Succeeded(KOVDrwATSServices::BuildStringToDisplay(nullptr, type, name, attribute, full));
    // With no type, the name "Mass" gives "[Mass]".
    return isKnown ? full : u"[" + name + u"]";
}

KOVUnicodeString KOVDrwTextTemplateServices::GetComponentId(KOVBaseUnknown* text)
{
    const KOVIPLMComponent_var component = KOVDibPLMComponentsToolbox::GetPLMRepresentation(text);
    KOVIAdpPLMIdentificator_var identificator;
    if (component) component->GetIdentificator(identificator);
    return identificator ? identificator->GetPhysicalId() : KOVUnicodeString();
}
