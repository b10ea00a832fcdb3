/*
 * Gathers the leaders of an element into a list, in the element's own order, with one function for
 * each of the two leader interfaces.
 */
#include "KOVAnnLeaders.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"

KOVListVal<KOVIDrwLeader_var> KOVGetLeaders(const KOVIDrwEltWithLeader_var& element)
{
    KOVListVal<KOVIDrwLeader_var> leaders;
    // A null element yields an empty list, just like one without leaders.
    const int count = element ? element->GetNbLeader() : 0;
    for (int i = 1; i <= count; ++i) leaders.Append(element->GetLeader(i));
    return leaders;
}

KOVListVal<KOVIAnn3DLeader_var> KOVGet3DLeaders(const KOVIAnnEltWith3DLeader_var& element)
{
    KOVListVal<KOVIAnn3DLeader_var> leaders;
    const int count = element ? element->GetNb3DLeader() : 0;
    for (int i = 1; i <= count; ++i) leaders.Append(element->Get3DLeader(i));
    return leaders;
}
