#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftGDTModel);

/// What a geometric tolerance keeps about itself.
class KOVIDftGDTModel : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftGDTModel, KOVBaseUnknown)
public:
    /// Request 3 answers the version that decides between old and new rules.
    virtual int GetValue(int request) = 0;
};

template <class C, class I = KOVIDftGDTModel> class TIEKOVIDftGDTModel : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    int GetValue(int request) override { return this->implementation_->GetValue(request); }
};
