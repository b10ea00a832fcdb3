#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(PLMIOmbVirtualObjectDescriptor);
KOV_DECLARE_HANDLE(PLMIOmbVirtualObjectDescriptorFactory);

/// Names an object of the product without keeping it loaded: the components on the way to it, an object in whose
/// context it is seen, and the object itself. What wasn't set is empty, and so is what can't be reached any more.
class PLMIOmbVirtualObjectDescriptor : public KOVBaseUnknown {
    KOV_INTERFACE(PLMIOmbVirtualObjectDescriptor, KOVBaseUnknown)
public:
    virtual HRESULT GetComponents(KOVListValKOVBaseUnknown_var& path) = 0;
    virtual HRESULT SetComponents(const KOVListValKOVBaseUnknown_var& path) = 0;
    virtual HRESULT GetContextObject(KOVBaseUnknown_var& object) = 0;
    virtual HRESULT SetContextObject(const KOVBaseUnknown_var& object) = 0;
    virtual HRESULT BindTarget(KOVBaseUnknown_var& target) = 0;
    virtual HRESULT SetTarget(const KOVBaseUnknown_var& target) = 0;
    /// Which parts it has; a target that can be reached counts only when it offers the interface.
    virtual HRESULT GetLinkParts(const IID& interfaceId, bool& hasPath, bool& hasContext, bool& hasTarget) = 0;
    /// E_FAIL for one that never named anything.
    virtual HRESULT CheckValidity() = 0;
    /// S_OK when both name the same object on the same way, else S_FALSE.
    virtual HRESULT Compare(const PLMIOmbVirtualObjectDescriptor_var& other) = 0;
};

/// Made by its name, "PLMOmbVirtualObjectDescriptorFactory".
class PLMIOmbVirtualObjectDescriptorFactory : public KOVBaseUnknown {
    KOV_INTERFACE(PLMIOmbVirtualObjectDescriptorFactory, KOVBaseUnknown)
public:
    /// The target may be null.
    virtual HRESULT CreateDescriptor(const KOVBaseUnknown_var& target,
                                     PLMIOmbVirtualObjectDescriptor_var& descriptor) = 0;
};
