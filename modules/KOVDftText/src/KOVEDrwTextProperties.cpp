/*
 * Reads and changes the look of a drawing's text. Character properties go through the selected
 * part of the text as numbered parameters, properties of the whole text through settings or the
 * text interface, and margins through the global frame. Getters and setters translate between the
 * public enumerations and the stored numbers, so both sides of a pair must change together. The
 * protected methods answer the base class, which asks what is allowed and lets leaders follow a
 * changed frame.
 */
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnTextPropertiesAdvancedAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwTextModelObservable.h"

namespace {

/// Properties of a drawing's text, which has all that there are.
class KOVEDrwTextProperties : public KOVAnnTextPropertiesAdvancedAdapter {
public:
    using KOVAnnTextPropertiesAdvancedAdapter::KOVAnnTextPropertiesAdvancedAdapter;

    // --- characters
    HRESULT GetSuperscript(bool& on) override { return GetFlag(PropertySuperscript, on); }
    HRESULT SetSuperscript(bool on) override { return SetParameter(PropertySuperscript, on ? SecondLevel : 0); }
    HRESULT GetSubscript(bool& on) override { return GetFlag(PropertySubscript, on); }
    HRESULT SetSubscript(bool on) override { return SetParameter(PropertySubscript, on ? SecondLevel : 0); }
    HRESULT GetJustification(KOVDrwJustification& justification) override;
    HRESULT SetJustification(KOVDrwJustification justification) override;
    HRESULT GetKerning(bool& on) override { return GetFlag(PropertyKerning, on); }
    // The type is named because the flag would otherwise be passed as bool; the parameter is
    // stored as a number.
    HRESULT SetKerning(bool on) override { return SetParameter<int>(PropertyKerning, on); }
    HRESULT GetSupportedSymbols(KOVListValKOVUnicodeString& symbols) override;
    HRESULT GetSymbol(KOVUnicodeString& symbol) override;
    HRESULT SetSymbol(const KOVUnicodeString& symbol) override;

    // --- the whole text
    HRESULT IsWrapped(KOVDrwWrappingMode& mode) override;
    HRESULT SetWrappingWidth(KOVDrwWrappingMode mode, double width) override;
    HRESULT GetWrappingWidth(double& width) override;
    HRESULT GetLineSpacing(double& spacing) override { return GetSetting(SettingLineSpacing, spacing); }
    HRESULT SetLineSpacing(double spacing) override { return SetSetting(SettingLineSpacing, spacing); }
    HRESULT GetLineSpacingMode(KOVDrwLineSpacingDefinition& mode) override;
    HRESULT SetLineSpacingMode(KOVDrwLineSpacingDefinition mode) override;
    HRESULT GetUnitDisplayMode(KOVDrwUnitDisplayMode& mode) override;
    HRESULT SetUnitDisplayMode(KOVDrwUnitDisplayMode mode) override;
    HRESULT GetTextBackField(int& on) override { return GetSetting(SettingTextBackField, on); }
    HRESULT SetTextBackField(int on) override { return SetSetting(SettingTextBackField, on); }
    HRESULT GetSuperscriptOffsetFactor(double& factor) override { return GetSetting(SettingSuperscriptOffset, factor); }
    HRESULT SetSuperscriptOffsetFactor(double factor) override { return SetSetting(SettingSuperscriptOffset, factor); }
    HRESULT GetSuperscriptSizeFactor(double& factor) override { return GetSetting(SettingSuperscriptSize, factor); }
    HRESULT SetSuperscriptSizeFactor(double factor) override { return SetSetting(SettingSuperscriptSize, factor); }
    HRESULT GetSubscriptOffsetFactor(double& factor) override { return GetSetting(SettingSubscriptOffset, factor); }
    HRESULT SetSubscriptOffsetFactor(double factor) override { return SetSetting(SettingSubscriptOffset, factor); }
    HRESULT GetSubscriptSizeFactor(double& factor) override { return GetSetting(SettingSubscriptSize, factor); }
    HRESULT SetSubscriptSizeFactor(double factor) override { return SetSetting(SettingSubscriptSize, factor); }

