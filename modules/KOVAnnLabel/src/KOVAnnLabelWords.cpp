#include "KOVAnnLabelWords.h"
#include "KOVUnicodeString.h"
#include <algorithm>
#include <iterator>
#include <utility>

namespace {

/// A row or a column.
struct Line {
    std::vector<unsigned> words; ///< in order of their keys; also those of empty cells, but none that isn't known
    Line* same = nullptr;        ///< in the other edition

    bool IsEmpty() const
    {
        static const unsigned Empty = KOVUnicodeString().ComputeHashKey();
        return std::all_of(words.begin(), words.end(), [](unsigned word) { return word == Empty; });
    }
    bool IsLeftEmpty() const { return !same && IsEmpty(); }
    /// But for cells that only one of them has.
    bool HasWordsOf(const Line& other) const
    {
        if (words.size() < other.words.size()) return other.HasWordsOf(*this);
        return !other.IsEmpty() && std::includes(words.begin(), words.end(), other.words.begin(), other.words.end());
    }
};

void Match(Line& line, Line& other) { line.same = &other, other.same = &line; }

/// All rows of a table, or all columns, between its edges.
std::vector<Line> GetLines(const KOVAnnLabelWords& table, bool areRows)
{
    const std::size_t nbColumns = std::size_t(table.nbColumns), nbRows = table.keys.size() / nbColumns;
    std::vector<Line> lines((areRows ? nbRows : nbColumns) + 2);
    for (std::size_t cell = 0; cell < table.keys.size(); ++cell)
        if (table.keys[cell] != KOVAnnLabelWords::Unknown)
            lines[(areRows ? cell / nbColumns : cell % nbColumns) + 1].words.push_back(table.keys[cell]);
    for (Line& line : lines) std::sort(line.words.begin(), line.words.end());
    return lines;
}

/// Null when there are several.
Line* FindByWords(const Line& line, std::vector<Line>& others)
{
    Line* found = nullptr;
    for (Line& other : others) {
        if (line.same || other.same || !line.HasWordsOf(other)) continue;
        if (found) return nullptr;
        found = &other;
    }
    return found;
}

/// The words of those that aren't known yet, but for some.
std::vector<unsigned> GetWordsOfOthers(const std::vector<Line>& lines, const std::vector<Line*>& some)
{
    std::vector<unsigned> words;
    for (const Line& line : lines)
        if (!line.same && !line.IsEmpty() && std::find(some.begin(), some.end(), &line) == some.end())
            words.insert(words.end(), line.words.begin(), line.words.end());
    return words;
}

/// Whether any words that one of some lines had are at another one now. A line that only got words, or only lost some,
/// isn't another one: the same words may stand in many.
bool HaveMoved(const std::vector<Line*>& now, const std::vector<Line*>& before, const std::vector<Line>& allNow,
               const std::vector<Line>& allBefore)
{
    const auto haveAnyOf = [](const std::vector<unsigned>& words, const std::vector<unsigned>& others) {
        return std::find_first_of(words.begin(), words.end(), others.begin(), others.end()) != words.end();
    };
    const std::vector<unsigned> othersNow = GetWordsOfOthers(allNow, now),
                                othersBefore = GetWordsOfOthers(allBefore, before);
    std::vector<unsigned> come, gone;
    for (std::size_t i = 0; i < now.size(); ++i) {
        const std::vector<unsigned>&to = now[i]->words, &from = before[i]->words;
        std::vector<unsigned> added, lost;
        std::set_difference(to.begin(), to.end(), from.begin(), from.end(), std::back_inserter(added));
        std::set_difference(from.begin(), from.end(), to.begin(), to.end(), std::back_inserter(lost));
        if (!added.empty() && !lost.empty() && (haveAnyOf(added, othersBefore) || haveAnyOf(lost, othersNow)))
            return true;
        come.insert(come.end(), added.begin(), added.end());
        gone.insert(gone.end(), lost.begin(), lost.end());
    }
    return haveAnyOf(come, gone);
}

/// As many as before between two known ones are the same, or as many empty ones. Where nothing else is, there may be
/// more or fewer of these at the end.
void MatchBetween(Line* first, Line* last, const std::vector<Line>& allNow, const std::vector<Line>& allBefore)
{
    std::vector<Line*> now, before;
    for (Line* line = first + 1; line < last; ++line) now.push_back(line);
    for (Line* line = first->same + 1; line < last->same; ++line)
        if (!line->same) before.push_back(line);
    if (now.size() != before.size()) {
        const auto isOther = [nbCells = first[1].words.size()](const Line* line) {
            return !line->IsEmpty() || line->words.size() != nbCells;
        };
        const bool isAnyOther = std::erase_if(now, isOther) + std::erase_if(before, isOther) > 0;
        if (isAnyOther && now.size() != before.size()) return;
        now.resize(std::min(now.size(), before.size())), before.resize(now.size());
    }
    if (HaveMoved(now, before, allNow, allBefore)) return;
    for (std::size_t i = 0; i < now.size(); ++i) Match(*now[i], *before[i]);
}

constexpr int Gone = 0, Unsure = -1;

/// Which row now, from 1 on, or which column, each one of an older edition is.
std::vector<int> FindLines(const KOVAnnLabelWords& tableNow, const KOVAnnLabelWords& tableBefore, bool areRows)
{
    std::vector<Line> now = GetLines(tableNow, areRows), before = GetLines(tableBefore, areRows);
    Match(now.front(), before.front());
    Match(now.back(), before.back());
    for (Line& line : now)
        if (Line* const other = FindByWords(line, before); other && FindByWords(*other, now) == &line)
            Match(line, *other);
    // Empty lines to be filled in go with their headings. The step is 1 where they follow these, and -1 where they
    // stand before them; where that isn't clear, it is 0.
    const int step = before.end()[-2].IsEmpty() - before[1].IsEmpty();
    for (std::size_t i = 1; i < now.size() - 1; ++i)
        for (Line* line = &now[i]; line->same && line[step].IsLeftEmpty() && line->same[step].IsLeftEmpty();
             line += step)
            Match(line[step], line->same[step]);
    for (Line *first = &now.front(), *last = first + 1; last <= &now.back(); ++last)
        if (last->same) MatchBetween(std::exchange(first, last), last, now, before);
    std::vector<int> places;
    for (const Line& line : before) {
        const Line* heading = &line;
        while (step && heading->IsLeftEmpty()) heading -= step;
        const auto mayBe = [&](const Line& each) { return !each.same || each.HasWordsOf(*heading); };
        const bool isGone = !heading->same && !heading->IsEmpty() && std::none_of(now.begin(), now.end(), mayBe);
        places.push_back(line.same ? int(line.same - now.data()) : isGone ? Gone : Unsure);
    }
    return places;
}

} // namespace

KOVAnnLabelOrigins KOVFindCellsByWords(const KOVAnnLabelWords& now, const KOVAnnLabelWords& before)
{
    KOVAnnLabelOrigins origins{std::vector<int>(now.keys.size() + 1), std::vector<bool>(before.keys.size() + 1)};
    if (now.keys.empty() || before.keys.empty()) return origins; // damaged tables
    const std::vector<int> rows = FindLines(now, before, true), columns = FindLines(now, before, false);
    for (int cell = 1; cell <= int(before.keys.size()); ++cell) {
        const int row = rows[std::size_t((cell - 1) / before.nbColumns + 1)],
                  column = columns[std::size_t((cell - 1) % before.nbColumns + 1)];
        if (row > 0 && column > 0) origins.cells[std::size_t((row - 1) * now.nbColumns + column)] = cell;
        origins.areGone[std::size_t(cell)] = row == Gone || column == Gone;
    }
    return origins;
}
