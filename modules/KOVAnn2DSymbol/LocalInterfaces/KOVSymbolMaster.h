#pragma once
#include "KOVAnnPlacedBagRep.h"

KOV_DECLARE_HANDLE(KOVDrwCpxText2DBagRep);

/// The master of a symbol, a text or a table, as it is drawn; null for a symbol without.
KOVAnnPlacedBagRep_var KOVGetMasterRep(KOVBaseUnknown* symbol);
/// The same for a master that is a text.
KOVDrwCpxText2DBagRep_var KOVGetMasterTextRep(KOVBaseUnknown* symbol);
