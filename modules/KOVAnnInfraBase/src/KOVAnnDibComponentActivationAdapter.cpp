/*
 * Forwards activation and deactivation of a component to the model toolbox, handing over what
 * GetImpl returns. A local class that adds nothing to the adapter but its inherited constructors
 * is bound to the listed types, which thereby answer KOVIDibComponentActivation in the same way.
 */
#include "KOVAnnDibComponentActivationAdapter.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"

HRESULT KOVAnnDibComponentActivationAdapter::Activate() { return KOVAnnModelToolbox::ActivateComponent(GetImpl()); }

HRESULT KOVAnnDibComponentActivationAdapter::Deactivate() { return KOVAnnModelToolbox::DeactivateComponent(GetImpl()); }

namespace {

class KOVEAnnVariousDibComponentActivation : public KOVAnnDibComponentActivationAdapter {
public:
    using KOVAnnDibComponentActivationAdapter::KOVAnnDibComponentActivationAdapter;
};

} // namespace

KOV_BOA(KOVIDibComponentActivation, KOVEAnnVariousDibComponentActivation, "DrwAnnotationComponent", "AnnCallout",
        "AnnDimension", "DrwAssociativeOrientation", "DrwAssociativePosition", "DrwLeader", "AnnVectorImageStream",
        "AnnRasterImageStream", "KOVDrwDimensionEarly", "DrwParmIntLink", "DrwParmExtLink", "DrwParmSelfLink",
        "DifAbstractCallout")
