#include "KOVBinding.h"
#include "KOVDftAnnVisPropertiesAdapter.h"
#include "KOVISpecObject.h"

namespace {

/// A frame has a line and a fill; its layer is that of its annotation, which shows it.
class KOVDrwAnnFrameExtIVisProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part, int option) override
    {
        const KOVIVisProperties_var annotation = GetAnnotation(geometryType);
        return annotation ? annotation->SetPropertiesAtt(values, type, geometryType, KOVPartWhole, option)
                          : KOVExtIVisProperties::SetPropertiesAtt(values, type, geometryType, part, option);
    }
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, unsigned part,
                             int option) override
    {
        const KOVIVisProperties_var annotation = GetAnnotation(geometryType);
        return annotation ? annotation->GetPropertiesAtt(values, type, geometryType, KOVPartWhole, option)
                          : KOVExtIVisProperties::GetPropertiesAtt(values, type, geometryType, part, option);
    }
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

private:
    KOVIVisProperties_var GetAnnotation(int geometryType)
    {
        return geometryType == KOVGeometryNone ? KOVISpecObject_var(this)->GetFather() : nullptr;
    }
};

} // namespace

KOV_BOA(KOVIVisProperties, KOVDrwAnnFrameExtIVisProperties, "DrwAnnFrame")
