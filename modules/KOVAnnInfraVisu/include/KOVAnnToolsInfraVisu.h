#pragma once
#include "KOVRep.h"

class KOVDrwComplexTextRep;

/// Gives representations to those who know only the host's own.
class KOVAnnToolsInfraVisu {
public:
    /// Puts primitives of the host in place of a text.
    static void ReplaceTextRepByCustomRep(KOVDrwComplexTextRep& text, KOV2DBagRep& parent);
    /// The same for all texts in a bag and the bags below it.
    static void ReplaceTextRepInChildren(KOVRep* rep);
};
