// How kept pictures are drawn. A picture lies with its lower left corner at the origin; lengths are those of its
// natural size.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnImageStream.h"
#include "KOVPixelImage.h"
#include "KOVVectorImage.h"
#include "TIEKOVI2DGeoVisu.h"

namespace {

/// A picture as it is presented.
template <class Image> struct Presented {
    KOVHandle<Image> image;
    double width = 0, height = 0;                    ///< scaled, not cropped
    double left = 0, right = 0, top = 0, bottom = 0; ///< crops, as parts of 1
    double horizontalScale = 1, verticalScale = 1;

    /// False, and reported, for a picture that can't be read or is of another kind.
    bool Read(KOVBaseUnknown* feature)
    {
        const KOVIAnnImageStream_var stream(feature);
        if (!KOVCheckHandle(stream) || !KOVCheckSuccess(stream->GetImageSize(width, height)) ||
            !KOVCheckSuccess(stream->GetCrop(left, right, top, bottom)) ||
            !KOVCheckSuccess(stream->GetScale(horizontalScale, verticalScale)))
            return false;
        for (double* percentage : {&left, &right, &top, &bottom, &horizontalScale, &verticalScale}) *percentage /= 100;
        width *= horizontalScale, height *= verticalScale;
        KOVBaseUnknown_var picture;
        if (!KOVCheckSuccess(stream->GetImage(picture)) || !KOVCheckHandle(picture)) return false;
        image = KOVSysDynamicCast<Image>(picture.GetObject());
        return KOVCheckPointer(image.Get());
    }
    /// What is seen of it, within a box of that size.
    KOV2DBoundingBox GetWindow(double ofWidth, double ofHeight) const
    {
        return {float(ofWidth * left), float(ofWidth * (1 - right)), float(ofHeight * bottom),
                float(ofHeight * (1 - top))};
    }
};

/// What shows a picture has a layer, the picture hasn't.
class PictureVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    void SetLayerGraphicAttribute(KOVRep*, const KOVVisPropertiesValues&) override {}
};

/// A cropped picture stays at its place.
class KOVERasterImageStream2DGeoVisu : public PictureVisu {
public:
    using PictureVisu::PictureVisu;
    KOVRep_var BuildRep() override
    {
        Presented<KOVPixelImage> shown;
        if (!shown.Read(this)) return nullptr;
        return KOV2DImagePixelRep::CreateRep({0, float(shown.width), 0, float(shown.height)},
                                             shown.GetWindow(shown.width, shown.height), shown.image, {});
    }
};

/// What is seen of a cropped picture moves to the origin.
class KOVEVectorImageStream2DGeoVisu : public PictureVisu {
public:
    using PictureVisu::PictureVisu;
    KOVRep_var BuildRep() override
    {
        Presented<KOVVectorImage> shown;
        if (!shown.Read(this)) return nullptr;
        const KOV2DBoundingBox size = shown.GetWindow(shown.width, shown.height);
        if (!KOV2DImageGP::IsVisible(size, size)) return nullptr;

        float width = 0, height = 0;
        if (shown.left != 0 || shown.right != 0 || shown.top != 0 || shown.bottom != 0) {
            shown.image->GetWidthAndHeight(width, height);
            const KOV2DBoundingBox part = shown.GetWindow(width, height);
            shown.image = shown.image->CreateSubImage(part.xmin, part.ymin, part.xmax, part.ymax);
            if (!KOVCheckPointer(shown.image.Get())) return nullptr;
        }
        shown.image->GetWidthAndHeight(width, height);
        shown.image->SetWidthAndHeight(width * float(shown.horizontalScale), height * float(shown.verticalScale));
        const KOV2DImageVectorRep_var rep = KOV2DImageVectorRep::CreateRep({0, 0}, shown.image, {});
        if (KOVCheckPointer(rep.Get())) rep->SetBoundingElement({0, size.GetWidth(), 0, size.GetHeight()});
        return rep;
    }
};

} // namespace

KOV_TIE(KOVI2DGeoVisu, KOVERasterImageStream2DGeoVisu, "AnnRasterImageStream")
KOV_TIE(KOVI2DGeoVisu, KOVEVectorImageStream2DGeoVisu, "AnnVectorImageStream")
