// The two kinds of kept pictures.
#include "KOVAnnImageStreamAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVPixelImage.h"
#include "KOVVectorImage.h"
#include "TIEKOVIAnnRasterImageStream.h"
#include "TIEKOVIAnnVectorImageStream.h"

namespace {

class KOVERasterImageStream : public KOVAnnImageStreamAdapter {
public:
    using KOVAnnImageStreamAdapter::KOVAnnImageStreamAdapter;

protected:
    // The size is the pixel count times the size of one pixel: 200 columns of 0.25 give a width of
    // 50. A picture of another kind is E_INVALIDARG, one that yields no bytes E_UNEXPECTED.
    HRESULT EncodeImage(const KOVBaseUnknown_var& picture, int format, Encoded& encoded) override
    {
        const auto* image = KOVSysDynamicCast<KOVPixelImage>(picture.GetObject());
        if (!KOVCheckPointer(image)) return E_INVALIDARG;
        // An unknown format is reported but doesn't end the method: Stream gets 0 for it, and the
        // test for empty bytes decides.
        if (!IsImageFormatSupported(format)) KOVCheckMessage("Unknown raster stream format!");
        const int streamFormat = format == PackedPixels ? KOVImage::Packed : format == Pixels ? KOVImage::Unpacked : 0;
        image->Stream(encoded.bytes, streamFormat);
        if (!KOVCheckTrue(!encoded.bytes.empty())) return E_UNEXPECTED;
        int columns = 0, rows = 0;
        image->GetSize(columns, rows);
        encoded.width = columns * double(image->GetXPixelSize());
        encoded.height = rows * double(image->GetYPixelSize());
        return S_OK;
    }
    KOVImage_var MakeImage() override { return new KOVPixelImage; }
    int GetDefaultImageFormat() override { return PackedPixels; }
    bool IsImageFormatSupported(int format) override { return format == Pixels || format == PackedPixels; }

private:
    // Neither number is the vector stream's 2, so a format of one kind isn't supported by the
    // other.
    enum Format : int { Pixels = 1, PackedPixels = 3 };
};

class KOVEVectorImageStream : public KOVAnnImageStreamAdapter {
public:
    using KOVAnnImageStreamAdapter::KOVAnnImageStreamAdapter;

protected:
    // The size is taken as the picture states it. Here a format other than Lines does fail, though
    // only after the bytes were written to encoded.
    HRESULT EncodeImage(const KOVBaseUnknown_var& picture, int format, Encoded& encoded) override
    {
        const auto* image = KOVSysDynamicCast<KOVVectorImage>(picture.GetObject());
        if (!KOVCheckPointer(image)) return E_INVALIDARG;
        image->Stream(encoded.bytes);
        if (!KOVCheckTrue(!encoded.bytes.empty() && IsImageFormatSupported(format))) return E_UNEXPECTED;
        float width = 0, height = 0;
        image->GetWidthAndHeight(width, height);
        encoded.width = width, encoded.height = height;
        return S_OK;
    }
    KOVImage_var MakeImage() override { return new KOVVectorImage; }
    int GetDefaultImageFormat() override { return Lines; }
    bool IsImageFormatSupported(int format) override { return format == Lines; }

private:
    static constexpr int Lines = 2;
};

} // namespace

// The type names in the ties are those that KOVAnnImageStreamFactory instantiates, so both places
// have to change together.
KOV_DEFINE_INTERFACE(KOVIAnnImageStream)
KOV_DEFINE_INTERFACE(KOVIAnnRasterImageStream)
KOV_DEFINE_INTERFACE(KOVIAnnVectorImageStream)
KOV_TIE(KOVIAnnRasterImageStream, KOVERasterImageStream, "AnnRasterImageStream")
KOV_TIE(KOVIAnnVectorImageStream, KOVEVectorImageStream, "AnnVectorImageStream")
