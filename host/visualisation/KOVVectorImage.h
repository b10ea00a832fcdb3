#pragma once
#include "KOVImage.h"

KOV_DECLARE_HANDLE(KOV2DImageVectorRep);
KOV_DECLARE_HANDLE(KOVVectorImage);

/// Vector picture, or a part of one; lengths are in millimetres.
class KOVVectorImage : public KOVImage {
    KOV_CLASS(KOVVectorImage, KOVImage)
public:
    /// A picture without content.
    KOVVectorImage() = default;
    /// Reads an SVG file; null when that fails.
    static KOVVectorImage_var CreateFromFile(const std::string& fileName);

    void GetWidthAndHeight(float& width, float& height) const { width = width_, height = height_; }
    /// Stretches the picture; sizes that are none leave it as it is.
    void SetWidthAndHeight(float width, float height);
    /// The part between two corners, measured from the lower left one of the picture; null for an empty part.
    KOVVectorImage_var CreateSubImage(float x1, float y1, float x2, float y2) const;
    /// Where the picture of the file lies, measured from the lower left corner of this part of it.
    const KOV2DBoundingBox& GetWhole() const { return whole_; }

    HRESULT Stream(SEQUENCE_octet& bytes, int format = Packed) const override;
    HRESULT UnStream(const SEQUENCE_octet& bytes, const KOVImage* tested = nullptr) override;

private:
    float width_ = 0, height_ = 0;
    KOV2DBoundingBox whole_;
};

/// Shows one vector picture.
class KOV2DImageVectorRep : public KOV2DCustomRep {
    KOV_CLASS(KOV2DImageVectorRep, KOV2DCustomRep)
public:
    /// The lower left corner stands at a point. Null without a picture.
    static KOV2DImageVectorRep_var CreateRep(KOVMathPoint2Df corner, const KOVVectorImage_var& image,
                                             const KOVGraphicAttributeSet& attributes);
};
