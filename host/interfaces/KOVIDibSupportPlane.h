#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibSupportPlane);

/// The mark of a plane in space that annotations stand on.
class KOVIDibSupportPlane : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibSupportPlane, KOVBaseUnknown)
};

template <class C, class I = KOVIDibSupportPlane> class TIEKOVIDibSupportPlane : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
};
