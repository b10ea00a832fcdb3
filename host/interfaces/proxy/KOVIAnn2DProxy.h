#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnn2DProxy);
KOV_DECLARE_HANDLE(KOVIDrwAnnotation);

/// Shows a text or a table of another view on paper, at a point of its own view.
class KOVIAnn2DProxy : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnn2DProxy, KOVBaseUnknown)
public:
    /// S_OK with null when there is nothing to show, as after the removal of the annotation.
    virtual HRESULT GetProxyOf(KOVIDrwAnnotation_var& annotation) = 0;
    virtual HRESULT GetPosition(double& x, double& y) = 0;
    virtual HRESULT SetPosition(double x, double y) = 0;
};
