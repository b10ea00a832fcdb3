#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibCsvTableRootGenerator);

/// Finds room for the tables that a long file is split into. Drawings add a sheet for each.
class KOVIDibCsvTableRootGenerator : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibCsvTableRootGenerator, KOVBaseUnknown)
public:
    /// Replaces the view of the last table by the container of the next one, or leaves it for a place beside that
    /// table.
    virtual HRESULT CreateNextTarget(KOVBaseUnknown_var& view) = 0;
};
