#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnProjectedGeom);

/// The mark of geometry that is projected into a view: old arrows don't tie to it.
class KOVIAnnProjectedGeom : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnProjectedGeom, KOVBaseUnknown)
};
