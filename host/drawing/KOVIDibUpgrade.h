#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibUpgrade);

/// Brings a feature of an older document up to the current model; the host calls it on each feature when it migrates
/// the document.
class KOVIDibUpgrade : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUpgrade, KOVBaseUnknown)
public:
    virtual HRESULT Upgrade(int version) = 0;
};
