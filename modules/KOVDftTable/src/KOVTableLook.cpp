/*
 * Attaches its own viewpoint to a table for as long as the object lives and takes the table's
 * representation from it. Without a manager, or when attaching fails, the constructor returns
 * before rep_ is assigned, so test it before use.
 */
#include "KOVTableLook.h"
#include "KOVCheck.h"
#include "KOVVisManager.h"

KOVTableLook::KOVTableLook(KOVBaseUnknown* table) : viewpoint_(new KOV2DViewpoint)
{
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    if (!KOVCheckPointer(manager)) return;
    if (Failed(manager->AttachTo(table, viewpoint_))) {
        KOVCheckMessage("unable to attach viewpoint.");
        return;
    }
    const KOVRep_var rep = viewpoint_->GetRep();
    rep_ = KOVSysDynamicCast<KOVDrwTable2DBagRep>(rep.GetObject());
    if (!rep_) KOVCheckMessage("The Table rep does not exists!");
}

KOVTableLook::~KOVTableLook()
{
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    if (manager && Failed(manager->DetachFrom(viewpoint_))) KOVCheckMessage("Unable to detach the viewpoint.");
}
