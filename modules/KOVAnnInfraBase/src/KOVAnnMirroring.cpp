#include "KOVAnnMirroring.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnMirrorable.h"
#include "KOVIDft3DViewContext.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"

namespace {

/// How the mirroring of a text is to be changed; the numbers are those of `KOVIAnnMirrorable` and
/// `KOVIDft3DViewContext`.
enum MirrorCase { KeepMirroring = 0, ToNone = 1, ToHorizontal = 2, ToVertical = 3, ToBoth = 4 };

/// A view or symbol in which a text stays legible.
struct View {
    float angle;
    int mirroring = KOVMirroringNone;
    bool mirrored = false;
};

/// What becomes of a text that would be read upside down.
MirrorCase TurnOver(int ownMode, int testedMode, bool viewMirrors)
{
    static constexpr MirrorCase ofText[] = {ToBoth, ToHorizontal, ToVertical, ToNone},
                                ofView[] = {ToVertical, ToHorizontal, ToNone};
    if (!viewMirrors && ownMode >= 0 && ownMode <= 3) return ofText[ownMode];
    if (viewMirrors && testedMode >= 1 && testedMode <= 3) return ofView[testedMode - 1];
    KOVCheckMessage("Invalid values for mirror!");
    return ToBoth;
}

/// In a view that transforms what it shows.
MirrorCase Place(const View& view, bool autoFlip, int reference, int version, int& mirrorMode, float& angle)
{
    float viewAngle = view.angle;
    const bool viewMirrors = view.mirroring != KOVMirroringNone;
    if (reference == 0 || reference == 2)
        angle += !view.mirrored && (!viewMirrors || view.mirroring == KOVMirroringBoth) ? -viewAngle : viewAngle;
    if (!autoFlip) return KeepMirroring;

    const int ownMode = mirrorMode;
    if (viewMirrors || view.mirrored) {
        if (reference == 1) viewAngle = -viewAngle;
        mirrorMode = view.mirrored ? 1 : view.mirroring - 1;
    }
    if (!KOVDftAnnotationToolBox::AngleIsOutsideMirrorLimit(angle + viewAngle, version, mirrorMode))
        return KeepMirroring;
    return TurnOver(ownMode, mirrorMode, viewMirrors);
}

HRESULT GetCaseInSpace(const KOVIAnn2DPresentationContext_var& context, int& mirrorCase)
{
    const KOVIDft3DViewContext_var view = context;
    if (!view) return E_FAIL;
    int type = 0;
    const HRESULT result = view->Get3DType(type);
    if (Failed(result)) return result;
    const bool known = type >= ToNone && type <= ToBoth;
    if (!known) KOVCheckMessage("Invalid values for KOVDft3DContext!");
    mirrorCase = known ? type : ToNone;
    return S_OK;
}

int Apply(int mirrorCase, bool flippedByView, int reference, int mirrorMode)
{
    static constexpr int modes[] = {0, 0, 2, 1, 3};
    if (mirrorCase < KeepMirroring || mirrorCase > ToBoth) {
        KOVCheckMessage("Invalid mirror mode!");
        return mirrorMode;
    }
    if (!flippedByView) return mirrorCase == KeepMirroring ? mirrorMode : modes[mirrorCase];
    if (mirrorCase == ToBoth) return reference == 1 ? 2 : 1;
    return mirrorCase == KeepMirroring ? 1 : mirrorMode;
}

} // namespace

HRESULT KOVComputeMirrorAndAngle(const KOVIDrwText_var& text, bool autoFlip, int mirrorMode, float angle, int reference,
                                 float viewAngle, int version, int& drawnMirrorMode, float& drawnAngle)
{
    drawnMirrorMode = mirrorMode;
    drawnAngle = angle;
    KOVIAnn2DPresentationContext_var context;
    if (text) text->Get2DPresentationContext(context);
    if (!context) return E_FAIL;

    View view{viewAngle};
    context->IsMirrored(view.mirrored);
    const KOVIAnnMirrorable_var mirrorable = text;
    int mirrorCase = mirrorable ? mirrorable->GetMirrorCase() : KeepMirroring;
    HRESULT result = S_OK;
    if (mirrorCase == KeepMirroring) {
        double scaleX = 1, scaleY = 1;
        if (KOVDrwAnnToolbox::GetScaleForAnnotation(text.GetObject(), scaleX, scaleY) != S_OK) {
            result = GetCaseInSpace(context, mirrorCase);
        } else if (context->IsInheritedTransformation() == 1) {
            KOVDrwMirroringDefinition mirroring = KOVMirroringNone;
            if (const KOVIDrwTextProperties_var properties = context) properties->GetMirroring(mirroring);
            view.mirroring = mirroring;
            mirrorCase = Place(view, autoFlip, reference, version, drawnMirrorMode, drawnAngle);
        }
    }
    drawnMirrorMode = Apply(mirrorCase, view.mirrored && autoFlip, reference, drawnMirrorMode);
    return result;
}
