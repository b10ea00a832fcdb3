#include "../../modules/KOVDftTable/LocalInterfaces/KOVDrwCSVParser.h"
#include <cstdio>
#include <cstdlib>
#include <sys/mman.h>
#include <unistd.h>

// Tables come from text files of any origin. What is read of one is no larger than asked for, and written as such a
// file it is read again as it was.

namespace {

constexpr int MaxCells = 1000;

void Check(bool condition, const char* what)
{
    if (condition) return;
    std::fprintf(stderr, "%s\n", what);
    std::abort();
}

/// False when the parser refuses the file.
bool Read(std::string_view content, KOVDrwCSVParser& parser)
{
    const int file = memfd_create("table", 0);
    Check(write(file, content.data(), content.size()) == ssize_t(content.size()), "no file");
    const bool isRead = Succeeded(parser.ParseCSVFile("/proc/self/fd/" + std::to_string(file)));
    close(file);
    return isRead;
}

std::string Write(const std::vector<KOVDrwCSVParser::Row>& rows)
{
    std::string text;
    for (const KOVDrwCSVParser::Row& row : rows) {
        for (KOVUnicodeString cell : row) {
            cell.ReplaceSubString("\"", "\"\"");
            text += "\"" + cell.ConvertToUTF8() + "\",";
        }
        text.back() = '\n';
    }
    return text;
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size)
{
    KOVDrwCSVParser parser(MaxCells), again(MaxCells);
    if (!Read({reinterpret_cast<const char*>(data), size}, parser)) {
        Check(parser.GetRows().empty(), "rows of a file that is refused");
        return 0;
    }
    if (parser.HasTooManyCells() || parser.GetRows().empty()) return 0;
    Check(Read(Write(parser.GetRows()), again), "a table that can't be read again");
    Check(parser.GetRows() == again.GetRows(), "a table that changes when it is written and read");
    return 0;
}
