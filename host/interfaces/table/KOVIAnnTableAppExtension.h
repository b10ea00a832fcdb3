#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnTableAppExtension);

/// Second face of the `KOVIDftTableAppExtension` that an application supplies.
class KOVIAnnTableAppExtension : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnTableAppExtension, KOVBaseUnknown)
public:
    /// Told when it is taken off the table.
    virtual void OnRemovedFromTable() = 0;
    /// Asked with 0: whether columns may be inserted at all.
    virtual bool CanInsertColumn(int column) = 0;
};
