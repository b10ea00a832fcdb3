#pragma once
#include "KOVInterface.h"
#include "KOVTableGrid.h"

KOV_DECLARE_HANDLE(KOVIDrwTable);

// How rows and columns are fitted to what a table shows. Its pictures stay as large as they are, so that fitting twice
// is the same as fitting once.

/// The sizes at which displayed rows or columns from one to another hold their contents: in rows, texts on as many
/// lines as they have, in columns on one. 0 for a column without content, and for all others. E_FAIL for a table that
/// can't be drawn.
HRESULT KOVGetFittingSizes(KOVBaseUnknown* table, KOVDrwTableIndex kind, int first, int last, KOVRawColldouble& sizes);

/// Rows that fit pictures get the heights that they have, so that these don't grow with their columns.
void KOVKeepRowsOfPictures(const KOVIDrwTable_var& table);

/// How wide a picture in a displayed cell is drawn; 0 when the table can't be drawn.
double KOVGetDrawnWidth(KOVBaseUnknown* table, KOVTableCell cell);
