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

KOVUnicodeString ReadWindows1252(const std::string& line)
{
    std::u16string text;
    for (const char byte : line) text += KOVReadWindows1252(std::uint8_t(byte));
    return text.c_str();
}

} // namespace

KOVUnicodeChar KOVDrwCSVParser::GetSeparator() { return *std::localeconv()->decimal_point == ',' ? u';' : u','; }

HRESULT KOVDrwCSVParser::ParseCSVFile(const KOVUnicodeString& path)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwCSVParser::ParseCSVFile", "CSV file path is %s\n",
                                            path.ConvertToUTF8().c_str());
    const HRESULT result = Parse(path, true);
    return result == S_FALSE ? Parse(path, false) : result;
}

HRESULT KOVDrwCSVParser::Parse(const KOVUnicodeString& path, bool isUTF8)
{
    rows_.clear();
    nbColumns_ = nbQuotes_ = 0;
    startsRow_ = true;
    field_ = {};
    separator_ = 0;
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
        const KOVUnicodeString text = isUTF8 ? KOVUnicodeString(line.c_str()) : ReadWindows1252(line);
        if (isUTF8 && text.ConvertToUTF8() != line) return S_FALSE;
        if (!separator_) ChooseSeparator(text);
        ParseLine(text, !KOVFEof(opened));
    }
    Trace.Print("%s\n..........Parsing finished : %d rows and %d columns read\n", KOVDibIndentation(),
                int(rows_.size()), nbColumns_);
    return S_OK;
}

void KOVDrwCSVParser::ChooseSeparator(const KOVUnicodeString& firstLine)
{
    const KOVUnicodeChar other = usualSeparator_ == u',' ? u';' : u',';
    bool isQuoted = false, hasUsual = false, hasOther = false;
    for (const KOVUnicodeChar character : firstLine.GetView()) {
        if (character == u'"') isQuoted = !isQuoted;
        hasUsual = hasUsual || (!isQuoted && character == usualSeparator_);
        hasOther = hasOther || (!isQuoted && character == other);
    }
    separator_ = hasOther && !hasUsual ? other : usualSeparator_;
    Trace.Print("%sIdentified column separator is : <%c>\n", KOVDibIndentation(), char(separator_));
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
