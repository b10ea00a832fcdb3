/*
 * Keeps the texts and extended attributes that the application supplies, and turns knowledge
 * values into the text that shows them. The setters fill two containers shared by the whole
 * process, and the getters read from them. For the display, Write descends into lists, adds units
 * and leaves ratios to WriteRatio.
 */
#include "KOVDibAnnServices.h"
#include "KOVIAttributesDescription.h"
#include "KOVIYubObject.h"
#include "KOVIYubParm.h"
#include <array>
#include <map>

namespace {

std::array<KOVUnicodeString, 6> ApplicationTexts;

std::map<KOVUnicodeString, std::map<KOVUnicodeString, KOVUnicodeString>> ExtendedAttributes; ///< by identifier and name

// The sign is tested before the cast, as -1 would otherwise become a huge number.
bool IsApplicationText(int number) { return number >= 0 && std::size_t(number) < ApplicationTexts.size(); }

} // namespace

HRESULT KOVDibAnnServices::RetrieveGAAttributeValue(int number, KOVUnicodeString& value)
{
    // The number is checked first, because it serves as an index right after. An empty text means
    // that none was given.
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

HRESULT KOVDibAnnServices::GetEAAttributeValues(const KOVUnicodeString& plmId, KOVListValKOVUnicodeString& names,
                                                KOVListValKOVUnicodeString& values)
{
    const auto object = ExtendedAttributes.find(plmId);
    if (object == ExtendedAttributes.end()) return E_FAIL;
    // Names and values are appended in step, sorted by name, so equal positions belong together.
    // The lists aren't emptied first; what the caller had in them stays in front.
    for (const auto& [name, value] : object->second) {
        names.Append(name);
        values.Append(value);
    }
    return S_OK;
}

HRESULT KOVDibAnnServices::RetrieveEAAttributeValue(const KOVUnicodeString& name, const KOVUnicodeString& plmId,
                                                    KOVUnicodeString& value)
{
    // Looked up with find, since the index operator would create the object, and
    // GetEAAttributeValues would then succeed for an identifier that was never given.
    const auto object = ExtendedAttributes.find(plmId);
    if (object == ExtendedAttributes.end()) return E_FAIL;
    const auto attribute = object->second.find(name);
    if (attribute == object->second.end()) return E_FAIL;
    value = attribute->second;
    return S_OK;
}

void KOVDibAnnServices::SetEAAttributeValue(const KOVUnicodeString& name, const KOVUnicodeString& plmId,
                                            const KOVUnicodeString& value)
{
    ExtendedAttributes[plmId][name] = value;
}

namespace {

/// "2 : 1" or "1 : 2.5".
KOVUnicodeString WriteRatio(const KOVIValue_var& value)
{
    constexpr int Digits = 4;
    double ratio = 0;
    // Zero and negative numbers have no such form, and zero would be divided by below; they show
    // the value's own text.
    if (Failed(value->AsReal(ratio)) || ratio <= 0) return value->GetText();
    // The larger side is written out and the other is 1: 2 gives "2 : 1", while 0.4 gives 1 / 0.4
    // = 2.5 and so "1 : 2.5".
    return ratio >= 1 ? KOVUnicodeString::BuildFromReal(ratio, Digits) + " : 1"
                      : "1 : " + KOVUnicodeString::BuildFromReal(1 / ratio, Digits);
}

KOVUnicodeString Write(const KOVIValue_var& value, bool showUnit)
{
    // Items are counted from 1 and may be lists themselves. Two items give "A; B", and an empty
    // list gives an empty text.
    if (const KOVIList_var list = value) {
        KOVUnicodeString text;
        for (int i = 1; i <= list->GetSize(); ++i) text += (i > 1 ? "; " : "") + Write(list->GetItem(i), showUnit);
        return text;
    }
    const KOVIYubParm_var parameter = value;
    // A value that is no parameter has no unit and shows its plain text.
    const KOVUnicodeString unit = parameter ? parameter->GetUnit() : "";
    // Tested before showUnit, so a ratio looks the same whether units are wanted or not.
    if (unit == KOVYub::Ratio) return WriteRatio(value);
    if (unit.IsEmpty() || !showUnit) return value->GetText();
    return value->GetText() + (unit == "\u00B0" ? "" : " ") + unit; // "12 mm", but "45\u00B0"
}

} // namespace

HRESULT KOVDibAnnYubDisplay::GetDisplay(KOVBaseUnknown* value, KOVBaseUnknown*, const KOVAttributeInfos*, bool showUnit,
                                        KOVUnicodeString& text)
{
    const KOVIValue_var shown(value);
    if (shown.IsNull()) return E_FAIL;
    text = Write(shown, showUnit);
    return S_OK;
}

HRESULT KOVDibAnnYubDisplay::GetPreciseTypeAndAttrInfos(const KOVIYubObject_var& object,
                                                        const KOVUnicodeString& attribute, KOVIType_var& type,
                                                        KOVAttributeInfos& infos)
{
    const KOVIType_var ofObject = KOVYubSharedServices::Type(object);
    // The type is asked first, so its description wins over that of the object. Whichever of them
    // answers, the type handed back is that of the object.
    for (const KOVIAttributesDescription_var attributes : {KOVBaseUnknown_var(ofObject), KOVBaseUnknown_var(object)}) {
        if (!attributes || Failed(attributes->FindAttribute(attribute, infos))) continue;
        type = ofObject;
        return S_OK;
    }
    return E_FAIL;
}
