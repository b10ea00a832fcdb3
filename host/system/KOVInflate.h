#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Bytes as the zlib format packs them.

/// Appends what was packed; false, with some of it appended, when it isn't `size` bytes or the packed ones are damaged.
bool KOVInflate(std::string_view packed, std::size_t size, std::string& bytes);
/// Puts bytes into the format without making them fewer.
std::string KOVDeflateStored(std::string_view bytes);
