/*
 * Reads a CSV file into rows of text fields, guessing its separator and its encoding. ParseCSVFile
 * first lets FindSeparator sample the file, then runs Parse as UTF-8 and, if a line turns out not
 * to be that, once more as Windows-1252. Parse hands each line to ParseLine, which cuts it into
 * fields for AddField. The field being read and the state of its quotes are members, since a
 * quoted field can go on over several lines.
 */
#include "KOVDrwCSVParser.h"
#include "KOVTextFile.h"
#include "KOVTrace.h"
#include "KOVWindows1252.h"
#include <clocale>
#include <cstdint>
#include <memory>
#include <utility>

namespace {

const KOVTrace Trace("DRW_CSV2Table", "Traces for Table from CSV generator");

using File = std::unique_ptr<KOVTextFile, void (*)(KOVTextFile*)>;

/// Null for a file that is empty, too large or can't be read.
File Open(const KOVUnicodeString& path)
{
    KOVTextFile* opened = nullptr;
    std::size_t size = 0;
    KOVFOpen(path, "rt", opened);
    File file(opened, KOVFClose);
    const bool isGood = file && Succeeded(KOVFSize(opened, size)) && size > 0 && size <= KOVDrwCSVParser::MaximumSize;
    return isGood ? std::move(file) : File(nullptr, KOVFClose);
}

/// Without its line end.
HRESULT ReadLine(KOVTextFile* file, std::string& line)
{
    char piece[4096];
    line.clear();
    // KOVFEof is used here as true while there is more to read. A line longer than the buffer is
    // put together from several pieces.
    do {
        if (const HRESULT result = KOVFGets(piece, sizeof piece, file); Failed(result)) return result;
        line += piece;
    } while (KOVFEof(file) && !line.ends_with('\n'));
    if (line.ends_with('\n')) line.pop_back();
    return S_OK;
}

/// How much of a line a number takes that it begins with, up to its decimal comma; 0 when it has none.
std::size_t FindAfterDecimalComma(std::string_view line)
{
    auto isDigit = [&](std::size_t i) { return i < line.size() && line[i] >= '0' && line[i] <= '9'; };
    const std::size_t comma = line.find_first_not_of("0123456789. +-");
    // "3,14;2" gives 2, the place after the comma, and "1;2" gives 0. For ",5" the index comma - 1
    // wraps round to a huge value, which isDigit turns down by its size check.
    return comma != line.npos && line[comma] == ',' && isDigit(comma - 1) && isDigit(comma + 1) ? comma + 1 : 0;
}

KOVUnicodeString ReadWindows1252(const std::string& line)
{
    std::u16string text;
    // The cast keeps bytes from 0x80 up from becoming negative where char is signed.
    for (const char byte : line) text += KOVReadWindows1252(std::uint8_t(byte));
    return text.c_str();
}

} // namespace

KOVUnicodeChar KOVDrwCSVParser::GetSeparator() { return *std::localeconv()->decimal_point == ',' ? u';' : u','; }

HRESULT KOVDrwCSVParser::ParseCSVFile(const KOVUnicodeString& path)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwCSVParser::ParseCSVFile", "CSV file path is %s\n",
                                            path.ConvertToUTF8().c_str());
    separator_ = FindSeparator(path);
    Trace.Print("%sIdentified column separator is : <%c>\n", KOVDibIndentation(), char(separator_));
    // Only the UTF-8 pass can return S_FALSE. The rows it has read by then are dropped, as Parse
    // clears all its state at the start.
    const HRESULT result = Parse(path, true);
    return result == S_FALSE ? Parse(path, false) : result;
}

