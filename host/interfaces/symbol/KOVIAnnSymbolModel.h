#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnSymbolModel);

/// What a symbol keeps about itself.
class KOVIAnnSymbolModel : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnSymbolModel, KOVBaseUnknown,
                          {0xA9A9E833, 0xFB10, 0x4D4E, {0x91, 0xC4, 0x9B, 0xAA, 0xDB, 0x8E, 0xE8, 0x3A}})
public:
    /// The feature whose geometry and annotations the symbol shows; null when it is unset.
    virtual KOVBaseUnknown_var GetContent() = 0;
    /// Takes a new "DifSymbolContent" of the same document, and deletes the one before.
    virtual HRESULT SetContent(KOVBaseUnknown* content) = 0;
    /// Only the current annotation version is taken.
    virtual HRESULT SetVersion(int version) = 0;
    virtual HRESULT GetVersion(int& version) = 0;
    virtual bool IsSheetOrientationActivated() = 0;
    virtual bool IsNewMasterActivated() = 0;

    virtual HRESULT SetAddExtLine(bool add) = 0;
    virtual HRESULT GetAddExtLine(bool& add) = 0;
    /// Of the extension lines.
    virtual HRESULT SetGapAndOverrun(double gap, double overrun) = 0;
    virtual HRESULT GetGapAndOverrun(double& gap, double& overrun) = 0;

    /// While the ratio is locked, the vertical scale follows the horizontal one. Scales that differ need a symbol in a
    /// template, without annotations.
    virtual HRESULT SetScale(double horizontal, double vertical) = 0;
    virtual HRESULT GetScale(double& horizontal, double& vertical) = 0;
    virtual HRESULT SetLockRatio(bool lock) = 0;
    /// Locked, with KOV_S_NOTHANDLED, where scales may not differ.
    virtual HRESULT GetLockRatio(bool& lock) = 0;
    virtual HRESULT SetNonUniformScale(bool nonUniform) = 0;
    /// The stored value; KOV_S_NOTHANDLED where it has no effect.
    virtual HRESULT GetNonUniformScale(bool& nonUniform) = 0;
    /// For a label whose definition has another name now.
    virtual HRESULT UpdateForLabelImport() = 0;
};
