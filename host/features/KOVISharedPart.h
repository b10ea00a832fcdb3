#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVISharedPart);

/// Marks a feature that may lie in no other, and belongs to all that name it then, as a picture belongs to the texts
/// that show it: whoever is copied takes a copy of it along, and it goes when the last of them is deleted. A view is
/// one where a ditto or text that shows it came into another document.
class KOVISharedPart : public KOVBaseUnknown {
    KOV_INTERFACE(KOVISharedPart, KOVBaseUnknown)
};
