#pragma once
#include "KOVError.h"

/// Error of the library for the host's libraries, with messages in the catalog of its name. The library itself raises
/// none.
class KOVAnnBaseError : public KOVError {
    KOV_INTERFACE(KOVAnnBaseError, KOVError)
public:
    class ThrowSmartPtr : public KOVError::ThrowSmartPtr {
    public:
        using KOVError::ThrowSmartPtr::ThrowSmartPtr;
    };

    explicit KOVAnnBaseError(unsigned int id) : KOVError(id) {}
    KOVAnnBaseError(unsigned int id, const char* key, const char* catalog) : KOVError(id, key, catalog) {}
    explicit KOVAnnBaseError(const char* key) : KOVError(0, key, "KOVAnnBaseError") {}
    KOVAnnBaseError(const KOVAnnBaseError& other) : KOVError(other) {}

    static KOVMetaClass* MetaObject();
    KOVAnnBaseError* CloneSelf() const override { return new KOVAnnBaseError(*this); }
    /// The library has no table of its own.
    void GetErrorTable(unsigned int* count, const KOVErrDsc** table) const override;
    KOVAnnBaseError& Setup(const char* file, int line);
    [[noreturn]] void raise() override;

protected:
    KOVMetaClass* DoGetMetaObject() const override { return MetaObject(); }
};
