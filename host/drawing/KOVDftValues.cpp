/*
 * Reads drafting values from text into a map, from each dotted key to all the lists given for it,
 * and answers typed questions from that map. Find reads a file and keeps it, and ReadText and
 * ReadNode fill the map during construction, after which it doesn't change. Read and ReadColor
 * start from the last list of a key and go back past what isn't of the kind asked for, reporting
 * it on the way.
 */
#include "KOVDftValues.h"
#include "KOVCheck.h"
#include "KOVHostData.h"
#include "KOVUnicodeString.h"
#include <algorithm>
#include <charconv>
#include <cmath>

namespace {

/// Reads a whole text as a number.
template <class T> bool ToNumber(const std::string& text, T& value)
{
    T number{};
    const char* const end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    // The whole text must be used up: "1,5" stops at the comma and "12mm" at the first m, so both
    // are refused. The last test keeps out "inf" and "nan", which from_chars accepts for a double.
    // The caller's value is written only after all tests.
    if (error != std::errc() || stop != end || !std::isfinite(double(number))) return false;
    value = number;
    return true;
}

} // namespace

const KOVDftValues* KOVDftValues::Find(const std::string& path)
{
    // Never destroyed, so that references to the values, as styles hold them, last until the
    // process ends. A map doesn't move its elements when others are added.
    static auto& files = *new std::map<std::string, KOVDftValues>;
    const auto known = files.find(path);
    if (known != files.end()) return &known->second;
    const std::string_view text = KOVGetHostText(path);
    // An empty text counts as no file and isn't remembered, so the next call asks for it again.
    return text.empty() ? nullptr : &files.emplace(path, text).first->second;
}

void KOVDftValues::ReadText(std::string_view text)
{
    for (std::string_view line; KOVReadHostLine(text, line);) {
        const std::string_view key = KOVReadHostWord(line);
        if (key == "include") {
            // Read at this very place: it overrides the lines before it, and the lines after it
            // override it.
            ReadText(KOVGetHostText(KOVReadHostWord(line)));
        } else if (key == "node") {
            ReadNode(text, line);
        } else {
            // A key given again gets a further list and keeps the former ones, so that ReadLast
            // can go back to them.
            Texts& values = values_[std::string(key)].emplace_back();
            while (!line.empty()) values.emplace_back(KOVReadHostWord(line));
        }
    }
}

KOVDftValues::Texts& KOVDftValues::GetColumn(const std::string& key)
{
    std::vector<Texts>& given = values_[key];
    // A node continues the last list of a key, unlike a plain line, which begins a new one. So a
    // node given twice goes on counting its entries.
    return given.empty() ? given.emplace_back() : given.back();
}

void KOVDftValues::ReadNode(std::string_view& text, std::string_view header)
{
    const std::string node(KOVReadHostWord(header));
    // The pointers stay valid: GetColumn adds a list only to a key that has none, and new keys
    // don't move the elements of a map.
    std::vector<Texts*> columns;
    while (!header.empty()) columns.push_back(&GetColumn(node + "." + std::string(KOVReadHostWord(header))));

    // The node itself has one empty text for each entry.
    Texts& entries = GetColumn(node);
    // This moves the caller's text forward too, so ReadText goes on behind "end". Without an "end"
    // the node takes all the remaining lines.
    for (std::string_view line; KOVReadHostLine(text, line) && line != "end";) {
        for (Texts* column : columns) {
            // Makes up for entries of earlier nodes without this attribute, so that a number means
            // the same entry in each column. After two such entries a new column starts with two
            // "-", and its first text becomes number 3.
            column->resize(entries.size(), Missing);
            column->emplace_back(line.empty() ? Missing : KOVReadHostWord(line));
        }
        entries.emplace_back();
    }
}

const std::string* KOVDftValues::Find(const Texts& texts, int entry)
{
    // A column may be shorter than its node, when a later part of the node doesn't name that
    // attribute. Entries below 1 are turned away before the cast, which would make them huge.
    if (entry < 1 || std::size_t(entry) > texts.size()) return nullptr;
    const std::string& text = texts[std::size_t(entry - 1)];
    return text == Missing ? nullptr : &text;
}

