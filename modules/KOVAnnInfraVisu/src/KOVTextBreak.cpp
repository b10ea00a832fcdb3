/*
 * Finds where a text may be broken, longest head first, so that a caller can take the first one
 * that fits. A break holds where the head ends and where the tail starts; blanks between them are
 * dropped.
 */
#include "KOVTextBreak.h"

// True between the two halves of a surrogate pair, which must not be parted. Both ends of the text
// give false.
bool KOVIsInsideCharacter(std::u16string_view text, int position)
{
    const auto at = std::size_t(position);
    auto isHalf = [&text](std::size_t i, char16_t first) { return text[i] >= first && text[i] < first + 0x400; };
    return position > 0 && at < text.size() && isHalf(at - 1, 0xD800) && isHalf(at, 0xDC00);
}

KOVListVal<KOVTextBreak> TruncateStg(std::u16string_view text, int mode, KOVUnicodeChar previous)
{
    constexpr KOVUnicodeChar Blank = u' ', Hyphen = u'-';
    const int length = int(text.size());
    KOVListVal<KOVTextBreak> breaks;

    // Between words: after a hyphen, and around a run of blanks.
    int blanks = 0;
    // Going backwards yields the longest head first: "ab cd" gives a head end of 2 and a tail
    // start of 3.
    for (int i = length - 1; i >= 0; --i) {
        const KOVUnicodeChar character = text[std::size_t(i)];
        if (character == Blank) {
            ++blanks;
        } else if (character == Hyphen || blanks) {
            breaks.Append({i + 1, i + 1 + blanks});
            blanks = 0;
        }
    }
    if (!breaks.IsEmpty()) {
        if (mode != 1) return breaks;
    } else if (blanks) {
        // Blanks at the very start leave one blank as the head, and the tail starts behind them
        // all.
        return {{1, blanks}};
    } else if (mode != 1 && (previous == Blank || previous == Hyphen)) {
        return {{length, length}};
    }

    // Between the characters of the shortest head.
    const int first = breaks.IsEmpty() ? length : breaks[breaks.Size()].headEnd;
    for (int n = first - 1; n >= 1; --n)
        if (!KOVIsInsideCharacter(text, n)) breaks.Append({n, n});
    // A head end of 0 says that nothing may stay on this line.
    if (breaks.IsEmpty()) breaks.Append(mode == 0 ? KOVTextBreak{0, 0} : KOVTextBreak{length, length});
    return breaks;
}
