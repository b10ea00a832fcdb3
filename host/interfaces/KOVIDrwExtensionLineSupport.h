#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwExtensionLineSupport);

/// The mark of an element that an extension line may start from.
class KOVIDrwExtensionLineSupport : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwExtensionLineSupport, KOVBaseUnknown)
};

template <class C, class I = KOVIDrwExtensionLineSupport> class TIEKOVIDrwExtensionLineSupport : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
};
