#include "KOVAnnLeaderOwner.h"
#include "KOVAnnModelToolbox.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIVisProperties.h"
#include "KOVMathConstant.h"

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
