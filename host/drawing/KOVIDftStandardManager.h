#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftStandardManager);
KOV_DECLARE_HANDLE(KOVIDrwAccessContainer);

/// Keeps the drafting standard that a document is drawn by; found on its container.
class KOVIDftStandardManager : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftStandardManager, KOVBaseUnknown)
public:
    virtual HRESULT GetCurrentStandard(KOVBaseUnknown_var& standard) = 0;
    /// E_INVALIDARG, and the current standard stays, for an object that is no `KOVIDrwStandard`.
    virtual HRESULT SetCurrentStandard(const KOVBaseUnknown_var& standard) = 0;
};

/// A container that reaches the services of a drawing through another object.
class KOVIDrwAccessContainer : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwAccessContainer, KOVBaseUnknown)
public:
    /// The object that offers an interface.
    virtual HRESULT GetObject(const IID& interfaceId, KOVBaseUnknown_var& object) = 0;
};
