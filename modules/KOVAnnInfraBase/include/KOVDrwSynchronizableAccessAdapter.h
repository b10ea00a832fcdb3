#pragma once
#include "KOVIDbiSynchronizableAccess.h"

/// Base of what tells the synchronisation which components of an annotation copy something from outside.
class KOVDrwSynchronizableAccessAdapter : public KOVIDbiSynchronizableAccess {
public:
    using KOVIDbiSynchronizableAccess::KOVIDbiSynchronizableAccess;
    HRESULT GetAllSynchronizable(KOVListValKOVISpecObject_var& objects) override;

protected:
    virtual HRESULT DoGetAllSynchronizable(KOVListValKOVISpecObject_var& objects) = 0;
};
