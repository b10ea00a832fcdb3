#include "KOVBinding.h"
#include "KOVIVisProperties.h"
#include "TIEKOVILineicGraphicProperties.h"

namespace {

KOVVisPropertiesValues Read(KOVBaseUnknown* object)
{
    KOVVisPropertiesValues values;
    KOVReadVisProperties(object, KOVGeometryLine, KOVPartWhole, values);
    return values;
}

void Write(KOVBaseUnknown* object, const KOVVisPropertiesValues& values)
{
    KOVWriteVisProperties(object, KOVGeometryLine, KOVPartWhole, values);
}

} // namespace

void KOVExtILineicGraphicProperties::SetColor(int red, int green, int blue)
{
    KOVVisPropertiesValues values = Read(this);
    values.SetColor(unsigned(red), unsigned(green), unsigned(blue));
    Write(this, values);
}

bool KOVExtILineicGraphicProperties::GetColor(int& red, int& green, int& blue)
{
    unsigned r = 0, g = 0, b = 0;
    if (Failed(Read(this).GetColor(r, g, b))) return false;
    red = int(r), green = int(g), blue = int(b);
    return true;
}

void KOVExtILineicGraphicProperties::SetThickness(int thickness)
{
    KOVVisPropertiesValues values = Read(this);
    values.SetWidth(unsigned(thickness));
    Write(this, values);
}

int KOVExtILineicGraphicProperties::GetThickness()
{
    unsigned width = 0;
    Read(this).GetWidth(width);
    return int(width);
}

void KOVExtILineicGraphicProperties::SetLineType(int lineType)
{
    KOVVisPropertiesValues values = Read(this);
    values.SetLineType(unsigned(lineType));
    Write(this, values);
}

int KOVExtILineicGraphicProperties::GetLineType()
{
    unsigned lineType = 0;
    Read(this).GetLineType(lineType);
    return int(lineType);
}

KOV_TIE(KOVILineicGraphicProperties, KOVExtILineicGraphicProperties, "KOVFeature")
