#pragma once
#include "KOV2DCustomRep.h"
#include "KOVRep.h"
#include <optional>

KOV_DECLARE_HANDLE(KOVAnnFrameContent2DBagRep);

/// A picture that an annotation shows in its frame: remembers the size that it is meant to fill, can be scaled to it,
/// and can hide what lies behind it. Sizes are in the annotation's coordinates.
class KOVAnnFrameContent2DBagRep : public KOV2DFinalBagRep {
    KOV_CLASS(KOVAnnFrameContent2DBagRep, KOV2DFinalBagRep)
public:
    KOVAnnFrameContent2DBagRep() = default;
    /// Content of a frame of fixed size.
    explicit KOVAnnFrameContent2DBagRep(double size) : size_(size) {}
    KOVAnnFrameContent2DBagRep(double width, double height) : box_(Size{width, height}) {}
    static KOVAnnFrameContent2DBagRep_var CreateRep() { return new KOVAnnFrameContent2DBagRep; }

    /// Hides what lies behind the content's box and a margin around it; in mode 0 that area can only be picked. A
    /// negative mode and an empty representation change nothing.
    void AddBlankingPolygon(int mode, float margin);
    void RemoveBlankingPolygon();
    /// Visual priorities of the hidden area, 0 to 15: in mode 2, and in the others.
    void SetBlankingCodes(int first, int second);

    /// The size to fill; S_FALSE when there is none for that type of frame.
    HRESULT GetContentSize(int frameType, double& width, double& height) const;
    /// Scales the only child to fit; S_FALSE when the content has a width and height of its own.
    HRESULT ScaleContentToSize(double width, double height);

private:
    struct Size {
        double width, height;
    };
    std::optional<Size> box_;
    std::optional<double> size_;
    int firstBlankingCode_ = 11, secondBlankingCode_ = 3;
    KOV2DCustomRep_var blanking_; ///< first of the children
};
