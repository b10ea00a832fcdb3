#pragma once
#include "KOVRep.h"
#include "KOVTableLayout.h"

class KOVDrwCpxText2DBagRep;

// What the representations in the cells of a table need.

/// Null, and reported, for a representation that is no text.
KOVDrwCpxText2DBagRep* KOVAsCellText(const KOV2DBagRep_var& content);
/// How large a picture that fills its cell is by itself; nothing for other contents of texts.
KOV2DBoundingBox KOVGetOwnBox(const KOV2DRep_var& content);
/// Of an empty text, the point where it is.
KOV2DBoundingBox KOVGetContentBox(const KOV2DBagRep_var& content);
/// The size that a cell needs, counted from 1 row by row; `isText` says that its content is known to be no picture.
KOVTableContentSize KOVMeasureTableContent(const KOVDrwTableVisuData& data, int cell, bool isText = false);
