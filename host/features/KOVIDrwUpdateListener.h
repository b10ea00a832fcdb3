#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwUpdateListener);

/// A feature that has to be built anew when others change.
class KOVIDrwUpdateListener : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwUpdateListener, KOVBaseUnknown)
public:
    /// Something that it depends on was modified or deleted, or is out of date itself.
    virtual void OnUpdateStatusChanged(const KOVBaseUnknown_var& dependency) = 0;
    /// Declares what it depends on, besides what its own attributes say.
    virtual HRESULT AddUpdateDependencies(const KOVListValKOVBaseUnknown_var& dependencies) = 0;
    /// S_FALSE when the dependency was not declared.
    virtual HRESULT RemoveUpdateDependency(const KOVBaseUnknown_var& dependency) = 0;
    /// The document was changed as a whole, by undo for instance: what is known of the dependencies is void.
    virtual void OnCacheInvalid() = 0;
};
