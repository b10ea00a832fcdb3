#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

/// Names of engineering symbols as rich text stores them: "__<DIAMETER>__SYM2.font".
class KOVDrwEngineeringSymbolToolbox {
public:
    /// The name of a character of a symbol font, with S_FALSE. A name that is there already stays, with S_OK.
    static HRESULT GetSymbolNameFromFontAndUC(const KOVUnicodeString& font, const KOVUnicodeString& character,
                                              KOVUnicodeString& name);
    /// The character that draws a symbol, by its name or bare keyword, under a drafting standard. S_FALSE with the
    /// character that stands in for a symbol which the standard doesn't know.
    static HRESULT GetUCFromSymbolName(const KOVBaseUnknown_var& standard, const KOVUnicodeString& name,
                                       KOVUnicodeString& character);
};
