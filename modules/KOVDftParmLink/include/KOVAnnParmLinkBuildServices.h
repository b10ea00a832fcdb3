#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

/// What the links of texts show.
class KOVAnnParmLinkBuildServices {
public:
    KOVAnnParmLinkBuildServices() = delete;
    /// The value as it is now. S_FALSE when only the stored one can be shown, as for a target out of reach: then the
    /// text is that one, or stays as it was.
    static HRESULT BuildLinkDisplayString(KOVBaseUnknown* link, KOVUnicodeString& text);
    /// Stores the value as it is now, if it can be had.
    static HRESULT UpdateLinkValue(KOVBaseUnknown* link);
};
