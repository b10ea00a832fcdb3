/*
 * Answers requests for visual properties from the values that a drafting style keeps under its
 * keys. GetPropertiesAtt chooses between points and lines by the geometry type. For lines,
 * ReadLines first gathers colour, line type and thickness, each with a result of its own, and
 * GetLineProperties hands on those that were asked for and could be read. The key for a value
 * depends on the type name of the style, so a new style type has to be made known here before it
 * has any look.
 */
#include "KOVVisPropertiesStyleAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVStyleKinds.h"
#include "KOVSymbolType.h"

namespace {

/// Red, green and blue.
using Colour = KOVRawCollint;

HRESULT Read(const KOVIDftStyle_var& style, const char* key, int& value) { return style->GetIntegerValue(key, value); }
// A colour that does not have exactly three parts counts as a failure, because SetColour reads
// three without looking at the size.
HRESULT Read(const KOVIDftStyle_var& style, const char* key, Colour& value)
{
    const HRESULT read = style->GetColorValue(key, value);
    return Failed(read) || value.Size() == 3 ? read : E_FAIL;
}

/// Reads the first key and compares the others with it: KOV_S_NOVALUE where they differ, E_FAIL where one is missing.
template <class Value>
HRESULT ReadAlike(const KOVIDftStyle_var& style, std::initializer_list<const char*> keys, Value& value)
{
    // The value of the first key is what the caller gets, even where the others differ:
    // thicknesses 1, 1, 2, 1 give the value 1 and KOV_S_NOVALUE.
    const HRESULT result = Read(style, *keys.begin(), value);
    bool differs = false;
    // The first key is read once more here, so that a failure to read it ends in E_FAIL as well.
    // The loop goes on after a difference, because a missing key further on outweighs it.
    for (const char* key : keys) {
        Value other{};
        if (Failed(Read(style, key, other))) return E_FAIL;
        differs |= !(other == value);
    }
    return differs ? KOV_S_NOVALUE : result;
}

// --- lines

struct Lines {
    Colour colour{0, 0, 0};
    int lineType = 1, thickness = 1;
    // Each result starts as a failure, so what a style type has no key for is reported as missing
    // and the defaults above are not handed on.
    HRESULT colourResult = E_FAIL, lineTypeResult = E_FAIL, thicknessResult = E_FAIL;
};

/// Where styles keep the look of their lines; the colour of their characters may be another.
struct LineKeys {
    std::initializer_list<const char*> types;
    // A null pointer means that styles of these types have no such value to read; colour is the
    // one key that must be there, as ReadLines uses it unchecked.
    const char *colour, *fontColour, *lineType, *thickness;
};

const LineKeys* FindLineKeys(const KOVUnicodeString& type)
{
    // Being static, the table outlives the call, as it must for the pointer that is returned into
    // it.
    static const LineKeys Keys[] = {
        {{"Curve", "ConstructionCurve"}, "Color", nullptr, "LineType", "Thickness"},
        {{"Tolerance", "Balloon", "WeldingSymbol", "AxisLine", "CenterLine", "Thread", "Arrow", "RoughnessSymbol",
          "DatumTarget", "DatumFeature"},
         "Graphic.Color",
         nullptr,
         "Graphic.Linetype",
         "Graphic.Thickness"},
        {{"ProjectionCallout", "SectionCallout"}, "Color", "Text.Font.Color", "Profile.LineType", "Profile.Thickness"},
        {{"DetailCallout"}, "Color", "Text.Font.Color", "LineType", "Thickness"},
        {{"Text"}, "Graphic.Color", "Font.Color", "Graphic.Linetype", "Graphic.Thickness"},
        {{"Table"}, "Graphic.Color", "Cells.Font.Color", "Graphic.Linetype", "Graphic.Thickness"},
        {{"CoordinateDimension"}, "Graphic.Color", nullptr, nullptr, nullptr},
    };
    for (const LineKeys& keys : Keys)
        if (KOVIsOneOf(type, keys.types)) return &keys;
    return nullptr;
}

Lines ReadLines(const KOVIDftStyle_var& style)
{
    Lines lines;
    const KOVUnicodeString type = style->GetTypeName();
    // Dimensions spread their look over several parts, which have to agree. No line type is read
    // for them, so a request for all line properties ends in E_FAIL, although colour and thickness
    // may have been filled in.
    if (KOVIsDimensionStyle(type)) {
        lines.colourResult = ReadAlike(style,
                                       {"Font.Color", "ExtensionLine.Color", "DimensionLine.Color",
                                        "Symbols.Symbol1.Color", "Symbols.Symbol2.Color"},
                                       lines.colour);
        lines.thicknessResult = ReadAlike(style,
                                          {"DimensionLine.Thickness", "ExtensionLine.Thickness",
                                           "Symbols.Symbol1.Thickness", "Symbols.Symbol2.Thickness"},
                                          lines.thickness);
        return lines;
    }
    const LineKeys* keys = FindLineKeys(type);
    if (!keys) return lines;
    // Tables from this version on are not asked for Cells.Font.Color: the colour of their lines is
    // read alone and then compared with the cells.
    const bool hasCellStyles = type == "Table" && style->GetVersion() >= KOVFirstStyleWithCellStyles;
    if (keys->fontColour && !hasCellStyles)
        lines.colourResult = ReadAlike(style, {keys->colour, keys->fontColour}, lines.colour);
    else
        lines.colourResult = Read(style, keys->colour, lines.colour);
    // Without a colour of the table there is nothing to compare, and the failure is kept.
    if (hasCellStyles && Succeeded(lines.colourResult))
        lines.colourResult = KOVCompareWithCells(style, "Color", lines.colour);
    if (keys->lineType) lines.lineTypeResult = Read(style, keys->lineType, lines.lineType);
    if (keys->thickness) lines.thicknessResult = Read(style, keys->thickness, lines.thickness);
    return lines;
}

void SetColour(KOVVisPropertiesValues& values, const Colour& colour)
{
    // The list counts from 1, so red is at 1 and blue at 3.
    values.SetColor(unsigned(colour[1]), unsigned(colour[2]), unsigned(colour[3]));
}

HRESULT GetLineProperties(const KOVIDftStyle_var& style, KOVVisPropertyType type, KOVVisPropertiesValues& values)
{
    const Lines lines = ReadLines(style);
    const bool all = type == KOVVPAllLineProperties;
    // Values are set before the result is chosen, so a request for all properties can fail and
    // still leave those that were found in values.
    if ((all || type == KOVVPColor) && Succeeded(lines.colourResult)) SetColour(values, lines.colour);
    if ((all || type == KOVVPLineType) && Succeeded(lines.lineTypeResult)) values.SetLineType(unsigned(lines.lineType));
    if ((all || type == KOVVPWidth) && Succeeded(lines.thicknessResult)) values.SetWidth(unsigned(lines.thickness));
    switch (type) {
    case KOVVPColor:
        return lines.colourResult;
    case KOVVPLineType:
        return lines.lineTypeResult;
    case KOVVPWidth:
        return lines.thicknessResult;
    default:
        // All properties together need one clear answer for colour and thickness, so
        // KOV_S_NOVALUE, which a request for one of them passes on, becomes E_FAIL here. Types of
        // property that lines do not have end here too.
        return all && lines.colourResult == S_OK && Succeeded(lines.lineTypeResult) && lines.thicknessResult == S_OK
                   ? S_OK
                   : E_FAIL;
    }
}

// --- points

HRESULT ReadSymbol(const KOVIDftStyle_var& style, KOVSymbolType& symbol)
{
    static constexpr KOVStyleWord<KOVSymbolType> Symbols[] = {{"Cross", KOVSymbolCross},
                                                              {"Plus", KOVSymbolPlus},
                                                              {"Concentric", KOVSymbolConcentric},
                                                              {"Coincident", KOVSymbolCoincident},
                                                              {"Fullcircle", KOVSymbolFullCircle},
                                                              {"Fullsquare", KOVSymbolFullSquare},
                                                              {"Star", KOVSymbolStar},
                                                              {"Dot", KOVSymbolDot},
                                                              {"Smalldot", KOVSymbolSmallDot}};
    const KOVUnicodeString type = style->GetTypeName();
    const bool isPoint = KOVIsOneOf(type, {"Point", "ConstructionPoint"});
    // Curves keep the symbol of their control points in a group of its own; styles that are
    // neither points nor curves have none.
    if (!isPoint && !KOVIsOneOf(type, {"Curve", "ConstructionCurve"})) return E_FAIL;
    return KOVStyleGroup(style, isPoint ? "" : "ControlPoints").Read("PointType", Symbols, symbol);
}

HRESULT GetPointProperties(const KOVIDftStyle_var& style, KOVVisPropertyType type, KOVVisPropertiesValues& values)
{
    // The same constant as for lines asks for everything, which for points is symbol and colour.
    const bool all = type == KOVVPAllLineProperties;
    HRESULT symbolResult = E_FAIL, colourResult = E_FAIL;
    if (all || type == KOVVPSymbol) {
        KOVSymbolType symbol = KOVSymbolNone;
        symbolResult = ReadSymbol(style, symbol);
        if (Succeeded(symbolResult)) values.SetSymbol(symbol);
    }
    if (all || type == KOVVPColor) {
        Colour colour;
        if (Succeeded(Read(style, "Color", colour))) SetColour(values, colour), colourResult = S_OK;
    }
    if (all) return Succeeded(symbolResult) && Succeeded(colourResult) ? S_OK : E_FAIL;
    // Any type other than symbol and colour has left colourResult at E_FAIL, so it fails here
    // without a check of its own.
    return type == KOVVPSymbol ? symbolResult : colourResult;
}

} // namespace

HRESULT KOVVisPropertiesStyleAdapter::GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                       int geometryType, unsigned, int)
{
    constexpr int Points = 4;
    const KOVIDftStyle_var style(this);
    if (!KOVCheckHandle(style)) return E_UNEXPECTED;
    if (geometryType == Points) return GetPointProperties(style, type, values);
    // Geometry other than points and lines gets E_FAIL, with values left as they were.
    return geometryType == KOVGeometryLine ? GetLineProperties(style, type, values) : E_FAIL;
}

KOV_BOA(KOVIVisProperties, KOVVisPropertiesStyleAdapter, "KOVDftStyle")
