#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnDetail);

/// Marks a detail: a drawing that others show as a whole.
class KOVIAnnDetail : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDetail, KOVBaseUnknown)
};

template <class C, class I = KOVIAnnDetail> class TIEKOVIAnnDetail : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
};
