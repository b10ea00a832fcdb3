#pragma once
#include "KOVInterface.h"
#include "KOVMathTransformation2D.h"

KOV_DECLARE_HANDLE(KOVIDibPosition2D);

/// Placement of a view on its sheet, or of what is placed like a view.
class KOVIDibPosition2D : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibPosition2D, KOVBaseUnknown)
public:
    virtual KOVMathTransformation2D GetTransformation() = 0;
    virtual HRESULT GetPosition(double& x, double& y) = 0;
    /// Radians.
    virtual HRESULT GetAngle(double& angle) = 0;
    virtual bool IsAngleAvailable() = 0;
    virtual HRESULT GetScale(double& scale) = 0;
    virtual bool IsScaleAvailable() = 0;
};
