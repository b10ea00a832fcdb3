#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnn3DLeader);
KOV_DECLARE_HANDLE(KOVIAnnEltWith3DLeader);
KOV_DECLARE_HANDLE(KOVIDrwEltWithLeader);
KOV_DECLARE_HANDLE(KOVIDrwLeader);

// The leaders of an annotation, or those that hang on a leader, in their order; none for null. They may go while the
// list is walked through.
//
//     for (const KOVIDrwLeader_var& leader : KOVGetLeaders(annotation))
//         if (leader) ...

/// With null for each that isn't to be had.
KOVListVal<KOVIDrwLeader_var> KOVGetLeaders(const KOVIDrwEltWithLeader_var& element);
/// The same for leaders in space.
KOVListVal<KOVIAnn3DLeader_var> KOVGet3DLeaders(const KOVIAnnEltWith3DLeader_var& element);
