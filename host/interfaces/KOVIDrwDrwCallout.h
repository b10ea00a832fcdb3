#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwDrwCallout);

/// The mark of a callout that draws itself.
class KOVIDrwDrwCallout : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwDrwCallout, KOVBaseUnknown)
};

template <class C, class I = KOVIDrwDrwCallout> class TIEKOVIDrwDrwCallout : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
};
