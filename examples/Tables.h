#pragma once
#include "KOVDrawingDocument.h"

/// Lists the parts that are fitted to the bush, by the item numbers in the balloons.
void AddPartsList(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet);

/// Fills a sheet with one list as it is, turned into columns, and split in two.
void MakeTableSamples(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet);
