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
