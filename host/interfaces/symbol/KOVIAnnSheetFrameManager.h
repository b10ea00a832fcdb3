#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnSheetFrame);
KOV_DECLARE_HANDLE(KOVIAnnSheetFrameManager);

/// An object that can have the border of a sheet.
class KOVIAnnSheetFrameManager : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnSheetFrameManager, KOVBaseUnknown)
public:
    /// Null when there is none.
    virtual KOVIAnnSheetFrame_var GetSheetFrame() = 0;
};
