#include "KOVAnnMirroring.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnMirrorable.h"
#include "KOVIDft3DViewContext.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include "KOVSheetView.h"

namespace {

/// How the mirroring of a text is to be changed; the numbers are those of `KOVIAnnMirrorable` and
/// `KOVIDft3DViewContext`.
enum MirrorCase { KeepMirroring = 0, ToNone = 1, ToHorizontal = 2, ToVertical = 3, ToBoth = 4 };

/// What becomes of a text that would be read upside down: half a turn.
int TurnOver(int mode)
{
    if (mode >= 0 && mode <= 3) return mode ^ 3;
    KOVCheckMessage("Invalid values for mirror!");
    return 3;
}

/// In a view that transforms what it shows. Letters are mirrored as what they lie in is, and so are seen as they
/// should.
void Place(const KOVSheetView& view, bool autoFlip, int reference, int version, int& mirrorMode, float& angle)
{
    angle = float(view.GetAngleHere(angle, reference));
    if (!autoFlip) return;
    if (view.mirroring != 0) mirrorMode = view.mirroring;
    const double seen = view.GetAngleOnSheet(angle);
    if (KOVDftAnnotationToolBox::AngleIsOutsideMirrorLimit(float(view.IsFromBehind() ? -seen : seen), version,
                                                           mirrorMode))
        mirrorMode = TurnOver(mirrorMode);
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

/// The mirroring that a case stands for; in a mirrored view some leave a text that is to stay legible as it is.
int Apply(int mirrorCase, bool flippedByView, int reference, int mirrorMode)
{
    static constexpr int modes[] = {0, 0, 2, 1, 3};
    if (mirrorCase < KeepMirroring || mirrorCase > ToBoth) {
        KOVCheckMessage("Invalid mirror mode!");
        return mirrorMode;
    }
    if (mirrorCase == KeepMirroring) return mirrorMode;
    if (!flippedByView) return modes[mirrorCase];
    return mirrorCase != ToBoth ? mirrorMode : reference == 1 ? 2 : 1;
}

/// The value of a dimension is placed and turned with that.
bool BelongsToDimension(const KOVIDrwPrivateText_var& text)
{
    int owner = KOVTextOwnerNone;
    return text && Succeeded(text->GetOwnerType(owner)) && owner == KOVTextOwnerDimension;
}

} // namespace

HRESULT KOVComputeMirrorAndAngle(const KOVIDrwText_var& text, bool autoFlip, int mirrorMode, float angle, int reference,
                                 int version, int& drawnMirrorMode, float& drawnAngle)
{
    drawnMirrorMode = mirrorMode;
    drawnAngle = angle;
    KOVIAnn2DPresentationContext_var context;
    if (text) text->Get2DPresentationContext(context);
    if (!context) return E_FAIL;

    bool isMirrored = false;
    context->IsMirrored(isMirrored);
    const KOVIAnnMirrorable_var mirrorable = text;
    int mirrorCase = mirrorable ? mirrorable->GetMirrorCase() : KeepMirroring;
    HRESULT result = S_OK;
    if (mirrorCase == KeepMirroring) {
        double scaleX = 1, scaleY = 1;
        if (KOVDrwAnnToolbox::GetScaleForAnnotation(text.GetObject(), scaleX, scaleY) != S_OK) {
            result = GetCaseInSpace(context, mirrorCase);
        } else if (context->IsInheritedTransformation() == 1) {
            KOVSheetView view = KOVGetSheetView(text);
            if (BelongsToDimension(text)) view.angle = view.uprightAngle = 0;
            Place(view, autoFlip, reference, version, drawnMirrorMode, drawnAngle);
        }
    }
    drawnMirrorMode = Apply(mirrorCase, isMirrored && autoFlip, reference, drawnMirrorMode);
    return result;
}
