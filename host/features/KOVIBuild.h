#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIBuild);

/// Computes a feature. The host calls it; who wants a feature built calls `KOVISpecObject::Build`, which knows what is
/// up to date then.
class KOVIBuild : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIBuild, KOVBaseUnknown)
public:
    /// 0 for success.
    virtual int Build() = 0;
};
