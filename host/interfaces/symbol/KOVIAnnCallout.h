#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnCallout);

/// The mark of a callout.
class KOVIAnnCallout : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnCallout, KOVBaseUnknown)
};
