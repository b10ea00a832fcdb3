#include "KOVDftValues.h"
#include "KOVHostData.h"
#include "KOVUnicodeString.h"
#include <charconv>

namespace {

/// Reads a whole text as a number.
template <class T> HRESULT ReadNumber(const std::string* text, T& value)
{
    if (!text) return E_FAIL;
    T number{};
    const char* const end = text->data() + text->size();
    const auto [stop, error] = std::from_chars(text->data(), end, number);
    if (error != std::errc() || stop != end) return E_FAIL;
    value = number;
    return S_OK;
}

} // namespace

const KOVDftValues* KOVDftValues::Find(const std::string& path)
{
    static auto& files = *new std::map<std::string, KOVDftValues>;
    const auto known = files.find(path);
    if (known != files.end()) return &known->second;
    const std::string_view text = KOVGetHostText(path);
    return text.empty() ? nullptr : &files.emplace(path, text).first->second;
}

void KOVDftValues::ReadText(std::string_view text)
{
    for (std::string_view line; KOVReadHostLine(text, line);) {
        const std::string_view key = KOVReadHostWord(line);
        if (key == "include") {
            ReadText(KOVGetHostText(KOVReadHostWord(line)));
        } else if (key == "node") {
            ReadNode(text, line);
        } else {
            Texts& values = values_[std::string(key)];
            values.clear();
            while (!line.empty()) values.emplace_back(KOVReadHostWord(line));
        }
    }
}

void KOVDftValues::ReadNode(std::string_view& text, std::string_view header)
{
    const std::string node(KOVReadHostWord(header));
    std::vector<Texts*> columns;
    while (!header.empty()) columns.push_back(&values_[node + "." + std::string(KOVReadHostWord(header))]);

    // The node itself has one empty text for each entry.
    Texts& entries = values_[node];
    for (std::string_view line; KOVReadHostLine(text, line) && line != "end";) {
        for (Texts* column : columns) {
            column->resize(entries.size(), Missing);
            column->emplace_back(line.empty() ? Missing : KOVReadHostWord(line));
        }
        entries.emplace_back();
    }
}

const std::string* KOVDftValues::Find(std::string_view key, int entry) const
{
    const auto found = values_.find(key);
    if (found == values_.end() || entry < 1 || std::size_t(entry) > found->second.size()) return nullptr;
    const std::string& text = found->second[std::size_t(entry - 1)];
    return text == Missing ? nullptr : &text;
}

HRESULT KOVDftValues::Read(std::string_view key, KOVUnicodeString& value, int entry) const
{
    const std::string* text = Find(key, entry);
    if (!text) return E_FAIL;
    value = *text;
    return S_OK;
}

HRESULT KOVDftValues::Read(std::string_view key, int& value, int entry) const
{
    return ReadNumber(Find(key, entry), value);
}

HRESULT KOVDftValues::Read(std::string_view key, double& value, int entry) const
{
    return ReadNumber(Find(key, entry), value);
}

int KOVDftValues::GetSize(std::string_view key) const
{
    const auto found = values_.find(key);
    return found == values_.end() ? 0 : int(found->second.size());
}

bool KOVDftValues::HasNode(const std::string& key) const
{
    const std::string group = key + '.';
    const auto below = values_.lower_bound(group);
    return values_.contains(key) || (below != values_.end() && below->first.starts_with(group));
}
