#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDifRouteContainer);

/// A container of routes, the lines of schematic drawings. Drawings of this host have none.
class KOVIDifRouteContainer : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifRouteContainer, KOVBaseUnknown)
public:
    /// Appends the routes.
    virtual HRESULT ListRoutes(KOVListValKOVBaseUnknown_var& routes) = 0;
};
