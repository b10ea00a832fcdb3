#pragma once
#include "KOVInterface.h"
#include "KOVRep.h"

KOV_DECLARE_HANDLE(KOVIDibComponentLightVisu);

/// A plainer representation of an element, for pictures of it in legend tables.
class KOVIDibComponentLightVisu : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibComponentLightVisu, KOVBaseUnknown)
public:
    /// A new representation; null when there is nothing to show.
    virtual KOVRep_var BuildRep() = 0;
    /// The current representation, built when there is none or it is out of date.
    virtual KOVRep_var GiveRep() = 0;
};
