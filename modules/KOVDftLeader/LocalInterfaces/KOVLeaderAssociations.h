#pragma once
#include "KOVAnnModelToolbox.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVISpecObject.h"

// How the builds of leaders, in the plane and in space, follow the elements that these are tied to.

/// Computes where the side at a leader's head lies, whose other end is given. False when that isn't known; an
/// orientation whose element can't be found any more is deleted.
template <class Point> bool KOVFollow(const KOVIDrwAssociativeOrientation_var& orientation, const Point& end)
{
    if (!orientation->IsBroken()) {
        orientation->SetReference(end, 90);
        const HRESULT result = orientation->Update();
        if (!orientation->IsBroken()) return result == S_OK;
    }
    KOVAnnModelToolbox::DeleteSpec(orientation.GetObject());
    return false;
}

/// Computes a position. False when its element can't be found any more; then it is to be deleted.
inline bool KOVFollow(const KOVIDrwAssociativePosition_var& position)
{
    if (position->IsBroken()) return false;
    if (const KOVISpecObject_var feature = position) feature->Build();
    return !position->IsBroken();
}
