#include "KOVHostData.h"
#include <algorithm>

/// Generated from the files below host/data; ends with an empty entry.
extern const KOVHostFile KOVHostFiles[];

namespace {

constexpr std::string_view Blanks = " \t\r";

std::string_view Strip(std::string_view text)
{
    const std::size_t first = std::min(text.find_first_not_of(Blanks), text.size());
    return text.substr(first, text.find_last_not_of(Blanks) + 1 - first);
}

/// Where the comment of a line begins: at a "#" outside quotes.
std::size_t FindComment(std::string_view line)
{
    bool quoted = false;
    for (std::size_t i = 0; i < line.size(); ++i) {
        if (line[i] == '"') quoted = !quoted;
        if (line[i] == '#' && !quoted) return i;
    }
    return line.size();
}

} // namespace

std::string_view KOVGetHostText(std::string_view path)
{
    for (const KOVHostFile* file = KOVHostFiles; !file->path.empty(); ++file)
        if (file->path == path) return file->text;
    return {};
}

std::vector<KOVHostFile> KOVListHostFiles(std::string_view folder)
{
    std::vector<KOVHostFile> files;
    for (const KOVHostFile* file = KOVHostFiles; !file->path.empty(); ++file)
        if (file->path.substr(0, folder.size()) == folder) files.push_back(*file);
    return files;
}

bool KOVReadHostLine(std::string_view& text, std::string_view& line)
{
    while (!text.empty()) {
        const std::size_t end = std::min(text.find('\n'), text.size());
        line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        line = Strip(line.substr(0, FindComment(line)));
        if (!line.empty()) return true;
    }
    return false;
}

std::string_view KOVReadHostWord(std::string_view& line)
{
    line.remove_prefix(std::min(line.find_first_not_of(Blanks), line.size()));
    const bool quoted = !line.empty() && line.front() == '"';
    if (quoted) line.remove_prefix(1);
    const std::size_t end = std::min(quoted ? line.find('"') : line.find_first_of(Blanks), line.size());
    const std::string_view word = line.substr(0, end);
    line.remove_prefix(std::min(end + 1, line.size()));
    return word;
}
