/*
 * Holds a vector picture as the SVG page text plus numbers: the size of the shown part, and
 * `whole_`, the box of the full drawing measured from that part's lower left corner. Cutting and
 * stretching change only the numbers and leave the text alone. A representation is given both
 * boxes, moved to its corner, and every way to a new size or part passes `KOV2DImageGP::IsVisible`
 * first.
 */
#include "KOVVectorImage.h"
#include "KOVSvgFile.h"

KOVVectorImage_var KOVVectorImage::CreateFromFile(const std::string& fileName)
{
    const KOVVectorImage_var image(new KOVVectorImage);
    KOVSvgFile svg;
    if (!ReadFile(fileName, image->file_) || !IsGood(svg.Read(image->file_)) || !IsGood(svg.Test())) return nullptr;
    image->file_ = std::move(svg.page);
    image->width_ = svg.width, image->height_ = svg.height;
    image->whole_ = {0, svg.width, 0, svg.height};
    return image;
}

void KOVVectorImage::SetWidthAndHeight(float width, float height)
{
    // Both boxes stretch about the lower left corner: a part 50 wide with `whole_` from -30 to
    // 170, set to 100, gets -60 to 340.
    const KOV3x3Matrix stretch = KOV3x3Matrix::Scaling(width / width_, height / height_);
    const KOV2DBoundingBox whole = stretch * whole_, part{0, width, 0, height};
    if (!KOV2DImageGP::IsVisible(whole, part)) return;
    whole_ = whole;
    width_ = width, height_ = height;
}

KOVVectorImage_var KOVVectorImage::CreateSubImage(float x1, float y1, float x2, float y2) const
{
    const KOVVectorImage_var part(new KOVVectorImage);
    // The part keeps the full text. Cut from x 30 to 80 of a picture 200 wide, it is 50 wide and
    // its `whole_` runs from -30 to 170.
    part->file_ = file_;
    part->width_ = x2 - x1, part->height_ = y2 - y1;
    part->whole_ = KOV3x3Matrix::Translation(-x1, -y1) * whole_;
    return KOV2DImageGP::IsVisible(part->whole_, {0, part->width_, 0, part->height_}) ? part : nullptr;
}

HRESULT KOVVectorImage::Stream(SEQUENCE_octet& bytes, int) const
{
    if (file_.empty()) return E_INVALIDARG;
    Write(bytes, ClassName(), {width_, height_, whole_.xmin, whole_.xmax, whole_.ymin, whole_.ymax}, file_);
    return S_OK;
}

HRESULT KOVVectorImage::UnStream(const SEQUENCE_octet& bytes, const KOVImage* tested)
{
    std::string file;
    float width = 0, height = 0;
    KOV2DBoundingBox whole;
    if (!Read(bytes, ClassName(), {&width, &height, &whole.xmin, &whole.xmax, &whole.ymin, &whole.ymax}, file))
        return E_FAIL;
    // Text equal to that of the tested picture is not parsed again.
    const bool isTested = tested && tested->GetFile() == file;
    if (KOVSvgFile svg; !isTested) {
        if (!IsGood(svg.Read(file))) return E_FAIL;
        file = std::move(svg.page);
    }
    if (!KOV2DImageGP::IsVisible(whole, {0, width, 0, height}))
        return KOVCheckMessage("The picture has no size"), E_FAIL;
    // Members are written only after all checks, so a failure leaves the picture as it was.
    file_ = std::move(file);
    width_ = width, height_ = height, whole_ = whole;
    return S_OK;
}

KOV2DImageVectorRep_var KOV2DImageVectorRep::CreateRep(KOVMathPoint2Df corner, const KOVVectorImage_var& image,
                                                       const KOVGraphicAttributeSet& attributes)
{
    if (!image || image->GetFile().empty()) return nullptr;
    float width = 0, height = 0;
    image->GetWidthAndHeight(width, height);
    const KOV3x3Matrix toCorner = KOV3x3Matrix::Translation(corner.x, corner.y);
    const KOV2DImageVectorRep_var rep(new KOV2DImageVectorRep);
    rep->AddGP(new KOV2DImageGP(image, toCorner * image->GetWhole(), toCorner * KOV2DBoundingBox{0, width, 0, height}),
               attributes);
    rep->SetGraphicAttributeSet(attributes);
    rep->ComputeBoundingElement();
    return rep;
}
