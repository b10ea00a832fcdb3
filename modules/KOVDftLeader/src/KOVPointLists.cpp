/*
 * Presents a leader's X and Y attribute lists as one list of 2D points.
 */
#include "KOVPointLists.h"
#include "KOVKeysDrwLeader.h"

KOVPointLists<KOVMathPoint2D> KOVGetLeaderPoints(const KOVISpecAttrAccess_var& attributes)
{
    return {attributes, {KOVKeySetDraftCatalog::DrwLeaderXList, KOVKeySetDraftCatalog::DrwLeaderYList}};
}
