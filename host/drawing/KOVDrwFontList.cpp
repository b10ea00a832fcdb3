/*
 * Numbers the fonts of KOVFont for drawings and finds the faces of a family by name. A face is
 * looked up by reducing the given font to its family, adding the ending of the face and searching
 * for the result. Indexes lead back to file names. The default font and the availability are kept
 * once for the whole process.
 */
#include "KOVDrwFontList.h"
#include "KOVFont.h"

namespace {

bool Available = true;
KOVUnicodeString DefaultFont;

} // namespace

const KOVDrwFontList* KOVDrwFontList::sGetDrwFontList()
{
    static const KOVDrwFontList fonts;
    // Only the access is withheld; a pointer that was fetched earlier still leads to the same
    // list.
    return Available ? &fonts : nullptr;
}

void KOVDrwFontList::SetAvailable(bool available) { Available = available; }

void KOVDrwFontList::SetDrwDefaultFontName(const KOVUnicodeString& file) { DefaultFont = file; }

KOVUnicodeString KOVDrwFontList::GetDrwDefaultFontName() const
{
    return DefaultFont.IsEmpty() ? FontName(0) : DefaultFont;
}

KOVUnicodeString KOVDrwFontList::ShortName(const KOVUnicodeString& font) const
{
    const KOVFont_var found = KOVFont::Find(font);
    return found ? found->GetName() : font;
}

KOVUnicodeString KOVDrwFontList::GetFamilyFontName(const KOVUnicodeString& font) const
{
    KOVUnicodeString family = ShortName(font);
    // The family of "Arial Bold Italic" is "Arial". A font that isn't found loses its ending too,
    // so a missing "Arial Bold" can still lead to "Arial".
    for (const char* face : {" Bold Italic", " Bold", " Italic"})
        if (const int start = family.SearchLastSubString(face); start > 0) family.Truncate(start);
    return family;
}

KOVUnicodeString KOVDrwFontList::FontName(int index) const
{
    const KOVFont_var font = KOVFont::GetFonts().GetAt(index + 1);
    return font ? font->GetFileName() : KOVUnicodeString();
}

int KOVDrwFontList::Index(const KOVUnicodeString& font) const
{
    const KOVFont_var found = KOVFont::Find(font);
    // The fonts are counted from 1 there and from 0 here: the third one has index 2, and one that
    // isn't located gets 0 - 1 = -1.
    return found ? KOVFont::GetFonts().Locate(found) - 1 : -1;
}

int KOVDrwFontList::GetType(const KOVUnicodeString& font) const
{
    const KOVFont_var found = KOVFont::Find(font);
    return found ? !found->IsStroke() : -1;
}

int KOVDrwFontList::Regular(const KOVUnicodeString& font) const { return Index(GetFamilyFontName(font)); }
int KOVDrwFontList::Bold(const KOVUnicodeString& font) const { return Index(GetFamilyFontName(font) + " Bold"); }
int KOVDrwFontList::Italic(const KOVUnicodeString& font) const { return Index(GetFamilyFontName(font) + " Italic"); }
int KOVDrwFontList::BoldItalic(const KOVUnicodeString& font) const
{
    return Index(GetFamilyFontName(font) + " Bold Italic");
}

int KOVDrwFontList::GetFace(const KOVUnicodeString& font, bool bold, bool italic) const
{
    using Face = int (KOVDrwFontList::*)(const KOVUnicodeString&) const;
    const Face wanted = bold && italic ? &KOVDrwFontList::BoldItalic
                        : bold         ? &KOVDrwFontList::Bold
                        : italic       ? &KOVDrwFontList::Italic
                                       : &KOVDrwFontList::Regular;
    // The wanted face is tried first, then the others from the regular one on. A family with only
    // "Bold" thus gives that even when italic is asked for.
    for (const Face face : {wanted, &KOVDrwFontList::Regular, &KOVDrwFontList::Bold, &KOVDrwFontList::Italic,
                            &KOVDrwFontList::BoldItalic})
        if (const int index = (this->*face)(font); index >= 0) return index;
    return -1;
}

KOVUnicodeString KOVDrwFontList::GetBestMatch(const KOVUnicodeString& font, bool bold, bool italic) const
{
    // Unlike GetFace, this passes over faces that weren't asked for. Bold italic falls back to
    // bold, italic, regular and then the default font; plain text never becomes bold.
    const int faces[] = {bold && italic ? BoldItalic(font) : -1, bold ? Bold(font) : -1, italic ? Italic(font) : -1,
                         Regular(font)};
    for (const int face : faces)
        if (face >= 0) return FontName(face);
    return GetDrwDefaultFontName();
}
