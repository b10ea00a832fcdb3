#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDbiSynchronizableAccess);

/// A feature that knows which of its components can be synchronised.
class KOVIDbiSynchronizableAccess : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDbiSynchronizableAccess, KOVBaseUnknown)
public:
    /// Fills the list with `KOVIDbiSynchronizableObject`s.
    virtual HRESULT GetAllSynchronizable(KOVListValKOVISpecObject_var& objects) = 0;
};
