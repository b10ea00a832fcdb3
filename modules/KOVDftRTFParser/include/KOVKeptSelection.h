#pragma once
#include "KOVDrwTextGroup.h"
#include "KOVIDrwSubString.h"
#include <vector>

/// The selection of a text whose values are brought up to date. It stays at its characters, which get other positions
/// behind a value that becomes longer or shorter, so that what the user types next goes where the caret was.
class KOVKeptSelection {
public:
    KOVKeptSelection(KOVBaseUnknown* text, const KOVListPtrKOVDrwTextGroup& groups);
    /// Once the text is stored with the same groups, which may show other values.
    void Restore(const KOVListPtrKOVDrwTextGroup& groups) const;

private:
    int Move(int place, const KOVListPtrKOVDrwTextGroup& groups) const;

    const KOVIDrwSubString_var selection_;
    int start_ = 0, end_ = 0;
    std::vector<int> lengths_; ///< that the groups had
};
