#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDrwAnnotation);
KOV_DECLARE_HANDLE(KOVIDrwText);

// Colours travel between subsystems as one integer 0xRRGGBBAA. No alpha is stored: the low byte is always 0xFF.

/// E_INVALIDARG, and 0xFF, for a component above 255.
HRESULT EncodeRGB(unsigned red, unsigned green, unsigned blue, unsigned& packed);
/// For components that are known to lie between 0 and 255; the alpha is not read.
void EncodeRGB(int red, int green, int blue, int alpha, int& packed);
HRESULT DecodeRGB(unsigned packed, unsigned& red, unsigned& green, unsigned& blue);
void DecodeRGB(int packed, int& red, int& green, int& blue, int& alpha);

/// The two floats that older documents keep in one double, the first in its low bytes.
HRESULT Get2FloatsFromDouble(double value, float& first, float& second);

/// Whether the frame and the shapes of a text have a colour and lines of their own: since version 27 of annotations, or
/// always when the environment variable "KOV_DTLDL_LA" exists at the first question.
bool HasFrameGraphics(int annotationVersion);

/// Name of the family that a font belongs to; the font's own name when nobody knows it.
KOVUnicodeString GetFamilyFontName(const KOVUnicodeString& font);

/// Number of the leader-end symbol that the drafting standards call so; -1 for another name.
HRESULT GetSymbolTypeFromStandardEnum(const KOVUnicodeString& name, int& type);

/// Widens a range of characters to the words that it touches: from the first character of the first word to the
/// separator after the last.
void GetWord(const KOVIDrwText_var& text, int& start, int& end);

/// Whether `b` follows `a`: 1 when its position or orientation leads there through any chain of annotations, else 0.
/// Mode 0 also follows leaders; mode 1 answers 2 when it is `a` that follows `b` or what `b` follows. Chains that run
/// in a circle end.
int IsLinkedWithAssocElt(const KOVIDrwAnnotation_var& a, const KOVIDrwAnnotation_var& b, int mode);

/// A place where a line may be broken, by positions from 0: what stays on the line ends before `headEnd`, and what goes
/// to the next begins at `tailStart`; blanks between them are dropped.
struct KOVTextBreak {
    int headEnd, tailStart;
    bool operator==(const KOVTextBreak&) const = default;
};

/// Lists where a text may be broken, the longest head first. Mode 0 breaks between words, and inside one only when
/// nothing else helps and the character before the text, 0 for none, is no separator; mode 1 breaks inside the first
/// word as well.
KOVListVal<KOVTextBreak> TruncateStg(std::u16string_view text, int mode, KOVUnicodeChar previous);
/// The same, under the name by which older texts ask for it.
inline KOVListVal<KOVTextBreak> TruncateStgForPreVornText(std::u16string_view text, int mode, KOVUnicodeChar previous)
{
    return TruncateStg(text, mode, previous);
}
