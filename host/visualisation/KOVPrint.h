#pragma once
#include "KOVRep.h"
#include <string>

/// A plane representation on a page; lengths in millimetres, the origin at the lower left corner.
struct KOVPrint2DRepImage {
    KOV2DRep_var rep;
    float width, height;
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
