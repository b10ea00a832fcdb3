#pragma once
#include "KOVISpecObject.h"

/// Writes the notes of the bush as an application does: with leaders to what is drawn at a point, which they follow.
void AddNotes(const KOVISpecObject_var& sheet, const KOVISpecObject_var& front, const KOVISpecObject_var& section,
              const KOVISpecObject_var& generalNotes);
