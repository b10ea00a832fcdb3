#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVISpecAttrKey.h"

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVISpecObject);
KOV_DECLARE_HANDLE(KOVIContainer);

/// A feature.
class KOVISpecObject : public KOVBaseUnknown {
    KOV_INTERFACE(KOVISpecObject, KOVBaseUnknown)
public:
    /// Name of the feature type.
    virtual const char* GetType() = 0;
    /// The feature that owns this one; null at the top.
    virtual KOVISpecObject_var GetFather() = 0;
    virtual KOVIContainer_var GetFeatContainer() = 0;

    /// Computes the feature, whether it is up to date or not; 0 for success.
    virtual int Build() = 0;
    /// Builds the feature when it is not up to date. May raise a KOVError.
    virtual int Update(const KOVBaseUnknown_var& domain = nullptr) = 0;
    virtual bool IsUpToDate(const KOVBaseUnknown_var& domain = nullptr) = 0;
    virtual void SetUpToDate(bool upToDate) = 0;

    /// Adds an attribute to this one feature, unless it has one of that name; answers its key.
    virtual const KOVISpecAttrKey* AddAttribute(const char* name, KOVAttributeKind kind,
                                                KOVAttributeKind elementKind = KOVAttributeKind::Integer) = 0;

    /// Deletes a component with all that it owns. A mode other than 0 says that the document is being closed.
    virtual void RemoveComponent(const KOVISpecObject_var& component, int mode = 0) = 0;
    /// The components, own and of components, that offer an interface.
    virtual KOVListValKOVBaseUnknown_var ListComponents(const IID& interfaceId) = 0;
    /// Moves a component to the end of a list of another feature, which becomes its father.
    virtual HRESULT MoveToList(const KOVISpecObject_var& component, const KOVISpecObject_var& target,
                               const KOVISpecAttrKey* targetList) = 0;
    /// A copy with all components, without father; null when it failed.
    virtual KOVISpecObject_var InstanciateForCopy(const KOVIContainer_var& container, const KOVUnicodeString& name) = 0;
};

template <class C, class I = KOVISpecObject> class TIEKOVISpecObject : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    const char* GetType() override { return this->implementation_->GetType(); }
    KOVISpecObject_var GetFather() override { return this->implementation_->GetFather(); }
    KOVIContainer_var GetFeatContainer() override { return this->implementation_->GetFeatContainer(); }
    int Build() override { return this->implementation_->Build(); }
    int Update(const KOVBaseUnknown_var& domain) override { return this->implementation_->Update(domain); }
    bool IsUpToDate(const KOVBaseUnknown_var& domain) override { return this->implementation_->IsUpToDate(domain); }
    void SetUpToDate(bool upToDate) override { this->implementation_->SetUpToDate(upToDate); }
    const KOVISpecAttrKey* AddAttribute(const char* name, KOVAttributeKind kind, KOVAttributeKind elementKind) override
    {
        return this->implementation_->AddAttribute(name, kind, elementKind);
    }
    void RemoveComponent(const KOVISpecObject_var& component, int mode) override
    {
        this->implementation_->RemoveComponent(component, mode);
    }
    KOVListValKOVBaseUnknown_var ListComponents(const IID& interfaceId) override
    {
        return this->implementation_->ListComponents(interfaceId);
    }
    HRESULT MoveToList(const KOVISpecObject_var& component, const KOVISpecObject_var& target,
                       const KOVISpecAttrKey* targetList) override
    {
        return this->implementation_->MoveToList(component, target, targetList);
    }
    KOVISpecObject_var InstanciateForCopy(const KOVIContainer_var& container, const KOVUnicodeString& name) override
    {
        return this->implementation_->InstanciateForCopy(container, name);
    }
};
