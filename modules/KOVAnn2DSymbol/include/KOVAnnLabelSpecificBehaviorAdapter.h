#pragma once
#include "KOVIAnnLabelSpecificBehavior.h"

/// To derive from: labels are updated as always.
class KOVAnnLabelSpecificBehaviorAdapter : public KOVIAnnLabelSpecificBehavior {
public:
    using KOVIAnnLabelSpecificBehavior::KOVIAnnLabelSpecificBehavior;
    long DoPreProcessUpdate() override { return 0; }
    void DoPostProcessUpdate() override {}
};
