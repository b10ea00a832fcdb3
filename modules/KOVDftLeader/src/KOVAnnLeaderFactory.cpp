/*
 * Makes leader features in a container: two-dimensional ones with any number of points, and
 * three-dimensional ones with one first point. Both kinds go through the template Create, which
 * starts the feature from its catalog, stamps the current association version into it and paints
 * it black. The public methods then add what differs: anchor point, symbol and points. A failure
 * in Create comes back as a null handle, which the callers pass on before they touch the leader.
 */
#include "KOVAnnLeaderFactory.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVKeySetAnnCatalog.h"
#include "KOVKeySetDraftCatalog.h"
#include "KOVOsmSUHandler.h"

namespace {

// The interface asked for is the template argument, so the callers differ just in startup type,
// catalog and the attribute that holds the angle type.
template <class I>
KOVHandle<I> Create(const KOVIContainer_var& container, const char* type, const char* catalog,
                    const KOVISpecAttrKey* angleType)
{
    if (!KOVCheckHandle(container)) return nullptr;
    const KOVOsmSUHandler startup(type, "", catalog);
    if (!KOVCheckTrue(startup.IsValid())) return nullptr;
    KOVISpecObject_var feature;
    if (!KOVCheckSuccess(startup.Instanciate(container, "", feature)) || !KOVCheckHandle(feature)) return nullptr;
    KOVHandle<I> leader = feature;
    if (!KOVCheckHandle(leader)) {
        // The feature has been instantiated by now, so one that lacks the interface is deleted
        // rather than left behind in the container.
        KOVAnnModelToolbox::DeleteSpec(feature.GetObject());
        return nullptr;
    }

    int version = 0;
    KOVDrwAnnotVersioningToolbox::GetCurrentAssocVersion(version);
    KOVISpecAttrAccess_var attributes = feature;
    // One integer holds two values: the angle type in the low 24 bits and the version in the top
    // 8. With angle type 1 and version 3 it becomes 0x03000001. The mask clears an earlier version
    // first, or the bits of both would mix.
    attributes->SetInteger(angleType,
                           int((unsigned(attributes->GetInteger(angleType)) & 0xFFFFFF) | unsigned(version) << 24));
    if (KOVIVisProperties_var properties = feature) {
        KOVVisPropertiesValues black;
        black.SetColor(0, 0, 0);
        properties->SetPropertiesAtt(black, KOVVPColor, 3);
    }
    return leader;
}

} // namespace

KOVIDrwLeader_var KOVAnnLeaderFactory::CreateLeader(const KOVIContainer_var& container, int anchorPoint, double x,
                                                    double y, KOVSymbolType symbol)
{
    return CreateLeader(container, anchorPoint, {KOVMathPoint2D(x, y)}, symbol);
}

KOVIDrwLeader_var KOVAnnLeaderFactory::CreateLeader(const KOVIContainer_var& container, int anchorPoint,
                                                    const KOVListValKOVMathPoint2D& points, KOVSymbolType symbol)
{
    const auto leader = Create<KOVIDrwLeader>(container, "DrwLeader", "DraftCatalog.feat",
                                              KOVKeySetDraftCatalog::DrwLeaderLeadAngletype);
    if (!leader) return nullptr;
    leader->SetAnchorPoint(anchorPoint);
    leader->SetSymbolType(symbol);
    // The list counts from 1 and AddPoint from 0, so points[1] becomes point 0. An empty list
    // gives a leader without points.
    for (int i = 1; i <= points.Size(); ++i) leader->AddPoint(i - 1, points[i].GetX(), points[i].GetY());
    return leader;
}

KOVIAnn3DLeader_var KOVAnnLeaderFactory::Create3DLeader(const KOVIContainer_var& container, int anchorPoint, double x,
                                                        double y, double z, KOVSymbolType symbol)
{
    const auto leader = Create<KOVIAnn3DLeader>(container, "Ann3DLeader", "AnnCatalog.feat",
                                                KOVKeySetAnnCatalog::Ann3DLeaderLeadAngletype);
    if (!leader) return nullptr;
    leader->SetAnchorPoint(anchorPoint);
    leader->SetSymbolType(symbol);
    leader->AddPoint(0, x, y, z);
    return leader;
}
