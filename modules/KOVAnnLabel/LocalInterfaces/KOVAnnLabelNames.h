#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

// An import is made anew whenever its definition changed. What labels have from it is known by names that stay: those
// that elements and cells have in the definition.

/// Gives the elements of an import, and the cells of its tables, the names of those that they were copied from.
void KOVNameImportedElements(const KOVBaseUnknown_var& definition, const KOVBaseUnknown_var& import);
/// Whether any of them has one: those of older documents have none.
bool KOVHasNamedElements(const KOVBaseUnknown_var& import);
/// Of an element of an import, or of a cell there.
KOVUnicodeString KOVGetNameInDefinition(const KOVBaseUnknown_var& element);
/// The setting under which copies in labels note it.
constexpr const char* KOVNoteOfName = "Name";
/// Whether the definition of an import leaves its labels an element or cell whose name has this hash key: then what
/// lacks it there is older than the label. So it may be while the definition is out of reach.
bool KOVMayBeInDefinition(const KOVBaseUnknown_var& import, unsigned name);
/// The UUID of a feature.
KOVUnicodeString KOVGetIdentifier(const KOVBaseUnknown_var& feature);
