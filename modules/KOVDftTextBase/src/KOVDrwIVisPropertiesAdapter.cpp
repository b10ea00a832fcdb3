/*
 * Lets a text take part in the setting of graphic properties: a colour set here also reaches its
 * characters, and the standard values are black, width 1 and line type 1. Setting and standard
 * values call the base class as well, while the place of a property is looked up without regard to
 * the path.
 */
#include "KOVDrwIVisPropertiesAdapter.h"
#include "KOVDftAnnVisPropertiesAdapter.h"
#include "KOVIDrwTextProperties.h"

HRESULT KOVDrwIVisPropertiesAdapter::SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                      int geometryType, unsigned part, int option)
{
    constexpr unsigned Opaque = 255;
    unsigned red = 0, green = 0, blue = 0;
    // Runs before the base class gets the values; alpha is fixed at 255, as only red, green and
    // blue are read from them.
    if (type == KOVVPColor && Succeeded(values.GetColor(red, green, blue)))
        if (const KOVIDrwTextProperties_var text{this}) text->SetColor(red, green, blue, Opaque);
    DoBeforeSetPropertiesAtt(values, type, geometryType, part, option);
    return KOVExtIVisProperties::SetPropertiesAtt(values, type, geometryType, part, option);
}

HRESULT KOVDrwIVisPropertiesAdapter::GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                           int geometryType)
{
    KOVExtIVisProperties::GetStandardProperties(values, type, geometryType);
    // A request for all line properties sets three values, one for a single property just its own.
    const bool all = type == KOVVPAllLineProperties;
    if (all || type == KOVVPColor) values.SetColor(0, 0, 0);
    if (all || type == KOVVPWidth) values.SetWidth(1);
    if (all || type == KOVVPLineType) values.SetLineType(1);
    return KOV_S_STANDARDVALUES;
}

HRESULT KOVDrwIVisPropertiesAdapter::GetSubTypeFromPath(const KOVPathElement&, KOVVisPropertyType type,
                                                        int& geometryType, unsigned& part)
{
    return KOVGetPlaceOfProperty(type, geometryType, part);
}

HRESULT KOVDrwIVisPropertiesAdapter::IsGeomTypeDefined(int& geometryType)
{
    return geometryType == KOVGeometryNone || geometryType == KOVGeometryLine ? S_OK : E_FAIL;
}
