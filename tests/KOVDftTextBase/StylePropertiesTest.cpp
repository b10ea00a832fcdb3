/*
 * Checks which text, frame, symbol and graphic properties a drafting style answers for settings
 * given as plain text. The fixture makes a TestStyle from a type, settings and a version on the
 * current standard_, and Read joins result code and value into one string, so a table of cases can
 * compare both at once. A test that replaces standard_ must do so before it makes the style. The
 * last test works on a drawing text instead, where two recording classes note what is called and
 * in which order.
 */
#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "KOVDrwIVisPropertiesAdapter.h"
#include "KOVDrwStandard.h"
#include "KOVIDftElementWithStandard.h"
#include "KOVIDrwStandard.h"
#include "KOVPathElement.h"
#include "KOVSymbolType.h"
#include "StubKOVIDrwTextProperties.h"
#include "TestDrawing.h"
#include "TestStyle.h"
#include <sstream>

// A type of its own beside "DrwText": the recording classes are bound to this one at the end of
// the file, not to the type of plain texts.
KOV_TEST_TYPE(ColouredText, "DrwText")

namespace {

// Success adds nothing, so the expected string is then just the value. "mixed " ends with a blank
// because the value follows, as in "mixed 1".
std::string Describe(HRESULT result)
{
    return result == S_OK            ? ""
           : result == E_FAIL        ? "failed"
           : result == KOV_S_NOVALUE ? "mixed "
                                     : std::to_string(result);
}

class StyleProperties : public TestDrawing {
protected:
    StyleProperties() { KOVIDftElementWithStandard_var(view_)->GetStandard(standard_); }
    // The default font name is set through a static function and would outlive the test, so it is
    // cleared here.
    ~StyleProperties() override { KOVDrwFontList::SetDrwDefaultFontName(""); }

    // The default version lies above the thresholds probed below (100, 130 and 170), so a case
    // without a version gets the behaviour that holds from them on.
    KOVBaseUnknown_var Make(const char* type, const std::string& settings, int version = 270) const
    {
        return new TestStyle(settings, type, version, standard_);
    }
    /// What a style answers for a text property.
    template <class Value>
    static std::string Read(const KOVBaseUnknown_var& style, HRESULT (KOVITextProperties::*get)(Value&))
    {
        Value value{};
        const std::string result = Describe((*KOVIDrwTextProperties_var(style).*get)(value));
        // A string is shown even after a failure if the getter has set one, as in
        // "failedNoSymbol". A number is dropped then, since a bare 0 would look like an answer.
        if constexpr (std::is_same_v<Value, KOVUnicodeString>)
            return result == "failed" && value.IsEmpty() ? result : result + value.ConvertToUTF8();
        else
            return result == "failed" ? result : (std::ostringstream() << result << value).str();
    }

