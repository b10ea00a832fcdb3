/*
 * Gathers in data_ what is needed to draw a text, from the text itself, its groups, its standard
 * and the view or symbol around it. Read runs the steps in an order that matters, since later ones
 * correct or copy what earlier ones stored: the frame takes over blanking and version, and the
 * context changes mirror and angle. S_FALSE means that the reading stopped without an error,
 * E_UNEXPECTED that something required is missing. Texts of table cells take a short way out
 * through ReadCell.
 */
#include "KOVTextVisuDataReader.h"
#include "KOVAnnAppTextToolbox.h"
#include "KOVAnnGeoToolbox.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnVisuToolbox.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDibSettingsToolbox.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnApplicativeStatus.h"
#include "KOVIAnnEltWithEAAttribute.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftCoordDimension.h"
#include "KOVIDftDatumFeature.h"
#include "KOVIDftDatumTarget.h"
#include "KOVIDifContextAccess.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVMathConstant.h"
#include "KOVSheetView.h"
#include "KOVTextBasicServices.h"

namespace {

// A scale of 4 gives 0.25; a scale of 0 counts as 1, to avoid a division by zero.
float Invert(double scale) { return scale == 0 ? 1 : float(1 / scale); }

} // namespace

// The value starts at 0, which is the answer if the text doesn't fill it in. GetInteger works
// alike.
double KOVTextVisuDataReader::GetReal(KOVDrwTextSetting setting) const
{
    double value = 0;
    text_->GetGlobalParameter(setting, value);
    return value;
}

int KOVTextVisuDataReader::GetInteger(KOVDrwTextSetting setting) const
{
    int value = 0;
    text_->GetGlobalParameter(setting, value);
    return value;
}

HRESULT KOVTextVisuDataReader::Read()
{
    const KOVIDrwPrivateText_var privateText = text_;
    // Later steps use KOVIAnnPrivateText without testing it, so it is checked here once. Empty
    // groups are refused too: the test for underlining in ReadText would be true for an empty
    // list.
    if (!KOVCheckHandle(privateText) || !KOVCheckHandle(KOVIAnnPrivateText_var(text_)) ||
        !KOVCheckHandle(KOVIAnnApplicativeStatus_var(text_)) || !KOVCheckTrue(!groups_.IsEmpty()))
        return E_UNEXPECTED;
    int owner = KOVTextOwnerNone;
    privateText->GetOwnerType(owner);
    data_.ownerType = KOVDrwTextOwner(owner);
    const KOVIAnnPickableInSymbol_var pickable = text_;
    bool isPickable = false;
    // Only the text of an imported label is asked; for any other owner isPickable stays false.
    if (data_.ownerType == KOVTextOwnerLabelImport && pickable) pickable->GetPickableInSymbol(isPickable);
    if (isPickable) return S_FALSE; // the instance of the label draws it

    ReadText(privateText);
    ReadExtendedAttributes();
    // Has to come before the frame and the z-buffer mode: ReadFill copies these attributes for the
    // fill, and SetZBufferMode writes into them.
    KOVAnnModelToolbox::GetVPAtt(text_.GetObject(), data_.textFrameData.outlineAttributes, DftVisualText, 2);
    // Frame, mirror, context, priorities and datum standard aren't read for a cell; those fields
    // keep what they had.
    if (data_.ownerType == KOVTextOwnerTable) return ReadCell();
    // Kind and blanking are both needed by ReadFrame, so they are read before it.
    data_.annotationKind = GetKind();
    ReadBlanking();
    data_.mirrorMode = GetInteger(SettingMirroring);
    data_.followAnnotationScale = GetInteger(SettingScaleMode) != 0;
    // An unwrapped request leaves out more than the wrapping: anchor, margin, frame and angle
    // aren't read either.
    if (!request_.unwrapped) ReadWrappingAndFrame();

    KOVIAnn2DPresentationContext_var context;
    text_->Get2DPresentationContext(context);
    // A text without a context goes on with what was read so far. With one, S_FALSE also ends the
    // reading, not only a failure.
    if (context)
        if (const HRESULT result = ReadContext(context); result != S_OK) return result;
    text_->GetTextBoxDisplay(data_.textBoxDisplay);
    const HRESULT result = ReadPriorities();
    return Succeeded(result) ? ReadDatumStandard() : result;
}

