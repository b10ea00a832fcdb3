#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(LifeCycleObject);

/// Why a feature goes.
enum KOVRemovalMode : int {
    KOVDeleted = 0,
    KOVClosed = 1, ///< its document is being closed
};

/// The end of a feature. `remove` runs once for each, whoever deletes it; what derives from the host's
/// `KOVSpecLifeCycleObjectExt` clears up its own part and then calls the base.
class LifeCycleObject : public KOVBaseUnknown {
    KOV_INTERFACE(LifeCycleObject, KOVBaseUnknown)
public:
    virtual void remove(int mode) = 0;
};
