/*
 * Translates between symbol characters and names that carry both keyword and font, as
 * "__<DEPTH>__SYM1.font". One way searches the built-in engineering rows by character; the other
 * strips such a name to its keyword and asks the standard for the character.
 */
#include "KOVDrwEngineeringSymbolToolbox.h"
#include "KOVAnnSymbolTables.h"
#include "KOVCheck.h"
#include "KOVIDftAnnDataFromStd.h"

HRESULT KOVDrwEngineeringSymbolToolbox::GetSymbolNameFromFontAndUC(const KOVUnicodeString& font,
                                                                   const KOVUnicodeString& character,
                                                                   KOVUnicodeString& name)
{
    if (font.IsEmpty() || character.GetLengthInChar() > 1) {
        KOVCheckMessage("Invalid agument");
        return E_INVALIDARG;
    }
    if (character.IsEmpty()) return E_INVALIDARG;
    // A name that the caller passes in is kept, with S_OK; S_FALSE below means that the name was
    // made here.
    if (!name.IsEmpty()) return S_OK;
    for (const KOVEngineeringSymbol& symbol : KOVEngineeringSymbols)
        if (symbol.codePoint == character[0]) {
            name = KOVUnicodeString("__") + symbol.keyword + "__" + font;
            return S_FALSE;
        }
    return E_FAIL;
}

HRESULT KOVDrwEngineeringSymbolToolbox::GetUCFromSymbolName(const KOVBaseUnknown_var& standard,
                                                            const KOVUnicodeString& name, KOVUnicodeString& character)
{
    if (!KOVCheckTrue(!name.IsEmpty())) return E_INVALIDARG;
    KOVIDftAnnDataFromStd_var data = standard;
    if (!KOVCheckHandle(data)) return E_INVALIDARG;

    KOVUnicodeString keyword = name;
    // In "__<DEPTH>__SYM1.font" `end` is 8, and the 7 characters from index 2 on are "<DEPTH>". A
    // plain keyword passes unchanged.
    const int end = name.SearchSubString(">__");
    if (name.SearchSubString("__<") == 0 && end > 2) keyword = name.GetSubString(2, end - 1);
    KOVUnicodeString font;
    character = {};
    const HRESULT result = data->GetEngSymbolDefinition(keyword, font, character);
    // S_FALSE says that only a substitution was found, so a roughness keyword gets a second try in
    // its own table.
    if (result != S_FALSE || !data->IsRoughSymbol(keyword)) return result;
    return data->GetRoughSymbolDefinition(keyword, font, character);
}
