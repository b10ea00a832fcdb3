#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDrwTextProperties.h"
#include "Texts.h"
#include <functional>
#include <map>
#include <sstream>

namespace {

using P = KOVITextProperties;

template <class... Values> std::string Print(const Values&... values)
{
    std::ostringstream out;
    const auto print = [&out](const auto& value) {
        if constexpr (std::is_same_v<std::decay_t<decltype(value)>, KOVUnicodeString>)
            out << value.ConvertToUTF8() << ' ';
        else
            out << value << ' ';
    };
    (print(values), ...);
    return out.str();
}

/// One property as it is read and set, and what a new text with a frame has.
struct Property {
    template <class... Values, class... Arguments>
    Property(const char* newName, HRESULT (P::*get)(Values&...), HRESULT (P::*set)(Arguments...),
             std::tuple<Values...> newStandard, std::tuple<Values...> newOther, const char* newChanges = "")
        : name(newName), changes(newChanges)
    {
        const auto print = [](const auto&... values) { return Print(values...); };
        standard = std::apply(print, newStandard);
        other = std::apply(print, newOther);
        read = [get, print](P& properties) {
            std::tuple<Values...> values;
            const HRESULT result = std::apply([&](auto&... value) { return (properties.*get)(value...); }, values);
            return Succeeded(result) ? std::apply(print, values) : "failed " + std::to_string(result);
        };
        write = [set, newOther](P& properties) {
            return std::apply([&](const auto&... value) { return (properties.*set)(value...); }, newOther);
        };
    }

