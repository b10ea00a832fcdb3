#pragma once
#include "KOVInterface.h"
#include "KOVTableGrid.h"

/// Wraps the texts of displayed cells to the columns that they stand in now, with `mergeAware` those of merged cells to
/// their blocks. Texts in automatic columns run as wide as they like, and those over several columns, one of them
/// automatic, get their width when they are drawn.
HRESULT KOVWrapTableTexts(KOVBaseUnknown* table, const KOVTableBlock& cells, bool mergeAware = true);
/// The same with all texts. Those of a table that doesn't wrap yet do it from now on.
HRESULT KOVWrapTableTexts(KOVBaseUnknown* table);
/// Before columns that are fitted to their contents get these widths, as stored: lets one grow where they leave a
/// picture over several columns less than it has now, but none whose own pictures would grow with it.
void KOVWidenForPictures(KOVBaseUnknown* table, int firstColumn, int lastColumn, KOVRawColldouble& widths);
