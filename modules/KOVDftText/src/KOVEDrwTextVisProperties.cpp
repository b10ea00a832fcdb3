/*
 * Reads and stores the graphic properties of a drawing text, whose colour lives in two places: in
 * the properties of its lines and in its characters. Reading the whole text compares both and
 * gives a colour only where one answer fits, while setting the whole text writes both. Fills have
 * a place of their own, whatever part is named. Leaders and frame can be set apart from the other
 * lines only if the version of the text has frame graphics.
 */
#include "KOVEDrwTextVisProperties.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftAnnVisPropertiesAdapter.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"

namespace {

// Both conditions are needed: a colour asked for on line geometry belongs to the lines, not to the
// fill.
bool IsFill(KOVVisPropertyType type, int geometryType)
{
    return geometryType == KOVGeometryFill && (type == KOVVPColor || type == KOVVPFill);
}

} // namespace

HRESULT KOVEDrwTextVisProperties::GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                   int geometryType, unsigned part, int option)
{
    using Base = KOVExtIVisProperties;
    if (IsFill(type, geometryType)) return Base::GetPropertiesAtt(values, type, geometryType, KOVPartFill, option);
    // Apart from the leaders, each part is read from the place of the whole text, so KOVPartBody
    // and KOVPartWhole start from the same stored values.
    const HRESULT result = Base::GetPropertiesAtt(values, type, geometryType,
                                                  part == KOVPartLeaders ? KOVPartLeaders : KOVPartWhole, option);
    if (!KOVHoldsColour(type)) return result;

    unsigned red = 0, green = 0, blue = 0, alpha = 255;
    // The font part takes its colour from the characters and not from the stored properties.
    // Opacity is read too but isn't passed on.
    if (const KOVIDrwTextProperties_var text{this}; text && part == KOVPartFont) {
        const HRESULT read = text->GetFontColor(red, green, blue, alpha);
        values.SetColor(red, green, blue);
        return read;
    }
    const KOVIDrwText_var text(this);
    if (part != KOVPartWhole || !text) return result;
    int packed = 0, isUniform = 0;
    // The range 0, 0 covers all characters. If they have different colours, no single answer
    // exists and KOV_S_NOVALUE is returned.
    text->GetParameterOnSubString(PropertyColor, 0, 0, packed, isUniform);
    if (!isUniform) return KOV_S_NOVALUE;
    unsigned ownRed = 0, ownGreen = 0, ownBlue = 0;
    DecodeRGB(unsigned(packed), red, green, blue);
    values.GetColor(ownRed, ownGreen, ownBlue);
    if (red == ownRed && green == ownGreen && blue == ownBlue) return result;

    const KOVIDrwEltWithLeader_var element(this);
    const KOVIDrwAnnFrame_var frame = text->GetGlobalFrame();
    // Leaders or a frame show the line colour beside the characters, so two different colours have
    // no common value. With neither of them only the characters are visible, and their colour is
    // the answer.
    if ((element && element->GetNbLeader() > 0) || (frame && frame->GetType() != KOVFrameNone)) return KOV_S_NOVALUE;
    values.SetColor(red, green, blue);
    return result;
}

// Writes the parts in the order given and returns the result of the last one. An empty list gives
// S_OK.
HRESULT KOVEDrwTextVisProperties::StoreParts(const KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                             int geometryType, int option, std::initializer_list<unsigned> parts)
{
    HRESULT result = S_OK;
    for (unsigned part : parts)
        result = KOVExtIVisProperties::SetPropertiesAtt(values, type, geometryType, part, option);
    return result;
}

HRESULT KOVEDrwTextVisProperties::SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                   int geometryType, unsigned part, int option)
{
    if (IsFill(type, geometryType)) return StoreParts(values, type, geometryType, option, {KOVPartFill});
    HRESULT result = S_OK;
    unsigned red = 0, green = 0, blue = 0;
    const bool hasColour = KOVHoldsColour(type) && Succeeded(values.GetColor(red, green, blue));
    if (const KOVIDrwTextProperties_var text{this}; text && part == KOVPartFont && hasColour)
        result = text->SetFontColor(red, green, blue, 255);
    // Recolours all characters along with the lines. Otherwise the next reading of the whole text
    // would find two colours and might answer KOV_S_NOVALUE.
    if (const KOVIDrwText_var text{this}; text && part == KOVPartWhole && hasColour) {
        unsigned packed = 0;
        EncodeRGB(red, green, blue, packed);
        result = text->SetParameterOnSubString(PropertyColor, 0, 0, int(packed));
    }

    const KOVIDrwPrivateText_var text(this);
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    int version = 0;
    text->GetVersion(version);
    // The version matters for two parts. Without frame graphics, KOVPartLeaders alone is refused,
    // and KOVPartBody is written to the leaders as well, so that frame and lines keep the same
    // look.
    switch (part) {
    case KOVPartWhole:
        return StoreParts(values, type, geometryType, option, {KOVPartLeaders, KOVPartWhole});
    case KOVPartLeaders:
        return HasFrameGraphics(version) ? StoreParts(values, type, geometryType, option, {KOVPartLeaders}) : E_FAIL;
    case KOVPartBody:
        return HasFrameGraphics(version)
                   ? StoreParts(values, type, geometryType, option, {KOVPartWhole})
                   : StoreParts(values, type, geometryType, option, {KOVPartLeaders, KOVPartWhole});
    // For KOVPartFont this is the result of setting the font colour. Parts not handled here, or
    // values without a colour, store nothing and give S_OK.
    default:
        return result;
    }
}

HRESULT KOVEDrwTextVisProperties::GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                        int geometryType)
{
    const HRESULT result = KOVDrwIVisPropertiesAdapter::GetStandardProperties(values, type, geometryType);
    // The standard fill colour is white, whatever the adapter has found.
    if (geometryType == KOVGeometryFill && type == KOVVPColor) values.SetColor(255, 255, 255);
    return result;
}

// The path is ignored: the kind of property decides the place, and an active selection then turns
// the part into KOVPartFont. For a fill that does no harm, because reading and setting recognise
// it by type and geometry and ignore the part.
HRESULT KOVEDrwTextVisProperties::GetSubTypeFromPath(const KOVPathElement&, KOVVisPropertyType type, int& geometryType,
                                                     unsigned& part)
{
    HRESULT result = KOVGetPlaceOfProperty(type, geometryType, part);
    if (type == KOVVPFill) {
        geometryType = KOVGeometryFill, part = KOVPartFill;
        result = S_OK;
    }
    int start = 0, end = 0;
    if (const KOVIDrwSubString_var characters{this}; characters && Succeeded(characters->GetSelection(start, end, 0)))
        part = KOVPartFont;
    return result;
}

// Only tests the value and leaves it unchanged, although it is passed by reference.
HRESULT KOVEDrwTextVisProperties::IsGeomTypeDefined(int& geometryType)
{
    return geometryType == KOVGeometryNone || geometryType == KOVGeometryFill || geometryType == KOVGeometryLine
               ? S_OK
               : E_FAIL;
}

KOV_BOA(KOVIVisProperties, KOVEDrwTextVisProperties, "DrwText")
