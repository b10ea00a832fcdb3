/*
 * Reads and writes the graphic properties of a drafting annotation, dividing a request among its
 * font, its body and its leaders. A property type is mapped to a place, that is a geometry type
 * and a part. SetPropertiesAtt and GetPropertiesAtt then go to the annotation's texts for the
 * colour of the font and to the base class for the rest. The version of the annotation decides
 * whether its leaders have properties of their own or follow the body.
 */
#include "KOVDftAnnVisPropertiesAdapter.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDrwEltWithLeader.h"

using Platform = KOVExtIVisProperties;

// The line properties are tested first, so they pass even if their number lies outside the range
// for the whole. A type in neither group gives E_FAIL and leaves both outputs as they were.
HRESULT KOVGetPlaceOfProperty(KOVVisPropertyType type, int& geometryType, unsigned& part)
{
    constexpr int FirstOfWhole = KOVVPLayer, LastOfWhole = 8;
    const bool ofLine = type == KOVVPColor || type == KOVVPLineType || type == KOVVPWidth;
    if (!ofLine && (type < FirstOfWhole || type > LastOfWhole)) return E_FAIL;
    geometryType = ofLine ? KOVGeometryLine : KOVGeometryNone;
    part = KOVPartWhole;
    return S_OK;
}

HRESULT KOVDftAnnVisPropertiesAdapter::GetSubTypeFromPath(const KOVPathElement&, KOVVisPropertyType type,
                                                          int& geometryType, unsigned& part)
{
    return KOVGetPlaceOfProperty(type, geometryType, part);
}

HRESULT KOVDftAnnVisPropertiesAdapter::IsGeomTypeDefined(int& geometryType)
{
    return geometryType == KOVGeometryNone || geometryType == KOVGeometryLine ? S_OK : E_FAIL;
}

// --- texts

HRESULT KOVDftAnnVisPropertiesAdapter::ApplyColorOnFont(const KOVVisPropertiesValues& values)
{
    unsigned red = 0, green = 0, blue = 0, packed = 0;
    // The colour is read and packed before the texts are asked for, so a value without a usable
    // colour changes no text.
    if (Failed(values.GetColor(red, green, blue)) || Failed(EncodeRGB(red, green, blue, packed))) return E_FAIL;
    KOVListValKOVBaseUnknown_var texts;
    if (!KOVCheckSuccess(DoGetTexts(texts, WritesTexts))) return E_UNEXPECTED;
    for (const KOVIDftTextProperties_var text : texts)
        if (KOVCheckHandle(text)) text->SetColor(packed);
    return S_OK;
}

HRESULT KOVDftAnnVisPropertiesAdapter::GetColorOnFont(KOVVisPropertiesValues& values)
{
    KOVListValKOVBaseUnknown_var texts;
    if (!KOVCheckSuccess(DoGetTexts(texts, ReadsTexts))) return E_UNEXPECTED;
    // The first text speaks for the others. Without a text, packed stays 0 and the colour decoded
    // from 0 is returned with S_OK.
    unsigned packed = 0, red = 0, green = 0, blue = 0;
    if (!texts.IsEmpty())
        if (const KOVIDftTextProperties_var text = texts[1]) text->GetColor(packed);
    DecodeRGB(packed, red, green, blue);
    values.SetColor(red, green, blue);
    return S_OK;
}

// --- parts

/// Older annotations and their leaders are drawn alike.
bool KOVDftAnnVisPropertiesAdapter::HasLeadersApart()
{
    // Starting from 0 makes an annotation whose version is not filled in count as an older one.
    int version = 0;
    DoGetAnnVersion(version);
    return version >= KOVSince::LeadersApart;
}

HRESULT KOVDftAnnVisPropertiesAdapter::SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                        int geometryType, unsigned part, int option)
{
    HRESULT result = S_OK;
    if ((part == KOVPartWhole || part == KOVPartFont) && KOVHoldsColour(type)) result = ApplyColorOnFont(values);
    if (part == KOVPartFont) return result;
    if (part != KOVPartWhole && part != KOVPartBody && part != KOVPartLeaders) return S_OK;
    // Leaders that are drawn like the body cannot be changed alone, so the request is refused
    // before anything is written.
    if (part == KOVPartLeaders && !HasLeadersApart()) return E_FAIL;

    // For older annotations a change of the body is written to the leaders too, which keeps both
    // alike. With leaders apart, a request for the body skips this step and one for the whole
    // takes both.
    if (part != KOVPartBody || !HasLeadersApart())
        result = Platform::SetPropertiesAtt(values, type, geometryType, KOVPartLeaders, option);
    if (part != KOVPartLeaders) result = Platform::SetPropertiesAtt(values, type, geometryType, KOVPartWhole, option);
    return result;
}

HRESULT KOVDftAnnVisPropertiesAdapter::GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                        int geometryType, unsigned part, int option)
{
    if (part == KOVPartFont) return KOVHoldsColour(type) ? GetColorOnFont(values) : E_FAIL;
    const HRESULT result = Platform::GetPropertiesAtt(values, type, geometryType, KOVPartWhole, option);
    if (part == KOVPartLeaders && HasLeadersApart())
        return Platform::GetPropertiesAtt(values, type, geometryType, KOVPartLeaders, option);
    if (part != KOVPartWhole || !KOVHoldsColour(type)) return result;

    // Starts as a copy of the body's values, so that for older annotations, where the leaders are
    // not read, the comparison below finds equal colours.
    KOVVisPropertiesValues ofLeaders = values;
    if (HasLeadersApart()) Platform::GetPropertiesAtt(ofLeaders, type, geometryType, KOVPartLeaders, option);
    struct Colour {
        unsigned red = 0, green = 0, blue = 0;
        explicit Colour(const KOVVisPropertiesValues& from) { from.GetColor(red, green, blue); }
        bool operator==(const Colour&) const = default;
    };
    const Colour colour(ofLeaders);
    const KOVIDrwEltWithLeader_var element(this);
    // One colour cannot stand for a body and leaders that differ. A red body with blue leaders
    // gives KOV_S_NOVALUE, but the difference does not count while the element has no leader.
    if (element && element->GetNbLeader() > 0 && colour != Colour(values)) return KOV_S_NOVALUE;
    values.SetColor(colour.red, colour.green, colour.blue);
    return result;
}
