// The settings of a text as a whole: integers, most of them bits of two words, and reals.
#include "KOVAnnotVersions.h"
#include "KOVAnnParmLinkBuildServices.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTextAdapter.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwText.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwText.h"
#include "KOVTextWords.h"
#include <algorithm>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

// While this attribute has a value, GetTextBoxDisplay prefers it to the TextBoxDisplay bits, so
// SetTextBoxDisplay has to unset it.
constexpr const char* OldTextBoxDisplay = "DisplayModeTextBox";

/// Some bits of one of the two words.
struct Bits {
    int word, shift;
    unsigned mask;
};
// Given as word, shift and mask. The two fields named Field span a value together with its mark,
// so that one Write sets both. MirroringField reaches up to bit 15, and writing it clears bits 11
// to 15; nothing else may be kept there.
constexpr Bits LineSpacingMode{1, 0, 0xFF}, Mirroring{1, 8, 3}, MirroringMark{1, 10, 1}, MirroringField{1, 8, 0xFF},
    FontPitch{1, 16, 0xFF}, UnitHidden{1, 24, 1}, ScaleMode{1, 25, 1}, ScaleModeMark{1, 26, 1},
    ScaleModeField{1, 25, 3}, TextBackField{1, 27, 1}, BlankingOff{1, 28, 1}, TextBoxDisplay{1, 29, 3},
    AnnotationVersion{2, 0, 0xFF}, BlankingFull{2, 8, 1};

const KOVISpecAttrKey* GetWord(Bits bits)
{
    return bits.word == 1 ? Keys::DrwTextTextGlobalParameter : Keys::DrwTextTextGlobalParameter2;
}

int Read(const KOVISpecAttrAccess_var& attributes, Bits bits)
{
    // Shifts as unsigned, so that a set top bit isn't spread over the result. FontPitch in
    // 0x00020000 gives 2.
    return int(unsigned(attributes->GetInteger(GetWord(bits))) >> bits.shift & bits.mask);
}

void Write(const KOVISpecAttrAccess_var& attributes, Bits bits, int value)
{
    // Reads the word again and replaces this field alone, since its neighbours are settings of
    // their own. Bits of the value beyond the mask are dropped: 0x101 written as LineSpacingMode
    // is stored as 1.
    const unsigned others = unsigned(attributes->GetInteger(GetWord(bits))) & ~(bits.mask << bits.shift);
    attributes->SetInteger(GetWord(bits), int(others | (unsigned(value) & bits.mask) << bits.shift));
}

/// A real setting for superscripts or subscripts; older texts keep those of both in one double.
struct ScriptSetting {
    // New values go to key; pairKey is read as a fallback and not written here.
    const KOVISpecAttrKey *key, *pairKey;
    bool isFirstOfPair;
    double standardValue;
    bool mayBeZero;

    // Offsets may be 0, sizes must be above it. NaN fails both comparisons and so is refused too.
    bool Takes(double value) const { return mayBeZero ? value >= 0 : value > 0; }
};

bool GetScriptSetting(KOVDrwTextSetting setting, ScriptSetting& found)
{
    // Answers false, with found untouched, for a setting that isn't about scripts; callers take
    // that as an invalid argument. Superscripts have the first float of a pair, subscripts the
    // second.
    switch (setting) {
    case SettingSuperscriptOffset:
        found = {Keys::DrwTextSupOffset, Keys::DrwTextOffsetScript, true, 0.725, true};
        return true;
    case SettingSuperscriptSize:
        found = {Keys::DrwTextSupSize, Keys::DrwTextSizeScript, true, 0.604, false};
        return true;
    case SettingSubscriptOffset:
        found = {Keys::DrwTextSubOffset, Keys::DrwTextOffsetScript, false, 0.2772, true};
        return true;
    case SettingSubscriptSize:
        found = {Keys::DrwTextSubSize, Keys::DrwTextSizeScript, false, 0.604, false};
        return true;
    default:
        return false;
    }
}

double Read(const KOVISpecAttrAccess_var& attributes, const ScriptSetting& setting)
{
    // A value of its own comes first, then the half of the old pair, then the standard value. A
    // half that Takes refuses counts as missing: a pair of sizes 0.7 and 0 gives about 0.7 for
    // superscripts and 0.604 for subscripts.
    if (attributes->HasValue(setting.key)) return attributes->GetDouble(setting.key);
    if (!attributes->HasValue(setting.pairKey)) return setting.standardValue;
    float first = 0, second = 0;
    Get2FloatsFromDouble(attributes->GetDouble(setting.pairKey), first, second);
    const float stored = setting.isFirstOfPair ? first : second;
    return setting.Takes(stored) ? stored : setting.standardValue;
}

