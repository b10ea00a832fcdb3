#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDifRepresentation);

/// The mark of a representation that holds the elements of a symbol or a label.
class KOVIDifRepresentation : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifRepresentation, KOVBaseUnknown)
};
