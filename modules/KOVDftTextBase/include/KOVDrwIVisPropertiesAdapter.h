#pragma once
#include "KOVIVisProperties.h"

/// Base of the graphic properties of features that are a text. The text takes over their colour.
class KOVDrwIVisPropertiesAdapter : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part, int option) override;
    HRESULT GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType) override;
    HRESULT GetSubTypeFromPath(const KOVPathElement& path, KOVVisPropertyType type, int& geometryType,
                               unsigned& part) override;
    HRESULT IsGeomTypeDefined(int& geometryType) override;

protected:
    /// Called before the properties are stored.
    virtual void DoBeforeSetPropertiesAtt(const KOVVisPropertiesValues&, KOVVisPropertyType, int, unsigned, int) {}
};
