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

template <class C, class I = KOVIAnnElementWithFrame> class TIEKOVIAnnElementWithFrame : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT SetFrameFill(int fill) override { return this->implementation_->SetFrameFill(fill); }
    HRESULT GetFrameFill(int& fill) override { return this->implementation_->GetFrameFill(fill); }
    HRESULT SetFrameMargin(double vertical, double horizontal) override
    {
        return this->implementation_->SetFrameMargin(vertical, horizontal);
    }
    HRESULT GetFrameMargin(double& vertical, double& horizontal) override
    {
        return this->implementation_->GetFrameMargin(vertical, horizontal);
    }
};