    std::string name, standard, other;
    std::string changes; ///< what else becomes another value with it
    std::function<std::string(P&)> read;
    std::function<HRESULT(P&)> write;
};

using Flag = std::tuple<bool>;
using Number = std::tuple<int>;
using Real = std::tuple<double>;
using Pen = std::tuple<unsigned>;
using Colour = std::tuple<unsigned, unsigned, unsigned, unsigned>;
using Name = std::tuple<KOVUnicodeString>;
const Colour Black{0, 0, 0, 255};

KOVUnicodeString GetDefaultFont()
{
    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    return fonts->ShortName(fonts->GetDrwDefaultFontName());
}

const std::vector<Property>& GetProperties()
{
    static const std::vector<Property> properties = {
        {"FontName", &P::GetFontName, &P::SetFontName, Name(GetDefaultFont()), Name("Monospace"), "CharacterSpacing "},
        {"FontSize", &P::GetFontSize, &P::SetFontSize, Real(4.233), Real(0.2)},
        {"FontColor", &P::GetFontColor, &P::SetFontColor, Black, Colour{200, 100, 50, 255}},
        {"Bold", &P::GetBold, &P::SetBold, Flag(false), Flag(true)},
        {"Italic", &P::GetItalic, &P::SetItalic, Flag(false), Flag(true)},
        {"Underline", &P::GetUnderline, &P::SetUnderline, Flag(false), Flag(true)},
        {"Overline", &P::GetOverline, &P::SetOverline, Flag(false), Flag(true)},
        {"StrikeThru", &P::GetStrikeThru, &P::SetStrikeThru, Flag(false), Flag(true)},
        {"Superscript", &P::GetSuperscript, &P::SetSuperscript, Flag(false), Flag(true)},
        {"Subscript", &P::GetSubscript, &P::SetSubscript, Flag(false), Flag(true)},
        {"Justification", &P::GetJustification, &P::SetJustification, std::tuple(KOVJustifyLeft),
         std::tuple(KOVJustifyRight)},
        {"Kerning", &P::GetKerning, &P::SetKerning, Flag(false), Flag(true)},
        {"AnchorPoint", &P::GetAnchorPoint, &P::SetAnchorPoint, std::tuple(KOVAnchorTopLeft),
         std::tuple(KOVDrwAnchorPoint(29))},
        {"FrameType", &P::GetFrameType, &P::SetFrameType, std::tuple(KOVFrameRectangle), std::tuple(KOVFrameDiamond),
         "FrameName FrameMargin "},
        {"FrameName", &P::GetFrameName, &P::SetFrameName, Name("Variable_Rectangle"), Name("Variable_Diamond"),
         "FrameType FrameMargin "},
        {"FrameColor", &P::GetFrameColor, &P::SetFrameColor, Black, Colour{10, 20, 30, 255}},
        {"FrameThickness", &P::GetFrameThickness, &P::SetFrameThickness, Pen(1), Pen(5)},
        {"FrameLineType", &P::GetFrameLineType, &P::SetFrameLineType, Pen(1), Pen(4)},
        {"FrameFill", &P::GetFrameFill, &P::SetFrameFill, Number(0), Number(1)},
        {"FrameFillColor", &P::GetFrameFillColor, &P::SetFrameFillColor, Colour{255, 255, 255, 255},
         Colour{1, 2, 3, 255}},
        {"FrameMargin", &P::GetFrameMargin, &P::SetFrameMargin, {2.0, 2.0}, {1.5, 2.5}},
        {"AutoFlip", &P::GetAutoFlip, &P::SetAutoFlip, Flag(true), Flag(false), "Mirroring "},
        {"LineSpacingMode", &P::GetLineSpacingMode, &P::SetLineSpacingMode, std::tuple(KOVLineSpacingByContent),
         std::tuple(KOVLineSpacingFixed)},
        {"LineSpacing", &P::GetLineSpacing, &P::SetLineSpacing, Real(0), Real(6.5)},
        {"Mirroring", &P::GetMirroring, &P::SetMirroring, std::tuple(KOVMirroringAutoFlip),
         std::tuple(KOVMirroringHorizontal), "AutoFlip "},
        {"FontRatio", &P::GetFontRatio, &P::SetFontRatio, Real(1), Real(0.75)},
        {"FontSlant", &P::GetFontSlant, &P::SetFontSlant, Real(0), Real(15)},
        {"FontPitch", &P::GetFontPitch, &P::SetFontPitch, std::tuple(KOVPitchFixed), std::tuple(KOVPitchVariable)},
        {"CharacterSpacing", &P::GetCharacterSpacing, &P::SetCharacterSpacing, Real(0), Real(0.25)},
        {"UnitDisplayMode", &P::GetUnitDisplayMode, &P::SetUnitDisplayMode, std::tuple(KOVUnitShown),
         std::tuple(KOVUnitHidden)},
        {"ScaleMode", &P::GetScaleMode, &P::SetScaleMode, std::tuple(KOVScaleNotApplied), std::tuple(KOVScaleApplied)},
        {"TextBoxDisplay", &P::GetTextBoxDisplay, &P::SetTextBoxDisplay, std::tuple(KOVShowValue),
         std::tuple(KOVShowGlobalBox)},
        {"TextBackField", &P::GetTextBackField, &P::SetTextBackField, Number(0), Number(1)},
        {"SuperscriptOffset", &P::GetSuperscriptOffsetFactor, &P::SetSuperscriptOffsetFactor, Real(0.725), Real(0.1)},
        {"SubscriptOffset", &P::GetSubscriptOffsetFactor, &P::SetSubscriptOffsetFactor, Real(0.2772), Real(0.2)},
        {"SuperscriptSize", &P::GetSuperscriptSizeFactor, &P::SetSuperscriptSizeFactor, Real(0.604), Real(0.3)},
        {"SubscriptSize", &P::GetSubscriptSizeFactor, &P::SetSubscriptSizeFactor, Real(0.604), Real(0.4)},
        {"BlankingMode", &P::GetBlankingMode, &P::SetBlankingMode, std::tuple(KOVBlankingDefault),
         std::tuple(KOVBlankingFull)},
        {"ShapesColor", &P::GetShapesColor, &P::SetShapesColor, Black, Colour{40, 50, 60, 255}},
        {"ShapesThickness", &P::GetShapesThickness, &P::SetShapesThickness, Pen(1), Pen(3)},
        {"ShapesLineType", &P::GetShapesLineType, &P::SetShapesLineType, Pen(1), Pen(2)},
    };
    return properties;
}

using Values = std::map<std::string, std::string>;

class TextProperties : public Texts {
protected:
    KOVIDrwTextProperties_var AddText(KOVDrwFrameType frame = KOVFrameRectangle) const
    {
        const KOVISpecObject_var feature = Add("DrwText");
        const KOVIDrwText_var text = feature;
        EXPECT_EQ(text->SetStringAt("abc", 0, 0), S_OK);
        EXPECT_EQ(text->SetGlobalParameter(SettingAnnotationVersion, 30), S_OK);
        const KOVIDrwTextProperties_var properties = text;
        EXPECT_EQ(properties->SetFrameType(frame), S_OK);
        return properties;
    }
    static Values ReadAll(P& properties)
    {
        Values values;
        for (const Property& property : GetProperties()) values[property.name] = property.read(properties);
        return values;
    }
    static std::string GetDifferences(const Values& a, const Values& b)
    {
        std::string names;
        for (const Property& property : GetProperties())
            if (a.at(property.name) != b.at(property.name)) names += property.name + ' ';
        return names;
    }
};

TEST_F(TextProperties, AreKeptApart)
{
    Values standard;
    for (const Property& property : GetProperties()) standard[property.name] = property.standard;
    EXPECT_EQ(ReadAll(*AddText()), standard);

    for (const Property& property : GetProperties()) {
        const KOVIDrwTextProperties_var text = AddText();
        const Values before = ReadAll(*text);
        EXPECT_EQ(property.write(*text), S_OK) << property.name;
        Values after = ReadAll(*text);
        EXPECT_EQ(after.at(property.name), property.other);
        after[property.name] = before.at(property.name);
        EXPECT_EQ(GetDifferences(before, after), property.changes) << "with " << property.name;
    }
}

} // namespace
