#include "KOVAnnLeaderOwner.h"
#include "KOVAnnMirroring.h"
#include "KOVAnnModelToolbox.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwText.h"
#include "KOVIVisProperties.h"
#include "KOVMathConstant.h"
#include "KOVMathTransformation2D.h"

double KOVGetViewAngle(const KOVBaseUnknown_var& annotation)
{
    KOVIAnn2DPresentationContext_var context;
    KOVAnnModelToolbox::Get2DPresentationContext(annotation.GetObject(), context);
    double angle = 0;
    if (context) context->GetAngle(angle);
    return angle;
}

std::optional<double> KOVGetAngleInView(const KOVIDrwAnnotationComponent_var& annotation, int reference)
{
    const double angle = annotation->GetOrientation() * KOVDegreeToRadian;
    switch (reference) {
    case 0:
    case 2:
        return angle - KOVGetViewAngle(annotation);
    case 1:
        return angle;
    default:
        return {};
    }
}

KOVMathVector2D KOVTurnToView(const KOVIDrwAnnotationComponent_var& annotation, KOVMathVector2D direction)
{
    if (!annotation) return direction;
    int reference = 1;
    annotation->GetOrientationReference(reference);
    const KOVIDrwText_var text = annotation;
    if (!text) return KOVMath2x2Matrix::Rotation(KOVGetAngleInView(annotation, reference).value_or(0)) * direction;

    int autoFlip = 0, mirrorMode = 0, version = 0;
    text->GetGlobalParameter(SettingAutoFlip, autoFlip);
    text->GetGlobalParameter(SettingMirroring, mirrorMode);
    text->GetGlobalParameter(SettingAnnotationVersion, version);
    float angle = float(text->GetOrientation() * KOVDegreeToRadian);
    KOVComputeMirrorAndAngle(text, autoFlip != 0, mirrorMode, angle, reference, float(KOVGetViewAngle(text)), version,
                             mirrorMode, angle);
    const bool turnedAround = mirrorMode == 2 || mirrorMode == 3;
    return KOVMath2x2Matrix::Rotation(angle) * (turnedAround ? -direction : direction);
}

int KOVChooseAnchorPoint(const KOVIDrwEltWithLeader_var& element, const KOVMathPoint2D& lastPoint, bool toDrawInSpace)
{
    KOVListValKOVMathPoint2D anchors;
    KOVRawCollint available;
    element->GetLeaderAnchorPoints(anchors, available);
    int nearest = 0;
    double distance = HUGE_VAL;
    for (int i = 1; i <= anchors.Size(); ++i) {
        const double way = anchors[i].DistanceTo(lastPoint);
        if (toDrawInSpace ? way >= distance || available.GetAt(i) != 1 : way > distance) continue;
        distance = way;
        nearest = i;
    }
    return nearest;
}

void KOVGiveLook(const KOVBaseUnknown_var& annotation, const KOVBaseUnknown_var& leader)
{
    const KOVIVisProperties_var source = annotation, target = leader;
    if (!source || !target) return;
    for (const KOVGeometryType geometryType : {KOVGeometryNone, KOVGeometryLine}) {
        KOVVisPropertiesValues values;
        if (Succeeded(source->GetPropertiesAtt(values, KOVVPAllLineProperties, geometryType, 0, 1)))
            target->SetPropertiesAtt(values, KOVVPAllLineProperties, geometryType, 0, 0);
    }
}
