#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnLabelSpecificBehavior);

/// What an application does around the update of its labels.
class KOVIAnnLabelSpecificBehavior : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnLabelSpecificBehavior, KOVBaseUnknown,
                          {0x4C2820F0, 0xBA68, 0x4AAD, {0xA8, 0x21, 0x25, 0x32, 0x93, 0xCB, 0xBB, 0xB5}})
public:
    /// Any number but 0 skips the update, and what comes after it.
    virtual long DoPreProcessUpdate() = 0;
    virtual void DoPostProcessUpdate() = 0;
};
