/*
 * Answers for the graphic properties of a frame by passing them on to the annotation above it.
 * Setting and reading first ask GetAnnotation who holds the property: on null the base class
 * handles it for the frame itself with the caller's part, otherwise the annotation gets the call
 * with a part chosen from the geometry type. The class keeps no state, so the father is looked up
 * again at each call.
 */
#include "KOVBinding.h"
#include "KOVDftAnnVisPropertiesAdapter.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVISpecObject.h"

namespace {

/// A frame has a line and a fill. Its annotation shows it, so that keeps its look and layer; a 2D symbol keeps the
/// layer alone.
class KOVDrwAnnFrameExtIVisProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part, int option) override
    {
        const KOVIVisProperties_var annotation = GetAnnotation(geometryType);
        if (!annotation) return KOVExtIVisProperties::SetPropertiesAtt(values, type, geometryType, part, option);
        // The caller's part is dropped here, because it counts parts of the frame and not of the
        // annotation.
        const HRESULT result =
            annotation->SetPropertiesAtt(values, type, geometryType, GetPartOfAnnotation(geometryType), option);
        // Only the exact code E_FAIL for a line leads to a second try, on KOVPartBody instead of
        // KOVPartLeaders. Other failures, and E_FAIL for a fill or the whole, go back to the
        // caller as they are.
        const bool isOld = result == E_FAIL && geometryType == KOVGeometryLine; // all its lines look alike
        return isOld ? annotation->SetPropertiesAtt(values, type, geometryType, KOVPartBody, option) : result;
    }
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, unsigned part,
                             int option) override
    {
        const KOVIVisProperties_var annotation = GetAnnotation(geometryType);
        return annotation
                   ? annotation->GetPropertiesAtt(values, type, geometryType, GetPartOfAnnotation(geometryType), option)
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
    /// Null where the frame keeps the property itself.
    KOVIVisProperties_var GetAnnotation(int geometryType)
    {
        // A 2D symbol is passed over for lines and fills but still returned for KOVGeometryNone,
        // so the layer is set on the symbol while the look stays with the frame.
        const KOVISpecObject_var annotation = KOVISpecObject_var(this)->GetFather();
        const bool isKept = geometryType != KOVGeometryNone && KOVIAnn2DSymbol_var(annotation);
        return isKept ? nullptr : annotation;
    }
    static unsigned GetPartOfAnnotation(int geometryType)
    {
        return geometryType == KOVGeometryLine   ? KOVPartLeaders
               : geometryType == KOVGeometryFill ? KOVPartFill
                                                 : KOVPartWhole;
    }
};

} // namespace

KOV_BOA(KOVIVisProperties, KOVDrwAnnFrameExtIVisProperties, "DrwAnnFrame")
