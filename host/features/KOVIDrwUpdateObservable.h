#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwUpdateObservable);

/// A feature as the update engine sees it. Those who are told when it changes are held weakly and count once.
class KOVIDrwUpdateObservable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwUpdateObservable, KOVBaseUnknown)
public:
    /// Whether the feature needs no build; false as soon as something that it depends on changed.
    virtual bool IsDrwUpToDate() = 0;
    /// A feature that depends on this one, a `KOVIDrwUpdateListener`.
    virtual HRESULT AddUpdateImpact(const KOVBaseUnknown_var& dependent) = 0;
    virtual HRESULT RemoveUpdateImpact(const KOVBaseUnknown_var& dependent) = 0;
    /// An application that watches, a `KOVIDrwUpdateListener` too; it is told after the features.
    virtual HRESULT AddApplicativeUpdateListener(const KOVBaseUnknown_var& listener) = 0;
    virtual HRESULT RemoveApplicativeUpdateListener(const KOVBaseUnknown_var& listener) = 0;
    /// The features that this one is built from; the engine updates them first.
    virtual KOVListValKOVISpecObject_var GetListDependencies() = 0;
    /// The feature was modified: what depends on it is out of date.
    virtual void SignalUpdateImpact() = 0;
};
