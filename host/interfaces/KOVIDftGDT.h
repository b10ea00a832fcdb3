#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftGDT);

/// A geometric tolerance.
class KOVIDftGDT : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftGDT, KOVBaseUnknown)
public:
    virtual HRESULT GetNbRows(int& count) = 0;
};

template <class C, class I = KOVIDftGDT> class TIEKOVIDftGDT : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT GetNbRows(int& count) override { return this->implementation_->GetNbRows(count); }
};
