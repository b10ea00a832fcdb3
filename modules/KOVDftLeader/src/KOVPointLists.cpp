#include "KOVPointLists.h"
#include "KOVKeysDrwLeader.h"

KOVPointLists<2> KOVGetLeaderPoints(const KOVISpecAttrAccess_var& attributes)
{
    return {attributes, {KOVKeySetDraftCatalog::DrwLeaderXList, KOVKeySetDraftCatalog::DrwLeaderYList}};
}
