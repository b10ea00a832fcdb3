/*
 * Packs colours as 0xRRGGBBAA and unpacks them, and finds the family name of a font.
 */
#include "KOVDrwFontAndColorServices.h"
#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "KOVUnicodeString.h"

HRESULT EncodeRGB(unsigned red, unsigned green, unsigned blue, unsigned& packed)
{
    // Opaque black remains as the result when a component is out of range.
    packed = 0xFF;
    if (!KOVCheckTrue(red <= 255 && green <= 255 && blue <= 255)) return E_INVALIDARG;
    packed = red << 24 | green << 16 | blue << 8 | 0xFF;
    return S_OK;
}

void EncodeRGB(int red, int green, int blue, int, int& packed)
{
    // Shifts as unsigned, since a red of 128 or more reaches the sign bit. 255, 128, 0 gives
    // 0xFF8000FF.
    packed = int(unsigned(red) << 24 | unsigned(green) << 16 | unsigned(blue) << 8 | 0xFF);
}

HRESULT DecodeRGB(unsigned packed, unsigned& red, unsigned& green, unsigned& blue)
{
    red = packed >> 24;
    green = packed >> 16 & 0xFF;
    blue = packed >> 8 & 0xFF;
    return S_OK;
}

void DecodeRGB(int packed, int& red, int& green, int& blue, int& alpha)
{
    unsigned r, g, b;
    DecodeRGB(unsigned(packed), r, g, b);
    // Alpha is 255 whatever the lowest byte holds.
    red = int(r), green = int(g), blue = int(b), alpha = 255;
}

KOVUnicodeString GetFamilyFontName(const KOVUnicodeString& font)
{
    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    return fonts ? fonts->GetFamilyFontName(font) : font;
}
