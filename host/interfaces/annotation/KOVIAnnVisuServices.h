#pragma once
#include "KOVInterface.h"

class KOVPathElement;
class KOVRep;
class KOVRepPath;
KOV_DECLARE_HANDLE(KOVIAnnVisuServices);
KOV_DECLARE_HANDLE(KOV2DBagRep);

/// How an annotation looks when it is highlighted: the outline of its text box, its leaders and its frame.
class KOVIAnnVisuServices : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnVisuServices, KOVBaseUnknown)
public:
    /// Appends the highlighted pieces of a representation to a path.
    virtual HRESULT BuildAnnHLLook(KOVRep* rep, const KOVPathElement& path, KOVRepPath& repPath) = 0;
    /// Puts them into a bag, and appends both to the path if asked to.
    virtual HRESULT BuildAnnHLLookRep(KOVRep* rep, bool addToPath, const KOVPathElement& path, KOVRepPath& repPath,
                                      KOV2DBagRep_var& highlight) = 0;
};
