/*
 * Makes the feature that keeps a picture from DraftCatalog.feat, marks it with the current version
 * number, then hands it the picture. The caller gets it only when all of this succeeded; otherwise
 * stream stays null.
 */
#include "KOVAnnImageStreamFactory.h"
#include "KOVAnnStartup.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIAnnImageStream.h"
#include "KOVNewFeature.h"

KOVAnnImageStreamFactory::KOVAnnImageStreamFactory(const KOVIContainer_var& container) : container_(container)
{
    (void)KOVCheckHandle(container_);
}

HRESULT KOVAnnImageStreamFactory::CreateImageStream(StreamType type, const KOVBaseUnknown_var& picture,
                                                    KOVBaseUnknown_var& stream) const
{
    stream = nullptr;
    // Any type other than Raster gives a vector stream.
    KOVNewFeature feature(KOVInstantiateStartup(
        container_, type == Raster ? "AnnRasterImageStream" : "AnnVectorImageStream", "DraftCatalog.feat"));
    const KOVIAnnImageStream_var made = feature.Get();
    if (feature && Succeeded(KOVDrwAnnotVersioningToolbox::SetCurrentVersionNumber(feature.Get().GetObject())) &&
        KOVCheckHandle(made) && Succeeded(made->SetImage(picture))) {
        stream = feature.Keep();
        return S_OK;
    }
    KOVCheckMessage("An error occured!");
    return E_UNEXPECTED;
}
