/*
 * Replaces the colour of a DrwLeader feature when its present colour equals the old one. The
 * geometry type and colour are read first, and the new colour is then written for that same type
 * and announced with the same values. The fourth component of either colour is ignored.
 */
#include "KOVAnnSubstituteColorAdapter.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIVisProperties.h"
#include "KOVPathElement.h"

HRESULT KOVAnnSubstituteColorAdapter::SubstituteColor(unsigned oldRed, unsigned oldGreen, unsigned oldBlue, unsigned,
                                                      unsigned newRed, unsigned newGreen, unsigned newBlue, unsigned)
{
    const KOVIVisProperties_var properties(this);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    int geometryType = KOVGeometryLine;
    unsigned part = KOVPartWhole, red = 0, green = 0, blue = 0;
    KOVVisPropertiesValues values;
    if (!KOVCheckSuccess(properties->GetSubTypeFromPath(KOVPathElement(), KOVVPColor, geometryType, part)) ||
        !KOVCheckSuccess(properties->GetPropertiesAtt(values, KOVVPColor, geometryType)) ||
        !KOVCheckSuccess(values.GetColor(red, green, blue)))
        return E_UNEXPECTED;
    // S_FALSE is a success code, so callers testing with Succeeded must compare it explicitly to
    // learn that nothing was changed.
    if (red != oldRed || green != oldGreen || blue != oldBlue) return S_FALSE;

    KOVVisPropertiesValues substitute;
    substitute.SetColor(newRed, newGreen, newBlue);
    // The inheritance flag for colour is set to true only for symbol geometry.
    substitute.SetInheritance(geometryType == KOVGeometrySymbol, KOVVPColor);
    const HRESULT result = properties->SetPropertiesAtt(substitute, KOVVPColor, geometryType);
    if (!KOVCheckSuccess(result)) return E_UNEXPECTED;
    KOVAnnModelToolbox::DispatchModifyVisProperties(this, geometryType, KOVVPColor, substitute);
    return result;
}

KOV_BOA(KOVI2DSubstituteColor, KOVAnnSubstituteColorAdapter, "DrwLeader")
