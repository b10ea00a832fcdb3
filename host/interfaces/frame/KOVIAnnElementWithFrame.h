#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnElementWithFrame);

/// Fill and margins of an annotation's frame. E_NOTIMPL from kinds that don't support them, E_FAIL without a frame.
class KOVIAnnElementWithFrame : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnElementWithFrame, KOVBaseUnknown)
public:
    /// 1 filled, 0 not.
    virtual HRESULT SetFrameFill(int fill) = 0;
    virtual HRESULT GetFrameFill(int& fill) = 0;
    virtual HRESULT SetFrameMargin(double vertical, double horizontal) = 0;
    virtual HRESULT GetFrameMargin(double& vertical, double& horizontal) = 0;
};
