#include "KOVDrwTextInstanceAdapter.h"
#include "KOVCheck.h"
#include "KOVIDrwAnnotationUpdate.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwAnnotationComponent.h"

namespace Keys = KOVKeySetDraftCatalog;

namespace {

using Properties = KOVITextProperties;

struct Flag {
    const char* name;
    HRESULT (Properties::*get)(bool& on);
    HRESULT (Properties::*set)(bool on);
};
constexpr Flag Flags[] = {
    {"Underline", &Properties::GetUnderline, &Properties::SetUnderline},
    {"Overline", &Properties::GetOverline, &Properties::SetOverline},
    {"StrikeThru", &Properties::GetStrikeThru, &Properties::SetStrikeThru},
    {"Superscript", &Properties::GetSuperscript, &Properties::SetSuperscript},
    {"Subscript", &Properties::GetSubscript, &Properties::SetSubscript},
    {"Kerning", &Properties::GetKerning, &Properties::SetKerning},
};

struct Measure {
    const char* name;
    HRESULT (Properties::*get)(double& value);
    HRESULT (Properties::*set)(double value);
};
constexpr Measure Measures[] = {
    {"FontRatio", &Properties::GetFontRatio, &Properties::SetFontRatio},
    {"CharacterSpacing", &Properties::GetCharacterSpacing, &Properties::SetCharacterSpacing},
};

struct Display {
    KOVDftTextBoxDisplay mode;
    const char* name;
};
constexpr Display Displays[] = {
    {KOVShowValue, "DftShowValue"}, {KOVShowGlobalBox, "DftShowGlobalBox"}, {KOVShowNothing, "DftNoshowValue"}};

KOVIYubParm_var MakeBoolean(const KOVUnicodeString& name, bool value)
{
    return KOVParmDictionary::GetVolatileFactory()->CreateBoolean(name, value ? KOVYub::True : KOVYub::False);
}

KOVIYubParm_var ReadDisplay(const KOVUnicodeString& name, KOVBaseUnknown* text)
{
    KOVDftTextBoxDisplay mode = KOVShowValue;
    if (const KOVIDrwAnnotationComponent_var component = text) component->GetTextBoxDisplay(mode);
    KOVListValKOVUnicodeString names;
    int position = 1;
    for (const Display& display : Displays) {
        names.Append(display.name);
        if (display.mode == mode) position = names.Size();
    }
    return KOVParmDictionary::GetVolatileFactory()->CreateEnumeration(name, names, position);
}

KOVIYubParm_var ReadLinkedValues(const KOVUnicodeString& name, const KOVIDrwParmLinks_var& links)
{
    const KOVIYubParmFactory_var factory = KOVParmDictionary::GetVolatileFactory();
    KOVListValKOVIValue_var values;
    for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) {
        KOVUnicodeString value;
        if (link && Succeeded(link->GetStoredValue(value))) values.Append(factory->CreateString(name, value)->Value());
    }
    return factory->CreateList("attrLinkValueList", values);
}

HRESULT WriteString(const KOVUnicodeString& name, const KOVUnicodeString& string, KOVIDrwText& text,
                    Properties& properties)
{
    if (name == "TextString") return text.SetStringAt(string, 0, 1);
    if (name == "FrameName") return properties.SetFrameName(string);
    for (const Display& display : Displays)
        if (name == "TextDisplayAtt" && string == display.name) return properties.SetTextBoxDisplay(display.mode);
    return E_FAIL;
}

/// E_FAIL for a name that is none of these, or a value of another type.
HRESULT Write(const KOVUnicodeString& name, const KOVIValue_var& value, KOVIDrwText& text, Properties& properties)
{
    const HRESULT result = KOVWriteNamedProperty(properties, name, value);
    KOVUnicodeString string;
    return Failed(result) && Succeeded(value->AsString(string)) ? WriteString(name, string, text, properties) : result;
}

} // namespace

KOVIYubParm_var KOVReadNamedProperty(KOVITextProperties& properties, const KOVUnicodeString& name)
{
    for (const Flag& flag : Flags) {
        bool on = false;
        if (name == flag.name) return Succeeded((properties.*flag.get)(on)) ? MakeBoolean(name, on) : nullptr;
    }
    for (const Measure& measure : Measures) {
        double value = 0;
        if (name == measure.name)
            return Succeeded((properties.*measure.get)(value))
                       ? KOVParmDictionary::GetVolatileFactory()->CreateReal(name, value)
                       : nullptr;
    }
    return nullptr;
}

HRESULT KOVWriteNamedProperty(KOVITextProperties& properties, const KOVUnicodeString& name, const KOVIValue_var& value)
{
    KOVYub::Boolean on = KOVYub::False;
    for (const Flag& flag : Flags)
        if (name == flag.name)
            return Succeeded(value->AsBoolean(on)) ? (properties.*flag.set)(on == KOVYub::True) : E_FAIL;
    double real = 0;
    for (const Measure& measure : Measures)
        if (name == measure.name) return Succeeded(value->AsReal(real)) ? (properties.*measure.set)(real) : E_FAIL;
    return E_FAIL;
}

KOVIValue_var KOVDrwTextInstanceAdapter::DoGetSpecificValue(const KOVUnicodeString& name)
{
    const KOVIDrwText_var text(this);
    const KOVIDrwTextProperties_var properties(this);
    if (!KOVCheckHandle(text) || !KOVCheckHandle(properties)) return nullptr;

    const KOVIDrwParmLinks_var links(this);
    KOVIYubParm_var parameter;
    if (name == "TextString") {
        KOVUnicodeString string;
        if (Succeeded(text->GetStringAt(string, 0, 0)))
            parameter = KOVParmDictionary::GetVolatileFactory()->CreateString(name, string);
    } else if (name == "HavingAttrLink") {
        if (links) parameter = MakeBoolean(name, links->HasAssociativeParmLink());
    } else if (name == "TextDisplayAtt") {
        parameter = ReadDisplay(name, this);
    } else if (name == "Activity") {
        const KOVISpecAttrAccess_var attributes(this);
        if (attributes) parameter = attributes->GetSpecObject(Keys::DrwAnnotationComponentInactivationFlag);
    } else if (name == "AttrLinkStatus") {
        int status = 0;
        if (const KOVIDrwAnnotationUpdate_var update = this)
            parameter = MakeBoolean(name, Succeeded(update->IsAnnotationUpToDate(status)) && status == KOVAnnUpToDate);
    } else if (name == "AttrLinkValue") {
        if (links) parameter = ReadLinkedValues(name, links);
    } else if (name == "FrameName") {
        KOVUnicodeString frame;
        if (Succeeded(properties->GetFrameName(frame)))
            parameter = KOVParmDictionary::GetVolatileFactory()->CreateString(name, frame);
    } else {
        parameter = KOVReadNamedProperty(*properties, name);
    }
    return parameter ? parameter->Value() : nullptr;
}

HRESULT KOVDrwTextInstanceAdapter::DoSetSpecificValue(const KOVUnicodeString& name, const KOVIValue_var& value)
{
    const KOVIDrwText_var text(this);
    const KOVIDrwTextProperties_var properties(this);
    if (!KOVCheckHandle(value) || !KOVCheckHandle(text) || !KOVCheckHandle(properties)) return E_UNEXPECTED;
    const HRESULT result = Write(name, value, *text, *properties);
    if (Succeeded(result)) properties->Refresh(KOVRefreshProperties);
    return result;
}
