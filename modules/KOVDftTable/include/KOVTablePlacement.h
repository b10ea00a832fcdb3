#pragma once
#include "KOVAnnPlacement.h"

struct KOVDrwAnnotationVisuData;

/// How a table, which is laid out in its own frame, comes to its place: with its anchor at its position, turned and
/// scaled there, and then as the view or symbol shows it. Angles are radians.
struct KOVTablePlacement : KOVAnnPlacement {
    KOVTablePlacement() = default;
    explicit KOVTablePlacement(const KOVDrwAnnotationVisuData& data);

    KOVMathTransformation2D GetTransformation(const KOV2DBoundingBox& box) const;
    /// Without what the view or symbol does.
    KOVMathTransformation2D GetTransformationInContext(const KOV2DBoundingBox& box) const;
    /// How far the anchor is moved to come to the origin, turned and scaled as the table is.
    KOVMathVector2D GetAnchorTranslation(const KOV2DBoundingBox& box) const;

    float angle = 0;
    float scale = 1; ///< of the table itself
    int anchorPoint = 1;

private:
    KOVMathTransformation2D Turn(const KOV2DBoundingBox& box) const;
};
