#pragma once
#include "KOVDibTolerances.h"
#include "KOVDrwFrameData.h"
#include "KOVDrwTextDefinitions.h"

/// Everything that the representation of an annotation needs to know of its feature, its standard and the view or
/// symbol that shows it, so that it never asks the model.
struct KOVDrwAnnotationVisuData {
    KOVDrwFrameData frameData; ///< around the annotation as a whole; that of a text is its `textFrameData`

    float angle = 0;     ///< radians, with what its mirror adds
    float viewAngle = 0; ///< of the view or symbol, in radians; 0 once it is part of `angle`
    float textScale = 1;
    // One over the scale of the annotation, for a text that keeps its size; 0 for one that follows it.
    float inverseScaleX = 0;
    float inverseScaleY = 0;
    // Scales of the text along its own axes, in place of `textScale` where neither is 0.
    float fixedScaleX = 0;
    float fixedScaleY = 0;
    // Scales of the annotation, which its position is multiplied by.
    float scaleX = 1;
    float scaleY = 1;
    float positionX = 0;
    float positionY = 0;
    double blankingMargin = 0; ///< around the value, from the standard
    int orientationReference = 0;
    bool followAnnotationScale = false;
    int mirrorMode = 0; ///< 1 upside down, 2 from right to left, 3 both

    // What an application says of the annotation, and the colour for it.
    int statusKind = 0;
    int statusRed = 0;
    int statusGreen = 0;
    int statusBlue = 0;

    bool contextMirror = false;
    bool contextFolded = true; ///< the angle and the mirror of the view or symbol are part of those above
    KOVDftTextBoxDisplay textBoxDisplay = KOVShowValue;
    int version = 0; ///< of the annotation
    KOVYubScale scaleKind = KOVYubNormalScale;
    bool okForUDL = false;
    int blankingMode = 1; ///< that of the text plus one; 0 in the cell of a table
    int anchorPoint = KOVAnchorTopLeft;
    bool ttcLinking = false;
    bool autoFlip = false;
    double contextPositionX = 0;
    double contextPositionY = 0;

    int visuPriority = 12;
    int backPriority = 11;
    int frontPriority = 13;
    int minPriority = 3;
    int zBufferMode = 0;
};
