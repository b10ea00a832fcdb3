#pragma once
#include "KOVCollections.h"
#include "KOVUnicodeString.h"

/// A place where a line may be broken, by positions from 0: what stays on the line ends before `headEnd`, and what goes
/// to the next begins at `tailStart`; blanks between them are dropped.
struct KOVTextBreak {
    int headEnd, tailStart;
    bool operator==(const KOVTextBreak&) const = default;
};

/// Whether a position lies between the two halves of a character beyond U+FFFF.
bool KOVIsInsideCharacter(std::u16string_view text, int position);

/// Lists where a text may be broken, the longest head first. Mode 0 breaks between words, and inside one only when
/// nothing else helps and the character before the text, 0 for none, is no separator; mode 1 breaks inside the first
/// word as well.
KOVListVal<KOVTextBreak> TruncateStg(std::u16string_view text, int mode, KOVUnicodeChar previous);
/// The same, under the name by which older texts ask for it.
inline KOVListVal<KOVTextBreak> TruncateStgForPreVornText(std::u16string_view text, int mode, KOVUnicodeChar previous)
{
    return TruncateStg(text, mode, previous);
}
