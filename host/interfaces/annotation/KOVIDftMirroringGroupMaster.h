#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftMirroringGroupMaster);

/// An annotation that is mirrored together with others, as one of them is. Not stored.
class KOVIDftMirroringGroupMaster : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftMirroringGroupMaster, KOVBaseUnknown)
public:
    virtual HRESULT SetMirroringGroupMaster(KOVBaseUnknown* master) = 0;
    /// E_FAIL when there is none.
    virtual HRESULT GetMirroringGroupMaster(KOVBaseUnknown_var& master) = 0;
};
