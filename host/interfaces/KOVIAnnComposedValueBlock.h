#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnComposedValueBlock);

/// A value block that is made of items, counted from 1.
class KOVIAnnComposedValueBlock : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnComposedValueBlock, KOVBaseUnknown)
public:
    virtual int GetNbItems() = 0;
    virtual KOVBaseUnknown_var GetItem(int number) = 0;
};

template <class C, class I = KOVIAnnComposedValueBlock> class TIEKOVIAnnComposedValueBlock : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    int GetNbItems() override { return this->implementation_->GetNbItems(); }
    KOVBaseUnknown_var GetItem(int number) override { return this->implementation_->GetItem(number); }
};
