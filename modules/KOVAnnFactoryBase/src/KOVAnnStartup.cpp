/*
 * Turns the names of a startup into a feature, or into the startup itself, with a null handle for
 * every failure. KOVCreateAnnotationPart builds on KOVInstantiateStartup and adds the check of the
 * interface and the colour.
 */
#include "KOVAnnStartup.h"
#include "KOVCheck.h"
#include "KOVIVisProperties.h"
#include "KOVNewFeature.h"
#include "KOVOsmSUHandler.h"
#include "KOVUnicodeString.h"

KOVISpecObject_var KOVInstantiateStartup(const KOVIContainer_var& container, const char* type, const char* catalog,
                                         const char* clientId)
{
    if (!KOVCheckHandle(container)) return nullptr;
    const KOVOsmSUHandler startup(type, clientId, catalog);
    if (!KOVCheckTrue(startup.IsValid())) return nullptr;
    KOVISpecObject_var feature;
    return KOVCheckSuccess(startup.Instanciate(container, "", feature)) && KOVCheckHandle(feature) ? feature : nullptr;
}

KOVISpecObject_var KOVFindStartup(const char* type, const char* clientId, const char* catalog, const char* kindOf)
{
    // The first characters are read, so neither pointer may be null. An empty client id is
    // accepted.
    if (!KOVCheckTrue(*type && *catalog)) return nullptr;
    const KOVOsmSUHandler handler(type, clientId, catalog);
    KOVISpecObject_var startup;
    // The order matters: the startup is retrieved only from a valid handler, and asked for its
    // kind only once it is known to exist.
    const bool isFound = KOVCheckTrue(handler.IsValid()) && KOVCheckSuccess(handler.RetrieveStartup(startup)) &&
                         KOVCheckHandle(startup) && KOVCheckTrue(startup->IsAKindOf(kindOf));
    return isFound ? startup : nullptr;
}

KOVBaseUnknown_var KOVCreateAnnotationPart(const KOVIContainer_var& container, const char* type, const char* catalog,
                                           const IID& interfaceId)
{
    KOVNewFeature part(KOVInstantiateStartup(container, type, catalog));
    // A part without the interface is not kept, so it doesn't stay behind in the container.
    if (!part || !KOVCheckTrue(part.Get()->HasInterface(interfaceId))) return nullptr;
    // A part without visual properties is still returned, just not coloured.
    if (const KOVIVisProperties_var properties = part.Get()) {
        KOVVisPropertiesValues black;
        black.SetColor(0, 0, 0);
        properties->SetPropertiesAtt(black, KOVVPColor, KOVGeometryLine);
    }
    return part.Keep();
}
