/*
 * Reads and writes the font ratio, the lines of the frame and its fill for an annotation text,
 * through interfaces asked of the object itself. The fill flag belongs to the global frame and is
 * changed through ChangeGlobalFrame, so that undo is recorded, while the fill colour is a visual
 * property of the object. Whether a ratio is taken depends on the font at the time of the call.
 */
#include "KOVAnnTextPropertiesAdvancedAdapter.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIVisProperties.h"

using Adapter = KOVAnnTextPropertiesAdvancedAdapter;

HRESULT Adapter::GetFontRatio(double& ratio)
{
    if (!KOVIDrwSubString_var(this)) return E_FAIL;
    KOVUnicodeString font;
    GetFontName(font);
    if (CheckTextFontRatioCompatibility(font)) return GetParameter(PropertyCharacterScale, ratio);
    ratio = 1;
    return KOV_S_NOTHANDLED;
}

HRESULT Adapter::SetFontRatio(double ratio)
{
    KOVUnicodeString font;
    GetFontName(font);
    return CheckTextFontRatioCompatibility(font) ? SetParameter(PropertyCharacterScale, ratio) : KOV_S_NOTHANDLED;
}

// Names a part in both cases, so callers are not refused for want of one, as they can be with the
// base. A version that cannot be read stays 0 and is judged as such.
Adapter::Lines Adapter::GetFrameLines()
{
    int version = 0;
    DoGetAnnVersion(version);
    return {HasFrameGraphics(version) ? KOVPartLeaders : KOVPartBody, E_FAIL};
}

// --- fill

HRESULT Adapter::GetFrameFill(int& fill)
{
    // Set first, so that a text without a frame passes the range check below and returns E_FAIL
    // with fill 0.
    fill = 0;
    const KOVIDrwAnnotationComponent_var component(this);
    if (!KOVCheckHandle(component)) return E_UNEXPECTED;
    const KOVIDrwAnnFrame_var frame = component->GetGlobalFrame();
    const HRESULT result = frame ? frame->GetFill(fill) : E_FAIL;
    return KOVCheckTrue(fill == 0 || fill == 1) ? result : E_UNEXPECTED;
}

HRESULT Adapter::SetFrameFill(int fill)
{
    if (!KOVCheckTrue(fill == 0 || fill == 1)) return E_UNEXPECTED;
    return ChangeGlobalFrame([fill](KOVIDrwAnnFrame& frame) { return frame.SetFill(fill); });
}

HRESULT Adapter::GetFrameFillColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha)
{
    const KOVIVisProperties_var properties(this);
    if (!properties) return E_FAIL;
    KOVVisPropertiesValues values;
    const HRESULT result = properties->GetPropertiesAtt(values, KOVVPColor, KOVGeometryFill, KOVPartFill);
    values.GetColor(red, green, blue);
    alpha = 255;
    return result;
}

HRESULT Adapter::SetFrameFillColor(unsigned red, unsigned green, unsigned blue, unsigned)
{
    const KOVIVisProperties_var properties(this);
    if (!properties) return E_FAIL;
    KOVVisPropertiesValues values;
    values.SetColor(red, green, blue);
    return properties->SetPropertiesAtt(values, KOVVPColor, KOVGeometryFill, KOVPartFill);
}