// --- the text

HRESULT KOVTextVisuDataReader::ReadText(const KOVIDrwPrivateText_var& text)
{
    double x = 0, y = 0;
    text_->GetPosition(x, y);
    data_.positionX = float(x);
    data_.positionY = float(y);
    // ReadFrame and ReadMirrorAndAngle pass this version on, so it has to be known before them.
    text->GetVersion(data_.version);
    data_.ttcLinking = KOVDrwAnnotVersioningToolbox::IsMarkedForTTCLinking(text_.GetObject());
    KOVAnnModelToolbox::GetApplicativeStatusColor(text_.GetObject(), data_.statusKind, data_.statusRed,
                                                  data_.statusGreen, data_.statusBlue);

    data_.lineSpacing = float(GetReal(SettingLineSpacing));
    data_.charSlant = float(GetReal(SettingCharSlant));
    data_.superscriptOffset = float(GetReal(SettingSuperscriptOffset));
    data_.subscriptOffset = float(GetReal(SettingSubscriptOffset));
    data_.superscriptSize = float(GetReal(SettingSuperscriptSize));
    data_.subscriptSize = float(GetReal(SettingSubscriptSize));
    data_.lineSpacingMode = GetInteger(SettingLineSpacingMode);
    data_.subTextFrame = GetInteger(SettingSubTextFrame);
    data_.symbolFontMode = GetInteger(SettingFontPitch);
    data_.textBackField = GetInteger(SettingTextBackField);
    // A single group without underline, or a null one, makes this false.
    data_.allUnderlined = std::all_of(groups_.begin(), groups_.end(), [](const KOVDrwTextGroup* group) {
        return KOVCheckPointer(group) && group->GetParam(PropertyUnderline) > 0;
    });
    data_.printMode = request_.printMode;
    KOVAnnAppTextToolbox::GetListOfSolvedKeysWithContext(request_.path, text_, data_.applicationKeyValues);
    return S_OK;
}

void KOVTextVisuDataReader::ReadExtendedAttributes()
{
    // On screen the values are read only if the text is set to show them; in the other print modes
    // that setting isn't asked.
    if (request_.printMode == KOVOnScreen && !KOVIAnnPrivateText_var(text_)->IsShowEAValues()) return;
    const KOVIAnnEltWithEAAttribute_var attributes = text_;
    const bool hasAny = std::any_of(groups_.begin(), groups_.end(), [](const KOVDrwTextGroup* group) {
        return group->HasEAAttribute() || group->HasEATemplate();
    });
    if (!attributes || !hasAny) return;
    // The call fills these three lists as well, but only the values and indexes are kept.
    KOVListValKOVUnicodeString names, plmIds, kinds;
    attributes->GetEAElements(names, plmIds, kinds, data_.eaAttributeValues, data_.eaAttributeIndexes, 1);
}

// The first interface found decides, so the order counts for a text that has more than one.
// ReadFrame relies on the kinds from balloon to datum target being neighbours in the enumeration.
KOVDrwAnnotationKind KOVTextVisuDataReader::GetKind() const
{
    if (KOVIDftBalloon_var(text_)) return KOVKindBalloon;
    if (KOVIDftDatumFeature_var(text_)) return KOVKindDatumFeature;
    if (KOVIDftDatumTarget_var(text_)) return KOVKindDatumTarget;
    return KOVIDftCoordDimension_var(text_) ? KOVKindCoordDimension : KOVKindText;
}

// Text and outline get the same mode, so it should be set through here and not in data_ directly.
void KOVTextVisuDataReader::SetZBufferMode(int mode)
{
    data_.zBufferMode = mode;
    data_.textFrameData.outlineAttributes.SetZBufferMode(unsigned(mode));
}

