/*
 * Creates an AnnStyle feature in the holder's own container, names it and hands it to the holder's
 * aggregate interface. The extension class at the end offers the same service through
 * KOVIAnnStyleFactory by wrapping itself as the holder.
 */
#include "KOVAnnStyleFactoryImpl.h"
#include "KOVAnnStartup.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnStyleAggregate.h"
#include "KOVIAnnStyleFactory.h"
#include "KOVIAnnStyleModel.h"
#include "KOVNewFeature.h"
#include "KOVUnicodeString.h"

HRESULT KOVAnnStyleFactoryImpl::CreateAnnStyle(const KOVUnicodeString& name, KOVIAnnStyleModel_var& style)
{
    // Cleared first, so that a caller sees no stale style after a failure.
    style = nullptr;
    const KOVIAnnStyleAggregate_var aggregate = holder_;
    if (!KOVCheckHandle(aggregate)) return E_UNEXPECTED;
    KOVNewFeature feature(KOVInstantiateStartup(holder_->GetFeatContainer(), "AnnStyle", "AnnCatalog.feat"));
    const KOVIAnnStyleModel_var made = feature.Get();
    if (!KOVCheckHandle(made)) return E_UNEXPECTED;
    // Named before AddStyle, so that the holder receives the style under its final name.
    if (!name.IsEmpty()) made->SetName(name);
    if (!KOVCheckSuccess(aggregate->AddStyle(feature.Get()))) return E_UNEXPECTED;
    // Keep comes only after the holder has accepted the style; until then the feature still
    // belongs to the local KOVNewFeature.
    style = feature.Keep();
    return S_OK;
}

namespace {

class KOVEAnnStyleFactory : public KOVIAnnStyleFactory {
public:
    using KOVIAnnStyleFactory::KOVIAnnStyleFactory;
    HRESULT CreateAnnStyle(const KOVUnicodeString& name, KOVIAnnStyleModel_var& style) override
    {
        return KOVAnnStyleFactoryImpl(this).CreateAnnStyle(name, style);
    }
};

} // namespace

KOV_BOA(KOVIAnnStyleFactory, KOVEAnnStyleFactory, "DifCaptureApplicativeView", "AnnDimension",
        "AnnClassicValueBlockElement", "AnnValuePresentation", "AnnDimensionBlockValue", "AnnShapeElement")
