#pragma once
#include <string_view>

/// Reads how large an SVG picture is, in millimetres. Null, or what is wrong with the file: it has to be complete, but
/// whether a viewer knows all that is in it isn't asked.
const char* KOVReadSvgFile(std::string_view file, float& width, float& height);
