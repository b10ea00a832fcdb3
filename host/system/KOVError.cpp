#include "KOVError.h"
#include "KOVMsgCatalog.h"
#include "KOVTrace.h"

namespace {

const KOVTrace Errors("Errors", "Errors that were caught and dropped");

} // namespace

KOVError::KOVError(unsigned int id, const char* key, const char* catalog) : id_(id), key_(key), catalog_(catalog) {}

KOVError::KOVError(const KOVError& other)
    : KOVBaseUnknown(), id_(other.id_), key_(other.key_), catalog_(other.catalog_), file_(other.file_),
      line_(other.line_)
{
}

KOVError& KOVError::operator=(const KOVError& other)
{
    id_ = other.id_;
    key_ = other.key_;
    catalog_ = other.catalog_;
    file_ = other.file_;
    line_ = other.line_;
    return *this;
}

KOVMetaClass* KOVError::MetaObject()
{
    static KOVMetaClass* const metaClass = KOVDefineClass("KOVError", KOVBaseUnknown::MetaObject());
    return metaClass;
}

KOVUnicodeString KOVError::GetMessageText() const
{
    return KOVMsgCatalog::BuildMessage(catalog_.c_str(), key_.c_str(), key_.c_str());
}

KOVError& KOVError::Setup(const char* file, int line)
{
    file_ = file;
    line_ = line;
    return *this;
}

void KOVError::GetErrorTable(unsigned int* count, const KOVErrDsc** table) const
{
    *count = 0;
    *table = nullptr;
}

void KOVError::raise() { throw ThrowSmartPtr(this); }

void KOVError::ThrowSmartPtr::Flush() const { Errors.Print("%s\n", error_->GetMessageText().ConvertToUTF8().c_str()); }
