#pragma once
#include "KOVIVisProperties.h"

/// The graphic properties of a feature that is drawn with lines, which all have its colour, line type and width.
class KOVExtILineProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT IsGeomTypeDefined(int& geometryType) override
    {
        return geometryType == KOVGeometryLine ? S_OK : KOVExtIVisProperties::IsGeomTypeDefined(geometryType);
    }
};
