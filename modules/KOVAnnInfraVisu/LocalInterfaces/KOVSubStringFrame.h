#pragma once
#include "KOV2DGeometry.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVGraphicPrimitive.h"
#include <vector>

// Frames around some characters of a text. Shapes are those of KOVDrwFrameType, which here have other proportions than
// around a whole text.

struct KOVSubStringMargins {
    float left = 0, right = 0;
};

/// The room beside the characters that a frame needs. `height` is that of the framed line.
KOVSubStringMargins KOVGetSubStringMargins(KOVDrwFrameType shape, float height, int annotationVersion);

struct KOVSubStringFramePart {
    KOVGraphicPrimitive_var primitive;
    bool isDashed = false;
};
/// Nothing for a shape that only whole texts have. `margin` is the room beside the
/// characters, which the point of a flag takes up.
std::vector<KOVSubStringFramePart> KOVDrawSubStringFrame(KOVDrwFrameType shape, const KOV2DBoundingBox& box,
                                                         float margin);
