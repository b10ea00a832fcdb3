#pragma once
#include <vector>

/// What the cells of a table say, row by row.
struct KOVAnnLabelWords {
    static constexpr unsigned Unknown = 0;

    int nbColumns = 1;
    std::vector<unsigned> keys; ///< hash keys
};

/// The cells of a table beside those of an older edition of it, both from 1 on.
struct KOVAnnLabelOrigins {
    std::vector<int> cells;    ///< where each was before; 0 for a new one, and where nothing tells
    std::vector<bool> areGone; ///< which of those before aren't there any more, as far as words tell
};

/// Names differ between editions, so that only words tell which rows and columns are the same: those that have the same
/// words, and no others have them. What is empty to be filled in stays with its heading, and the rest in its place
/// between them.
KOVAnnLabelOrigins KOVFindCellsByWords(const KOVAnnLabelWords& now, const KOVAnnLabelWords& before);
