#pragma once
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string_view>

/// Identifier of an interface or of a class with identity.
struct IID {
    std::uint32_t data1;
    std::uint16_t data2 = 0, data3 = 0;
    std::uint8_t data4[8] = {};
    bool operator==(const IID&) const = default;
};
using GUID = IID;

struct KOVHashIID {
    std::size_t operator()(const IID& id) const
    {
        std::uint64_t halves[2];
        std::memcpy(halves, &id, sizeof id);
        return halves[0] ^ halves[1] * 0x9E3779B97F4A7C15u;
    }
};

/// The identifier of an interface that has no fixed one: two 64-bit FNV-1a hashes of its name.
constexpr IID KOVMakeIID(std::string_view name)
{
    auto hash = [name](std::uint64_t value) {
        for (char character : name) value = (value ^ static_cast<std::uint8_t>(character)) * 0x100000001B3u;
        return value;
    };
    const std::uint64_t low = hash(0xCBF29CE484222325u), high = hash(low);
    IID id{std::uint32_t(low), std::uint16_t(low >> 32), std::uint16_t(low >> 48), {}};
    for (int i = 0; i < 8; ++i) id.data4[i] = std::uint8_t(high >> (8 * i));
    return id;
}
