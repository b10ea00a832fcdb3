#pragma once
#include "KOVAnnPlacement.h"
#include "KOVDrwTextDefinitions.h"

/// How a text, which is laid out in its own frame, comes to its place: mirrored, with its anchor at its position,
/// scaled and turned there, and then as the view or symbol shows it. Angles are radians.
struct KOVTextPlacement : KOVAnnPlacement {
    float textAngle = 0;
    float otherAngle = 0; ///< added for the orientation references 0 and 2
    float textScale = 1;  ///< 0 selects the scales along the axes
    float fixedWidthScale = 0, fixedHeightScale = 0;
    float otherScale = 1;
    int orientationReference = 0;
    int mirrorMode = 0; ///< 1 upside down, 2 from right to left, 3 both
    int anchorPoint = KOVAnchorTopLeft;

    /// What the anchor lies on, in the frame of the text.
    struct Box {
        KOV2DBoundingBox box;
        float mirrorY = 0;      ///< height that a mirror leaves in place
        KOVMathVector2D anchor; ///< the translation that brings the anchor to the origin
    };
    KOVMathTransformation2D GetTransformation(const Box& box) const;
    /// Without what the view or symbol does.
    KOVMathTransformation2D GetTransformationInContext(const Box& box) const;

    /// The translation that brings an anchor point of a box to the origin. The first line may reach up to another
    /// height than the box; the last baseline lies `base` below the bottom that counts for the anchor.
    static KOVMathVector2D GetAnchorVector(int anchorPoint, const KOV2DBoundingBox& box, float top, float base);

private:
    KOVMathTransformation2D Turn(const Box& box) const;
};
