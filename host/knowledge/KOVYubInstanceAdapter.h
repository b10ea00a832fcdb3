#pragma once
#include "KOVDibObservable.h"
#include "KOVIInstance.h"
#include "KOVIParmPublisher.h"
#include "KOVUnicodeString.h"

class KOVAttributeInfos;
class KOVISpecAttrKey;
KOV_DECLARE_HANDLE(KOVIContainer);
KOV_DECLARE_HANDLE(KOVIValue);

/// Base of the knowledge instances, bound to `KOVIInstance`, `KOVIInstanceAttributes` and `KOVIParmPublisher` through
/// forwarders. It has no attributes and no children; a derived class gives them.
class KOVYubInstanceAdapter : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;

    // KOVIInstance
    virtual KOVIType_var Type() const;
    virtual KOVIInstance_var GetOwner();
    HRESULT AddInstanceListener(const KOVIInstanceListener_var& listener) { return listeners_.Add(listener); }
    HRESULT RemoveInstanceListener(const KOVIInstanceListener_var& listener) { return listeners_.Remove(listener); }

    // KOVIInstanceAttributes
    virtual KOVIValue_var GetValue(const KOVUnicodeString& name);
    virtual HRESULT SetValue(const KOVUnicodeString& name, const KOVIValue_var& value);

    // KOVIParmPublisher
    virtual void GetDirectChildren(const char* typeName, KOVListValKOVISpecObject_var& children);
    virtual void GetAllChildren(const char* typeName, KOVListValKOVISpecObject_var& children);
    virtual void VisitChildren(KOVIVisitor* visitor, int recursive);
    virtual bool AllowUserAppend() const { return false; }

    // Where parameters that people add are kept: the container, and the feature's attributes for them and their types.
    virtual KOVIContainer_var GetContainer();
    virtual const KOVISpecAttrKey* CompAttrKey() const { return nullptr; }
    virtual const KOVISpecAttrKey* SupportedTypesAttrKey() const { return nullptr; }

protected:
    /// Tells the listeners that an attribute changed.
    void NotifyInstanceChange();

private:
    void ListChildren(const char* typeName, int recursive, KOVListValKOVISpecObject_var& children);

    KOVDibObservable listeners_;
};
