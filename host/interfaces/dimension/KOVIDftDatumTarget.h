#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftDatumTarget);

/// A datum target, which the application draws.
class KOVIDftDatumTarget : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftDatumTarget, KOVBaseUnknown)
public:
    /// A movable one has its anchor points further out and shows a symbol of its own at the leader.
    virtual bool IsMovable() = 0;
};
