#pragma once
#include "KOVAnnExtent.h"
#include "KOVAnnPlacedBagRep.h"

/// What the leaders of a symbol end at: the symbol itself, or its master. The box lies in the frame of that, whose place
/// in the symbol's picture goes with it. The frame type is the one whose anchor points count.
KOVAnnExtent KOVGetExtentForLeaders(KOVBaseUnknown* symbol, const KOVDrwCpxText2DBagRep& picture,
                                    const KOVAnnPlacedBagRep_var& master, int frameType,
                                    const KOVUnicodeString& standard);
