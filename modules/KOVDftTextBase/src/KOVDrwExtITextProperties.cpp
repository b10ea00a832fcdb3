/*
 * Lists the frame names that an object can take and copies text properties from one object to
 * another. Both need the drafting standard, found through the style manager for a style and
 * through the element otherwise. SetValue runs through the properties in a fixed order with one
 * PropertyCopy, which reads from the source, writes to this object and remembers failures; a
 * failed property does not stop the rest, and the failure shows in the final answer. Superscript,
 * frame and scale have rules of their own.
 */
#include "KOVDrwExtITextProperties.h"
#include "KOVCheck.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftElementWithStandard.h"
#include "KOVIDftStyle.h"
#include "KOVIDrwStandard.h"

// --- frame names

namespace {

// Holds for the types from KOVFrameNone to KOVFrameParallelogram; the others are taken as frames
// defined by the standard.
bool FollowsText(int frameType) { return frameType >= KOVFrameNone && frameType <= KOVFrameParallelogram; }

/// The drafting standard of a style, or of an element.
HRESULT GetStandardData(KOVBaseUnknown* object, KOVIDftAnnDataFromStd_var& data)
{
    if (const KOVIDftStyle_var style{object}) {
        data = style->GetStyleManager();
        return KOVCheckPointer(data.Get()) ? S_OK : E_UNEXPECTED;
    }
    const KOVIDftElementWithStandard_var element(object);
    if (!KOVCheckHandle(element)) return E_UNEXPECTED;
    KOVIDrwStandard_var standard;
    element->GetStandard(standard);
    // An element without a standard answers E_FAIL, apart from the E_UNEXPECTED for an object of
    // the wrong kind.
    if (!standard) return E_FAIL;
    data = standard;
    return KOVCheckHandle(data) ? S_OK : E_UNEXPECTED;
}

} // namespace

HRESULT KOVDrwExtITextProperties::GetOrderedSupportedFrameNames(KOVListValKOVUnicodeString& names)
{
    names.RemoveAll();
    KOVIDftAnnDataFromStd_var standard;
    if (const HRESULT found = GetStandardData(this, standard); Failed(found)) return found;
    KOVListVal<KOVDrwFrameType> types;
    const HRESULT result = GetSupportedFrameTypes(types);
    if (Failed(result)) return result;

    // An empty list means no restriction. This is kept before the list is filled, because the
    // second loop must still let in frames of the standard whatever their type.
    const bool takesAll = types.IsEmpty();
    if (takesAll)
        for (int type = KOVFrameNone; FollowsText(type); ++type) types.Append(KOVDrwFrameType(type));
    for (KOVDrwFrameType type : types) {
        KOVUnicodeString name;
        // Types outside the range get no name here; the loop below finds them by the names the
        // standard defines.
        if (FollowsText(type)) standard->GetFrameNameFromType(type, name);
        if (!name.IsEmpty()) names.Append(name);
    }
    KOVListValKOVUnicodeString defined;
    standard->GetFrameNameList(defined);
    for (const KOVUnicodeString& name : defined) {
        int type = KOVFrameNone;
        // Types of the first loop are left out so that they are not listed again, and a type must
        // be among the supported ones unless there is no restriction.
        if (Succeeded(standard->GetFrameDefType(name, type)) && !FollowsText(type) &&
            (takesAll || types.Locate(KOVDrwFrameType(type))))
            names.Append(name);
    }
    // The code of GetSupportedFrameTypes is passed on, so a success other than S_OK reaches the
    // caller.
    return result;
}

// --- copy

namespace {

using Properties = KOVITextProperties;

/// Copies single properties and remembers whether one failed.
class PropertyCopy {
public:
    PropertyCopy(Properties& source, Properties& target) : source_(source), target_(target) {}

