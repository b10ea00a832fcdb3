#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftWelding);

/// The mark of a welding symbol.
class KOVIDftWelding : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftWelding, KOVBaseUnknown)
};

template <class C, class I = KOVIDftWelding> class TIEKOVIDftWelding : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
};