    KOVIDrwStandard_var standard_;
};

using P = KOVITextProperties;

TEST_F(StyleProperties, Characters)
{
    // The values differ between Font and Text.Font, so the answer tells which key was read: 5, 1
    // and 1 come from Font, 7, 0 and 0 from Text.Font.
    const char* const settings = "Font.Name Monospace\nFont.Size 5\nFont.Bold Yes\nFont.Underline Yes\n"
                                 "Text.Font.Size 7\nText.Font.Bold No\nText.Font.Underline No\nCells.Font.Bold No";
    // A type can answer some properties and fail on others: DatumFeature has no underline though
    // the setting is there. Table fails despite Cells.Font.Bold, because at version 270 CellStyles
    // count instead.
    const struct {
        const char *type, *size, *bold, *underline;
    } cases[] = {
        {"Text", "5", "1", "1"},
        {"ChamferDimension", "5", "1", "1"},
        {"Tolerance", "5", "1", "1"},
        {"DatumFeature", "5", "1", "failed"},
        {"CoordinateDimension", "5", "1", "failed"},
        {"TransitionSurface", "5", "1", "failed"},
        {"SectionCallout", "7", "0", "0"},
        {"Arrow", "failed", "failed", "failed"},
        {"Table", "failed", "failed", "failed"},
    };
    for (const auto& each : cases) {
        const KOVBaseUnknown_var style = Make(each.type, settings);
        EXPECT_EQ(Read(style, &P::GetFontSize), each.size) << each.type;
        EXPECT_EQ(Read(style, &P::GetBold), each.bold) << each.type;
        EXPECT_EQ(Read(style, &P::GetUnderline), each.underline) << each.type;
    }
    // The spelling of a value matters: "yes" in place of "Yes" fails rather than answering false.
    EXPECT_EQ(Read(Make("Text", "Font.Bold yes"), &P::GetBold), "failed");

    const KOVBaseUnknown_var style =
        Make("Balloon", "Font.Bold Yes\nFont.Italic No\nFont.Underline Yes\nFont.Overline No\nFont.Strikethrough Yes");
    std::string flags;
    for (const auto get : {&P::GetBold, &P::GetItalic, &P::GetUnderline, &P::GetOverline, &P::GetStrikeThru})
        flags += Read(style, get);
    EXPECT_EQ(flags, "10101");
}

TEST_F(StyleProperties, CellsOfTables)
{
    // Version 99 reads Cells and version 100 reads CellStyles, hence 0 and 1 for the same
    // property. TopRows has no bold flag, and the answer is still uniform: a part without the
    // setting doesn't make it mixed.
    const std::string whole = "Cells.Font.Bold No\nCellStyles.WholeTable.Font.Bold Yes\n"
                              "CellStyles.WholeTable.Font.Size 5\nCellStyles.TopRows.Font.Size 5\n";
    EXPECT_EQ(Read(Make("Table", whole, 99), &P::GetBold), "0");
    EXPECT_EQ(Read(Make("Table", whole, 100), &P::GetBold), "1");
    EXPECT_EQ(Read(Make("Table", whole), &P::GetFontSize), "5");
    // When parts differ, the value given with the mixed result is that of WholeTable: 1 against
    // the No of LeftColumns, 5 against the 4 of BottomRows.
    EXPECT_EQ(Read(Make("Table", whole + "CellStyles.LeftColumns.Font.Bold No"), &P::GetBold), "mixed 1");
    EXPECT_EQ(Read(Make("Table", whole + "CellStyles.BottomRows.Font.Size 4"), &P::GetFontSize), "mixed 5");
}

TEST_F(StyleProperties, DefaultFont)
{
    // A name that is present but empty is what the default font replaces, from version 170 on. A
    // missing name is another case and fails.
    const char* const unnamed = "Font.Name \"\"";
    EXPECT_EQ(Read(Make("Text", unnamed, 170), &P::GetFontName), "") << "the default serves all standards";
    for (const char* file : {"LiberationMono-Regular.ttf", "MONOS.pfb"}) {
        KOVDrwFontList::SetDrwDefaultFontName(file);
        EXPECT_EQ(Read(Make("Text", unnamed, 170), &P::GetFontName), "QXISO1") << file;
    }
    EXPECT_EQ(Read(Make("Text", unnamed, 169), &P::GetFontName), "");
    EXPECT_EQ(Read(Make("Text", "Font.Size 5"), &P::GetFontName), "failed") << "none is invented";
    for (const KOVIDrwStandard_var& other :
         {KOVIDrwStandard_var(new KOVDrwStandard("name ANSI")), KOVIDrwStandard_var()}) {
        standard_ = other;
        EXPECT_EQ(Read(Make("Text", unnamed, 170), &P::GetFontName), "");
    }
}

TEST_F(StyleProperties, PlaceAndFrame)
{
    const auto anchor = [&](const char* type, const char* settings) {
        return Read(Make(type, settings), &P::GetAnchorPoint);
    };
    // The two keys disagree, which shows the one that a type reads: Balloon takes 5 from
    // Text.AnchorPoint, Table takes 7 from AnchorPoint.
    EXPECT_EQ(anchor("Balloon", "AnchorPoint \"Top left\"\nText.AnchorPoint \"Middle center\""), "5");
    EXPECT_EQ(anchor("Table", "AnchorPoint \"Top right\"\nText.AnchorPoint \"Middle center\""), "7");
    // RoughnessSymbol turns to Text.AnchorPoint when AnchorPoint is missing. A value that can't be
    // read isn't missing, so the next check fails instead of answering 9.
    EXPECT_EQ(anchor("RoughnessSymbol", "Text.AnchorPoint \"Bottom right\""), "9");
    EXPECT_EQ(anchor("RoughnessSymbol", "AnchorPoint Odd\nText.AnchorPoint \"Bottom right\""), "failed");
    EXPECT_EQ(anchor("DatumTarget", "Text.AnchorPoint \"Bottom right\""), "failed");
    EXPECT_EQ(anchor("SectionCallout", "AnchorPoint \"Top left\"\nText.AnchorPoint \"Top left\""), "failed");
    EXPECT_EQ(Read(Make("Text", "Text.Justification Right"), &P::GetJustification), "3");
    EXPECT_EQ(Read(Make("Balloon", "Text.Justification Right"), &P::GetJustification), "failed");

    // Keywords with "(fixed)" have numbers of their own, 66 against 16 for the fixed support. For
    // a Text the name then comes from Text.FrameName and fails without it, while AngleDimension
    // reads Framing.Frame and succeeds with an empty name. Keywords need their blanks:
    // FixedSupport isn't recognised.
    const struct {
        const char *type, *settings, *frame, *name;
    } cases[] = {
        {"Text", "Text.Frame None", "0", "NoFrame"},
        {"WeldingSymbol", "Text.Frame Rectangle", "1", "Variable_Rectangle"},
        {"DetailCallout", "Text.Frame \"Fixed support\"", "16", "Variable_FixedSupport"},
        {"Text", "Text.Frame \"Fixed support (fixed)\"\nText.FrameName Beam", "66", "Beam"},
        {"Text", "Text.Frame \"Ellipse (fixed)\"", "61", "failed"},
        {"Text", "Text.Frame FixedSupport", "failed", "failed"},
        {"AngleDimension", "Framing.Frame \"Ellipse (fixed)\"\nText.FrameName Beam", "61", ""},
        {"AngleDimension", "Text.Frame Circle", "failed", "failed"},
        {"Tolerance", "Text.Frame Circle\nFraming.Frame Circle", "failed", "failed"},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(Read(Make(each.type, each.settings), &P::GetFrameType), each.frame) << each.settings;
        EXPECT_EQ(Read(Make(each.type, each.settings), &P::GetFrameName), each.name) << each.settings;
    }

    // The list starts with one entry to show whether a call replaces it. A Text succeeds with an
    // empty list; SectionCallout fails and the entry is still there, printed as 17.
    const auto getFrames = [&](const char* type) {
        KOVListVal<KOVDrwFrameType> types{KOVFrameNota};
        std::string list = Describe(KOVIDrwTextProperties_var(Make(type, ""))->GetSupportedFrameTypes(types));
        for (int each : types) list += std::to_string(each) + ' ';
        return list;
    };
    EXPECT_EQ(getFrames("Text"), "");
    EXPECT_EQ(getFrames("ProjectionCallout"), "");
    EXPECT_EQ(getFrames("WeldingSymbol"), "0 1 ");
    EXPECT_EQ(getFrames("Balloon"), "0 3 53 ");
    EXPECT_EQ(getFrames("RadiusDimension"), "0 1 3 7 10 52 54 55 56 ");
    EXPECT_EQ(getFrames("SectionCallout"), "failed17 ");
    KOVListValKOVUnicodeString names;
    EXPECT_EQ(KOVIDrwTextProperties_var(Make("WeldingSymbol", ""))->GetOrderedSupportedFrameNames(names), S_OK);
    EXPECT_EQ(names, (KOVListValKOVUnicodeString{"NoFrame", "Variable_Rectangle"}));
    // The frame names need the standard. Without it the call must also empty the list, which still
    // holds the two names from before.
    standard_ = nullptr;
    const KOVCheckLog log;
    EXPECT_EQ(KOVIDrwTextProperties_var(Make("WeldingSymbol", ""))->GetOrderedSupportedFrameNames(names), E_UNEXPECTED);
    EXPECT_TRUE(names.IsEmpty());
}

TEST_F(StyleProperties, Symbols)
{
    // With both keys set, DatumTarget follows Diameter at version 129 and SizeSpecifier at 130,
    // where Diameter alone is no longer enough. For DiameterDimension, OneSymbolDiameter Yes wins
    // over the prefix R but fails if there is no prefix at all; RadiusDimension answers the
    // prefix.
    const struct {
        const char *type, *settings;
        int version;
        const char* symbol;
    } cases[] = {
        {"Text", "", 270, "NoSymbol"},
        {"Balloon", "", 270, "failedNoSymbol"},
        {"DatumTarget", "Diameter Yes\nSizeSpecifier Square", 129, "<DIAMETER>"},
        {"DatumTarget", "Diameter Yes\nSizeSpecifier Square", 130, "<SQUARE>"},
        {"DatumTarget", "SizeSpecifier Diameter", 130, "<DIAMETER>"},
        {"DatumTarget", "Diameter Yes", 130, "failedNoSymbol"},
        {"DiameterDimension", "OneSymbolDiameter Yes\nAssociatedTexts.MainValue.Prefix R", 270, "<DIAMETER>"},
        {"DiameterDimension", "OneSymbolDiameter No\nAssociatedTexts.MainValue.Prefix \"\"", 270, "NoSymbol"},
        {"DiameterDimension", "OneSymbolDiameter Yes", 270, "failedNoSymbol"},
        {"RadiusDimension", "OneSymbolDiameter Yes\nAssociatedTexts.MainValue.Prefix R", 270, "R"},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Read(Make(each.type, each.settings, each.version), &P::GetSymbol), each.symbol) << each.settings;

    const auto getSupported = [&](const char* type, KOVListValKOVUnicodeString& symbols) {
        return KOVIDrwTextProperties_var(Make(type, ""))->GetSupportedSymbols(symbols);
    };
    // The entry put in first tells adding from replacing: DatumTarget adds its symbols behind it,
    // Text throws it away. The list is indexed from 1.
    KOVListValKOVUnicodeString symbols{"first"};
    EXPECT_EQ(getSupported("DatumTarget", symbols), S_OK);
    EXPECT_EQ(symbols[1], "first");
    EXPECT_EQ(symbols[2], "<DIAMETER>");
    EXPECT_EQ(getSupported("Balloon", symbols), E_FAIL);
    EXPECT_EQ(getSupported("Text", symbols), S_OK);
    EXPECT_FALSE(symbols.Locate("first"));
    EXPECT_GT(symbols.Size(), 3);

    standard_ = nullptr;
    const KOVCheckLog log;
    EXPECT_EQ(getSupported("Text", symbols), E_FAIL);
    ASSERT_EQ(log.GetFailures().size(), 1u);
    EXPECT_EQ(log.GetFailures()[0].expression, "Failed to GetStyleManager");
}

// --- graphic properties

std::string Print(const KOVVisPropertiesValues& values)
{
    // Unset properties leave no trace, since a getter must succeed to be printed. Each part ends
    // with a blank, which the expected strings have to carry as well.
    std::ostringstream out;
    unsigned red = 0, green = 0, blue = 0, number = 0;
    if (Succeeded(values.GetColor(red, green, blue))) out << "colour " << red << ',' << green << ',' << blue << ' ';
    if (Succeeded(values.GetLineType(number))) out << "line " << number << ' ';
    if (Succeeded(values.GetWidth(number))) out << "width " << number << ' ';
    if (Succeeded(values.GetSymbol(number))) out << "symbol " << number << ' ';
    return out.str();
}

TEST_F(StyleProperties, Graphics)
{
    constexpr int Points = 4;
    const std::string lines = "Graphic.Linetype 4\nGraphic.Thickness 2\nGraphic.Color 255 0 0\n";
    // Symbol2 has a colour but no thickness, so the colour answers 1,2,3 while the width fails. A
    // case below adds a thickness of 4 for Symbol2, and the width becomes mixed, with the 3 of the
    // others.
    const std::string dimension = "Font.Color 1 2 3\nExtensionLine.Color 1 2 3\nDimensionLine.Color 1 2 3\n"
                                  "Symbols.Symbol1.Color 1 2 3\nSymbols.Symbol2.Color 1 2 3\n"
                                  "DimensionLine.Thickness 3\nExtensionLine.Thickness 3\nSymbols.Symbol1.Thickness 3\n";
    const std::string cells = lines + "CellStyles.WholeTable.Font.Color 255 0 0\nCells.Font.Color 0 0 255\n";
    // A property may be gathered from several keys. For a Text, Graphic.Color and Font.Color count
    // together: equal values succeed, unequal ones are mixed, and a missing Font.Color fails.
    // Asking for all line properties at once turns the mixed colour into a failure, though the
    // values are still filled in.
    const struct {
        const char* type;
        std::string settings;
        int geometry;
        KOVVisPropertyType property;
        const char* result;
        int version = 270;
    } cases[] = {
        {"Balloon", lines, KOVGeometryLine, KOVVPAllLineProperties, "colour 255,0,0 line 4 width 2 "},
        {"Balloon", lines, KOVGeometryLine, KOVVPLineType, "line 4 "},
        {"Balloon", lines, KOVGeometryLine, KOVVPLayer, "failed"},
        {"Balloon", lines, KOVGeometryNone, KOVVPColor, "failed"},
        {"Text", lines + "Font.Color 255 0 0", KOVGeometryLine, KOVVPAllLineProperties,
         "colour 255,0,0 line 4 width 2 "},
        {"Text", lines + "Font.Color 0 0 255", KOVGeometryLine, KOVVPColor, "mixed colour 255,0,0 "},
        {"Text", lines + "Font.Color 0 0 255", KOVGeometryLine, KOVVPAllLineProperties,
         "failedcolour 255,0,0 line 4 width 2 "},
        {"Text", lines, KOVGeometryLine, KOVVPColor, "failed"},
        {"SectionCallout", "Color 1 1 1\nText.Font.Color 1 1 1\nProfile.LineType 5\nProfile.Thickness 6",
         KOVGeometryLine, KOVVPAllLineProperties, "colour 1,1,1 line 5 width 6 "},
        {"DetailCallout", "Color 1 1 1\nText.Font.Color 1 1 1\nLineType 5\nThickness 6", KOVGeometryLine,
         KOVVPAllLineProperties, "colour 1,1,1 line 5 width 6 "},
        {"Curve", "Color 1 1 1\nLineType 5\nThickness 6", KOVGeometryLine, KOVVPAllLineProperties,
         "colour 1,1,1 line 5 width 6 "},
        {"CoordinateDimension", lines, KOVGeometryLine, KOVVPColor, "colour 255,0,0 "},
        {"CoordinateDimension", lines, KOVGeometryLine, KOVVPWidth, "failed"},
        {"Table", cells, KOVGeometryLine, KOVVPColor, "colour 255,0,0 "},
        {"Table", cells, KOVGeometryLine, KOVVPColor, "mixed colour 255,0,0 ", 99},
        {"Table", cells + "CellStyles.TopRows.Font.Color 0 0 9", KOVGeometryLine, KOVVPColor, "mixed colour 255,0,0 "},
        {"AngleDimension", dimension, KOVGeometryLine, KOVVPColor, "colour 1,2,3 "},
        {"AngleDimension", dimension, KOVGeometryLine, KOVVPWidth, "failed"},
        {"AngleDimension", dimension + "Symbols.Symbol2.Thickness 4", KOVGeometryLine, KOVVPWidth, "mixed width 3 "},
        {"AngleDimension", dimension, KOVGeometryLine, KOVVPLineType, "failed"},
        {"Unknown", lines, KOVGeometryLine, KOVVPColor, "failed"},
        {"Point", "PointType Star", Points, KOVVPSymbol, "symbol 7 "},
        {"Point", "PointType Square", Points, KOVVPSymbol, "failed"},
        {"Curve", "ControlPoints.PointType Dot\nColor 1 2 3", Points, KOVVPAllLineProperties, "colour 1,2,3 symbol 8 "},
        {"Text", "PointType Star\nColor 1 2 3", Points, KOVVPAllLineProperties, "failedcolour 1,2,3 "},
        {"Text", "Color 1 2", Points, KOVVPColor, "failed"},
    };
    const KOVCheckLog log;
    for (const auto& each : cases) {
        // New for each case, since leftovers of the case before would be printed with the next
        // result.
        KOVVisPropertiesValues values;
        const KOVIVisProperties_var style = Make(each.type, each.settings, each.version);
        const HRESULT result = style->GetPropertiesAtt(values, each.property, each.geometry);
        EXPECT_EQ(Describe(result) + Print(values), each.result) << each.type << '\n' << each.settings;
    }
}

/// Notes the colour of the text, and what is about to be stored.
class TextColour : public StubKOVIDrwTextProperties<> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;
    // The failure returned here must not reach the caller of SetPropertiesAtt, from which the test
    // expects S_OK all the same.
    HRESULT SetColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        for (unsigned each : {red, green, blue, alpha}) Note(KOVUnicodeString::BuildFromNum(int(each)));
        return E_FAIL;
    }
};
class TextGraphics : public KOVDrwIVisPropertiesAdapter {
public:
    using KOVDrwIVisPropertiesAdapter::KOVDrwIVisPropertiesAdapter;

protected:
    // Runs before the values are stored, so it works out what will be there afterwards: it reads
    // the present ones and merges in those that the type selects. With a width of 5 stored and a
    // colour being set, it notes both.
    void DoBeforeSetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                                  unsigned part, int) override
    {
        KOVVisPropertiesValues stored;
        KOVReadVisProperties(this, geometryType, part, stored);
        stored.Merge(values, type);
        Note(("then " + Print(stored)).c_str());
    }
};

