#pragma once
#include "KOVDrawingDocument.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIDftTextProperties.h"
#include "Notes.h"

/// A symbol with a copy of what another one shows, or an empty one. The origin of its content lies at the place.
KOVIAnn2DSymbol_var PlaceSymbol(const KOVISpecObject_var& view, const KOVMathPoint2D& place,
                                const KOVBaseUnknown_var& reference = nullptr);

/// A small text that belongs to a symbol: it is turned and enlarged with it.
KOVIDftTextProperties_var WriteInSymbol(const KOVISpecObject_var& content, const KOVMathPoint2D& place,
                                        const char* string);

/// Puts signs for surface textures on the bush, as symbols made of lines and texts.
void AddSigns(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet, const BushViews& views);
