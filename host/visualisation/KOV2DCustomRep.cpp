/*
 * Joins the boxes of the primitives into that of the representation; a line representation does so
 * as soon as it is built.
 */
#include "KOV2DCustomRep.h"

void KOV2DCustomRep::ComputeBoundingElement()
{
    KOV2DBoundingBox box;
    for (const Drawn& drawn : primitives_) box.Join(drawn.primitive->GetBox());
    SetBoundingElement(box);
}

KOV2DLineRep::KOV2DLineRep(const float* points, int count, int kind, const KOVGraphicAttributeSet& attributes)
{
    AddGP(new KOV2DLineGP(points, count, kind), attributes);
    SetGraphicAttributeSet(attributes);
    ComputeBoundingElement();
}
