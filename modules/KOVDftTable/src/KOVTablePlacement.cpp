/*
 * Computes where a table is drawn from its box, angle, scale and anchor. Turn builds the part that
 * depends on the table alone, and the public methods either return its translation or pass the
 * result on to Show or ShowInContext for the view or the context.
 */
#include "KOVTablePlacement.h"
#include "KOVAnnotVersions.h"
#include "KOVDrwAnnotationVisuData.h"
#include "KOVMathConstant.h"
#include "KOVTableCells.h"
#include "KOVTextPlacement.h"

KOVTablePlacement::KOVTablePlacement(const KOVDrwAnnotationVisuData& data)
    : KOVAnnPlacement{data.viewAngle,
                      data.scaleX,
                      data.scaleY,
                      {data.positionX, data.positionY},
                      {float(data.contextPositionX), float(data.contextPositionY)},
                      data.contextMirror,
                      data.contextFolded,
                      data.autoFlip,
                      data.version},
      angle(data.angle), anchorPoint(data.anchorPoint)
{
    // Older versions, and tables that do not follow the annotation scale, replace the scale chosen
    // by the base with the text scale.
    if (version < KOVSince::TableScaleMode || !data.followAnnotationScale) scale = data.textScale;
}

/// With the anchor at the origin.
KOVMathTransformation2D KOVTablePlacement::Turn(const KOV2DBoundingBox& box) const
{
    const int anchor = KOVIsAnchor(anchorPoint) ? anchorPoint : 0;
    Transformation turned(KOVTextPlacement::GetAnchorVector(anchor, box, box.ymax, 0));
    // The anchor is shifted to the origin first, so that rotation and scaling leave it in place.
    turned = Transformation::Rotation(KOVMathO2D, angle) * turned;
    // A zero scale is skipped, as it would collapse the table into a point.
    return scale != 0 ? Scale(scale, scale) * turned : turned;
}

KOVMathVector2D KOVTablePlacement::GetAnchorTranslation(const KOV2DBoundingBox& box) const
{
    return Turn(box).GetVector();
}

KOVMathTransformation2D KOVTablePlacement::GetTransformation(const KOV2DBoundingBox& box) const
{
    return Show(Turn(box), box);
}

KOVMathTransformation2D KOVTablePlacement::GetTransformationInContext(const KOV2DBoundingBox& box) const
{
    return ShowInContext(Turn(box), box);
}
