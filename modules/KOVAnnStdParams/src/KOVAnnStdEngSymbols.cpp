/*
 * Turns the engineering symbols of one edition of a standard into a table that is searched by
 * keyword. KOVReadEngSymbols goes one of two ways: an edition without symbols of its own gets the
 * built-in rows through MakeBuiltIn, and any other has its entries read one by one by ReadSymbol.
 * ReadSymbol goes back to MakeBuiltIn for an entry without a usable character code, so a table can
 * hold both kinds, told apart by isBuiltIn. Entries that can't be read are reported and left out,
 * and the rest are still read.
 */
#include "KOVAnnStdTables.h"
#include "KOVCheck.h"
#include "KOVIDrwStandard.h"
#include <algorithm>
#include <limits>

namespace {

constexpr const char* SubstitutionIcon16 = "AAAAgACAAIAghDicDvADwAPADvA4nCCEAIAAgACAAAA=";
constexpr const char* SubstitutionIcon22 =
    "AAAAAAAAACAAACAAACAAACAAGCBgDCDAByOAAe4AAHgAAHgAAe4AByOADCDAGCBgACAAACAAACAAACAAAAAAAAAA";

using Table = KOVAnnStdTable<KOVDftEngSymbolData>;

/// Symbols that are offered everywhere when they are built-in ones, and in a standard that can't say where.
bool IsOfferedEverywhere(const KOVUnicodeString& keyword, const KOVAnnStdEdition& edition)
{
    for (const char* known : {"<DIAMETER>", "<ENVELOPE>", "<FREESTATE>", "<LEASTMATERIAL>", "<MAXMATERIAL>",
                              "<PROJTOLZONE>", "<NOACTUALSIZE>", "<TANGENTPLANE>", "<Unequally>", "<ST>", "<ARROW>"})
        if (keyword == known) return true;
    if (edition.IsAmerican()) return keyword == "<SQUARE>" || keyword == "<RIGHTTRIANGLE>";
    return keyword == "<Reciprocity>";
}

KOVDftEngSymbolData MakeBuiltIn(const KOVEngineeringSymbol& symbol, int position, const KOVAnnStdEdition& edition)
{
    KOVDftEngSymbolData made{};
    made.name = symbol.keyword;
    made.font = edition.IsAmerican() ? "SYM1.font" : "SYM2.font";
    made.character = KOVUnicodeString(symbol.codePoint);
    made.position = position;
    made.icon16 = made.icon22 = symbol.internalName;
    // All three places get the same answer here, whatever the edition's version: "<DIAMETER>" is
    // offered in each, "<POSITION>" in none.
    made.toleranceValue = made.datumReference = made.notes = IsOfferedEverywhere(made.name, edition);
    made.isBuiltIn = true;
    return made;
}

// A larger code would not survive the cast to KOVUnicodeChar and would show another character.
constexpr int LastCharacter = std::numeric_limits<KOVUnicodeChar>::max();

/// Reads one entry of the node "EngineeringSymbols" into the table.
void ReadSymbol(KOVIDrwStandard& standard, int entry, const KOVAnnStdEdition& edition, Table& table)
{
    KOVDftEngSymbolData symbol{};
    int code = 0;
    if (Failed(standard.GetStringAttribute("EngineeringSymbols.Name", entry, symbol.name)) ||
        Failed(standard.GetStringAttribute("EngineeringSymbols.Font", entry, symbol.font)) ||
        Failed(standard.GetIntegerAttribute("EngineeringSymbols.Position", entry, symbol.position)) ||
        Failed(standard.GetIntegerAttribute("EngineeringSymbols.Charcode", entry, code))) {
        KOVCheckMessage("Pb when retrieving datas from standard");
        return;
    }

    if (code > LastCharacter) {
        KOVAnnAssert("CHARACTER OF NO SYMBOL", symbol.name.ConvertToUTF8().c_str());
        code = 0; // the built-in one, if there is one
    }
    // The standard decides on the position alone here; the font read above gives way to the
    // built-in one. A name without a built-in row adds nothing to the table.
    if (code <= 0 && symbol.name != KOVSubstitutionKeyword) {
        const auto builtIn = std::find_if(std::begin(KOVEngineeringSymbols), std::end(KOVEngineeringSymbols),
                                          [&](const auto& known) { return symbol.name == known.keyword; });
        if (KOVCheckTrue(builtIn != std::end(KOVEngineeringSymbols)))
            table.Insert(MakeBuiltIn(*builtIn, symbol.position, edition));
        return;
    }
    if (code > 0) {
        symbol.character = KOVUnicodeString(KOVUnicodeChar(code));
        standard.GetStringAttribute("EngineeringSymbols.Icon16x16", entry, symbol.icon16);
        standard.GetStringAttribute("EngineeringSymbols.Icon22x22", entry, symbol.icon22);
    } else {
        // Only the substitution symbol gets here, with a code of 0 or less; it takes the fixed
        // font, character and icons.
        symbol.font = KOVSubstitutionFont;
        symbol.character = KOVUnicodeString(KOVSubstitutionCharacter);
        symbol.icon16 = SubstitutionIcon16;
        symbol.icon22 = SubstitutionIcon22;
    }
    constexpr int FirstWithPlaces = 180;
    // Below 180 the keywords offered everywhere need no answer from the entry, while others still
    // need a "Yes"; from 180 on the answer alone decides.
    const bool everywhere = edition.version < FirstWithPlaces && IsOfferedEverywhere(symbol.name, edition);
    auto isOffered = [&](const char* place) {
        KOVUnicodeString answer;
        standard.GetStringAttribute(place, entry, answer);
        return everywhere || answer == "Yes";
    };
    symbol.toleranceValue = isOffered("EngineeringSymbols.ToleranceValue");
    symbol.datumReference = isOffered("EngineeringSymbols.DatumReference");
    symbol.notes = isOffered("EngineeringSymbols.Notes");
    table.Insert(symbol);
}

} // namespace

Table KOVReadEngSymbols(KOVIDrwStandard& standard, const KOVAnnStdEdition& edition)
{
    Table table;
    if (!edition.HasOwnEngSymbols()) {
        // Counts from 0 in row order, so that lists sorted by position keep the order of the
        // built-in rows.
        int position = 0;
        for (const KOVEngineeringSymbol& symbol : KOVEngineeringSymbols)
            table.Insert(MakeBuiltIn(symbol, position++, edition));
        return table;
    }
    int count = 0;
    if (Failed(standard.GetNumberOfEntries("EngineeringSymbols", count)) || count < 1) {
        KOVCheckMessage("No EngineeringSymbols node found");
        // With this empty table GetEngSymbolList falls back on the built-in keywords.
        return table;
    }
    // Entries of a standard are numbered from 1.
    for (int entry = 1; entry <= count; ++entry) ReadSymbol(standard, entry, edition, table);
    if (!table.Find(KOVSubstitutionKeyword)) KOVCheckMessage("No SUBSTITUTION Symbol node found");
    return table;
}
