#pragma once
#include "KOVError.h"

/// Error of the library for the host's libraries, with messages in the catalog of its name. The library itself raises
/// none.
class KOVAnnBaseError : public KOVError {
    KOV_CLASS(KOVAnnBaseError, KOVError)
public:
    /// Caught by a handler for `KOVError::ThrowSmartPtr` too.
    class ThrowSmartPtr : public KOVError::ThrowSmartPtr {
    public:
        using KOVError::ThrowSmartPtr::ThrowSmartPtr;
    };

    explicit KOVAnnBaseError(const char* key) : KOVError(0, key, "KOVAnnBaseError") {}

    KOVAnnBaseError* CloneSelf() const override { return new KOVAnnBaseError(*this); }
    [[noreturn]] void raise() override;
};
