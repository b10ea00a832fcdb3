#pragma once
#include "KOVInterface.h"
#include "KOVVisPropertiesValues.h"

class KOVPathElement;
KOV_DECLARE_HANDLE(KOVIVisProperties);

/// What a graphic property belongs to.
enum KOVGeometryType : int {
    KOVGeometryNone = 0, ///< the layer and the like
    KOVGeometryFill = 1,
    KOVGeometryLine = 3, ///< colour, line type and width
    KOVGeometrySymbol = 5,
};
/// The part of an annotation that a graphic property belongs to.
enum KOVVisPropertyPart : unsigned {
    KOVPartWhole = 0,
    KOVPartFont = 1,
    KOVPartBody = 2, ///< of texts and balloons the leaders
    KOVPartFill = 3,
    KOVPartLeaders = 4 ///< of texts and balloons the frame
};

/// Graphic properties of a feature, by geometry type and part.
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

/// The host's graphic properties: kept with the feature for each geometry type and part, standard where nothing was
/// set. A plain feature has no lines of its own; kinds that have some say so in `IsGeomTypeDefined`.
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
};

/// What was set on an object itself; E_FAIL for one that keeps no properties.
HRESULT KOVReadVisProperties(KOVBaseUnknown* object, int geometryType, unsigned part, KOVVisPropertiesValues& values);
HRESULT KOVWriteVisProperties(KOVBaseUnknown* object, int geometryType, unsigned part,
                              const KOVVisPropertiesValues& values);
/// Whether a property of that name is what they keep.
bool KOVIsVisProperty(const char* name);