TEST_F(StyleProperties, TextsTakeOverTheGraphicColour)
{
    const KOVIVisProperties_var text = Add(ColouredText);
    KOVVisPropertiesValues values, stored;
    EXPECT_EQ(text->GetStandardProperties(values, KOVVPAllLineProperties, KOVGeometryLine), KOV_S_STANDARDVALUES);
    EXPECT_EQ(Print(values), "colour 0,0,0 line 1 width 1 ");
    values.SetColor(10, 20, 30);
    values.SetWidth(5);
    TakeLog();
    // The values hold a colour as well, but KOVVPWidth selects the width alone, so no numbers from
    // SetColor appear in the log.
    EXPECT_EQ(text->SetPropertiesAtt(values, KOVVPWidth, KOVGeometryLine), S_OK);
    EXPECT_EQ(TakeLog(), "then width 5  ");
    // SetColor is reached first, with 255 added as alpha, and the hook after it. The width of 5 in
    // the note is the one stored by the call before.
    EXPECT_EQ(text->SetPropertiesAtt(values, KOVVPColor, KOVGeometryLine), S_OK);
    EXPECT_EQ(TakeLog(), "10 20 30 255 then colour 10,20,30 width 5  ");
    EXPECT_EQ(text->GetPropertiesAtt(stored, KOVVPAllLineProperties, KOVGeometryLine), S_OK);
    EXPECT_EQ(Print(stored), "colour 10,20,30 line 1 width 5 ");

    // Both start with fill values, so the checks can tell a call that leaves them alone from one
    // that overwrites them.
    int geometry = KOVGeometryFill;
    unsigned part = KOVPartFill;
    EXPECT_EQ(text->GetSubTypeFromPath(KOVPathElement(), KOVVPFill, geometry, part), E_FAIL);
    EXPECT_EQ(geometry, KOVGeometryFill);
    EXPECT_EQ(text->IsGeomTypeDefined(geometry), E_FAIL);
    EXPECT_EQ(text->GetSubTypeFromPath(KOVPathElement(), KOVVPWidth, geometry, part), S_OK);
    EXPECT_EQ(geometry, KOVGeometryLine);
    EXPECT_EQ(part, KOVPartWhole);
    EXPECT_EQ(text->IsGeomTypeDefined(geometry), S_OK);
}

} // namespace

// Binds the two classes to ColouredText, so the text made in the last test answers both interfaces
// through them.
KOV_BOA(KOVIDrwTextProperties, TextColour, ColouredText)
KOV_BOA(KOVIVisProperties, TextGraphics, ColouredText)
