// The look of one text becomes a style, and the style that of others.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwStandard.h"
#include "KOVHostData.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIDftArrow.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftElementWithStyle.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIVisProperties.h"
#include "KOVMetaClass.h"
#include "KOVStyleGroup.h"
#include "KOVSymbolType.h"
#include "TestDrawing.h"
#include "TestStyle.h"
#include <sstream>

namespace {

/// A standard of the host, with a style of the test's for everything new.
class StyledStandard : public KOVDrwStandard {
public:
    // The name picks the host's file: "ISO" reads standards/ISO.txt.
    explicit StyledStandard(const std::string& name) : KOVDrwStandard(KOVGetHostText("standards/" + name + ".txt")) {}
    // The settings that Styles hands out. They are static because the tests have no hold on the
    // Styles object itself, and so they carry over from one standard or test to the next until
    // they are cleared.
    static inline std::string style;

private:
    // This is the type name under which the end of the file binds Styles; it has to stay the same
    // in both places.
    KOVMetaClass* DoGetMetaObject() const override { return KOVMetaClass::Get("StyledStandard"); }
};
// Answers for whatever type and style name it is asked with the settings that
// StyledStandard::style holds at that moment. A test therefore changes the look of new elements by
// assigning that string.
class Styles : public KOVIDftStyleManager {
public:
    using KOVIDftStyleManager::KOVIDftStyleManager;
    HRESULT GetCurrentStyleName(const KOVUnicodeString&, KOVUnicodeString& name) override
    {
        return name = "Made", S_OK;
    }
    HRESULT SetCurrentStyleName(const KOVUnicodeString&, const KOVUnicodeString&) override { return E_NOTIMPL; }
    HRESULT GetStyle(const KOVUnicodeString& type, const KOVUnicodeString&, KOVIDftStyle_var& style) override
    {
        // A new style is made for each request, so one handed out earlier isn't the object that a
        // later request gets.
        return style = new TestStyle(StyledStandard::style, type), S_OK;
    }
};

std::string Quote(const KOVUnicodeString& word) { return '"' + word.ConvertToUTF8() + '"'; }
// Goes from a value back to its word, the first one if several share the value. A value that isn't
// in the table gives Unknown without quotes.
template <class Value, std::size_t N> std::string GetWord(const KOVStyleWord<Value> (&words)[N], int value)
{
    for (const KOVStyleWord<Value>& each : words)
        if (each.value == value) return Quote(each.word);
    return "Unknown";
}

/// The lines of an annotation, or of a part of it, as a style has them.
std::string DescribeLines(const KOVIVisProperties_var& annotation, unsigned part = KOVPartBody)
{
    // The lines are written as settings, a key and its values, because the test feeds the same
    // text back in as a style. A changed key or format here would break that way back.
    std::ostringstream out;
    KOVVisPropertiesValues values;
    // A property that the annotation doesn't give is written as 0.
    unsigned red = 0, green = 0, blue = 0, lineType = 0, width = 0;
    annotation->GetPropertiesAtt(values, KOVVPAllLineProperties, KOVGeometryLine, part);
    values.GetColor(red, green, blue);
    values.GetLineType(lineType);
    values.GetWidth(width);
    out << "Graphic.Color " << red << ' ' << green << ' ' << blue << "\nGraphic.Linetype " << lineType
        << "\nGraphic.Thickness " << width << '\n';
    return out.str();
}

// Styles hold ratio and spacing in percent, the text holds them as fractions: a ratio of 0.75 is
// written as 75 and a spacing of 0.25 as 25. The alpha of the colour is read because the getter
// asks for it, but isn't written.
std::string DescribeCharacters(const KOVIDrwTextProperties_var& text)
{
    std::ostringstream out;
    KOVUnicodeString font;
    text->GetFontName(font);
    out << "Font.Name " << Quote(font) << '\n';
    const struct {
        const char* key;
        HRESULT (KOVITextProperties::*get)(bool&);
    } flags[] = {{"Bold", &KOVITextProperties::GetBold},
                 {"Italic", &KOVITextProperties::GetItalic},
                 {"Underline", &KOVITextProperties::GetUnderline},
                 {"Overline", &KOVITextProperties::GetOverline},
                 {"Strikethrough", &KOVITextProperties::GetStrikeThru}};
    // The flag starts as off on each pass, so a getter that sets nothing can't repeat the answer
    // of the one before.
    for (const auto& flag : flags) {
        bool on = false;
        ((*text).*flag.get)(on);
        out << "Font." << flag.key << (on ? " Yes\n" : " No\n");
    }
    double size = 0, ratio = 0, slant = 0, spacing = 0;
    unsigned red = 0, green = 0, blue = 0, alpha = 0;
    text->GetFontSize(size);
    text->GetFontRatio(ratio);
    text->GetFontSlant(slant);
    text->GetCharacterSpacing(spacing);
    text->GetFontColor(red, green, blue, alpha);
    out << "Font.Size " << size << "\nFont.Ratio " << 100 * ratio << "\nFont.Slant " << slant << "\nFont.Spacing "
        << 100 * spacing << "\nFont.Color " << red << ' ' << green << ' ' << blue << '\n';
    return out.str();
}

// Anchor and justification go through the same tables of words that styles use; the remaining
// values are written as they are read.
std::string DescribePlace(const KOVIDrwTextProperties_var& text)
{
    std::ostringstream out;
    KOVUnicodeString frame;
    double vertical = 0, horizontal = 0, lineSpacing = 0, width = 0;
    KOVDrwAnchorPoint anchor = KOVAnchorTopLeft;
    KOVDrwJustification justification = KOVJustifyLeft;
    text->GetFrameName(frame);
    text->GetFrameMargin(vertical, horizontal);
    text->GetAnchorPoint(anchor);
    text->GetJustification(justification);
    text->GetLineSpacing(lineSpacing);
    text->GetWrappingWidth(width);
    out << "Text.Frame.FrameName " << Quote(frame) << "\nText.Frame.VerticalMargin " << vertical
        << "\nText.Frame.HorizontalMargin " << horizontal << "\nText.AnchorPoint "
        << GetWord(KOVStyleAnchorPoints, anchor) << "\nText.Justification "
        << GetWord(KOVStyleJustifications, justification) << "\nText.LineSpacing " << lineSpacing << "\nText.WordWrap "
        << width << "\nText.Angle " << KOVIDrwText_var(text)->GetOrientation() << '\n';
    // Leaders count from 1. A text without one gets no line for the symbol.
    const KOVIDrwLeader_var leader = KOVIDrwEltWithLeader_var(text)->GetLeader(1);
    if (leader)
        out << "Leader.Symbol " << (leader->GetSymbolType() == KOVSymbolFilledCircle ? "FilledCircle" : "Other");
    return out.str();
}

// The lines come first and the characters begin with "Font.Name", so the part before the first
// "Font." is exactly what DescribeLines gave. The test of the look relies on this order when it
// cuts that part out.
std::string Describe(const KOVBaseUnknown_var& text)
{
    return DescribeLines(text) + DescribeCharacters(text) + DescribePlace(text);
}

class MadeStyle : public TestDrawing {
protected:
    // The settings are static, so without this the texts of a later test could be made with the
    // style of this one.
    void TearDown() override { StyledStandard::style.clear(); }

