#include "KOVAnnFrameContentAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDrawingDitto.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVPixelImage.h"
#include "KOVPrint.h"
#include "KOVSheetView.h"
#include "KOVSteps.h"
#include "KOVVisManager.h"

namespace {

/// Looks at an object for as long as it lives, so that the object has a representation and all in it is up to date.
class Look {
public:
    Look(KOVVisManager& manager, KOVBaseUnknown* object) : manager_(manager)
    {
        if (Failed(manager_.AttachTo(object, viewpoint_))) KOVAnnAssert("BOOL IS FALSE", "AttachTo Failed !!!");
    }
    ~Look()
    {
        if (Failed(manager_.DetachFrom(viewpoint_))) KOVAnnAssert("BOOL IS FALSE", "DetachFrom Failed !!!");
    }
    Look(const Look&) = delete;
    KOVRep_var GetRep() const { return viewpoint_->GetRep(); }

private:
    KOVVisManager& manager_;
    const KOV2DViewpoint_var viewpoint_{new KOV2DViewpoint};
};

/// A drawing view that a text shows in its frame: a picture of it as it looks now, on the screen or on paper.
class KOVEViewAnnFrameContent : public KOVAnnFrameContentAdapter {
public:
    using KOVAnnFrameContentAdapter::KOVAnnFrameContentAdapter;

private:
    HRESULT Draw(const KOVFrameContentRequest& request, KOV2DRep_var& rep) override;
    static KOV2DRep_var MakePicture(const KOVRep_var& rep, int visualPriority);

    bool isDrawn_ = false; ///< a view that shows itself, through others, is left out: each picture would hold the last
};

HRESULT KOVEViewAnnFrameContent::Draw(const KOVFrameContentRequest& request, KOV2DRep_var& rep)
{
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    if (!KOVCheckPointer(manager)) return E_UNEXPECTED;
    if (isDrawn_ || KOVDrawingDitto::ShowsItself(this)) return E_FAIL;

    KOV2DRep_var picture;
    isDrawn_ = true;
    KOVGoesWell([&] {
        // The texts in the view are not those of the cell that it is shown in.
        const KOVDrwCpxText2DBagRep::CellContext noCell(0, KOVDrwCpxText2DBagRep::GetFatherZBufferMode());
        const KOVShownElsewhere::Pause atItsPlace;
        const Look look(*manager, this);
        const KOVIDibPrintGeoVisu_var paper = KOVFrameContentMedium::IsPaper() ? this : nullptr;
        picture = MakePicture(paper ? paper->BuildRep() : look.GetRep(), request.visualPriority);
    });
    isDrawn_ = false;
    if (!picture || !request.width) return rep = picture, picture ? S_OK : E_FAIL;

    const KOV2DBagRep_var bag(new KOV2DFinalBagRep);
    bag->AddChild(picture);
    const float extent = picture->GetBoundingElement().GetWidth();
    if (*request.width > 0 && extent > GetDibTolerance(1)) {
        const float scale = *request.width / extent;
        bag->SetMatrix(KOV3x3Matrix::Scaling(scale, scale));
    }
    bag->ComputeBoundingElement();
    rep = bag;
    return S_OK;
}

KOV2DRep_var KOVEViewAnnFrameContent::MakePicture(const KOVRep_var& rep, int visualPriority)
{
    constexpr int Resolution = 320, HighestPriority = 15;
    const KOV2DRep_var view = KOVSysDynamicCast<KOV2DRep>(rep.GetObject());
    if (!KOVCheckHandle(view)) return nullptr;
    const KOVPixelImage_var image =
        KOVPrint2DRepImage::Fit(view, KOVPrint2DRepImage::GetLineMargin(view)).Rasterize(Resolution);
    if (!image) return nullptr; // nothing is drawn
    const bool isValid = visualPriority >= 0 && visualPriority <= HighestPriority;
    const auto priority = unsigned(isValid ? visualPriority : HighestPriority);
    const KOV2DRep_var picture =
        KOV2DImagePixelRep::CreateRep({0, 0}, image, KOVGraphicAttributeSet(0xFD040000 | priority << 8, 255));
    return KOVCheckHandle(picture) ? picture : nullptr;
}

} // namespace

KOV_BOA(KOVIAnnFrameContent, KOVEViewAnnFrameContent, "View", "DrwDetail", "DftSubSketch", "DftSubSketchWithLink")
