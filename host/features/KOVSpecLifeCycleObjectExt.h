#pragma once
#include "LifeCycleObject.h"

/// The host's removal of a feature: its components first, then the feature leaves every attribute that names it, its
/// weak references are dead, and its container lets go of it.
class KOVSpecLifeCycleObjectExt : public LifeCycleObject {
public:
    using LifeCycleObject::LifeCycleObject;
    void remove(int mode) override;

protected:
    /// Whether the feature goes because what it belongs to does.
    bool GoesWithFather();
};
