#pragma once
#include "KOVInterface.h"

class KOVDbiSynchronizeToolbox {
public:
    /// Brings all that belongs to an element in step with the other documents that it names. E_FAIL when some of it
    /// couldn't be; the rest is in step all the same.
    static HRESULT Synchronize(KOVBaseUnknown* element);
};
