#include "KOVPngFile.h"
#include "KOVInflate.h"
#include <array>
#include <cmath>

namespace {

constexpr std::string_view Signature = "\x89PNG\r\n\x1A\n";
constexpr const char* Truncated = "The picture is truncated";
constexpr const char* Damaged = "The picture is damaged";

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
    static constexpr auto Table = [] {
        std::array<std::uint32_t, 256> table{};
        for (std::uint32_t i = 0; i < 256; ++i) {
            table[i] = i;
            for (int bit = 0; bit < 8; ++bit) table[i] = table[i] >> 1 ^ (table[i] & 1 ? 0xEDB88320 : 0);
        }
        return table;
    }();
    std::uint32_t sum = 0xFFFFFFFF;
    for (char byte : bytes) sum = Table[(sum ^ std::uint8_t(byte)) & 0xFF] ^ sum >> 8;
    return ~sum;
}

constexpr float Metre = 1000; // in millimetres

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
        if (file.size() < Frame || GetNumber(file, 0) > file.size() - Frame) return Truncated;
        const std::size_t size = GetNumber(file, 0);
        const std::string_view data = file.substr(8, size);
        if (GetChecksum(file.substr(4, size + 4)) != GetNumber(file, size + 8)) return Damaged;
        type = file.substr(4, 4);
        if (!width) {
            if (const char* fault = type == "IHDR" ? ReadHeader(data) : Damaged) return fault;
            const bool isLarge = std::size_t(width) > maximum || std::size_t(height) > maximum || GetSize() > maximum;
            if (isLarge) return "The picture is too large";
        } else if (type == "IDAT") {
            packed += data;
        } else if (type == "pHYs") {
            ReadPixelSize(data);
        } else if (packed.empty()) {
            hasPalette = hasPalette || type == "PLTE";
            chunks += file.substr(0, size + Frame);
        }
        file.remove_prefix(size + Frame);
    }
    constexpr int OfPalette = 3;
    const bool isComplete = colourType != OfPalette || hasPalette;
    return isComplete && KOVInflate(packed, GetSize(), rows) ? nullptr : Damaged;
}

const char* KOVPngFile::ReadHeader(std::string_view header)
{
    constexpr std::uint32_t Largest = 0x7FFFFFFF;
    if (header.size() != 13) return Damaged;
    const std::uint32_t columns = GetNumber(header, 0), lines = GetNumber(header, 4);
    depth = header[8], colourType = header[9], interlaced = header[12];
    // Which depths there are, a bit for each, by the type of colours.
    constexpr int Depths[] = {0b10000000100010110, 0, 0b10000000100000000, 0b100010110,
                              0b10000000100000000, 0, 0b10000000100000000};
    const bool isKnown = colourType >= 0 && colourType <= 6 && depth > 0 && depth <= 16 &&
                         (Depths[colourType] >> depth & 1) && !header[10] && !header[11] && (header[12] & ~1) == 0;
    if (!isKnown || columns - 1 >= Largest || lines - 1 >= Largest) return Damaged;
    width = int(columns), height = int(lines);
    return nullptr;
}

void KOVPngFile::ReadPixelSize(std::string_view size)
{
    constexpr char InMetres = 1;
    if (size.size() != 9 || size[8] != InMetres || !GetNumber(size, 0) || !GetNumber(size, 4)) return;
    xPixelSize = Metre / float(GetNumber(size, 0));
    yPixelSize = Metre / float(GetNumber(size, 4));
}

std::size_t KOVPngFile::GetSize() const
{
    constexpr int Numbers[] = {1, 0, 3, 1, 2, 0, 4};
    const auto bits = std::size_t(depth * Numbers[colourType]);
    auto getSize = [bits](std::size_t columns, std::size_t lines) {
        return columns ? lines * (1 + (columns * bits + 7) / 8) : 0;
    };
    if (!interlaced) return getSize(std::size_t(width), std::size_t(height));
    // Seven pictures, each of every so many pixels from a first one on.
    constexpr struct {
        int x, y, xStep, yStep;
    } Passes[] = {{0, 0, 8, 8}, {4, 0, 8, 8}, {0, 4, 4, 8}, {2, 0, 4, 4}, {0, 2, 2, 4}, {1, 0, 2, 2}, {0, 1, 1, 2}};
    std::size_t size = 0;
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
    for (float size : {xPixelSize, yPixelSize}) PutNumber(pixelSize, std::uint32_t(std::lround(Metre / size)));
    pixelSize += '\1';
    return std::string(Signature) + MakeChunk("IHDR", header) + MakeChunk("pHYs", pixelSize) + chunks +
           MakeChunk("IDAT", KOVDeflateStored(rows)) + MakeChunk("IEND", {});
}
