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

template <class C, class I = KOVIAnnDimensionHole> class TIEKOVIAnnDimensionHole : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT GetValueBlocks(KOVListValKOVBaseUnknown_var& blocks) override
    {
        return this->implementation_->GetValueBlocks(blocks);
    }
};
