/*
 * Makes the table in which weld symbols, contours and letters are looked up by name, and gives
 * each the font for its character, which depends on the edition.
 */
#include "KOVAnnStdTables.h"

KOVAnnStdTable<KOVDftWeldSymbolData> KOVMakeWeldSymbols(const KOVAnnStdEdition& edition)
{
    KOVAnnStdTable<KOVDftWeldSymbolData> table;
    auto insert = [&](const KOVWeldingSymbol& symbol, const char* font) {
        table.Insert({symbol.name, font, KOVUnicodeString(symbol.codePoint), symbol.internalName});
    };
    const bool isJis = edition.name == "JIS";
    const char* const symbolFont = isJis || edition.IsAmerican() ? "SYM2.font" : "SYM1.font";

    for (const KOVWeldingSymbol& symbol : KOVWeldSymbols) {
        const std::string_view name = symbol.name;
        if (name == "Edge" && !edition.Offers(symbol.availability)) continue; // the other variant's row
        // In JIS these five are drawn in another font than the usual one: "Scarf" gets SYM1.font,
        // "Fillet" SYM2.font.
        const bool isOtherInJis =
            name == "Scarf" || name == "Stud" || name == "InclinedJoint" || name == "SurfaceJoint" || name == "Edge";
        insert(symbol, name == "MeltThrough" ? KOVRoughnessFont : isJis && isOtherInJis ? "SYM1.font" : symbolFont);
    }
    // Kind 0 is "NoWelding", which the loop above has already inserted.
    for (const KOVWeldingSymbol& symbol : KOVWeldContours)
        if (symbol.kind) insert(symbol, symbolFont);
    for (const KOVWeldingSymbol& symbol : KOVWeldLetters)
        if (symbol.kind) insert(symbol, symbolFont);
    return table;
}
