#include "KOVBinding.h"
#include "KOVIAnnStyleAggregate.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"

namespace {

/// Views of a model, dimensions and shapes keep annotation styles of their own.
class KOVEStyleAggregate : public KOVIAnnStyleAggregate {
public:
    using KOVIAnnStyleAggregate::KOVIAnnStyleAggregate;
    HRESULT AddStyle(const KOVISpecObject_var& style) override
    {
        if (!style || !style->IsAKindOf("AnnStyle")) return E_INVALIDARG;
        const KOVISpecAttrAccess_var attributes(this);
        return attributes->SetSpecObject(attributes->GetAttrKey("Styles"), style);
    }
};

} // namespace

KOV_BOA(KOVIAnnStyleAggregate, KOVEStyleAggregate, "DifCaptureApplicativeView", "AnnDimension",
        "AnnClassicValueBlockElement", "AnnValuePresentation", "AnnDimensionBlockValue", "AnnShapeElement")
