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

template <class C, class I = KOVIAnnTableAppExtension> class TIEKOVIAnnTableAppExtension : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    void OnRemovedFromTable() override { this->implementation_->OnRemovedFromTable(); }
    bool CanInsertColumn(int column) override { return this->implementation_->CanInsertColumn(column); }
};
