#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVI2DSubstituteColor);

/// An object whose colours can be replaced.
class KOVI2DSubstituteColor : public KOVBaseUnknown {
    KOV_INTERFACE(KOVI2DSubstituteColor, KOVBaseUnknown)
public:
    /// Components from 0 to 255. S_FALSE when the object doesn't have the old colour.
    virtual HRESULT SubstituteColor(unsigned oldRed, unsigned oldGreen, unsigned oldBlue, unsigned oldAlpha,
                                    unsigned newRed, unsigned newGreen, unsigned newBlue, unsigned newAlpha) = 0;
};
