#include "KOVAnnLabelWords.h"
#include "KOVUnicodeString.h"
#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <map>
#include <numeric>

namespace {

/// The rows of a table, or its columns. Lines and the places in them count from 1.
class Lines {
public:
    Lines(const KOVAnnLabelWords& words, bool areRows) : words_(words), areRows_(areRows), sorted_(std::size_t(Size()))
    {
        for (int line = 1; line <= Size(); ++line) {
            std::vector<unsigned>& list = sorted_[std::size_t(line - 1)];
            for (int place = 1; place <= GetLength(); ++place) list.push_back(Get(line, place));
            std::erase(list, KOVUnicodeString().ComputeHashKey());
            std::sort(list.begin(), list.end());
        }
    }
    int Size() const { return areRows_ ? int(words_.keys.size()) / words_.nbColumns : words_.nbColumns; }
    int GetLength() const { return int(words_.keys.size()) / Size(); }
    bool Has(int line) const { return line >= 1 && line <= Size(); }
    unsigned Get(int line, int place) const
    {
        const int row = areRows_ ? line : place, column = areRows_ ? place : line;
        return words_.keys[std::size_t((row - 1) * words_.nbColumns + column - 1)];
    }
    bool AreKnown() const
    {
        return std::find(words_.keys.begin(), words_.keys.end(), KOVAnnLabelWords::Unknown) == words_.keys.end();
    }
    /// In any order; empty cells have none.
    const std::vector<unsigned>& GetWords(int line) const { return sorted_[std::size_t(line - 1)]; }
    /// Whether all lines from one to another say the same, so that it makes no difference which one is meant.
    bool AreAlike(int line, int other) const
    {
        for (int each = std::min(line, other); each < std::max(line, other); ++each)
            for (int place = 1; place <= GetLength(); ++place)
                if (Get(each, place) != Get(each + 1, place)) return false;
        return true;
    }

private:
    const KOVAnnLabelWords& words_;
    const bool areRows_;
    std::vector<std::vector<unsigned>> sorted_;
};

/// Finds out which rows are the same, or which columns.
class Search {
public:
    /// For each line now, from 1 on, the one that it was before; 0 for none.
    using Origins = std::vector<int>;

    /// Begins with lines whose words no other has; those of which some aren't known get what is left.
    Search(const KOVAnnLabelWords& now, const KOVAnnLabelWords& before, bool areRows)
        : now_(now, areRows), before_(before, areRows), origins_(std::size_t(now_.Size()) + 1)
    {
        for (const bool areAllKnown : {true, false}) {
            const auto fits = [&](int line, int origin) {
                return (!areAllKnown || !CountUnknown(origin)) && HaveSameWords(line, origin) &&
                       CountShared(line, origin);
            };
            for (int line = 1; line <= now_.Size(); ++line)
                for (int origin = 1; origin <= before_.Size(); ++origin)
                    if (IsFree(line, origin) && fits(line, origin) && !IsAnyOther(line, origin, fits))
                        Get(line) = origin;
        }
    }
    const Origins& GetOrigins() const { return origins_; }

    /// Other lines, as those that are empty to be filled in, stay beside their neighbours. `across` has the origins of
    /// the columns for rows, and the other way round.
    void AskNeighbours(const Origins& across)
    {
        // Where a table begins with a heading and ends with an empty line, that is filled in after its heading.
        const bool beginsEmpty = before_.GetWords(1).empty(), endsEmpty = before_.GetWords(before_.Size()).empty(),
                   isOneEnough = beginsEmpty != endsEmpty && before_.AreKnown();
        Votes votes;
        for (const int step : {1, -1})
            if (!isOneEnough || endsEmpty == (step > 0)) Ask(step, across, isOneEnough, votes);
        for (const auto& [pair, count] : votes)
            if (IsFree(pair.first, pair.second) && !IsContradicted(pair, count, votes)) Get(pair.first) = pair.second;
    }
    /// Lines that read otherwise now go by their place, where all others kept theirs.
    void LookAtPlaces()
    {
        int last = now_.Size() == before_.Size() ? now_.Size() : 0;
        for (int line = 1; line <= now_.Size(); ++line) {
            if (Get(line) && Get(line) != line) return;
            last = std::max(last, Get(line));
        }
        for (int line = 1; line <= last; ++line) {
            const auto isNearer = [&, nbShared = CountShared(line, line)](int other, int origin) {
                return CountShared(other, origin) > nbShared;
            };
            if (!Get(line) && IsAnyOther(line, line, isNearer)) return;
        }
        for (int line = 1; line <= last; ++line) Get(line) = line;
    }
    /// Not while there is a new line that it may be, nor when it was one of several that say the same.
    bool IsGone(int origin) const
    {
        if (IsTaken(origin) || std::find(origins_.begin() + 1, origins_.end(), 0) != origins_.end()) return false;
        for (const int step : {1, -1})
            for (int other = origin + step; before_.Has(other) && before_.AreAlike(other - step, other); other += step)
                if (IsTaken(other)) return false;
        return true;
    }

private:
    /// How many neighbours say that a line was another one before.
    using Votes = std::map<std::pair<int, int>, int>;

