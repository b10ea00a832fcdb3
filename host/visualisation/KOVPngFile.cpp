/*
 * Reads a PNG file into header values, unpacked rows and the remaining chunks as they stood, and
 * writes such a picture back. Read goes through the chunks in order, checks the length and
 * checksum of each, and gathers the image data to unpack it at the end. The header has to come
 * first, because the size computed from it bounds the memory and decides whether the rows are
 * complete. Faults come back as constant texts, and a failed read can leave the fields partly
 * filled.
 */
#include "KOVPngFile.h"
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <zlib.h>

namespace {

constexpr std::string_view Signature = "\x89PNG\r\n\x1A\n";
constexpr const char* Truncated = "The picture is truncated";
constexpr const char* Damaged = "The picture is damaged";

// The most significant byte comes first: 00 00 01 2C gives 300. Four bytes must exist from `at`
// on. Without the cast a byte above 0x7F could be taken as negative and spoil the higher bits.
std::uint32_t GetNumber(std::string_view bytes, std::size_t at)
{
    std::uint32_t number = 0;
    for (std::size_t i = at; i < at + 4; ++i) number = number << 8 | std::uint8_t(bytes[i]);
    return number;
}

void PutNumber(std::string& bytes, std::uint32_t number)
{
    for (int shift = 24; shift >= 0; shift -= 8) bytes += char(number >> shift);
}

std::uint32_t GetChecksum(std::string_view bytes)
{
    return std::uint32_t(crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), uInt(bytes.size())));
}

/// False when there aren't as many bytes as there should be, or the packed ones are damaged. No more memory is taken
/// than there are bytes.
bool Unpack(std::string_view packed, std::size_t size, std::string& bytes)
{
    // `bytes` has to be empty at the start, for its final length is compared with `size`.
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = uInt(packed.size());
    if (inflateInit(&stream) != Z_OK) return false;
    int result = Z_OK;
    // The first piece has at most 65536 bytes, and each later one as many as there are already, so
    // the text doubles. One byte more than `size` is allowed: for 100 expected bytes, a 101st
    // shows that there are too many, and otherwise it leaves inflate room to reach the end of the
    // stream.
    for (std::size_t piece = 1 << 16; result == Z_OK && bytes.size() <= size; piece = bytes.size()) {
        const std::size_t start = bytes.size();
        bytes.resize(start + std::min(piece, size + 1 - start));
        // Set anew each time, for resizing may have moved the bytes.
        stream.next_out = reinterpret_cast<Bytef*>(bytes.data() + start);
        stream.avail_out = uInt(bytes.size() - start);
        result = inflate(&stream, Z_NO_FLUSH);
        bytes.resize(bytes.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    return result == Z_STREAM_END && bytes.size() == size;
}

/// In the packed format, without making them fewer.
std::string Store(std::string_view bytes)
{
    uLongf size = compressBound(uLong(bytes.size()));
    std::string packed(size, 0);
    // `size` goes in as the room there is and comes out as the length used, to which the text is
    // then cut.
    compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()),
              uLong(bytes.size()), Z_NO_COMPRESSION);
    packed.resize(size);
    return packed;
}

constexpr float Metre = 1000; // in millimetres

// The length counts only the data, but the checksum covers the type too, so it starts after the
// four bytes of the length.
std::string MakeChunk(std::string_view type, std::string_view data)
{
    std::string chunk;
    PutNumber(chunk, std::uint32_t(data.size()));
    chunk += type;
    chunk += data;
    PutNumber(chunk, GetChecksum(std::string_view(chunk).substr(4)));
    return chunk;
}

} // namespace

const char* KOVPngFile::Read(std::string_view file, std::size_t maximum)
{
    *this = {};
    if (file.substr(0, Signature.size()) != Signature) return "This is no PNG picture";
    file.remove_prefix(Signature.size());
    constexpr std::size_t Frame = 12; // length, type and checksum
    std::string packed;
    bool hasPalette = false;
    for (std::string_view type; type != "IEND";) {
        // The frame is subtracted from what is left, not added to the stated length, and only
        // after it is known to fit, so nothing wraps around.
        if (file.size() < Frame || GetNumber(file, 0) > file.size() - Frame) return Truncated;
        const std::size_t size = GetNumber(file, 0);
        const std::string_view data = file.substr(8, size);
        if (GetChecksum(file.substr(4, size + 4)) != GetNumber(file, size + 8)) return Damaged;
        type = file.substr(4, 4);
        // The width stays 0 until a header is accepted, so the first chunk has to be one.
        if (!width) {
            if (const char* fault = type == "IHDR" ? ReadHeader(data) : Damaged) return fault;
            // GetSize is asked only once both sides are within the maximum, which keeps its
            // products small.
            const bool isLarge = std::size_t(width) > maximum || std::size_t(height) > maximum || GetSize() > maximum;
            if (isLarge) return "The picture is too large";
        } else if (type == "IDAT") {
            packed += data;
        } else if (type == "pHYs") {
            // Not kept among the chunks, for Write makes one of its own.
            ReadPixelSize(data);
        } else if (packed.empty()) {
            // Only what precedes the image data is kept, since Write puts it all there.
            hasPalette = hasPalette || type == "PLTE";
            chunks += file.substr(0, size + Frame);
        }
        file.remove_prefix(size + Frame);
    }
    constexpr int OfPalette = 3;
    const bool isComplete = colourType != OfPalette || hasPalette;
    return isComplete && Unpack(packed, GetSize(), rows) ? nullptr : Damaged;
}

