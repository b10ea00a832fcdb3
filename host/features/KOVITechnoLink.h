#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVITechnoLink);

/// What a feature refers to, by name.
class KOVITechnoLink : public KOVBaseUnknown {
    KOV_INTERFACE(KOVITechnoLink, KOVBaseUnknown)
public:
    /// The feature in an attribute of that name, or the first in a list whose name is the plural; null when there is
    /// none.
    virtual KOVBaseUnknown_var GetLink(const char* name) = 0;
};
