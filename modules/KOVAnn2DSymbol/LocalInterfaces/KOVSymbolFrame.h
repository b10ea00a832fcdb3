#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIVisProperties);

/// Colour, line type and width of the frame of a symbol, by `KOVGeometryLine`; null when it has no frame.
KOVIVisProperties_var KOVGetFrameLines(KOVBaseUnknown* symbol);
