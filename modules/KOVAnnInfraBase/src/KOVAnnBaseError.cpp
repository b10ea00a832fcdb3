#include "KOVAnnBaseError.h"

KOVMetaClass* KOVAnnBaseError::MetaObject()
{
    static KOVMetaClass* const metaClass = KOVDefineClass("KOVAnnBaseError", KOVError::MetaObject());
    return metaClass;
}

void KOVAnnBaseError::GetErrorTable(unsigned int* count, const KOVErrDsc** table) const
{
    if (count) *count = 0;
    if (table) *table = nullptr;
}

KOVAnnBaseError& KOVAnnBaseError::Setup(const char* file, int line)
{
    KOVError::Setup(file, line);
    return *this;
}

void KOVAnnBaseError::raise() { throw ThrowSmartPtr(this); }
