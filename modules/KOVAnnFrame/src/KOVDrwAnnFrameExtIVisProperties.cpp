#include "KOVBinding.h"
#include "KOVDftAnnVisPropertiesAdapter.h"

namespace {

/// A frame has a line and a fill.
class KOVDrwAnnFrameExtIVisProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT GetSubTypeFromPath(const KOVPathElement&, KOVVisPropertyType type, int& geometryType,
                               unsigned& part) override
    {
        return KOVGetPlaceOfProperty(type, geometryType, part);
    }
    HRESULT IsGeomTypeDefined(int& geometryType) override
    {
        return geometryType == KOVGeometryNone || geometryType == KOVGeometryFill || geometryType == KOVGeometryLine
                   ? S_OK
                   : E_FAIL;
    }
};

} // namespace

KOV_BOA(KOVIVisProperties, KOVDrwAnnFrameExtIVisProperties, "DrwAnnFrame")
