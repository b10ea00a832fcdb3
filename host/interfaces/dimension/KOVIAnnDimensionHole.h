#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnDimensionHole);

/// A dimension of a hole, made of value blocks.
class KOVIAnnDimensionHole : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDimensionHole, KOVBaseUnknown)
public:
    virtual HRESULT GetValueBlocks(KOVListValKOVBaseUnknown_var& blocks) = 0;
};
