#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIInstance);
KOV_DECLARE_HANDLE(KOVIInstanceListener);
KOV_DECLARE_HANDLE(KOVIType);

/// Hears of the instances that it was added to.
class KOVIInstanceListener : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIInstanceListener, KOVBaseUnknown)
public:
    /// The value of an attribute changed.
    virtual HRESULT OnInstanceChange(const KOVIInstance_var& instance) = 0;
};

/// An object as the knowledge framework sees it: of a type, with an owner.
class KOVIInstance : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIInstance, KOVBaseUnknown)
public:
    virtual KOVIType_var Type() = 0;
    virtual KOVIInstance_var GetOwner() = 0;
    /// A listener is held weakly and counts once: S_FALSE when it was there already, or when there is none to remove.
    virtual HRESULT AddInstanceListener(const KOVIInstanceListener_var& listener) = 0;
    virtual HRESULT RemoveInstanceListener(const KOVIInstanceListener_var& listener) = 0;
};
