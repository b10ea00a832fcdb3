#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwProperties);
enum KOVDrwRefreshContext : int;

/// An element whose properties were changed through another interface.
class KOVIDrwProperties : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwProperties, KOVBaseUnknown)
public:
    virtual HRESULT Refresh(KOVDrwRefreshContext context) = 0;
};

template <class C, class I = KOVIDrwProperties> class TIEKOVIDrwProperties : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT Refresh(KOVDrwRefreshContext context) override { return this->implementation_->Refresh(context); }
};
