/*
 * Carries font, frame and script settings from a drafting style to a text, reading them through a
 * KOVStyleGroup that puts the prefix before each key. Values are checked on the way: unusable
 * fonts, sizes, colours and percentages are replaced by defaults before the text sees them. Fonts
 * also depend on the font list of the process and on the standard of the text. For frames the
 * order matters, because fill and margins are settled only once the text has its frame.
 */
#include "KOVAnnStyleToolbox.h"
#include "KOVAnnVariableFrames.h"
#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "KOVIDftElementWithStandard.h"
#include "KOVIDftElementWithStyle.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTextProperties.h"
#include <algorithm>

namespace {

/// False for a font that this machine hasn't got, which is reported once.
bool IsFont(const KOVUnicodeString& name)
{
    const KOVDrwFontList* list = KOVDrwFontList::sGetDrwFontList();
    // Without a font list nothing can be checked, so the name passes as it is.
    if (!list || list->Index(name) >= 0) return true;
    // Lives as long as the process, so a missing font is reported once however many styles name
    // it.
    static KOVListValKOVUnicodeString reported;
    if (reported.Locate(name)) return false;
    reported.Append(name);
    KOVAnnAssert("UNKNOWN FONT", name.ConvertToUTF8().c_str());
    return false;
}

/// The fonts that the standard of the text allows; empty for all.
KOVListValKOVUnicodeString GetAllowedFonts(const KOVIDrwTextProperties_var& text)
{
    const KOVIDftElementWithStandard_var element = text;
    KOVIDrwStandard_var standard;
    KOVListValKOVUnicodeString fonts, named;
    if (element) element->GetStandard(standard);
    if (standard) standard->GetStringListParameter("General.AllowedTextFonts", fonts);
    // Fonts missing on this machine are dropped. If none of the listed ones is left, the result is
    // empty and the standard restricts nothing.
    for (const KOVUnicodeString& font : fonts)
        if (!font.IsEmpty() && IsFont(font)) named.Append(font);
    return named;
}

/// The font of texts whose style names none; empty in a process without fonts.
KOVUnicodeString GetDefaultFont(const KOVIDftStyle_var& style, const KOVIDrwTextProperties_var& text)
{
    const KOVDrwFontList* list = KOVDrwFontList::sGetDrwFontList();
    if (!list) return {};
    const KOVUnicodeString file = list->GetDrwDefaultFontName();
    // The ISO lettering replaces only this one default file, whatever the case of its name;
    // another default font is kept even for an ISO style.
    const bool isIso = file.GetLowerCase() == "monos.pfb" && KOVUsesIsoFont(style);
    const KOVUnicodeString font = list->ShortName(isIso ? KOVUnicodeString("QXISO1.otf") : file);
    const KOVListValKOVUnicodeString allowed = GetAllowedFonts(text);
    // A default font outside the allowed ones gives way to the first allowed font; these lists
    // count from 1.
    return allowed.IsEmpty() || allowed.Locate(font) ? font : allowed[1];
}

// Has no alpha, so comparing two colours ignores opacity. A default one is black.
struct Colour {
    unsigned red = 0, green = 0, blue = 0;
    static constexpr unsigned Opaque = 255;
    bool operator==(const Colour&) const = default;
};

/// Black for a colour that was badly made.
Colour ToColour(const KOVRawCollint& components)
{
    // Exactly three components from 0 to 255 are required: 255, 128, 0 is taken, while 300, 0, 0
    // or an empty list gives black.
    const bool isGood = components.Size() == 3 && std::all_of(components.begin(), components.end(),
                                                              [](int each) { return each >= 0 && each <= 255; });
    return isGood ? Colour{unsigned(components[1]), unsigned(components[2]), unsigned(components[3])} : Colour();
}

/// The frame that the style names, or else the one whose type it gives.
HRESULT SetFrame(const KOVStyleGroup& values, const KOVIDrwTextProperties_var& text)
{
    // Carries the outcome of the name attempt, and is returned again below when the type can't be
    // used either. E_FAIL stands for a style without a frame name.
    HRESULT result = E_FAIL;
    const KOVUnicodeString name = values.Get("Frame.FrameName", KOVUnicodeString());
    if (!name.IsEmpty()) result = text->SetFrameName(name);
    if (Succeeded(result)) return S_OK;

    KOVListVal<KOVDrwFrameType> supported;
    if (Failed(text->GetSupportedFrameTypes(supported))) return result;
    // A missing or unknown word leaves this as it is, so the text is then asked to have no frame.
    KOVDrwFrameType type = KOVFrameNone;
    KOVFindStyleFrame(values.Get("Frame", KOVUnicodeString()), type);
    // An empty list of supported types counts as no restriction.
    return supported.IsEmpty() || supported.Locate(type) ? text->SetFrameType(type) : result;
}

/// Fill and margins. What the style doesn't say becomes usual for the frame, whatever the text had before.
void SetFrameLook(const KOVStyleGroup& values, const KOVIDrwTextProperties_var& text)
{
    // Asked back from the text, because the frame may have been set by name and its type isn't
    // known here.
    KOVDrwFrameType type = KOVFrameNone;
    text->GetFrameType(type);
    if (type == KOVFrameNone) return;
    int fill = 0;
    text->GetFrameFill(fill);
    // A missing fill setting counts as no fill.
    if (const int wanted = values.Is("Frame.Fill", "Yes"); fill != wanted) text->SetFrameFill(wanted);
    KOVRawCollint components;
    const bool hasColour = Succeeded(values.Read("Frame.FillColor", components));
    const Colour colour = hasColour ? ToColour(components) : Colour{255, 255, 255};
    // Starts as the wanted colour, so that a text which reports none shows no difference. A colour
    // given by the style is written in either case, the usual white only where the text has
    // another.
    Colour present = colour;
    unsigned alpha = 0;
    text->GetFrameFillColor(present.red, present.green, present.blue, alpha);
    if (hasColour || !(present == colour))
        text->SetFrameFillColor(colour.red, colour.green, colour.blue, Colour::Opaque);
    // Margins that aren't stored follow the type.
    const KOVFrameMargins usual = KOVGetUsualFrameMargins(type);
    const double vertical = values.Get("Frame.VerticalMargin", usual.vertical),
                 horizontal = values.Get("Frame.HorizontalMargin", usual.horizontal);
    // Usual margins don't match these start values, so they are written when the text reports
    // none.
    double presentVertical = -1, presentHorizontal = -1;
    text->GetFrameMargin(presentVertical, presentHorizontal);
    if (vertical != presentVertical || horizontal != presentHorizontal) text->SetFrameMargin(vertical, horizontal);
}

} // namespace

