#pragma once
#include <string>
#include <string_view>

/// A picture in the PNG format.
struct KOVPngFile {
    int width = 0, height = 0;
    int depth = 8;      ///< bits of each number
    int colourType = 0; ///< by the format: 0 grey, 2 colours, 3 of a palette, 4 and 6 with transparency
    bool interlaced = false;
    float xPixelSize = DefaultPixelSize, yPixelSize = DefaultPixelSize; ///< in millimetres
    std::string chunks; ///< what the file says beside, such as its palette, as it stands there
    std::string rows;   ///< one after the other, each with its filter before it

    /// Of a picture that doesn't say it.
    static constexpr float DefaultPixelSize = 25.4f / 96;

    /// Null, or what is wrong with the file; `maximum` is the number of bytes that the rows may have.
    const char* Read(std::string_view file, std::size_t maximum);
    /// A file with the rows as they are, not packed.
    std::string Write() const;

private:
    const char* ReadHeader(std::string_view header);
    void ReadPixelSize(std::string_view size);
    /// Number of bytes that the rows must have.
    std::size_t GetSize() const;
};