/// Shows the values of a text with or without their units.
void ShowUnits(KOVBaseUnknown* text, bool show)
{
    const KOVIDrwParmLinks_var links(text);
    if (!links) return;
    for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) {
        if (!link) continue;
        // The flag must be set before the value of the link is updated, so that the update already
        // goes by it. A link that is no feature gets the flag alone.
        link->SetDisplayUnit(show);
        const KOVISpecObject_var feature = link;
        if (!feature) continue;
        KOVAnnParmLinkBuildServices::UpdateLinkValue(link.GetObject());
        feature->Update();
    }
}

/// The newest version that draws a text as the given one does.
int FindVersionOfSameLook(const KOVIDrwText_var& text, int version)
{
    // Both start at 0, so if the call sets neither, the text counts as not uniform and is treated
    // as if it had an underline.
    int underline = 0, isUniform = 0;
    text->GetParameterOnSubString(PropertyUnderline, 0, 0, underline, isUniform);
    // A mixed text may be underlined in part, so it is held back like an underlined one, at the
    // last version before the change. Where the frame would hold it back as well, this limit is
    // the one answered.
    if (version < KOVSince::UnderlineByHeight && (underline != 0 || !isUniform)) return KOVSince::UnderlineByHeight - 1;

    const KOVIDrwAnnFrame_var frame = text->GetGlobalFrame();
    const int type = frame ? frame->GetType() : KOVFrameNone;
    // Relies on the order of the frame types: those between these two must all have points, which
    // matters when a type is added.
    const bool hasPoints = type >= KOVFrameRightFlag && type <= KOVFrameOblong;
    if (version < KOVSince::PointsWithMargins && hasPoints) return KOVSince::PointsWithMargins - 1;
    // Overwrites the version with the current one, as nothing in the text would look different.
    KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version);
    return version;
}

} // namespace