HRESULT KOVAnnStyleToolbox::ApplyFontStyle(const KOVIDftStyle_var& style, const char* prefix,
                                           const KOVIDrwTextProperties_var& text, DftStyleApplyMode mode)
{
    constexpr double DefaultSize = 3.5, SmallestSize = 0.2;
    if (!style || !prefix || !text) return E_FAIL;
    const KOVStyleGroup values(style, prefix);
    const bool withDefaults = mode != DftStyleKeepMissing;
    // The value passed in is the default, which a failed read leaves in place. A missing setting
    // therefore writes its default, or with DftStyleKeepMissing leaves the text alone.
    auto apply = [&](const char* key, auto value, auto write) {
        if (Succeeded(values.Read(key, value)) || withDefaults) write(value);
    };
    auto applyFlag = [&](const char* key, HRESULT (KOVITextProperties::*set)(bool)) {
        // Only the exact word "Yes" switches a flag on; another word switches it off, as does a
        // missing one when defaults apply.
        apply(key, KOVUnicodeString(), [&](const KOVUnicodeString& word) { ((*text).*set)(word == "Yes"); });
    };

    apply("Name", KOVUnicodeString(), [&](const KOVUnicodeString& name) {
        text->SetFontName(name.IsEmpty() || !IsFont(name) ? GetDefaultFont(style, text) : name);
    });
    applyFlag("Bold", &KOVITextProperties::SetBold);
    applyFlag("Italic", &KOVITextProperties::SetItalic);
    // A size below 0.2 is not raised to that limit but becomes 3.5.
    apply("Size", DefaultSize, [&](double size) { text->SetFontSize(size >= SmallestSize ? size : DefaultSize); });
    applyFlag("Underline", &KOVITextProperties::SetUnderline);
    applyFlag("Strikethrough", &KOVITextProperties::SetStrikeThru);
    applyFlag("Overline", &KOVITextProperties::SetOverline);

    KOVRawCollint components;
    // The second key stands outside the prefix and is tried only if the group has no colour of its
    // own. If both are missing, components is empty and ToColour makes black.
    if (Succeeded(values.Read("Color", components)) || Succeeded(style->GetColorValue("Graphic.Color", components)) ||
        withDefaults) {
        const Colour colour = ToColour(components);
        text->SetFontColor(colour.red, colour.green, colour.blue, Colour::Opaque);
    }

    // Styles give percentages and the text takes factors, so 80 becomes 0.8.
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
    HRESULT result = SetFrame(values, text);
    // Runs only after a frame was accepted, since the usual margins are derived from its type.
    if (Succeeded(result)) SetFrameLook(values, text);
    return result;
}

HRESULT KOVAnnStyleToolbox::ApplyScriptStyle(const KOVIDftStyle_var& style, const char* prefix,
                                             const KOVIDrwTextProperties_var& text)
{
    if (!style || !text) return E_FAIL;
    const KOVStyleGroup values(style, prefix);
    auto getFactor = [&](const char* key, double percent) {
        const double given = values.Get(key, percent);
        // Out of range means the default, not the nearest limit: a superscript offset of 120 gives
        // 0.725, as a missing one does.
        return (given >= 0 && given <= 100 ? given : percent) / 100;
    };
    // On unless the style says "No", so a missing setting leaves the back field on.
    text->SetTextBackField(!values.Is("BackField", "No"));
    text->SetSuperscriptOffsetFactor(getFactor("SuperscriptOffset", 72.5));
    text->SetSuperscriptSizeFactor(getFactor("SuperscriptSize", 60.4));
    text->SetSubscriptOffsetFactor(getFactor("SubscriptOffset", 27.72));
    text->SetSubscriptSizeFactor(getFactor("SubscriptSize", 60.4));
    return S_OK;
}
