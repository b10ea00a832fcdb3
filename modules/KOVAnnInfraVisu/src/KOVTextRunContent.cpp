/*
 * Works out what a run of an annotation text shows and in which font file. KOVGetRunContent splits
 * runs in two: symbols are looked up by name, in the standard if there is one, while other runs
 * take their words from application data or the group itself and their font from the header.
 * KOVTextRunFont::Set then takes such a content, fetches its font and decides whether the run is
 * flagged as a symbol.
 */
#include "KOVTextRunContent.h"
#include "KOVAnnotVersions.h"
#include "KOVAnnSymbolTables.h"
#include "KOVCheck.h"
#include "KOVDibAnnServices.h"
#include "KOVDrwFontList.h"
#include "KOVIDftAnnDataFromStd.h"

namespace {

constexpr const char *SymbolFont1 = "SYM1.font", *SymbolFont2 = "SYM2.font";

bool IsSymbolFont(const KOVUnicodeString& file) { return file == SymbolFont1 || file == SymbolFont2; }

/// Mathematical operators, which only one of the symbol fonts has.
bool IsOperator(const KOVUnicodeString& text)
{
    const KOVUnicodeChar first = text.IsEmpty() ? 0 : text[0];
    return (first >= 0x2200 && first <= 0x22FF) || first == 0x2332 || first == 0x2333;
}

/// For a text without a standard.
HRESULT FindBuiltIn(const KOVUnicodeString& keyword, KOVUnicodeString& text)
{
    const char16_t character = KOVFindSymbolCharacter(keyword);
    if (!character) return E_FAIL;
    text = KOVUnicodeString(character);
    // Not S_OK, so that ReadSymbol takes the font from the symbol's name, as no standard has
    // supplied one.
    return KOV_S_NOTHANDLED;
}

/// The name of a symbol is "__<KEYWORD>__" and the file of its font, or the bare name of a welding symbol.
void ReadSymbol(const KOVUnicodeString& name, const KOVIDftAnnDataFromStd_var& standard, KOVDrwAnnotationKind kind,
                KOVTextRunContent& content)
{
    KOVUnicodeString key = name, ownFont;
    // The key keeps its angle brackets: "__<ABC>__F.font" has end at 6, so five characters from 2
    // give "<ABC>", and the font starts at 9.
    if (const int end = name.SearchSubString(">__"); end > 2 && name.SearchSubString("__<") == 0) {
        key = name.GetSubString(2, end - 1);
        ownFont = name.GetSubString(end + 3);
    }

    KOVUnicodeString& font = content.fontFile;
    HRESULT known = !standard                     ? FindBuiltIn(key, content.text)
                    : standard->IsWeldSymbol(key) ? standard->GetWeldSymbolDefinition(key, font, content.text)
                                                  : standard->GetEngSymbolDefinition(key, font, content.text);
    // Without a standard this relies on KOV_S_NOTHANDLED being distinct from S_FALSE, as standard
    // is dereferenced here.
    if (known == S_FALSE && standard->IsRoughSymbol(key))
        known = standard->GetRoughSymbolDefinition(key, font, content.text);
    if (known == KOV_S_NOTHANDLED) { // one that every standard has, in the font that the text names
        font = ownFont;
        // Datum targets take this font for each such symbol, texts only for operators; other kinds
        // keep the font from the name.
        if (kind == KOVKindDatumTarget || (kind == KOVKindText && IsOperator(content.text))) font = SymbolFont1;
    } else if (Failed(known)) {
        // A failed lookup is only reported; the run goes on with whatever text and font it has.
        KOVCheckMessage("Invalid Symbol Name");
    }

    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    if (!KOVCheckPointer(fonts)) return;
    font = fonts->ShortName(font);
    // The face depends on bold and italic, so both must be set in the content before ReadSymbol is
    // called. A negative face leaves the short name in place.
    if (const int face = fonts->GetFace(font, content.bold, content.italic); face >= 0) font = fonts->FontName(face);
}

KOVUnicodeString GetText(const KOVDrwTextGroup& group, int number, const KOVDrwComplexTextVisuData& data)
{
    const int text = group.GetParam(PropertyApplicationText), key = group.GetParam(PropertyApplicationKey);
    KOVUnicodeString value;
    const bool isPrinted = data.printMode == KOVAsPicture || data.printMode == KOVOnPaper;
    // Sources are tried in order of precedence, and a failed retrieval falls through to the next
    // one.
    if (text >= 0 && isPrinted && Succeeded(KOVDibAnnServices::RetrieveGAAttributeValue(text, value))) return value;
    // Keys count from 1, so 0 or a key beyond the list means that there is no application value.
    if (key >= 1 && key <= data.applicationKeyValues.Size()) {
        value = data.applicationKeyValues[key];
        const int firstLine = value.SearchSubString("\n"); // the others are groups of their own
        return value.GetSubString(0, firstLine);
    }
    // The two attribute lists run in parallel: the position of the group's number in the first one
    // selects the value in the second.
    if (!group.GetEAPLMid().IsEmpty())
        if (const int position = data.eaAttributeIndexes.Locate(number);
            position >= 1 && position <= data.eaAttributeValues.Size())
            return data.eaAttributeValues[position];
    return group.GetString();
}

} // namespace

KOVTextRunContent KOVGetRunContent(const KOVDrwTextGroup& group, int number, const KOVDrwHeaderGroup& header,
                                   const KOVIDftAnnDataFromStd_var& standard, const KOVDrwComplexTextVisuData& data)
{
    const KOVDrwCharacterProperties& look = group.GetCharacterProperties();
    KOVTextRunContent content;
    content.bold = look.bold;
    content.italic = look.italic;
    content.isSymbol = group.HasSymbol();
    if (content.isSymbol) {
        KOVUnicodeString name;
        group.GetParam(PropertySymbol, name);
        if (data.annotationKind == KOVKindDatumTarget) content.italic = false;
        ReadSymbol(name, standard, data.annotationKind, content);
    } else {
        content.text = GetText(group, number, data);
        header.GetRealFontFromHeader(look.font, look.bold, look.italic, content.fontFile);
    }
    return content;
}

void KOVTextRunFont::Set(const KOVTextRunContent& content)
{
    // While the file stays the same, neither the font nor symbolFlag_ is worked out again.
    if (font_ && content.fontFile == file_) return;
    file_ = content.fontFile;
    font_ = KOVFont::sGetFont(file_);
    // From mode 2 on, symbolFlag_ keeps the value it had.
    if (data_.symbolFontMode >= 2) return;

    // In versions before OnlySymbolsAreSymbols, ordinary text set in a symbol font counts as well.
    const bool counts = content.isSymbol || data_.version < KOVSince::OnlySymbolsAreSymbols;
    symbolFlag_ = data_.symbolFontMode == 1 || (counts && IsSymbolFont(file_));
    // Comes after the general rule because it overrides even mode 1, for a lone diameter sign in
    // the second symbol font.
    if (isSingleSymbol_ && file_ == SymbolFont2 && content.text == KOVUnicodeString(KOVUnicodeChar(0x2300)))
        symbolFlag_ = 0;
}
