#include "KOVEDrwAnnotationDibUpgrade.h"
#include "KOVAnnLeaders.h"
#include "KOVCheck.h"
#include "KOVCollections.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwLeaderModel.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include <algorithm>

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

/// How long the straight pieces of leaders are at the anchor points that have a length of their own.
KOVRawColldouble GetStoredLengths(const KOVIDftElementWithLeader_var& element)
{
    const KOVISpecAttrAccess_var attributes = element;
    KOVRawColldouble lengths;
    if (attributes)
        lengths.Resize(attributes->GetListSize(KOVKeySetDraftCatalog::DrwAnnotationComponentAnchorLeaderDelta));
    for (int i = 1; i <= lengths.Size(); ++i) element->GetAnchorDelta(i, lengths[i]);
    return lengths;
}

} // namespace

HRESULT KOVEDrwAnnotationDibUpgrade::Upgrade(int)
{
    KOVListValKOVBaseUnknown_var visited;
    if (KOVIDrwEltWithLeader_var element = this) UpgradeLeaders(element, visited);
    ManageAssoc();
    const KOVIDftElementWithLeader_var element(this);
    const KOVRawColldouble lengths = GetStoredLengths(element);
    bool hadGaps = true, hasGaps = true; // where leaders cross the annotation
    if (element) element->IsBlankingLeaderOnBBoxActive(hadGaps);
    DoSpecificUpgrade();
    if (element) element->IsBlankingLeaderOnBBoxActive(hasGaps);
    if (hasGaps && !hadGaps) element->SetBlankingLeaderOnBBoxMode(false);
    // What is stored means something else in another version.
    if (const KOVRawColldouble now = GetStoredLengths(element); now != lengths)
        for (int i = 1; i <= std::min(now.Size(), lengths.Size()); ++i) element->SetAnchorDelta(i, lengths[i]);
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