HRESULT KOVDftTextToolbox::RenewVersion(const KOVIDrwText_var& text)
{
    const KOVISpecAttrAccess_var attributes = text;
    if (!KOVCheckHandle(text) || !KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // Has to be worked out before the current version is stored below, because it starts from the
    // version that the text has now.
    const int version = FindVersionOfSameLook(text, Read(attributes, AnnotationVersion));
    int current = 0;
    KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(current);
    const HRESULT result = text->SetGlobalParameter(SettingAnnotationVersion, current); // which a kind may refuse
    // SetGlobalParameter takes no version but the current one, so an older one that keeps the look
    // is written straight into the bits afterwards. If the kind of text refused, its version stays
    // as it was.
    if (Succeeded(result) && version != current) Write(attributes, AnnotationVersion, version);
    return result;
}

// --- integers

HRESULT KOVDrwTextAdapter::GetGlobalParameter(KOVDrwTextSetting setting, int& value)
{
    // The check has three outcomes: a failure is passed on, KOV_S_NOTHANDLED hands the question to
    // DoGetValueForGlobalParam, and anything else reads the attributes below. The setters answer
    // E_NOTIMPL for the first two.
    const HRESULT check = DoPreCheckGlobalParam(setting);
    if (Failed(check)) return check;
    if (check == KOV_S_NOTHANDLED) return DoGetValueForGlobalParam(setting, value);
    const KOVISpecAttrAccess_var attributes(this);
    if (!attributes) return E_FAIL;

    value = 0;
    switch (setting) {
    case SettingSubTextFrame:
        value = attributes->GetInteger(Keys::DrwTextSubTextFrame);
        return S_OK;
    case SettingAutoFlip:
        // A text without this attribute flips automatically, which also makes its mirroring read
        // as 0 below.
        value = attributes->HasValue(Keys::DrwTextAutoFlip) ? attributes->GetInteger(Keys::DrwTextAutoFlip) : 1;
        return S_OK;
    case SettingLineSpacingMode:
        value = Read(attributes, LineSpacingMode);
        // A stored 2 is reported as 1; the stored bits stay as they are.
        if (value == 2) value = 1;
        return S_OK;
    case SettingMirroring: {
        int autoFlip = 0;
        // While the text flips automatically, the answer stays 0 whatever mirroring is stored.
        GetGlobalParameter(SettingAutoFlip, autoFlip);
        if (autoFlip) return S_OK;
        value = Read(attributes, Mirroring);
        // Without the mark, 1 and 2 have each other's meaning: a stored 1 is answered as 2 and a
        // stored 2 as 1, while 0 and 3 stay. SetGlobalParameter sets the mark, so what it wrote is
        // read back unswapped.
        const bool isOld = !Read(attributes, MirroringMark);
        if (isOld && (value == 1 || value == 2)) value = 3 - value;
        return S_OK;
    }
    case SettingFontPitch:
        value = Read(attributes, FontPitch);
        return S_OK;
    case SettingUnitDisplayMode:
        // The bit says that units are hidden, so a word of zero shows them.
        value = !Read(attributes, UnitHidden);
        return S_OK;
    case SettingScaleMode:
        // The value is filled in either way; without the mark, KOV_S_NOVALUE tells a scale mode
        // that was not chosen from a chosen 0.
        value = Read(attributes, ScaleMode);
        return Read(attributes, ScaleModeMark) ? S_OK : KOV_S_NOVALUE;
    case SettingTextBackField:
        value = Read(attributes, TextBackField);
        return S_OK;
    case SettingBlankingMode: {
        // Neither bit means the default and one bit its own mode. Both together contradict each
        // other and give E_UNEXPECTED, with the default in value.
        const bool isOff = Read(attributes, BlankingOff), isFull = Read(attributes, BlankingFull);
        value = isOff == isFull ? KOVBlankingDefault : isOff ? KOVBlankingOff : KOVBlankingFull;
        if (!isOff || !isFull) return S_OK;
        KOVAnnAssert("BOOL IS FALSE", "Invalid blanking value");
        return E_UNEXPECTED;
    }
    case SettingTextBoxDisplay:
        value = Read(attributes, TextBoxDisplay);
        return S_OK;
    case SettingAnnotationVersion:
        value = Read(attributes, AnnotationVersion);
        return S_OK;
    default:
        return E_INVALIDARG;
    }
}

HRESULT KOVDrwTextAdapter::SetGlobalParameter(KOVDrwTextSetting setting, int value)
{
    const HRESULT check = DoPreCheckGlobalParam(setting);
    if (Failed(check) || check == KOV_S_NOTHANDLED) return E_NOTIMPL;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;

    switch (setting) {
    case SettingSubTextFrame:
        attributes->SetInteger(Keys::DrwTextSubTextFrame, value);
        return S_OK;
    case SettingAutoFlip:
        attributes->SetInteger(Keys::DrwTextAutoFlip, value);
        return S_OK;
    case SettingLineSpacingMode:
        Write(attributes, LineSpacingMode, value);
        return S_OK;
    case SettingMirroring:
        // Adds the mark at bit 10, so that the getter doesn't swap the value: 2 is written as 6
        // and read back as 2, provided that automatic flipping is off.
        Write(attributes, MirroringField, (value & 3) | 4);
        return S_OK;
    case SettingFontPitch:
        Write(attributes, FontPitch, value);
        return S_OK;
    case SettingUnitDisplayMode: {
        // Any value but 1 hides the units. The links are updated first and the bit is stored, then
        // the text is synchronized from the links, which by then have their new values.
        const bool show = value == 1;
        ShowUnits(this, show);
        Write(attributes, UnitHidden, !show);
        if (const KOVIDrwParmLinksMediator_var mediator = this) mediator->SynchronizeTextFromParmLinks();
        return S_OK;
    }
    case SettingScaleMode:
        // The 2 is the mark that lets the getter answer S_OK: 1 is stored as 3, 0 as 2.
        Write(attributes, ScaleModeField, (value & 1) | 2);
        return S_OK;
    case SettingTextBackField:
        if (value != 0 && value != 1) return E_INVALIDARG;
        Write(attributes, TextBackField, value);
        return S_OK;
    case SettingBlankingMode:
        if (!KOVCheckTrue(value >= KOVBlankingOff && value <= KOVBlankingFull)) return E_UNEXPECTED;
        // Both bits are written each time, so that the one of the former mode is cleared and the
        // pair that the getter refuses can't arise.
        Write(attributes, BlankingOff, value == KOVBlankingOff);
        Write(attributes, BlankingFull, value == KOVBlankingFull);
        return S_OK;
    case SettingTextBoxDisplay:
        // Refuses 1, which leaves a gap in the modes of SetTextBoxDisplay: its mode 2 arrives here
        // as 1.
        if (value != 0 && value != 2 && value != 3) return E_INVALIDARG;
        Write(attributes, TextBoxDisplay, value);
        return S_OK;
    case SettingAnnotationVersion: {
        int current = 0;
        KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(current);
        // A text can't be given an older version this way; RenewVersion writes those itself.
        if (value != current) {
            KOVCheckMessage("Invalid version number");
            return E_INVALIDARG;
        }
        Write(attributes, AnnotationVersion, value);
        return S_OK;
    }
    default:
        return E_INVALIDARG;
    }
}

// --- reals

HRESULT KOVDrwTextAdapter::GetGlobalParameter(KOVDrwTextSetting setting, double& value)
{
    const HRESULT check = DoPreCheckGlobalParam(setting);
    if (Failed(check)) return check;
    if (check == KOV_S_NOTHANDLED) return DoGetValueForGlobalParam(setting, value);
    value = 0;
    const KOVISpecAttrAccess_var attributes(this);
    if (!attributes) return E_FAIL;

    // Spacing belongs to the characters, so it is asked from the text and not from an attribute.
    // Whether it is uniform isn't passed on.
    if (setting == SettingCharacterSpacing) {
        int uniform;
        return GetParameterOnSubString(PropertyCharacterSpacing, 0, 0, value, uniform);
    }
    ScriptSetting script;
    if (setting == SettingLineSpacing)
        value = attributes->GetDouble(Keys::DrwAnnotationComponentLineSpacing);
    else if (setting == SettingCharSlant)
        value = attributes->GetDouble(Keys::DrwTextCharSlant);
    else if (GetScriptSetting(setting, script))
        value = Read(attributes, script);
    else
        return E_INVALIDARG;
    return S_OK;
}

HRESULT KOVDrwTextAdapter::SetGlobalParameter(KOVDrwTextSetting setting, double value)
{
    const HRESULT check = DoPreCheckGlobalParam(setting);
    if (Failed(check) || check == KOV_S_NOTHANDLED) return E_NOTIMPL;
    const KOVISpecAttrAccess_var attributes(this);
    if (!attributes) return E_FAIL;

    // Stands before all the branches, so that neither infinity nor NaN reaches an attribute or the
    // characters.
    if (!std::isfinite(value)) return E_INVALIDARG;
    if (setting == SettingCharacterSpacing) return SetParameterOnSubString(PropertyCharacterSpacing, 0, 0, value);
    if (setting == SettingLineSpacing) return attributes->SetDouble(Keys::DrwAnnotationComponentLineSpacing, value);
    if (setting == SettingCharSlant) return attributes->SetDouble(Keys::DrwTextCharSlant, value);
    ScriptSetting script;
    // A size of 0 is refused, an offset of 0 is stored. Once the value is under its own key, the
    // old pair no longer counts for this setting, but still does for the other kind of script.
    if (!GetScriptSetting(setting, script) || !script.Takes(value)) return E_INVALIDARG;
    return attributes->SetDouble(script.key, value);
}

// --- wrapping: a text that was wrapped as it was keeps its width with a minus

HRESULT KOVDrwTextAdapter::IsWrapped(KOVDrwWrappingMode& mode)
{
    const HRESULT check = DoPreCheckWrapping();
    if (Failed(check)) return check;
    // Set before the attribute is looked up, so S_FALSE comes with a valid mode.
    mode = KOVNotWrapped;
    const KOVISpecAttrAccess_var attributes(this);
    if (!attributes || !attributes->HasValue(Keys::DrwTextWrappingWidth)) return S_FALSE;
    // The sign carries the mode: 40 is KOVWrapped, -40 is KOVWrappedAsItIs.
    mode = attributes->GetDouble(Keys::DrwTextWrappingWidth) > 0 ? KOVWrapped : KOVWrappedAsItIs;
    return S_OK;
}

HRESULT KOVDrwTextAdapter::GetWrappingWidth(double& width)
{
    const HRESULT check = DoPreCheckWrapping();
    if (Failed(check)) return check;
    const KOVISpecAttrAccess_var attributes(this);
    if (!attributes || !attributes->HasValue(Keys::DrwTextWrappingWidth)) return E_FAIL;
    // Drops the sign that IsWrapped reads, so both 40 and -40 answer 40. Without a stored width
    // the call fails and leaves the parameter alone.
    width = std::abs(attributes->GetDouble(Keys::DrwTextWrappingWidth));
    return S_OK;
}

HRESULT KOVDrwTextAdapter::SetWrappingWidth(KOVDrwWrappingMode mode, double width)
{
    const HRESULT check = DoPreCheckWrapping();
    // Stricter than the getters: a success code other than S_OK also ends the call and is passed
    // on.
    if (check != S_OK) return check;
    const KOVIDrwText_var text(this);
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    const KOVISpecAttrAccess_var attributes(this);
    if (!attributes) return E_FAIL;

    const double before = attributes->GetDouble(Keys::DrwTextWrappingWidth);
    HRESULT result = S_OK;
    // A width of 0 or less goes on to the toolbox if the text already has a stored width, and is
    // refused if it has none.
    if (mode == KOVWrapped && (!std::isfinite(width) || (width <= 0 && before == 0))) return E_INVALIDARG;
    if (mode == KOVWrappedAsItIs) {
        KOVUnicodeString characters;
        GetStringAt(characters, 0, 0);
        const KOVIAnnFrameContentManager_var content(this);
        const bool showsPicture = content && content->GetFrameContentState() != KOVFrameContentNone;
        if (characters.IsEmpty() && !showsPicture) return E_FAIL; // it has no width
        KOVDrwFrameType frame;
        const KOVDrwCpxText2DBagRep_var rep = KOVDftTextToolbox::BuildTextRep(text, frame, true);
        // Measures the text as it is drawn now; without a representation the width is 0 and the
        // call fails. A width of 32.5 is stored as -32.5, which IsWrapped then answers as
        // KOVWrappedAsItIs.
        const float present = rep ? rep->GetBoundingRect(false).GetWidth() : 0;
        result = present > 0 ? attributes->SetDouble(Keys::DrwTextWrappingWidth, -present) : E_FAIL;
    } else {
        result = KOVDftTextToolbox::SetWrappingWidth(this, mode, width);
    }
    // Compares what is stored and not the result, so the picture is refreshed exactly when the
    // width has changed.
    if (attributes->GetDouble(Keys::DrwTextWrappingWidth) != before) DoRefreshGunRep();
    return result;
}

// --- anchor and text box

HRESULT KOVDrwTextAdapter::DoPreCheckAnchorPosition(KOVDrwAnchorPoint anchor)
{
    // The last digit must not be 0, so 10 and 20 are refused like 0 and negative values.
    const bool isKnown = anchor > 0 && anchor < KOVAnchorTypeFrame + 10 && anchor % 10;
    return isKnown ? S_OK : E_FAIL;
}

HRESULT KOVDrwTextAdapter::GetAnchorPosition(KOVDrwAnchorPoint& anchor)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!attributes) return E_FAIL;
    const auto stored = KOVDrwAnchorPoint(attributes->GetInteger(Keys::DrwTextAnchorPos));
    // A stored anchor that the check refuses is answered as top left, while the attribute keeps
    // its value.
    anchor = Succeeded(DoPostCheckAnchorPosition(stored)) ? stored : KOVAnchorTopLeft;
    return S_OK;
}