const char* KOVPngFile::ReadHeader(std::string_view header)
{
    constexpr std::uint32_t Largest = 0x7FFFFFFF;
    if (header.size() != 13) return Damaged;
    const std::uint32_t columns = GetNumber(header, 0), lines = GetNumber(header, 4);
    // A char may be negative, which is why the type and depth are tested from below too.
    depth = header[8], colourType = header[9], interlaced = header[12];
    // Which depths there are, a bit for each, by the type of colours.
    constexpr int Depths[] = {0b10000000100010110, 0, 0b10000000100000000, 0b100010110,
                              0b10000000100000000, 0, 0b10000000100000000};
    // The ranges are tested first, so that the index and the shift are valid. Colours of type 2
    // have bits 8 and 16 set: depth 8 passes, depth 4 doesn't.
    const bool isKnown = colourType >= 0 && colourType <= 6 && depth > 0 && depth <= 16 &&
                         (Depths[colourType] >> depth & 1) && !header[10] && !header[11] && (header[12] & ~1) == 0;
    // Subtracting 1 turns 0 into the largest number, so one comparison refuses both 0 and what
    // doesn't fit an int.
    if (!isKnown || columns - 1 >= Largest || lines - 1 >= Largest) return Damaged;
    width = int(columns), height = int(lines);
    return nullptr;
}

void KOVPngFile::ReadPixelSize(std::string_view size)
{
    constexpr char InMetres = 1;
    // With another unit or a zero the default size stays.
    if (size.size() != 9 || size[8] != InMetres || !GetNumber(size, 0) || !GetNumber(size, 4)) return;
    xPixelSize = Metre / float(GetNumber(size, 0));
    yPixelSize = Metre / float(GetNumber(size, 4));
}

std::size_t KOVPngFile::GetSize() const
{
    constexpr int Numbers[] = {1, 0, 3, 1, 2, 0, 4};
    const auto bits = std::size_t(depth * Numbers[colourType]);
    // A row has a filter byte and its bits rounded up to bytes: 10 pixels of 1 bit take 1 + 2. A
    // pass without columns has no filter bytes either.
    auto getSize = [bits](std::size_t columns, std::size_t lines) {
        return columns ? lines * (1 + (columns * bits + 7) / 8) : 0;
    };
    if (!interlaced) return getSize(std::size_t(width), std::size_t(height));
    // Seven pictures, each of every so many pixels from a first one on.
    constexpr struct {
        int x, y, xStep, yStep;
    } Passes[] = {{0, 0, 8, 8}, {4, 0, 8, 8}, {0, 4, 4, 8}, {2, 0, 4, 4}, {0, 2, 2, 4}, {1, 0, 2, 2}, {0, 1, 1, 2}};
    std::size_t size = 0;
    // Rounds up how many pixels a pass takes. From column 4 in steps of 8, a width of 5 gives (5 +
    // 3) / 8 = 1, and a width of 4 gives 0.
    for (const auto& pass : Passes)
        size += getSize((std::size_t(width) + std::size_t(pass.xStep - pass.x - 1)) / std::size_t(pass.xStep),
                        (std::size_t(height) + std::size_t(pass.yStep - pass.y - 1)) / std::size_t(pass.yStep));
    return size;
}

std::string KOVPngFile::Write() const
{
    std::string header;
    PutNumber(header, std::uint32_t(width));
    PutNumber(header, std::uint32_t(height));
    for (int number : {depth, colourType, 0, 0, int(interlaced)}) header += char(number);
    std::string pixelSize;
    // Back to pixels in a metre: the default size gives 3779.5, written as 3780.
    for (float size : {xPixelSize, yPixelSize}) PutNumber(pixelSize, std::uint32_t(std::lround(Metre / size)));
    pixelSize += '\1';
    // The kept chunks go before the image data, where a palette has to stand.
    return std::string(Signature) + MakeChunk("IHDR", header) + MakeChunk("pHYs", pixelSize) + chunks +
           MakeChunk("IDAT", Store(rows)) + MakeChunk("IEND", {});
}
