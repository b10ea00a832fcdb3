/*
 * Checks how KOVFindCellsByWords matches the cells of an edited table with those of the table
 * before, going by hash keys of their words. Each case writes both tables as short strings, which
 * Read turns into keys. Find writes the answer as a string too, so a failed case shows directly
 * which cell went where. In both tables cells are numbered from 1, row by row.
 */
#include "KOVAnnLabelWords.h"
#include "KOVUnicodeString.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <sstream>

namespace {

/// A row ends with '/', a cell with ','. What a '*' stands for isn't known.
KOVAnnLabelWords Read(const std::string& table)
{
    // An empty string has no rows, so it gives a table without any keys. The two damaged cases at
    // the end rely on this.
    KOVAnnLabelWords words;
    std::istringstream rows(table);
    for (std::string row; std::getline(rows, row, '/');) {
        // Each row sets this again and the last one stays, so the rows of a table need the same
        // number of commas. "TAG,,/" counts 2 columns, the second of them empty.
        words.nbColumns = int(std::count(row.begin(), row.end(), ','));
        // After the last comma getline finds no further cell, so a row adds as many keys as it has
        // commas. A '?' in a table is hashed like an ordinary word.
        std::istringstream cells(row);
        for (std::string cell; std::getline(cells, cell, ',');)
            words.keys.push_back(cell == "*" ? KOVAnnLabelWords::Unknown
                                             : KOVUnicodeString(cell.c_str()).ComputeHashKey());
    }
    return words;
}

/// The origin of each cell. Those that have no place now follow, with a '-' if they are gone and a '?' if that isn't
/// sure.
std::string Find(const char* before, const char* now)
{
    // The present table goes first and the former one second, the other way round than in the
    // parameters of Find.
    const KOVAnnLabelOrigins origins = KOVFindCellsByWords(Read(now), Read(before));
    std::string found;
    // Entry 0 is skipped because cell numbers start at 1. A 0 that is written here stands for a
    // cell without an origin.
    for (std::size_t cell = 1; cell < origins.cells.size(); ++cell) found += std::to_string(origins.cells[cell]) + ' ';
    // These are numbers of the former table, and those already written as an origin are left out.
    // If the first of three rows of two cells goes, the four cells left are "3 4 5 6 " and then
    // "1- 2- " follows.
    for (std::size_t cell = 1; cell < origins.areGone.size(); ++cell)
        if (std::count(origins.cells.begin(), origins.cells.end(), int(cell)) == 0)
            found += std::to_string(cell) + (origins.areGone[cell] ? "- " : "? ");
    return found;
}

// All cases run in one test, and each answer ends with a space because Find adds one after every
// number.
TEST(LabelWords, TellWhichCellsAreTheSame)
{
    const struct {
        // In "columns" the former cells are a=1, b=2, c=3 and 4 to 6 below them. Now a new column
        // stands first and that of b is missing, so the rows read 0 1 3 and 0 4 6, and 2 and 5 are
        // left over with a '?'.
        const char *name, *before, *now, *found;
    } cases[] = {
        {"a row on top", "TAG,,/SIZE,,/REV,,/", "NEW,,/TAG,,/SIZE,,/REV,,/", "0 0 1 2 3 4 5 6 "},
        {"a row less", "TAG,,/SIZE,,/REV,,/", "SIZE,,/REV,,/", "3 4 5 6 1- 2- "},
        {"another row", "TAG,,/SIZE,,/REV,,/", "SIZE,,/REV,,/NEW,,/", "3 4 5 6 0 0 1? 2? "},
        {"sorted", "TAG,,/SIZE,,/REV,,/", "REV,,/SIZE,,/TAG,,/", "5 6 3 4 1 2 "},
        {"columns", "a,b,c,/,,,/", "new,a,c,/,,,/", "0 1 3 0 4 6 2? 5? "},
        {"a row and a column", "TAG,,/SIZE,,/", "n,NEW,,/n,TAG,,/n,SIZE,,/", "0 0 0 0 1 2 0 3 4 "},
        {"a new word", "TAG,,/SIZE,,/REV,,/", "TAG,,/DIM,,/REV,,/NEW,,/", "1 2 3 4 5 6 0 0 "},
        {"two new words", "TAG,,/SIZE,,/REV,,/", "ID,,/SIZE,,/REVISION,,/", "1 2 3 4 5 6 "},
        {"translated", "TAG,mm,/SIZE,mm,/", "A,mm,/B,mm,/", "1 2 3 4 "},
        {"translated, with another row", "TAG,,/SIZE,,/", "A,,/B,,/C,,/", "0 0 0 0 0 0 1? 2? 3? 4? "},
        {"headings above", "TAG,/,/SIZE,/,/", "TAG,/,/NEW,/,/SIZE,/,/", "1 2 0 0 3 4 "},
        {"headings above, less", "TAG,/,/SIZE,/,/REV,/,/", "TAG,/,/REV,/,/", "1 2 5 6 3- 4- "},
        {"headings below", ",/TAG,/,/SIZE,/", ",/TAG,/,/NEW,/,/SIZE,/", "1 2 0 0 3 4 "},
        {"headings above or below", "TAG,/,/SIZE,/", "TAG,/,/NEW,/,/SIZE,/", "1 0 0 0 3 2? "},
        {"a heading gone with its cell", "TAG,/,/SIZE,/", "A,/,/B,/,/SIZE,/", "0 0 0 0 3 1? 2? "},
        {"a form", ",,/,,/", ",,/,,/,,/", "1 2 3 4 0 0 "},
        {"a shorter form", ",,/,,/,,/", ",,/,,/", "1 2 3 4 5? 6? "},
        {"a list", "POS,QTY,/,,/,,/", "LIST,,/POS,QTY,/,,/,,/,,/", "0 0 1 2 3 4 5 6 0 0 "},
        {"a list and its sum", "POS,/,/SUM,/", "POS,/,/,/SUM,/", "1 2 0 3 "},
        {"numbers", "1,TAG,,/2,SIZE,,/", "1,SIZE,,/2,NEW,,/", "0 0 0 0 0 0 1? 2? 3? 4? 5? 6? "},
        {"a new word in a row that moved", "A,B,C,/D,E,F,/G,H,I,/", "G,H,n,/D,E,F,/", "0 0 0 4 5 6 1? 2? 3? 7? 8? 9? "},
        {"a new row where it was", "A,B,/D,E,/", "n,m,/D,E,/A,o,/", "0 0 3 4 0 0 1? 2? "},
        {"another column of units", "TAG,mm,/SIZE,mm,/", "SIZE,inch,/NEW,inch,/", "0 0 0 0 1? 2? 3? 4? "},
        {"a column before units", "TAG,,mm,/SIZE,,mm,/", "TAG,A,,mm,/SIZE,B,,mm,/", "1 0 2 3 4 0 5 6 "},
        {"a heading and one of its cells gone", "TAG,/,/,/SIZE,/,/", "SIZE,/,/", "4 5 1- 2- 3- "},
        {"repeated words", "Valve,,/Valve,,/", "Pump,,/Valve,,/Valve,,/", "0 0 0 0 0 0 1? 2? 3? 4? "},
        {"a number that another row has now", "Bolt,4,/Nut,8,/", "Screw,8,/Bolt,4,/", "0 0 1 2 3? 4? "},
        {"typed over in an older document", "TAG,*,/SIZE,*,/", "NEW,,/TAG,x,/SIZE,,/", "0 0 1 2 3 4 "},
        {"typed over, and nothing else", "*,/b,/", "new,/a,/b,/", "0 0 2 1? "},
        {"typed over between headings", "a,/*,/c,/,/", "a,/new,/b,/c,/,/", "1 0 0 3 4 2? "},
        {"typed over, and known by the others", "*,c,*,/r,c,w,/x,c,y,/", "v,c,w,/x,c,y,/",
         "0 0 0 0 0 0 1? 2? 3? 4? 5? 6? 7? 8? 9? "},
        {"one word among the same", "r,r,/*,r,/a,b,/", "r,x,/r,r,/a,b,/", "0 0 0 0 5 6 1? 2? 3? 4? "},
        {"repeated headings, with another row", "TAG,?,BY,?,/SIZE,*,BY,?,/", "TAG,?,BY,?,/SIZE,?,BY,?,/REV,?,BY,?,/",
         "1 2 3 4 5 6 7 8 0 0 0 0 "},
        {"repeated headings, typed over", "TAG,*,BY,*,/SIZE,?,BY,*,/", "TAG,?,BY,?,/SIZE,?,BY,?,/",
         "1 2 3 4 5 6 7 8 "},
        {"a damaged table", "", "a,/b,/", "0 0 "},
        {"a damaged edition", "a,/b,/", "", "1? 2? "},
    };
    // EXPECT_EQ lets the cases after a failed one run as well, so the name has to tell which one
    // it was.
    for (const auto& [name, before, now, found] : cases) EXPECT_EQ(Find(before, now), found) << name;
}

} // namespace
