#pragma once
#include "KOVCollections.h"
#include "KOVIVisProperties.h"

inline bool KOVHoldsColour(KOVVisPropertyType type) { return type == KOVVPColor || type == KOVVPAllLineProperties; }

/// Geometry type and part that a property of an annotation belongs to: its lines for their colour, type and width, the
/// annotation itself for its layer and the like. E_FAIL for any other.
HRESULT KOVGetPlaceOfProperty(KOVVisPropertyType type, int& geometryType, unsigned& part);

/// Base of the graphic properties of annotations that show texts. Their colour is also that of the texts, and leaders
/// have one of their own.
class KOVDftAnnVisPropertiesAdapter : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part, int option) override;
    /// `KOV_S_NOVALUE`, and the annotation's colour, when the leaders have another one.
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, unsigned part,
                             int option) override;
    HRESULT GetSubTypeFromPath(const KOVPathElement& path, KOVVisPropertyType type, int& geometryType,
                               unsigned& part) override;
    HRESULT IsGeomTypeDefined(int& geometryType) override;

protected:
    enum TextUse : int { WritesTexts = 0, ReadsTexts = 1 };
    /// Appends the objects that have the properties of the annotation's texts; where they are read, the first counts.
    virtual HRESULT DoGetTexts(KOVListValKOVBaseUnknown_var& texts, int use) = 0;
    virtual HRESULT DoGetAnnVersion(int& version) = 0;

    HRESULT ApplyColorOnFont(const KOVVisPropertiesValues& values);
    HRESULT GetColorOnFont(KOVVisPropertiesValues& values);

private:
    bool HasLeadersApart();
};
