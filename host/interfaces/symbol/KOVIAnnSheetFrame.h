#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnSheetFrame);

/// Marks the border of a sheet.
class KOVIAnnSheetFrame : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnSheetFrame, KOVBaseUnknown)
};
