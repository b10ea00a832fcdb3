#include "KOVGraphicPrimitive.h"
#include "KOVFont.h"

KOV2DPointsGP::KOV2DPointsGP(const float* points, int count)
{
    points_.Reserve(count);
    for (int i = 0; i < count; ++i) points_.Append({points[2 * i], points[2 * i + 1]});
}

KOV2DBoundingBox KOV2DPointsGP::GetBox() const
{
    KOV2DBoundingBox box;
    for (KOVMathPoint2Df point : points_) box.Join(point);
    return box;
}

KOV2DRectangleGP::KOV2DRectangleGP(KOVMathPoint2Df corner, KOVMathPoint2Df opposite, bool filled) : filled_(filled)
{
    box_.Join(corner);
    box_.Join(opposite);
}

/// The box of the ends and of each extreme point that the arc passes.
KOV2DBoundingBox KOV2DArcEllipseGP::GetBox() const
{
    constexpr float Quarter = 1.5707963f;
    KOV2DBoundingBox box;
    box.Join(GetPointAt(start_));
    box.Join(GetPointAt(end_));
    for (float angle = std::ceil(start_ / Quarter) * Quarter; angle < end_; angle += Quarter)
        box.Join(GetPointAt(angle));
    return box;
}

KOV2DGeometricTextGP::KOV2DGeometricTextGP(KOVMathPoint2Df origin, const KOVUnicodeString& text,
                                           const KOVFont_var& font, const Style& style)
    : origin_(origin), text_(text), font_(font), style_(style)
{
    for (KOVUnicodeChar character : text.GetView())
        width_ += font->GetAdvance(character) * style.height * style.ratio + style.spacing;
}

KOV2DBoundingBox KOV2DGeometricTextGP::GetBox() const
{
    return {origin_.x, origin_.x + width_, origin_.y + font_->GetDescent() * style_.height,
            origin_.y + font_->GetAscent() * style_.height};
}
