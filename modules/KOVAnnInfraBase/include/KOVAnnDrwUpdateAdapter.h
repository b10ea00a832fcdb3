#pragma once
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDrwUpdateDependenciesServices.h"

/// Base of the update extensions of the annotation kinds: a kind says what its features are built from, and which of
/// the dependencies that others declare may be recorded.
class KOVAnnDrwUpdateAdapter : public KOVCompDrwUpdateAdapter {
public:
    using KOVCompDrwUpdateAdapter::KOVCompDrwUpdateAdapter;
    HRESULT AddUpdateDependencies(const KOVListValKOVBaseUnknown_var& dependencies) override;

protected:
    virtual HRESULT GetProtocol(KOVDrwUpdateDependenciesServices::DrwProtocol& protocol);
    /// Takes out what must not be recorded; a failure refuses everything. Here only a 2D layout records dependencies.
    virtual HRESULT FilterUpdateDependencies(KOVListValKOVBaseUnknown_var& dependencies);
};
