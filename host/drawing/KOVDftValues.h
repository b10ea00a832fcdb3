#pragma once
#include "KOVResult.h"
#include "KOVUnicodeString.h"
#include <map>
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
class KOVDftValues {
public:
    explicit KOVDftValues(std::string_view text) { ReadText(text); }
    /// A file of the host's data, read once; null when there is none.
    static const KOVDftValues* Find(const std::string& path);

    // One text of a key, counted from 1. E_FAIL, and the value untouched, when there is none or it is no such number.
    HRESULT Read(std::string_view key, KOVUnicodeString& value, int entry = 1) const;
    HRESULT Read(std::string_view key, int& value, int entry = 1) const;
    HRESULT Read(std::string_view key, double& value, int entry = 1) const;
    /// Number of texts of a key, or of entries of a node; 0 when there is no such key.
    int GetSize(std::string_view key) const;
    /// Whether there is a value of a key or under it.
    bool HasNode(const std::string& key) const;

private:
    using Texts = std::vector<std::string>;
    static constexpr const char* Missing = "-";
    void ReadText(std::string_view text);
    void ReadNode(std::string_view& text, std::string_view header);
    const std::string* Find(std::string_view key, int entry) const;

    std::map<std::string, Texts, std::less<>> values_;
};
