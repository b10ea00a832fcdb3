#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnUpdateImpactable);

/// A feature, mostly a view or another set, that is out of date as soon as one of those declared to it is.
class KOVIAnnUpdateImpactable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnUpdateImpactable, KOVBaseUnknown)
public:
    virtual HRESULT AddUpdateDependency(KOVBaseUnknown* feature) = 0;
    virtual HRESULT AddUpdateDependencies(const KOVListValKOVBaseUnknown_var& features) = 0;
    virtual HRESULT RemoveUpdateDependency(KOVBaseUnknown* feature) = 0;
};
