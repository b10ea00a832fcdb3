#pragma once
#include "KOVDibObservable.h"
#include "KOVIDrwUpdateListener.h"
#include "KOVIDrwUpdateObservable.h"

KOV_DECLARE_HANDLE(KOVISpecObject);

/// The host's part in the update of a feature, bound to `KOVIDrwUpdateObservable` directly and to
/// `KOVIDrwUpdateListener` through a forwarder; a derived class says what its features are built from.
class KOVCompDrwUpdateAdapter : public KOVIDrwUpdateObservable {
public:
    using KOVIDrwUpdateObservable::KOVIDrwUpdateObservable;

    bool IsDrwUpToDate() override;
    HRESULT AddUpdateImpact(const KOVBaseUnknown_var& dependent) override { return impacts_.Add(dependent); }
    HRESULT RemoveUpdateImpact(const KOVBaseUnknown_var& dependent) override { return impacts_.Remove(dependent); }
    HRESULT AddApplicativeUpdateListener(const KOVBaseUnknown_var& listener) override
    {
        return applications_.Add(listener);
    }
    HRESULT RemoveApplicativeUpdateListener(const KOVBaseUnknown_var& listener) override
    {
        return applications_.Remove(listener);
    }
    void SignalUpdateImpact() override;

    // KOVIDrwUpdateListener
    virtual void OnUpdateStatusChanged(const KOVBaseUnknown_var& dependency);
    virtual HRESULT AddUpdateDependencies(const KOVListValKOVBaseUnknown_var& dependencies);
    virtual HRESULT RemoveUpdateDependency(const KOVBaseUnknown_var& dependency);
    virtual void OnCacheInvalid();

    /// What was declared with `AddUpdateDependencies` and still exists.
    KOVListValKOVBaseUnknown_var GetDeclaredDependencies() const { return dependencies_.GetObservers(); }

private:
    KOVDibObservable impacts_, applications_, dependencies_;
};

class KOVDrwUpdateEngine {
public:
    /// Updates a feature after all that it is built from, each feature once; circles of dependencies end. From then on
    /// it is out of date when one of them changes. E_FAIL when a build failed; the others are updated nevertheless.
    static HRESULT Update(const KOVISpecObject_var& feature);
};
