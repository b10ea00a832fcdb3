/*
 * Works out the transformation that shows an annotation. Place puts the turned annotation at its
 * scaled position, ApplyContext adds what the context does to it, and GetAutoFlip judges that
 * result to turn the annotation within its own box. Show and ShowInContext multiply the flip in on
 * the right, so it acts on the annotation before everything else.
 */
#include "KOVAnnPlacement.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDibTolerances.h"
#include "KOVMathConstant.h"

namespace {

const KOVMath2x2Matrix MirrorX({-1, 0}, {0, 1}), MirrorY({1, 0}, {0, -1}), HalfTurn({-1, 0}, {0, -1});

} // namespace

KOVMathTransformation2D KOVAnnPlacement::Place(const Transformation& turned) const
{
    // The scale moves only the position; the turned annotation keeps its size.
    return Transformation(KOVMathVector2D(position.x * scaleX, position.y * scaleY)) * turned;
}

KOVMathTransformation2D KOVAnnPlacement::ApplyContext(const Transformation& placed) const
{
    Transformation shown = placed;
    // A folded context leaves out mirror and rotation here, and GetAutoFlip allows for them in its
    // angle instead. Otherwise the mirror comes before the rotation.
    if (!contextFolded) {
        if (contextMirror) shown = Scale(1, -1) * shown;
        if (viewAngle != 0) shown = Transformation::Rotation(KOVMathO2D, viewAngle) * shown;
    }
    return Transformation(KOVMathVector2D(contextPosition.x, contextPosition.y)) * shown;
}

/// Turns an annotation round in its box, before it is placed, where it would stand upside down or be mirrored.
KOVMathTransformation2D KOVAnnPlacement::GetAutoFlip(const Transformation& shown, const KOV2DBoundingBox& box) const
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
    // A view or symbol that shows the annotation under its own matrix turns it once more.
    double angle = KOVMathI2D.GetAngleTo(flip * x);
    if (contextFolded) angle += contextMirror ? -viewAngle : viewAngle;
    if (KOVDftAnnotationToolBox::AngleIsOutsideMirrorLimit(float(angle), version, contextMirror))
        flip = HalfTurn * flip;
    if (contextFolded && contextMirror) flip = MirrorY * flip;
    return {flip, KOVMathPoint2D((double(box.xmin) + box.xmax) / 2, (double(box.ymin) + box.ymax) / 2)};
}

KOVMathTransformation2D KOVAnnPlacement::Show(const Transformation& turned, const KOV2DBoundingBox& box) const
{
    const Transformation shown = ApplyContext(Place(turned));
    return shown * GetAutoFlip(shown, box);
}

KOVMathTransformation2D KOVAnnPlacement::ShowInContext(const Transformation& turned, const KOV2DBoundingBox& box) const
{
    Transformation placed = Place(turned);
    // Dividing by the scale restores the plain position and resizes the annotation: position 10
    // with scale 2 is placed at 20 and returns to 10, at half the size. A zero scale skips the
    // division.
    if (scaleX != 0 && scaleY != 0) placed = Scale(1 / double(scaleX), 1 / double(scaleY)) * placed;
    // The flip is judged with the context applied, but the result leaves the context out.
    return placed * GetAutoFlip(ApplyContext(placed), box);
}
