#pragma once
#include "KOVInterface.h"

/// Brings the texts and tables that a label has of its own in line with those that an import leaves to its labels: they
/// know the element that they were made from by its name. Those that lost it go, new elements get copies, and what was
/// changed in the label stays.
void KOVMatchLabelMembers(const KOVBaseUnknown_var& import, const KOVBaseUnknown_var& label);

/// Lives while an import takes over what lies in its definition. That may be a label itself: then the import is one,
/// too, which isn't matched with its own import before its elements have their names.
class KOVAnnLabelCopying {
public:
    explicit KOVAnnLabelCopying(const KOVBaseUnknown_var& import) : import_(import), outer_(current_)
    {
        current_ = this;
    }
    ~KOVAnnLabelCopying() { current_ = outer_; }
    KOVAnnLabelCopying(const KOVAnnLabelCopying&) = delete;
    KOVAnnLabelCopying& operator=(const KOVAnnLabelCopying&) = delete;
    static bool IsInto(const KOVBaseUnknown_var& import);

private:
    const KOVBaseUnknown_var import_;
    const KOVAnnLabelCopying* const outer_;
    static inline const KOVAnnLabelCopying* current_ = nullptr;
};
