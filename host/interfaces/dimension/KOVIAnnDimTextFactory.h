#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnDimTextFactory);
KOV_DECLARE_HANDLE(KOVIDrwText);

/// Creates the texts around the value of a dimension.
class KOVIAnnDimTextFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDimTextFactory, KOVBaseUnknown)
public:
    /// An empty text for a role such as "beforeElt"; null for an unknown role.
    virtual KOVIDrwText_var CreateDimText(const KOVUnicodeString& role) = 0;
};