HRESULT KOVDrwCSVParser::Parse(const KOVUnicodeString& path, bool isUTF8)
{
    rows_.clear();
    nbColumns_ = 0;
    startsRow_ = true;
    field_ = {};
    quotes_ = {};
    const File opened = Open(path);
    if (!opened) return E_INVALIDARG;

    Trace.Print("%sFile successfully opened, parsing starting..........", KOVDibIndentation());
    for (std::string line; KOVFEof(opened.get()) && !HasTooManyCells();) {
        if (Failed(ReadLine(opened.get(), line))) {
            rows_.clear();
            return E_INVALIDARG;
        }
        const KOVUnicodeString text = isUTF8 ? KOVUnicodeString(line.c_str()) : ReadWindows1252(line);
        // Bytes that aren't valid UTF-8 don't survive the way there and back: a lone 0xE9, which
        // is an é in Windows-1252, comes back as something else.
        if (isUTF8 && text.ConvertToUTF8() != line) return S_FALSE;
        ParseLine(text, !KOVFEof(opened.get()));
    }
    Trace.Print("%s\n..........Parsing finished : %d rows and %d columns read\n", KOVDibIndentation(),
                int(rows_.size()), nbColumns_);
    return S_OK;
}

KOVUnicodeChar KOVDrwCSVParser::FindSeparator(const KOVUnicodeString& path) const
{
    constexpr int Enough = 1000; // lines
    const KOVUnicodeChar other = usualSeparator_ == u',' ? u';' : u',';
    const File file = Open(path);
    Quotes quotes; // of cells that end at either separator
    bool isInFirstRow = true;
    int nbUsual = 0, nbOther = 0; // lines that have them
    std::string line;
    for (int i = 0; i < Enough && file && KOVFEof(file.get()) && Succeeded(ReadLine(file.get(), line)); ++i) {
        bool hasUsual = false, hasOther = false;
        // Bytes can be compared before the encoding is known, since comma and semicolon are the
        // same single byte in both. A leading decimal comma is skipped so that "3,14;2" doesn't
        // count as a line with commas.
        for (std::size_t at = other == u',' ? FindAfterDecimalComma(line) : 0; at < line.size(); ++at) {
            const bool isUsual = line[at] == char(usualSeparator_), isOther = line[at] == char(other);
            if ((isUsual || isOther) && quotes.EndCell())
                (isUsual ? hasUsual : hasOther) = true;
            else
                quotes.Take(KOVUnicodeChar(line[at]));
        }
        const bool isQuoted = !quotes.EndCell();
        nbUsual += hasUsual;
        nbOther += hasOther;
        // The first row, which may span several lines by its quotes, settles it if it has the
        // usual separator or neither of the two. Only when it has just the other one do further
        // lines count, and a tie goes to the usual one.
        if (isInFirstRow && (nbUsual || !(nbOther || isQuoted))) return usualSeparator_;
        isInFirstRow = isInFirstRow && isQuoted;
    }
    return nbOther > nbUsual ? other : usualSeparator_;
}

void KOVDrwCSVParser::ParseLine(const KOVUnicodeString& line, bool isLast)
{
    const int length = line.GetLengthInChar();
    // Puts back the line break that ReadLine took off, as the quoted field goes on in this line.
    if (quotes_.count && !(isLast && line.IsEmpty())) field_ += u'\n';
    for (int i = 0; i < length && !HasTooManyCells(); ++i) {
        const KOVUnicodeChar character = line[i];
        // A separator within open quotes is text. Of the quotes, the third, fifth and so on are
        // kept: "a""b" has four, of which only the third is added, and gives a"b.
        if (character == separator_ && quotes_.EndCell())
            AddField();
        else if (!quotes_.Take(character) || (quotes_.count >= 3 && quotes_.count % 2 == 1))
            field_ += character;
    }
    // Quotes that are still open at the end of the file lose nothing of what follows them.
    if (isLast ? field_.IsEmpty() : !quotes_.EndCell()) return;
    // An empty line before the last becomes a row with one empty field; an empty last line adds no
    // row.
    AddField();
    startsRow_ = true;
}

void KOVDrwCSVParser::AddField()
{
    if (Trace.IsActive()) Trace.Print("%s\t%s", KOVDibIndentation(), field_.ConvertToUTF8().c_str());
    if (std::exchange(startsRow_, false)) rows_.emplace_back();
    rows_.back().Append(std::exchange(field_, {}));
    nbColumns_ = std::max(nbColumns_, rows_.back().Size());
}
