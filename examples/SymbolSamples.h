#pragma once
#include "KOVDrawingDocument.h"

/// Fills a sheet with one symbol, of lines, a text and an arrow, placed in every way and inside others, in a view of
/// scale 1 and in one of scale 2.
void MakeSymbolSamples(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet);