void KOVDftValues::Report(const std::string& key, const std::string& wrong) const
{
    // The pair of key and text is remembered, so asking again stays silent. The set is mutable
    // because the reading methods are const.
    if (reported_.insert(key + ' ' + wrong).second) KOVAnnAssert(("WRONG VALUE " + wrong).c_str(), key.c_str());
}

template <class Reader> HRESULT KOVDftValues::ReadLast(std::string_view key, Reader read) const
{
    const auto found = values_.find(key);
    if (found == values_.end()) return E_FAIL;
    for (auto given = found->second.rbegin(); given != found->second.rend(); ++given)
        if (const HRESULT result = read(*given, found->first); result != E_INVALIDARG) return result;
    return E_FAIL;
}

template <class Taker> HRESULT KOVDftValues::ReadOne(std::string_view key, int entry, Taker take) const
{
    return ReadLast(key, [&](const Texts& texts, const std::string& name) {
        const std::string* const text = Find(texts, entry);
        // A missing text ends the search, and only one of the wrong kind lets it go back. "Gap 2"
        // followed by "Gap x" gives 2 for a number, but followed by "Gap -" it gives E_FAIL.
        if (!text) return E_FAIL;
        if (take(*text)) return S_OK;
        Report(name, *text);
        return E_INVALIDARG;
    });
}

HRESULT KOVDftValues::Read(std::string_view key, KOVUnicodeString& value, int entry) const
{
    return ReadOne(key, entry, [&](const std::string& text) { return value = text, true; });
}

HRESULT KOVDftValues::Read(std::string_view key, int& value, int entry) const
{
    return ReadOne(key, entry, [&](const std::string& text) { return ToNumber(text, value); });
}

HRESULT KOVDftValues::Read(std::string_view key, double& value, int entry) const
{
    return ReadOne(key, entry, [&](const std::string& text) { return ToNumber(text, value); });
}

HRESULT KOVDftValues::Read(std::string_view key, std::initializer_list<const char*> words,
                           KOVUnicodeString& value) const
{
    return ReadOne(key, 1, [&](const std::string& text) {
        value = text;
        return std::find(words.begin(), words.end(), text) != words.end();
    });
}

HRESULT KOVDftValues::ReadColor(std::string_view key, KOVRawCollint& components) const
{
    int count = 0; // of the last numbers that are no colour
    const HRESULT result = ReadLast(key, [&](const Texts& texts, const std::string& name) {
        KOVRawCollint read;
        std::string all;
        bool areNumbers = true;
        for (const std::string& text : texts) {
            int component = 0;
            areNumbers = areNumbers && ToNumber(text, component);
            // A number out of range is left out, so the size shows it: "300 0 0" leaves two
            // components and is refused.
            if (component >= 0 && component <= 255) read.Append(component);
            all += text + ' ';
        }
        if (areNumbers && read.Size() == 3 && texts.size() == 3) return components = read, S_OK;
        // The search runs backwards, so the first count kept belongs to the list that was given
        // last.
        if (areNumbers && !count) count = int(texts.size());
        Report(name, all);
        return E_INVALIDARG;
    });
    // Without a proper colour, a list of other numbers still succeeds, with zeros: one for "7",
    // three for "300 0 0".
    if (!count || Succeeded(result)) return result;
    components = KOVRawCollint(count, 0);
    return S_OK;
}

int KOVDftValues::GetSize(std::string_view key) const
{
    const auto found = values_.find(key);
    // A key enters the map together with its first list, so there is a last one. Earlier lists of
    // the key aren't counted.
    return found == values_.end() ? 0 : int(found->second.back().size());
}

bool KOVDftValues::HasNode(const std::string& key) const
{
    const std::string group = key + '.';
    // Keys are sorted, so if anything stands under "Frames.", the first key from there on does.
    // The dot keeps "FramesOld" from counting as part of "Frames".
    const auto below = values_.lower_bound(group);
    return values_.contains(key) || (below != values_.end() && below->first.starts_with(group));
}
