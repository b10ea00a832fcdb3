#include "KOVInflate.h"
#include <algorithm>
#include <vector>

namespace {

/// Reads bits, the lowest of each byte first; beyond the end there are zeros.
class Bits {
public:
    explicit Bits(std::string_view bytes) : bytes_(bytes) {}

    unsigned Peek(int count)
    {
        for (; held_ < count; held_ += 8, ++at_)
            if (at_ < bytes_.size()) bits_ |= std::uint64_t(std::uint8_t(bytes_[at_])) << held_;
        return unsigned(bits_ & ((1u << count) - 1));
    }
    void Skip(int count)
    {
        bits_ >>= count;
        held_ -= count;
    }
    unsigned Take(int count)
    {
        const unsigned value = Peek(count);
        Skip(count);
        return value;
    }
    void GoToNextByte() { Skip(held_ % 8); }
    bool IsBeyondEnd() const { return at_ - std::size_t(held_ / 8) > bytes_.size(); }
    /// Whole bytes from here on; fewer than asked for at the end.
    std::string_view TakeBytes(std::size_t count)
    {
        const std::size_t start = std::min(at_ - std::size_t(held_ / 8), bytes_.size());
        const std::string_view taken = bytes_.substr(start, count);
        at_ = start + taken.size();
        bits_ = 0, held_ = 0;
        return taken;
    }

private:
    const std::string_view bytes_;
    std::size_t at_ = 0;
    std::uint64_t bits_ = 0;
    int held_ = 0; ///< bits that were taken off the bytes and not yet read
};

/// A prefix code, given by the length that the code of each symbol has; 0 for a symbol that doesn't occur.
class Code {
public:
    /// False when there can't be so many short codes.
    bool Set(const std::uint8_t* lengths, int size)
    {
        int counts[LongestCode + 1] = {}, next[LongestCode + 1] = {};
        for (int i = 0; i < size; ++i) ++counts[lengths[i]];
        counts[0] = 0;
        width_ = 1;
        for (int length = 1; length <= LongestCode; ++length) {
            next[length] = (next[length - 1] + counts[length - 1]) << 1;
            if (next[length] + counts[length] > 1 << length) return false;
            if (counts[length]) width_ = length;
        }
        table_.assign(std::size_t(1) << width_, 0);
        for (int symbol = 0; symbol < size; ++symbol) {
            const int length = lengths[symbol];
            if (!length) continue;
            unsigned reversed = 0; // a code comes with its first bit first
            for (int bit = 0, code = next[length]++; bit < length; ++bit) reversed = reversed << 1 | (code >> bit & 1);
            for (std::size_t i = reversed; i < table_.size(); i += std::size_t(1) << length)
                table_[i] = std::uint16_t(symbol << 4 | length);
        }
        return true;
    }
    /// The next symbol; -1 when there is none with that code.
    int Read(Bits& bits) const
    {
        const int entry = table_[bits.Peek(width_)], length = entry & 15;
        bits.Skip(length);
        return length ? entry >> 4 : -1;
    }

private:
    static constexpr int LongestCode = 15;
    std::vector<std::uint16_t> table_; ///< by the next bits: the symbol and the length of its code
    int width_ = 1;
};

/// The checksum at the end: the sum of all bytes, and of the sums after each.
std::uint32_t GetChecksum(std::string_view bytes)
{
    constexpr std::uint32_t Prime = 65521;
    constexpr std::size_t WithoutOverflow = 5552;
    std::uint32_t sum = 1, sumOfSums = 0;
    for (; !bytes.empty(); bytes.remove_prefix(std::min(bytes.size(), WithoutOverflow))) {
        for (char byte : bytes.substr(0, WithoutOverflow)) sumOfSums += sum += std::uint8_t(byte);
        sum %= Prime;
        sumOfSums %= Prime;
    }
    return sumOfSums << 16 | sum;
}

class Inflater {
public:
    Inflater(std::string_view packed, std::size_t size, std::string& bytes)
        : bits_(packed), start_(bytes.size()), end_(start_ + size), bytes_(bytes)
    {
    }

    bool Run()
    {
        const unsigned method = bits_.Take(8), flags = bits_.Take(8);
        constexpr unsigned Deflate = 8, PresetDictionary = 0x20;
        if ((method & 15) != Deflate || (flags & PresetDictionary) || (method << 8 | flags) % 31) return false;
        for (bool last = false; !last;) {
            last = bits_.Take(1);
            const unsigned kind = bits_.Take(2);
            const bool isGood = kind == 0   ? CopyStored()
                                : kind == 1 ? SetFixedCodes() && Unpack()
                                            : kind == 2 && ReadCodes() && Unpack();
            if (!isGood || bits_.IsBeyondEnd()) return false;
        }
        bits_.GoToNextByte();
        std::uint32_t checksum = 0;
        for (int i = 0; i < 4; ++i) checksum = checksum << 8 | bits_.Take(8);
        return bytes_.size() == end_ && checksum == GetChecksum(std::string_view(bytes_).substr(start_));
    }

private:
    bool CopyStored()
    {
        bits_.GoToNextByte();
        const unsigned size = bits_.Take(16), complement = bits_.Take(16);
        if ((size ^ complement) != 0xFFFF || size > end_ - bytes_.size()) return false;
        const std::string_view stored = bits_.TakeBytes(size);
        bytes_ += stored;
        return stored.size() == size;
    }

