#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnCallout);

/// The mark of a callout.
class KOVIAnnCallout : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnCallout, KOVBaseUnknown)
};

template <class C, class I = KOVIAnnCallout> class TIEKOVIAnnCallout : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
};
