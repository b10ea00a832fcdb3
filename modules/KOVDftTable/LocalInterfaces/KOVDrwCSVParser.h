#pragma once
#include "KOVCollections.h"
#include "KOVResult.h"
#include "KOVUnicodeString.h"
#include <climits>
#include <cstdint>
#include <vector>

/// Reads a table from a text file: a row on each line, with commas or semicolons between its cells. A cell in double
/// quotes may hold separators, line ends and, doubled, quotes; in any other, they are characters such as inch signs.
/// What is no UTF-8 is Windows-1252, which spreadsheets write.
class KOVDrwCSVParser {
public:
    using Row = KOVListValKOVUnicodeString;
    static constexpr std::size_t MaximumSize = 1u << 28; ///< of a file, in bytes

    /// Nothing more is read once there are too many cells. A file is read with the other separator when its first row
    /// has only that one, which also stands in more lines than the usual one: a title with a comma is no row of cells.
    explicit KOVDrwCSVParser(int maxCells = INT_MAX, KOVUnicodeChar separator = GetSeparator())
        : maxCells_(maxCells), usualSeparator_(separator)
    {
    }

    /// E_INVALIDARG, and no rows, for a file that is empty, too large, no text or can't be read.
    HRESULT ParseCSVFile(const KOVUnicodeString& path);

    const std::vector<Row>& GetRows() const { return rows_; }
    /// Of the longest row.
    int GetNbColumns() const { return nbColumns_; }
    /// Whether a table as wide as the longest row has more cells than it may.
    bool HasTooManyCells() const { return std::int64_t(rows_.size()) * nbColumns_ > maxCells_; }

private:
    /// The quotes of a cell, which count only where nothing but blanks stands before the first one.
    struct Quotes {
        int count = 0;
        bool isAtStart = true;

        /// Whether the next character is one that counts.
        bool Take(KOVUnicodeChar character)
        {
            const bool counts = character == u'"' && (isAtStart || count > 0);
            isAtStart = isAtStart && (character == u' ' || character == u'\t');
            count += counts;
            return counts;
        }
        /// At a separator or the end of a line; false, and the cell goes on, within quotes.
        bool EndCell()
        {
            if (count % 2) return false;
            *this = {};
            return true;
        }
    };

    /// A comma, or a semicolon where numbers are written with a comma.
    static KOVUnicodeChar GetSeparator();
    /// S_FALSE, with some rows, for a file that isn't UTF-8 where it should be.
    HRESULT Parse(const KOVUnicodeString& path, bool isUTF8);
    KOVUnicodeChar FindSeparator(const KOVUnicodeString& path) const;
    void ParseLine(const KOVUnicodeString& line, bool isLast);
    void AddField();

    const int maxCells_;
    const KOVUnicodeChar usualSeparator_;
    KOVUnicodeChar separator_ = 0;
    std::vector<Row> rows_;
    int nbColumns_ = 0;
    bool startsRow_ = true; ///< whether the next field does
    // What a line leaves to the next one, if it ends within quotes.
    KOVUnicodeString field_;
    Quotes quotes_;
};
