#include "KOVAnnStyleFactoryImpl.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStartup.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnStyleAggregate.h"
#include "KOVIAnnStyleFactory.h"
#include "KOVIAnnStyleModel.h"
#include "KOVUnicodeString.h"

HRESULT KOVAnnStyleFactoryImpl::CreateAnnStyle(const KOVUnicodeString& name, KOVIAnnStyleModel_var& style)
{
    style = nullptr;
    const KOVIAnnStyleAggregate_var aggregate = holder_;
    if (!KOVCheckHandle(aggregate)) return E_UNEXPECTED;
    const KOVISpecObject_var feature =
        KOVInstantiateStartup(holder_->GetFeatContainer(), "AnnStyle", "AnnCatalog.feat");
    const KOVIAnnStyleModel_var made = feature;
    if (!KOVCheckHandle(made)) return E_UNEXPECTED;
    if (!name.IsEmpty()) made->SetName(name);
    if (!KOVCheckSuccess(aggregate->AddStyle(feature))) {
        KOVAnnModelToolbox::DeleteSpec(feature.GetObject());
        return E_UNEXPECTED;
    }
    style = made;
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
