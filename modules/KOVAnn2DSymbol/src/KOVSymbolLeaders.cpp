#include "KOVSymbolLeaders.h"
#include "KOVAnnotVersions.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVIAnnSymbolModel.h"

KOVAnnExtent KOVGetExtentForLeaders(KOVBaseUnknown* symbol, const KOVDrwCpxText2DBagRep& picture,
                                    const KOVAnnPlacedBagRep_var& master, int frameType,
                                    const KOVUnicodeString& standard)
{
    if (!master) return {KOVGetBoxForLeaders(picture, frameType, standard), {}, KOVGetFrameEndLength(picture)};
    int version = 0;
    const KOVIAnnSymbolModel_var model(symbol);
    if (model) model->GetVersion(version);
    const bool hasOwnFrame = version < KOVSince::SymbolMasterFrame && !(model && model->IsNewMasterActivated());
    if (const KOVDrwAnnFrameRep_var frame = picture.GetFrameRep(); frame && hasOwnFrame && frameType != 0)
        return {frame->GetBoundingRect(), {}, frame->GetEndLength()};

    KOVAnnExtent extent;
    master->ComputeContextToLocalTransfo(extent.placement);
    const auto* const text = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(master.Get());
    if (text) extent.endLength = KOVGetFrameEndLength(*text);
    extent.box = text ? KOVGetBoxForLeaders(*text, frameType, standard) : master->GetBoundingRect(false);
    return extent;
}
