#include "KOVSymbolVisuData.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnVisuToolbox.h"
#include "KOVCheck.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVDrwComplexTextVisuData.h"
#include "KOVEAnn2DSymbolTextProperties.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwStandard.h"
#include "KOVMathConstant.h"
#include "KOVSheetView.h"

namespace {

using Data = KOVDrwComplexTextVisuData;

/// The settings of the symbol itself: some kinds tell those of their master in their place.
KOVDrwScaleMode GetOwnScaleMode(KOVBaseUnknown* symbol)
{
    KOVDrwScaleMode mode = KOVScaleNotApplied;
    KOVEAnn2DSymbolTextProperties(symbol).GetScaleMode(mode);
    return mode;
}

KOVDrwMirroringDefinition GetOwnMirroring(KOVBaseUnknown* symbol)
{
    KOVDrwMirroringDefinition mirroring = KOVMirroringNone;
    KOVEAnn2DSymbolTextProperties(symbol).GetMirroring(mirroring);
    return mirroring;
}

float Divide(double value, double scale) { return scale == 0 ? 1 : float(value / scale); }

void ReadContext(KOVBaseUnknown* symbol, const KOVIAnn2DPresentationContext_var& context, Data& data)
{
    data.scaleKind = KOVDibTolerances::GetScaleFromObject(context.GetObject());
    double x = 1, y = 1, angle = 0;
    const HRESULT scaled = KOVDrwAnnToolbox::GetScaleForAnnotation(symbol, x, y);
    context->GetAngle(angle);
    if (context->IsInheritedTransformation() == 0) {
        data.scaleX = float(x);
        data.scaleY = float(y);
        data.viewAngle = float(angle);
        context->IsMirrored(data.contextMirror);
        context->GetPosition(data.contextPositionX, data.contextPositionY);
        data.contextFolded = false;
        return;
    }

    const KOVSheetView view = KOVGetSheetView(symbol);
    data.inverseScaleX = Divide(1, view.scaleX);
    data.inverseScaleY = Divide(1, view.scaleY);
    double horizontal = 1, vertical = 1;
    KOVIAnnSymbolModel_var(symbol)->GetScale(horizontal, vertical);
    data.fixedScaleX = float(horizontal);
    data.fixedScaleY = float(vertical);
    if (x != y && !KOVIAnn2DSymbol_var(context)) KOVAnnAssert("BOOL IS FALSE", "Non-uniform scaling not supported");
    if (scaled == S_FALSE) data.followAnnotationScale = false;
    data.angle = float(view.GetAngleHere(data.angle, data.orientationReference));
}

HRESULT ReadPriorities(KOVBaseUnknown* symbol, Data& data)
{
    const KOVIAnnVisuPriority_var annotation(symbol);
    if (!KOVCheckHandle(annotation)) return E_UNEXPECTED;
    KOVVisuPriorities priorities;
    KOVAnnVisuToolbox::GetVisuPriority(annotation, priorities);
    KOVDrwFrameData& frame = data.textFrameData;
    data.visuPriority = frame.outlinePriority = int(priorities.own);
    data.backPriority = frame.behindPriority = int(priorities.back);
    data.frontPriority = int(priorities.front);
    data.minPriority = frame.lowestPriority = int(priorities.minimum);
    annotation->GetZBufferMode(data.zBufferMode);
    frame.outlineAttributes.SetZBufferMode(unsigned(data.zBufferMode));
    return S_OK;
}

} // namespace

void KOVReadSymbolFrame(const KOVIDrwAnnotationComponent_var& symbol, const KOVIDrwStandard_var& standard,
                        int blankingMode, Data& data)
{
    const KOVIDrwAnnFrame_var shown = symbol ? symbol->GetGlobalFrame() : nullptr;
    if (!shown) return;
    KOVDrwFrameData& frame = data.textFrameData;
    frame.blankingOffset = data.blankingMargin;
    frame.frameType = shown->GetType();
    if (frame.frameType > KOVFrameFixed && Failed(shown->GetFrameData(frame))) frame.frameType = KOVFrameNone;
    if (frame.frameType >= KOVFrameRectangle && frame.frameType <= KOVFrameFixed) data.blankingMargin = 0;

    KOVUnicodeString extends;
    if (standard)
        KOVAnnModelToolbox::GetStandardStringFromKey(standard, "Annotation.BlankBackground.AroundValue.ExtendToFrame",
                                                     extends);
    frame.frameBlankingMode = extends == "Yes" ? blankingMode + 1 : 0;
    shown->GetMargins(frame.verticalMargin, frame.horizontalMargin);
    KOVAnnModelToolbox::GetVPAtt(shown.GetObject(), frame.outlineAttributes, DftVisualAnnotation, 0);
}

HRESULT KOVReadSymbolVisuData(KOVBaseUnknown* symbol, Data& data)
{
    const KOVIDrwAnnotationComponent_var component(symbol);
    const KOVIDrwTextProperties_var properties(symbol);
    const KOVIAnnSymbolModel_var model(symbol);
    const KOVIAnn2DSymbol_var drawn(symbol);
    KOVIDrwStandard_var standard;
    if (!KOVCheckHandle(component) || !KOVCheckHandle(properties) || !KOVCheckHandle(model) || !KOVCheckHandle(drawn) ||
        Failed(component->GetStandard(standard)) || !KOVCheckHandle(standard))
        return E_UNEXPECTED;

    double x = 0, y = 0;
    component->GetPosition(x, y);
    data.positionX = float(x);
    data.positionY = float(y);
    component->GetOrientationReference(data.orientationReference);
    data.angle = float(component->GetOrientation() * KOVDegreeToRadian);
    model->GetVersion(data.version);

    KOVDrwBlankingMode blanking = KOVBlankingOff;
    auto anchor = KOVDrwAnchorPoint(data.anchorPoint);
    if (!KOVCheckSuccess(properties->GetBlankingMode(blanking)) || !KOVCheckSuccess(properties->GetAnchorPoint(anchor)))
        return E_UNEXPECTED;
    data.anchorPoint = anchor;
    bool isSelectedByBox = true;
    drawn->GetBoxSelection(isSelectedByBox);
    data.blankingMode = isSelectedByBox ? int(blanking) : -1;
    data.followAnnotationScale = GetOwnScaleMode(symbol) == KOVScaleApplied;
    data.mirrorMode = GetOwnMirroring(symbol) - KOVMirroringNone;

    if (Failed(KOVAnnModelToolbox::GetStandardValueFromKey(standard, "Annotation.BlankBackground.AroundValue.Margin",
                                                           data.blankingMargin)))
        data.blankingMargin = 0;
    KOVReadSymbolFrame(component, standard, blanking, data);
    KOVIAnn2DPresentationContext_var context;
    component->Get2DPresentationContext(context);
    if (context) ReadContext(symbol, context, data);
    return ReadPriorities(symbol, data);
}
