/*
 * Connects a feature with the update: calls about listeners and state are handed to its
 * KOVFeature, while the adapter itself keeps what the feature depends on. Each dependency between
 * features is recorded on both sides, in dependencies_ here and among the update listeners of the
 * other feature, and has to be added and removed on both. News from a dependency comes in through
 * OnUpdateStatusChanged.
 */
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVFeature.h"
#include "KOVSteps.h"

KOVFeature& KOVCompDrwUpdateAdapter::Feature() { return *KOVSysDynamicCast<KOVFeature>(this); }

bool KOVCompDrwUpdateAdapter::IsDrwUpToDate() { return KOVISpecObject_var(this)->IsUpToDate(); }

HRESULT KOVCompDrwUpdateAdapter::AddUpdateImpact(const KOVBaseUnknown_var& dependent)
{
    return Feature().GetUpdateListeners().features.Add(dependent);
}

HRESULT KOVCompDrwUpdateAdapter::RemoveUpdateImpact(const KOVBaseUnknown_var& dependent)
{
    return Feature().GetUpdateListeners().features.Remove(dependent);
}

HRESULT KOVCompDrwUpdateAdapter::AddApplicativeUpdateListener(const KOVBaseUnknown_var& listener)
{
    return Feature().GetUpdateListeners().applications.Add(listener);
}

HRESULT KOVCompDrwUpdateAdapter::RemoveApplicativeUpdateListener(const KOVBaseUnknown_var& listener)
{
    return Feature().GetUpdateListeners().applications.Remove(listener);
}

void KOVCompDrwUpdateAdapter::SignalUpdateImpact() { Feature().SignalChange(); }

void KOVCompDrwUpdateAdapter::OnUpdateStatusChanged(const KOVBaseUnknown_var& dependency)
{
    // A feature can be asked for its state, so the decision is left to OnDependencyChanged. For
    // anything else the dependent feature simply goes out of date.
    if (auto* feature = KOVSysDynamicCast<KOVFeature>(dependency.GetObject()))
        Feature().OnDependencyChanged(feature);
    else
        Feature().SetUpToDate(false);
}

HRESULT KOVCompDrwUpdateAdapter::AddUpdateDependencies(const KOVListValKOVBaseUnknown_var& dependencies)
{
    HRESULT result = S_OK;
    for (const KOVBaseUnknown_var& dependency : dependencies) {
        const HRESULT added = dependencies_.Add(dependency);
        // A bad entry doesn't stop the others, and a duplicate is skipped without an error: for
        // {a, null, a, b}, a and b are added once each and the result is E_INVALIDARG.
        if (Failed(added)) result = E_INVALIDARG;
        if (added != S_OK) continue;
        if (auto* feature = KOVSysDynamicCast<KOVFeature>(dependency.GetObject()))
            feature->GetUpdateListeners().features.Add(GetImpl());
        // Treated like a change, since the new dependency may already be out of date.
        OnUpdateStatusChanged(dependency);
    }
    return result;
}

HRESULT KOVCompDrwUpdateAdapter::RemoveUpdateDependency(const KOVBaseUnknown_var& dependency)
{
    auto* feature = KOVSysDynamicCast<KOVFeature>(dependency.GetObject());
    if (feature && feature->HasUpdateListeners()) feature->GetUpdateListeners().features.Remove(GetImpl());
    return dependencies_.Remove(dependency);
}

void KOVCompDrwUpdateAdapter::OnCacheInvalid() { Feature().SetUpToDate(false); }

HRESULT KOVDrwUpdateEngine::Update(const KOVISpecObject_var& feature)
{
    // Stays a failure if Update raises an error before it returns. A null feature has nothing to
    // build and counts as success.
    int result = E_FAIL;
    KOVGoesWell([&] { result = feature.IsNull() ? 0 : feature->Update(); });
    return result == 0 ? S_OK : E_FAIL;
}
