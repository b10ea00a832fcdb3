#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwDrwDressUp);

/// The mark of an element that dresses up geometry.
class KOVIDrwDrwDressUp : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwDrwDressUp, KOVBaseUnknown)
};