/// The table places the texts of its cells, and hides what lies behind them.
HRESULT KOVTextVisuDataReader::ReadCell()
{
    data_.blankingMode = 0;
    // Stays 0 for an unwrapped request, where the table's width isn't asked for.
    double width = 0;
    if (!request_.unwrapped) {
        text_->IsWrapped(data_.wrappingMode);
        text_->GetWrappingWidth(width);
    }
    data_.wrappingWidth = float(width);

    int zBufferMode = KOVDrwCpxText2DBagRep::GetFatherZBufferMode();
    // A negative mode means that no table is passing one down, as when the cell's text is drawn by
    // itself. The father of the text is then asked, and must be able to answer; 0 is kept if it
    // leaves the mode unset.
    if (zBufferMode < 0) {
        const KOVISpecObject_var feature = text_;
        const KOVIAnnVisuPriority_var table = feature ? feature->GetFather() : nullptr;
        if (!KOVCheckHandle(table)) return E_UNEXPECTED;
        zBufferMode = 0;
        table->GetZBufferMode(zBufferMode);
    }
    SetZBufferMode(zBufferMode);
    // This mode only serves to have okForUDL read. It is then turned into paper mode in data_,
    // while request_ keeps the original.
    if (data_.printMode == KOVCellForUDL) {
        data_.printMode = KOVOnPaper;
        data_.okForUDL = KOVIAnnPrivateText_var(text_)->IsOkForUDL();
    }
    return S_OK;
}

void KOVTextVisuDataReader::ReadBlanking()
{
    const KOVDibSettingsProvider_var settings = KOVDibSettingsToolbox::GetDibSettingsProvider(text_.GetObject());
    // Without a settings provider, blanking counts as active and the text's own setting decides.
    const int mode = !settings || settings->IsBlankingActive() ? GetInteger(SettingBlankingMode) : KOVBlankingOff;
    // Default and full are stored one higher than the setting; every other mode, off included,
    // becomes 1.
    data_.blankingMode = mode == KOVBlankingDefault || mode == KOVBlankingFull ? mode + 1 : 1;
}

// --- the frame

void KOVTextVisuDataReader::ReadWrappingAndFrame()
{
    text_->IsWrapped(data_.wrappingMode);
    double width = 0;
    // The width is asked for only if the text is wrapped, and is 0 otherwise.
    if (data_.wrappingMode > KOVNotWrapped) text_->GetWrappingWidth(width);
    data_.wrappingWidth = float(width);
    // Starts from the anchor already in data_, which stays if the text doesn't change it.
    auto anchor = KOVDrwAnchorPoint(data_.anchorPoint);
    text_->GetAnchorPosition(anchor);
    data_.anchorPoint = anchor;
    if (Failed(KOVAnnModelToolbox::GetStandardValueFromKey(standard_, "Annotation.BlankBackground.AroundValue.Margin",
                                                           data_.blankingMargin)))
        data_.blankingMargin = 0;
    // Needs the margin read just above, which it copies to the frame and may then clear for the
    // text.
    ReadFrame();
    // Turned from degrees into radians: 90 becomes about 1.571. ReadMirrorAndAngle works on this
    // value later.
    data_.angle = float(text_->GetOrientation() * KOVDegreeToRadian);
    text_->GetOrientationReference(data_.orientationReference);
}

void KOVTextVisuDataReader::ReadFrame()
{
    const KOVIDrwAnnFrame_var frame = text_->GetGlobalFrame();
    if (!frame) return;
    KOVDrwFrameData& data = data_.textFrameData;
    data.blankingOffset = data_.blankingMargin;
    data.annotationVersion = data_.version;
    data.frameType = frame->GetType();
    // Types beyond KOVFrameFixed need further data from the frame. If that can't be read the text
    // gets no frame, rather than one with incomplete data.
    if (data.frameType > KOVFrameFixed && Failed(frame->GetFrameData(data))) data.frameType = KOVFrameNone;
    // With these types the margin belongs to the frame alone: a margin of 1.5 stays in
    // blankingOffset, while the text's own becomes 0 and isn't counted twice.
    if (data.frameType >= KOVFrameRectangle && data.frameType <= KOVFrameFixed) data_.blankingMargin = 0;

    // Where the standard doesn't say whether the frame hides what the text does, that of a symbol does.
    KOVUnicodeString extends;
    // Only the exact word "Yes" gives the frame the blanking of the text; any other answer gives
    // 0. Without the key, a symbol such as a balloon gets the negated mode, 2 becoming -2, and a
    // plain text keeps what its frame data held.
    if (Succeeded(KOVAnnModelToolbox::GetStandardStringFromKey(
            standard_, "Annotation.BlankBackground.AroundValue.ExtendToFrame", extends)))
        data.frameBlankingMode = extends == "Yes" ? data_.blankingMode : 0;
    else if (data_.annotationKind >= KOVKindBalloon && data_.annotationKind <= KOVKindDatumTarget)
        data.frameBlankingMode = -data_.blankingMode;

    int fill = 0;
    frame->GetFill(fill);
    data.fill = fill != 0;
    if (data.fill) ReadFill();
    frame->GetMargins(data.verticalMargin, data.horizontalMargin);
}

