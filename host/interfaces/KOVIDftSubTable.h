#pragma once
#include "KOVInterface.h"

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIDftSubTable);
enum KOVDrwAnchorPoint : int;
enum KOVDrwTextProperty : int;
enum KOVDrwTextSetting : int;

/// The cells that the editor of a table has selected, or all of them when it has none. A read answers `KOV_S_NOVALUE`
/// when the cells differ, and when they are too many to compare.
class KOVIDftSubTable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftSubTable, KOVBaseUnknown)
public:
    /// One cell, or one merged block.
    virtual bool IsSingleCell() = 0;
    /// Puts a picture into the cell; E_FAIL for several.
    virtual HRESULT SetFrameContent(KOVBaseUnknown* content) = 0;
    virtual HRESULT SetGlobalParameter(KOVDrwTextSetting setting, int value) = 0;
    virtual HRESULT SetGlobalParameter(KOVDrwTextSetting setting, double value) = 0;
    virtual HRESULT SetParameter(KOVDrwTextProperty property, const KOVUnicodeString& value) = 0;
    virtual HRESULT SetParameter(KOVDrwTextProperty property, double value) = 0;
    virtual HRESULT SetParameter(KOVDrwTextProperty property, int value) = 0;
    virtual HRESULT SetAnchorPoint(KOVDrwAnchorPoint anchor) = 0;
    virtual HRESULT GetAnchorPoint(KOVDrwAnchorPoint& anchor) = 0;
    virtual HRESULT GetGlobalParameter(KOVDrwTextSetting setting, int& value) = 0;
    virtual HRESULT GetGlobalParameter(KOVDrwTextSetting setting, double& value) = 0;
    virtual HRESULT GetParameter(KOVDrwTextProperty property, KOVUnicodeString& value, int& uniform) = 0;
    virtual HRESULT GetParameter(KOVDrwTextProperty property, double& value, int& uniform) = 0;
    virtual HRESULT GetParameter(KOVDrwTextProperty property, int& value, int& uniform) = 0;
    /// 1: the units of linked values are shown; 0: they are not.
    virtual HRESULT GetUnitDisplayMode(int& mode) = 0;
    virtual HRESULT SetUnitDisplayMode(int mode) = 0;
};

template <class C, class I = KOVIDftSubTable> class TIEKOVIDftSubTable : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    bool IsSingleCell() override { return this->implementation_->IsSingleCell(); }
    HRESULT SetFrameContent(KOVBaseUnknown* content) override
    {
        return this->implementation_->SetFrameContent(content);
    }
    HRESULT SetGlobalParameter(KOVDrwTextSetting setting, int value) override
    {
        return this->implementation_->SetGlobalParameter(setting, value);
    }
    HRESULT SetGlobalParameter(KOVDrwTextSetting setting, double value) override
    {
        return this->implementation_->SetGlobalParameter(setting, value);
    }
    HRESULT SetParameter(KOVDrwTextProperty property, const KOVUnicodeString& value) override
    {
        return this->implementation_->SetParameter(property, value);
    }
    HRESULT SetParameter(KOVDrwTextProperty property, double value) override
    {
        return this->implementation_->SetParameter(property, value);
    }
    HRESULT SetParameter(KOVDrwTextProperty property, int value) override
    {
        return this->implementation_->SetParameter(property, value);
    }
    HRESULT SetAnchorPoint(KOVDrwAnchorPoint anchor) override { return this->implementation_->SetAnchorPoint(anchor); }
    HRESULT GetAnchorPoint(KOVDrwAnchorPoint& anchor) override { return this->implementation_->GetAnchorPoint(anchor); }
    HRESULT GetGlobalParameter(KOVDrwTextSetting setting, int& value) override
    {
        return this->implementation_->GetGlobalParameter(setting, value);
    }
    HRESULT GetGlobalParameter(KOVDrwTextSetting setting, double& value) override
    {
        return this->implementation_->GetGlobalParameter(setting, value);
    }
    HRESULT GetParameter(KOVDrwTextProperty property, KOVUnicodeString& value, int& uniform) override
    {
        return this->implementation_->GetParameter(property, value, uniform);
    }
    HRESULT GetParameter(KOVDrwTextProperty property, double& value, int& uniform) override
    {
        return this->implementation_->GetParameter(property, value, uniform);
    }
    HRESULT GetParameter(KOVDrwTextProperty property, int& value, int& uniform) override
    {
        return this->implementation_->GetParameter(property, value, uniform);
    }
    HRESULT GetUnitDisplayMode(int& mode) override { return this->implementation_->GetUnitDisplayMode(mode); }
    HRESULT SetUnitDisplayMode(int mode) override { return this->implementation_->SetUnitDisplayMode(mode); }
};
