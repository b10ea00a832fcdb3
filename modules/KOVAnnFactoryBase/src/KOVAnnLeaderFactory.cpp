/*
 * Builds 2D and 3D leaders in the same three stages. Create makes the feature and stamps the
 * version into it, a KOVNewFeature then takes charge of it, and the leader gets its anchor, symbol
 * and points. Only a leader that holds the expected number of points is released to the caller
 * through Keep.
 */
#include "KOVAnnLeaderFactory.h"
#include "KOVAnnStartup.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysAnn3DLeader.h"
#include "KOVKeysDrwLeader.h"
#include "KOVNewFeature.h"

namespace {

// The key of the angle type is passed in because each leader kind has its own, while the packing
// of the version is the same for both.
template <class I>
KOVHandle<I> Create(const KOVIContainer_var& container, const char* type, const char* catalog,
                    const KOVISpecAttrKey* angleType)
{
    const KOVHandle<I> leader = KOVCreateAnnotationPart(container, type, catalog, I::ClassId());
    if (!leader) return nullptr;
    int version = 0;
    KOVDrwAnnotVersioningToolbox::GetCurrentAssocVersion(version);
    KOVISpecAttrAccess_var attributes = leader;
    // The top 8 bits hold the version and the lower 24 keep the angle type: type 2 with version 3
    // becomes 0x03000002. The unsigned casts keep the shift out of the sign bit.
    attributes->SetInteger(angleType,
                           int((unsigned(attributes->GetInteger(angleType)) & 0xFFFFFF) | unsigned(version) << 24));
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
    KOVNewFeature made(leader);
    leader->SetAnchorPoint(anchorPoint);
    leader->SetSymbolType(symbol);
    // The list counts from 1, the leader from 0, so points[1] becomes point 0.
    for (int i = 1; i <= points.Size(); ++i) leader->AddPoint(i - 1, points[i].GetX(), points[i].GetY());
    // The count shows whether a point was refused. On a mismatch made is not kept, and the leader
    // goes with it.
    return leader->GetNbPoints() == points.Size() ? made.Keep() : nullptr;
}

KOVIAnn3DLeader_var KOVAnnLeaderFactory::Create3DLeader(const KOVIContainer_var& container, int anchorPoint, double x,
                                                        double y, double z, KOVSymbolType symbol)
{
    const auto leader = Create<KOVIAnn3DLeader>(container, "Ann3DLeader", "AnnCatalog.feat",
                                                KOVKeySetAnnCatalog::Ann3DLeaderLeadAngletype);
    if (!leader) return nullptr;
    KOVNewFeature made(leader);
    leader->SetAnchorPoint(anchorPoint);
    leader->SetSymbolType(symbol);
    leader->AddPoint(0, x, y, z);
    return leader->GetNbPoints() == 1 ? made.Keep() : nullptr;
}
