#pragma once
#include "KOVIAnnElementWithFrame.h"

KOV_DECLARE_HANDLE(KOVIDrwAnnFrame);

/// Fill and margins of an annotation, kept on its frame. A kind says which of them it supports.
class KOVExtIAnnElementWithFrame : public KOVIAnnElementWithFrame {
public:
    using KOVIAnnElementWithFrame::KOVIAnnElementWithFrame;
    HRESULT SetFrameFill(int fill) override;
    HRESULT GetFrameFill(int& fill) override;
    HRESULT SetFrameMargin(double vertical, double horizontal) override;
    HRESULT GetFrameMargin(double& vertical, double& horizontal) override;

    virtual bool IsFrameFillSupported() = 0;
    virtual bool IsFrameMarginSupported() = 0;

protected:
    /// Null, and reported, when the object is no annotation component.
    KOVIDrwAnnFrame_var GetGlobalFrame();

private:
    HRESULT FindFrame(KOVIDrwAnnFrame_var& frame);
};
