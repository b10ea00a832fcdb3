#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnSheetFrame);

/// Marks the border of a sheet.
class KOVIAnnSheetFrame : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnSheetFrame, KOVBaseUnknown)
};

template <class C, class I = KOVIAnnSheetFrame> class TIEKOVIAnnSheetFrame : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
};
