#include "KOVAnnLeaderOwner.h"
#include "KOVBinding.h"
#include "KOVIAnnDrawnUnits.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwTextProperties.h"
#include "KOVSheetView.h"

namespace {

/// Annotations keep their size on the sheet, unless they are told to follow the scale of what they lie in.
class KOVEAnnDrawnUnits : public KOVIAnnDrawnUnits {
public:
    using KOVIAnnDrawnUnits::KOVIAnnDrawnUnits;
    KOVMath2x2Matrix GetDrawnUnits() override
    {
        const KOVIDrwAnnotationComponent_var annotation(this);
        int reference = 1;
        annotation->GetOrientationReference(reference);
        const auto turned = KOVMath2x2Matrix::Rotation(KOVGetAngleInView(annotation, reference).value_or(0));
        KOVDrwScaleMode mode = KOVScaleNotApplied;
        if (const KOVIDrwTextProperties_var properties = annotation) properties->GetScaleMode(mode);
        const double scale = mode == KOVScaleApplied ? 1 : KOVGetSheetView(annotation).GetScale();
        return scale > 0 ? turned * KOVMath2x2Matrix({1 / scale, 0}, {0, 1 / scale}) : turned;
    }
};

} // namespace

KOV_BOA(KOVIAnnDrawnUnits, KOVEAnnDrawnUnits, "DrwAnnotationComponent")
