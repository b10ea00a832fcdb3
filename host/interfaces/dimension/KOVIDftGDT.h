#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftGDT);

/// A geometric tolerance.
class KOVIDftGDT : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftGDT, KOVBaseUnknown)
public:
    virtual HRESULT GetNbRows(int& count) = 0;
};
