#include "KOVBinding.h"
#include "KOVIVisProperties.h"
#include "TIEKOVILineicGraphicProperties.h"

namespace {

/// The lines of a leader or frame for those who only know lines: what its graphic properties say, as most of these are
/// its annotation's. A standard value is none of its own.
class KOVAnnPartLines : public KOVExtILineicGraphicProperties {
public:
    using KOVExtILineicGraphicProperties::KOVExtILineicGraphicProperties;

protected:
    KOVVisPropertiesValues Read() override
    {
        KOVVisPropertiesValues own;
        const KOVIVisProperties_var properties(this);
        for (const KOVVisPropertyType type : {KOVVPColor, KOVVPLineType, KOVVPWidth}) {
            KOVVisPropertiesValues value, standard;
            if (!properties || Failed(properties->GetPropertiesAtt(value, type, KOVGeometryLine))) continue;
            properties->GetStandardProperties(standard, type, KOVGeometryLine);
            if (value != standard) own.Merge(value, type);
        }
        return own;
    }
    void Write(const KOVVisPropertiesValues& values) override
    {
        const KOVIVisProperties_var properties(this);
        if (properties) properties->SetPropertiesAtt(values, KOVVPAllLineProperties, KOVGeometryLine);
    }
};

} // namespace

KOV_TIE(KOVILineicGraphicProperties, KOVAnnPartLines, "DrwAnnFrame", "DrwLeader", "Ann3DLeader")
