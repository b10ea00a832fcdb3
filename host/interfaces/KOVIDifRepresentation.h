#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDifRepresentation);

/// The mark of a representation that holds the elements of a symbol or a label.
class KOVIDifRepresentation : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifRepresentation, KOVBaseUnknown)
};

template <class C, class I = KOVIDifRepresentation> class TIEKOVIDifRepresentation : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
};
