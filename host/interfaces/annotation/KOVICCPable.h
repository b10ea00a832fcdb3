#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVICCPable);

/// An object that says whether it may be cut and copied.
class KOVICCPable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVICCPable, KOVBaseUnknown)
public:
    virtual HRESULT IsElementAuthorized(KOVBaseUnknown* context, bool& authorized) = 0;
    /// With a message for the user where it may not.
    virtual HRESULT IsCutCopyAuthorized(KOVBaseUnknown* context, bool& authorized, KOVUnicodeString& message) = 0;
};
