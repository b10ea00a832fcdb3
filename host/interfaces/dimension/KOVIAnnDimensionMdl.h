#pragma once
#include "KOVInterface.h"
#include "KOVMath3D.h"

KOV_DECLARE_HANDLE(KOVIAnnDimensionMdl);

/// The plane of a dimension, where it isn't that of its annotation.
class KOVIAnnDimensionMdl : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDimensionMdl, KOVBaseUnknown)
public:
    virtual bool HasOwnPlane() = 0;
    virtual HRESULT GetOwnPlane(KOVMathPlane& plane) = 0;
};
