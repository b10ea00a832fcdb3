#pragma once
#include "KOV2DCustomRep.h"

KOV_DECLARE_HANDLE(KOVAnnLinePropRep);

/// Lines that underline, overline or strike through a text as a whole.
class KOVAnnLinePropRep : public KOV2DCustomRep {
    KOV_CLASS(KOVAnnLinePropRep, KOV2DCustomRep)
public:
    enum Kind : int { Underline = 1, Overline = 2, StrikeThrough = 3 };
    /// How far a line stands off the box of its text. A line through it keeps to the box.
    struct Distances {
        float underlineDrop = 0, overlineDrop = 0;
        double overlineRise = 0;
        float lineGap = 0;
        float leftExtension = 0, rightExtension = 0;
    };

    static KOVAnnLinePropRep_var CreateRep() { return new KOVAnnLinePropRep; }
    static KOVAnnLinePropRep_var CreateLinePropRep(const KOV2DBoundingBox& text, Kind kind, const Distances& distances,
                                                   const KOVGraphicAttributeSet& attributes);
    /// Adds a line; the bounding element is that of the last one. An unknown kind adds nothing.
    void AddGPForLineProp(const KOV2DBoundingBox& text, Kind kind, const Distances& distances,
                          const KOVGraphicAttributeSet& attributes);

private:
    KOVAnnLinePropRep() = default;
};
