#pragma once
#include "KOVIType.h"
#include "KOVUnicodeString.h"

/// Description of an attribute of a knowledge type.
class KOVAttributeInfos {
public:
    KOVAttributeInfos() = default;
    KOVAttributeInfos(const KOVIType_var& type, const KOVUnicodeString& name, const KOVUnicodeString& displayName = {})
        : type_(type), name_(name), displayName_(displayName)
    {
    }

    const KOVIType_var& Type() const { return type_; }
    const KOVUnicodeString& Name() const { return name_; }
    /// The name that people see; may be empty.
    const KOVUnicodeString& GetNLSName() const { return displayName_; }

private:
    KOVIType_var type_;
    KOVUnicodeString name_, displayName_;
};
