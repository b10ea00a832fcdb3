#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibUpdateStatusAtom);
KOV_DECLARE_HANDLE(KOVIDibUpdateStatusGatherer);

/// A feature whose update status counts for the component that holds it.
class KOVIDibUpdateStatusAtom : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUpdateStatusAtom, KOVBaseUnknown)
public:
    virtual bool IsUpToDate() = 0;
    /// Something that the feature shows was brought in step with another document.
    virtual HRESULT TakeImpact() = 0;
};

/// Gathers the update status of a component from its atoms, which it holds weakly.
class KOVIDibUpdateStatusGatherer : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUpdateStatusGatherer, KOVBaseUnknown)
public:
    /// S_FALSE when the atom is registered already.
    virtual HRESULT Register(const KOVIDibUpdateStatusAtom_var& atom) = 0;
    virtual bool IsUpToDate() = 0;
};
