#include "KOVSymbolMaster.h"
#include "KOVCheck.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVISpecObject.h"
#include "KOVVisManager.h"

KOVAnnPlacedBagRep_var KOVGetMasterRep(KOVBaseUnknown* symbol)
{
    const KOVIAnn2DSymbol_var model(symbol);
    if (!KOVCheckHandle(model)) return nullptr;
    const KOVISpecObject_var master = model->GetMaster();
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    if (!master || !KOVCheckPointer(manager)) return nullptr;
    return KOVSysDynamicCast<KOVAnnPlacedBagRep>(manager->BuildRep(master->GetImpl()).GetObject());
}

KOVDrwCpxText2DBagRep_var KOVGetMasterTextRep(KOVBaseUnknown* symbol)
{
    return KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(KOVGetMasterRep(symbol).GetObject());
}
