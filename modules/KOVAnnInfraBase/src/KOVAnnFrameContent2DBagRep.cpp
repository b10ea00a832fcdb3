/*
 * Puts a blanking polygon around the content of a frame and scales that content to a wanted size.
 * The polygon comes from the joined boxes of the children and from the matrix the bag has at that
 * moment, so ScaleContentToSize has to run before AddBlankingPolygon for the margin to come out
 * right. A stored box_ settles the size and rules out scaling.
 */
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwBlankingToolbox.h"
#include "KOVDrwTextDefinitions.h"

namespace {

/// The box of a representation in the frame of the bag that holds it.
KOV2DBoundingBox GetBox(const KOVRep_var& child)
{
    auto* rep = KOVSysDynamicCast<KOV2DRep>(child.GetObject());
    if (!rep) return {};
    if (rep->GetBoundingElement().IsEmpty()) rep->ComputeBoundingElement();
    return rep->GetBoundingElement();
}

} // namespace

void KOVAnnFrameContent2DBagRep::AddBlankingPolygon(int mode, float margin)
{
    if (mode < 0 || GetChildren().IsEmpty()) return;
    if (blanking_) {
        KOVCheckMessage("KOVAnnFrameContent2DBagRep::AddBlankingPolygon --- warning   Destroy blanking rep avant le "
                        "rajout ");
        RemoveBlankingPolygon();
    }
    // The polygon lies beside the content and is scaled with it, the margin is not.
    KOV2DBoundingBox box;
    for (const KOVRep_var& content : GetChildren()) box.Join(GetBox(content));
    const float scale = std::hypot(GetMatrix().first.x, GetMatrix().first.y);
    if (box.IsEmpty() || scale == 0) return;
    const KOVBlankingPolygon corners = {box.xmin, box.ymin, box.xmax, box.ymin, box.xmax, box.ymax, box.xmin, box.ymax};
    // Dividing by the scale cancels the matrix: at a scale of 0.5 a margin of 2 becomes 4 here and
    // is seen as 2.
    const KOVBlankingPolygon outline = KOVDrwBlankingToolbox::GetBlankingPolygonFromPoints(corners, margin / scale);

    KOVGraphicAttributeSet attributes(0xFD040000, 255);
    attributes.SetVisualPriority(unsigned(mode == 2 ? firstBlankingCode_ : secondBlankingCode_));
    const int kind = mode == 0 ? KOV2DPolygonGP::Area : KOV2DPolygonGP::Blanking;
    blanking_ = new KOV2DCustomRep;
    blanking_->AddGP(new KOV2DPolygonGP(outline.data(), int(outline.size() / 2), kind), attributes);
    // This is the box of the content, without the margin, so the margin doesn't count in the
    // extent given for the polygon.
    blanking_->SetBoundingElement(box);
    KOVDibVisuToolbox::AddRepInFirst(this, blanking_);
}

void KOVAnnFrameContent2DBagRep::RemoveBlankingPolygon()
{
    if (blanking_) blanking_->Destroy();
    blanking_ = nullptr;
}

void KOVAnnFrameContent2DBagRep::SetBlankingCodes(int first, int second)
{
    firstBlankingCode_ = first;
    secondBlankingCode_ = second;
}

HRESULT KOVAnnFrameContent2DBagRep::GetContentSize(int frameType, double& width, double& height) const
{
    if (box_) {
        width = box_->width;
        height = box_->height;
        return S_OK;
    }
    // Without a box a width alone may be known, and the height is then 0. S_FALSE leaves both
    // arguments untouched.
    if (frameType <= KOVFrameParallelogram || !size_) return S_FALSE;
    width = *size_;
    height = 0;
    return S_OK;
}

HRESULT KOVAnnFrameContent2DBagRep::ScaleContentToSize(double width, double height)
{
    if (box_) return S_FALSE;
    if (!KOVCheckTrue(GetChildren().Size() == 1)) return E_UNEXPECTED;
    const KOV2DBoundingBox box = GetBox(GetChildren()[1]);
    const double tolerance = GetDibTolerance(DibLength);
    if (box.IsEmpty() || box.GetWidth() <= tolerance || box.GetHeight() <= tolerance) return S_OK;

    // The smaller ratio keeps the proportions and fits both ways: content of 20 by 10 asked into
    // 30 by 5 gets min(5 / 10, 30 / 20) = 0.5. A size_ above the given width replaces it.
    const float scale =
        std::min(float(height) / box.GetHeight(), float(std::max(size_.value_or(0), width)) / box.GetWidth());
    SetMatrix(KOV3x3Matrix::Scaling(scale, scale));
    ComputeBoundingElement();
    return S_OK;
}
