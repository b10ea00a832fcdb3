#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVISharedPart);

/// Marks a feature that lies in no other and belongs to all that name it, as a picture belongs to the texts that show
/// it: whoever is copied takes a copy of it along, and it goes when the last of them is deleted.
class KOVISharedPart : public KOVBaseUnknown {
    KOV_INTERFACE(KOVISharedPart, KOVBaseUnknown)
};
