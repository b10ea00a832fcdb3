#pragma once
#include "KOVIType.h"
#include "KOVUnicodeString.h"

/// Description of an attribute of a knowledge type.
class KOVAttributeInfos {
public:
    KOVAttributeInfos() = default;
    KOVAttributeInfos(const KOVIType_var& type, const KOVUnicodeString& name, const KOVUnicodeString& displayName = {},
                      int maxLength = 0, bool computed = false)
        : type_(type), name_(name), displayName_(displayName), maxLength_(maxLength), computed_(computed)
    {
    }

    const KOVIType_var& Type() const { return type_; }
    const KOVUnicodeString& Name() const { return name_; }
    /// The name that people see; may be empty.
    const KOVUnicodeString& GetNLSName() const { return displayName_; }
    /// The characters that a string may have; 0 when that wasn't declared.
    int GetMaxLength() const { return maxLength_; }
    /// The object works the value out whenever it is asked.
    bool IsComputed() const { return computed_; }

private:
    KOVIType_var type_;
    KOVUnicodeString name_, displayName_;
    int maxLength_ = 0;
    bool computed_ = false;
};
