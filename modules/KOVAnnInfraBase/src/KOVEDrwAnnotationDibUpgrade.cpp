#include "KOVEDrwAnnotationDibUpgrade.h"
#include "KOVCheck.h"
#include "KOVCollections.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwLeaderModel.h"

namespace {

void Upgrade(const KOVIDrwAssociativePosition_var& position, const KOVIDrwAssociativeOrientation_var& orientation)
{
    if (position) position->Upgrade();
    if (orientation) orientation->Upgrade();
}

/// Upgrades the leaders of an element, and theirs; each once, should they run in a circle.
HRESULT ManageLeaders(const KOVIDrwEltWithLeader_var& element, KOVListValKOVBaseUnknown_var& visited)
{
    if (!KOVCheckHandle(element)) return E_UNEXPECTED;
    if (visited.Locate(element)) return S_OK;
    visited.Append(element);
    for (int i = 1; i <= element->GetNbLeader(); ++i) {
        const KOVIDrwLeader_var leader = element->GetLeader(i);
        if (!leader) continue;
        Upgrade(leader->GetAssociativePosition(), leader->GetAssociativeOrientation());
        if (KOVIDrwLeaderModel_var model = leader) model->SetCurrentAssocVersion();
        if (Failed(ManageLeaders(leader, visited))) return E_UNEXPECTED;
    }
    return S_OK;
}

} // namespace

HRESULT KOVEDrwAnnotationDibUpgrade::Upgrade(int)
{
    KOVListValKOVBaseUnknown_var visited;
    if (KOVIDrwEltWithLeader_var element = this) ManageLeaders(element, visited);
    ManageAssoc();
    DoSpecificUpgrade();
    return S_OK;
}

HRESULT KOVEDrwAnnotationDibUpgrade::ManageAssoc()
{
    KOVIDrwAnnotationComponent_var component(this);
    if (!KOVCheckHandle(component)) return E_UNEXPECTED;
    KOVIDrwAssociativePosition_var position;
    KOVIDrwAssociativeOrientation_var orientation;
    if (Failed(component->GetAssociativePosition(position))) position = nullptr;
    if (Failed(component->GetAssociativeOrientation(orientation))) orientation = nullptr;
    ::Upgrade(position, orientation);
    return S_OK;
}
