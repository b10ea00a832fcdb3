/*
 * Offers single properties of an object's lines on top of the stored set for KOVGeometryLine and
 * KOVPartWhole. Each setter fills one property of an empty set and passes it to Write, which
 * merges it into what Read finds. Each getter reads the store anew, so nothing is cached here.
 */
#include "KOVBinding.h"
#include "KOVIVisProperties.h"
#include "TIEKOVILineicGraphicProperties.h"

KOVVisPropertiesValues KOVExtILineicGraphicProperties::Read()
{
    KOVVisPropertiesValues values;
    KOVReadVisProperties(this, KOVGeometryLine, KOVPartWhole, values);
    return values;
}

void KOVExtILineicGraphicProperties::Write(const KOVVisPropertiesValues& values)
{
    KOVVisPropertiesValues kept = Read();
    // Only what is set in `values` replaces something: after SetThickness(3) on a red line, the
    // width is 3 and the red is still there.
    kept.Merge(values, KOVVPAllLineProperties);
    KOVWriteVisProperties(this, KOVGeometryLine, KOVPartWhole, kept);
}

void KOVExtILineicGraphicProperties::SetColor(int red, int green, int blue)
{
    KOVVisPropertiesValues values;
    values.SetColor(unsigned(red), unsigned(green), unsigned(blue));
    Write(values);
}

bool KOVExtILineicGraphicProperties::GetColor(int& red, int& green, int& blue)
{
    unsigned r = 0, g = 0, b = 0;
    // On failure the caller's three numbers stay untouched.
    if (Failed(Read().GetColor(r, g, b))) return false;
    red = int(r), green = int(g), blue = int(b);
    return true;
}

void KOVExtILineicGraphicProperties::SetThickness(int thickness)
{
    KOVVisPropertiesValues values;
    values.SetWidth(unsigned(thickness));
    Write(values);
}

int KOVExtILineicGraphicProperties::GetThickness()
{
    unsigned width = 0;
    // The result needn't be checked, as `width` keeps its 0 when none is set.
    Read().GetWidth(width);
    return int(width);
}

void KOVExtILineicGraphicProperties::SetLineType(int lineType)
{
    KOVVisPropertiesValues values;
    values.SetLineType(unsigned(lineType));
    Write(values);
}

int KOVExtILineicGraphicProperties::GetLineType()
{
    unsigned lineType = 0;
    Read().GetLineType(lineType);
    return int(lineType);
}

KOV_TIE(KOVILineicGraphicProperties, KOVExtILineicGraphicProperties, "KOVFeature")
