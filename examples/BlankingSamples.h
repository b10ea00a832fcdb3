#pragma once
#include "KOVRep.h"

/// Shapes on a hatched ground that each clear a margin around themselves, as annotations do. Millimetres; the corner is
/// the lower left one.
KOV2DRep_var MakeBlankingSamples(KOVMathPoint2Df corner);
