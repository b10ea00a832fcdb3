#pragma once
#include "KOV2DCustomRep.h"
#include <string>

KOV_DECLARE_HANDLE(KOV2DImagePixelRep);
KOV_DECLARE_HANDLE(KOVPixelImage);

/// Pixel picture, kept as the file that it is in.
class KOVPixelImage : public KOVBaseUnknown {
    KOV_CLASS(KOVPixelImage, KOVBaseUnknown)
public:
    /// The type is that of the file, as "image/png"; the size of a pixel is in millimetres.
    KOVPixelImage(const std::string& type, const std::string& file, int width, int height, float pixelSize)
        : type_(type), file_(file), width_(width), height_(height), pixelSize_(pixelSize)
    {
    }
    /// One of the pictures that come with the host, a PNG file such as "EmptyLabel.png"; null when there is none.
    static KOVPixelImage_var CreateFromFile(const std::string& fileName, float pixelSize);
    void GetSize(int& width, int& height) const { width = width_, height = height_; }
    float GetXPixelSize() const { return pixelSize_; }
    float GetYPixelSize() const { return pixelSize_; }
    const std::string& GetType() const { return type_; }
    const std::string& GetFile() const { return file_; }
    /// The address that a page shows the picture by, with the whole file in it.
    std::string GetDataAddress() const;

private:
    const std::string type_, file_;
    const int width_, height_;
    const float pixelSize_;
};

/// A pixel picture with its lower left corner at a point.
class KOV2DImagePixelGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DImagePixelGP, KOVGraphicPrimitive)
public:
    KOV2DImagePixelGP(KOVMathPoint2Df corner, const KOVPixelImage_var& image) : corner_(corner), image_(image) {}
    const KOVPixelImage_var& GetImage() const { return image_; }
    KOV2DOutlines GetOutlines() const override { return {}; }
    KOV2DBoundingBox GetBox() const override;
    bool IsLine() const override { return false; }

private:
    const KOVMathPoint2Df corner_;
    const KOVPixelImage_var image_;
};

/// Shows one pixel picture.
class KOV2DImagePixelRep : public KOV2DCustomRep {
    KOV_CLASS(KOV2DImagePixelRep, KOV2DCustomRep)
public:
    /// Null without a picture that has pixels.
    static KOV2DImagePixelRep_var CreateRep(KOVMathPoint2Df corner, const KOVPixelImage_var& image,
                                            const KOVGraphicAttributeSet& attributes);
};
