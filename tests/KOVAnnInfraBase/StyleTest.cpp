/*
 * Checks how style settings reach a text: first through the font and frame functions of
 * KOVAnnStyleToolbox, then through SetStyle on the whole element. TextProperties stands in for the
 * text's property interface and logs each accepted set call as name=value, so a test applies a
 * style and compares the log, order included. What it answers about frames comes from globals that
 * tests fill before applying. Leaders, line widths and orientation are not in that log and are
 * read back from the element. TakeLog also empties the log, which keeps one application apart from
 * the next.
 */
#include "KOVAnnStyleToolbox.h"
#include "KOVCheck.h"
#include "KOVDftAnnElementWithStyleAdapt.h"
#include "KOVDrwFontList.h"
#include "KOVDrwStandard.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwText.h"
#include "KOVIVisProperties.h"
#include "KOVSymbolType.h"
#include "StubKOVIDrwTextProperties.h"
#include "TestDrawing.h"
#include "TestStyle.h"

// A type of its own, so that the logging class is bound to the texts of these tests and not to
// DrwText itself.
KOV_TEST_TYPE(StyledText, "DrwText")

namespace {

// Global because the binding creates the TextProperties objects, so a test can't hand them values.
// While the list is empty, the frame cases below are not restricted to certain types.
KOVListVal<KOVDrwFrameType> SupportedFrames;
// The one name that SetFrameName accepts.
KOVUnicodeString KnownFrame;
KOVDrwFrameType Frame = KOVFrameNone;

// Chosen over the template for strings, so names are logged as they are.
KOVUnicodeString ToText(const KOVUnicodeString& value) { return value; }
// Numbers, enumerators and bools go through double, so true is logged as 1 and an enumerator by
// its value.
template <class Value> KOVUnicodeString ToText(Value value) { return KOVUnicodeString::BuildFromReal(double(value)); }

/// Notes what is set.
class TextProperties : public StubKOVIDrwTextProperties<> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;

