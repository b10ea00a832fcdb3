#pragma once
#include "KOVMath2D.h"
#include "KOVRep.h"

KOV_DECLARE_HANDLE(KOVISpecObject);

/// What a dimension shows: its value, with a text before and one after it.
struct DimensionValue {
    const char *before, *value, *after;
};

/// A dimension between two points of a view, measured in a direction. Its line runs so many millimetres of the sheet to
/// the left of the first point. It is put into the view; the texts, which belong to the dimension and not to the view,
/// are answered as they lie on the sheet.
KOV2DRep_var DrawDimension(const KOVISpecObject_var& view, const KOVMathPoint2D& from, const KOVMathPoint2D& to,
                           const KOVMathVector2D& along, double distance, const DimensionValue& value);
