#pragma once
#include "KOVBaseUnknown.h"
#include <utility>
#include <vector>

/// Objects and what corresponds to each, such as its copy.
class KOVBaseUnknown_Associations {
public:
    void Associate(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& object)
    {
        pairs_.emplace_back(source, object);
    }
    /// Null for an object without.
    KOVBaseUnknown_var IsAssociatedTo(const KOVBaseUnknown_var& source) const
    {
        for (const auto& [each, object] : pairs_)
            if (each == source) return object;
        return nullptr;
    }

private:
    std::vector<std::pair<KOVBaseUnknown_var, KOVBaseUnknown_var>> pairs_;
};
