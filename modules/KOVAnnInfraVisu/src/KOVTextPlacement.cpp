/*
 * Builds the transformation that places a text. Turn mirrors the box, moves it by its anchor,
 * scales it and rotates it, and both GetTransformation variants pass that result on, differing
 * only in the final Show or ShowInContext step. GetAnchorVector computes the offset from an anchor
 * point of a box to the origin.
 */
#include "KOVTextPlacement.h"
#include "KOVMathConstant.h"

KOVMathVector2D KOVTextPlacement::GetAnchorVector(int anchorPoint, const KOV2DBoundingBox& box, float top, float base)
{
    const int type = anchorPoint / 10 * 10, number = anchorPoint % 10;
    // Codes out of range, and multiples of ten, which name no point, give the unit vector along x.
    if (anchorPoint < 1 || type > KOVAnchorTypeFrameAndOrigin || number == 0) return {1, 0};
    enum { First, Middle, Last }; // left to right, top to bottom
    // Numbers run down each column: 6 gives column 1 and row 2, the middle of the bottom edge.
    const int column = (number - 1) / 3, row = (number - 1) % 3;
    const float x[] = {box.xmin, (box.xmin + box.xmax) / 2, box.xmax};
    const float y[] = {top, (box.ymin - base + top) / 2, box.ymin - base};
    const bool middleIsOrigin = type == KOVAnchorTypeFrameAndOrigin;
    return {column == Middle && middleIsOrigin ? 0 : -x[column], row == Middle && middleIsOrigin ? 0 : -y[row]};
}

/// With the anchor at the origin.
KOVMathTransformation2D KOVTextPlacement::Turn(const Box& box) const
{
    Transformation turned;
    if (mirrorMode > 0) {
        const KOVMathPoint2D centre((double(box.box.xmin) + box.box.xmax) / 2, box.mirrorY);
        const bool vertically = mirrorMode == 1 || mirrorMode == 3, horizontally = mirrorMode == 2 || mirrorMode == 3;
        turned = {KOVMath2x2Matrix({horizontally ? -1. : 1, 0}, {0, vertically ? -1. : 1}), centre};
    }
    turned = Transformation(box.anchor) * turned;
    // A textScale of 0 hands over to the fixed scales, where otherScale counts only if both are
    // equal.
    if (const double scale = double(textScale) * otherScale; scale != 0)
        turned = Scale(scale, scale) * turned;
    else if (textScale == 0 && fixedWidthScale == fixedHeightScale)
        turned = Scale(fixedWidthScale * otherScale, fixedWidthScale * otherScale) * turned;
    else if (textScale == 0)
        turned = Scale(fixedWidthScale, fixedHeightScale) * turned;
    // Rotation is applied last, so unequal width and height scales act along the text's own axes.
    const double angle = textAngle + (orientationReference == 0 || orientationReference == 2 ? otherAngle : 0);
    return angle != 0 ? Transformation::Rotation(KOVMathO2D, angle) * turned : turned;
}

KOVMathTransformation2D KOVTextPlacement::GetTransformation(const Box& box) const { return Show(Turn(box), box.box); }

KOVMathTransformation2D KOVTextPlacement::GetTransformationInContext(const Box& box) const
{
    return ShowInContext(Turn(box), box.box);
}
