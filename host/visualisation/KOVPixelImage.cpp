/*
 * Makes pixel pictures from PNG files or stored bytes, and the representations that show them.
 * Both ways in test the file before a picture takes it over, so `CreateRep` relies on the size
 * kept beside the file and decodes nothing. The stored form starts with the class name and four
 * numbers, in the order that `Stream` and `UnStream` share.
 */
#include "KOVPixelImage.h"
#include "KOVPngFile.h"
#include "KOVSvgFile.h"

KOVPixelImage_var KOVPixelImage::CreateFromFile(const std::string& fileName)
{
    std::string file;
    KOVPngFile png;
    if (!ReadFile(fileName, file) || !IsGood(png.Read(file, MaximumSize))) return nullptr;
    return new KOVPixelImage(file, png.width, png.height, png.xPixelSize, png.yPixelSize);
}

HRESULT KOVPixelImage::Stream(SEQUENCE_octet& bytes, int format) const
{
    if (file_.empty() || (format != Packed && format != Unpacked)) return E_INVALIDARG;
    KOVPngFile png;
    // A page has no pixels to unpack and is written as it is. A PNG is decoded before anything is
    // appended, so a failure leaves `bytes` alone.
    const bool isUnpacked = format == Unpacked && !IsPage();
    if (isUnpacked && !IsGood(png.Read(file_, MaximumSize))) return E_FAIL;
    Write(bytes, ClassName(), {float(width_), float(height_), xPixelSize_, yPixelSize_},
          isUnpacked ? png.Write() : file_);
    return S_OK;
}

HRESULT KOVPixelImage::UnStream(const SEQUENCE_octet& bytes, const KOVImage* tested)
{
    // Everything is read into a local picture first, which keeps this one unchanged on failure.
    KOVPixelImage read;
    float width = 0, height = 0;
    if (!Read(bytes, ClassName(), {&width, &height, &read.xPixelSize_, &read.yPixelSize_}, read.file_)) return E_FAIL;
    const bool isTested = tested && tested->GetFile() == read.file_;
    KOVSvgFile svg;
    if (!isTested && !IsGood(read.IsPage() ? svg.Read(read.file_) : KOVPngFile().Read(read.file_, MaximumSize)))
        return E_FAIL;
    // The upper limit also keeps the conversion to int below in range; a width of 0.5 is refused,
    // as it would become 0.
    const bool hasSize = std::min(width, height) >= 1 && std::max(width, height) <= float(MaximumSize) &&
                         read.xPixelSize_ > 0 && read.yPixelSize_ > 0;
    if (!hasSize) return KOVCheckMessage("The picture has no size"), E_FAIL;
    file_ = std::move(read.file_);
    width_ = int(width), height_ = int(height);
    xPixelSize_ = read.xPixelSize_, yPixelSize_ = read.yPixelSize_;
    return S_OK;
}

KOV2DImagePixelRep_var KOV2DImagePixelRep::CreateRep(KOVMathPoint2Df corner, const KOVPixelImage_var& image,
                                                     const KOVGraphicAttributeSet& attributes)
{
    int width = 0, height = 0;
    if (image) image->GetSize(width, height);
    if (width < 1 || height < 1) return nullptr;
    // 200 x 100 pixels of 0.5 x 0.25 mm at (10, 20) reach to (110, 45).
    const KOV2DBoundingBox box{corner.x, corner.x + float(width) * image->GetXPixelSize(), corner.y,
                               corner.y + float(height) * image->GetYPixelSize()};
    return CreateRep(box, box, image, attributes);
}

KOV2DImagePixelRep_var KOV2DImagePixelRep::CreateRep(const KOV2DBoundingBox& whole, const KOV2DBoundingBox& window,
                                                     const KOVPixelImage_var& image,
                                                     const KOVGraphicAttributeSet& attributes)
{
    if (!image || !KOV2DImageGP::IsVisible(whole, window)) return nullptr;
    const KOV2DImagePixelRep_var rep(new KOV2DImagePixelRep);
    rep->AddGP(new KOV2DImageGP(image, whole, window), attributes);
    rep->SetGraphicAttributeSet(attributes);
    rep->ComputeBoundingElement();
    return rep;
}
