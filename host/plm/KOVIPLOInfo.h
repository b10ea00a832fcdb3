#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVILinkableObject);
KOV_DECLARE_HANDLE(KOVIPLMNavRepInstance);
KOV_DECLARE_HANDLE(KOVIPLOInfo);
KOV_DECLARE_HANDLE(KOVIPLOInfoFactory);
KOV_DECLARE_HANDLE(KOVIPrdObject);
KOV_DECLARE_HANDLE(KOVOmbObjectInContext);

/// Marks a product on the way to an object.
class KOVIPrdObject : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIPrdObject, KOVBaseUnknown)
};

/// A representation as it stands in a product.
class KOVIPLMNavRepInstance : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIPLMNavRepInstance, KOVBaseUnknown)
public:
    /// The component that it stands for.
    virtual HRESULT GetReference(KOVBaseUnknown_var& reference) = 0;
};

/// What an object knows that was picked in the product structure. A linkable object, a representation and the products
/// on the way: the first of them that there is tells what was picked; each may be null or empty.
class KOVIPLOInfo : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIPLOInfo, KOVBaseUnknown)
public:
    /// The document from which the object is seen.
    virtual HRESULT GetContext(KOVILinkableObject_var& context) = 0;
    virtual HRESULT SetContext(const KOVILinkableObject_var& context) = 0;
    virtual HRESULT GetLinkableObject(KOVILinkableObject_var& object) = 0;
    virtual HRESULT SetLinkableObject(const KOVILinkableObject_var& object) = 0;
    virtual HRESULT GetLeafObject(KOVBaseUnknown_var& representation) = 0;
    virtual HRESULT GetProductPath(KOVListValKOVBaseUnknown_var& products) = 0;
    /// E_FAIL without a context or without anything in it.
    virtual HRESULT Validate() = 0;
    virtual HRESULT GetObjectInContext(KOVOmbObjectInContext_var& object) = 0;
    /// Makes the object that links can lead to.
    virtual HRESULT CreatePLO(KOVILinkableObject_var& object) = 0;
};

/// Made by its name, "KOVPrdLOFactory".
class KOVIPLOInfoFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIPLOInfoFactory, KOVBaseUnknown)
public:
    /// An empty one, which holds what it is given.
    virtual HRESULT CreatePLOInfo(KOVIPLOInfo_var& info) = 0;
};
