#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnShape3DVisu);
KOV_DECLARE_HANDLE(KOVRep);

/// A shape with a representation in space.
class KOVIAnnShape3DVisu : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnShape3DVisu, KOVBaseUnknown)
public:
    virtual KOVRep_var BuildShape3DRep() = 0;
};
