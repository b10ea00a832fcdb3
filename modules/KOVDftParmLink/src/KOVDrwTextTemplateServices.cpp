#include "KOVDrwTextTemplateServices.h"
#include "KOVCheck.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVIPLMComponent.h"
#include "KOVIProperty.h"

HRESULT KOVDrwTextTemplateServices::UnsetAssociatedType(const KOVBaseUnknown_var& text)
{
    const KOVIDrwTextTemplate_var templates = text;
    if (!templates) return E_NOTIMPL;
    const KOVIProperty_var properties = text;
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    properties->RemoveProperty("DrwTTAssocTypeName");
    return templates->HasLinkTemplate() ? S_OK : E_INVALIDARG;
}

KOVUnicodeString KOVDrwTextTemplateServices::GetComponentId(KOVBaseUnknown* text)
{
    const KOVIPLMComponent_var component = KOVDibPLMComponentsToolbox::GetPLMRepresentation(text);
    KOVIAdpPLMIdentificator_var identificator;
    if (component) component->GetIdentificator(identificator);
    return identificator ? identificator->GetPhysicalId() : KOVUnicodeString();
}
