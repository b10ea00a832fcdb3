#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDifSymbolReference);

/// Marks a symbol that a route places: its father keeps the imports of its labels.
class KOVIDifSymbolReference : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifSymbolReference, KOVBaseUnknown)
};
