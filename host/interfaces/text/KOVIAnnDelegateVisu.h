#pragma once
#include "KOVInterface.h"

class KOVPathElement;
KOV_DECLARE_HANDLE(KOVIAnnDelegateVisu);
KOV_DECLARE_HANDLE(KOVRep);

/// Draws a text on behalf of another object, such as an occurrence.
class KOVIAnnDelegateVisu : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDelegateVisu, KOVBaseUnknown)
public:
    /// Print mode 0 is the screen. `path` leads to the object, and may be null.
    virtual KOVRep_var BuildDelegatedRep(int printMode, bool inDitto, int dittoMode, KOVPathElement* path) = 0;
};
