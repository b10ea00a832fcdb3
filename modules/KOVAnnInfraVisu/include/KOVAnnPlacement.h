#pragma once
#include "KOV2DGeometry.h"
#include "KOVMathTransformation2D.h"

/// How a text or table, which is laid out in its own frame, comes to its position, and how the view or symbol shows it
/// there. Angles are radians.
struct KOVAnnPlacement {
    float viewAngle = 0;          ///< of the view or symbol
    float scaleX = 1, scaleY = 1; ///< of the annotation, for its position
    KOVMathPoint2Df position, contextPosition;
    bool contextMirror = false;
    bool contextFolded = false; ///< the view or symbol shows the annotation under its own matrix
    bool autoFlip = false;      ///< turns an annotation round that could not be read
    int version = 0;

protected:
    using Transformation = KOVMathTransformation2D;
    static Transformation Scale(double x, double y) { return {KOVMath2x2Matrix({x, 0}, {0, y}), KOVMathVector2D()}; }

    /// `turned` brings the anchor to the origin, where the annotation is scaled and turned.
    Transformation Show(const Transformation& turned, const KOV2DBoundingBox& box) const;
    /// Without what the view or symbol does, but turned round as it is shown there.
    Transformation ShowInContext(const Transformation& turned, const KOV2DBoundingBox& box) const;

private:
    Transformation Place(const Transformation& turned) const;
    Transformation ApplyContext(const Transformation& placed) const;
    Transformation GetAutoFlip(const Transformation& shown, const KOV2DBoundingBox& box) const;
};
