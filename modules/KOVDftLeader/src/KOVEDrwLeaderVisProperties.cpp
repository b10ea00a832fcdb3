#include "KOVBinding.h"
#include "KOVDftAnnVisPropertiesAdapter.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIDftArrow.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVISpecObject.h"

namespace {

/// The lines of a leader, whatever is picked on it. The leaders of an annotation look alike, as its own lines do, and
/// are shown with it: what is set on one of them is the annotation's.
class KOVEDrwLeaderVisProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part, int option) override
    {
        const HRESULT result = KOVExtIVisProperties::SetPropertiesAtt(values, type, geometryType, part, option);
        const Shown shown = FindShown(geometryType);
        if (!shown.properties || Failed(result)) return result;
        return shown.properties->SetPropertiesAtt(values, type, geometryType, shown.part, option);
    }
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, unsigned part,
                             int option) override
    {
        const Shown shown = FindShown(geometryType);
        return shown.properties ? shown.properties->GetPropertiesAtt(values, type, geometryType, shown.part, option)
                                : KOVExtIVisProperties::GetPropertiesAtt(values, type, geometryType, part, option);
    }
    HRESULT GetSubTypeFromPath(const KOVPathElement&, KOVVisPropertyType type, int& geometryType,
                               unsigned& part) override
    {
        return KOVGetPlaceOfProperty(type, geometryType, part);
    }
    HRESULT IsGeomTypeDefined(int& geometryType) override
    {
        return geometryType == KOVGeometryNone || geometryType == KOVGeometryLine ? S_OK : E_FAIL;
    }

private:
    /// What is seen of a leader; nothing but its own for an arrow, and for one that lies nowhere.
    struct Shown {
        KOVIVisProperties_var properties;
        unsigned part = KOVPartWhole;
    };
    Shown FindShown(int geometryType)
    {
        KOVISpecObject_var owner(this);
        while (owner &&
               (owner->IsAKindOf("Ann3DLeader") || (owner->IsAKindOf("DrwLeader") && !KOVIDftArrow_var(owner))))
            owner = owner->GetFather();
        if (!owner || owner == this) return {};
        if (geometryType != KOVGeometryLine) return {owner};
        const KOVIAnn2DSymbol_var symbol = owner; // whose leaders look like its frame
        const KOVIVisProperties_var frame = symbol ? symbol->GetGlobalFrame() : nullptr;
        return frame ? Shown{frame} : Shown{owner, KOVPartBody};
    }
};

} // namespace

KOV_BOA(KOVIVisProperties, KOVEDrwLeaderVisProperties, "DrwLeader", "DrwArrow", "Ann3DLeader")
