#include "KOVSymbolLeaders.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVISpecObject.h"

KOVDrwFrameType KOVGetFrameTypeForLeaders(KOVBaseUnknown* symbol)
{
    KOVIDrwAnnotationComponent_var framed(symbol);
    const KOVIAnn2DSymbol_var drawn(symbol);
    const KOVIAnnSymbolModel_var model(symbol);
    if (drawn && model && model->IsNewMasterActivated())
        if (const KOVISpecObject_var master = drawn->GetMaster()) framed = master;
    const KOVIDrwAnnFrame_var frame = framed ? framed->GetGlobalFrame() : nullptr;
    return frame ? frame->GetType() : KOVFrameNone;
}

KOVAnnExtent KOVGetExtentForLeaders(KOVBaseUnknown* symbol, const KOVDrwCpxText2DBagRep& picture,
                                    const KOVAnnPlacedBagRep_var& master, int frameType,
                                    const KOVUnicodeString& standard)
{
    if (!master) return {KOVGetBoxForLeaders(picture, frameType, standard), {}, KOVGetFrameEndLength(picture)};
    const KOVIAnnSymbolModel_var model(symbol);
    const bool hasOwnFrame = !model || !model->IsNewMasterActivated();
    if (const KOVDrwAnnFrameRep_var frame = picture.GetFrameRep(); frame && hasOwnFrame && frameType != 0)
        return {frame->GetBoundingRect(), {}, frame->GetEndLength()};

    KOVAnnExtent extent;
    master->ComputeContextToLocalTransfo(extent.placement);
    const auto* const text = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(master.Get());
    if (text) extent.endLength = KOVGetFrameEndLength(*text);
    extent.box = text ? KOVGetBoxForLeaders(*text, frameType, standard) : master->GetBoundingRect(false);
    return extent;
}
