#pragma once
#include "KOVAnnSymbolTables.h"
#include "KOVUnicodeString.h"
#include <unordered_map>
#include <vector>

class KOVIDrwStandard;

/// Name and version of a drafting standard, by which its rules differ.
struct KOVAnnStdEdition {
    KOVUnicodeString name; ///< "ISO", "ANSI", "ASME" or "JIS"
    int version;

    bool IsAmerican() const { return name == "ANSI" || name == "ASME"; }
    /// Before version 90, every standard had the same engineering symbols.
    bool HasOwnEngSymbols() const { return version >= 90; }
    bool Offers(const KOVStandardAvailability& availability) const
    {
        return IsAmerican() ? availability.ansi : name == "JIS" ? availability.jis : availability.iso;
    }
};

/// Records by name, in the order in which they came; one that comes again takes the place of the first.
template <class Record> class KOVAnnStdTable {
public:
    void Insert(const Record& record)
    {
        const auto [place, isNew] = places_.emplace(record.name, records_.size());
        if (isNew)
            records_.push_back(record);
        else
            records_[place->second] = record;
    }
    /// Null when there is none of that name.
    const Record* Find(const KOVUnicodeString& name) const
    {
        const auto found = places_.find(name);
        return found == places_.end() ? nullptr : &records_[found->second];
    }
    const std::vector<Record>& GetAll() const { return records_; }

private:
    std::vector<Record> records_;
    std::unordered_map<KOVUnicodeString, std::size_t> places_;
};

/// An engineering symbol: a character of a font, and where it is offered.
struct KOVDftEngSymbolData {
    KOVUnicodeString name, font, character;
    int position; ///< in lists
    KOVUnicodeString icon16, icon22;
    bool toleranceValue, datumReference, notes;
    bool isBuiltIn; ///< drawn by the caller's own rules, not by the standard's font and character
};

/// A frame around a text, with the sizes of one that doesn't follow the text.
struct KOVDftFrameDefData {
    KOVUnicodeString name;
    int type, behavior;
    double length, height, radius, offset, verticalMargin, horizontalMargin;
    int position; ///< in lists, from 1
};

/// A weld symbol, contour or complementary letter.
struct KOVDftWeldSymbolData {
    KOVUnicodeString name, font, character, icon;
};

/// A parameter or lay symbol of surface roughness.
struct KOVDftRoughSymbolData {
    KOVUnicodeString name, font, character;
};

// What stands for a symbol that the standard or the fonts don't know: an asterisk, unless the standard names another.
inline const char* const KOVSubstitutionKeyword = "<SUBSTITUTION>";
inline const char* const KOVSubstitutionFont = "SSS4.font";
constexpr KOVUnicodeChar KOVSubstitutionCharacter = 0x2217;

KOVAnnStdTable<KOVDftEngSymbolData> KOVReadEngSymbols(KOVIDrwStandard& standard, const KOVAnnStdEdition& edition);
KOVAnnStdTable<KOVDftFrameDefData> KOVReadFrames(KOVIDrwStandard& standard);
KOVAnnStdTable<KOVDftWeldSymbolData> KOVMakeWeldSymbols(const KOVAnnStdEdition& edition);
/// The same in every standard.
const KOVAnnStdTable<KOVDftRoughSymbolData>& KOVGetRoughSymbols();

inline const char* const KOVRoughnessFont = "QXISO1.otf";

struct KOVRoughnessSymbol {
    char16_t codePoint;
    const char* name; ///< the keyword
    KOVStandardAvailability availability;
};

extern const KOVRoughnessSymbol KOVRoughParameters[67];
extern const KOVRoughnessSymbol KOVRoughLays[11];
extern const KOVRoughnessSymbol KOVRoughBaseLays[7];
