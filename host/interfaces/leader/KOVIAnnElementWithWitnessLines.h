/*
 * Hands out an element's witness lines as handles, through which a caller can place each line and
 * switch it on or off.
 */
#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnElementWithWitnessLines);
KOV_DECLARE_HANDLE(KOVIAnnWitnessLine);
// Supplies the list type that `GetWitnessLines` returns.
KOV_DECLARE_HANDLE_LIST(KOVIAnnWitnessLine);

/// An element with lines in space.
class KOVIAnnElementWithWitnessLines : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnElementWithWitnessLines, KOVBaseUnknown)
public:
    virtual KOVListValKOVIAnnWitnessLine_var GetWitnessLines() = 0;
};
