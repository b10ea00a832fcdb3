#pragma once
#include "KOVDrwIVisPropertiesAdapter.h"

/// Graphic properties of a text. Its colour is that of its characters: both are kept in step.
class KOVEDrwTextVisProperties : public KOVDrwIVisPropertiesAdapter {
public:
    using KOVDrwIVisPropertiesAdapter::KOVDrwIVisPropertiesAdapter;
    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part, int option) override;
    /// `KOV_S_NOVALUE` for a colour that the characters, the frame and the leaders don't share.
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, unsigned part,
                             int option) override;
    HRESULT GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType) override;
    HRESULT GetSubTypeFromPath(const KOVPathElement& path, KOVVisPropertyType type, int& geometryType,
                               unsigned& part) override;
    HRESULT IsGeomTypeDefined(int& geometryType) override;

private:
    HRESULT StoreParts(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, int option,
                       std::initializer_list<unsigned> parts);
};
