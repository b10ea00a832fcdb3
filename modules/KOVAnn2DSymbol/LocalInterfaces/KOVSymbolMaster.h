#pragma once
#include "KOVAnnPlacedBagRep.h"

/// The master of a symbol, a text or a table, as it is drawn; null for a symbol without, and for one that isn't
/// drawn. A copy isn't that of the scene.
KOVAnnPlacedBagRep_var KOVGetMasterRep(KOVBaseUnknown* symbol, bool copy = false);
/// What a symbol shows, as it has it at its own place, where a ditto only turns letters over: these may take other
/// room then, but the symbol, its frame and its leaders stay. Null elsewhere.
KOV2DBagRep_var KOVGetContentThatStays(KOVBaseUnknown* symbol);
/// The same in a picture of the symbol, which may be for a ditto or for paper.
KOVAnnPlacedBagRep_var KOVFindMasterRep(KOVBaseUnknown* symbol, const KOVRep_var& picture);
