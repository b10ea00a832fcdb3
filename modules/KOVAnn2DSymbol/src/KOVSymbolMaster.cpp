#include "KOVSymbolMaster.h"
#include "KOVCheck.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVISpecObject.h"
#include "KOVSheetView.h"
#include "KOVVisManager.h"

KOVAnnPlacedBagRep_var KOVGetMasterRep(KOVBaseUnknown* symbol, bool copy)
{
    const KOVIAnn2DSymbol_var model(symbol);
    if (!KOVCheckHandle(model)) return nullptr;
    const KOVISpecObject_var master = model->GetMaster();
    if (!master) return nullptr;
    KOVRep_var rep;
    if (copy) {
        if (const KOVI2DGeoVisu_var visu = master) rep = visu->BuildRep();
    } else if (KOVVisManager* const manager = KOVVisManager::GetVisManager(); KOVCheckPointer(manager)) {
        rep = manager->BuildRep(master->GetImpl());
    }
    auto* const drawn = KOVSysDynamicCast<KOVAnnPlacedBagRep>(rep.GetObject());
    return drawn && !drawn->GetChildren().IsEmpty() ? drawn
                                                    : nullptr; // a label's import leaves some texts to the label
}

KOV2DBagRep_var KOVGetContentThatStays(KOVBaseUnknown* symbol)
{
    const KOVIAnnSymbolModel_var model(symbol);
    // An import has no place of its own: it is shown as each of its labels stands.
    if (!model || KOVIAnnLabelImport_var(model) || !KOVShownElsewhere::TurnsLettersAlone(model)) return nullptr;
    const KOVShownElsewhere::Pause atItsPlace;
    const KOVI2DGeoVisu_var content = model->GetContent();
    return content ? KOVSysDynamicCast<KOV2DBagRep>(content->GiveRep().GetObject()) : nullptr;
}

namespace {

KOVAnnPlacedBagRep_var Find(const KOVBaseUnknown_var& master, const KOVRep_var& picture)
{
    auto* const bag = KOVSysDynamicCast<KOV2DBagRep>(picture.GetObject());
    if (!bag) return nullptr;
    if (bag->GetIdentificator().GetId() == master) return KOVSysDynamicCast<KOVAnnPlacedBagRep>(bag);
    for (const KOVRep_var& child : bag->GetChildren())
        if (const KOVAnnPlacedBagRep_var found = Find(master, child)) return found;
    return nullptr;
}

} // namespace

KOVAnnPlacedBagRep_var KOVFindMasterRep(KOVBaseUnknown* symbol, const KOVRep_var& picture)
{
    const KOVIAnn2DSymbol_var model(symbol);
    const KOVISpecObject_var master = KOVCheckHandle(model) ? model->GetMaster() : nullptr;
    if (!master) return nullptr;
    const KOV2DBagRep_var staying = KOVGetContentThatStays(symbol);
    const KOVAnnPlacedBagRep_var drawn = Find(master, staying ? KOVRep_var(staying) : picture);
    return drawn && !drawn->GetChildren().IsEmpty() ? drawn : nullptr;
}