HRESULT KOVDrwTextAdapter::SetAnchorPosition(KOVDrwAnchorPoint anchor)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (Failed(DoPreCheckAnchorPosition(anchor)) || !attributes) return E_FAIL;
    return attributes->SetInteger(Keys::DrwTextAnchorPos, anchor);
}

HRESULT KOVDrwTextAdapter::GetTextBoxDisplay(KOVDftTextBoxDisplay& mode)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!attributes) return E_FAIL;
    mode = KOVShowValue;
    const KOVISpecAttrKey* const oldKey = attributes->GetAttrKey(OldTextBoxDisplay);
    if (attributes->HasValue(oldKey)) {
        const int stored = attributes->GetInteger(oldKey);
        // An old value outside these three fails, with mode already set to KOVShowValue.
        if (stored != KOVShowValue && stored != KOVShowGlobalBox && stored != KOVShowNothing) return E_FAIL;
        mode = KOVDftTextBoxDisplay(stored);
        return S_OK;
    }
    int value = 0;
    const HRESULT result = GetGlobalParameter(SettingTextBoxDisplay, value);
    // The modes lie one above the stored bits: 0, 2 and 3 become 1, 3 and 4.
    mode = KOVDftTextBoxDisplay(value + 1);
    return result;
}

HRESULT KOVDrwTextAdapter::SetTextBoxDisplay(KOVDftTextBoxDisplay mode)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!attributes) return E_FAIL;
    // Mode 3 is stored as 2. Modes of 0 and below all become -1, which SetGlobalParameter refuses;
    // the maximum also keeps the subtraction from overflowing.
    const HRESULT result = SetGlobalParameter(SettingTextBoxDisplay, std::max<int>(mode, 0) - 1);
    const KOVISpecAttrKey* const oldKey = attributes->GetAttrKey(OldTextBoxDisplay);
    // The old value would hide the new one from GetTextBoxDisplay. It goes after a success alone,
    // so a refused mode leaves the display as it was.
    if (Succeeded(result) && oldKey) attributes->UnsetValue(oldKey);
    return result;
}
