#include "KOVAnnImageStreamFactory.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStartup.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIAnnImageStream.h"

KOVAnnImageStreamFactory::KOVAnnImageStreamFactory(const KOVIContainer_var& container) : container_(container)
{
    (void)KOVCheckHandle(container_);
}

HRESULT KOVAnnImageStreamFactory::CreateImageStream(StreamType type, const KOVBaseUnknown_var& picture,
                                                    KOVBaseUnknown_var& stream) const
{
    stream = nullptr;
    const KOVISpecObject_var feature = KOVInstantiateStartup(
        container_, type == Raster ? "AnnRasterImageStream" : "AnnVectorImageStream", "DraftCatalog.feat");
    const KOVIAnnImageStream_var made = feature;
    if (feature && Succeeded(KOVDrwAnnotVersioningToolbox::SetCurrentVersionNumber(feature.GetObject())) &&
        KOVCheckHandle(made) && Succeeded(made->SetImage(picture))) {
        stream = feature;
        return S_OK;
    }
    if (feature && Failed(KOVAnnModelToolbox::DeleteSpec(feature.GetObject())))
        KOVAnnAssert("BOOL IS FALSE", "DeleteSpec failed!");
    KOVCheckMessage("An error occured!");
    return E_UNEXPECTED;
}
