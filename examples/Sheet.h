#pragma once
#include "KOVDrawingDocument.h"

class KOVMathPoint2D;

/// Puts a frame with a title block around a sheet of that size. Its fields are named at the sides, so that a place can
/// be told: "C4".
void AddSheetFrame(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet, double width, double height);

/// Shows a note that stands with the model at a point of the sheet.
void ShowModelNote(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet, const KOVMathPoint2D& place);
