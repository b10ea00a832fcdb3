#include "KOVEDrwAnnotationDibUpgrade.h"
#include "KOVAnnLeaders.h"
#include "KOVCheck.h"
#include "KOVCollections.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwLeaderModel.h"

namespace {

void UpgradeAssociations(const KOVIDrwAssociativePosition_var& position,
                         const KOVIDrwAssociativeOrientation_var& orientation)
{
    if (position) position->Upgrade();
    if (orientation) orientation->Upgrade();
}

/// Upgrades the leaders of an element, and theirs; each once, should they run in a circle. Ends, and answers false, at
/// one that leaders can't hang on.
bool UpgradeLeaders(const KOVIDrwEltWithLeader_var& element, KOVListValKOVBaseUnknown_var& visited)
{
    if (!KOVCheckHandle(element)) return false;
    if (visited.Locate(element)) return true;
    visited.Append(element);
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(element)) {
        if (!leader) continue;
        UpgradeAssociations(leader->GetAssociativePosition(), leader->GetAssociativeOrientation());
        if (KOVIDrwLeaderModel_var model = leader) model->SetCurrentAssocVersion();
        if (!UpgradeLeaders(leader, visited)) return false;
    }
    return true;
}

} // namespace

HRESULT KOVEDrwAnnotationDibUpgrade::Upgrade(int)
{
    KOVListValKOVBaseUnknown_var visited;
    if (KOVIDrwEltWithLeader_var element = this) UpgradeLeaders(element, visited);
    ManageAssoc();
    DoSpecificUpgrade();
    return S_OK;
}

void KOVEDrwAnnotationDibUpgrade::ManageAssoc()
{
    KOVIDrwAnnotationComponent_var component(this);
    if (!KOVCheckHandle(component)) return;
    KOVIDrwAssociativePosition_var position;
    KOVIDrwAssociativeOrientation_var orientation;
    component->GetAssociativePosition(position);
    component->GetAssociativeOrientation(orientation);
    UpgradeAssociations(position, orientation);
}