    /// The values are what is written should the source answer a success without any.
    template <class... Values, class... Arguments>
    void operator()(HRESULT (Properties::*get)(Values&...), HRESULT (Properties::*set)(Arguments...), Values&... values)
    {
        if (IsRead((source_.*get)(values...))) Write(set, values...);
    }
    bool IsRead(HRESULT result)
    {
        // Only E_FAIL counts as a failure of reading. Codes such as E_NOTIMPL or KOV_S_NOVALUE
        // just leave the property of the target as it is, while KOV_S_NOTHANDLED is read like
        // S_OK.
        hasFailed_ |= result == E_FAIL;
        return result == S_OK || result == KOV_S_NOTHANDLED;
    }
    template <class... Arguments, class... Values>
    void Write(HRESULT (Properties::*set)(Arguments...), const Values&... values)
    {
        // When writing, any failure code counts.
        hasFailed_ |= Failed((target_.*set)(values...));
    }
    bool HasFailed() const { return hasFailed_; }

private:
    Properties &source_, &target_;
    bool hasFailed_ = false;
};

/// Whether the drafting standard of an object has a frame of its own by that name and type.
bool IsFrameOfStandard(KOVBaseUnknown* object, const KOVUnicodeString& name, KOVDrwFrameType type)
{
    KOVIDftAnnDataFromStd_var standard;
    int named = KOVFrameNone;
    // The name alone is not enough: the target's standard must give it the same type as the source
    // has. If it gives 42 where the source says 41, SetValue writes the type instead.
    return !FollowsText(type) && !name.IsEmpty() && Succeeded(GetStandardData(object, standard)) &&
           Succeeded(standard->GetFrameTypeFromName(name, named)) && named == type;
}

} // namespace

