/*
 * Marks features as out of date and builds them again after what they depend on. A change travels
 * from a feature to its dependents through OnUpdateStatusChanged and SignalUpdateImpact, while the
 * engine goes the other way and updates the dependencies first. Both rely on the impacts, which
 * AddUpdateDependencies and the engine register with each observable dependency.
 */
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVCheck.h"
#include "KOVError.h"
#include "KOVISpecObject.h"
#include "KOVNullHandleError.h"
#include <unordered_set>

bool KOVCompDrwUpdateAdapter::IsDrwUpToDate() { return KOVISpecObject_var(this)->IsUpToDate(); }

void KOVCompDrwUpdateAdapter::SignalUpdateImpact()
{
    // Pointers, since a braced list of the observables themselves would copy them.
    for (const KOVDibObservable* told : {&impacts_, &applications_})
        for (const KOVBaseUnknown_var& each : told->GetObservers())
            if (KOVIDrwUpdateListener_var listener = each) listener->OnUpdateStatusChanged(GetImpl());
}

void KOVCompDrwUpdateAdapter::OnUpdateStatusChanged(const KOVBaseUnknown_var&)
{
    const KOVISpecObject_var feature(this);
    if (!feature->IsUpToDate()) return; // and so is what depends on it; circles end here
    // Cleared before the signal goes out, so that a circle coming back here returns at the check
    // above; in the other order it would recurse without end.
    feature->SetUpToDate(false);
    SignalUpdateImpact();
}

HRESULT KOVCompDrwUpdateAdapter::AddUpdateDependencies(const KOVListValKOVBaseUnknown_var& dependencies)
{
    HRESULT result = S_OK;
    for (const KOVBaseUnknown_var& dependency : dependencies) {
        // A refused entry only changes the result; the rest of the list is still added.
        if (Failed(dependencies_.Add(dependency))) result = E_INVALIDARG;
        if (KOVIDrwUpdateObservable_var observable = dependency) observable->AddUpdateImpact(GetImpl());
    }
    return result;
}

HRESULT KOVCompDrwUpdateAdapter::RemoveUpdateDependency(const KOVBaseUnknown_var& dependency)
{
    if (KOVIDrwUpdateObservable_var observable = dependency) observable->RemoveUpdateImpact(GetImpl());
    return dependencies_.Remove(dependency);
}

void KOVCompDrwUpdateAdapter::OnCacheInvalid() { OnUpdateStatusChanged(nullptr); }

namespace {

HRESULT Update(const KOVISpecObject_var& feature, std::unordered_set<const KOVBaseUnknown*>& visited)
{
    // Marked before its dependencies are visited: in a circle A, B, A the second A answers S_OK at
    // once, and B is built before A.
    if (feature.IsNull() || !visited.insert(feature->GetImpl()).second) return S_OK;
    HRESULT result = S_OK;
    if (KOVIDrwUpdateObservable_var observable = feature)
        for (const KOVISpecObject_var& dependency : observable->GetListDependencies()) {
            if (Failed(Update(dependency, visited))) result = E_FAIL;
            if (KOVIDrwUpdateObservable_var impacting = dependency) impacting->AddUpdateImpact(feature);
        }
    try {
        // Tried even when a dependency failed. The result stays E_FAIL then, so the flag is
        // cleared below although this build itself may have gone well.
        if (feature->Update() != 0) result = E_FAIL;
    } catch (const KOVError::ThrowSmartPtr& error) {
        error.Flush();
        result = E_FAIL;
    } catch (const KOVNullHandleError& error) {
        result = E_FAIL;
        KOVCheckMessage(error.what());
    }
    // What depends on something broken is built again with it.
    if (Failed(result)) feature->SetUpToDate(false);
    return result;
}

} // namespace

HRESULT KOVDrwUpdateEngine::Update(const KOVISpecObject_var& feature)
{
    std::unordered_set<const KOVBaseUnknown*> visited;
    return ::Update(feature, visited);
}
