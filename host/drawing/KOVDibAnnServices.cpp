#include "KOVDibAnnServices.h"
#include "KOVIValue.h"
#include "KOVIYubParm.h"
#include <array>

namespace {

std::array<KOVUnicodeString, 6> ApplicationTexts;

bool IsApplicationText(int number) { return number >= 0 && std::size_t(number) < ApplicationTexts.size(); }

} // namespace

HRESULT KOVDibAnnServices::RetrieveGAAttributeValue(int number, KOVUnicodeString& value)
{
    if (!IsApplicationText(number) || ApplicationTexts[std::size_t(number)].IsEmpty()) return E_FAIL;
    value = ApplicationTexts[std::size_t(number)];
    return S_OK;
}

HRESULT KOVDibAnnServices::SetGAAttributeValue(int number, const KOVUnicodeString& value)
{
    if (!IsApplicationText(number)) return E_INVALIDARG;
    ApplicationTexts[std::size_t(number)] = value;
    return S_OK;
}

HRESULT KOVDibAnnYubDisplay::GetDisplay(KOVBaseUnknown* value, KOVBaseUnknown*, const KOVAttributeInfos*, bool showUnit,
                                        KOVUnicodeString& text)
{
    const KOVIValue_var shown(value);
    if (!shown) return E_FAIL;
    text = shown->GetText();
    const KOVIYubParm_var parameter(value);
    if (showUnit && parameter) text += parameter->GetUnit();
    return S_OK;
}
