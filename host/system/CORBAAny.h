#pragma once
#include "KOVUnicodeString.h"
#include <cstdint>
#include <memory>
#include <variant>
#include <vector>

class CORBAAny;
using SEQUENCE_octet = std::vector<std::uint8_t>;
using SEQUENCE_CORBAAny = std::vector<CORBAAny>;

/// Typed variant, the value of an untyped property. A read of another type than the held one fails; signed and
/// unsigned integers are types apart.
class CORBAAny {
public:
    CORBAAny() = default;
    template <class T>
    requires(!std::is_same_v<T, CORBAAny>) CORBAAny(T value) : value_(std::move(value)) {}

    /// The held value, or null when it is of another type.
    template <class T> const T* Get() const { return std::get_if<T>(&value_); }
    /// Writes the held value and answers true, or leaves `value` and answers false.
    template <class T> bool Extract(T& value) const
    {
        const T* held = Get<T>();
        if (held) value = *held;
        return held;
    }
    bool operator==(const CORBAAny&) const = default;

private:
    std::variant<std::monostate, std::int16_t, std::uint16_t, std::int32_t, std::uint32_t, double, KOVUnicodeString,
                 SEQUENCE_octet, SEQUENCE_CORBAAny>
        value_;
};
