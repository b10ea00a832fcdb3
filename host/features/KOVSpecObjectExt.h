#pragma once
#include "KOVISpecObject.h"

/// Base of the extensions that are a feature's own behaviour, bound to `KOVISpecObject`, `KOVIBuild` or
/// `LifeCycleObject` through forwarders: each operation does what the host does for a feature without such an
/// extension, and a derived class overrides what differs.
class KOVSpecObjectExt : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;

    virtual const char* GetType();
    virtual KOVISpecObject_var GetFather();
    virtual KOVIContainer_var GetFeatContainer();
    /// Nothing to compute here; 0.
    virtual int Build() { return 0; }
    int DoBuild() { return Build(); } ///< the build as `KOVISpecObject` calls it
    virtual int Update(const KOVBaseUnknown_var& domain);
    virtual bool IsUpToDate(const KOVBaseUnknown_var& domain);
    virtual void SetUpToDate(bool upToDate);
    virtual const KOVISpecAttrKey* AddAttribute(const char* name, KOVAttributeKind kind, KOVAttributeKind elementKind,
                                                bool forComponents);
    virtual void RemoveComponent(const KOVISpecObject_var& component, int mode);
    virtual KOVListValKOVBaseUnknown_var ListComponents(const IID& interfaceId);
    virtual HRESULT MoveToList(const KOVISpecObject_var& component, const KOVISpecObject_var& target,
                               const KOVISpecAttrKey* targetList);
    virtual KOVISpecObject_var InstanciateForCopy(const KOVIContainer_var& container, const KOVUnicodeString& name);
    virtual void remove(int mode);
    /// The feature was read anew from its document: what was kept of it is void.
    virtual void Reset() {}

private:
    KOVISpecObject& Feature();
};
