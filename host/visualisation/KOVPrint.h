#pragma once
#include "KOVRep.h"
#include <string>

KOV_DECLARE_HANDLE(KOVPixelImage);

/// A plane representation on a page; lengths in millimetres.
struct KOVPrint2DRepImage {
    KOV2DRep_var rep;
    float width, height;
    /// Of the page's lower left corner, in the frame of the representation.
    KOVMathPoint2Df origin{};
    bool hasHiddenLayers = false; ///< shows what lies on hidden layers, too

    /// A page as large as what the representation shows, and a margin around it.
    static KOVPrint2DRepImage Fit(const KOV2DRep_var& rep, float margin = 0);
    /// The margin in which the lines on the edge of a representation are drawn whole: half the width of the widest.
    static float GetLineMargin(const KOV2DRep_var& rep);
    /// The page as a picture with so many pixels to the inch, through which one sees what lies behind; null for an
    /// empty page, and one larger than any picture. The picture keeps the lines: its pixels are computed where it is
    /// shown.
    KOVPixelImage_var Rasterize(int resolution) const;
};

/// Prints into a file. The only generator is "SVG".
class KOVPrintFileDevice {
public:
    KOVPrintFileDevice(const std::string& fileName, const std::string& generator)
        : fileName_(fileName), generator_(generator)
    {
    }
    /// False for an unknown generator, an empty image or a file that can't be written.
    bool Print(const KOVPrint2DRepImage& image) const;

private:
    const std::string fileName_, generator_;
};

/// The image as the text of an SVG file.
std::string KOVMakeSVG(const KOVPrint2DRepImage& image);
