#pragma once
#include "KOVInterface.h"

class KOVPathElement;
KOV_DECLARE_HANDLE(KOVIDibBuildPathFromView);

/// Completes a path of model objects, which is empty or ends at an ancestor, down to this object. The host's views and
/// sheets complete it from the top of the document.
class KOVIDibBuildPathFromView : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibBuildPathFromView, KOVBaseUnknown)
public:
    virtual HRESULT BuildPathFromView(KOVPathElement& path) = 0;
};
