#include "KOVTextPlacement.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDibTolerances.h"
#include "KOVMathConstant.h"

namespace {

using Transformation = KOVMathTransformation2D;

Transformation Scale(double x, double y) { return {KOVMath2x2Matrix({x, 0}, {0, y}), KOVMathVector2D()}; }

KOVMathPoint2D GetMiddle(const KOV2DBoundingBox& box)
{
    return {(double(box.xmin) + box.xmax) / 2, (double(box.ymin) + box.ymax) / 2};
}

} // namespace

KOVMathVector2D KOVTextPlacement::GetAnchorVector(int anchorPoint, const KOV2DBoundingBox& box, float top, float base)
{
    const int type = anchorPoint / 10 * 10, number = anchorPoint % 10;
    if (anchorPoint < 1 || type > KOVAnchorTypeFrameAndOrigin || number == 0) return {1, 0};
    enum { First, Middle, Last }; // left to right, top to bottom
    const int column = (number - 1) / 3, row = (number - 1) % 3;
    const float x[] = {box.xmin, (box.xmin + box.xmax) / 2, box.xmax};
    const float y[] = {top, (box.ymin - base + top) / 2, box.ymin - base};
    const bool middleIsOrigin = type == KOVAnchorTypeFrameAndOrigin;
    return {column == Middle && middleIsOrigin ? 0 : -x[column], row == Middle && middleIsOrigin ? 0 : -y[row]};
}

/// To the place of the annotation in its view or symbol.
Transformation KOVTextPlacement::Place(const Box& box) const
{
    Transformation placed;
    if (mirrorMode > 0) {
        const KOVMathPoint2D centre(GetMiddle(box.box).GetX(), box.mirrorY);
        const bool vertically = mirrorMode == 1 || mirrorMode == 3, horizontally = mirrorMode == 2 || mirrorMode == 3;
        placed = {KOVMath2x2Matrix({horizontally ? -1. : 1, 0}, {0, vertically ? -1. : 1}), centre};
    }
    placed = Transformation(box.anchor) * placed;
    if (const double scale = double(textScale) * otherScale; scale != 0)
        placed = Scale(scale, scale) * placed;
    else if (textScale == 0 && fixedWidthScale == fixedHeightScale)
        placed = Scale(fixedWidthScale * otherScale, fixedWidthScale * otherScale) * placed;
    else if (textScale == 0)
        placed = Scale(fixedWidthScale, fixedHeightScale) * placed;
    const double angle = textAngle + (orientationReference == 0 || orientationReference == 2 ? otherAngle : 0);
    if (angle != 0) placed = Transformation::Rotation(KOVMathO2D, angle) * placed;
    return Transformation(KOVMathVector2D(position.x * scaleX, position.y * scaleY)) * placed;
}

Transformation KOVTextPlacement::ApplyContext(const Transformation& placed) const
{
    Transformation shown = placed;
    if (contextMirror) shown = Scale(1, -1) * shown;
    if (viewAngle != 0) shown = Transformation::Rotation(KOVMathO2D, viewAngle) * shown;
    return Transformation(KOVMathVector2D(contextPosition.x, contextPosition.y)) * shown;
}

/// Turns a text round in its box, before it is placed, where it would stand upside down or be mirrored.
Transformation KOVTextPlacement::GetAutoFlip(const Transformation& placed, const KOV2DBoundingBox& box) const
{
    if (!autoFlip) return {};
    const KOVMathVector2D x = placed.GetMatrix().GetFirstColumn(), y = placed.GetMatrix().GetSecondColumn();
    KOVMath2x2Matrix flip;
    if (placed.GetMatrix().GetDeterminant() < 0) {
        const double tolerance = GetDibTolerance(DibLength);
        if (x.GetX() < tolerance)
            flip = KOVMath2x2Matrix({-1, 0}, {0, 1});
        else if (y.GetY() < tolerance)
            flip = KOVMath2x2Matrix({1, 0}, {0, -1});
    }
    const auto angle = float(KOVMathI2D.GetAngleTo(flip * x));
    if (KOVDftAnnotationToolBox::AngleIsOutsideMirrorLimit(angle, version, contextMirror))
        flip = KOVMath2x2Matrix({-1, 0}, {0, -1}) * flip;
    return {flip, GetMiddle(box)};
}

Transformation KOVTextPlacement::GetTransformation(const Box& box) const
{
    const Transformation shown = ApplyContext(Place(box));
    return shown * GetAutoFlip(shown, box.box);
}

Transformation KOVTextPlacement::GetTransformationInContext(const Box& box) const
{
    Transformation placed = Place(box);
    if (scaleX != 0 && scaleY != 0) placed = Scale(1 / double(scaleX), 1 / double(scaleY)) * placed;
    return placed * GetAutoFlip(ApplyContext(placed), box.box);
}
