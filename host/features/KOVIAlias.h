#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAlias);

/// The name that people see.
class KOVIAlias : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAlias, KOVBaseUnknown)
public:
    virtual void SetAlias(const KOVUnicodeString& alias) = 0;
    virtual KOVUnicodeString GetAlias() = 0;
};

/// The host's aliases: the feature type, unless one was set. Kinds that store theirs derive from it.
class KOVEOsmAlias : public KOVIAlias {
public:
    using KOVIAlias::KOVIAlias;
    void SetAlias(const KOVUnicodeString& alias) override { alias_ = alias; }
    KOVUnicodeString GetAlias() override;

private:
    KOVUnicodeString alias_;
};

/// Alias of any object, for traces: its class name when it has no alias, empty for null.
KOVUnicodeString KOVDibAliasName(KOVBaseUnknown* object);
