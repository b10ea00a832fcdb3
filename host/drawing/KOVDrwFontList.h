#pragma once
#include "KOVUnicodeString.h"

/// The fonts that drawings are written in, numbered from 0. A font is known by the name of its file, which standards
/// and stored texts use, and by the short name that people choose; either finds it. The bold and italic faces of a
/// family are fonts of their own, named "Arial Bold", "Arial Italic" and "Arial Bold Italic" beside "Arial".
class KOVDrwFontList {
public:
    /// Null in a process without fonts.
    static const KOVDrwFontList* sGetDrwFontList();
    /// Takes the list away, and gives it back.
    static void SetAvailable(bool available);
    /// Makes another font that of texts that name none; an empty name brings back the first of the list.
    static void SetDrwDefaultFontName(const KOVUnicodeString& file);

    /// File of the font of texts that name none.
    KOVUnicodeString GetDrwDefaultFontName() const;
    /// Short name of a font; the given name itself when there is no such font.
    KOVUnicodeString ShortName(const KOVUnicodeString& font) const;
    /// Name of the family; the given name itself when there is no such font.
    KOVUnicodeString GetFamilyFontName(const KOVUnicodeString& font) const;
    /// File of a font; empty outside the list.
    KOVUnicodeString FontName(int index) const;
    /// Negative when there is no such font.
    int Index(const KOVUnicodeString& font) const;
    /// 0 for a font of strokes, 1 for one of outlines, negative when there is no such font.
    int GetType(const KOVUnicodeString& font) const;

    // The faces of a font's family; negative when it lacks the face.
    int Regular(const KOVUnicodeString& font) const;
    int Bold(const KOVUnicodeString& font) const;
    int Italic(const KOVUnicodeString& font) const;
    int BoldItalic(const KOVUnicodeString& font) const;
    /// The face asked for, or another that the family has.
    int GetFace(const KOVUnicodeString& font, bool bold, bool italic) const;
    /// File of the font that comes closest to a missing one.
    KOVUnicodeString GetBestMatch(const KOVUnicodeString& font, bool bold, bool italic) const;
};
