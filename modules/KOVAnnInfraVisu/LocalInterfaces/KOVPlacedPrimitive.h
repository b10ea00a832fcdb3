#pragma once
#include "KOVGraphicPrimitive.h"

/// A primitive moved, or turned by half a turn; any other matrix is reported, and only moves it. Null for a kind that
/// texts aren't made of.
KOVGraphicPrimitive_var KOVPlacePrimitive(const KOVGraphicPrimitive_var& primitive, const KOV3x3Matrix& matrix);

inline KOV2DBoundingBox KOVGrowBox(const KOV2DBoundingBox& box, float margin)
{
    return {box.xmin - margin, box.xmax + margin, box.ymin - margin, box.ymax + margin};
}
