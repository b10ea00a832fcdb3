/*
 * Carries a picture's file between disk, stored form and page address, without decoding its
 * pixels. A derived class gets the bytes from `ReadFile` or `Read`, tests their format itself and
 * hands the result to `IsGood`, since only size and framing are checked at this level. `Write` and
 * `Read` mirror each other: a change to one alone makes stored pictures unreadable.
 */
#include "KOVImage.h"
#include "KOVSvgFile.h"
#include <charconv>
#include <filesystem>
#include <fstream>

std::string KOVImage::GetDataAddress() const
{
    const std::string refined = IsPage() ? KOVSvgFile::Refine(file_) : std::string();
    const std::string& file = IsPage() ? refined : file_;
    constexpr const char* Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string address = IsPage() ? "data:image/svg+xml;base64," : "data:image/png;base64,";
    address.reserve(address.size() + file.size() * 4 / 3 + 4);
    for (std::size_t i = 0; i < file.size(); i += 3) {
        unsigned bits = 0;
        // The cast keeps bytes from 0x80 up from being sign-extended over the bits gathered
        // before.
        for (std::size_t k = i; k < i + 3; ++k) bits = bits << 8 | (k < file.size() ? std::uint8_t(file[k]) : 0);
        // Three bytes give four digits, and a short last group is padded: a single byte 0x41 gives
        // the bits 0x410000 and so "QQ==", as i + k exceeds the size from k = 2 on.
        for (int k = 0; k < 4; ++k)
            address += i + std::size_t(k) > file.size() ? '=' : Digits[bits >> (18 - 6 * k) & 63];
    }
    return address;
}

bool KOVImage::ReadFile(const std::string& name, std::string& file)
{
    std::error_code error;
    // The size is tested before memory is taken for it. An unknown size counts as 0 and ends as an
    // empty file, refused below.
    const std::uintmax_t size = std::filesystem::file_size(name, error);
    if (!error && size > MaximumSize) return KOVCheckMessage("The picture is too large");
    file.assign(error ? 0 : std::size_t(size), 0);
    const bool isRead = bool(std::ifstream(name, std::ios::binary).read(file.data(), std::streamsize(file.size())));
    return (isRead && !file.empty()) || KOVCheckMessage("The picture can't be read");
}

bool KOVImage::IsGood(const char* fault, KOVSourcePlace place) { return !fault || KOVCheckMessage(fault, place); }

// The stored form is a line of text, such as "KOVPixelImage 200 100 0.5 0.25", and the file.

void KOVImage::Write(SEQUENCE_octet& bytes, std::string_view kind, std::initializer_list<float> numbers,
                     std::string_view file)
{
    bytes.insert(bytes.end(), kind.begin(), kind.end());
    for (float number : numbers) {
        char digits[32] = " ";
        // `to_chars` writes the shortest digits that read back as the same float, in any locale.
        bytes.insert(bytes.end(), digits, std::to_chars(digits + 1, std::end(digits), number).ptr);
    }
    bytes.push_back('\n');
    bytes.insert(bytes.end(), file.begin(), file.end());
}

bool KOVImage::Read(const SEQUENCE_octet& bytes, std::string_view kind, std::initializer_list<float*> numbers,
                    std::string& file)
{
    std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    bool isGood = text.starts_with(kind);
    if (isGood) text.remove_prefix(kind.size());
    for (float* number : numbers) {
        isGood = isGood && text.starts_with(' ');
        if (!isGood) break;
        const auto read = std::from_chars(text.data() + 1, text.data() + text.size(), *number);
        // `from_chars` also accepts "inf" and "nan", so success alone doesn't mean a usable
        // number.
        isGood = read.ec == std::errc() && std::isfinite(*number);
        text.remove_prefix(std::size_t(read.ptr - text.data()));
    }
    if (!isGood || !text.starts_with('\n')) return KOVCheckMessage("This is no stored picture");
    if (text.size() > MaximumSize) return KOVCheckMessage("The picture is too large");
    file = text.substr(1);
    return true;
}

bool KOV2DImageGP::IsVisible(const KOV2DBoundingBox& whole, const KOV2DBoundingBox& window)
{
    const auto isLength = [](float length) { return length > 0 && std::isfinite(length); };
    return isLength(whole.GetWidth()) && isLength(whole.GetHeight()) && isLength(window.GetWidth()) &&
           isLength(window.GetHeight());
}
