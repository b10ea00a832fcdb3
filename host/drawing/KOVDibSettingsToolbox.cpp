#include "KOVDibSettingsToolbox.h"
#include "KOVBinding.h"
#include "KOVIContainer.h"
#include "KOVISpecObject.h"

KOV_BOA(KOVDibSettingsProvider, KOVDibSettingsProvider, "KOVFeatureContainer")

KOVDibSettingsProvider_var KOVDibSettingsToolbox::GetDibSettingsProvider(KOVBaseUnknown* feature)
{
    const KOVISpecObject_var object(feature);
    return object ? object->GetFeatContainer() : nullptr;
}
