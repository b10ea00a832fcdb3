#include "KOVDrwTextPropertiesStyleAdapter.h"
#include "KOVAnnVariableFrames.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftStandard.h"
#include "KOVStyleKinds.h"

// --- characters

namespace {

/// Where styles of a type keep a font property; null when they don't have it.
const char* GetFontGroup(const KOVUnicodeString& type, bool isLine)
{
    if (KOVIsCalloutStyle(type)) return "Text.Font";
    if (KOVIsDimensionStyle(type) || KOVIsOneOf(type, {"Text", "Balloon", "Tolerance"})) return "Font";
    const bool isSymbol = KOVIsOneOf(type, {"DatumFeature", "DatumTarget", "RoughnessSymbol", "WeldingSymbol",
                                            "CoordinateDimension", "IndicatorEdge", "TransitionSurface"});
    return isSymbol && !isLine ? "Font" : nullptr;
}

template <class Value>
HRESULT ReadFont(const KOVIDftStyle_var& style, const char* property, Value& value, bool isLine = false)
{
    if (!style) return E_FAIL;
    const KOVUnicodeString type = style->GetTypeName();
    if (type == "Table") {
        if (style->GetVersion() < KOVFirstStyleWithCellStyles)
            return KOVStyleGroup(style, "Cells.Font").Read(property, value);
        KOVStyleGroup(style, "CellStyles.WholeTable.Font").Read(property, value);
        return KOVCompareWithCells(style, property, value);
    }
    const char* group = GetFontGroup(type, isLine);
    return group ? KOVStyleGroup(style, group).Read(property, value) : E_FAIL;
}

HRESULT ReadFlag(const KOVIDftStyle_var& style, const char* property, bool& on, bool isLine = false)
{
    KOVUnicodeString word;
    const HRESULT result = ReadFont(style, property, word, isLine);
    if (Failed(result)) return result;
    if (word != "Yes" && word != "No") return E_FAIL;
    on = word == "Yes";
    return result;
}

constexpr bool IsLine = true;

} // namespace

HRESULT KOVDrwTextPropertiesStyleAdapter::GetFontName(KOVUnicodeString& name)
{
    const KOVIDftStyle_var style(this);
    const HRESULT result = ReadFont(style, "Name", name);
    if (Failed(result) || !name.IsEmpty() || !KOVUsesIsoFont(style)) return result;
    if (const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList()) {
        const KOVUnicodeString file = fonts->GetDrwDefaultFontName().GetLowerCase();
        if (file == "monos.pfb" || file == "liberationmono-regular.ttf") name = fonts->ShortName("QXISO1.otf");
    }
    return result;
}

HRESULT KOVDrwTextPropertiesStyleAdapter::GetFontSize(double& size)
{
    return ReadFont(KOVIDftStyle_var(this), "Size", size);
}
HRESULT KOVDrwTextPropertiesStyleAdapter::GetBold(bool& on) { return ReadFlag(KOVIDftStyle_var(this), "Bold", on); }
HRESULT KOVDrwTextPropertiesStyleAdapter::GetItalic(bool& on) { return ReadFlag(KOVIDftStyle_var(this), "Italic", on); }
HRESULT KOVDrwTextPropertiesStyleAdapter::GetUnderline(bool& on)
{
    return ReadFlag(KOVIDftStyle_var(this), "Underline", on, IsLine);
}
HRESULT KOVDrwTextPropertiesStyleAdapter::GetOverline(bool& on)
{
    return ReadFlag(KOVIDftStyle_var(this), "Overline", on, IsLine);
}
HRESULT KOVDrwTextPropertiesStyleAdapter::GetStrikeThru(bool& on)
{
    return ReadFlag(KOVIDftStyle_var(this), "Strikethrough", on, IsLine);
}

// --- place and frame

HRESULT KOVDrwTextPropertiesStyleAdapter::GetAnchorPoint(KOVDrwAnchorPoint& anchor)
{
    const KOVIDftStyle_var style(this);
    if (!style) return E_FAIL;
    const KOVUnicodeString type = style->GetTypeName();
    const KOVStyleGroup values(style, ""), ofText(style, "Text");
    if (KOVIsOneOf(type, {"Text", "Tolerance", "Balloon"}))
        return ofText.Read("AnchorPoint", KOVStyleAnchorPoints, anchor);
    if (!KOVIsOneOf(type, {"Table", "DatumFeature", "DatumTarget", "RoughnessSymbol", "CoordinateDimension",
                           "IndicatorEdge", "TransitionSurface"}))
        return E_FAIL;
    KOVUnicodeString word;
    const bool isOfText = type == "RoughnessSymbol" && Failed(values.Read("AnchorPoint", word));
    return (isOfText ? ofText : values).Read("AnchorPoint", KOVStyleAnchorPoints, anchor);
}

HRESULT KOVDrwTextPropertiesStyleAdapter::GetJustification(KOVDrwJustification& justification)
{
    const KOVIDftStyle_var style(this);
    if (!style || style->GetTypeName() != "Text") return E_FAIL;
    return KOVStyleGroup(style, "Text").Read("Justification", KOVStyleJustifications, justification);
}

namespace {

bool HasFramedText(const KOVUnicodeString& type)
{
    return KOVIsCalloutStyle(type) || KOVIsOneOf(type, {"Text", "WeldingSymbol", "Balloon"});
}

} // namespace

