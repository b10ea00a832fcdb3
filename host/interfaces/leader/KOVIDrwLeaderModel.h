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
