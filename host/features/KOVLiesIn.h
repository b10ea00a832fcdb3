#pragma once
#include "KOVISpecObject.h"

/// Whether a feature is the object or lies in it, at any depth. What a symbol lies in can't lie in the symbol.
inline bool KOVLiesIn(KOVISpecObject_var feature, const KOVBaseUnknown_var& object)
{
    while (feature && !(feature == object)) feature = feature->GetFather();
    return bool(feature);
}

/// Whether two features lie in one document: a feature shows and holds only what lies in its own. What lies in none, as
/// some values do, goes with any, but not what was deleted.
bool KOVLieInOneDocument(const KOVISpecObject_var& first, const KOVISpecObject_var& second);
