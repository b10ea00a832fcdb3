#pragma once
#include "KOVVisPropertiesValues.h"

/// Line type and width, as graphic properties have them:
///
/// | type | | width | mm on paper |
/// |---|---|---|---|
/// | 1 | continuous | 1 | 0.18 |
/// | 2 | dotted | 2 | 0.35 |
/// | 3 | dashed | 3 | 0.5 |
/// | 4 | chain | 4 | 0.7 |
/// | 5 | chain with double dots | 5 | 1 |
/// | 6 | short dashes | 6 | 1.4 |
/// | | | 7 | 2 |
struct KOVLineLook {
    unsigned lineType = 1, width = 3;
};

/// Gives a line the colour, line type and width that are set. Its opacity stays.
inline void KOVApplyLineLook(const KOVVisPropertiesValues& values, KOVGraphicAttributeSet& attributes)
{
    if (unsigned red, green, blue; Succeeded(values.GetColor(red, green, blue)))
        attributes.SetColour(red, green, blue, attributes.GetOpacity());
    values.ApplyTo(attributes, KOVVPLineType);
    values.ApplyTo(attributes, KOVVPWidth);
}
