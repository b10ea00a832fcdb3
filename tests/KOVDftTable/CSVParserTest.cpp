/*
 * Checks how the text of a CSV file becomes rows of cells: quotes, line ends, separators,
 * encodings and limits. Read writes a test's text to a file, lets a new parser read it and turns
 * the outcome into one string, so that a test compares plain texts: the cells with their bars and
 * slashes, or a word for a failure. The parser gets its separator and its limit of cells before it
 * reads.
 */
#include "KOVDrwCSVParser.h"
#include "TextFile.h"
#include <algorithm>
#include <gtest/gtest.h>

namespace {

class CSVFile : public testing::Test {
protected:
    /// The rows of a file, each cell with a bar behind it and each row with a slash.
    std::string Read(const std::string& content, KOVUnicodeChar separator = u',', int maxCells = 1000)
    {
        KOVDrwCSVParser parser(maxCells, separator);
        // A failed call should leave no rows behind; "broken" shows that it did.
        if (Failed(parser.ParseCSVFile(file_.Write(content)))) return parser.GetRows().empty() ? "refused" : "broken";
        // Too many cells are no failure of ParseCSVFile, so they have to be asked for after a
        // success.
        if (parser.HasTooManyCells()) return "too many";
        std::string text;
        int longest = 0;
        for (const KOVDrwCSVParser::Row& row : parser.GetRows()) {
            for (const KOVUnicodeString& cell : row) text += cell.ConvertToUTF8() + "|";
            text += "/";
            longest = std::max(longest, row.Size());
        }
        // Rows keep their own lengths, and the number of columns is that of the longest: 3 for
        // "a,b" above "c,d,e".
        EXPECT_EQ(parser.GetNbColumns(), longest);
        return text;
    }
    TextFile file_;
};

TEST_F(CSVFile, HasARowOnEachLine)
{
    const std::pair<const char*, const char*> cases[] = {
        {"a,b\nc,d,e\n", "a|b|/c|d|e|"},
        {"a,b\r\n\r\nc", "a|b|/|/c|"}, // an empty line is a row
        {"a,\rb,", "a||/b|"},
        {"\xEF\xBB\xBFØ 5,\"a,b\",c", "Ø 5|a,b|c|"},
        {"\"say \"\"no\"\"\",\"\",x\n\"\"\"\"\n", "say \"no\"||x|/\"|"},
        {"\"one\ntwo\n\nfour\",b\nc", "one\ntwo\n\nfour|b|/c|"},
        {"M6,\"5 pipe,x\nM8,y\nM10", "M6|5 pipe,x\nM8,y\nM10|"}, // nothing is lost behind an open quote
        {"\"open\n", "open|"},
        {"\n", "|"},
    };
    // The slash of the last row is added here, so "\n" gives "|/", one row with one empty cell.
    for (const auto& [content, rows] : cases) EXPECT_EQ(Read(content), rows + std::string("/")) << content;
}

// Only a cell that begins with quotes is quoted.
TEST_F(CSVFile, MayHaveInchSigns)
{
    const std::pair<const char*, const char*> cases[] = {
        {"1,Pipe 1/2\",4\n2,Elbow 1/2\",8", "1|Pipe 1/2\"|4|/2|Elbow 1/2\"|8|"},
        {"Plate 5 \"galvanised\",3/4\"\n1\"\",x", "Plate 5 \"galvanised\"|3/4\"|/1\"\"|x|"},
        {"a, \t\"b,c\",d\n \"e\nf\"", "a| \tb,c|d|/ e\nf|"},
        {"\"1/2\"\" pipe\",4\n\"a\" b \"c,d\",5\"", "1/2\" pipe|4|/a b \"c,d|5\"|"},
        {"\"a\",c\n5\",b", "a|c|/5\"|b|"},
    };
    for (const auto& [content, rows] : cases)
        for (const KOVUnicodeChar usual : {u',', u';'}) {
            // This swaps the separators within quotes too, hence the same swap in the expected
            // rows. As each text is read with both presets, the parser has to find the separator
            // itself in one of two readings.
            std::string other = content;
            std::ranges::replace(other, ',', ';');
            std::string otherRows = rows;
            std::ranges::replace(otherRows, ',', ';');
            EXPECT_EQ(Read(content, usual), rows + std::string("/")) << content;
            EXPECT_EQ(Read(other, usual), otherRows + "/") << other;
        }
    EXPECT_EQ(Read("Teil;\"Rohr, lang\";1/2\"\nBogen;\"1, 2\";3/4\""), "Teil|Rohr, lang|1/2\"|/Bogen|1, 2|3/4\"|/");
}

TEST_F(CSVFile, SeparatesBySemicolonsWhereACommaIsTheDecimalPoint)
{
    EXPECT_EQ(Read("1;2,5;x", u';'), "1|2,5|x|/");
    // Both separators occur in the row, so the given one stays and cuts 2,5 in two.
    EXPECT_EQ(Read("1;2,5;x"), "1;2|5;x|/");
}

TEST_F(CSVFile, MayHaveTheOtherSeparator)
{
    // The first row has a semicolon and no comma, so the semicolon holds for all rows and 2,5
    // stays one cell.
    EXPECT_EQ(Read("Teil;Masse\nBolzen;2,5"), "Teil|Masse|/Bolzen|2,5|/");
    EXPECT_EQ(Read("Part,Mass\nPin;M6,2.5", u';'), "Part|Mass|/Pin;M6|2.5|/");
    EXPECT_EQ(Read("\"a;b\"\nc;d,e"), "a;b|/c;d|e|/") << "not within quotes";
    EXPECT_EQ(Read("Parts\na;b,c"), "Parts|/a;b|c|/") << "nor further down";
    EXPECT_EQ(Read("Notes\nClean; deburr\nPaint; dry"), "Notes|/Clean; deburr|/Paint; dry|/");
    EXPECT_EQ(Read("Stückliste, Stand 3\nPos;Teil;Masse\n1;Bolzen;2,5", u';'),
              "Stückliste, Stand 3|/Pos|Teil|Masse|/1|Bolzen|2,5|/")
        << "a title is no row of cells";
    EXPECT_EQ(Read("\"Part\n;\",Mass\n\"a;b\n;\",2", u';'), "Part\n;|Mass|/a;b\n;|2|/") << "quotes go on";
    EXPECT_EQ(Read("2,5\n-3,5 mm", u';'), "2,5|/-3,5 mm|/") << "numbers";
    EXPECT_EQ(Read("1,2,5\nM6,2", u';'), "1|2|5|/M6|2|/");
}

TEST_F(CSVFile, IsReadAsWindows1252WhereItIsNoUTF8)
{
    // The literal is split because the c of "ck" is a hex digit and would become part of the
    // escape before it.
    EXPECT_EQ(Read("first,line\nM\xFCller,\x80 5\nSt\xFC"
                   "ck"),
              "first|line|/Müller|€ 5|/Stück|/");
    EXPECT_EQ(Read("M\xC3\xBCller,\xC3\xBC"), "Müller|ü|/");
    // The lone FC is no UTF-8, so the valid pair C3 BC before it is read as two characters as
    // well.
    EXPECT_EQ(Read("M\xC3\xBCller,\xFC"), "MÃ¼ller|ü|/") << "one encoding for the whole file";
}

TEST_F(CSVFile, ReadsLinesOfAnyLength)
{
    // Nine bytes a round, with characters of one, two and three bytes, make a cell of 10008 bytes.
    std::string cell;
    while (cell.size() < 10000) cell += "Ø é€ ";
    EXPECT_EQ(Read("a," + cell + "\n" + cell), "a|" + cell + "|/" + cell + "|/");
}

TEST_F(CSVFile, IsRefusedWhole)
{
    EXPECT_EQ(Read(""), "refused");
    // The length of 7 keeps the zero byte and the d in the text, which would otherwise end after
    // the c.
    EXPECT_EQ(Read(std::string("a,b\nc\0d", 7)), "refused");
    EXPECT_TRUE(Failed(KOVDrwCSVParser().ParseCSVFile("/no/such/file")));

    EXPECT_EQ(Read("a,b\nc\nd\n", u',', 6), "a|b|/c|/d|/");
    // Three rows of two columns count as 6 cells, though only 4 are in the file.
    EXPECT_EQ(Read("a,b\nc\nd\n", u',', 5), "too many") << "short rows are filled up";
    EXPECT_EQ(Read(std::string(5000000, ','), u',', 5), "too many");
    EXPECT_EQ(Read(std::string(5000000, '\n'), u',', 5), "too many");
}

} // namespace
