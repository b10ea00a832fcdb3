#pragma once
#include "KOVInterface.h"
#include "KOVVisPropertiesValues.h"
#include <map>

KOV_DECLARE_HANDLE(KOVIVisProperties);
class KOVPathElement;

/// Graphic properties of a feature. Geometry type 3 goes with colour, line type and width, 0 with the layer and the
/// like; the part says which piece of the feature is meant, 0 the whole.
class KOVIVisProperties : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIVisProperties, KOVBaseUnknown)
public:
    virtual HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                                     unsigned part = 0, int option = 0) = 0;
    virtual HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                                     unsigned part = 0, int option = 0) = 0;
    virtual HRESULT GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                          int geometryType) = 0;
    /// Geometry type and part of what a selection path leads to; an empty path means the feature.
    virtual HRESULT GetSubTypeFromPath(const KOVPathElement& path, KOVVisPropertyType type, int& geometryType,
                                       unsigned& part) = 0;
    virtual HRESULT IsGeomTypeDefined(int& geometryType) = 0;
};

/// The host's graphic properties: kept for each geometry type and part, standard where nothing was set.
class KOVExtIVisProperties : public KOVIVisProperties {
public:
    using KOVIVisProperties::KOVIVisProperties;
    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part = 0, int option = 0) override;
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part = 0, int option = 0) override;
    HRESULT GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType) override;
    HRESULT GetSubTypeFromPath(const KOVPathElement& path, KOVVisPropertyType type, int& geometryType,
                               unsigned& part) override;
    HRESULT IsGeomTypeDefined(int& geometryType) override;

private:
    std::map<std::pair<int, unsigned>, KOVVisPropertiesValues> values_;
};
