#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnn3DProxy);
KOV_DECLARE_HANDLE(KOVIDrwAnnotation);

/// Shows a text or a table at a fixed place before a view in space, always as large and facing the viewer.
class KOVIAnn3DProxy : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnn3DProxy, KOVBaseUnknown)
public:
    /// S_OK with null when there is nothing to show, as after the removal of the annotation.
    virtual HRESULT GetProxyOf(KOVIDrwAnnotation_var& annotation) = 0;
    /// Parts of the view, from 0 to 1.
    virtual HRESULT GetPosition(double& left, double& top) = 0;
    /// E_INVALIDARG, and no change, for a place outside the view.
    virtual HRESULT SetPosition(double left, double top) = 0;
};
