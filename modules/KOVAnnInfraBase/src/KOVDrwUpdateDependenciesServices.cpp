#include "KOVDrwUpdateDependenciesServices.h"
#include "KOVAnnLeaders.h"
#include "KOVCheck.h"
#include "KOVIContainer.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecObject.h"
#include "KOVMetaClass.h"
#include "KOVTracedObject.h"

namespace {

const KOVTrace Trace("DRWUPDATE", "");

struct TraceIndent {
    TraceIndent() { ++g_KOVDibTraceIndent; }
    ~TraceIndent() { --g_KOVDibTraceIndent; }
};

/// An association that the annotation's kind doesn't know is no failure.
template <class I>
bool AppendAssociation(const KOVIDrwAnnotation_var& annotation, HRESULT (KOVIDrwAnnotation::*get)(KOVHandle<I>&),
                       KOVListValKOVISpecObject_var& dependencies)
{
    KOVHandle<I> association;
    const HRESULT result = ((*annotation).*get)(association);
    if (result != E_NOTIMPL && !KOVCheckSuccess(result)) return false;
    if (KOVISpecObject_var feature = association) KOVDrwUpdateDependenciesServices::Append(feature, dependencies);
    return true;
}

} // namespace

HRESULT KOVDrwUpdateDependenciesServices::GetDrwProtocol(const KOVISpecObject_var& feature, DrwProtocol& protocol)
{
    static const struct {
        const KOVMetaClass* container;
        DrwProtocol protocol;
    } Protocols[] = {
        {KOVMetaClass::Get("KOVDrwCont"), ProtocolDrawing},
        {KOVMetaClass::Get("KOV2DLCont"), ProtocolLayout},
        {KOVMetaClass::Get("KOVDifFeatCont"), ProtocolFeature},
        {KOVMetaClass::Get("KOVDifMecFeatCont"), ProtocolLayout},
        {KOVMetaClass::Get("KOVDifShapeFeatCont"), ProtocolFeature},
        {KOVMetaClass::Get("KOVDifSymbolRefFeatCont"), ProtocolFeature},
        {KOVMetaClass::Get("KOVPrtCont"), ProtocolFeature},
    };

    if (!KOVCheckHandle(feature)) return E_INVALIDARG;
    protocol = ProtocolUnidentified;
    const KOVIContainer_var container = feature->GetFeatContainer();
    if (!KOVCheckHandle(container)) return E_UNEXPECTED;
    for (const auto& known : Protocols)
        if (container->GetMetaObject() == known.container) {
            protocol = known.protocol;
            return S_OK;
        }
    if (feature.IsNull()) {
        protocol = ProtocolFeature;
        return S_FALSE;
    }
    KOVCheckMessage("The container has not been identified!");
    return E_FAIL;
}

void KOVDrwUpdateDependenciesServices::Append(const KOVISpecObject_var& dependency,
                                              KOVListValKOVISpecObject_var& dependencies)
{
    dependencies.Append(dependency);
    if (Trace.IsActive())
        Trace.Print("%sdependency %d : %s\n", KOVDibIndentation(), dependencies.Size(),
                    KOVTracedObject(Trace, dependency.GetObject()).Name());
}

HRESULT KOVDrwUpdateDependenciesServices::GetListAssocsDependencies(const KOVIDrwAnnotation_var& annotation,
                                                                    KOVListValKOVISpecObject_var& dependencies)
{
    if (!KOVCheckHandle(annotation)) return E_INVALIDARG;
    const TraceIndent indent;
    const int listed = dependencies.Size();
    if (!AppendAssociation<KOVIDrwAssociativePosition>(annotation, &KOVIDrwAnnotation::GetAssociativePosition,
                                                       dependencies) ||
        !AppendAssociation<KOVIDrwAssociativeOrientation>(annotation, &KOVIDrwAnnotation::GetAssociativeOrientation,
                                                          dependencies))
        return E_UNEXPECTED;
    return dependencies.Size() > listed ? S_OK : S_FALSE;
}

HRESULT KOVDrwUpdateDependenciesServices::GetListLeaderDependencies(const KOVIDrwEltWithLeader_var& element,
                                                                    KOVListValKOVISpecObject_var& dependencies)
{
    if (!KOVCheckHandle(element)) return E_INVALIDARG;
    const TraceIndent indent;
    const int listed = dependencies.Size();
    const KOVListVal<KOVIDrwLeader_var> leaders = KOVGetLeaders(element);
    for (int i = leaders.Size(); i >= 1; --i) {
        if (!KOVCheckHandle(leaders[i])) return E_UNEXPECTED;
        Append(leaders[i], dependencies);
    }
    return dependencies.Size() > listed ? S_OK : S_FALSE;
}
