#pragma once
#include <string_view>
#include <vector>

/// A file below host/data, compiled in: its path there and its text.
struct KOVHostFile {
    std::string_view path;
    std::string_view text;
};

/// The text of a data file; empty when there is none.
std::string_view KOVGetHostText(std::string_view path);
/// The data files whose path begins so, by path.
std::vector<KOVHostFile> KOVListHostFiles(std::string_view folder);

/// Takes the next line off a text, without its comment ("#" to the end) and outer blanks; false at the end.
/// Lines that are empty then are passed over.
bool KOVReadHostLine(std::string_view& text, std::string_view& line);
/// Takes the next word off a line; a word in double quotes may hold blanks. Empty at the end.
std::string_view KOVReadHostWord(std::string_view& line);
