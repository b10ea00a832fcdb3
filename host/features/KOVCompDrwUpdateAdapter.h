#pragma once
#include "KOVDibObservable.h"
#include "KOVIDrwUpdateListener.h"
#include "KOVIDrwUpdateObservable.h"

class KOVFeature;
KOV_DECLARE_HANDLE(KOVISpecObject);

/// The host's part in the update of a feature, bound to `KOVIDrwUpdateObservable` directly and to
/// `KOVIDrwUpdateListener` through a forwarder; a derived class says what its features are built from.
class KOVCompDrwUpdateAdapter : public KOVIDrwUpdateObservable {
public:
    using KOVIDrwUpdateObservable::KOVIDrwUpdateObservable;

    bool IsDrwUpToDate() override;
    HRESULT AddUpdateImpact(const KOVBaseUnknown_var& dependent) override;
    HRESULT RemoveUpdateImpact(const KOVBaseUnknown_var& dependent) override;
    HRESULT AddApplicativeUpdateListener(const KOVBaseUnknown_var& listener) override;
    HRESULT RemoveApplicativeUpdateListener(const KOVBaseUnknown_var& listener) override;
    void SignalUpdateImpact() override;

    // KOVIDrwUpdateListener
    virtual void OnUpdateStatusChanged(const KOVBaseUnknown_var& dependency);
    virtual HRESULT AddUpdateDependencies(const KOVListValKOVBaseUnknown_var& dependencies);
    virtual HRESULT RemoveUpdateDependency(const KOVBaseUnknown_var& dependency);
    virtual void OnCacheInvalid();

    /// What was declared with `AddUpdateDependencies` and still exists.
    KOVListValKOVBaseUnknown_var GetDeclaredDependencies() const { return dependencies_.GetObservers(); }

private:
    KOVFeature& Feature();

    KOVDibObservable dependencies_;
};

class KOVDrwUpdateEngine {
public:
    /// Brings a feature up to date, with all that it depends on. E_FAIL when a build failed; the others are built
    /// nevertheless, and those that depend on it again at the next update.
    static HRESULT Update(const KOVISpecObject_var& feature);
};
