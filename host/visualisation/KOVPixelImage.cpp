#include "KOVPixelImage.h"
#include "KOVHostData.h"

KOVPixelImage_var KOVPixelImage::CreateFromFile(const std::string& fileName, float pixelSize)
{
    constexpr std::size_t Width = 16, Height = 20, HeaderEnd = 24; // numbers of four bytes, the highest first
    const std::string_view file = KOVGetHostText("images/" + fileName);
    if (file.size() < HeaderEnd) return nullptr;
    auto read = [file](std::size_t place) {
        int number = 0;
        for (const char byte : file.substr(place, 4)) number = number << 8 | std::uint8_t(byte);
        return number;
    };
    return new KOVPixelImage("image/png", std::string(file), read(Width), read(Height), pixelSize);
}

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
