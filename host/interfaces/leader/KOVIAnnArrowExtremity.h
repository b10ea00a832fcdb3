#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnArrowExtremity);
KOV_DECLARE_HANDLE(KOVIDftArrow);

/// One end of an arrow, while it is tied to an element.
class KOVIAnnArrowExtremity : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnArrowExtremity, KOVBaseUnknown,
                          {0xD10DDB8D, 0x8DF9, 0x45B7, {0x95, 0x4A, 0xB8, 0x22, 0xBD, 0x69, 0xC8, 0x4F}})
public:
    virtual bool IsHead() = 0;
    /// E_FAIL when the arrow is gone.
    virtual HRESULT GetArrow(KOVIDftArrow_var& arrow) = 0;
};
