/*
 * Keeps a selection on the same characters while groups of the text change their lengths: the old
 * lengths are noted first, and both ends are shifted by the differences afterwards.
 */
#include "KOVKeptSelection.h"

KOVKeptSelection::KOVKeptSelection(KOVBaseUnknown* text, const KOVListPtrKOVDrwTextGroup& groups) : selection_(text)
{
    if (selection_) selection_->GetSelection(start_, end_, 0);
    if (start_ <= 0) return; // nothing is selected
    for (const KOVDrwTextGroup* group : groups) lengths_.push_back(group->GetLength());
}

void KOVKeptSelection::Restore(const KOVListPtrKOVDrwTextGroup& groups) const
{
    if (lengths_.empty()) return;
    // The end is inclusive, so the place after it is moved: if a first group of 3 grows to 5, an
    // end at 3 becomes 5.
    const int start = Move(start_, groups), end = end_ ? Move(end_ + 1, groups) - 1 : 0;
    if (start != start_ || end != end_) selection_->SetSelection(start, end < start ? 0 : end, 0);
}

/// Where the place before a character is now.
int KOVKeptSelection::Move(int place, const KOVListPtrKOVDrwTextGroup& groups) const
{
    int moved = place, end = 0;
    for (std::size_t i = 0; i < lengths_.size() && (end += lengths_[i]) < place; ++i)
        moved += groups[int(i) + 1]->GetLength() - lengths_[i];
    return moved;
}
