#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIMBDView);

/// Marks a view of a model that lies on no sheet.
class KOVIMBDView : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIMBDView, KOVBaseUnknown)
};
