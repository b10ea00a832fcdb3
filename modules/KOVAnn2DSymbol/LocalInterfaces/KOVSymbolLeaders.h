#pragma once
#include "KOVAnnExtent.h"
#include "KOVAnnPlacedBagRep.h"

enum KOVDrwFrameType : int;

/// The frame that the leaders of a symbol end at: that of its master, or its own, as in older symbols.
KOVDrwFrameType KOVGetFrameTypeForLeaders(KOVBaseUnknown* symbol);

/// What the leaders of a symbol end at: the symbol itself, or its master. The box lies in the frame of that, whose place
/// in the symbol's picture goes with it. The frame type is the one whose anchor points count.
KOVAnnExtent KOVGetExtentForLeaders(KOVBaseUnknown* symbol, const KOVDrwCpxText2DBagRep& picture,
                                    const KOVAnnPlacedBagRep_var& master, int frameType,
                                    const KOVUnicodeString& standard);
