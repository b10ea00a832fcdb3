#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnLinks);

/// The geometry that an annotation or a leader follows, so that the host can hand it on to a copy. Always three
/// entries, null where there is nothing: the two elements of the position and the element of the orientation.
class KOVIAnnLinks : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnLinks, KOVBaseUnknown)
public:
    virtual KOVListValKOVBaseUnknown_var GetLinks() = 0;
    /// The same, with the connectors of applications taken out of the associations; of the orientation only these.
    virtual KOVListValKOVBaseUnknown_var DetachLinks() = 0;
    /// Ties the associations that exist to other elements; E_FAIL when there is none.
    virtual HRESULT SetLinks(const KOVListValKOVBaseUnknown_var& links) = 0;
};
