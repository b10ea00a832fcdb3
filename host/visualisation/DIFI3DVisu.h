#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(DIFI3DVisu);
KOV_DECLARE_HANDLE(KOVRep);

/// The representation of an object in a view in space.
class DIFI3DVisu : public KOVBaseUnknown {
    KOV_INTERFACE(DIFI3DVisu, KOVBaseUnknown)
public:
    virtual KOVRep_var BuildRep() = 0;

    // What the viewer does with it; 0 leaves that to the viewer.
    virtual int GetSectionMode() = 0;
    virtual int GetLightMode() = 0;
    virtual int GetShadowMode() = 0;
    virtual int GetTransparencyMode() = 0;
};
