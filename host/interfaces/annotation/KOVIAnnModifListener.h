#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnModifListener);

/// Hears of the changes of the annotations that it was added to.
class KOVIAnnModifListener : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnModifListener, KOVBaseUnknown)
public:
    virtual void OnAnnMove(KOVBaseUnknown* annotation) = 0;
    virtual void OnAnnRotate(KOVBaseUnknown* annotation) = 0;
    virtual void OnAnnAddLeader(KOVBaseUnknown* annotation) = 0;
    virtual void OnAnnRemoveLeader(KOVBaseUnknown* annotation) = 0;
    virtual void OnAnnModifLeader(KOVBaseUnknown* annotation) = 0;
    virtual void OnViewScaleModified(KOVBaseUnknown* annotation) = 0;
};
