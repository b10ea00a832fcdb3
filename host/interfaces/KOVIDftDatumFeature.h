#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftDatumFeature);

/// The mark of a datum feature.
class KOVIDftDatumFeature : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftDatumFeature, KOVBaseUnknown)
};

template <class C, class I = KOVIDftDatumFeature> class TIEKOVIDftDatumFeature : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
};
