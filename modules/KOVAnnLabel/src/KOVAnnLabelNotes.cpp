#include "KOVAnnLabelNotes.h"
#include "KOVAnnStoredValues.h"
#include "KOVCheck.h"
#include "KOVISpecAttrAccess.h"
#include "KOVUpdateRun.h"
#include <sstream>

namespace {

/// Settings and hash keys in turn, with blanks between them.
constexpr const char* Notes = "NotesOfDefinition";

} // namespace

KOVAnnLabelNotes::KOVAnnLabelNotes(const KOVBaseUnknown_var& keeper) : keeper_(keeper)
{
    const KOVISpecAttrAccess_var attributes = keeper_;
    if (!attributes) return;
    std::istringstream stored(attributes->GetString(attributes->GetAttrKey(Notes)).ConvertToUTF8());
    std::string setting;
    for (unsigned value = 0; stored >> setting >> value;) noted_[setting] = value;
}

KOVAnnLabelNotes::~KOVAnnLabelNotes()
{
    if (!isChanged_ || keeper_.IsNull()) return;
    std::string notes;
    for (const auto& [setting, value] : noted_) notes += setting + ' ' + std::to_string(value) + ' ';
    KOVGoesWell([&] {
        const KOVISpecAttrKey* const key = KOVGetOrAddKey(keeper_.GetObject(), Notes, KOVAttributeKind::String);
        if (key) KOVISpecAttrAccess_var(keeper_)->SetString(key, notes);
    });
}

bool KOVAnnLabelNotes::IsAsNoted(const std::string& setting, const KOVUnicodeString& value) const
{
    const auto found = noted_.find(setting);
    return found == noted_.end() || found->second == value.ComputeHashKey();
}

void KOVAnnLabelNotes::Note(const std::string& setting, const KOVUnicodeString& value)
{
    const auto [noted, isNew] = noted_.emplace(setting, 0);
    isChanged_ |= isNew || noted->second != value.ComputeHashKey();
    noted->second = value.ComputeHashKey();
}

void KOVAnnLabelNotes::Forget()
{
    isChanged_ |= AreThere();
    noted_.clear();
}
