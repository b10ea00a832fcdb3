#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwDrwConnector);
KOV_DECLARE_HANDLE(KOVISpecObject);

/// Stands between an association and an element of the drawing.
class KOVIDrwDrwConnector : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwDrwConnector, KOVBaseUnknown)
public:
    virtual HRESULT GetConnectedElement(KOVISpecObject_var& element) = 0;
};

template <class C, class I = KOVIDrwDrwConnector> class TIEKOVIDrwDrwConnector : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT GetConnectedElement(KOVISpecObject_var& element) override
    {
        return this->implementation_->GetConnectedElement(element);
    }
};