    KOVIDrwText_var AddText()
    {
        // Cleared before the text is made, so that it gets no settings from the test. In the loop
        // over the standards, the previous pass has left its look here.
        StyledStandard::style.clear();
        KOVIDrwLeader_var leader;
        return KOVIAnnBaseFactory_var(view_)->CreateTextWithLeader(KOVSymbolCross, leader, 3, 4, "abc");
    }
    /// A text that looks like no new one.
    KOVIDrwText_var AddModel()
    {
        // Starts from a plain text with a cross on its leader and changes what Describe reports,
        // so that a setting which a style fails to carry over shows as a difference.
        const KOVIDrwText_var text = AddText();
        KOVVisPropertiesValues lines;
        lines.SetColor(9, 8, 7);
        lines.SetLineType(4);
        lines.SetWidth(3);
        // The leaders have line properties of their own, so the body and the leaders are set
        // separately.
        for (const unsigned part : {unsigned(KOVPartBody), unsigned(KOVPartLeaders)})
            KOVIVisProperties_var(text)->SetPropertiesAtt(lines, KOVVPAllLineProperties, KOVGeometryLine, part);
        const KOVIDrwTextProperties_var properties = text;
        properties->SetFontName("Monospace");
        properties->SetFontSize(5);
        properties->SetBold(true);
        properties->SetUnderline(true);
        properties->SetFontRatio(0.75);
        properties->SetFontSlant(15);
        properties->SetCharacterSpacing(0.25);
        properties->SetFontColor(200, 100, 50, 255);
        properties->SetFrameType(KOVFrameDiamond);
        properties->SetFrameMargin(1.5, 2.5);
        properties->SetAnchorPoint(KOVAnchorMiddleRight);
        properties->SetJustification(KOVJustifyCenter);
        properties->SetLineSpacing(6.5);
        properties->SetWrappingWidth(KOVWrapped, 40);
        text->SetOrientation(30);
        // Describe tells a filled circle from anything else; the cross of a new text would come
        // out as Other.
        KOVIDrwEltWithLeader_var(text)->GetLeader(1)->SetSymbolType(KOVSymbolFilledCircle);
        return text;
    }
};

TEST_F(MadeStyle, GivesOtherAnnotationsTheLookOfItsText)
{
    for (const char* standard : {"ISO", "ANSI", "ASME", "JIS"}) {
        SCOPED_TRACE(standard);
        // The test stops if the standard isn't accepted, as all that follows depends on it.
        ASSERT_EQ(KOVIDftStandardManager_var(container_)->SetCurrentStandard(new StyledStandard(standard)), S_OK);
        // The look goes full circle: the model is described, the description becomes a style, the
        // style is put on a plain text, and that text must then describe itself in the same words.
        // For example, the colour 9, 8, 7 travels as "Graphic.Color 9 8 7".
        const std::string look = Describe(AddModel());
        const KOVIDftStyle_var style(new TestStyle(look));
        const KOVIDrwText_var other = AddText();
        // Shows that the plain text differs at first; otherwise the comparison after SetStyle
        // would prove nothing.
        EXPECT_NE(Describe(other), look);
        EXPECT_EQ(KOVIDftElementWithStyle_var(other)->SetStyle(style, DftStyleKeepMissing, DftStyleOnRequest), S_OK);
        EXPECT_EQ(Describe(other), look);
        const std::string lines = look.substr(0, look.find("Font."));
        // One set of Graphic settings reaches the leader as well as the body.
        EXPECT_EQ(DescribeLines(other, KOVPartLeaders), lines);

        // From here on new elements take the look from the standard, without SetStyle. This has to
        // follow AddText, which clears the string.
        StyledStandard::style = look;
        const KOVIAnnBaseFactory_var factory = view_;
        KOVIDrwLeader_var leader;
        // With this value the leader takes its symbol from the style: the expected look has
        // FilledCircle.
        constexpr auto SymbolOfStyle = KOVSymbolType(-2);
        EXPECT_EQ(Describe(factory->CreateTextWithLeader(SymbolOfStyle, leader, 5, 6, "new")), look);
        KOVIDftArrow_var arrow;
        factory->CreateDftArrow({1, 2}, {30, 40}, arrow, KOVSymbolOfStyle, KOVSymbolOfStyle, nullptr, nullptr);
        // The lines of an arrow are read with part 0 rather than the body part used for texts.
        EXPECT_EQ(DescribeLines(arrow, 0), lines);
        KOVIDftBalloon_var balloon;
        factory->CreateDftBalloon({1, 2}, {30, 40}, "7", balloon);
        // A balloon is compared by its characters alone, not by its lines or place.
        EXPECT_EQ(DescribeCharacters(balloon), DescribeCharacters(other));
    }
}

TEST_F(MadeStyle, SaysHowAFrameLooks)
{
    const KOVIDrwText_var text = AddText();
    const KOVIDrwTextProperties_var look = text;
    const KOVIDftElementWithStyle_var element = text;
    // Puts the settings on the same text each time and reads the frame back, so what one call sets
    // is the start of the next. Blue stands for the whole fill colour in the result: 10 is the one
    // from Filled, 255 the one without a setting.
    auto apply = [&](const char* settings, const char* type = "Text") {
        const HRESULT result = element->SetStyle(new TestStyle(settings, type), DftStyleKeepMissing, DftStyleOnRequest);
        KOVDrwFrameType frame = KOVFrameNone;
        int fill = 0;
        double vertical = 0, horizontal = 0;
        look->GetFrameType(frame);
        look->GetFrameFill(fill);
        look->GetFrameMargin(vertical, horizontal);
        unsigned red = 0, green = 0, blue = 0, alpha = 0;
        look->GetFrameFillColor(red, green, blue, alpha);
        return std::tuple(result, int(frame), fill, vertical, horizontal, blue);
    };
    constexpr const char* Filled = "Text.Frame.FrameName Variable_Rectangle\nText.Frame.Fill Yes\n"
                                   "Text.Frame.VerticalMargin 5\nText.Frame.HorizontalMargin 7\n"
                                   "Text.Frame.FillColor 250 240 10";
    const std::tuple filled(S_OK, int(KOVFrameRectangle), 1, 5, 7, 10u);
    EXPECT_EQ(apply(Filled), filled);
    // A style that names a frame decides about all of it. Fill, margins and colour that it leaves
    // out fall back to 0, 2, 2 and 255 instead of keeping 1, 5, 7 and 10, even with
    // DftStyleKeepMissing.
    EXPECT_EQ(apply("Text.Frame.FrameName Variable_Rectangle"),
              std::tuple(S_OK, int(KOVFrameRectangle), 0, 2, 2, 255u));
    // Applied again so that the next style has something to reset.
    EXPECT_EQ(apply(Filled), filled);
    // The short form with the bare shape also resets fill and colour, but its margins become 0
    // rather than 2.
    EXPECT_EQ(apply("Text.Frame Circle"), std::tuple(S_OK, int(KOVFrameCircle), 0, 0, 0, 255u));
    EXPECT_EQ(apply(Filled), filled);
    // A style for arrows is refused by a text, and the frame from the line before stays untouched.
    EXPECT_EQ(apply("HeadSymbol Cross", "Arrow"), std::tuple(E_FAIL, int(KOVFrameRectangle), 1, 5, 7, 10u));
}

TEST_F(MadeStyle, CopiesTheCompanysOwnFrames)
{
    // The included ISO standard supplies everything else; the node adds one frame under a name
    // that ISO's own text needn't know.
    const std::string standard = "include standards/ISO.txt\nnode Frames Name Type Length Height Pos\n"
                                 "Acme 1 40 20 50\nend\n";
    ASSERT_EQ(KOVIDftStandardManager_var(container_)->SetCurrentStandard(new KOVDrwStandard(standard)), S_OK);
    const KOVISpecObject_var text = Add("DrwText"), other = Add("DrwText");
    const KOVIDrwTextProperties_var look = text, copy = other;
    EXPECT_EQ(look->SetFrameName("Acme"), S_OK);
    // The copy begins with another frame, so that the name can't be right before SetValue has run.
    EXPECT_EQ(copy->SetFrameName("Fixed_Rectangle"), S_OK);
    copy->SetValue(look);
    KOVUnicodeString name;
    copy->GetFrameName(name);
    EXPECT_EQ(name, "Acme");

    // Once the company gives it another shape, texts keep theirs until they are given the frame anew.
    const std::string round =
        "include standards/ISO.txt\nnode Frames Name Type Length Radius Pos\nAcme 3 - 20 50\nend\n";
    ASSERT_EQ(KOVIDftStandardManager_var(container_)->SetCurrentStandard(new KOVDrwStandard(round)), S_OK);
    KOVDrwFrameType type = KOVFrameNone;
    // The text keeps the rectangle it got earlier. That shape no longer belongs to the name Acme,
    // so the text now answers with the general name for it.
    look->GetFrameName(name);
    EXPECT_EQ(name, "Fixed_Rectangle");
    EXPECT_EQ(look->SetFrameName("Acme"), S_OK);
    look->GetFrameType(type);
    // The frame's type is a sum of the fixed flag and the shape.
    EXPECT_EQ(type, KOVFrameFixed + KOVFrameCircle);
}

TEST_F(MadeStyle, LeavesCharactersAndLinesThatItSaysNothingAbout)
{
    // The model is used because its values differ from those of a new text, so a silent reset
    // would be noticed.
    const KOVIDrwText_var text = AddModel();
    const std::string lines = DescribeLines(text), characters = DescribeCharacters(text);
    const KOVCheckLog log;
    // Three kinds of silence: no settings, settings for the frame alone, and values that can't be
    // read as numbers. All are accepted with S_OK. The same text goes through all three, which is
    // why its frame isn't compared after the second.
    for (const char* settings :
         {"", "Text.Frame Circle", "Font.Size large\nFont.Color red\nFont.Ratio \"\"\nGraphic.Thickness thin"}) {
        const KOVIDftElementWithStyle_var element = text;
        EXPECT_EQ(element->SetStyle(new TestStyle(settings), DftStyleKeepMissing, DftStyleOnRequest), S_OK);
        EXPECT_EQ(DescribeLines(text), lines) << settings;
        EXPECT_EQ(DescribeCharacters(text), characters) << settings;
    }
}

} // namespace

// Makes StyledStandard a kind of DrwStandard and binds Styles to it, so that a request for the
// standard's style manager arrives at Styles.
KOV_DEFINE_TYPE("StyledStandard", "DrwStandard")
KOV_BOA(KOVIDftStyleManager, Styles, "StyledStandard")
