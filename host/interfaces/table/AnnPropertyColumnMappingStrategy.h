#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(AnnPropertyColumnMappingStrategy);

/// Says where a legend table shows what.
class AnnPropertyColumnMappingStrategy : public KOVBaseUnknown {
    KOV_CLASS(AnnPropertyColumnMappingStrategy, KOVBaseUnknown)
public:
    enum Role : int { RoleDesignation = 0, RoleSymbol = 1, RoleFirstContainer = 2, RoleTotal = 3 };
    /// Whether the counts of one container stand to the left of another's.
    using ContainerComparator = bool (*)(KOVBaseUnknown* container, KOVBaseUnknown* other);

    /// Column of a role, counted from 1. 0 is the last column, a negative number leaves the role out.
    virtual int GetColumnIndex(int role) = 0;
    /// What stands for a designation that a container doesn't have.
    virtual KOVUnicodeString GetEmptyCountText() = 0;
    virtual ContainerComparator GetContainerComparator() = 0;
};
