/*
 * Lets the protocol of an object decide which update dependencies reach the base class.
 * AddUpdateDependencies filters a copy, as its argument is const: the layout protocol keeps the
 * list, while drawing and feature empty it, so that the base class gets an empty one. A failure or
 * another protocol ends with E_UNEXPECTED before the base class is called.
 */
#include "KOVAnnDrwUpdateAdapter.h"
#include "KOVCheck.h"
#include "KOVISpecObject.h"

using Services = KOVDrwUpdateDependenciesServices;

HRESULT KOVAnnDrwUpdateAdapter::AddUpdateDependencies(const KOVListValKOVBaseUnknown_var& dependencies)
{
    KOVListValKOVBaseUnknown_var accepted = dependencies;
    if (!KOVCheckSuccess(FilterUpdateDependencies(accepted))) return E_UNEXPECTED;
    return KOVCompDrwUpdateAdapter::AddUpdateDependencies(accepted);
}

HRESULT KOVAnnDrwUpdateAdapter::GetProtocol(Services::DrwProtocol& protocol)
{
    return Services::GetDrwProtocol(this, protocol);
}

HRESULT KOVAnnDrwUpdateAdapter::FilterUpdateDependencies(KOVListValKOVBaseUnknown_var& dependencies)
{
    Services::DrwProtocol protocol = Services::ProtocolUnidentified;
    if (!KOVCheckSuccess(GetProtocol(protocol))) return E_UNEXPECTED;
    switch (protocol) {
    case Services::ProtocolLayout:
        return S_OK;
    case Services::ProtocolDrawing:
    case Services::ProtocolFeature:
        dependencies.RemoveAll();
        return S_OK;
    default:
        KOVCheckMessage("KOVAnnDrwUpdateAdapter::_GetProtocol returns an unexpected value!");
        return E_UNEXPECTED;
    }
}
