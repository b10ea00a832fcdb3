#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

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
    /// `KOVIDrwTable::SetCellContent` for the cell; E_FAIL for several.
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
