#pragma once
#include "KOVInterface.h"
#include "KOVMath3D.h"

KOV_DECLARE_HANDLE(KOVIAnn3DPosition);

/// Where an annotation lies in space.
class KOVIAnn3DPosition : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnn3DPosition, KOVBaseUnknown)
public:
    virtual HRESULT GetPlane(KOVMathPlane& plane) = 0;
    /// The element that it stands on.
    virtual HRESULT GetSupport(KOVBaseUnknown_var& support) = 0;
    /// The object that gives it its scale; null for an annotation that lies in a view only.
    virtual HRESULT GetReferenceObject(KOVBaseUnknown_var& reference) = 0;
    /// How large the annotation is in the coordinates of the reference object: in a view of scale 2, 0.5.
    virtual HRESULT GetScale(double& scale) = 0;
};
