#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwBlankingToolbox.h"
#include "KOVDrwTextDefinitions.h"

void KOVAnnFrameContent2DBagRep::AddBlankingPolygon(int mode, float margin)
{
    if (mode < 0 || GetChildren().IsEmpty()) return;
    if (blanking_) {
        KOVCheckMessage("KOVAnnFrameContent2DBagRep::AddBlankingPolygon --- warning   Destroy blanking rep avant le "
                        "rajout ");
        RemoveBlankingPolygon();
    }
    const KOV2DBoundingBox box = GetBoundingElement();
    const KOVBlankingPolygon corners = {box.xmin, box.ymin, box.xmax, box.ymin, box.xmax, box.ymax, box.xmin, box.ymax};
    const KOVBlankingPolygon outline = KOVDrwBlankingToolbox::GetBlankingPolygonFromPoints(corners, margin);

    KOVGraphicAttributeSet attributes(0xFD040000, 255);
    attributes.SetVisualPriority(unsigned(mode == 2 ? firstBlankingCode_ : secondBlankingCode_));
    const int kind = mode == 0 ? KOV2DPolygonGP::Area : KOV2DPolygonGP::Blanking;
    blanking_ = new KOV2DCustomRep;
    blanking_->AddGP(new KOV2DPolygonGP(outline.data(), int(outline.size() / 2), kind), attributes);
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
    if (frameType <= KOVFrameParallelogram || !size_) return S_FALSE;
    width = *size_;
    height = 0;
    return S_OK;
}

HRESULT KOVAnnFrameContent2DBagRep::ScaleContentToSize(double width, double height)
{
    if (box_) return S_FALSE;
    if (!KOVCheckTrue(GetChildren().Size() == 1)) return E_UNEXPECTED;
    const auto* content = KOVSysDynamicCast<KOV2DRep>(GetChildren()[1].GetObject());
    if (!content) return S_OK;
    const KOV2DBoundingBox box = content->GetBoundingElement();
    const float dx = box.xmax - box.xmin, dy = box.ymax - box.ymin;
    const double tolerance = GetDibTolerance(DibLength);
    if (std::abs(dx) <= tolerance || std::abs(dy) <= tolerance) return S_OK;

    const float scale = std::min(float(height) / dy, float(std::max(size_.value_or(0), width)) / dx);
    SetMatrix({{scale, 0}, {0, scale}, {0, 0}});
    ComputeBoundingElement();
    return S_OK;
}