    HRESULT SetFontName(const KOVUnicodeString& name) override { return Set("font", name); }
    HRESULT SetFontSize(double size) override { return Set("size", size); }
    HRESULT SetFontColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return Set("colour", red, green, blue, alpha);
    }
    HRESULT SetBold(bool on) override { return Set("bold", on); }
    HRESULT SetItalic(bool on) override { return Set("italic", on); }
    HRESULT SetUnderline(bool on) override { return Set("underline", on); }
    HRESULT SetOverline(bool on) override { return Set("overline", on); }
    HRESULT SetStrikeThru(bool on) override { return Set("strike", on); }
    HRESULT SetKerning(bool on) override { return Set("kerning", on); }
    HRESULT SetFontRatio(double ratio) override { return Set("ratio", ratio); }
    HRESULT SetFontSlant(double slant) override { return Set("slant", slant); }
    HRESULT SetFontPitch(KOVDrwPitchDefinition pitch) override { return Set("pitch", pitch); }
    HRESULT SetCharacterSpacing(double spacing) override { return Set("spacing", spacing); }

    HRESULT GetSupportedFrameTypes(KOVListVal<KOVDrwFrameType>& types) override
    {
        return types = SupportedFrames, S_OK;
    }
    // Both frame setters update Frame, so a caller reads back what it has just set.
    HRESULT GetFrameType(KOVDrwFrameType& type) override { return type = Frame, S_OK; }
    HRESULT SetFrameType(KOVDrwFrameType type) override { return Frame = type, Set("frame", type); }
    HRESULT SetFrameName(const KOVUnicodeString& name) override
    {
        // A refused name leaves no log entry, so the frame type that is tried next is the first
        // thing to show.
        if (name != KnownFrame) return E_FAIL;
        // After an accepted name GetFrameType has to answer a real frame, not KOVFrameNone, as no
        // fill or margins are set for a text without a frame.
        Frame = KOVFrameRightFlag;
        return Set("frame", name);
    }
    // Fill is on already: a style with Fill Yes therefore logs no fill entry, while Fill No logs
    // fill=0.
    HRESULT GetFrameFill(int& fill) override { return fill = 1, S_OK; }
    // 5 and 6 occur in no expected margin, which shows that a margin absent from the style isn't
    // taken over from the text.
    HRESULT GetFrameMargin(double& vertical, double& horizontal) override { return vertical = 5, horizontal = 6, S_OK; }
    HRESULT SetFrameFill(int fill) override { return Set("fill", fill); }
    HRESULT SetFrameFillColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return Set("fillcolour", red, green, blue, alpha);
    }
    HRESULT SetFrameMargin(double vertical, double horizontal) override { return Set("margin", vertical, horizontal); }

    HRESULT SetAnchorPoint(KOVDrwAnchorPoint anchor) override { return Set("anchor", anchor); }
    HRESULT SetLineSpacingMode(KOVDrwLineSpacingDefinition mode) override { return Set("linemode", mode); }
    HRESULT SetLineSpacing(double spacing) override { return Set("lines", spacing); }
    HRESULT SetJustification(KOVDrwJustification justification) override { return Set("justify", justification); }
    HRESULT SetWrappingWidth(KOVDrwWrappingMode mode, double width) override { return Set("wrap", mode, width); }
    HRESULT SetMirroring(KOVDrwMirroringDefinition mirroring) override { return Set("mirror", mirroring); }
    HRESULT SetTextBackField(int on) override { return Set("backfield", on); }
    HRESULT SetSuperscriptOffsetFactor(double factor) override { return Set("super", factor); }
    HRESULT SetSuperscriptSizeFactor(double factor) override { return Set("supersize", factor); }
    HRESULT SetSubscriptOffsetFactor(double factor) override { return Set("sub", factor); }
    HRESULT SetSubscriptSizeFactor(double factor) override { return Set("subsize", factor); }
    HRESULT SetUnitDisplayMode(KOVDrwUnitDisplayMode mode) override { return Set("unit", mode); }
    HRESULT SetScaleMode(KOVDrwScaleMode mode) override { return Set("scale", mode); }
    HRESULT SetTextBoxDisplay(KOVDftTextBoxDisplay mode) override { return Set("display", mode); }
    HRESULT SetBlankingMode(KOVDrwBlankingMode mode) override { return Set("blanking", mode); }

private:
    // The fold runs from left to right: the first value finds the list empty and gets "=", later
    // ones get ",". Set("colour", 1, 2, 3, 255) logs colour=1,2,3,255.
    template <class... Values> static HRESULT Set(const char* name, const Values&... values)
    {
        KOVUnicodeString list;
        ((list += KOVUnicodeString(list.IsEmpty() ? "=" : ",") + ToText(values)), ...);
        Note(KOVUnicodeString(name) + list);
        return S_OK;
    }
};

class Styles : public TestDrawing {
protected:
    // The supported frames, the known name and the default font name outlive the fixture, so they
    // are reset for the next test.
    ~Styles() override
    {
        SupportedFrames = {};
        KnownFrame = {};
        KOVDrwFontList::SetDrwDefaultFontName("");
    }
    const KOVIDrwTextProperties_var text_ = Add(StyledText);
};

