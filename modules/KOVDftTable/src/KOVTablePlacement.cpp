#include "KOVTablePlacement.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDibTolerances.h"
#include "KOVDrwAnnotationVisuData.h"
#include "KOVMathConstant.h"
#include "KOVTableCells.h"
#include "KOVTextPlacement.h"

namespace {

using Transformation = KOVMathTransformation2D;

const KOVMath2x2Matrix MirrorX({-1, 0}, {0, 1}), MirrorY({1, 0}, {0, -1}), HalfTurn({-1, 0}, {0, -1});

Transformation Scale(double x, double y) { return {KOVMath2x2Matrix({x, 0}, {0, y}), KOVMathVector2D()}; }

} // namespace

KOVTablePlacement::KOVTablePlacement(const KOVDrwAnnotationVisuData& data)
    : angle(data.angle), viewAngle(data.viewAngle), scaleX(data.scaleX),
      scaleY(data.scaleY), position{data.positionX, data.positionY}, contextPosition{float(data.contextPositionX),
                                                                                     float(data.contextPositionY)},
      contextMirror(data.contextMirror), contextFolded(data.contextFolded), autoFlip(data.autoFlip),
      version(data.version), anchorPoint(data.anchorPoint)
{
    constexpr int FirstWithScaleMode = 21;
    if (version < FirstWithScaleMode || !data.followAnnotationScale) scale = data.textScale;
}

/// With the anchor at the origin.
Transformation KOVTablePlacement::Turn(const KOV2DBoundingBox& box) const
{
    const int anchor = KOVIsAnchor(anchorPoint) ? anchorPoint : 0;
    Transformation placed(KOVTextPlacement::GetAnchorVector(anchor, box, box.ymax, 0));
    placed = Transformation::Rotation(KOVMathO2D, angle) * placed;
    return scale != 0 ? Scale(scale, scale) * placed : placed;
}

KOVMathVector2D KOVTablePlacement::GetAnchorTranslation(const KOV2DBoundingBox& box) const
{
    return Turn(box).GetVector();
}

Transformation KOVTablePlacement::Place(const KOV2DBoundingBox& box) const
{
    return Transformation(KOVMathVector2D(position.x * scaleX, position.y * scaleY)) * Turn(box);
}

Transformation KOVTablePlacement::ApplyContext(const Transformation& placed) const
{
    Transformation shown = placed;
    if (!contextFolded) {
        if (contextMirror) shown = Scale(1, -1) * shown;
        shown = Transformation::Rotation(KOVMathO2D, viewAngle) * shown;
    }
    return Transformation(KOVMathVector2D(contextPosition.x, contextPosition.y)) * shown;
}

/// Turns a table round in its box, before it is placed, where it would stand upside down or be mirrored.
Transformation KOVTablePlacement::GetAutoFlip(const Transformation& shown, const KOV2DBoundingBox& box) const
{
    if (!autoFlip) return {};
    const KOVMathVector2D x = shown.GetMatrix().GetFirstColumn(), y = shown.GetMatrix().GetSecondColumn();
    KOVMath2x2Matrix flip;
    if (shown.GetMatrix().GetDeterminant() < 0) {
        const double tolerance = GetDibTolerance(DibLength);
        if (x.GetX() < tolerance)
            flip = MirrorX;
        else if (y.GetY() < tolerance)
            flip = MirrorY;
    }
    // A view or symbol that shows the table under its own matrix turns it once more.
    double shownAngle = KOVMathI2D.GetAngleTo(flip * x);
    if (contextFolded) shownAngle += contextMirror ? -viewAngle : viewAngle;
    if (KOVDftAnnotationToolBox::AngleIsOutsideMirrorLimit(float(shownAngle), version, contextMirror))
        flip = HalfTurn * flip;
    if (contextFolded && contextMirror) flip = MirrorY * flip;
    return {flip, KOVMathPoint2D((double(box.xmin) + box.xmax) / 2, (double(box.ymin) + box.ymax) / 2)};
}

Transformation KOVTablePlacement::GetTransformation(const KOV2DBoundingBox& box) const
{
    const Transformation shown = ApplyContext(Place(box));
    return shown * GetAutoFlip(shown, box);
}

Transformation KOVTablePlacement::GetTransformationInContext(const KOV2DBoundingBox& box) const
{
    const Transformation placed = Place(box);
    const Transformation local =
        scaleX != 0 && scaleY != 0 ? Scale(1 / double(scaleX), 1 / double(scaleY)) * placed : placed;
    return local * GetAutoFlip(ApplyContext(placed), box); // turned round as it is shown
}
