#pragma once
#include "KOVIVisProperties.h"

/// Lets a drafting style be read as if it had graphic properties, those of its lines and points. What differs between
/// the parts of the style is that of the first, with `KOV_S_NOVALUE`; E_FAIL then when all properties are asked for at
/// once.
class KOVVisPropertiesStyleAdapter : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, unsigned part,
                             int option) override;
};
