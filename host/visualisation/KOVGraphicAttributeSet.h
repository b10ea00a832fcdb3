#pragma once
#include <cstdint>

/// How a primitive is drawn, in two words: the first holds whether it is hidden (bit 3, with 6), left out when
/// something is picked (bit 6), transparency (bit 7),
/// z-buffer mode (4-5), visual priority (8-11), line width index (12-17), line type (18-23) and 0xFF on top once a
/// colour was applied; the second is the colour as 0xRRGGBBAA. What does not fit its field is stored as the field's
/// substitute.
class KOVGraphicAttributeSet {
public:
    constexpr KOVGraphicAttributeSet(std::uint32_t attributes = 0xFD040400, std::uint32_t colour = 0x000000FF)
        : attributes_(attributes), colour_(colour)
    {
    }

    constexpr std::uint32_t GetAttributeWord() const { return attributes_; }
    constexpr std::uint32_t GetColourWord() const { return colour_; }
    constexpr unsigned GetZBufferMode() const { return Get(4, 2); }
    constexpr unsigned GetVisualPriority() const { return Get(8, 4); }
    constexpr unsigned GetWidth() const { return Get(12, 6); }
    constexpr unsigned GetLineType() const { return Get(18, 6); }
    constexpr bool IsTransparent() const { return Get(7, 1); }
    /// Neither shown nor picked.
    constexpr bool IsHidden() const { return (attributes_ & Hidden) == Hidden; }
    constexpr bool IsPicked() const { return !Get(6, 1); }
    /// The alpha of the colour; it counts in a transparent set.
    constexpr unsigned GetOpacity() const { return colour_ & 0xFF; }

    constexpr void SetHidden(bool on) { attributes_ = on ? attributes_ | Hidden : attributes_ & ~Hidden; }
    constexpr void SetPicked(bool on) { Set(6, 1, !on); }
    constexpr void SetTransparent(bool on) { Set(7, 1, on); }
    constexpr void SetZBufferMode(unsigned mode) { Set(4, 2, mode > 3 ? 0 : mode); }
    constexpr void SetVisualPriority(unsigned priority) { Set(8, 4, priority > 15 ? 15 : priority); }
    constexpr void SetWidth(unsigned width) { Set(12, 6, width > 55 ? 1 : width); }
    constexpr void SetLineType(unsigned type) { Set(18, 6, type > 63 ? 1 : type); }
    constexpr void SetTopByte(unsigned value) { Set(24, 8, value); }
    /// A component of 256 or more is stored as 0. Marks the set as coloured.
    constexpr void SetColour(unsigned red, unsigned green, unsigned blue, unsigned opacity = 255)
    {
        auto component = [](unsigned value) { return value > 255 ? 0u : value; };
        colour_ =
            component(red) << 24 | component(green) << 16 | component(blue) << 8 | (opacity > 255 ? 255 : opacity);
        SetTopByte(0xFF);
    }
    /// Anything less than 255 makes the set transparent.
    constexpr void SetOpacity(unsigned opacity)
    {
        colour_ = (colour_ & ~0xFFu) | (opacity > 255 ? 255 : opacity);
        SetTransparent(opacity < 255);
        SetTopByte(0xFF);
    }
    constexpr bool operator==(const KOVGraphicAttributeSet&) const = default;

private:
    static constexpr std::uint32_t Hidden = 1u << 3 | 1u << 6;

    constexpr unsigned Get(int bit, int size) const { return attributes_ >> bit & ((1u << size) - 1); }
    constexpr void Set(int bit, int size, unsigned value)
    {
        const std::uint32_t mask = ((1u << size) - 1) << bit;
        attributes_ = (attributes_ & ~mask) | (value << bit & mask);
    }

    std::uint32_t attributes_, colour_;
};