TEST_F(Styles, Font)
{
    // With the prefix T a bare Bold is passed over, but a missing T.Color falls back to
    // Graphic.Color. Unusable values turn into defaults: size 0.1 gives 3.5, slant -5 gives 0, an
    // unknown font gives QXISO1, and a colour with two parts or a negative one gives black. An
    // invalid second T.Color leaves the valid first one in force.
    const struct {
        const char *settings, *prefix;
        DftStyleApplyMode mode;
        const char* result;
    } cases[] = {
        {"Bold Yes\nItalic No\nSize 7\nSlant -5", "", DftStyleKeepMissing, "bold=1 italic=0 size=7 slant=0 "},
        {"T.Size 0.1\nBold Yes", "T", DftStyleKeepMissing, "size=3.5 "},
        {"T.Color 1 2 3\nGraphic.Color 10 20 30", "T", DftStyleKeepMissing, "colour=1,2,3,255 "},
        {"Graphic.Color 10 20 30", "T", DftStyleKeepMissing, "colour=10,20,30,255 "},
        {"T.Color 10 20", "T", DftStyleKeepMissing, "colour=0,0,0,255 "},
        {"T.Color 10 20 -1", "T", DftStyleKeepMissing, "colour=0,0,0,255 "},
        {"T.Color 1 2 3\nT.Color 300 0 0", "T", DftStyleKeepMissing, "colour=1,2,3,255 "},
        {"T.Name Arrial", "T", DftStyleKeepMissing, "font=QXISO1 "},
        {"T.Ratio 80\nT.Spacing 25\nT.Pitch Fixed\nT.Kerning Yes", "T", DftStyleKeepMissing,
         "ratio=0.8 spacing=0.25 pitch=0 kerning=1 "},
        {"T.Name Monospace\nT.Underline Yes\nT.Strikethrough Yes\nT.Overline Yes", "T", DftStyleKeepMissing,
         "font=Monospace underline=1 strike=1 overline=1 "},
        {"Other 1", "T", DftStyleDefaultMissing,
         "font=QXISO1 bold=0 italic=0 size=3.5 underline=0 strike=0 overline=0 colour=0,0,0,255 ratio=1 slant=0 "
         "spacing=0 pitch=1 kerning=0 "},
    };
    // Ratio and spacing are percentages in the style and factors in the text: 80 becomes 0.8 and
    // 25 becomes 0.25. DftStyleKeepMissing logs nothing for absent settings, whereas
    // DftStyleDefaultMissing sets every font property.
    for (const auto& each : cases) {
        const KOVCheckLog log;
        const KOVIDftStyle_var style(new TestStyle(each.settings));
        EXPECT_EQ(KOVAnnStyleToolbox::ApplyFontStyle(style, each.prefix, text_, each.mode), S_OK);
        EXPECT_EQ(TakeLog(), each.result) << each.settings;
    }
    // A null style fails even in the mode that fills in defaults, and nothing is set.
    EXPECT_EQ(KOVAnnStyleToolbox::ApplyFontStyle(nullptr, "T", text_, DftStyleDefaultMissing), E_FAIL);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(Styles, FontThatTheStandardAllows)
{
    const KOVIDftStyle_var unnamed(new TestStyle("Name \"\""));
    // Each call gives the container a new current standard with the given fonts allowed, then
    // applies the same style again.
    auto apply = [&](const std::string& allowed) {
        KOVIDftStandardManager_var(container_)
            ->SetCurrentStandard(new KOVDrwStandard("General.AllowedTextFonts " + allowed));
        KOVAnnStyleToolbox::ApplyFontStyle(unnamed, "", text_, DftStyleKeepMissing);
        return TakeLog();
    };
    // The default QXISO1 is taken if the list is empty or contains it, even in second place.
    // Otherwise the first known font of the list is used.
    EXPECT_EQ(apply(""), "font=QXISO1 ");
    EXPECT_EQ(apply("\"\" Monospace SYM1"), "font=Monospace ");
    EXPECT_EQ(apply("Monospace QXISO1"), "font=QXISO1 ");
    // Lives through both runs: the unknown Areal is skipped each time but reported just once.
    const KOVCheckLog log;
    for (int i = 0; i < 2; ++i) EXPECT_EQ(apply("Areal Monospace"), "font=Monospace ");
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

TEST_F(Styles, LetteringOfTheIsoStandards)
{
    auto apply = [&](const char* standard, int version) {
        const KOVIDftStyle_var style(
            new TestStyle("", "Text", version, new KOVDrwStandard(std::string("name ") + standard)));
        KOVAnnStyleToolbox::ApplyFontStyle(style, "", text_, DftStyleDefaultMissing);
        const KOVUnicodeString log = TakeLog();
        // Cuts the log at the first blank, which leaves the font entry, as that is set first.
        return log.GetSubString(0, log.SearchSubString(" "));
    };
    // With this default, ISO at version 170 switches to QXISO1, while version 169 and the two
    // other standards keep the default under its short name.
    KOVDrwFontList::SetDrwDefaultFontName("MONOS.PFB");
    EXPECT_EQ(apply("ISO", 170), "font=QXISO1");
    for (const KOVUnicodeString& other : {apply("ISO", 169), apply("ANSI", 170), apply("ASME", 170)})
        EXPECT_EQ(other, "font=" + KOVDrwFontList::sGetDrwFontList()->ShortName("MONOS.PFB"));
    KOVDrwFontList::SetDrwDefaultFontName("SYM1.font");
    EXPECT_EQ(apply("ISO", 170), "font=SYM1") << "another default font stays";
}

TEST_F(Styles, Frame)
{
    KnownFrame = "Flag note";
    // A frame name comes before T.Frame, which decides when the name is refused: Other with Circle
    // gives 3. A type missing from the supported list fails without setting anything, and so does
    // an absent setting where KOVFrameNone isn't supported. "Fixed support" gives 16, but without
    // its blank it ends as no frame.
    const struct {
        const char* settings;
        KOVListVal<KOVDrwFrameType> supported;
        HRESULT result;
        const char* log;
    } cases[] = {
        {"T.Frame.FrameName \"Flag note\"\nT.Frame.Fill Yes\nT.Frame.FillColor 7 8 9\nT.Frame.HorizontalMargin 4\n"
         "T.Frame.VerticalMargin 3\nT.Frame Circle",
         {},
         S_OK,
         "frame=Flag note fillcolour=7,8,9,255 margin=3,4 "},
        {"T.Frame.FrameName \"Flag note\"\nT.Frame.Fill No\nT.Frame.HorizontalMargin 4",
         {},
         S_OK,
         "frame=Flag note fill=0 margin=2,4 "},
        {"T.Frame.FrameName Other\nT.Frame.Fill Yes\nT.Frame Circle", {}, S_OK, "frame=3 margin=0,0 "},
        {"T.Frame.FrameName None\nT.Frame.Fill Yes\nT.Frame \"Fixed support\"", {}, S_OK, "frame=16 margin=0,0 "},
        {"T.Frame \"Diamond (fixed)\"", {}, S_OK, "frame=55 fill=0 margin=0,0 "},
        {"T.Frame \"Diamond (fixed)\"", {KOVFrameNone, KOVFrameCircle}, E_FAIL, ""},
        {"T.Frame FixedSupport", {KOVFrameNone}, S_OK, "frame=0 "},
        {"T.Frame \"None (fixed)\"", {}, S_OK, "frame=0 "},
        {"Other 1", {KOVFrameNone, KOVFrameCircle}, S_OK, "frame=0 "},
        {"Other 1", {KOVFrameCircle}, E_FAIL, ""},
    };
    for (const auto& each : cases) {
        SupportedFrames = each.supported;
        EXPECT_EQ(KOVAnnStyleToolbox::ApplyFrameStyle(new TestStyle(each.settings), "T", text_), each.result)
            << each.settings;
        EXPECT_EQ(TakeLog(), each.log) << each.settings;
    }
}

TEST_F(Styles, WholeText)
{
    const KOVIDftElementWithStyle_var element = text_;
    const KOVIDrwEltWithLeader_var leaders = text_;
    KOVIDrwLeader_var leader;
    // The leader settings need a leader to act on; this one is kept so that its symbol and anchor
    // can be read back.
    ASSERT_EQ(leaders->AddLeader(1, {30, 40}, KOVSymbolCross, leader), S_OK);
    KOVListValKOVUnicodeString types;
    EXPECT_EQ(element->GetCompliantStyleTypes(types), S_OK);
    EXPECT_EQ(types, (KOVListValKOVUnicodeString{"Text"}));
    EXPECT_EQ(element->SetStyle(nullptr, DftStyleKeepMissing, DftStyleOnCreation), E_FAIL);

    // Drops anything logged so far, so that the first comparison sees just its own style.
    TakeLog();
    // Both applications go to the same text, so the second shows what becomes of the values set by
    // the first.
    auto apply = [&](const char* settings) {
        EXPECT_EQ(element->SetStyle(new TestStyle(settings), DftStyleKeepMissing, DftStyleOnCreation), S_OK);
        return TakeLog();
    };
    // Offsets and sizes are percentages: 50 gives 0.5 and 100 gives 1. A size of 0 is still
    // accepted, while 101 is out of range and gives 0.604, the same as a missing size.
    EXPECT_EQ(apply("Font.Size 5\nText.Frame Circle\nText.AnchorPoint \"Bottom right\"\nText.AnchorLine Global\n"
                    "Text.LineSpacingMode \"Base to cap\"\nText.LineSpacing 2\nText.Justification Center\n"
                    "Text.WordWrap 60\nText.Mirroring \"Flip Y\"\nText.BackField No\nText.SuperscriptOffset 50\n"
                    "Text.SuperscriptSize 0\nText.SubscriptOffset 100\nText.SubscriptSize 101\nText.DisplayUnit No\n"
                    "Text.ApplyScale Yes\nText.Display \"Hide value\"\nText.Blanking AreaFillandGeometry\n"
                    "Text.OrientationReference \"View or 2D component\"\nText.Angle 30\n"
                    "Leader.Symbol FilledCircle\nLeader.AnchorPoint 2\nLeader.Delta 5\nGraphic.Thickness 4"),
              "size=5 frame=3 fill=0 margin=0,0 anchor=29 linemode=2 lines=2 justify=2 wrap=1,60 mirror=3 backfield=0 "
              "super=0.5 "
              "supersize=0 sub=1 subsize=0.604 unit=0 scale=1 display=4 blanking=2 ");
    auto getDelta = [&] {
        double delta = 0;
        EXPECT_EQ(KOVIDftElementWithLeader_var(text_)->GetAnchorDelta(2, delta), S_OK);
        return delta;
    };
    // The one thickness setting reaches both the body and the leaders, so the width is read for
    // each part.
    auto getWidth = [&](KOVVisPropertyPart part) {
        KOVVisPropertiesValues values;
        unsigned width = 0;
        KOVIVisProperties_var(text_)->GetPropertiesAtt(values, KOVVPWidth, KOVGeometryLine, part);
        values.GetWidth(width);
        return width;
    };
    EXPECT_EQ(getDelta(), 5);
    EXPECT_EQ(getWidth(KOVPartBody), 4u);
    EXPECT_EQ(getWidth(KOVPartLeaders), 4u);
    const KOVIDrwText_var text = text_;
    int reference = 0;
    text->GetOrientationReference(reference);
    EXPECT_EQ(reference, 1);
    EXPECT_EQ(text->GetOrientation(), 30);
    EXPECT_EQ(leader->GetSymbolType(), KOVSymbolFilledCircle);
    EXPECT_EQ(leader->GetStoredAnchorPoint(), 2);

    // DftStyleKeepMissing spares the font, for which nothing is logged, but absent text settings
    // such as frame, anchor and angle still go back to defaults.
    // Text.Justification.TextJustification wins over the shorter Text.Justification, giving 3 and
    // not 2. Values out of range are replaced: a wrap of -5 becomes 0,0, an offset of -1 becomes
    // 0.725, and leader anchor 70 becomes 0.
    EXPECT_EQ(apply("Text.Justification.TextJustification Right\nText.Justification Center\nText.WordWrap -5\n"
                    "Text.SuperscriptOffset -1\nLeader.AnchorPoint 70\nLeader.Symbol Automatic"),
              "frame=0 anchor=1 linemode=1 lines=0 justify=3 wrap=0,0 mirror=5 backfield=1 super=0.725 supersize=0.604 "
              "sub=0.2772 subsize=0.604 unit=1 scale=0 display=1 blanking=1 ");
    // The second style has no Leader.Delta, so the 5 from the first gives way to the default.
    EXPECT_EQ(getDelta(), 3);
    EXPECT_EQ(text->GetOrientation(), 0);
    EXPECT_EQ(leader->GetSymbolType(), -1);
    EXPECT_EQ(leader->GetStoredAnchorPoint(), 0);
}

} // namespace

// Without this binding the expected logs would stay empty, as the setters of TextProperties are
// what writes to them here.
KOV_BOA(KOVIDrwTextProperties, TextProperties, StyledText)