/// The fill lies just behind the outline.
void KOVTextVisuDataReader::ReadFill()
{
    // Starts as a copy of the outline's attributes, bound by reference, so the changes below go to
    // the fill only.
    KOVGraphicAttributeSet& attributes = data_.textFrameData.fillAttributes = data_.textFrameData.outlineAttributes;
    const KOVIVisProperties_var properties = text_;
    KOVVisPropertiesValues values;
    unsigned red, green, blue;
    // The colour is used only if each step before it succeeded, as the three numbers have no value
    // until then. Otherwise the fill keeps the outline's colour.
    if (KOVCheckHandle(properties) &&
        Succeeded(properties->GetPropertiesAtt(values, KOVVPColor, KOVGeometryFill, KOVPartFill)) &&
        Succeeded(values.GetColor(red, green, blue)))
        attributes.SetColour(red, green, blue);
    // The priority is unsigned, so 0 is left alone: one less would wrap round to the largest
    // number. 5 becomes 4.
    if (const unsigned priority = attributes.GetVisualPriority()) attributes.SetVisualPriority(priority - 1);
}

// --- the view or symbol

HRESULT KOVTextVisuDataReader::ReadContext(const KOVIAnn2DPresentationContext_var& context)
{
    constexpr int FirstDittoWithOwnScale = 51400;
    data_.scaleKind = KOVDibTolerances::GetScaleFromObject(context.GetObject());
    int type = KOVContextView;
    context->GetIntegerOption1(type);
    // A ditto is left out from mode 51400 on, while 51399 still reads the scale. The mirror and
    // angle are read in each case.
    if (!request_.inDitto || request_.dittoMode < FirstDittoWithOwnScale)
        if (const HRESULT result = ReadScale(context, type); result != S_OK) return result;
    return ReadMirrorAndAngle(context);
}

HRESULT KOVTextVisuDataReader::ReadScale(const KOVIAnn2DPresentationContext_var& context, int contextType)
{
    double x = 1, y = 1, angle = 0;
    const HRESULT scaled = KOVDrwAnnToolbox::GetScaleForAnnotation(text_.GetObject(), x, y);
    context->GetAngle(angle);
    // Without inherited transformation, scale and angle are only stored; AddAngleOfContext uses
    // viewAngle afterwards.
    if (context->IsInheritedTransformation() != 1) {
        data_.scaleX = float(x);
        data_.scaleY = float(y);
        data_.viewAngle = float(angle);
        return S_OK;
    }
    // Different scales in x and y are reported but don't stop the reading; in a symbol they aren't
    // reported.
    if (contextType != KOVContextSymbol && x != y) KOVAnnAssert("BOOL IS FALSE", "Non-uniform scaling not supported");
    // Has to exist before the view is asked for, since it acts for as long as it lives.
    const KOVShownElsewhere::Pause inDetail; // an old ditto has the scale of its detail taken back as well
    const KOVSheetView view = KOVGetSheetView(text_);
    // Goes up through ReadContext and ends Read before priorities are reached.
    if (view.isStretched) return S_FALSE;
    // The text undoes the scale of its view: 0.5 gives 2. A text owned by a dimension keeps its
    // scale.
    if (data_.ownerType != KOVTextOwnerDimension) data_.textScale = Invert(view.GetScale());
    // Overrules the setting that Read stored earlier.
    if (scaled == S_FALSE) data_.followAnnotationScale = false;
    return S_OK;
}

