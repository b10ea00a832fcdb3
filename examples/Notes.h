#pragma once
#include "KOVISpecObject.h"
#include "KOVIYubParm.h"

/// What the document of the bush says of it.
struct BushData {
    KOVIYubParm_var holes, holeDiameter, holeCircle, hub, bore, material, mass;
};

/// The views that show it, and one that holds general notes.
struct BushViews {
    KOVISpecObject_var front, section, detail, flat, notes;
};

/// Writes the notes of the bush as an application does: with leaders to what is drawn at a point and with values of the
/// bush, and they follow both.
void AddNotes(const BushData& bush, const KOVISpecObject_var& sheet, const BushViews& views);
