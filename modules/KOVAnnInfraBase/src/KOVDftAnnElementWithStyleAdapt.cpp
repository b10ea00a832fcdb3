/*
 * Applies a style to an annotation element, covering text, orientation, leader and graphics as far
 * as the element supports the matching interfaces. SetStyle runs the preprocessing first and the
 * postprocessing last, and the latter sets the graphics and gives the result. GetStylePath tells
 * where in the style a group of settings is found, and a null path means that the group is skipped
 * or gets its default.
 */
#include "KOVDftAnnElementWithStyleAdapt.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIVisProperties.h"
#include "KOVStyleGroup.h"

HRESULT KOVDftAnnElementWithStyleAdapt::SetStyle(const KOVIDftStyle_var& style, DftStyleApplyMode mode,
                                                 DftStyleApplyContext)
{
    // A refused style leaves the element untouched, since this test precedes the preprocessing.
    if (!Takes(style)) return E_FAIL;
    DoPreProcessForStyle(style);
    if (const KOVIDrwTextProperties_var text = this) SetTextProperties(style, text, mode);
    const KOVIDrwAnnotationComponent_var component = this;
    if (const char* path = component ? GetStylePath("OrientationAndAngle") : nullptr)
        SetOrientationProperties(style, path, component);
    if (IsLeaderPropertiesSupported())
        if (const KOVIDftElementWithLeader_var element = this) SetLeaderProperties(style, "Leader", element);
    return DoPostProcessForStyle(style);
}

void KOVDftAnnElementWithStyleAdapt::SetTextProperties(const KOVIDftStyle_var& style,
                                                       const KOVIDrwTextProperties_var& text, DftStyleApplyMode mode)
{
    // These tables pair the words in the style with the drafting values. Note that Flip X goes
    // with the vertical constant and Flip Y with the horizontal one.
    static constexpr KOVStyleWord<KOVDrwMirroringDefinition> Mirrorings[] = {{"Auto flip", KOVMirroringAutoFlip},
                                                                             {"No flip", KOVMirroringNone},
                                                                             {"Flip X", KOVMirroringVertical},
                                                                             {"Flip Y", KOVMirroringHorizontal},
                                                                             {"Flip XY", KOVMirroringBoth}};
    static constexpr KOVStyleWord<KOVDftTextBoxDisplay> Displays[] = {
        {"Show value", KOVShowValue}, {"Show box", KOVShowGlobalBox}, {"Hide value", KOVShowNothing}};
    // One word is enough where there are two outcomes: the other value is passed as the default
    // when the setting is read.
    static constexpr KOVStyleWord<KOVDrwUnitDisplayMode> Units[] = {{"No", KOVUnitHidden}};
    static constexpr KOVStyleWord<KOVDrwScaleMode> Scales[] = {{"Yes", KOVScaleApplied}};
    // The first group reads keys below Text, while the second has an empty prefix because
    // GetStylePath returns whole keys such as Text.ApplyScale.
    const KOVStyleGroup values(style, "Text"), all(style, "");
    // A setting whose whole key the kind names.
    auto get = [&](const char* group, const auto& words, auto other) {
        const char* key = GetStylePath(group);
        return key ? all.Get(key, words, other) : other;
    };

    SetFontProperties(style, "Font", text, mode);
    SetFrameProperties(style, "Text", text);
    if (const char* path = GetStylePath("AnchorPoint")) SetAnchorProperties(style, path, text);
    text->SetLineSpacingMode(values.Get("LineSpacingMode", KOVStyleLineSpacings, KOVLineSpacingByContent));
    text->SetLineSpacing(values.Get("LineSpacing", 0.));
    KOVUnicodeString justification;
    // The read only probes whether the nested key exists, and its text is not used. The value is
    // then fetched through whichever key was chosen.
    const char* const justificationKey = Succeeded(values.Read("Justification.TextJustification", justification))
                                             ? "Justification.TextJustification"
                                             : "Justification";
    text->SetJustification(values.Get(justificationKey, KOVStyleJustifications, KOVJustifyLeft));
    const double width = values.Get("WordWrap", 0.);
    // Wrapping needs a positive width: 40 wraps at 40, while 0 or -5 turns wrapping off and passes
    // 0.
    text->SetWrappingWidth(width > 0 ? KOVWrapped : KOVNotWrapped, std::max(width, 0.));
    text->SetMirroring(values.Get("Mirroring", Mirrorings, KOVMirroringAutoFlip));
    DoSetExtendedFontProperties(style, "Text", text);
    text->SetUnitDisplayMode(get("DisplayUnit", Units, KOVUnitShown));
    text->SetScaleMode(get("ApplyScale", Scales, KOVScaleNotApplied));
    text->SetTextBoxDisplay(get("Display", Displays, KOVShowValue));
    if (const char* path = GetStylePath("Blanking")) SetBlankingProperties(style, path, text);
}

// The first three groups get a prefix that is handed to a helper together with the style, the next
// three a complete key for a single value. Mixing up the two kinds would make the lookup use a
// wrong key.
const char* KOVDftAnnElementWithStyleAdapt::GetStylePath(const KOVUnicodeString& group)
{
    if (group == "AnchorPoint" || group == "OrientationAndAngle" || group == "Blanking") return "Text";
    if (group == "ApplyScale") return "Text.ApplyScale";
    if (group == "Display") return "Text.Display";
    if (group == "DisplayUnit") return "Text.DisplayUnit";
    return nullptr;
}

HRESULT KOVDftAnnElementWithStyleAdapt::DoPostProcessForStyle(const KOVIDftStyle_var& style)
{
    // An element without visual properties skips the graphics and still succeeds.
    if (const KOVIVisProperties_var properties = this) SetGraphics(style, properties);
    return S_OK;
}

void KOVDftAnnElementWithStyleAdapt::SetGraphics(const KOVIDftStyle_var& style, const KOVIVisProperties_var& properties)
{
    // Body and leaders both take their look from the same Graphic group.
    for (unsigned part : {KOVPartBody, KOVPartLeaders}) SetGraphicProperties(style, "Graphic", properties, part);
}