    // --- frame
    HRESULT GetSupportedFrameTypes(KOVListVal<KOVDrwFrameType>& types) override;
    HRESULT GetFrameMargin(double& vertical, double& horizontal) override;
    HRESULT SetFrameMargin(double vertical, double horizontal) override;

protected:
    bool IsFrameTypeAuthorized(KOVDrwFrameType type, bool onSelection) override
    {
        // Relies on the order of the enumeration: for selected characters, types up to the
        // parallelogram are allowed, for the whole text any type. The limit is the last type
        // listed in GetSupportedFrameTypes.
        return !onSelection || type <= KOVFrameParallelogram;
    }
    bool IsSubFrameAuthorized() override { return true; }
    bool IsScaleAuthorized() override;
    HRESULT DoSpecificAfterFrameChanged() override;

private:
    // What superscript and subscript store when they are on; off is 0.
    static constexpr int SecondLevel = 2;
};

// --- characters

HRESULT KOVEDrwTextProperties::GetJustification(KOVDrwJustification& justification)
{
    const KOVIDrwSubString_var characters(this);
    if (!characters) return E_FAIL;
    int value = 0, uniform = 1; // a caret has but one
    const HRESULT result = characters->GetParameter(PropertyJustification, value, uniform);
    if (Failed(result)) return result;
    // Selected characters with different values have no common one. That is no failure, but the
    // caller's variable is left alone.
    if (!uniform) return KOV_S_NOVALUE;
    // A number outside the enumeration is not cast; the call still succeeds and the caller's value
    // stays.
    if (value >= KOVJustifyLeft && value <= KOVJustifyBoth) justification = KOVDrwJustification(value);
    return result;
}

HRESULT KOVEDrwTextProperties::SetJustification(KOVDrwJustification justification)
{
    // Justifying both sides can be read but not set, and has its own result to tell it from an
    // unknown value, which gives E_FAIL.
    if (justification == KOVJustifyBoth) return E_NOTIMPL;
    const bool isKnown = justification >= KOVJustifyLeft && justification <= KOVJustifyRight;
    return isKnown ? SetParameter<int>(PropertyJustification, justification) : E_FAIL;
}

HRESULT KOVEDrwTextProperties::GetSupportedSymbols(KOVListValKOVUnicodeString& symbols)
{
    const KOVIDftAnnDataFromStd_var data = KOVAnnModelToolbox::GetStandardData(this);
    if (!data) return E_UNEXPECTED;
    // A good read returns KOV_S_NOTHANDLED and not S_OK, with the list filled all the same.
    return Succeeded(data->GetEngSymbolList(symbols)) ? KOV_S_NOTHANDLED : E_FAIL;
}

HRESULT KOVEDrwTextProperties::GetSymbol(KOVUnicodeString& symbol)
{
    // Cleared first, so the caller doesn't keep an old symbol if the characters can't be reached.
    symbol.Clear();
    const KOVIDrwSubString_var characters(this);
    return KOVCheckHandle(characters) ? characters->GetSymbol(symbol) : E_UNEXPECTED;
}

HRESULT KOVEDrwTextProperties::SetSymbol(const KOVUnicodeString& symbol)
{
    HRESULT result = S_OK;
    // An empty name and "NoSymbol" insert nothing but still lead to the refresh and the notice
    // below.
    if (!symbol.IsEmpty() && symbol != "NoSymbol") {
        const KOVIDrwSubString_var characters(this);
        if (!KOVCheckHandle(characters)) return E_UNEXPECTED;
        result = characters->SetSymbol(symbol);
        if (Failed(result)) return result;
    }
    // Comes before the notice, so that listeners meet a text that is already refreshed. A failed
    // insertion has returned above and causes neither.
    Refresh(KOVRefreshSelection);
    const KOVIDrwTextModelObservable_var observable(this);
    if (!KOVCheckHandle(observable)) return E_UNEXPECTED;
    observable->NotifyAfterSymbolInsertion();
    return result;
}

// --- the whole text

HRESULT KOVEDrwTextProperties::IsWrapped(KOVDrwWrappingMode& mode)
{
    // Wrapping is kept by the text itself and not among the settings, so these three methods pass
    // the call on and give E_FAIL without the text interface.
    const KOVIDrwText_var text(this);
    return text ? text->IsWrapped(mode) : E_FAIL;
}

HRESULT KOVEDrwTextProperties::SetWrappingWidth(KOVDrwWrappingMode mode, double width)
{
    const KOVIDrwText_var text(this);
    return text ? text->SetWrappingWidth(mode, width) : E_FAIL;
}

HRESULT KOVEDrwTextProperties::GetWrappingWidth(double& width)
{
    const KOVIDrwText_var text(this);
    return text ? text->GetWrappingWidth(width) : E_FAIL;
}

/// Stored as 0, 1 and 3.
HRESULT KOVEDrwTextProperties::GetLineSpacingMode(KOVDrwLineSpacingDefinition& mode)
{
    int stored = 0;
    const HRESULT result = GetSetting(SettingLineSpacingMode, stored);
    // Any number other than 1 and 3 is read as spacing by content. The mode is set even if the
    // setting could not be read, so callers must look at the result.
    mode = stored == 1 ? KOVLineSpacingByLetters : stored == 3 ? KOVLineSpacingFixed : KOVLineSpacingByContent;
    return result;
}

HRESULT KOVEDrwTextProperties::SetLineSpacingMode(KOVDrwLineSpacingDefinition mode)
{
    // The reverse of the reading above: by letters is 1, fixed is 3, and the rest are stored as 0.
    return SetSetting(SettingLineSpacingMode, mode == KOVLineSpacingByLetters ? 1
                                              : mode == KOVLineSpacingFixed   ? 3
                                                                              : 0);
}

HRESULT KOVEDrwTextProperties::GetUnitDisplayMode(KOVDrwUnitDisplayMode& mode)
{
    // The handle is not used further; the check turns away objects that are no text before the
    // setting is touched.
    if (!KOVCheckHandle(KOVIDrwText_var(this))) return E_UNEXPECTED;
    bool isShown = false;
    const HRESULT result = GetSetting(SettingUnitDisplayMode, isShown);
    // The setting is a plain flag. If it can't be read, the mode comes out as hidden together with
    // the failed result.
    mode = isShown ? KOVUnitShown : KOVUnitHidden;
    return result;
}

HRESULT KOVEDrwTextProperties::SetUnitDisplayMode(KOVDrwUnitDisplayMode mode)
{
    if (!KOVCheckHandle(KOVIDrwText_var(this))) return E_UNEXPECTED;
    bool isShown = false;
    if (Failed(GetSetting(SettingUnitDisplayMode, isShown))) return E_FAIL;
    const bool show = mode != KOVUnitHidden;
    // Any mode but hidden counts as shown. Writing is skipped when the flag already has that
    // value, so setting the same mode twice changes nothing the second time.
    return show == isShown ? S_OK : SetSetting(SettingUnitDisplayMode, show);
}

/// A text has a size of its own only where it is drawn in a view or symbol.
bool KOVEDrwTextProperties::IsScaleAuthorized()
{
    const KOVIDrwAnnotationComponent_var component(this);
    if (!KOVCheckHandle(component)) return false;
    KOVIAnn2DPresentationContext_var context;
    // The result isn't looked at; a context that stays null means no scale of its own.
    component->Get2DPresentationContext(context);
    return bool(context);
}

// --- frame

HRESULT KOVEDrwTextProperties::GetSupportedFrameTypes(KOVListVal<KOVDrwFrameType>& types)
{
    const KOVIDrwSubString_var characters(this);
    if (!characters) return E_FAIL;
    types.RemoveAll();
    // With nothing selected the list stays empty, and the result is the same. Callers must look at
    // the list to tell the two cases apart.
    if (HasSelection(characters))
        types = {KOVFrameNone,         KOVFrameRectangle, KOVFrameSquare,       KOVFrameCircle,
                 KOVFrameScoredCircle, KOVFrameDiamond,   KOVFrameTriangle,     KOVFrameRightFlag,
                 KOVFrameLeftFlag,     KOVFrameBothFlag,  KOVFrameRightOblong,  KOVFrameLeftOblong,
                 KOVFrameOblong,       KOVFrameEllipse,   KOVFrameSet,          KOVFrameFixedSupport,
                 KOVFrameSymPart,      KOVFrameSymSet,    KOVFrameParallelogram};
    return KOV_S_NOTHANDLED;
}

HRESULT KOVEDrwTextProperties::GetFrameMargin(double& vertical, double& horizontal)
{
    const KOVIDrwAnnotationComponent_var component(this);
    if (!KOVCheckHandle(component)) return E_UNEXPECTED;
    const KOVIDrwAnnFrame_var frame = component->GetGlobalFrame();
    // A text without a global frame gives E_FAIL and leaves both margins as they were.
    return frame ? frame->GetMargins(vertical, horizontal) : E_FAIL;
}

HRESULT KOVEDrwTextProperties::SetFrameMargin(double vertical, double horizontal)
{
    // The margins are captured by value and applied to the frame that the base class hands to the
    // function.
    return ChangeGlobalFrame([=](KOVIDrwAnnFrame& frame) { return frame.SetMargins(vertical, horizontal); });
}

/// The texts of dimensions have no leaders.
HRESULT KOVEDrwTextProperties::DoSpecificAfterFrameChanged()
{
    const KOVIDftElementWithLeader_var element(this);
    const KOVIDrwEltWithLeader_var leaders(this);
    // Nothing to move is a success, so changing the frame of such a text does not fail here.
    if (!element || !leaders) return S_OK;
    bool isExtended = false;
    // Stays false if the call can't answer, and the offsets are then left alone.
    element->GetExtendedLeaderAnchorPointsAvailability(isExtended);
    // Offsets belong to the old frame's outline. They are set to 0 before the leaders move, so
    // that these don't carry an old offset over to the new frame.
    if (isExtended) element->SetAnchorDelta(-1, 0);
    KOVMoveLeadersToNewFrame(this);
    return S_OK;
}

} // namespace

KOV_BOA(KOVIDrwTextProperties, KOVEDrwTextProperties, "DrwText")
