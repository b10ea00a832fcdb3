#pragma once
#include "KOVIDibComponentActivation.h"

/// Lets the drawing activate and deactivate an annotation feature.
class KOVAnnDibComponentActivationAdapter : public KOVDibComponentActivationAdapter {
public:
    using KOVDibComponentActivationAdapter::KOVDibComponentActivationAdapter;
    HRESULT Activate() override;
    HRESULT Deactivate() override;
};