    bool SetFixedCodes()
    {
        std::uint8_t lengths[288];
        for (int i = 0; i < 288; ++i) lengths[i] = i < 144 ? 8 : i < 256 ? 9 : i < 280 ? 7 : 8;
        if (!symbols_.Set(lengths, 288)) return false;
        std::fill_n(lengths, 30, std::uint8_t(5));
        return distances_.Set(lengths, 30);
    }

    /// The lengths of the codes are packed by a code of their own.
    bool ReadCodes()
    {
        constexpr int Order[] = {16, 17, 18, 0, 8, 7, 9, 6, 10, 5, 11, 4, 12, 3, 13, 2, 14, 1, 15};
        const int symbols = int(bits_.Take(5)) + 257, distances = int(bits_.Take(5)) + 1,
                  known = int(bits_.Take(4)) + 4;
        std::uint8_t lengths[320] = {};
        for (int i = 0; i < known; ++i) lengths[Order[i]] = std::uint8_t(bits_.Take(3));
        Code code;
        if (symbols > 286 || distances > 30 || !code.Set(lengths, 19)) return false;

        for (int at = 0; at < symbols + distances;) {
            const int symbol = code.Read(bits_);
            if (symbol < 0 || (symbol == 16 && at == 0)) return false;
            const int repeat = symbol < 16    ? 1
                               : symbol == 16 ? 3 + int(bits_.Take(2))
                               : symbol == 17 ? 3 + int(bits_.Take(3))
                                              : 11 + int(bits_.Take(7));
            if (repeat > symbols + distances - at) return false;
            const std::uint8_t length = symbol < 16 ? std::uint8_t(symbol) : symbol == 16 ? lengths[at - 1] : 0;
            std::fill_n(lengths + at, repeat, length);
            at += repeat;
        }
        return symbols_.Set(lengths, symbols) && distances_.Set(lengths + symbols, distances);
    }

    /// Bytes, and pieces that stood there before.
    bool Unpack()
    {
        constexpr int End = 256;
        for (int symbol; (symbol = symbols_.Read(bits_)) != End;) {
            if (symbol < 0 || bytes_.size() == end_ || bits_.IsBeyondEnd()) return false;
            if (symbol < End) {
                bytes_ += char(symbol);
                continue;
            }
            const std::size_t length = ReadLength(symbol - End - 1);
            const int code = distances_.Read(bits_);
            if (length == 0 || code < 0) return false;
            const int extra = std::max(code / 2 - 1, 0);
            const std::size_t distance =
                1 + (code < 4 ? std::size_t(code) : std::size_t(2 + code % 2) << extra) + bits_.Take(extra);
            if (distance > bytes_.size() - start_ || length > end_ - bytes_.size()) return false;
            for (std::size_t i = 0; i < length; ++i) bytes_ += bytes_[bytes_.size() - distance]; // may overlap
        }
        return true;
    }
    /// 0 for a code that has none.
    std::size_t ReadLength(int code)
    {
        constexpr int Longest = 28;
        if (code >= Longest) return code == Longest ? 258 : 0;
        const int extra = std::max(code / 4 - 1, 0);
        return 3 + (code < 8 ? std::size_t(code) : std::size_t(4 + code % 4) << extra) + bits_.Take(extra);
    }

    Bits bits_;
    Code symbols_, distances_;
    const std::size_t start_, end_;
    std::string& bytes_;
};

} // namespace

bool KOVInflate(std::string_view packed, std::size_t size, std::string& bytes)
{
    return Inflater(packed, size, bytes).Run();
}

std::string KOVDeflateStored(std::string_view bytes)
{
    constexpr std::size_t LargestBlock = 0xFFFF;
    std::string stored = "\x78\x01";
    const std::uint32_t checksum = GetChecksum(bytes);
    do {
        const std::string_view block = bytes.substr(0, LargestBlock);
        bytes.remove_prefix(block.size());
        const auto size = unsigned(block.size());
        stored += char(bytes.empty());
        for (unsigned number : {size, ~size}) {
            stored += char(number);
            stored += char(number >> 8);
        }
        stored += block;
    } while (!bytes.empty());
    for (int shift = 24; shift >= 0; shift -= 8) stored += char(checksum >> shift);
    return stored;
}
