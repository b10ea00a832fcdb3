#include "KOVBinding.h"
#include "KOVIVisProperties.h"

namespace {

/// A frame has a line and a fill.
class KOVDrwAnnFrameExtIVisProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT GetSubTypeFromPath(const KOVPathElement&, KOVVisPropertyType type, int& geometryType,
                               unsigned& part) override
    {
        switch (int(type)) {
        case KOVVPColor:
        case KOVVPLineType:
        case KOVVPWidth:
            geometryType = KOVGeometryLine;
            break;
        case KOVVPLayer:
        case 7:
        case 8:
            geometryType = KOVGeometryNone;
            break; // as the layer, what belongs to the object as a whole
        default:
            return E_FAIL;
        }
        part = KOVPartWhole;
        return S_OK;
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
