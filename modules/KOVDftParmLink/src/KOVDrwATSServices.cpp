#include "KOVDrwATSServices.h"
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVIAttributesDescription.h"

int KOVDrwATSServices::ExtractLinkIndex(const KOVUnicodeString& definition)
{
    int index = -1;
    const int separator = definition.SearchLastSubString(";");
    if (separator > 0) definition.GetSubString(separator + 1).ConvertToNum(index);
    return index;
}

HRESULT KOVDrwATSServices::GetAssociatedDefs(const KOVListValKOVUnicodeString& definitions, const KOVRawCollint& links,
                                             KOVRawCollint& positions)
{
    positions.RemoveAll();
    for (int i = 1; i <= definitions.Size(); ++i)
        if (links.Locate(ExtractLinkIndex(definitions[i]))) positions.Append(i);
    return S_OK;
}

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
