#pragma once
#include "KOVVisPropertiesValues.h"

/// Gives a line the colour, line type and width that are set. Its opacity stays.
inline void KOVApplyLineLook(const KOVVisPropertiesValues& values, KOVGraphicAttributeSet& attributes)
{
    if (unsigned red, green, blue; Succeeded(values.GetColor(red, green, blue)))
        attributes.SetColour(red, green, blue, attributes.GetOpacity());
    values.ApplyTo(attributes, KOVVPLineType);
    values.ApplyTo(attributes, KOVVPWidth);
}
