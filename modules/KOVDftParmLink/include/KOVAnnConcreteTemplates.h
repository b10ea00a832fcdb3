#pragma once
#include "KOVAnnLinkTemplate.h"
#include "PLMIOmbVirtualObjectDescriptor.h"

/// What both kinds of templates keep.
class KOVAnnConcreteTemplate : public KOVAnnLinkTemplate {
public:
    HRESULT GetTypeName(KOVUnicodeString& name) override { return name = typeName_, S_OK; }
    HRESULT GetAttributeName(KOVUnicodeString& name) override { return name = attributeName_, S_OK; }
    HRESULT IsTargetModified(bool& modified) override { return modified = isTargetModified_, S_OK; }
    HRESULT SetTypeName(const KOVUnicodeString& name) override { return SetName(typeName_, name); }
    HRESULT SetAttributeName(const KOVUnicodeString& name) override { return SetName(attributeName_, name); }

protected:
    bool isTargetModified_ = false;

private:
    static HRESULT SetName(KOVUnicodeString& name, const KOVUnicodeString& value);

    KOVUnicodeString typeName_, attributeName_;
};

/// Stands for an attribute of an object, which a descriptor names.
class KOVAnnConcreteLinkTemplate : public KOVAnnConcreteTemplate {
public:
    /// Needs both names. The target may be null.
    static HRESULT Create(const KOVUnicodeString& typeName, const KOVUnicodeString& attributeName,
                          KOVBaseUnknown* target, KOVAnnLinkTemplate_var& created);

    HRESULT HasTarget(bool& has) override { return has = bool(target_), S_OK; }
    /// S_FALSE for none.
    HRESULT GetTarget(KOVBaseUnknown_var& target) override;
    HRESULT PutTarget(KOVBaseUnknown* target) override;
    /// The target that the text has already; S_FALSE for null.
    HRESULT InitTarget(KOVBaseUnknown* target);

private:
    PLMIOmbVirtualObjectDescriptor_var target_;
};

/// Stands for an extended attribute of an object of the product, which its identifier names.
class KOVAnnConcreteEATemplate : public KOVAnnConcreteTemplate {
public:
    /// Needs both names. Value and identifier may be empty.
    static HRESULT Create(const KOVUnicodeString& typeName, const KOVUnicodeString& attributeName,
                          const KOVUnicodeString& attributeValue, const KOVUnicodeString& plmId,
                          KOVAnnLinkTemplate_var& created);

    HRESULT GetAttributeValue(KOVUnicodeString& value) override { return value = attributeValue_, S_OK; }
    HRESULT GetEATarget(KOVUnicodeString& plmId) override { return plmId = plmId_, S_OK; }
    HRESULT HasTarget(bool& has) override { return has = !plmId_.IsEmpty(), S_OK; }
    HRESULT PutEATarget(const KOVUnicodeString& plmId) override;
    HRESULT SetAttributeValue(const KOVUnicodeString& value) { return attributeValue_ = value, S_OK; }
    /// The target that the text has already.
    HRESULT InitEATarget(const KOVUnicodeString& plmId) { return plmId_ = plmId, S_OK; }

private:
    KOVUnicodeString attributeValue_, plmId_;
};
