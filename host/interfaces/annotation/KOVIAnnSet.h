#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnSet);

/// What holds annotations, as those who put annotations there see it.
class KOVIAnnSet : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnSet, KOVBaseUnknown)
public:
    /// The annotation becomes a component of the set's feature.
    virtual HRESULT AddAnnotation(KOVBaseUnknown* annotation) = 0;
    virtual HRESULT ListAnnotations(KOVListValKOVBaseUnknown_var& annotations) = 0;
};
