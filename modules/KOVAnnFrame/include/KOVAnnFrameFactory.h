#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIContainer);
KOV_DECLARE_HANDLE(KOVIDrwAnnFrame);

class KOVAnnFrameFactory {
public:
    /// A new frame with black lines, for an annotation to take as its own; null when it can't be made.
    static KOVIDrwAnnFrame_var CreateFrame(const KOVIContainer_var& container);
};
