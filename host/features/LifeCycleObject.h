#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(LifeCycleObject);

/// The end of a feature. `remove` runs once for each, whoever deletes it; what derives from the host's
/// `KOVSpecLifeCycleObjectExt` clears up its own part and then calls the base.
class LifeCycleObject : public KOVBaseUnknown {
    KOV_INTERFACE(LifeCycleObject, KOVBaseUnknown)
public:
    /// 0 for a deletion, anything else when the document is being closed.
    virtual void remove(int mode) = 0;
};
