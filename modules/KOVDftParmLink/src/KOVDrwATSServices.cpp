#include "KOVDrwATSServices.h"
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVIAttributesDescription.h"

HRESULT KOVDrwATSServices::BuildStringToDisplay(const KOVBaseUnknown_var& type, const KOVUnicodeString& typeName,
                                                const KOVUnicodeString& attributeName,
                                                KOVUnicodeString& attributeDisplay, KOVUnicodeString& fullDisplay)
{
    KOVIType_var known = type;
    if (!known) {
        if (!KOVCheckTrue(!typeName.IsEmpty())) return E_UNEXPECTED;
        const KOVITypeDictionary_var types = KOVGlobalFunctions::GetTypeDictionary();
        if (!KOVCheckHandle(types)) return E_UNEXPECTED;
        types->FindType(typeName, known);
    }
    if (!KOVCheckHandle(known)) return E_UNEXPECTED;
    if (attributeName.IsEmpty()) {
        KOVAnnAssert("ON INT VALUE (VAL=0)", "BAD Integer Value");
        return E_UNEXPECTED;
    }
    const KOVIAttributesDescription_var attributes = known;
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;

    KOVUnicodeString typeDisplay = known->GetNLSName();
    if (typeDisplay.IsEmpty()) typeDisplay = known->Name();
    if (!KOVCheckTrue(!typeDisplay.IsEmpty())) return E_UNEXPECTED;

    KOVAttributeInfos infos;
    KOVUnicodeString attribute;
    if (KOVCheckSuccess(attributes->FindAttribute(attributeName, infos))) attribute = infos.GetNLSName();
    if (attribute.IsEmpty()) attribute = attributeName;

    attributeDisplay = u"[" + attribute + u"]";
    fullDisplay = u"[" + typeDisplay + u"." + attribute + u"]";
    return S_OK;
}
