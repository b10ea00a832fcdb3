#pragma once
#include "KOVDrwTextDefinitions.h"
#include "KOVGraphicAttributeSet.h"

/// Everything that the drawing of a frame needs besides the box that it goes around. Lengths are in the units of the
/// text's own frame.
struct KOVDrwFrameData {
    // Sizes of a fixed frame, from the drafting standard.
    double fixedLength = 10;
    double fixedHeight = 10;
    double fixedRadius = 10;
    double fixedOffset = 10; ///< point of a flag, slant of a parallelogram, width of a ring
    double verticalMargin = 10;
    double horizontalMargin = 10;
    int datumStandard = 0;     ///< 1 ANSI, 2 ANSI with datum mode 1, 3 JIS, 0 any other
    int behavior = 1;          ///< as the standard's definition of a fixed frame has it
    int frameBlankingMode = 0; ///< 0 hides nothing; 1 to 3 how, negative for the plain outline without offset
    KOVDrwFrameType frameType = KOVFrameNone;
    bool fill = false;
    double blankingOffset = 0; ///< from the outline to the edge of what is hidden
    int annotationVersion = 0;
    int outlinePriority = 12;
    int behindPriority = 11;
    int lowestPriority = 3;
    int useExplicitBox = 0; ///< 1 draws the frame around the explicit box, 2 only ties the leaders to it
    float explicitXMin = 0;
    float explicitXMax = 0;
    float explicitYMin = 0;
    float explicitYMax = 0;
    KOVGraphicAttributeSet outlineAttributes;
    KOVGraphicAttributeSet fillAttributes;
};
