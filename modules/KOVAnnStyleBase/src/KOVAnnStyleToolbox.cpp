#include "KOVAnnStyleToolbox.h"
#include "KOVDrwFontList.h"
#include "KOVIDftElementWithStandard.h"
#include "KOVIDftElementWithStyle.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTextProperties.h"

namespace {

/// The fonts that the standard of the text allows; empty for all.
KOVListValKOVUnicodeString GetAllowedFonts(const KOVIDrwTextProperties_var& text)
{
    const KOVIDftElementWithStandard_var element = text;
    KOVIDrwStandard_var standard;
    KOVListValKOVUnicodeString fonts, named;
    if (element) element->GetStandard(standard);
    if (standard) standard->GetStringListParameter("General.AllowedTextFonts", fonts);
    for (const KOVUnicodeString& font : fonts)
        if (!font.IsEmpty()) named.Append(font);
    return named;
}

/// The font of texts whose style names none; empty in a process without fonts.
KOVUnicodeString GetDefaultFont(const KOVIDftStyle_var& style, const KOVIDrwTextProperties_var& text)
{
    const KOVDrwFontList* list = KOVDrwFontList::sGetDrwFontList();
    if (!list) return {};
    const KOVUnicodeString file = list->GetDrwDefaultFontName();
    const bool isIso = file.GetLowerCase() == "monos.pfb" && KOVUsesIsoFont(style);
    const KOVUnicodeString font = list->ShortName(isIso ? KOVUnicodeString("QXISO1.otf") : file);
    const KOVListValKOVUnicodeString allowed = GetAllowedFonts(text);
    return allowed.IsEmpty() || allowed.Locate(font) ? font : allowed[1];
}

struct Colour {
    unsigned red = 0, green = 0, blue = 0;
    static constexpr unsigned Opaque = 255;
};

/// Black for a colour that was badly made.
Colour ToColour(const KOVRawCollint& components)
{
    const bool isGood = components.Size() == 3 && components[1] >= 0 && components[2] >= 0 && components[3] >= 0;
    return isGood ? Colour{unsigned(components[1]), unsigned(components[2]), unsigned(components[3])} : Colour();
}

} // namespace

HRESULT KOVAnnStyleToolbox::ApplyFontStyle(const KOVIDftStyle_var& style, const char* prefix,
                                           const KOVIDrwTextProperties_var& text, DftStyleApplyMode mode)
{
    constexpr double DefaultSize = 3.5, SmallestSize = 0.2;
    if (!style || !prefix || !text) return E_FAIL;
    const KOVStyleGroup values(style, prefix);
    const bool withDefaults = mode != DftStyleKeepMissing;
    auto apply = [&](const char* key, auto value, auto write) {
        if (Succeeded(values.Read(key, value)) || withDefaults) write(value);
    };
    auto applyFlag = [&](const char* key, HRESULT (KOVITextProperties::*set)(bool)) {
        apply(key, KOVUnicodeString(), [&](const KOVUnicodeString& word) { ((*text).*set)(word == "Yes"); });
    };

    apply("Name", KOVUnicodeString(), [&](const KOVUnicodeString& name) {
        text->SetFontName(name.IsEmpty() ? GetDefaultFont(style, text) : name);
    });
    applyFlag("Bold", &KOVITextProperties::SetBold);
    applyFlag("Italic", &KOVITextProperties::SetItalic);
    apply("Size", DefaultSize, [&](double size) { text->SetFontSize(size >= SmallestSize ? size : DefaultSize); });
    applyFlag("Underline", &KOVITextProperties::SetUnderline);
    applyFlag("Strikethrough", &KOVITextProperties::SetStrikeThru);
    applyFlag("Overline", &KOVITextProperties::SetOverline);

    KOVRawCollint components;
    if (Succeeded(values.Read("Color", components)) || Succeeded(style->GetColorValue("Graphic.Color", components)) ||
        withDefaults) {
        const Colour colour = ToColour(components);
        text->SetFontColor(colour.red, colour.green, colour.blue, Colour::Opaque);
    }

    apply("Ratio", 100., [&](double percent) { text->SetFontRatio(percent / 100); });
    apply("Slant", 0., [&](double slant) { text->SetFontSlant(std::max(slant, 0.)); });
    apply("Spacing", 0., [&](double percent) { text->SetCharacterSpacing(percent / 100); });
    apply("Pitch", KOVUnicodeString(), [&](const KOVUnicodeString& word) {
        text->SetFontPitch(word == "Fixed" ? KOVPitchFixed : KOVPitchVariable);
    });
    applyFlag("Kerning", &KOVITextProperties::SetKerning);
    return S_OK;
}

HRESULT KOVAnnStyleToolbox::ApplyFrameStyle(const KOVIDftStyle_var& style, const char* prefix,
                                            const KOVIDrwTextProperties_var& text)
{
    if (!style || !text) return E_FAIL;
    const KOVStyleGroup values(style, prefix);
    HRESULT result = E_FAIL;
    const KOVUnicodeString name = values.Get("Frame.FrameName", KOVUnicodeString());
    if (!name.IsEmpty()) result = text->SetFrameName(name);
    if (!name.IsEmpty() && name != "None") {
        if (values.Is("Frame.Fill", "Yes")) text->SetFrameFill(1);
        KOVRawCollint components;
        if (Succeeded(values.Read("Frame.FillColor", components))) {
            const Colour colour = ToColour(components);
            text->SetFrameFillColor(colour.red, colour.green, colour.blue, Colour::Opaque);
        }
        double horizontal = 0, vertical = 0;
        if (Succeeded(values.Read("Frame.HorizontalMargin", horizontal)) &&
            Succeeded(values.Read("Frame.VerticalMargin", vertical)))
            text->SetFrameMargin(vertical, horizontal);
    }
    if (Succeeded(result)) return S_OK;

    KOVListVal<KOVDrwFrameType> supported;
    if (Failed(text->GetSupportedFrameTypes(supported))) return result;
    KOVDrwFrameType type = KOVFrameNone;
    KOVFindStyleFrame(values.Get("Frame", KOVUnicodeString()), type);
    return supported.IsEmpty() || supported.Locate(type) ? text->SetFrameType(type) : result;
}

HRESULT KOVAnnStyleToolbox::ApplyScriptStyle(const KOVIDftStyle_var& style, const char* prefix,
                                             const KOVIDrwTextProperties_var& text)
{
    if (!style || !text) return E_FAIL;
    const KOVStyleGroup values(style, prefix);
    auto getFactor = [&](const char* key, double percent) {
        const double given = values.Get(key, percent);
        return (given >= 0 && given <= 100 ? given : percent) / 100;
    };
    text->SetTextBackField(!values.Is("BackField", "No"));
    text->SetSuperscriptOffsetFactor(getFactor("SuperscriptOffset", 72.5));
    text->SetSuperscriptSizeFactor(getFactor("SuperscriptSize", 60.4));
    text->SetSubscriptOffsetFactor(getFactor("SubscriptOffset", 27.72));
    text->SetSubscriptSizeFactor(getFactor("SubscriptSize", 60.4));
    return S_OK;
}
