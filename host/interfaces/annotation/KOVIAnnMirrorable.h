#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnMirrorable);

/// An annotation that decides itself on its mirroring.
class KOVIAnnMirrorable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnMirrorable, KOVBaseUnknown)
public:
    /// 1 to 4 decide; 0 leaves it to the rules of its context.
    virtual int GetMirrorCase() = 0;
};
