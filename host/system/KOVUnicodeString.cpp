/*
 * Converts text between UTF-8 and the UTF-16 units that the string holds, and searches, cuts and
 * edits it by unit. Damaged text is not refused: both directions put U+FFFD in its place. Cutting
 * and replacing clamp positions and lengths to the string, and numbers are written and read
 * without the locale.
 */
#include "KOVUnicodeString.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>

namespace {

constexpr char32_t Replacement = 0xFFFD;

/// Reads one code point and moves on; a byte that begins no valid sequence is a replacement character of its own.
char32_t ReadUTF8(const char*& text)
{
    const auto first = static_cast<unsigned char>(*text++);
    // Bytes 0x80 to 0xC1 begin nothing: they only continue a sequence, or would start an overlong
    // one.
    const int following = first < 0x80 ? 0 : first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : -1;
    if (following < 0 || first > 0xF4) return Replacement;
    char32_t point = following == 0 ? first : first & (0x3F >> following);
    for (int i = 0; i < following; ++i) {
        // The closing zero fails this test too, so the loop never reads past the end. Only the
        // first byte is used up: E2 82 41 gives two replacements and then A.
        if ((text[i] & 0xC0) != 0x80) return Replacement;
        point = point << 6 | (text[i] & 0x3F);
    }
    // The least point that each length may carry; it refuses longer forms of smaller points, such
    // as E0 80 80 for 0.
    static constexpr char32_t Least[] = {0, 0x80, 0x800, 0x10000};
    if (point < Least[following] || point > 0x10FFFF || (point >= 0xD800 && point < 0xE000)) return Replacement;
    text += following;
    return point;
}

void AppendUTF8(std::string& text, char32_t point)
{
    auto append = [&text](char32_t byte) { text += char(byte); };
    if (point < 0x80) {
        append(point);
        return;
    }
    const int following = point < 0x800 ? 1 : point < 0x10000 ? 2 : 3;
    // The lead byte has one high bit set for each byte of the sequence: U+20AC needs two more, so
    // 0xE0 | 2 gives E2, then 82 and AC follow.
    append((0xFF00 >> (following + 1) & 0xFF) | point >> (6 * following));
    for (int i = following - 1; i >= 0; --i) append(0x80 | (point >> (6 * i) & 0x3F));
}

bool IsBlank(char16_t character) { return character == u' ' || (character >= u'\t' && character <= u'\r'); }

int ToPosition(std::size_t found) { return found == std::u16string::npos ? -1 : int(found); }

} // namespace

KOVUnicodeString::KOVUnicodeString(const char* text)
{
    if (!text) return;
    while (*text) {
        const char32_t point = ReadUTF8(text);
        if (point >= 0x10000) {
            // 0xD7C0 is 0xD800 less 0x10000 >> 10, which takes the offset of the pairs off:
            // U+1F600 becomes D83D DE00.
            text_ += char16_t(0xD7C0 + (point >> 10));
            text_ += char16_t(0xDC00 | (point & 0x3FF));
        } else {
            text_ += char16_t(point);
        }
    }
}

int KOVUnicodeString::SearchSubString(const KOVUnicodeString& pattern, int from) const
{
    return ToPosition(text_.find(pattern.text_, std::size_t(std::max(from, 0))));
}

int KOVUnicodeString::SearchLastSubString(const KOVUnicodeString& pattern) const
{
    return ToPosition(text_.rfind(pattern.text_));
}

KOVUnicodeString KOVUnicodeString::GetSubString(int start, int length) const
{
    const int size = GetLengthInChar();
    const int first = std::clamp(start, 0, size);
    // The length is capped before it is added, so that a huge one can't overflow.
    const int last = length < 0 ? size : std::clamp(first + std::min(length, size), first, size);
    return KOVUnicodeString(GetView().substr(std::size_t(first), std::size_t(last - first)));
}

void KOVUnicodeString::Replace(int start, int count, const KOVUnicodeString& text)
{
    const int size = GetLengthInChar();
    const int first = std::clamp(start, 0, size);
    text_.replace(std::size_t(first), std::size_t(std::clamp(count, 0, size - first)), text.text_);
}

