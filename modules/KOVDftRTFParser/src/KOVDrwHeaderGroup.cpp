/*
 * Keeps the tables of fonts and colours that groups refer to by number. Number 0 is reserved in
 * both, for the default font and for no colour, and the constructor and Clean preserve that entry.
 * The lists count from 1, so number n stands at position n + 1. A map leads from a colour back to
 * its number and must follow each change of the colour list. Looking up a colour may add it, while
 * looking up a font never does.
 */
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwFontList.h"

namespace {

constexpr char16_t UndefinedFont[] = u"Undefined Font";
constexpr int LastFontNumber = 32767;

} // namespace

KOVDrwHeaderGroup::KOVDrwHeaderGroup() : colors_{0}
{
    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    fonts_.Append(fonts ? fonts->ShortName(fonts->GetDrwDefaultFontName()) : KOVUnicodeString());
}

void KOVDrwHeaderGroup::Clean()
{
    fonts_.Resize(1);
    colors_.Resize(1);
    colorNumbers_.clear();
}

// --- colours

void KOVDrwHeaderGroup::AddColorToHeader(int& index, int color)
{
    // A number outside the table appends: `index` then receives the next free number, which is the
    // old size.
    if (index < 0 || index >= colors_.Size()) {
        index = colors_.Size();
        colors_.Append(color);
        colorNumbers_.try_emplace(color, index);
        return;
    }
    colors_[index + 1] = color;
    // The old colour may still stand under another number, so the map is built anew. try_emplace
    // keeps the lowest number of a colour that occurs twice.
    colorNumbers_.clear();
    for (int number = 1; number < colors_.Size(); ++number) colorNumbers_.try_emplace(colors_[number + 1], number);
}

HRESULT KOVDrwHeaderGroup::GetColorFromHeader(int index, int& color) const
{
    const bool isKnown = index >= 0 && index < colors_.Size();
    color = isKnown ? colors_[index + 1] : 0;
    return isKnown ? S_OK : S_FALSE;
}

HRESULT KOVDrwHeaderGroup::GetIndexFromHeader(int color, int& index)
{
    const auto found = colorNumbers_.find(color);
    // A negative `index` on entry asks for a new entry even if the colour is known.
    if (index >= 0 && found != colorNumbers_.end()) {
        index = found->second;
        return S_OK;
    }
    index = -1;
    AddColorToHeader(index, color);
    return S_FALSE;
}

// --- fonts

void KOVDrwHeaderGroup::AddFontToHeader(int& index, const KOVUnicodeString& name)
{
    if (index < 0) {
        index = fonts_.Size();
        fonts_.Append(name);
    } else if (index <= LastFontNumber) {
        // Keeps the number asked for and fills the gap: with 2 fonts, number 4 enlarges the table
        // to 5 entries, and 2 and 3 stay undefined until they are named. Numbers above the limit
        // are ignored, which bounds the table's size.
        if (index >= fonts_.Size()) fonts_.Resize(index + 1, UndefinedFont);
        fonts_[index + 1] = name;
    }
}

HRESULT KOVDrwHeaderGroup::GetFontFromHeader(int index, KOVUnicodeString& name) const
{
    // Asks the font list each time instead of reading the stored entry.
    if (index == 0) {
        const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
        name = fonts ? fonts->ShortName(fonts->GetDrwDefaultFontName()) : UndefinedFont;
        return S_OK;
    }
    const bool isKnown = index > 0 && index < fonts_.Size();
    name = isKnown ? fonts_[index + 1] : UndefinedFont;
    return isKnown ? S_OK : S_FALSE;
}

HRESULT KOVDrwHeaderGroup::GetFontFromHeader(const KOVUnicodeString& name, int& index) const
{
    // Starts behind the default font, so its name is not found as number 0. On S_FALSE `index` is
    // unchanged.
    for (int number = 1; number < fonts_.Size(); ++number) {
        if (fonts_[number + 1] != name) continue;
        index = number;
        return S_OK;
    }
    return S_FALSE;
}

HRESULT KOVDrwHeaderGroup::GetRealFontFromHeader(int index, bool bold, bool italic, KOVUnicodeString& fontFile) const
{
    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    KOVUnicodeString name;
    if (GetFontFromHeader(index, name) == S_OK && fonts) {
        if (const int face = fonts->GetFace(name, bold, italic); face >= 0) {
            fontFile = fonts->FontName(face);
            return S_OK;
        }
        // Older texts name a font after its file.
        const int font = fonts->Index(name.GetSubString(0, name.SearchSubString(u" ")) + u".TTF");
        if (font >= 0) {
            fontFile = fonts->FontName(font);
            return S_OK;
        }
    }
    // Ends the recursion: the call for number 0 below must not fall back to itself.
    if (index == 0) {
        fontFile.Clear();
        return S_FALSE;
    }
    // The default font's file stands in for a font without one; only if that is empty or the last
    // resort is a best match by name sought.
    GetRealFontFromHeader(0, bold, italic, fontFile);
    const bool isLastResort = fontFile.IsEmpty() || fontFile == u"LiberationMono-Regular.ttf";
    if (isLastResort && fonts) fontFile = fonts->GetBestMatch(name, bold, italic);
    return S_OK;
}

double KOVDrwHeaderGroup::GetCharacterSpacing(const KOVDrwCharacterProperties& characters) const
{
    // A spacing set on the characters wins over the font's own: 50000 gives 0.5.
    if (characters.spacing != characters.UnsetSpacing) return double(characters.spacing) / characters.SpacingUnit;
    constexpr double StrokeFontSpacing = 0.14286;
    KOVUnicodeString font;
    GetFontFromHeader(characters.font, font);
    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    return fonts && fonts->GetType(font) == 0 ? StrokeFontSpacing : 0;
}
