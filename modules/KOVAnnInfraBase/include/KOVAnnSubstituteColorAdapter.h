#pragma once
#include "KOVI2DSubstituteColor.h"

/// Gives an annotation of one colour another one. Leaders are served as they are; kinds with texts add those.
class KOVAnnSubstituteColorAdapter : public KOVI2DSubstituteColor {
public:
    using KOVI2DSubstituteColor::KOVI2DSubstituteColor;
    HRESULT SubstituteColor(unsigned oldRed, unsigned oldGreen, unsigned oldBlue, unsigned oldAlpha, unsigned newRed,
                            unsigned newGreen, unsigned newBlue, unsigned newAlpha) override;
};
