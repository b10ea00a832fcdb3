#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDrwLock);

/// An object that can be locked against changes.
class KOVIDrwLock : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwLock, KOVBaseUnknown)
public:
    /// For an operation, or for all with an empty name.
    virtual bool IsLocked(const KOVUnicodeString& operation) = 0;
};
