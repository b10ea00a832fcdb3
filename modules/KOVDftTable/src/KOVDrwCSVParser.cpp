#include "KOVDrwCSVParser.h"
#include "KOVTextFile.h"
#include "KOVTrace.h"
#include <clocale>
#include <memory>
#include <utility>

namespace {

const KOVTrace Trace("DRW_CSV2Table", "Traces for Table from CSV generator");

/// Without its line end.
HRESULT ReadLine(KOVTextFile* file, std::string& line)
{
    char piece[4096];
    line.clear();
    do {
        if (const HRESULT result = KOVFGets(piece, sizeof piece, file); Failed(result)) return result;
        line += piece;
    } while (KOVFEof(file) && !line.ends_with('\n'));
    if (line.ends_with('\n')) line.pop_back();
    return S_OK;
}

} // namespace

KOVUnicodeChar KOVDrwCSVParser::GetSeparator() { return *std::localeconv()->decimal_point == ',' ? u';' : u','; }

HRESULT KOVDrwCSVParser::ParseCSVFile(const KOVUnicodeString& path)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwCSVParser::ParseCSVFile", "CSV file path is %s\n",
                                            path.ConvertToUTF8().c_str());
    Trace.Print("%sIdentified column separator is : <%c>\n", KOVDibIndentation(), char(separator_));
    KOVTextFile* opened = nullptr;
    if (Failed(KOVFOpen(path, "rt", opened))) return E_INVALIDARG;
    const std::unique_ptr<KOVTextFile, void (*)(KOVTextFile*)> file(opened, KOVFClose);
    std::size_t size = 0;
    if (Failed(KOVFSize(opened, size)) || size == 0 || size > MaximumSize) return E_INVALIDARG;

    Trace.Print("%sFile successfully opened, parsing starting..........", KOVDibIndentation());
    for (std::string line; KOVFEof(opened) && !HasTooManyCells();) {
        if (Failed(ReadLine(opened, line))) {
            rows_.clear();
            return E_INVALIDARG;
        }
        ParseLine(line, !KOVFEof(opened));
    }
    Trace.Print("%s\n..........Parsing finished : %d rows and %d columns read\n", KOVDibIndentation(),
                int(rows_.size()), nbColumns_);
    return S_OK;
}

void KOVDrwCSVParser::ParseLine(const KOVUnicodeString& line, bool isLast)
{
    const int length = line.GetLengthInChar();
    if (nbQuotes_ && !(isLast && line.IsEmpty())) field_ += u'\n';
    for (int i = 0; i < length && !HasTooManyCells(); ++i) {
        const KOVUnicodeChar character = line[i];
        const bool isQuote = character == u'"', isSeparator = character == separator_;
        if (isQuote) ++nbQuotes_;
        // The quote before a separator or the end of the line closes the quoted part.
        if (nbQuotes_ % 2 == 0 && (isSeparator || i + 1 == length)) nbQuotes_ = 0;
        if (isSeparator && !nbQuotes_)
            AddField();
        else if (!isQuote || (nbQuotes_ >= 3 && nbQuotes_ % 2 == 1))
            field_ += character;
    }
    // Quotes that are still open at the end of the file lose nothing of what follows them.
    if (isLast ? field_.IsEmpty() : nbQuotes_ > 0) return;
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
