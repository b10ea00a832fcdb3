#include "KOVAnn2DSymbolToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVSymbolMaster.h"

KOVDrwCpxText2DBagRep_var KOVAnn2DSymbolToolbox::BuildSymbolRep(KOVBaseUnknown*, int, KOVDrwFrameType&)
{
    return nullptr;
}

KOVDrwCpxText2DBagRep_var KOVAnn2DSymbolToolbox::BuildLightSymbolRep(KOVBaseUnknown*) { return nullptr; }

HRESULT KOVAnn2DSymbolToolbox::UpdateSymbolRep(KOVDrwCpxText2DBagRep&) { return E_NOTIMPL; }

KOVDrwCpxText2DBagRep_var KOVAnn2DSymbolToolbox::GiveSymbolRep(KOVBaseUnknown*, KOVDrwFrameType&) { return nullptr; }

HRESULT KOVAnn2DSymbolToolbox::GetMasterBox(KOVBaseUnknown* symbol, KOVMathTransformation2D& placement,
                                            KOV2DBoundingBox& box)
{
    const KOVAnnPlacedBagRep_var master = KOVGetMasterRep(symbol);
    if (!master) return E_FAIL;
    box = master->GetBoundingRect(false);
    return master->ComputeContextToLocalTransfo(placement);
}
