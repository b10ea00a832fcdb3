#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

// Colours travel between modules as one integer 0xRRGGBBAA. No alpha is stored: the low byte is always 0xFF.

/// E_INVALIDARG, and 0xFF, for a component above 255.
HRESULT EncodeRGB(unsigned red, unsigned green, unsigned blue, unsigned& packed);
/// For components that are known to lie between 0 and 255; the alpha is not read.
void EncodeRGB(int red, int green, int blue, int alpha, int& packed);
HRESULT DecodeRGB(unsigned packed, unsigned& red, unsigned& green, unsigned& blue);
void DecodeRGB(int packed, int& red, int& green, int& blue, int& alpha);

/// Name of the family that a font belongs to; the font's own name when nobody knows it.
KOVUnicodeString GetFamilyFontName(const KOVUnicodeString& font);
