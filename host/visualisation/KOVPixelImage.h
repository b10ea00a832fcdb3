#pragma once
#include "KOVImage.h"

KOV_DECLARE_HANDLE(KOV2DImagePixelRep);
KOV_DECLARE_HANDLE(KOVPixelImage);

/// Pixel picture: a PNG file, or a page whose pixels are computed where it's shown.
class KOVPixelImage : public KOVImage {
    KOV_CLASS(KOVPixelImage, KOVImage)
public:
    /// A picture without pixels.
    KOVPixelImage() = default;
    /// The size of a pixel is in millimetres.
    KOVPixelImage(const std::string& file, int width, int height, float xPixelSize, float yPixelSize)
        : KOVImage(file), width_(width), height_(height), xPixelSize_(xPixelSize), yPixelSize_(yPixelSize)
    {
    }
    /// Reads a PNG file; null when that fails.
    static KOVPixelImage_var CreateFromFile(const std::string& fileName);

    void GetSize(int& width, int& height) const { width = width_, height = height_; }
    float GetXPixelSize() const { return xPixelSize_; }
    float GetYPixelSize() const { return yPixelSize_; }

    HRESULT Stream(SEQUENCE_octet& bytes, int format = Packed) const override;
    HRESULT UnStream(const SEQUENCE_octet& bytes, const KOVImage* tested = nullptr) override;

private:
    int width_ = 0, height_ = 0;
    float xPixelSize_ = 0, yPixelSize_ = 0;
};

/// Shows one pixel picture.
class KOV2DImagePixelRep : public KOV2DCustomRep {
    KOV_CLASS(KOV2DImagePixelRep, KOV2DCustomRep)
public:
    /// In its natural size, the lower left corner at a point. Null without a picture that has pixels.
    static KOV2DImagePixelRep_var CreateRep(KOVMathPoint2Df corner, const KOVPixelImage_var& image,
                                            const KOVGraphicAttributeSet& attributes);
    /// Stretched over a box, of which a window is seen. Null also when one of them is empty.
    static KOV2DImagePixelRep_var CreateRep(const KOV2DBoundingBox& whole, const KOV2DBoundingBox& window,
                                            const KOVPixelImage_var& image, const KOVGraphicAttributeSet& attributes);
};
