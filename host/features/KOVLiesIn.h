#pragma once
#include "KOVISpecObject.h"

/// Whether a feature is the object or lies in it, at any depth. What a symbol lies in can't lie in the symbol.
inline bool KOVLiesIn(KOVISpecObject_var feature, const KOVBaseUnknown_var& object)
{
    while (feature && !(feature == object)) feature = feature->GetFather();
    return bool(feature);
}
