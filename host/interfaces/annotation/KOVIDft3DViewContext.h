#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDft3DViewContext);

/// A view of a model in space, as annotations see it.
class KOVIDft3DViewContext : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDft3DViewContext, KOVBaseUnknown)
public:
    /// 1 to 4: the mirroring that its texts need.
    virtual HRESULT Get3DType(int& type) = 0;
};
