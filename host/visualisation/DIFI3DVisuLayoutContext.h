#pragma once
#include "KOVInterface.h"
#include "KOVMath3D.h"

KOV_DECLARE_HANDLE(DIFI3DVisuLayoutContext);
KOV_DECLARE_HANDLE(KOVRep);

/// The representation in space of an object of a layout, which is a drawing laid out among the views of the model.
class DIFI3DVisuLayoutContext : public KOVBaseUnknown {
    KOV_INTERFACE(DIFI3DVisuLayoutContext, KOVBaseUnknown)
public:
    virtual KOVRep_var BuildRep() = 0;

    /// E_NOTIMPL for what lies in the plane of its view.
    virtual HRESULT GetLayoutPlane(KOVMathPlane& plane) = 0;
    virtual HRESULT SetLayoutPlane(const KOVMathPlane& plane) = 0;

    // What the viewer does with it; 0 leaves that to the viewer.
    virtual int GetSectionMode() = 0;
    virtual int GetLightMode() = 0;
    virtual int GetShadowMode() = 0;
    virtual int GetTransparencyMode() = 0;
    virtual int GetDepthMode() = 0;
    virtual int GetFoldingMode() = 0;

    /// E_NOTIMPL for what has no scale or extent apart from what it shows.
    virtual HRESULT GetLayoutScale(double& scale) = 0;
    virtual HRESULT SetLayoutScale(double scale) = 0;
    virtual HRESULT GetLayoutExtent(double& width, double& height) = 0;
    virtual HRESULT SetLayoutExtent(double width, double height) = 0;
};
