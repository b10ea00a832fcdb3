#include "KOVAnnDrwUpdateAdapter.h"
#include "KOVCheck.h"
#include "KOVISpecObject.h"

HRESULT KOVAnnDrwUpdateAdapter::AddUpdateDependencies(const KOVListValKOVBaseUnknown_var& dependencies)
{
    KOVListValKOVBaseUnknown_var accepted = dependencies;
    if (!KOVCheckSuccess(FilterUpdateDependencies(accepted))) return E_UNEXPECTED;
    return KOVCompDrwUpdateAdapter::AddUpdateDependencies(accepted);
}

HRESULT KOVAnnDrwUpdateAdapter::GetProtocol(KOVDrwUpdateDependenciesServices::DrwProtocol& protocol)
{
    return KOVDrwUpdateDependenciesServices::GetDrwProtocol(this, protocol);
}
