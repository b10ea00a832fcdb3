/*
 * Lets the objects named in the binding create annotation styles: a new AnnStyle feature is
 * instantiated in the object's own container, named, and then added to the object through its
 * aggregate interface.
 */
#include "KOVAnnStartup.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnStyleAggregate.h"
#include "KOVIAnnStyleFactory.h"
#include "KOVIAnnStyleModel.h"
#include "KOVUnicodeString.h"

namespace {

class KOVEAnnStyleFactory : public KOVIAnnStyleFactory {
public:
    using KOVIAnnStyleFactory::KOVIAnnStyleFactory;
    HRESULT CreateAnnStyle(const KOVUnicodeString& name, KOVIAnnStyleModel_var& style) override
    {
        const KOVIAnnStyleAggregate_var holder(this);
        const KOVISpecObject_var feature(this);
        // Both interfaces are checked before anything is instantiated, so a failure here leaves
        // the container as it was.
        if (!KOVCheckHandle(holder) || !KOVCheckHandle(feature)) return E_UNEXPECTED;
        const KOVISpecObject_var made =
            KOVInstantiateStartup(feature->GetFeatContainer(), "AnnStyle", "AnnCatalog.feat");
        if (!KOVCheckHandle(made)) return E_UNEXPECTED;
        style = made;
        if (!KOVCheckHandle(style)) return E_UNEXPECTED;
        // With an empty name the feature keeps the name it was instantiated with.
        if (!name.IsEmpty()) style->SetName(name);
        return KOVCheckSuccess(holder->AddStyle(made)) ? S_OK : E_UNEXPECTED;
    }
};

} // namespace

KOV_BOA(KOVIAnnStyleFactory, KOVEAnnStyleFactory, "DifCaptureApplicativeView", "AnnDimension",
        "AnnClassicValueBlockElement", "AnnValuePresentation", "AnnDimensionBlockValue", "AnnShapeElement")
