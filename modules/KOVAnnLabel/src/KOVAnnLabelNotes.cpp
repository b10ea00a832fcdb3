/*
 * Keeps settings with the hash keys of their values on a feature, all in one string attribute. The
 * constructor reads the string into a map, the methods work on that map alone, and the destructor
 * writes it back if something changed. Changes are therefore not stored before the object goes,
 * and of two objects on one keeper the last to write wins.
 */
#include "KOVAnnLabelNotes.h"
#include "KOVAnnStoredValues.h"
#include "KOVCheck.h"
#include "KOVFeatureValues.h"
#include "KOVISpecAttrAccess.h"
#include "KOVSteps.h"
#include <charconv>

namespace {

/// Settings and hash keys in turn, with blanks between them.
constexpr const char* Notes = "NotesOfDefinition";

KOVUnicodeString GetNotes(const KOVISpecAttrAccess_var& keeper)
{
    return keeper ? keeper->GetString(keeper->GetAttrKey(Notes)) : KOVUnicodeString();
}

} // namespace

KOVAnnLabelNotes::KOVAnnLabelNotes(const KOVBaseUnknown_var& keeper) : keeper_(keeper)
{
    const std::string stored = GetNotes(keeper).ConvertToUTF8();
    // With "Words 17 Master 5 " the first blank is at 5, the number ends at 8 and the next setting
    // starts at 9. A setting must hold no blank itself.
    for (std::size_t at = 0, end = 0; (end = stored.find(' ', at)) != stored.npos;) {
        unsigned value = 0;
        const char* const next = std::from_chars(stored.data() + end + 1, stored.data() + stored.size(), value).ptr;
        noted_[stored.substr(at, end - at)] = value;
        at = std::size_t(next - stored.data()) + 1;
    }
}

void KOVAnnLabelNotes::Copy(const KOVBaseUnknown_var& keeper, const KOVBaseUnknown_var& other)
{
    KOVCopyValue(keeper, other, Notes);
}

KOVAnnLabelNotes::~KOVAnnLabelNotes()
{
    if (!isChanged_ || keeper_.IsNull()) return;
    std::string notes;
    for (const auto& [setting, value] : noted_) notes += setting + ' ' + std::to_string(value) + ' ';
    KOVStopErrors([&] {
        const KOVISpecAttrKey* const key = KOVGetOrAddKey(keeper_.GetObject(), Notes, KOVAttributeKind::String);
        if (key) KOVISpecAttrAccess_var(keeper_)->SetString(key, notes);
    });
}

// A setting that was never noted counts as unchanged; GetKey tells such a one by 0.
bool KOVAnnLabelNotes::IsAsNoted(const std::string& setting, const KOVUnicodeString& value) const
{
    const auto found = noted_.find(setting);
    return found == noted_.end() || found->second == value.ComputeHashKey();
}

unsigned KOVAnnLabelNotes::GetKey(const std::string& setting) const
{
    const auto found = noted_.find(setting);
    return found == noted_.end() ? 0 : found->second;
}

void KOVAnnLabelNotes::Note(const std::string& setting, const KOVUnicodeString& value)
{
    const auto [noted, isNew] = noted_.emplace(setting, 0);
    // A new setting counts as a change even if its key is 0, which the comparison alone would
    // miss.
    isChanged_ |= isNew || noted->second != value.ComputeHashKey();
    noted->second = value.ComputeHashKey();
}

void KOVAnnLabelNotes::Forget()
{
    isChanged_ |= AreThere();
    noted_.clear();
}
