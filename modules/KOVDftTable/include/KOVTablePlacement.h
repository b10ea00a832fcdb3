#pragma once
#include "KOV2DGeometry.h"
#include "KOVMathTransformation2D.h"

struct KOVDrwAnnotationVisuData;

/// How a table, which is laid out in its own frame, comes to its place: with its anchor at its position, turned and
/// scaled there, and then as the view or symbol shows it. Angles are radians.
struct KOVTablePlacement {
    KOVTablePlacement() = default;
    explicit KOVTablePlacement(const KOVDrwAnnotationVisuData& data);

    KOVMathTransformation2D GetTransformation(const KOV2DBoundingBox& box) const;
    /// Without what the view or symbol does.
    KOVMathTransformation2D GetTransformationInContext(const KOV2DBoundingBox& box) const;
    /// How far the anchor is moved to come to the origin, turned and scaled as the table is.
    KOVMathVector2D GetAnchorTranslation(const KOV2DBoundingBox& box) const;

    float angle = 0;
    float viewAngle = 0;          ///< of the view or symbol
    float scale = 1;              ///< of the table itself
    float scaleX = 1, scaleY = 1; ///< of the annotation, for its position
    KOVMathPoint2Df position, contextPosition;
    bool contextMirror = false;
    bool contextFolded = false; ///< the view or symbol shows the table under its own matrix
    bool autoFlip = false;      ///< turns a table round that could not be read
    int version = 0;
    int anchorPoint = 1;

private:
    KOVMathTransformation2D Turn(const KOV2DBoundingBox& box) const;
    KOVMathTransformation2D Place(const KOV2DBoundingBox& box) const;
    KOVMathTransformation2D ApplyContext(const KOVMathTransformation2D& placed) const;
    KOVMathTransformation2D GetAutoFlip(const KOVMathTransformation2D& shown, const KOV2DBoundingBox& box) const;
};
