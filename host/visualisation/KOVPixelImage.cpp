#include "KOVPixelImage.h"

std::string KOVPixelImage::GetDataAddress() const
{
    constexpr const char* Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string address = "data:" + type_ + ";base64,";
    address.reserve(address.size() + file_.size() * 4 / 3 + 4);
    for (std::size_t i = 0; i < file_.size(); i += 3) {
        unsigned bits = 0;
        for (std::size_t k = i; k < i + 3; ++k) bits = bits << 8 | (k < file_.size() ? std::uint8_t(file_[k]) : 0);
        for (int k = 0; k < 4; ++k)
            address += i + std::size_t(k) > file_.size() ? '=' : Digits[bits >> (18 - 6 * k) & 63];
    }
    return address;
}

KOV2DBoundingBox KOV2DImagePixelGP::GetBox() const
{
    int width = 0, height = 0;
    image_->GetSize(width, height);
    return {corner_.x, corner_.x + float(width) * image_->GetXPixelSize(), corner_.y,
            corner_.y + float(height) * image_->GetYPixelSize()};
}

KOV2DImagePixelRep_var KOV2DImagePixelRep::CreateRep(KOVMathPoint2Df corner, const KOVPixelImage_var& image,
                                                     const KOVGraphicAttributeSet& attributes)
{
    int width = 0, height = 0;
    if (image) image->GetSize(width, height);
    if (width < 1 || height < 1) return nullptr;
    const KOV2DImagePixelRep_var rep(new KOV2DImagePixelRep);
    rep->AddGP(new KOV2DImagePixelGP(corner, image), attributes);
    rep->SetGraphicAttributeSet(attributes);
    rep->ComputeBoundingElement();
    return rep;
}
