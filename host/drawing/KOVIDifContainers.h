#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDifRouteContainer);
KOV_DECLARE_HANDLE(KOVIDifSymbolContainer);

// What a drawing, a sheet or a view holds, at any depth. The objects are appended to the list.

class KOVIDifSymbolContainer : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifSymbolContainer, KOVBaseUnknown)
public:
    virtual HRESULT ListSymbols(KOVListValKOVBaseUnknown_var& symbols) = 0;
};

class KOVIDifRouteContainer : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifRouteContainer, KOVBaseUnknown)
public:
    virtual HRESULT ListRoutes(KOVListValKOVBaseUnknown_var& routes) = 0;
};
