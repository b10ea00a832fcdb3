#pragma once
#include <compare>
#include <string>
#include <string_view>

/// One UTF-16 code unit.
using KOVUnicodeChar = char16_t;
/// 8-bit string, for the names of types and keys.
using KOVString = std::string;

/// Text value of UTF-16 code units: every unit is stored as it is and counts as one character. Positions are counted
/// from 0, a search answers -1 when nothing is found.
class KOVUnicodeString {
public:
    KOVUnicodeString() = default;
    /// From UTF-8; null makes an empty string.
    KOVUnicodeString(const char* text);
    KOVUnicodeString(const std::string& text) : KOVUnicodeString(text.c_str()) {}
    KOVUnicodeString(const char16_t* text) : text_(text) {}
    explicit KOVUnicodeString(std::u16string_view text) : text_(text) {}
    explicit KOVUnicodeString(KOVUnicodeChar character) : text_(1, character) {}

    int GetLengthInChar() const { return int(text_.size()); }
    bool IsEmpty() const { return text_.empty(); }
    KOVUnicodeChar operator[](int position) const { return text_[std::size_t(position)]; }
    std::u16string_view GetView() const { return text_; }

    KOVUnicodeString& Append(const KOVUnicodeString& other)
    {
        text_ += other.text_;
        return *this;
    }
    KOVUnicodeString& Append(KOVUnicodeChar character)
    {
        text_ += character;
        return *this;
    }
    KOVUnicodeString& operator+=(const KOVUnicodeString& other) { return Append(other); }
    KOVUnicodeString& operator+=(KOVUnicodeChar character) { return Append(character); }
    friend KOVUnicodeString operator+(KOVUnicodeString left, const KOVUnicodeString& right)
    {
        return left.Append(right);
    }
    /// Exact and case-sensitive, by code unit.
    bool operator==(const KOVUnicodeString&) const = default;
    std::strong_ordering operator<=>(const KOVUnicodeString& other) const { return text_ <=> other.text_; }

    int SearchSubString(const KOVUnicodeString& pattern, int from = 0) const;
    int SearchLastSubString(const KOVUnicodeString& pattern) const;
    /// The part that begins at `start`; what lies outside the string is left out.
    KOVUnicodeString GetSubString(int start, int length = -1) const;
    /// Puts `text` in place of `count` characters from `start` on, as far as there are any; a count of 0 inserts.
    void Replace(int start, int count, const KOVUnicodeString& text);
    /// Replaces every occurrence.
    void ReplaceSubString(const KOVUnicodeString& old, const KOVUnicodeString& text);
    /// Leaves the first characters; a string that is no longer stays as it is.
    void Truncate(int length)
    {
        if (length < GetLengthInChar()) text_.resize(std::size_t(length > 0 ? length : 0));
    }
    void Clear() { text_.clear(); }
    /// Without the blanks at both ends.
    KOVUnicodeString Strip() const;
    /// With the Latin letters in lower case.
    KOVUnicodeString GetLowerCase() const;

    /// Decimal text, independent of the locale.
    static KOVUnicodeString BuildFromNum(int value);
    /// The shortest text that has the value's first digits, without zeros at the end.
    static KOVUnicodeString BuildFromReal(double value, int digits = 10);
    /// Reads a leading decimal number, after blanks; false, and `value` untouched, when there is none that fits.
    bool ConvertToNum(int& value) const;
    /// As UTF-8; a half of a surrogate pair alone becomes U+FFFD.
    std::string ConvertToUTF8() const;
    /// Equal for equal strings; the same in every process.
    unsigned int ComputeHashKey() const;

private:
    std::u16string text_;
};

template <> struct std::hash<KOVUnicodeString> {
    std::size_t operator()(const KOVUnicodeString& text) const { return text.ComputeHashKey(); }
};
