#include "KOVIVisProperties.h"

void KOVVisPropertiesValues::Merge(const KOVVisPropertiesValues& other, KOVVisPropertyType type)
{
    auto take = [](auto& mine, const auto& theirs) {
        if (theirs) mine = theirs;
    };
    const bool all = type == KOVVPAllLineProperties;
    if (all || type == KOVVPColor || type == KOVVPFill) take(color_, other.color_), take(opacity_, other.opacity_);
    if (all || type == KOVVPLineType) take(lineType_, other.lineType_);
    if (all || type == KOVVPWidth) take(width_, other.width_);
    if (type == KOVVPSymbol) take(symbol_, other.symbol_);
    if (type == KOVVPLayer) take(layer_, other.layer_);
}

HRESULT KOVExtIVisProperties::SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                               int geometryType, unsigned part, int)
{
    values_[{geometryType, part}].Merge(values, type);
    return S_OK;
}

HRESULT KOVExtIVisProperties::GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                               int geometryType, unsigned part, int)
{
    GetStandardProperties(values, type, geometryType);
    const auto found = values_.find({geometryType, part});
    if (found != values_.end()) values.Merge(found->second, type);
    return S_OK;
}

HRESULT KOVExtIVisProperties::GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type, int)
{
    KOVVisPropertiesValues standard;
    standard.SetColor(0, 0, 0);
    standard.SetLineType(1);
    standard.SetWidth(1);
    standard.SetLayer(0);
    values.Merge(standard, type);
    return S_OK;
}

HRESULT KOVExtIVisProperties::GetSubTypeFromPath(const KOVPathElement&, KOVVisPropertyType type, int& geometryType,
                                                 unsigned& part)
{
    geometryType = type == KOVVPLayer ? 0 : 3;
    part = 0;
    return S_OK;
}

HRESULT KOVExtIVisProperties::IsGeomTypeDefined(int& geometryType)
{
    return geometryType == 0 || geometryType == 3 ? S_OK : E_FAIL;
}
