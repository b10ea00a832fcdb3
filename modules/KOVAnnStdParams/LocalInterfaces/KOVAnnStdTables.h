#pragma once
#include "KOVAnnSymbolTables.h"
#include "KOVUnicodeString.h"
#include <unordered_map>
#include <vector>

/// Records by name, in the order in which they came; a record that comes again takes the place of the first.
template <class Record> class KOVAnnStdTable {
public:
    void Insert(const Record& record)
    {
        const auto [place, isNew] = places_.emplace(record.name.GetView(), records_.size());
        if (isNew)
            records_.push_back(record);
        else
            records_[place->second] = record;
    }
    /// Null when there is none of that name.
    const Record* Find(const KOVUnicodeString& name) const
    {
        const auto found = places_.find(std::u16string(name.GetView()));
        return found == places_.end() ? nullptr : &records_[found->second];
    }
    const std::vector<Record>& GetAll() const { return records_; }

private:
    std::vector<Record> records_;
    std::unordered_map<std::u16string, std::size_t> places_;
};

struct KOVDftEngSymbolData {
    KOVUnicodeString name, font, character;
    int position;
    KOVUnicodeString icon16, icon22;
    // The places in which the symbol is offered.
    bool toleranceValue, datumReference, notes;
    bool isBuiltIn; ///< drawn by the caller's own rules, not by the standard's font and character
};

struct KOVDftFrameDefData {
    KOVUnicodeString name;
    int type, behavior;
    double length, height, radius, offset, verticalMargin, horizontalMargin;
    int position; ///< in lists, from 1
};

struct KOVDftWeldSymbolData {
    KOVUnicodeString name, font, character, icon;
};

struct KOVDftRoughSymbolData {
    KOVUnicodeString name, font, character;
};

/// A parameter or lay symbol of surface roughness.
struct KOVRoughnessSymbol {
    char16_t codePoint;
    const char* keyword;
    KOVStandardAvailability availability;
};

extern const KOVRoughnessSymbol KOVRoughParameters[67];
extern const KOVRoughnessSymbol KOVRoughLays[11];
extern const KOVRoughnessSymbol KOVRoughBaseLays[7];
