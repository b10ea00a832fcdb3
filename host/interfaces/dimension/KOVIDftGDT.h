#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftGDT);

/// A geometric tolerance. The application draws it and says what it is, as `examples/Tolerance.cpp` does; the library
/// adds its leaders and indicators.
class KOVIDftGDT : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftGDT, KOVBaseUnknown)
public:
    virtual HRESULT GetNbRows(int& count) = 0;
};
