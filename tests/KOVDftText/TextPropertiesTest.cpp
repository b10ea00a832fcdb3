/*
 * Checks the properties of texts, such as font, frame, line spacing and colours, as they are read,
 * set, copied, drawn and reported to listeners. Most tests run through one table that holds for
 * each property a reader, a writer and two values, turned into strings so that unlike types can be
 * compared alike. A typical test reads a whole text into a map, writes one or more properties,
 * reads again and compares the names of those that differ with an expected list. The same table
 * serves full texts, character ranges, balloons and styles, which keep different parts of it. The
 * last tests deal with selections, versions, symbols and a text without the interface.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "KOVDrwTextModelListenerAdapter.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftElementWithStandard.h"
#include "KOVIDftLeader.h"
#include "KOVIDftStyle.h"
#include "KOVIDftText.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDftTextRange.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"
#include "KOVPrint.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "Texts.h"
#include <cmath>
#include <functional>
#include <map>
#include <sstream>

KOV_TEST_TYPE(BareText, "DrwText")

namespace {

using P = KOVITextProperties;

// A space follows each value, the last one included, so expected strings have to end with one too:
// 1, 2, 3 and 4 become "1 2 3 4 ". Flags come out as 0 and 1.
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
    // Values is deduced from the getter and from both tuples, which therefore have to agree
    // exactly. The setter has a pack of its own because it may take its arguments in another form,
    // for instance by value instead of by reference.
    template <class... Values, class... Arguments>
    Property(const char* newName, HRESULT (P::*get)(Values&...), HRESULT (P::*set)(Arguments...),
             std::tuple<Values...> newStandard, std::tuple<Values...> newOther, const char* newChanges = "")
        : name(newName), changes(newChanges)
    {
        const auto print = [](const auto&... values) { return Print(values...); };
        standard = std::apply(print, newStandard);
        other = std::apply(print, newOther);
        // The getter fills a tuple through references, so one lambda serves one value as well as
        // four. The tuple starts value-initialised: a getter that succeeds without writing a
        // number shows up as 0. A failure becomes a string with its code and can be compared like
        // a value.
        read = [get, print](P& properties) {
            std::tuple<Values...> values;
            const HRESULT result = std::apply([&](auto&... value) { return (properties.*get)(value...); }, values);
            return Succeeded(result) ? std::apply(print, values) : "failed " + std::to_string(result);
        };
        // This writes the second value and no other. To get a property back to its standard, a
        // test needs a new text.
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

// The default font is asked for at run time, so that the table holds on systems with different
// fonts.
KOVUnicodeString GetDefaultFont()
{
    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    return fonts->ShortName(fonts->GetDrwDefaultFontName());
}

// The order of the entries is part of what the tests expect. Lists of missing, unseen or differing
// properties are gathered in this order and compared with literal strings, so a new or moved entry
// has to be matched there.
const std::vector<Property>& GetProperties()
{
    // Built on the first call, because the font list is needed for it. Tests that write the whole
    // table to one text also rely on the order: FrameType and FrameName change the margin, and
    // FrameMargin comes after them and sets it to 1.5 and 2.5.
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
    /// How a property is read that the kind doesn't keep.
    static inline const std::string NotKept = "failed " + std::to_string(E_NOTIMPL);

    // The string, the current version and the frame are set in this order, and each matters to the
    // table: old versions lack the properties of shapes, and without a frame the fill and the
    // margin can't be read. Pass KOVFrameNone to get a text without one.
    KOVIDrwTextProperties_var AddText(KOVDrwFrameType frame = KOVFrameRectangle) const
    {
        const KOVISpecObject_var feature = Add("DrwText");
        const KOVIDrwText_var text = feature;
        EXPECT_EQ(text->SetStringAt("abc", 0, 0), S_OK);
        EXPECT_EQ(text->SetGlobalParameter(SettingAnnotationVersion, KOVSince::Current), S_OK);
        const KOVIDrwTextProperties_var properties = text;
        EXPECT_EQ(properties->SetFrameType(frame), S_OK);
        return properties;
    }
    /// The properties of all characters as a range.
    static KOVIDftTextProperties_var GetRange(const KOVIDftText_var& text)
    {
        KOVIDftTextRange_var range;
        EXPECT_EQ(text->GetTextRange(range, 0, 0), S_OK);
        return range;
    }
    // A property that can't be read doesn't stop the reading; its failure is stored under its
    // name. The map therefore has an entry for each property, which GetDifferences needs.
    static Values ReadAll(P& properties)
    {
        Values values;
        for (const Property& property : GetProperties()) values[property.name] = property.read(properties);
        return values;
    }
    // Both maps have to hold every name of the table, since at() throws for one that is absent.
    // The result is empty if they agree.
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

    // Each property gets a new text, so the effects of one can't hide those of another.
    for (const Property& property : GetProperties()) {
        const KOVIDrwTextProperties_var text = AddText();
        const Values before = ReadAll(*text);
        EXPECT_EQ(property.write(*text), S_OK) << property.name;
        Values after = ReadAll(*text);
        EXPECT_EQ(after.at(property.name), property.other);
        EXPECT_EQ(property.read(*KOVIDftTextProperties_var(text)), property.other) << "as applications see it";
        const std::string ofRange = property.read(*GetRange(text));
        // A range doesn't keep every property. For one it lacks, the expected value is put in
        // place of the answer, and the check passes.
        EXPECT_EQ(ofRange == NotKept ? property.other : ofRange, property.other) << property.name << " of a range";
        // The written property is put back to its old value in the map, so that only side effects
        // remain as differences. For AutoFlip that leaves "Mirroring ", as its entry in the table
        // says.
        after[property.name] = before.at(property.name);
        EXPECT_EQ(GetDifferences(before, after), property.changes) << "with " << property.name;
    }
}

TEST_F(TextProperties, AreThoseOfTheKind)
{
    // Only E_NOTIMPL counts as missing; another failure means that the property is known but can't
    // be had now. Reading and writing have to agree on it. The text is changed on the way, because
    // the properties it does keep are written.
    const auto listMissing = [](P& text) {
        std::string missing;
        for (const Property& property : GetProperties()) {
            const bool isRead = property.read(text) != NotKept;
            EXPECT_EQ(property.write(text) != E_NOTIMPL, isRead) << property.name;
            if (!isRead) missing += property.name + ' ';
        }
        return missing;
    };
    const auto add = [this](const char* type) {
        const KOVIDrwText_var text = Add(type);
        text->SetStringAt("abc", 0, 0);
        text->SetGlobalParameter(SettingAnnotationVersion, KOVSince::Current);
        return text;
    };
    for (const char* type : {"AnnAppText", "AnnCalloutText", "AnnDimText"})
        EXPECT_EQ(listMissing(*KOVIDrwTextProperties_var(add(type))), "") << type;
    EXPECT_EQ(listMissing(*KOVIDrwTextProperties_var(add("DftBalloon"))),
              "Superscript Subscript Justification Kerning FrameMargin LineSpacingMode LineSpacing UnitDisplayMode "
              "TextBackField SuperscriptOffset SubscriptOffset SuperscriptSize SubscriptSize ");
    // What a range does keep is what this list leaves out: the entries from FontName to Kerning
    // except FontColor, and further down FontRatio and CharacterSpacing.
    EXPECT_EQ(listMissing(*GetRange(add("DrwText"))),
              "FontColor AnchorPoint FrameType FrameName FrameColor FrameThickness FrameLineType FrameFill "
              "FrameFillColor FrameMargin AutoFlip LineSpacingMode LineSpacing Mirroring FontSlant FontPitch "
              "UnitDisplayMode ScaleMode TextBoxDisplay TextBackField SuperscriptOffset SubscriptOffset "
              "SuperscriptSize SubscriptSize BlankingMode ShapesColor ShapesThickness ShapesLineType ");
}

TEST_F(TextProperties, AreSeenOnceTheTextIsRefreshed)
{
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint), S_OK);
    // The drawing becomes SVG text, so two states of the sheet can be compared as strings.
    const auto draw = [this] {
        return KOVMakeSVG(KOVPrint2DRepImage::Fit(KOV2DRep_var(KOVI2DGeoVisu_var(sheet_)->GiveRep()), 10));
    };
    std::string unseen;
    for (const Property& property : GetProperties()) {
        const KOVIDrwTextProperties_var text = AddText();
        const KOVIDrwText_var content = text;
        // The text is made so that most properties have something to act on: lines of different
        // length for the justification, raised and lowered characters for their offsets and sizes,
        // a turn by 170 degrees for flipping, and a leader.
        content->SetStringAt("abcd\ne", 0, 0);
        content->SetParameterOnSubString(PropertySuperscript, 2, 2, 2);
        content->SetParameterOnSubString(PropertySubscript, 3, 3, 2);
        content->SetOrientation(170);
        KOVIDftLeader_var leader;
        KOVIDftElementWithLeader_var(text)->AddLeader(1, {-20, -20}, leader, KOVSymbolFilledArrow);
        // The frame is filled so that its fill colour can be seen. FrameFill itself has to start
        // unfilled, since the value written to it is 1 and would otherwise change nothing.
        text->SetFrameFill(property.name != "FrameFill");
        text->Refresh(KOVRefreshProperties);
        const std::string before = draw();
        // The same refresh runs before both drawings, so a difference between them comes from this
        // write and not from the refreshing.
        property.write(*text);
        text->Refresh(KOVRefreshProperties);
        if (draw() == before) unseen += property.name + ' ';
        // Without this the texts would pile up on the sheet, and each later drawing would contain
        // the earlier ones.
        view_->RemoveComponent(text);
    }
    EXPECT_EQ(unseen, "Kerning FontPitch UnitDisplayMode ") << "which concern other fonts, symbols and linked values";
}

TEST_F(TextProperties, AreCopied)
{
    // The copy starts without a frame, so taking the values over has to give it one. Fill and fill
    // colour are the two that don't come along.
    const KOVIDrwTextProperties_var source = AddText(), copy = AddText(KOVFrameNone), withoutFrame = AddText();
    for (const Property& property : GetProperties()) EXPECT_EQ(property.write(*source), S_OK) << property.name;
    Values expected = ReadAll(*source);
    EXPECT_EQ(copy->SetValue(source), S_OK);
    EXPECT_EQ(GetDifferences(ReadAll(*copy), expected), "FrameFill FrameFillColor ");
    // Two values are changed in the copy before it is copied back, or else the second copying
    // would have nothing to show. This time it goes through the interface for applications.
    copy->SetSuperscript(true);
    copy->SetBold(false);
    expected = ReadAll(*copy);
    EXPECT_EQ(KOVIDftTextProperties_var(source)->SetValue(copy), S_OK);
    EXPECT_EQ(GetDifferences(ReadAll(*source), expected), "FrameFill FrameFillColor ");
    EXPECT_EQ(copy->SetValue(nullptr), E_INVALIDARG);
    const KOVIDrwTextProperties_var gone = AddText();
    KOVAnnModelToolbox::DeleteSpec(gone.GetObject());
    EXPECT_EQ(copy->SetValue(gone), E_INVALIDARG);
    // Compared with the values from before the two refused calls, neither null nor a deleted
    // source may have changed anything.
    EXPECT_EQ(GetDifferences(ReadAll(*copy), expected), "");

    withoutFrame->SetFrameType(KOVFrameNone);
    EXPECT_EQ(copy->SetValue(withoutFrame), S_OK);
    // It starts as a circle, so KOVFrameNone must have been written by the call. Copying from a
    // text without a frame takes the frame away.
    KOVDrwFrameType frame = KOVFrameCircle;
    EXPECT_EQ(copy->GetFrameType(frame), S_OK);
    EXPECT_EQ(frame, KOVFrameNone);
}

TEST_F(TextProperties, AreReadFromAStyle)
{
    const KOVIDrwTextProperties_var text = AddText();
    KOVIDrwStandard_var standard;
    KOVIDftElementWithStandard_var(text)->GetStandard(standard);
    KOVIDftStyle_var style;
    ASSERT_EQ(KOVIDftStyleManager_var(standard)->GetStyle("Text", "Default", style), S_OK);
    const KOVIDrwTextProperties_var properties = style;

    // The text is first moved away from the standard values. If it agrees with the style
    // afterwards, the values must have come from there.
    for (const Property& property : GetProperties()) property.write(*text);
    EXPECT_EQ(text->SetValue(properties), S_OK);
    std::string kept;
    for (const Property& property : GetProperties()) {
        const std::string ofStyle = property.read(*properties);
        // A style holds only part of the table. What it does hold can be read but not written, as
        // the E_NOTIMPL below shows, so a style can be a source and not a target here.
        if (ofStyle == NotKept) continue;
        kept += property.name + ' ';
        EXPECT_EQ(property.read(*text), ofStyle) << property.name;
        EXPECT_EQ(property.write(*properties), E_NOTIMPL) << property.name;
    }
    EXPECT_EQ(kept, "FontName FontSize Bold Italic Underline Overline StrikeThru Justification AnchorPoint FrameType "
                    "FrameName ");
}

TEST_F(TextProperties, StayWhatTheyAreWhenAValueIsRefused)
{
    const KOVIDrwTextProperties_var text = AddText();
    const KOVIDftTextProperties_var application = text;
    const KOVISpecObject_var feature = text;
    for (const Property& property : GetProperties()) property.write(*text);
    const Values before = ReadAll(*text);
    // The feature is updated and the log emptied after the setup. Up to date and an empty log at
    // the end of the refusals then mean that none of them touched the text.
    feature->Update();
    Listen(feature);
    TakeLog();

    const KOVCheckLog log;
    // The limit lies just above: the table sets 0.2 with success, and 0.19 is refused, through
    // both interfaces.
    EXPECT_EQ(text->SetFontSize(0.19), E_INVALIDARG);
    EXPECT_EQ(text->SetFontSize(std::nan("")), E_INVALIDARG);
    EXPECT_EQ(application->SetFontSize(0.19), E_INVALIDARG);
    EXPECT_EQ(text->SetFontColor(0, 256, 0, 255), E_INVALIDARG);
    EXPECT_EQ(text->SetJustification(KOVJustifyBoth), E_NOTIMPL);
    EXPECT_EQ(text->SetJustification(KOVDrwJustification(0)), E_FAIL);
    // The valid anchor points aren't one unbroken range, as 29 is accepted in the table and 10 is
    // not.
    EXPECT_EQ(text->SetAnchorPoint(KOVDrwAnchorPoint(10)), E_FAIL);
    EXPECT_EQ(text->SetBlankingMode(KOVDrwBlankingMode(3)), E_FAIL);
    EXPECT_EQ(text->SetTextBoxDisplay(KOVDftTextBoxDisplay(2)), E_INVALIDARG);
    EXPECT_EQ(text->SetTextBackField(2), E_INVALIDARG);
    EXPECT_EQ(text->SetSubscriptSizeFactor(0), E_INVALIDARG);
    EXPECT_EQ(text->SetFrameType(KOVDrwFrameType(30)), E_UNEXPECTED);
    EXPECT_EQ(text->SetFrameName("Cloud"), E_UNEXPECTED);
    EXPECT_EQ(text->SetFrameName(""), E_UNEXPECTED);
    EXPECT_EQ(text->SetFrameFill(2), E_UNEXPECTED);
    EXPECT_EQ(text->SetFrameFill(-1), E_UNEXPECTED);
    EXPECT_EQ(text->SetSymbol("no keyword"), E_UNEXPECTED);
    EXPECT_EQ(GetDifferences(ReadAll(*text), before), "");
    EXPECT_TRUE(feature->IsUpToDate());
    EXPECT_EQ(TakeLog(), "");

    // What it has already is taken, and changes nothing.
    for (const Property& property : GetProperties()) {
        // A property that a later entry of the table changed again may no longer have its second
        // value. Writing it would be a real change, so it is left out.
        const bool isSo = property.read(*text) == property.other;
        EXPECT_EQ(isSo ? property.write(*text) : S_OK, S_OK) << property.name;
    }
    EXPECT_EQ(GetDifferences(ReadAll(*text), before), "");
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(TextProperties, AreThoseOfTheSelection)
{
    const KOVIDrwTextProperties_var properties = AddText();
    const KOVIDrwSubString_var selection = properties;
    const KOVIDrwText_var text = properties;
    unsigned red = 1, green = 2, blue = 3, alpha = 4;
    text->SetStringAt("a\nbc", 0, 0);
    // Positions count from 1 and include the line break: "a" is 1, the break 2, and "bc" 3 to 4.
    // The second line is selected, and what is set now concerns it alone.
    selection->SetSelection(3, 4, 0);
    EXPECT_EQ(properties->SetJustification(KOVJustifyCenter), S_OK);
    EXPECT_EQ(properties->SetBold(true), S_OK);
    EXPECT_EQ(properties->SetFontColor(255, 0, 0, 7), S_OK);
    EXPECT_EQ(properties->SetFrameColor(0, 255, 0, 255), E_FAIL) << "the frame is that of the whole text";
    EXPECT_EQ(properties->GetShapesColor(red, green, blue, alpha), E_NOTIMPL);
    // The four numbers started out different from one another, so this shows that the failed call
    // wrote to none of them.
    EXPECT_EQ(Print(red, green, blue, alpha), "1 2 3 4 ");
    EXPECT_EQ(Get<int>(text, PropertyColor, 3, 4), Red);
    EXPECT_EQ(Get<int>(text, PropertyBold, 1, 1), 0);

    KOVDrwJustification justification = KOVJustifyRight;
    EXPECT_EQ(properties->GetJustification(justification), S_OK);
    EXPECT_EQ(justification, KOVJustifyCenter);
    selection->ResetSelection();
    // KOVJustifyRight is what neither line has. With the selection gone the question is about both
    // lines, left and centred, so there is no common value and the variable has to stay as it was.
    justification = KOVJustifyRight;
    EXPECT_EQ(properties->GetJustification(justification), KOV_S_NOVALUE);
    EXPECT_EQ(justification, KOVJustifyRight);
    text->SetParameterOnSubString(PropertyJustification, 0, 0, KOVJustifyBoth);
    EXPECT_EQ(properties->GetJustification(justification), S_OK);
    EXPECT_EQ(justification, KOVJustifyBoth) << "which can be read, though not set";

    // An end of 0 makes this a caret, before position 2. A size set there changes no existing
    // character but waits for the next one typed.
    selection->SetSelection(2, 0, 0);
    EXPECT_EQ(properties->SetFontSize(8), S_OK);
    EXPECT_EQ(properties->GetJustification(justification), S_OK) << "at a caret";
    selection->SetString("X");
    // The "X" has taken position 2 and pushed the break to 3 and "bc" to 4 and 5, which keep the
    // standard size.
    EXPECT_EQ(Get<double>(text, PropertyFontSize, 2, 2), 8);
    EXPECT_EQ(Get<double>(text, PropertyFontSize, 4, 5), 4.233);
}

TEST_F(TextProperties, HaveTheColourInOneNumberForApplications)
{
    const KOVIDrwTextProperties_var text = AddText();
    const KOVIDftTextProperties_var application = text;
    // Red is in the highest byte and alpha in the lowest: 255, 128, 0 and 255 give FF, 80, 00 and
    // FF. The way back splits 010203FF into 1, 2, 3 and 255.
    unsigned packed = 0, red = 0, green = 0, blue = 0, alpha = 0;
    EXPECT_EQ(text->SetColor(255, 128, 0, 255), S_OK);
    EXPECT_EQ(application->GetColor(packed), S_OK);
    EXPECT_EQ(packed, 0xFF8000FF);
    EXPECT_EQ(application->SetColor(0x010203FF), S_OK);
    EXPECT_EQ(text->GetColor(red, green, blue, alpha), S_OK);
    EXPECT_EQ(Print(red, green, blue, alpha), "1 2 3 255 ");
}

TEST_F(TextProperties, DependOnTheTextsAge)
{
    const KOVIDrwTextProperties_var text = AddText();
    // Writes the attribute directly, so that the text can be made older and newer again with its
    // other values left alone.
    const auto setVersion = [&](int version) {
        KOVISpecAttrAccess_var(text)->SetInteger(KOVKeySetDraftCatalog::DrwTextTextGlobalParameter2, version);
    };
    unsigned value = 0;
    // Both are set while the text is current. Version 26 then shows the 3 of the shapes for the
    // frame and refuses to set the shapes, but the 5 is still stored and returns with version 27.
    EXPECT_EQ(text->SetShapesThickness(3), S_OK);
    EXPECT_EQ(text->SetFrameThickness(5), S_OK);
    setVersion(26);
    EXPECT_EQ(text->GetShapesThickness(value), E_NOTIMPL);
    EXPECT_EQ(text->SetShapesThickness(4), E_NOTIMPL);
    EXPECT_EQ(text->SetShapesColor(1, 2, 3, 255), E_NOTIMPL);
    EXPECT_EQ(text->GetFrameThickness(value), S_OK);
    EXPECT_EQ(value, 3) << "old frames look like the shapes";
    setVersion(27);
    EXPECT_EQ(text->GetFrameThickness(value), S_OK);
    EXPECT_EQ(value, 5);
}

TEST_F(TextProperties, AreMissingWhereTheyMakeNoSense)
{
    // The first text is made outside a view, and the scale mode depends on one. The second is in a
    // view but has no frame.
    const KOVIDrwTextProperties_var nowhere = Make("DrwText"), text = AddText(KOVFrameNone);
    KOVDrwScaleMode mode = KOVScaleApplied;
    EXPECT_EQ(nowhere->GetScaleMode(mode), E_NOTIMPL) << "in no view";
    EXPECT_EQ(nowhere->SetScaleMode(mode), E_NOTIMPL);

    int fill = 5;
    double margin = 0;
    EXPECT_EQ(text->GetFrameFill(fill), E_FAIL) << "without a frame";
    EXPECT_EQ(text->SetFrameFill(1), E_FAIL);
    EXPECT_EQ(text->GetFrameMargin(margin, margin), E_FAIL);
    EXPECT_EQ(text->SetFrameMargin(1, 1), E_FAIL);
    // The refused setters must not have made a frame in passing.
    EXPECT_FALSE(KOVIDrwText_var(text)->GetGlobalFrame());

    double ratio = 0.5;
    // The ratio is stored before the font changes. With the TrueType font the getter answers 1 and
    // the setter ignores 0.6, yet the stored 0.8 is kept. Starting at 0.5 shows that the 1 was
    // written by the call.
    EXPECT_EQ(text->SetFontRatio(0.8), S_OK);
    EXPECT_EQ(text->SetFontName("Sans (TrueType)"), S_OK);
    EXPECT_EQ(text->GetFontRatio(ratio), KOV_S_NOTHANDLED);
    EXPECT_EQ(ratio, 1) << "such fonts aren't widened";
    EXPECT_EQ(text->SetFontRatio(0.6), KOV_S_NOTHANDLED);
    EXPECT_EQ(Get<double>(text, PropertyCharacterScale), 0.8);
}

TEST_F(TextProperties, WrapTheText)
{
    const KOVIDrwTextProperties_var text = AddText();
    KOVDrwWrappingMode mode = KOVWrapped;
    double width = 0;
    // The answer comes twice, as the result and in mode. S_FALSE is a success code too, so the
    // result has to be compared and not just tested for failure. Each time mode starts with the
    // opposite value.
    EXPECT_EQ(text->IsWrapped(mode), S_FALSE);
    EXPECT_EQ(mode, KOVNotWrapped);
    EXPECT_EQ(text->SetWrappingWidth(KOVWrapped, 40), S_OK);
    EXPECT_EQ(text->GetWrappingWidth(width), S_OK);
    EXPECT_EQ(width, 40);
    EXPECT_EQ(KOVIDftTextProperties_var(text)->IsWrapped(mode), S_OK);
    EXPECT_EQ(mode, KOVWrapped);
}

// --- symbols and listeners

class Listener : public KOVDrwTextModelListenerAdapter {
public:
    // The comma operator leaves a note in the log and then returns S_OK. The tests read the order
    // of the calls from these notes.
    HRESULT OnAfterRefresh() override { return Note("refreshed"), S_OK; }
    HRESULT OnAfterSelectionChange() override { return Note("selected"), S_OK; }
    HRESULT OnAfterSymbolInsertion() override { return Note("symbol"), S_OK; }
};

TEST_F(TextProperties, TellWhoShowsThem)
{
    const KOVIDrwTextProperties_var text = AddText();
    const KOVIDrwSubString_var selection = text;
    const KOVBaseUnknown_var listener(new Listener);
    // The caret is set before the listener is added, so it leaves no note.
    selection->SetSelection(2, 0, 0);
    KOVIDrwTextModelObservable_var(text)->AddListener(listener.GetObject());
    EXPECT_EQ(text->Refresh(KOVRefreshProperties), S_OK);
    EXPECT_EQ(TakeLog(), "refreshed ") << "a caret has not moved";
    EXPECT_EQ(text->Refresh(KOVRefreshSelection), S_OK);
    EXPECT_EQ(TakeLog(), "selected refreshed ");
    EXPECT_TRUE(KOVISpecObject_var(text)->IsUpToDate());
    selection->SetSelection(1, 2, 0);
    // Drops the notes of the new selection, so that the next check sees those of the refresh
    // alone.
    TakeLog();
    EXPECT_EQ(text->Refresh(KOVRefreshProperties), S_OK);
    EXPECT_EQ(TakeLog(), "selected refreshed ") << "selected characters look different";

    KOVListValKOVUnicodeString symbols;
    // The result is KOV_S_NOTHANDLED although the list gets filled, so the content counts here and
    // not the code.
    EXPECT_EQ(text->GetSupportedSymbols(symbols), KOV_S_NOTHANDLED);
    EXPECT_TRUE(symbols.Locate("<DIAMETER>"));
    EXPECT_EQ(text->SetSymbol("<DIAMETER>"), S_OK);
    EXPECT_EQ(TakeLog(), "selected refreshed symbol ");
    selection->ResetSelection();
    KOVUnicodeString symbol;
    EXPECT_EQ(text->GetSymbol(symbol), S_OK);
    EXPECT_TRUE(symbol.SearchSubString("<DIAMETER>") >= 0);
    // "NoSymbol" is accepted and reported like an insertion, but takes away nothing that is in the
    // text.
    EXPECT_EQ(text->SetSymbol("NoSymbol"), S_OK);
    EXPECT_EQ(TakeLog(), "selected refreshed symbol ");
    EXPECT_EQ(text->GetSymbol(symbol), S_OK) << "it is still there";
}

TEST_F(Texts, MayLackPropertiesOfTheirOwn)
{
    // This type lacks the properties interface that the one for applications passes its calls on
    // to. The calls then fail with E_FAIL and leave their arguments alone, which the odd starting
    // values make visible.
    const KOVIDftTextProperties_var properties = Add(BareText);
    ASSERT_TRUE(properties);
    double size = 7;
    unsigned colour = 8;
    KOVDrwFrameType frame = KOVFrameCircle;
    EXPECT_EQ(properties->GetFontSize(size), E_FAIL);
    EXPECT_EQ(properties->SetFontSize(5), E_FAIL);
    EXPECT_EQ(properties->GetColor(colour), E_FAIL);
    EXPECT_EQ(properties->GetFrameType(frame), E_FAIL);
    EXPECT_EQ(properties->SetValue(feature_), E_FAIL);
    EXPECT_EQ(std::tuple(size, colour, frame), std::tuple(7., 8u, KOVFrameCircle));
    const KOVCheckLog log;
    // Unlike the calls above, refreshing also counts as a failed check, which the log has to have
    // recorded exactly once.
    EXPECT_EQ(properties->Refresh(KOVRefreshProperties), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

} // namespace

// BareText is based on DrwText and would have this interface from there; the test of bare texts
// needs it gone.
KOV_MASK(KOVIDrwTextProperties, BareText)