    int& Get(int line) { return origins_[std::size_t(line)]; }
    bool IsFree(int line, int origin) const { return !origins_[std::size_t(line)] && !IsTaken(origin); }
    bool IsTaken(int origin) const { return std::find(origins_.begin() + 1, origins_.end(), origin) != origins_.end(); }
    /// But for those in as many cells as one of them has more, or that aren't known.
    bool HaveSameWords(int line, int origin) const
    {
        const std::vector<unsigned>&now = now_.GetWords(line), &before = before_.GetWords(origin);
        const auto nbUnknown = CountUnknown(origin), nbNow = std::ssize(now), nbBefore = std::ssize(before) - nbUnknown;
        return std::abs(nbNow - nbBefore) <= std::abs(now_.GetLength() - before_.GetLength()) + nbUnknown &&
               CountShared(line, origin) == std::min(nbNow, nbBefore);
    }
    std::ptrdiff_t CountUnknown(int origin) const
    {
        const std::vector<unsigned>& words = before_.GetWords(origin);
        return std::count(words.begin(), words.end(), KOVAnnLabelWords::Unknown);
    }
    std::ptrdiff_t CountShared(int line, int origin) const
    {
        const std::vector<unsigned>&now = now_.GetWords(line), &before = before_.GetWords(origin);
        std::vector<unsigned> shared;
        std::set_intersection(now.begin(), now.end(), before.begin(), before.end(), std::back_inserter(shared));
        return std::ssize(shared);
    }
    /// Whether something holds for one of two lines and a third one that is free.
    template <class Holds> bool IsAnyOther(int line, int origin, Holds&& holds) const
    {
        for (int other = 1; other <= now_.Size(); ++other)
            if (other != line && !origins_[std::size_t(other)] && holds(other, origin)) return true;
        for (int other = 1; other <= before_.Size(); ++other)
            if (other != origin && !IsTaken(other) && holds(line, other)) return true;
        return false;
    }
    /// From the first line to the last, or back: each may be the one that stood beside the last one found.
    void Ask(int step, const Origins& across, bool isOneEnough, Votes& votes) const
    {
        int origin = step > 0 ? 0 : before_.Size() + 1; // the edges of the tables are the same
        bool isKnown = true;
        for (int line = step > 0 ? 1 : now_.Size(); now_.Has(line); line += step) {
            const int found = origins_[std::size_t(line)];
            origin = found ? found : origin + step;
            isKnown = found || (isKnown && before_.Has(origin) && !IsTaken(origin) && IsSame(line, origin, across) &&
                                (isOneEnough || IsOtherNeighbourKnown(origin, origin + step)));
            if (isKnown && !found) ++votes[{line, origin}];
        }
    }
    /// Otherwise that one may have gone with its neighbour, or both read otherwise now.
    bool IsOtherNeighbourKnown(int origin, int neighbour) const
    {
        return !before_.Has(neighbour) || IsTaken(neighbour) || before_.GetWords(neighbour).empty() ||
               before_.AreAlike(origin, neighbour);
    }
    bool IsSame(int line, int origin, const Origins& across) const
    {
        const bool isAnyKnown = std::any_of(across.begin(), across.end(), [](int each) { return each != 0; });
        for (int place = 1; place <= now_.GetLength(); ++place) {
            const int other = isAnyKnown ? across[std::size_t(place)] : place;
            if (!other || other > before_.GetLength()) continue;
            const unsigned word = before_.Get(origin, other);
            if (word != KOVAnnLabelWords::Unknown && word != now_.Get(line, place)) return false;
        }
        return HaveSameWords(line, origin);
    }
    bool IsContradicted(const std::pair<int, int>& pair, int count, const Votes& votes) const
    {
        return std::any_of(votes.begin(), votes.end(), [&](const auto& vote) {
            const auto [line, origin] = vote.first;
            if (vote.second < count || (line == pair.first) == (origin == pair.second)) return false;
            return !now_.AreAlike(line, pair.first) || !before_.AreAlike(origin, pair.second);
        });
    }

    const Lines now_, before_;
    Origins origins_;
};

/// Whether one cell at most reads otherwise, whatever is said more than once.
bool IsSameButForOne(const KOVAnnLabelWords& now, const KOVAnnLabelWords& before)
{
    if (now.nbColumns != before.nbColumns || now.keys.size() != before.keys.size()) return false;
    int nbOthers = 0;
    for (std::size_t i = 0; i < now.keys.size(); ++i)
        nbOthers += before.keys[i] != KOVAnnLabelWords::Unknown && before.keys[i] != now.keys[i];
    return nbOthers <= 1;
}

} // namespace

KOVAnnLabelOrigins KOVFindCellsByWords(const KOVAnnLabelWords& now, const KOVAnnLabelWords& before)
{
    KOVAnnLabelOrigins origins{std::vector<int>(now.keys.size() + 1), std::vector<bool>(before.keys.size() + 1)};
    if (now.keys.empty() || before.keys.empty()) return origins; // damaged tables
    if (IsSameButForOne(now, before)) {
        std::iota(origins.cells.begin(), origins.cells.end(), 0);
        return origins;
    }
    Search rows(now, before, true), columns(now, before, false);
    rows.AskNeighbours(columns.GetOrigins());
    rows.LookAtPlaces();
    columns.AskNeighbours(rows.GetOrigins());
    columns.LookAtPlaces();

    for (int cell = 0; cell < int(now.keys.size()); ++cell) {
        const int row = rows.GetOrigins()[std::size_t(cell / now.nbColumns + 1)],
                  column = columns.GetOrigins()[std::size_t(cell % now.nbColumns + 1)];
        if (row && column) origins.cells[std::size_t(cell + 1)] = (row - 1) * before.nbColumns + column;
    }
    for (int cell = 0; cell < int(before.keys.size()); ++cell)
        origins.areGone[std::size_t(cell + 1)] =
            rows.IsGone(cell / before.nbColumns + 1) || columns.IsGone(cell % before.nbColumns + 1);
    return origins;
}
