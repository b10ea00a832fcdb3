#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVICatalogManager);

/// Opens catalogs of feature startups for a container.
class KOVICatalogManager : public KOVBaseUnknown {
    KOV_INTERFACE(KOVICatalogManager, KOVBaseUnknown)
public:
    /// S_FALSE when the catalog was open already, E_FAIL when there is none of that name.
    virtual HRESULT OpenCatalog(const char* fileName) = 0;
    virtual bool IsOpen(const char* fileName) = 0;
};
