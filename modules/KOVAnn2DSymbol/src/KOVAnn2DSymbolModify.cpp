/*
 * Notifications about a 2D symbol, sent under the interface of its picture: one tells whether it
 * is edited, the other carries a clone of what a sub-element told.
 */
#include "KOVAnn2DSymbolModify.h"
#include "KOVI2DGeoVisu.h"

KOVAnn2DSymbolEditStateModify::KOVAnn2DSymbolEditStateModify(KOVBaseUnknown* symbol, bool isEdited)
    : KOVModify(symbol, KOVI2DGeoVisu::ClassId(), 0), isEdited_(isEdited)
{
}

KOVAnn2DSymbolSubElementModify::KOVAnn2DSymbolSubElementModify(KOVBaseUnknown* symbol, const KOVModelNotification* told)
    : KOVModify(symbol, KOVI2DGeoVisu::ClassId(), 0), told_(told ? told->Clone() : nullptr)
{
}

KOVModelNotification_var KOVAnn2DSymbolSubElementModify::Clone() const
{
    // The constructor clones the inner notification again, so the two objects don't share it.
    return new KOVAnn2DSymbolSubElementModify(GetModelObject().GetObject(), told_.Get());
}