HRESULT KOVTextVisuDataReader::ReadMirrorAndAngle(const KOVIAnn2DPresentationContext_var& context)
{
    const bool autoFlip = GetInteger(SettingAutoFlip) == 1;
    if (context->IsInheritedTransformation() == 1) {
        // Results go to locals first, so a failed computation leaves mirror and angle in data_ as
        // they were read.
        int mirrorMode = data_.mirrorMode;
        float angle = data_.angle;
        if (!KOVCheckSuccess(KOVDftTextToolbox::ComputeMirrorAndAngle(text_, autoFlip, data_.mirrorMode, data_.angle,
                                                                      data_.orientationReference, data_.version,
                                                                      mirrorMode, angle)))
            return E_UNEXPECTED;
        data_.mirrorMode = mirrorMode;
        data_.angle = angle;
        // The computed angle is final here, so no angle of the view is left to be added.
        data_.viewAngle = 0;
        return S_OK;
    }
    data_.autoFlip = autoFlip;
    context->GetPosition(data_.contextPositionX, data_.contextPositionY);
    context->IsMirrored(data_.contextMirror);
    data_.contextFolded = false;
    // Only for orientation references 0 and 2 is the angle of the context taken back; for others
    // the text turns with it.
    if (data_.orientationReference == 0 || data_.orientationReference == 2) AddAngleOfContext(context);
    return S_OK;
}

/// Takes the angle of the context back, so that the text stands by the sheet.
void KOVTextVisuDataReader::AddAngleOfContext(const KOVIAnn2DPresentationContext_var& context)
{
    const KOVIDifContextAccess_var access = context;
    const KOVMath2x2Matrix matrix = access ? access->GetTransformation().GetMatrix() : KOVMath2x2Matrix();
    // The signs of the two diagonal terms tell which axes point backwards, and so which of four
    // corrections applies.
    const bool isTurned = matrix.GetFirstColumn().GetX() < 0, isOver = matrix.GetSecondColumn().GetY() < 0;
    const auto pi = float(KOVPI);
    const float viewAngle = data_.viewAngle;
    // With a view angle of 0.5, an upright context adds -0.5; with only the first axis reversed it
    // is 0.5 - pi, about -2.64; with only the second, 0.5; with both, pi - 0.5, about 2.64.
    data_.angle += isOver ? (isTurned ? pi - viewAngle : viewAngle) : isTurned ? viewAngle - pi : -viewAngle;
}

// --- priorities and standard

HRESULT KOVTextVisuDataReader::ReadPriorities()
{
    const KOVIAnnVisuPriority_var text = text_;
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    KOVVisuPriorities priorities;
    KOVAnnVisuToolbox::GetVisuPriority(text, priorities);
    // Text and frame get the same numbers, so that the frame is stacked together with its text.
    data_.visuPriority = data_.textFrameData.outlinePriority = int(priorities.own);
    data_.backPriority = data_.textFrameData.behindPriority = int(priorities.back);
    data_.frontPriority = int(priorities.front);
    data_.minPriority = data_.textFrameData.lowestPriority = int(priorities.minimum);
    int zBufferMode = 0;
    text->GetZBufferMode(zBufferMode);
    SetZBufferMode(zBufferMode);
    return S_OK;
}

// A missing standard is an error here, although the earlier steps get by without one. Names other
// than "JIS" and "ANSI" leave datumStandard as it was.
HRESULT KOVTextVisuDataReader::ReadDatumStandard()
{
    KOVUnicodeString name;
    if (!KOVCheckHandle(standard_) || !KOVCheckSuccess(standard_->GetName(name))) return E_UNEXPECTED;
    int& standard = data_.textFrameData.datumStandard;
    if (name == "JIS") standard = 3;
    if (name != "ANSI") return S_OK;
    int mode = 0;
    KOVTextBasicServices::GetDatumFeatureStandard(text_.GetObject(), mode);
    // "ANSI" gives 2 for datum mode 1 and 1 for any other mode.
    standard = mode == 1 ? 2 : 1;
    return S_OK;
}
