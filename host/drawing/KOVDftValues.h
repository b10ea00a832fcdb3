#pragma once
#include "KOVCollections.h"
#include "KOVResult.h"
#include "KOVUnicodeString.h"
#include <initializer_list>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

/// The values that a drafting standard or style consists of, by dotted key, read from text:
///
///     include standards/Common.txt                  # another file of the host's data
///     Annotation.Text.LeaderGap 1.5                 # what stands later holds
///     General.AllowedTextFonts "QXISO1" "Monospace" # a list
///     node Frames Name Type Length                  # entries with these attributes, after those that the node has
///       "Flag note" 6 12.5
///       "Item" 3 -                                  # without a length
///     end
///
/// The attributes of a node are lists like others: the second "Frames.Name" is "Item".
///
/// What isn't what its reader asks for, as "1,5" for a number, is reported once, and what stood there before holds.
class KOVDftValues {
public:
    explicit KOVDftValues(std::string_view text) { ReadText(text); }
    /// A file of the host's data, read once; null when there is none.
    static const KOVDftValues* Find(const std::string& path);

    // One text of a key, counted from 1. E_FAIL, and the value untouched, when there is none, or no such number.
    HRESULT Read(std::string_view key, KOVUnicodeString& value, int entry = 1) const;
    HRESULT Read(std::string_view key, int& value, int entry = 1) const;
    HRESULT Read(std::string_view key, double& value, int entry = 1) const;
    /// One of some words.
    HRESULT Read(std::string_view key, std::initializer_list<const char*> words, KOVUnicodeString& value) const;
    /// Red, green and blue, from 0 to 255. Where a key has but other numbers, as many zeros.
    HRESULT ReadColor(std::string_view key, KOVRawCollint& components) const;
    /// Number of texts of a key, or of entries of a node; 0 when there is no such key.
    int GetSize(std::string_view key) const;
    /// Whether there is a value of a key or under it.
    bool HasNode(const std::string& key) const;

private:
    using Texts = std::vector<std::string>;
    static constexpr const char* Missing = "-";
    void ReadText(std::string_view text);
    void ReadNode(std::string_view& text, std::string_view header);
    /// The texts of a node, or of one of its attributes.
    Texts& GetColumn(const std::string& key);
    static const std::string* Find(const Texts& texts, int entry);
    /// Goes back through what stands under a key until `read` doesn't answer E_INVALIDARG.
    template <class Reader> HRESULT ReadLast(std::string_view key, Reader read) const;
    /// The last text that `take` takes.
    template <class Taker> HRESULT ReadOne(std::string_view key, int entry, Taker take) const;
    void Report(const std::string& key, const std::string& wrong) const;

    std::map<std::string, std::vector<Texts>, std::less<>> values_; ///< all that was given, the last holds
    mutable std::set<std::string> reported_;
};
