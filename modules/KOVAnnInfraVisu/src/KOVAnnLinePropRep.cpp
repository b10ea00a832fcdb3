/*
 * Builds the line that runs under, over or through a text as one two-point line whose height and
 * ends are derived from the text's box. CreateLinePropRep makes the representation and
 * AddGPForLineProp fills it.
 */
#include "KOVAnnLinePropRep.h"

KOVAnnLinePropRep_var KOVAnnLinePropRep::CreateLinePropRep(const KOV2DBoundingBox& text, Kind kind,
                                                           const Distances& distances,
                                                           const KOVGraphicAttributeSet& attributes)
{
    const KOVAnnLinePropRep_var rep = CreateRep();
    rep->AddGPForLineProp(text, kind, distances, attributes);
    return rep;
}

void KOVAnnLinePropRep::AddGPForLineProp(const KOV2DBoundingBox& text, Kind kind, const Distances& distances,
                                         const KOVGraphicAttributeSet& attributes)
{
    float left = text.xmin - distances.leftExtension, right = text.xmax + distances.rightExtension, y = 0;
    switch (kind) {
    case Underline:
        // With a ymin of 0, a drop of 1 and a gap of 0.5 the line lies at -1.5.
        y = text.ymin - distances.underlineDrop - distances.lineGap;
        break;
    case Overline:
        y = float(text.ymax - distances.overlineDrop + distances.overlineRise + distances.lineGap);
        break;
    case StrikeThrough:
        // Drops the extensions, so a strike-through is exactly as wide as the text.
        left = text.xmin, right = text.xmax;
        y = (text.ymin + text.ymax) / 2;
        break;
    default:
        // Another kind adds no line and sets no box, yet CreateLinePropRep still returns the
        // representation.
        return;
    }
    const float points[] = {left, y, right, y};
    AddGP(new KOV2DLineGP(points, 2), attributes);
    SetBoundingElement({left, right, y, y});
}
