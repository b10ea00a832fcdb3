/*
 * Reads and writes the properties of an annotation text by asking the object for the interface
 * that holds each of them. Character properties act on the sub string, settings on the whole text,
 * and line properties on a part of the visual properties. Each call asks for its interface anew
 * and reports a failure if the object has none. For lines, a Lines value carries both the part to
 * use and the code to return when access is refused, so one set of methods serves frame and
 * shapes. Setting a value does not redraw here: Refresh builds the feature and notifies the
 * observers.
 */
#include "KOVAnnTextPropertiesBaseAdapter.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"

// --- characters

HRESULT KOVAnnTextPropertiesBaseAdapter::GetFlag(KOVDrwTextProperty property, bool& on)
{
    const KOVIDrwSubString_var characters(this);
    if (!characters) return E_FAIL;
    int value = 0, uniform = 0;
    const HRESULT result = characters->GetParameter(property, value, uniform);
    // A value other than 0 counts as on. If the read fails and leaves value at 0, the flag is off,
    // so the caller must look at the result.
    on = value != 0;
    return result;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::SetFontSize(double size)
{
    constexpr double Least = 0.2;
    // The limit itself is accepted: 0.2 is set and 0.19 is refused. Not-a-number is refused too,
    // because it fails the comparison.
    return size >= Least ? SetParameter(PropertyFontSize, size) : E_INVALIDARG;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::GetFontColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha)
{
    const KOVIDrwSubString_var characters(this);
    if (!characters) return E_FAIL;
    int packed = 0, uniform = 0;
    const HRESULT result = characters->GetParameter(PropertyColor, packed, uniform);
    // The colour travels as one integer without alpha, which is why alpha is fixed at 255 here and
    // ignored by SetFontColor.
    DecodeRGB(unsigned(packed), red, green, blue);
    alpha = 255;
    return result;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::SetFontColor(unsigned red, unsigned green, unsigned blue, unsigned)
{
    unsigned packed = 0;
    // Encoding comes first, so a colour that cannot be packed changes nothing in the text.
    if (Failed(EncodeRGB(red, green, blue, packed))) return E_INVALIDARG;
    const HRESULT result = SetParameter(PropertyColor, int(packed));
    // The follow-up step runs only once the characters have taken the colour, and gets the
    // separate components rather than the packed value.
    if (Succeeded(result)) DoPostProcessForFontColor(red, green, blue, 255);
    return result;
}

bool KOVAnnTextPropertiesBaseAdapter::CheckTextFontRatioCompatibility(const KOVUnicodeString& font)
{
    // A negative position means not found, so a ratio is possible only for fonts without this mark
    // in their name.
    return font.SearchSubString("(TrueType)") < 0;
}

// --- the whole text

HRESULT KOVAnnTextPropertiesBaseAdapter::GetSetting(KOVDrwTextSetting setting, double& value)
{
    const KOVIDrwText_var text(this);
    return text ? text->GetGlobalParameter(setting, value) : E_FAIL;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::SetSetting(KOVDrwTextSetting setting, double value)
{
    const KOVIDrwText_var text(this);
    return text ? text->SetGlobalParameter(setting, value) : E_FAIL;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::SetSetting(KOVDrwTextSetting setting, int value)
{
    const KOVIDrwText_var text(this);
    return text ? text->SetGlobalParameter(setting, value) : E_FAIL;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::GetAnchorPoint(KOVDrwAnchorPoint& anchor)
{
    const KOVIDrwText_var text(this);
    return text ? text->GetAnchorPosition(anchor) : E_FAIL;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::SetAnchorPoint(KOVDrwAnchorPoint anchor)
{
    const KOVIDrwText_var text(this);
    return text ? text->SetAnchorPosition(anchor) : E_FAIL;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::GetSupportedAnchorTypes(KOVListVal<KOVDrwAnchorType>& types)
{
    // The list is the same for every text and is filled even though the return code is
    // KOV_S_NOTHANDLED.
    types = {KOVAnchorTypeContent, KOVAnchorTypeLetters, KOVAnchorTypeFrame};
    return KOV_S_NOTHANDLED;
}

/// A text that turns itself is not mirrored; otherwise the setting is one less than the definition.
HRESULT KOVAnnTextPropertiesBaseAdapter::GetMirroring(KOVDrwMirroringDefinition& mirroring)
{
    const KOVIDrwText_var text(this);
    if (!text) return E_FAIL;
    int autoFlip = 0, stored = 0;
    HRESULT result = text->GetGlobalParameter(SettingAutoFlip, autoFlip);
    mirroring = KOVMirroringAutoFlip;
    // Auto flip wins over a stored mirroring, which SetMirroring leaves in place when it turns
    // auto flip on.
    if (autoFlip == 1) return result;
    result = text->GetGlobalParameter(SettingMirroring, stored);
    // A stored 2 becomes definition 3. Values outside 1 to 3, including the 0 written for no
    // mirroring, become KOVMirroringNone.
    mirroring = stored >= 1 && stored <= 3 ? KOVDrwMirroringDefinition(stored + 1) : KOVMirroringNone;
    return result;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::SetMirroring(KOVDrwMirroringDefinition mirroring)
{
    if (mirroring == KOVMirroringAutoFlip) return SetSetting(SettingAutoFlip, 1);
    // Auto flip must be cleared, or GetMirroring would keep answering with it and hide the value
    // stored below.
    SetSetting(SettingAutoFlip, 0);
    const bool isMirrored = mirroring >= KOVMirroringVertical && mirroring <= KOVMirroringBoth;
    // This is the reverse of the step in GetMirroring: definition 3 is stored as 2 and read back
    // as 3. A definition outside the mirrored range is stored as 0.
    return SetSetting(SettingMirroring, isMirrored ? mirroring - 1 : 0);
}

HRESULT KOVAnnTextPropertiesBaseAdapter::GetScaleMode(KOVDrwScaleMode& mode)
{
    return IsScaleAuthorized() ? GetSetting(SettingScaleMode, mode) : E_NOTIMPL;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::SetScaleMode(KOVDrwScaleMode mode)
{
    KOVDrwScaleMode present = KOVScaleNotApplied;
    const HRESULT read = GetScaleMode(present);
    // Writing goes on in two cases: no value is stored yet, or one was read and differs. An equal
    // mode returns S_OK without a write, and any other code is handed back, such as E_NOTIMPL when
    // scaling is not authorized.
    if (read != KOV_S_NOVALUE && (read != S_OK || present == mode)) return read;
    return SetSetting(SettingScaleMode, mode);
}

HRESULT KOVAnnTextPropertiesBaseAdapter::GetTextBoxDisplay(KOVDftTextBoxDisplay& mode)
{
    // A default for the caller, which also holds when the object is not a text and E_FAIL is
    // returned.
    mode = KOVShowValue;
    const KOVIDrwText_var text(this);
    return text ? text->GetTextBoxDisplay(mode) : E_FAIL;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::SetTextBoxDisplay(KOVDftTextBoxDisplay mode)
{
    const KOVIDrwText_var text(this);
    return text ? text->SetTextBoxDisplay(mode) : E_FAIL;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::GetBlankingMode(KOVDrwBlankingMode& mode)
{
    KOVDrwBlankingMode stored = KOVBlankingDefault;
    const HRESULT result = GetSetting(SettingBlankingMode, stored, KOVBlankingDefault);
    // On failure the caller's mode keeps its earlier value, unlike in GetTextBoxDisplay.
    if (Succeeded(result)) mode = stored;
    return result;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::SetBlankingMode(KOVDrwBlankingMode mode)
{
    return mode >= KOVBlankingOff && mode <= KOVBlankingFull ? SetSetting(SettingBlankingMode, mode) : E_FAIL;
}

// --- lines of frame and shapes

HRESULT KOVAnnTextPropertiesBaseAdapter::DoGetAnnVersion(int& version)
{
    const KOVIDrwPrivateText_var text(this);
    // Without the interface the version is left untouched, so callers set it to 0 beforehand.
    return KOVCheckHandle(text) ? text->GetVersion(version) : E_UNEXPECTED;
}

/// A frame looks like the leaders.
KOVAnnTextPropertiesBaseAdapter::Lines KOVAnnTextPropertiesBaseAdapter::GetFrameLines()
{
    Lines lines = GetShapesLines();
    if (lines.part) lines.part = KOVPartLeaders;
    return lines;
}

// An empty part means that the text has no lines of its own to style, and the line methods then
// return E_NOTIMPL. GetFrameLines builds on this and only exchanges the part.
KOVAnnTextPropertiesBaseAdapter::Lines KOVAnnTextPropertiesBaseAdapter::GetShapesLines()
{
    int version = 0;
    DoGetAnnVersion(version);
    return {HasFrameGraphics(version) ? std::optional<unsigned>(KOVPartBody) : std::nullopt, E_NOTIMPL};
}

/// Null when the text has no such lines of its own, or no colour for them because something is selected.
KOVIVisProperties_var KOVAnnTextPropertiesBaseAdapter::GetLineProperties(const Lines& lines, KOVVisPropertyType type)
{
    // Only colour is refused here: width and line type stay available while characters are
    // selected. A selection counts only where frames around characters are authorized, because
    // FramesSelection asks for both.
    const bool isRefused = type == KOVVPColor && (!KOVIDrwSubString_var(this) || FramesSelection());
    return lines.part && !isRefused ? KOVIVisProperties_var(this) : nullptr;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::GetLineColor(const Lines& lines, unsigned& red, unsigned& green,
                                                      unsigned& blue, unsigned& alpha)
{
    const KOVIVisProperties_var properties = GetLineProperties(lines, KOVVPColor);
    // This check must precede any use of lines.part, which may be empty. On refusal the colour
    // arguments stay untouched.
    if (!properties) return lines.refusal;
    KOVVisPropertiesValues values;
    const HRESULT result = properties->GetPropertiesAtt(values, KOVVPColor, KOVGeometryLine, *lines.part);
    values.GetColor(red, green, blue);
    alpha = 255;
    return result;
}

HRESULT KOVAnnTextPropertiesBaseAdapter::SetLineColor(const Lines& lines, unsigned red, unsigned green, unsigned blue)
{
    const KOVIVisProperties_var properties = GetLineProperties(lines, KOVVPColor);
    if (!properties) return lines.refusal;
    KOVVisPropertiesValues values;
    values.SetColor(red, green, blue);
    return properties->SetPropertiesAtt(values, KOVVPColor, KOVGeometryLine, *lines.part);
}

HRESULT KOVAnnTextPropertiesBaseAdapter::GetLineValue(const Lines& lines, KOVVisPropertyType type, unsigned& value)
{
    const KOVIVisProperties_var properties = GetLineProperties(lines, type);
    KOVVisPropertiesValues values;
    // The order matters: the part is read only after the properties proved valid. A failed read
    // also ends in the refusal code, whereas GetLineColor returns the code of the read itself.
    if (!properties || Failed(properties->GetPropertiesAtt(values, type, KOVGeometryLine, *lines.part)))
        return lines.refusal;
    // Any type other than width is handled as line type, here and in SetLineValue.
    return type == KOVVPWidth ? values.GetWidth(value) : values.GetLineType(value);
}

HRESULT KOVAnnTextPropertiesBaseAdapter::SetLineValue(const Lines& lines, KOVVisPropertyType type, unsigned value)
{
    const KOVIVisProperties_var properties = GetLineProperties(lines, type);
    if (!properties) return lines.refusal;
    KOVVisPropertiesValues values;
    if (type == KOVVPWidth)
        values.SetWidth(value);
    else
        values.SetLineType(value);
    return properties->SetPropertiesAtt(values, type, KOVGeometryLine, *lines.part);
}

// --- refresh

HRESULT KOVAnnTextPropertiesBaseAdapter::Refresh(KOVDrwRefreshContext context)
{
    // Built before the notifications, so that observers meet the feature in its new state.
    if (const KOVISpecObject_var feature{this}) feature->Build();
    const KOVIDrwTextModelObservable_var observable(this);
    if (!KOVCheckHandle(observable)) return E_UNEXPECTED;
    if (const KOVIDrwSubString_var characters{this}) {
        int start = 0, end = 0;
        characters->GetSelection(start, end, 0);
        // A start without an end is a caret: 5 and 0 is one, 5 and 8 is a range, and 0 and 0 is no
        // selection.
        const bool isCaret = start && !end;
        // The selection notice is left out in a single case, a caret during a refresh of
        // properties. A range, or no selection at all, is announced in every context.
        if (!isCaret || context != KOVRefreshProperties) observable->NotifyAfterSelectionChange();
    }
    observable->NotifyAfterRefresh();
    KOVDftTextToolbox::UpdateTextOfTemplateSymbol(KOVIDrwText_var(this));
    return S_OK;
}