HRESULT KOVDrwExtITextProperties::SetValue(const KOVIDrwTextProperties_var& source, bool withSymbol)
{
    if (source.IsNull()) return E_INVALIDARG;
    if (source == this) return S_OK;
    using P = Properties;
    PropertyCopy copy(*source, *this);

    KOVUnicodeString font = "SSS2";
    double size = 1;
    unsigned red = 0, green = 0, blue = 0, alpha = 255;
    bool on = false;
    copy(&P::GetFontName, &P::SetFontName, font);
    copy(&P::GetFontSize, &P::SetFontSize, size);
    copy(&P::GetFontColor, &P::SetFontColor, red, green, blue, alpha);
    copy(&P::GetBold, &P::SetBold, on);
    copy(&P::GetItalic, &P::SetItalic, on);
    copy(&P::GetUnderline, &P::SetUnderline, on);
    copy(&P::GetOverline, &P::SetOverline, on);
    copy(&P::GetStrikeThru, &P::SetStrikeThru, on);

    // Characters are raised or lowered, not both. Where they differ, as those of a unit, they stay as they are.
    const HRESULT superscript = source->GetSuperscript(on);
    const bool isRead = copy.IsRead(superscript);
    // Three cases: mixed characters (KOV_S_NOVALUE) get neither setting; superscript that is on is
    // written as it is; off or failed leads to the subscript, on or off, being copied instead.
    if (superscript != KOV_S_NOVALUE && (Failed(superscript) || !on))
        copy(&P::GetSubscript, &P::SetSubscript, on);
    else if (isRead)
        copy.Write(&P::SetSuperscript, true);

    KOVDrwJustification justification = KOVJustifyLeft;
    KOVDrwAnchorPoint anchor = KOVAnchorTopLeft;
    copy(&P::GetJustification, &P::SetJustification, justification);
    copy(&P::GetAnchorPoint, &P::SetAnchorPoint, anchor);

    KOVDrwFrameType frame = KOVFrameNone;
    unsigned thickness = 1, lineType = 1;
    double vertical = 0, horizontal = 0;
    if (copy.IsRead(source->GetFrameType(frame))) {
        KOVUnicodeString name;
        if (source->GetFrameName(name); IsFrameOfStandard(this, name, frame))
            copy.Write(&P::SetFrameName, name);
        else
            copy.Write(&P::SetFrameType, frame);
    }
    // Only S_OK with KOVFrameNone counts as frameless; any other answer, mixed frames included,
    // still copies colour, thickness, line type and margin.
    const bool isFrameless = source->GetFrameType(frame) == S_OK && frame == KOVFrameNone;
    if (!isFrameless) { // one that was taken off still has its look
        copy(&P::GetFrameColor, &P::SetFrameColor, red, green, blue, alpha);
        copy(&P::GetFrameThickness, &P::SetFrameThickness, thickness);
        copy(&P::GetFrameLineType, &P::SetFrameLineType, lineType);
        // The margin is tested for E_FAIL before IsRead sees it, so that this failure is not
        // remembered and does not spoil the final answer.
        if (const HRESULT margin = source->GetFrameMargin(vertical, horizontal);
            margin != E_FAIL && copy.IsRead(margin))
            copy.Write(&P::SetFrameMargin, vertical, horizontal);
    }

    KOVUnicodeString symbol = "NoSymbol";
    if (withSymbol) copy(&P::GetSymbol, &P::SetSymbol, symbol);

    KOVDrwLineSpacingDefinition spacingMode = KOVLineSpacingByContent;
    double spacing = 5, ratio = 0.8, slant = 0, characterSpacing = 0;
    KOVDrwMirroringDefinition mirroring = KOVMirroringNone;
    KOVDrwPitchDefinition pitch = KOVPitchVariable;
    copy(&P::GetAutoFlip, &P::SetAutoFlip, on);
    copy(&P::GetLineSpacingMode, &P::SetLineSpacingMode, spacingMode);
    copy(&P::GetLineSpacing, &P::SetLineSpacing, spacing);
    copy(&P::GetMirroring, &P::SetMirroring, mirroring);
    copy(&P::GetFontRatio, &P::SetFontRatio, ratio);
    copy(&P::GetFontSlant, &P::SetFontSlant, slant);
    copy(&P::GetFontPitch, &P::SetFontPitch, pitch);
    copy(&P::GetCharacterSpacing, &P::SetCharacterSpacing, characterSpacing);

    KOVDrwUnitDisplayMode unitMode = KOVUnitShown;
    KOVDrwScaleMode scaleMode = KOVScaleNotApplied;
    KOVDftTextBoxDisplay display = KOVShowValue;
    int backField = 0;
    copy(&P::GetUnitDisplayMode, &P::SetUnitDisplayMode, unitMode);
    // A scale mode without one common value is written too, with whatever the getter left in
    // scaleMode, which is KOVScaleNotApplied if it left it alone.
    if (const HRESULT scale = source->GetScaleMode(scaleMode); copy.IsRead(scale) || scale == KOV_S_NOVALUE)
        copy.Write(&P::SetScaleMode, scaleMode);
    copy(&P::GetTextBoxDisplay, &P::SetTextBoxDisplay, display);
    copy(&P::GetTextBackField, &P::SetTextBackField, backField);

    double superscriptOffset = 0.725, subscriptOffset = 0.2772, superscriptSize = 0.604, subscriptSize = 0.604;
    KOVDrwBlankingMode blanking = KOVBlankingDefault;
    copy(&P::GetSuperscriptOffsetFactor, &P::SetSuperscriptOffsetFactor, superscriptOffset);
    copy(&P::GetSubscriptOffsetFactor, &P::SetSubscriptOffsetFactor, subscriptOffset);
    copy(&P::GetSuperscriptSizeFactor, &P::SetSuperscriptSizeFactor, superscriptSize);
    copy(&P::GetSubscriptSizeFactor, &P::SetSubscriptSizeFactor, subscriptSize);
    copy(&P::GetBlankingMode, &P::SetBlankingMode, blanking);
    copy(&P::GetKerning, &P::SetKerning, on);
    copy(&P::GetShapesColor, &P::SetShapesColor, red, green, blue, alpha);
    copy(&P::GetShapesThickness, &P::SetShapesThickness, thickness);
    copy(&P::GetShapesLineType, &P::SetShapesLineType, lineType);
    // E_FAIL does not mean that nothing was copied: what could be read and written has been.
    return copy.HasFailed() ? E_FAIL : S_OK;
}
