#pragma once
#include "KOVDrawingDocument.h"
#include "KOVIAnn2DSymbol.h"
#include "Notes.h"

/// A symbol with a copy of what another one shows, or an empty one. The origin of its content lies at the place.
KOVIAnn2DSymbol_var PlaceSymbol(const KOVISpecObject_var& view, const KOVMathPoint2D& place,
                                const KOVBaseUnknown_var& reference = nullptr);

/// Puts signs for surface textures on the bush, as symbols made of lines and texts.
void AddSigns(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet, const BushViews& views);
