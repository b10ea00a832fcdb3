#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

/// Is shown the children of a publisher, one after the other.
class KOVIVisitor {
public:
    virtual ~KOVIVisitor() = default;
    virtual HRESULT Visit(const KOVBaseUnknown_var& child) = 0;
};

/// Collects the children of a feature type or class; an empty type name takes all.
class KOVStdVisitor : public KOVIVisitor {
public:
    KOVStdVisitor(const char* typeName, KOVListValKOVBaseUnknown_var& found) : typeName_(typeName), found_(found) {}
    HRESULT Visit(const KOVBaseUnknown_var& child) override
    {
        if (*typeName_ && !child->IsAKindOf(typeName_)) return S_FALSE;
        found_.Append(child);
        return S_OK;
    }

private:
    const char* const typeName_;
    KOVListValKOVBaseUnknown_var& found_;
};
