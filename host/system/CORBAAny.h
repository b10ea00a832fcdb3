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
    CORBAAny(SEQUENCE_CORBAAny values) : value_(Shared{std::make_shared<const SEQUENCE_CORBAAny>(std::move(values))}) {}

    /// The held value, or null when it is of another type.
    template <class T> const T* Get() const
    {
        if constexpr (std::is_same_v<T, SEQUENCE_CORBAAny>) {
            const auto* shared = std::get_if<Shared>(&value_);
            return shared ? shared->values.get() : nullptr;
        } else {
            return std::get_if<T>(&value_);
        }
    }
    /// Writes the held value and answers true, or leaves `value` and answers false.
    template <class T> bool Extract(T& value) const
    {
        const T* held = Get<T>();
        if (held) value = *held;
        return held;
    }
    bool operator==(const CORBAAny&) const = default;

private:
    /// Long sequences aren't copied with the value that holds them.
    struct Shared {
        std::shared_ptr<const SEQUENCE_CORBAAny> values;
        bool operator==(const Shared& other) const { return *values == *other.values; }
    };
    std::variant<std::monostate, std::int16_t, std::uint16_t, std::int32_t, std::uint32_t, double, KOVUnicodeString,
                 SEQUENCE_octet, Shared>
        value_;
};
