#include "KOVSvgFile.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <vector>

namespace {

constexpr std::string_view Blanks = " \t\r\n";
constexpr float Pixel = 25.4f / 96;

/// Takes everything up to a mark off a text, and the mark; false when there is none.
bool SkipBehind(std::string_view& text, std::string_view mark)
{
    const std::size_t found = text.find(mark);
    if (found == text.npos) return false;
    text.remove_prefix(found + mark.size());
    return true;
}

/// Takes a tag off a text that begins with it, without its brackets; false when the text ends first. What stands in
/// quotes may hold brackets, and so may a declaration.
bool TakeTag(std::string_view& text, std::string_view& tag)
{
    char quote = 0;
    int depth = 0;
    for (std::size_t i = 1; i < text.size(); ++i) {
        const char character = text[i];
        if (quote)
            quote = character == quote ? 0 : quote;
        else if (character == '"' || character == '\'')
            quote = character;
        else if (character == '[')
            ++depth;
        else if (character == ']')
            --depth;
        else if (character == '>' && depth <= 0) {
            tag = text.substr(1, i - 1);
            text.remove_prefix(i + 1);
            return true;
        }
    }
    return false;
}

std::string_view GetName(std::string_view tag) { return tag.substr(0, tag.find_first_of(" \t\r\n/")); }

/// Empty when the tag has no such attribute.
std::string_view GetAttribute(std::string_view tag, std::string_view name)
{
    tag.remove_prefix(GetName(tag).size());
    for (std::size_t equals; (equals = tag.find('=')) != tag.npos;) {
        std::string_view found = tag.substr(0, equals);
        found = found.substr(0, found.find_last_not_of(Blanks) + 1);
        found.remove_prefix(std::min(found.find_last_of(Blanks) + 1, found.size()));
        const std::size_t start = tag.find_first_of("\"'", equals);
        const std::size_t end = start == tag.npos ? start : tag.find(tag[start], start + 1);
        if (end == tag.npos) return {};
        if (found == name) return tag.substr(start + 1, end - start - 1);
        tag.remove_prefix(end + 1);
    }
    return {};
}

/// Takes a number off a text, with what separates it from the one before; 0 when there is none.
float TakeNumber(std::string_view& text)
{
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n,+"), text.size()));
    float number = 0;
    const char* const end = std::from_chars(text.data(), text.data() + text.size(), number).ptr;
    text.remove_prefix(std::size_t(end - text.data()));
    return number;
}

/// In millimetres; 0 for one that isn't given, or depends on where the picture is shown.
float ReadLength(std::string_view text)
{
    constexpr struct {
        std::string_view name;
        float length;
    } Units[] = {{"", Pixel},   {"px", Pixel},      {"mm", 1},         {"cm", 10},
                 {"in", 25.4f}, {"pt", 25.4f / 72}, {"pc", 25.4f / 6}, {"Q", 0.25f}};
    const float number = TakeNumber(text);
    const std::string_view unit = text.substr(0, text.find_first_of(Blanks));
    for (const auto& each : Units)
        if (unit == each.name) return number * each.length;
    return 0;
}

bool ReadSize(std::string_view tag, float& width, float& height)
{
    width = ReadLength(GetAttribute(tag, "width"));
    height = ReadLength(GetAttribute(tag, "height"));
    std::string_view box = GetAttribute(tag, "viewBox");
    TakeNumber(box);
    TakeNumber(box);
    const float columns = TakeNumber(box), rows = TakeNumber(box);
    if (columns > 0 && rows > 0) { // what isn't given follows from it
        if (!(width > 0)) width = height > 0 ? height * columns / rows : columns * Pixel;
        if (!(height > 0)) height = width * rows / columns;
    }
    return width > 0 && height > 0 && std::isfinite(width) && std::isfinite(height);
}

} // namespace

const char* KOVReadSvgFile(std::string_view file, float& width, float& height)
{
    constexpr const char* NoPicture = "This is no SVG picture";
    constexpr const char* Truncated = "The picture is truncated";
    std::vector<std::string_view> open; // elements, the outermost first
    bool isFirst = true;
    while (isFirst || !open.empty()) {
        const std::size_t bracket = file.find('<');
        if (bracket == file.npos) return isFirst ? NoPicture : Truncated;
        file.remove_prefix(bracket);
        if (file.starts_with("<!--") || file.starts_with("<![CDATA[") || file.starts_with("<?")) {
            if (!SkipBehind(file, file[1] == '?' ? "?>" : file[2] == '-' ? "-->" : "]]>")) return Truncated;
            continue;
        }
        std::string_view tag;
        if (!TakeTag(file, tag)) return isFirst ? NoPicture : Truncated;
        if (tag.starts_with('!')) continue;
        if (tag.starts_with('/')) {
            if (open.empty() || GetName(tag.substr(1)) != open.back()) return "The picture is damaged";
            open.pop_back();
            continue;
        }
        const std::string_view name = GetName(tag);
        if (isFirst && name != "svg" && !name.ends_with(":svg")) return NoPicture;
        if (isFirst && !ReadSize(tag, width, height)) return "The picture doesn't say how large it is";
        isFirst = false;
        if (!tag.ends_with('/')) open.push_back(name);
    }
    return nullptr;
}