void KOVUnicodeString::ReplaceSubString(const KOVUnicodeString& old, const KOVUnicodeString& text)
{
    // An empty pattern is found everywhere without moving on, and the loop would not end.
    if (old.IsEmpty()) return;
    std::u16string replaced;
    std::size_t from = 0;
    // Searches the old text only, so what was put in isn't replaced again: "aa" by "b" turns "aaa"
    // into "ba".
    for (std::size_t found; (found = text_.find(old.text_, from)) != text_.npos; from = found + old.text_.size())
        replaced.append(text_, from, found - from).append(text.text_);
    if (from) text_ = replaced.append(text_, from);
}

KOVUnicodeString KOVUnicodeString::Strip() const
{
    const auto first = std::find_if_not(text_.begin(), text_.end(), IsBlank);
    // Stops at the first character kept, so a text of nothing but blanks gives an empty range.
    const auto last = std::find_if_not(text_.rbegin(), std::u16string::const_reverse_iterator(first), IsBlank).base();
    return KOVUnicodeString(std::u16string_view(text_).substr(first - text_.begin(), last - first));
}

KOVUnicodeString KOVUnicodeString::GetLowerCase() const
{
    KOVUnicodeString lower = *this;
    for (char16_t& character : lower.text_)
        if (character >= u'A' && character <= u'Z') character += u'a' - u'A';
    return lower;
}

KOVUnicodeString KOVUnicodeString::BuildFromNum(int value) { return KOVUnicodeString(std::to_string(value)); }

KOVUnicodeString KOVUnicodeString::BuildFromReal(double value, int digits)
{
    char text[64];
    if (value == 0) value = 0; // without the sign that a zero may have
    char* const limit = text + sizeof text;
    char* end = std::to_chars(text, limit, value, std::chars_format::general, digits).ptr;
    if (std::abs(value) >= 1e-9 && std::abs(value) < 1e15) { // people don't read exponents there
        // Reads the rounded text back and writes it without an exponent: 1234567 with 3 digits is
        // first 1.23e+06, then 1230000.
        double rounded = value;
        std::from_chars(text, end, rounded);
        end = std::to_chars(text, limit, rounded, std::chars_format::fixed).ptr;
    }
    return KOVUnicodeString(std::string(text, end));
}

bool KOVUnicodeString::ConvertToNum(int& value) const
{
    auto character = std::find_if_not(text_.begin(), text_.end(), IsBlank);
    const bool negative = character != text_.end() && *character == u'-';
    if (character != text_.end() && (*character == u'-' || *character == u'+')) ++character;
    std::int64_t number = 0;
    const auto digits = character;
    // The limit is checked at each digit, so the 64-bit number can't overflow; a negative one may
    // go one further, to -2147483648. What follows the digits is ignored.
    for (; character != text_.end() && *character >= u'0' && *character <= u'9'; ++character)
        if ((number = number * 10 + (*character - u'0')) > std::int64_t(INT32_MAX) + negative) return false;
    if (character == digits) return false;
    value = int(negative ? -number : number);
    return true;
}

std::string KOVUnicodeString::ConvertToUTF8() const
{
    std::string utf8;
    utf8.reserve(text_.size());
    for (std::size_t i = 0; i < text_.size(); ++i) {
        char32_t point = text_[i];
        if (point >= 0xD800 && point < 0xE000) {
            // Only a high half with a low half right after it makes a pair; `++i` then skips the
            // low one.
            const bool pair = point < 0xDC00 && i + 1 < text_.size() && (text_[i + 1] & 0xFC00) == 0xDC00;
            point = pair ? 0x10000 + ((point & 0x3FF) << 10 | (text_[++i] & 0x3FF)) : Replacement;
        }
        AppendUTF8(utf8, point);
    }
    return utf8;
}

unsigned int KOVUnicodeString::ComputeHashKey() const
{
    std::uint32_t hash = 0x811C9DC5;
    for (char16_t character : text_) hash = (hash ^ character) * 0x01000193;
    return hash;
}
