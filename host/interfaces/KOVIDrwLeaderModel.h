#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwLeaderModel);

/// What a leader keeps about itself.
class KOVIDrwLeaderModel : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwLeaderModel, KOVBaseUnknown)
public:
    /// The version decides between old and new rules of drawing and association, 0 to 255.
    virtual HRESULT SetCurrentAssocVersion() = 0;
    virtual HRESULT GetAssocVersion(int& version) = 0;
    /// The symbol at the annotation, 0 (none) to 10.
    virtual HRESULT GetTailSymbol(int& symbol) = 0;
    virtual HRESULT SetTailSymbol(int symbol) = 0;
    virtual bool IsScaleActivated() = 0;
    /// Once activated, the scale stays so.
    virtual HRESULT ActivateScale() = 0;
};

template <class C, class I = KOVIDrwLeaderModel> class TIEKOVIDrwLeaderModel : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT SetCurrentAssocVersion() override { return this->implementation_->SetCurrentAssocVersion(); }
    HRESULT GetAssocVersion(int& version) override { return this->implementation_->GetAssocVersion(version); }
    HRESULT GetTailSymbol(int& symbol) override { return this->implementation_->GetTailSymbol(symbol); }
    HRESULT SetTailSymbol(int symbol) override { return this->implementation_->SetTailSymbol(symbol); }
    bool IsScaleActivated() override { return this->implementation_->IsScaleActivated(); }
    HRESULT ActivateScale() override { return this->implementation_->ActivateScale(); }
};
