#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

/// Row of an error class's own table of messages.
struct KOVErrDsc {
    unsigned int id;
    const char* key;
};

/// Error that the host's services raise. It is thrown in a smart pointer of its own, so that a handler for
/// `KOVError::ThrowSmartPtr` catches the errors of every class.
class KOVError : public KOVBaseUnknown {
    KOV_INTERFACE(KOVError, KOVBaseUnknown)
public:
    class ThrowSmartPtr {
    public:
        explicit ThrowSmartPtr(KOVError* error) : error_(error) {}
        KOVError* operator->() const { return error_.Get(); }
        /// Ends the handling: writes the error to the trace "Errors".
        void Flush() const;

    private:
        KOVHandle<KOVError> error_;
    };

    explicit KOVError(unsigned int id, const char* key = "", const char* catalog = "KOVError");
    KOVError(const KOVError& other);
    KOVError& operator=(const KOVError& other);

    static KOVMetaClass* MetaObject();
    unsigned int GetId() const { return id_; }
    const char* GetKey() const { return key_.c_str(); }
    const char* GetCatalog() const { return catalog_.c_str(); }
    /// The catalog's text for the key.
    KOVUnicodeString GetMessageText() const;
    /// Notes where the error was raised.
    KOVError& Setup(const char* file, int line);

    virtual KOVError* CloneSelf() const { return new KOVError(*this); }
    virtual void GetErrorTable(unsigned int* count, const KOVErrDsc** table) const;
    /// The thrown pointer shares this object, which has to stand on the heap.
    [[noreturn]] virtual void raise();

protected:
    KOVMetaClass* DoGetMetaObject() const override { return MetaObject(); }

private:
    unsigned int id_;
    std::string key_, catalog_, file_;
    int line_ = 0;
};
