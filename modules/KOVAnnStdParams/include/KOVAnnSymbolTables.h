#pragma once

/// The drafting standards that offer a symbol.
struct KOVStandardAvailability {
    bool iso, ansi, jis; ///< ANSI stands for ASME too
};

/// A character of geometric tolerancing and dimensioning.
struct KOVEngineeringSymbol {
    const char* keyword;      ///< in angle brackets, as rich text and the drafting standards write it
    char16_t codePoint;       ///< the character that draws it in a symbol font
    const char* internalName; ///< also the name of its icon
};

/// A part of a welding symbol: weld symbol, contour or complementary letter. Row 0 of each table means none.
struct KOVWeldingSymbol {
    char16_t codePoint;
    const char* name;
    const char* internalName; ///< also the name of its icon
    int kind;                 ///< shared by the variants of one weld
    KOVStandardAvailability availability;
};

// Searched from the first row by exact name; a name may stand for two variants, of which a standard offers one.
extern const KOVEngineeringSymbol KOVEngineeringSymbols[40];
extern const KOVWeldingSymbol KOVWeldLetters[12];
extern const KOVWeldingSymbol KOVWeldContours[6];
extern const KOVWeldingSymbol KOVWeldSymbols[36];

class KOVUnicodeString;

/// The character of an engineering or roughness symbol by its keyword, whichever standards have it; 0 if none has.
char16_t KOVFindSymbolCharacter(const KOVUnicodeString& keyword);
