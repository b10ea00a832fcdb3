#pragma once
#include "KOVDrawingDocument.h"
#include "Notes.h"

/// Marks in the views what is checked on the bush, with symbols that another document defines, and puts a table above
/// the title block that says what they mean and how many there are in each view.
void AddLegend(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet, const BushViews& views);