HRESULT KOVDrwTextPropertiesStyleAdapter::GetFrameType(KOVDrwFrameType& frame)
{
    const KOVIDftStyle_var style(this);
    if (!style) return E_FAIL;
    const KOVUnicodeString type = style->GetTypeName();
    const char* key = HasFramedText(type) ? "Text.Frame" : KOVIsDimensionStyle(type) ? "Framing.Frame" : nullptr;
    KOVUnicodeString word;
    const HRESULT read = key ? style->GetStringValue(key, word) : E_FAIL;
    return Failed(read) || KOVFindStyleFrame(word, frame) ? read : E_FAIL;
}

HRESULT KOVDrwTextPropertiesStyleAdapter::GetFrameName(KOVUnicodeString& name)
{
    KOVDrwFrameType frame = KOVFrameNone;
    const HRESULT result = GetFrameType(frame);
    if (Failed(result)) return result;
    if (const char* ofShape = KOVGetVariableFrameName(frame)) return name = ofShape, S_OK;
    const KOVIDftStyle_var style(this);
    return HasFramedText(style->GetTypeName()) ? style->GetStringValue("Text.FrameName", name) : result;
}

HRESULT KOVDrwTextPropertiesStyleAdapter::GetSupportedFrameTypes(KOVListVal<KOVDrwFrameType>& types)
{
    constexpr auto Fixed = [](KOVDrwFrameType shape) { return KOVDrwFrameType(shape + KOVFrameFixed); };
    const KOVIDftStyle_var style(this);
    if (!style) return E_FAIL;
    const KOVUnicodeString type = style->GetTypeName();
    if (type == "WeldingSymbol")
        types = {KOVFrameNone, KOVFrameRectangle};
    else if (type == "Balloon")
        types = {KOVFrameNone, KOVFrameCircle, Fixed(KOVFrameCircle)};
    else if (KOVIsOneOf(type, {"Text", "ProjectionCallout"}))
        types.RemoveAll();
    else if (KOVIsDimensionStyle(type))
        types = {KOVFrameNone,
                 KOVFrameRectangle,
                 KOVFrameCircle,
                 KOVFrameRightFlag,
                 KOVFrameOblong,
                 Fixed(KOVFrameSquare),
                 Fixed(KOVFrameScoredCircle),
                 Fixed(KOVFrameDiamond),
                 Fixed(KOVFrameTriangle)};
    else
        return E_FAIL;
    return S_OK;
}

// --- symbols

HRESULT KOVDrwTextPropertiesStyleAdapter::GetSupportedSymbols(KOVListValKOVUnicodeString& symbols)
{
    const KOVIDftStyle_var style(this);
    if (!style) return KOVCheckMessage("Failed to KOVIDftStyle"), E_FAIL;
    const KOVIDftStyleManager_var manager = style->GetStyleManager();
    if (!manager) return KOVCheckMessage("Failed to GetStyleManager"), E_FAIL;
    const KOVIDftStandard_var standard = manager;
    if (!standard) return KOVCheckMessage("Failed to KOVIDftStandard"), E_FAIL;
    const KOVIDftAnnDataFromStd_var data = standard;
    if (!KOVCheckHandle(data)) return E_UNEXPECTED;

    const KOVUnicodeString type = style->GetTypeName();
    if (type == "Text" || KOVIsDimensionStyle(type)) return data->GetEngSymbolList(symbols);
    KOVListValKOVUnicodeString known;
    if (type != "DatumTarget" || Failed(data->GetEngSymbolList(known)) || !known.Locate("<DIAMETER>")) return E_FAIL;
    symbols.Append("<DIAMETER>");
    if (known.Locate("<SQUARE>")) symbols.Append("<SQUARE>");
    return S_OK;
}

HRESULT KOVDrwTextPropertiesStyleAdapter::GetSymbol(KOVUnicodeString& symbol)
{
    constexpr int FirstWithSizeSpecifier = 130;
    symbol = "NoSymbol";
    const KOVIDftStyle_var style(this);
    if (!style) return E_FAIL;
    const KOVUnicodeString type = style->GetTypeName();
    HRESULT result = type == "Text" ? S_OK : E_FAIL;
    KOVUnicodeString diameter;
    if (type == "DatumTarget" && style->GetVersion() >= FirstWithSizeSpecifier) {
        result = style->GetStringValue("SizeSpecifier", diameter);
        if (diameter == "Diameter") symbol = "<DIAMETER>";
        if (diameter == "Square") symbol = "<SQUARE>";
    } else if (type == "DatumTarget")
        result = style->GetStringValue("Diameter", diameter);
    else if (type == "DiameterDimension")
        style->GetStringValue("OneSymbolDiameter", diameter);

    if (KOVIsDimensionStyle(type)) {
        result = style->GetStringValue("AssociatedTexts.MainValue.Prefix", symbol);
        if (symbol.IsEmpty()) symbol = "NoSymbol";
    }
    if (Failed(result) || diameter != "Yes") return result;
    symbol = "<DIAMETER>";
    return S_OK;
}

KOV_BOA(KOVIDrwTextProperties, KOVDrwTextPropertiesStyleAdapter, "KOVDftStyle")
