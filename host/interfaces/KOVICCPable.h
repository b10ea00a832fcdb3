#pragma once
#include "KOVInterface.h"

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVICCPable);

/// An object that says whether it may be cut and copied.
class KOVICCPable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVICCPable, KOVBaseUnknown)
public:
    virtual HRESULT IsElementAuthorized(KOVBaseUnknown* context, bool& authorized) = 0;
    /// With a message for the user where it may not.
    virtual HRESULT IsCutCopyAuthorized(KOVBaseUnknown* context, bool& authorized, KOVUnicodeString& message) = 0;
};

template <class C, class I = KOVICCPable> class TIEKOVICCPable : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT IsElementAuthorized(KOVBaseUnknown* context, bool& authorized) override
    {
        return this->implementation_->IsElementAuthorized(context, authorized);
    }
    HRESULT IsCutCopyAuthorized(KOVBaseUnknown* context, bool& authorized, KOVUnicodeString& message) override
    {
        return this->implementation_->IsCutCopyAuthorized(context, authorized, message);
    }
};
