#pragma once
#include "KOVISpecObject.h"
#include "KOVIYubParm.h"

/// What the document of the bush says of it.
struct BushData {
    KOVIYubParm_var holes, holeDiameter, holeCircle, bore, material, mass;
};

/// Writes the notes of the bush as an application does: with leaders to what is drawn at a point and with values of the
/// bush, and they follow both.
void AddNotes(const BushData& bush, const KOVISpecObject_var& sheet, const KOVISpecObject_var& front,
              const KOVISpecObject_var& section, const KOVISpecObject_var& generalNotes);
