#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnSymbolModel);

/// The settings that a 2D symbol stores.
class KOVIAnnSymbolModel : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnSymbolModel, KOVBaseUnknown,
                          {0xA9A9E833, 0xFB10, 0x4D4E, {0x91, 0xC4, 0x9B, 0xAA, 0xDB, 0x8E, 0xE8, 0x3A}})
public:
    /// What the symbol shows; null when there is nothing.
    virtual KOVBaseUnknown_var GetContent() = 0;
    /// Deletes the present content.
    virtual HRESULT SetContent(KOVBaseUnknown* content) = 0;
    /// Takes no version but the current one.
    virtual HRESULT SetVersion(int version) = 0;
    virtual HRESULT GetVersion(int& version) = 0;
    virtual bool IsSheetOrientationActivated() = 0;
    virtual bool IsNewMasterActivated() = 0;

    /// Whether extension lines join the symbol to the geometry that it is attached to, 0 or 1.
    virtual HRESULT SetAddExtLine(int on) = 0;
    virtual HRESULT GetAddExtLine(int& on) = 0;
    virtual HRESULT SetGapAndOverrun(double gap, double overrun) = 0;
    virtual HRESULT GetGapAndOverrun(double& gap, double& overrun) = 0;

    virtual HRESULT SetScale(double horizontal, double vertical) = 0;
    virtual HRESULT GetScale(double& horizontal, double& vertical) = 0;
    /// Whether the vertical scale follows the horizontal one, 0 or 1.
    virtual HRESULT SetLockRatio(int on) = 0;
    virtual HRESULT GetLockRatio(int& on) = 0;
    /// Whether the scales may differ, 0 or 1.
    virtual HRESULT SetNonUniformScale(int on) = 0;
    virtual HRESULT GetNonUniformScale(int& on) = 0;
    /// Told after a change of the symbol, so that the imports of a label follow it.
    virtual HRESULT UpdateForLabelImport() = 0;
};

template <class C, class I = KOVIAnnSymbolModel> class TIEKOVIAnnSymbolModel : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVBaseUnknown_var GetContent() override { return this->implementation_->GetContent(); }
    HRESULT SetContent(KOVBaseUnknown* content) override { return this->implementation_->SetContent(content); }
    HRESULT SetVersion(int version) override { return this->implementation_->SetVersion(version); }
    HRESULT GetVersion(int& version) override { return this->implementation_->GetVersion(version); }
    bool IsSheetOrientationActivated() override { return this->implementation_->IsSheetOrientationActivated(); }
    bool IsNewMasterActivated() override { return this->implementation_->IsNewMasterActivated(); }
    HRESULT SetAddExtLine(int on) override { return this->implementation_->SetAddExtLine(on); }
    HRESULT GetAddExtLine(int& on) override { return this->implementation_->GetAddExtLine(on); }
    HRESULT SetGapAndOverrun(double gap, double overrun) override
    {
        return this->implementation_->SetGapAndOverrun(gap, overrun);
    }
    HRESULT GetGapAndOverrun(double& gap, double& overrun) override
    {
        return this->implementation_->GetGapAndOverrun(gap, overrun);
    }
    HRESULT SetScale(double horizontal, double vertical) override
    {
        return this->implementation_->SetScale(horizontal, vertical);
    }
    HRESULT GetScale(double& horizontal, double& vertical) override
    {
        return this->implementation_->GetScale(horizontal, vertical);
    }
    HRESULT SetLockRatio(int on) override { return this->implementation_->SetLockRatio(on); }
    HRESULT GetLockRatio(int& on) override { return this->implementation_->GetLockRatio(on); }
    HRESULT SetNonUniformScale(int on) override { return this->implementation_->SetNonUniformScale(on); }
    HRESULT GetNonUniformScale(int& on) override { return this->implementation_->GetNonUniformScale(on); }
    HRESULT UpdateForLabelImport() override { return this->implementation_->UpdateForLabelImport(); }
};
