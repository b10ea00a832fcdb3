#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibUDLVisu);
KOV_DECLARE_HANDLE(KOVRep);

/// The representation that stands for an element while its UDL object draws it.
class KOVIDibUDLVisu : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUDLVisu, KOVBaseUnknown)
public:
    virtual KOVRep_var BuildRep() = 0;
};
