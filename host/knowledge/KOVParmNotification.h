/*
 * Carries a changed parameter to those who hear of the change; the handle is set at construction
 * and stays the same.
 */
#pragma once
#include "KOVIYubParm.h"
#include "KOVNotification.h"

/// The value of a parameter changed.
class KOVParmNotification : public KOVNotification {
    KOV_CLASS(KOVParmNotification, KOVNotification)
public:
    explicit KOVParmNotification(KOVBaseUnknown* parameter) : parameter_(parameter) {}
    const KOVIYubParm_var& GetInterfaceObject() const { return parameter_; }

private:
    const KOVIYubParm_var parameter_;
};
