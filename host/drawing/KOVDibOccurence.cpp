#include "KOVBinding.h"
#include "KOVDibOccurenceVisuAdapter.h"

namespace {

class KOVEDibOccurence : public KOVIDibOccurence {
public:
    using KOVIDibOccurence::KOVIDibOccurence;
    void SetReference(const KOVBaseUnknown_var& object, const KOVPathElement& path) override
    {
        reference_ = object;
        path_ = path;
        if (const KOVI2DGeoVisu_var visu = this) visu->SetRepNotUpToDate();
    }
    KOVBaseUnknown_var GetReference() override { return reference_.Get(); }
    const KOVPathElement& GetPath() override { return path_; }

private:
    KOVBaseUnknown_WR reference_;
    KOVPathElement path_;
};

} // namespace

KOV_BOA(KOVIDibOccurence, KOVEDibOccurence, "DrwText_VCX")
